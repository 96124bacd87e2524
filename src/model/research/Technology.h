#pragma once

class City;
struct CityTechnologyRow;

/// May the place research it? Only when it knows all that must be known before; what asks for nothing is
/// taught, not found.
bool isTechnologyReady(const CityTechnologyRow& technology, const City* city);
