#pragma once
#include "core/Id.h"
#include <string>

class Hero;

/// Where a person is: in a place, in an army outside, or on his way.
struct Whereabouts {
    bool known = false;
    CityId city;
    ArmyId army;
    std::string news = {}; ///< when he is on his way
};
Whereabouts whereIs(const Hero& hero);
