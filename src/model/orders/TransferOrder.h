#pragma once
#include "core/Id.h"
#include <string>
#include <vector>

class City;
class Hero;

/// Officers of a place go and serve in another of the same power.
struct TransferOrder {
    CityId from, to;
    std::vector<HeroId> officers;

    static std::vector<Hero*> offered(const City& city);
    int days() const; ///< until the last one is there
    std::string refusal() const;
    std::string carryOut() const;
};
