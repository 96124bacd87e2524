#pragma once
#include "../army/ArmyTest.h"
#include "data/StoryInfo.h"

/// The player rules C1 from the place C1.
struct Orders : ArmyTest {
    explicit Orders(std::shared_ptr<const Rules> rules = sampleRules()) : ArmyTest(std::move(rules)) {}
    City& place = *getCity(CityId("C1"));
    Influence& power = *getInfluence(InfluenceId("C1"));
    City& second = *story().getInfluenceCityWithout(power.InfluenceID, place.CityID).front();
    City& enemy = *getInfluence(InfluenceId("C3"))->getCityList().front();
    HeroId man(int ability = 80) {
        Hero& hero = officer("C1", ability);
        hero.Position = place.CityID;
        hero.dealData();
        return hero.HeroID;
    }
};
