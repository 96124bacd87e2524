#pragma once
#include "core/Id.h"
#include "model/orders/Outcome.h"
#include <string>
#include <vector>

class City;
class Hero;

/// Prisoners of a place are put to death. Their friends won't forget it, nor will their lords.
struct PrisonerOrder {
    static constexpr int FAME = 2, FRIENDSHIP = 10; ///< that each of them costs

    CityId city;
    std::vector<HeroId> prisoners;

    static PrisonerOrder proposal(const City& city); ///< nobody
    static std::string refusalAt(const City& city);
    static std::vector<Hero*> offered(const City& city); ///< whose fate the court hasn't decided yet
    std::string refusal() const;
    Outcome carryOut() const;
};
