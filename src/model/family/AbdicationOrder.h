#pragma once
#include "model/family/PalaceScene.h"
#include "model/orders/Outcome.h"

class City;
class Hero;

/// The ruler steps down for somebody else and lives on as a private man. Great powers pass to a son only.
struct AbdicationOrder {
    CityId city;
    HeroId heir;
    PalaceScene scene;
    static AbdicationOrder proposal(const City& city);
    static std::string refusalAt(const City& city);
    static std::vector<Hero*> heirs(const City& city);
    bool hasHeirs() const; ///< whether whom he names has sons himself
    std::string refusal() const;
    Outcome carryOut();
};
