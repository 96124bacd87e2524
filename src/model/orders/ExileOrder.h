#pragma once
#include "core/Id.h"
#include "model/orders/Outcome.h"
#include <string>
#include <vector>

class City;
class Hero;

/// "革职流放": officials lose every post and their treasures and go abroad. Those who are close to them take
/// it ill.
struct ExileOrder {
    static constexpr int OFFENCE = 5; ///< in loyalty, for each friend
    CityId city;
    HeroId official;

    static std::vector<Hero*> offered(const City& city); ///< no children of the ruler
    static std::string refusalAt(const City& city);
    static ExileOrder proposal(const City& city); ///< nobody: that is for the player to say
    const City* refuge() const;                   ///< where he goes: the nearest place that isn't ours
    std::vector<Hero*> friends() const;
    std::string refusal() const;
    Outcome carryOut() const;
};
