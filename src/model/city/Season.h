#pragma once

class City;
class Influence;

/// What the turn of a season does to the people of a place.
int bornIn(const City& place);       ///< below 0 when more die or leave
int calledUpFrom(const City& place); ///< men who become conscripts, or soldiers of a computer's garrison
int growthOf(const City& place);     ///< all together, those who move included
/// Who stands behind its walls above the share of its people that a computer keeps under arms.
double surplusSoldiers(const Influence& power);

/// People without land: 10 to 20 % of them move on to where there is most, and not all arrive.
constexpr double SETTLING = 0.67;
double landless(const City& city);
City* newHomeOf(const City& city); ///< null: they stay
