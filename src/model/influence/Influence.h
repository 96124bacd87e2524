#pragma once
#include "model/influence/InfluenceFields.h"

class Hero;

/// A power and its rules. Every change ends in `dealData`.
class Influence : public InfluenceFields {
  public:
    static constexpr int MAX_MONEY = 999999999, MAX_FOOD = 999999999;

    // Record (Influence.cpp)
    int UseFoodPerDay = 0; ///< recomputed each round, not saved
    int AllArmyCount = 0;  ///< as last counted, not saved
    void dealData();
    Hero* Leader() const;
    Hero* Counsellor() const;
};
