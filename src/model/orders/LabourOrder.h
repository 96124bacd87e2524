#pragma once
#include "core/Id.h"
#include "model/orders/Outcome.h"

class City;

/// "调拨民夫": people from around move to a city whose great works ask too much of it.
struct LabourOrder {
    static constexpr int DAYS = 90;
    CityId place;
    static std::string refusalAt(const City& city); ///< some are on their way, or nobody lives around
    int people() const, money() const;
    int food() const { return people(); }
    std::string refusal() const;
    Outcome carryOut() const;
};
