#pragma once
#include "core/Id.h"
#include "model/orders/Outcome.h"
#include <string>
#include <vector>

class City;
class Hero;

/// Officers of a place go and serve in another of the same power.
struct TransferOrder {
    CityId from, to;
    std::vector<HeroId> officers;

    /// To a city without a governor, which needs somebody most, the best who has no post here; else to the
    /// one with the fewest officials, whom the player chooses.
    static TransferOrder proposal(const City& city);
    static std::vector<Hero*> offered(const City& city);
    int days() const; ///< until the last one is there
    std::string refusal() const;
    Outcome carryOut() const;
};
