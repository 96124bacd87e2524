#pragma once
#include "core/Id.h"
#include <string>
#include <vector>

class City;

/// A new tax rate for a place, once a year, and for the power's other places of some kinds.
struct TaxOrder {
    CityId city;
    int rate = 0;           ///< in 100
    std::vector<int> kinds; ///< kinds of place that get it too (data/PlaceKinds.h)

    static int most(const City& city); ///< it rises by ten at once at most
    std::string refusal() const;       ///< empty when it can be done
    std::string carryOut() const;      ///< answers what the counsellor thinks of it
};
