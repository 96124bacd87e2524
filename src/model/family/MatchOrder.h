#pragma once
#include "model/family/PalaceScene.h"
#include "model/orders/Outcome.h"

class City;
class Hero;

/// The ruler gives one of his men a wife. Nobody says no, and both gain by it.
struct MatchOrder {
    CityId city;
    HeroId groom, bride;
    PalaceScene scene; ///< the couple
    static MatchOrder proposal(const City& city);
    static std::vector<Hero*> grooms(const City& city);
    std::vector<Hero*> brides() const; ///< for this groom, who is nearest to him in affinity first
    std::string refusal() const;
    Outcome carryOut();
};
