#pragma once
#include "model/city/CityFields.h"

class Hero;
class Influence;

/// A place of the map and its rules. The record is live: what one rule changes, the next one sees. Every
/// change ends in `dealData`, which keeps the values in their bounds, refreshes the lists by which places are
/// found, and tells the map.
class City : public CityFields {
  public:
    static constexpr int MAX_PROPERTY = 999, MIN_PROPERTY = 1, MAX_PEOPLE = 6000000, MAX_ARMYCOUNT = 600000,
                         MAX_NORMALSOLDIER = 600000, ATTACKRANGE_UNIT = 50;

    // Record (City.cpp)
    void dealData();
    Hero* Leader() const;
    Influence* getInfluence() const;
};
