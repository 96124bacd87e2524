#pragma once
#include "core/GlobalConstant.h"
#include "core/Random.h"
#include "data/Lookup.h"
#include "data/SampleGame.h"
#include "data/StoryInfo.h"
#include "data/codes/People.h"
#include "data/codes/Powers.h"
#include "model/city/City.h"
#include "model/hero/Hero.h"
#include "model/influence/Influence.h"
#include "model/world/Soundness.h"
#include "model/world/World.h"
#include <gtest/gtest.h>

/// The house of H1, who rules C1 from the place C1. What a test orders leaves the realm as sound as it was.
struct PalaceTest : testing::Test {
    RunningGame game;
    Influence &we = *getInfluence(InfluenceId("C1")), &others = *getInfluence(InfluenceId("C2"));
    Hero& ruler = *we.Leader();
    City& seat = *ruler.getPosition();
    std::vector<std::string> faults = findFaults();

    PalaceTest() {
        setRandomSeed(3);
        ruler.BirthRound = story().nGameRounds - 40 * 36;
        ruler.Friendly = 300;
        ruler.dealData();
    }
    void TearDown() override { EXPECT_EQ(findFaults(), faults); }

    /// Somebody of no family, with the same temper as the ruler.
    Hero& person(const char* sex, int age, IdentityId identity, InfluenceId power = {}) {
        Hero draft;
        draft.FamilyName = "欧阳", draft.Name = "明", draft.Sex = sex;
        draft.BirthRound = story().nGameRounds - age * 36, draft.DeathRound = story().nGameRounds + 40 * 36;
        draft.Control = draft.Power = draft.Intelligence = draft.Knowledge = 50;
        draft.PersonalityID = ruler.PersonalityID, draft.AmbitionID = ruler.AmbitionID,
        draft.QualityID = ruler.QualityID;
        draft.HealthyID = age < 15 ? health::Child : health::Adult, draft.isShow = age >= 15;
        draft.Honor = 80, draft.ArmyCount = 10000, draft.Friendly = 300;
        draft.IdentityID = identity, draft.InfluenceID = power, draft.Position = seat.CityID;
        Hero& filed = *story().addHero(draft);
        filed.dealData();
        return filed;
    }
};
