#pragma once

class City;

/// What the turn of a season does to the people of a place.
int bornIn(const City& place);       ///< below 0 when more die or leave
int calledUpFrom(const City& place); ///< men who become conscripts, or soldiers of a computer's garrison
int growthOf(const City& place);     ///< both together
