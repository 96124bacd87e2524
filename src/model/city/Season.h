#pragma once

class City;

/// What the turn of a season does to the people of a place.
int bornIn(const City& place);       ///< below 0 when more die or leave
int calledUpFrom(const City& place); ///< men who become conscripts, or soldiers of a computer's garrison
int growthOf(const City& place);     ///< all together, those who move included

/// People without land: 10 to 20 % of them move on to where there is most, and not all arrive.
constexpr double SETTLING = 0.67;
double landless(const City& city);
City* newHomeOf(const City& city); ///< null: they stay
