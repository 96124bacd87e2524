#pragma once
#include "model/family/PalaceScene.h"
#include "model/orders/Outcome.h"

class City;
class Hero;

/// The ruler calls on somebody. Like minds come nearer to each other, and who is near is hired more easily
/// and stays longer.
struct VisitOrder {
    CityId city;
    HeroId person;
    PalaceScene scene;
    static VisitOrder proposal(const City& city);
    /// Everybody grown up in our places, but for the ruler's own house.
    static std::vector<Hero*> hosts(const City& city);
    static int distance(const Hero& ruler, const Hero& person);
    std::string refusal() const;
    Outcome carryOut();
};
