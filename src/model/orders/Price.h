#pragma once
#include "core/Id.h"
#include <functional>
#include <string>
#include <vector>

class Hero;
class Influence;

/// What an order or an answer takes for good. Whatever has such a price answers with `prices()` beside its
/// `refusal()`: the form's advice, the question before it is done and the report are made from this list.
struct Price {
    enum Kind { War, Friend, Treaty, Captive, Official, Place, Treasure, Army, Money, Errand };
    Kind kind;
    std::vector<std::string> names; ///< all of them; of money and food, how much
    std::string words = "";         ///< where the kind's own don't fit; {} stands for the names
};
using Prices = std::vector<Price>;

std::string listed(const Prices& prices); ///< "与吕布开战，释放纪灵、何夔"; "" when it is free
std::string questionFor(const Prices& prices); ///< whether he pays that; "" when it is free
std::vector<std::string> namesOf(const std::vector<Influence*>& powers);
std::vector<std::string> namesOf(const std::vector<Hero*>& people);

/// All these are against him then: he loses friends, and whoever was no enemy yet is one.
Prices pricesOfWar(const Influence& power, const std::vector<Influence*>& enemies);
/// He becomes a vassal: a former lord fights him, and the new one wants tribute.
Prices pricesOfFollowing(const Influence& power, const Influence& lord);
/// What becomes of the armies that they lead: without a deputy they are dissolved.
Price priceOfLeaders(const std::vector<Hero*>& leaving);
/// He loses office and freedom, and his army its leader.
Prices pricesOfArrest(Hero& official);
/// What the player has begun in places that go to another power, or has sent somebody for who goes along.
Price priceOfLeaving(const std::vector<CityId>& places,
                     const std::function<bool(const Hero&)>& goesAlong = nullptr);
