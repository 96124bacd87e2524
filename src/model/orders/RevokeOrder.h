#pragma once
#include "core/Id.h"
#include "model/orders/Outcome.h"
#include <string>

class City;

/// A place is given up: soldiers and officials go to the nearest of ours, prisoners go home, and it belongs
/// to nobody. Or it is sacked before: money and goods go along, and half of what lives there perishes.
struct RevokeOrder {
    static constexpr int FAME = 100, FRIENDSHIP = 20, LOYALTY = 30; ///< that a sack costs

    CityId city;
    bool sacks = false;

    static RevokeOrder proposal(const City& city);
    static std::string refusalAt(const City& city);
    City* refuge() const;
    int days() const; ///< until the soldiers are there
    std::string refusal() const;
    Outcome carryOut() const;
};
