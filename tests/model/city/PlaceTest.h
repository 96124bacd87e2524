#pragma once
#include "core/Random.h"
#include "data/Lookup.h"
#include "data/SampleGame.h"
#include "model/city/City.h"
#include "model/world/World.h"
#include <cmath>
#include <gtest/gtest.h>

/// A place of a small realm, empty but for what a test puts there. The player rules the power C1.
class PlaceTest : public testing::Test {
  protected:
    PlaceTest() { setRandomSeed(7); }
    RunningGame game;
    City& city = plain("C2", "C3");

    /// Makes a place of the realm a large, average city of the power.
    static City& plain(const char* id, const char* power) {
        City& place = *getCity(CityId(id));
        const int x = place.nX, y = place.nY;
        static_cast<CityFields&>(place) = CityFields();
        place.CityID = CityId(id), place.Name = "城", place.nX = x, place.nY = y;
        place.InfluenceID = InfluenceId(power);
        place.LookID = LookId("L3"), place.LevelID = LevelId("L5"), place.EventID = CityEventId("E2");
        place.People = 100000, place.Area = 400000;
        for (auto& development : City::DEVELOPMENT) place.*development.value = 200;
        place.dealData();
        return place;
    }
};
