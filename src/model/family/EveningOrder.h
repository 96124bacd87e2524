#pragma once
#include "model/family/PalaceScene.h"
#include "model/orders/Outcome.h"

class City;
class Hero;

/// The ruler spends an evening with a consort. He learns from it, and now and then a child is born.
struct EveningOrder {
    CityId city;
    HeroId consort;
    PalaceScene scene;
    static EveningOrder proposal(const City& city);
    static std::vector<Hero*> consorts(const City& city);
    std::string refusal() const;
    Outcome carryOut();
};
