#pragma once
#include "model/hero/HeroFields.h"

class City;
class Influence;

/// A person and his rules. Every change ends in `dealData`, which also recomputes the derived values.
class Hero : public HeroFields {
  public:
    static constexpr int MIN_HERO_PROPERTY = 1, MAX_HERO_PROPERTY = 150, MAX_HERO_HONOR = 100, UPDATE_PROPERTY = 1000,
                         MAX_FRIENDLY = 999;

    // Record (Hero.cpp)
    int Attack = 0, Fighting = 0, Defense = 0, Agility = 0, Skill = 0, Spirit = 0; ///< derived
    void dealData();
    std::string getFullName() const { return FamilyName + Name; }
};
