#pragma once

class City;

/// How quiet a place is, as it is governed.
bool isUnderStrangers(const City& city);       ///< its people are not the ruler's own
bool breedsBandits(const City& city, int tax); ///< at this rate
