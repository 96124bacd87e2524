#pragma once
#include "model/army/ArmyFields.h"

class City;
class Hero;
class Influence;

/// An army, a caravan or a party on the map, and its rules. Every change ends in `dealData`.
class Army : public ArmyFields {
  public:
    static constexpr int MAX_MORALE_PROPERTY = 100, MAX_EXPERIENCE = 99999, ATTACKRANGE_UNIT = 50;

    // Record (Army.cpp)
    void dealData();
    Hero* Leader() const;
    Hero* Lieutenant() const;
    Hero* Counsellor() const;
};
