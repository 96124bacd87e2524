#pragma once
#include "core/Id.h"
#include "model/orders/Outcome.h"
#include <string>

class City;

/// People of a place that has become too small move to another of the same power.
struct MigrationOrder {
    CityId from, to;
    HeroId officer;
    int people = 0;

    static MigrationOrder proposal(const City& city); ///< who goes, and with how many, the player says
    static int surplus(const City& place);            ///< people whom the land doesn't feed
    int most() const;
    int days() const;
    double money() const, food() const;
    std::string refusal() const;
    Outcome carryOut() const;
};
