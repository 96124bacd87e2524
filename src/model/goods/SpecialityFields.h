#pragma once
#include "core/Id.h"
#include "data/Filed.h"
#include <string>

/// Goods held by a place.
struct SpecialityFields {
    SpecialityId SpecialityID; ///< "S" and a number
    std::string Name;          ///< goods name (keys the icon table by name)
    int Count = 0;             ///< stock, 0..9,999 (0..99,999,999 at trade posts)
    int Buy = 0;               ///< buying price
    int Sell = 0;              ///< selling price
    std::string IconPath;      ///< icon picture path
    std::string Introduction;  ///< description text
    CityId CityID;             ///< place that holds the goods
    int Capacity = 0;          ///< production divisor of the goods
    int Upgrade = 0;           ///< GongYe development a place needs to produce the goods
    Filed filed;
};
