#pragma once
#include "core/Id.h"
#include "model/orders/Outcome.h"
#include "model/orders/Price.h"
#include <string>
#include <vector>

class City;
class Hero;
class Item;

/// One of the power's treasures is given to somebody, or taken back when nobody is named.
struct TreasureOrder {
    ItemId item;
    HeroId bearer;
    int object = 0; ///< which of the two places for objects; 0: the free one

    static std::vector<Item*> offered(InfluenceId power);
    static std::vector<Hero*> bearers(InfluenceId power); ///< the ruler too
    const Hero* owner() const;                            ///< who has it now
    std::string refusal() const;
    Prices prices() const; ///< somebody may live on it
    Outcome carryOut() const;
};
