#pragma once
#include "core/GlobalConstant.h"
#include "core/Random.h"
#include "data/Lookup.h"
#include "data/StoryInfo.h"
#include "model/city/City.h"
#include "model/court/Meeting.h"
#include "model/hero/Hero.h"
#include "model/influence/Influence.h"
#include "model/round/Round.h"
#include "model/world/Game.h"
#include "model/world/Soundness.h"
#include "stage/Files.h"
#include <gtest/gtest.h>

/// Calls everybody who may come and gives these orders.
template <class Orders> bool holdCourt(const Influence& power, Orders orders) {
    const City* seat = power.Leader() ? power.Leader()->getPosition() : nullptr;
    if (!seat) return false;
    std::vector<HeroId> attendees;
    for (const Hero* hero : Meeting::invited(*seat))
        if (int(attendees.size()) < Meeting::quota(*seat)) attendees.push_back(hero->HeroID);
    if (!Meeting::begin(seat->CityID, attendees).done) return false;
    orders();
    Meeting::end();
    return true;
}

/// The first story, played by this power.
inline bool playFirstStory(const char* power, int seed) {
    const std::string file = stage::files::programFolder() + "data/sqlite/new/E00008.sqlite";
    std::string error;
    if (!openGame(file, error)) {
        ADD_FAILURE() << error;
        return false;
    }
    setRandomSeed(std::uint64_t(seed));
    GlobalConstant::InfluenceID = InfluenceId(power);
    story().setInfluenceID(GlobalConstant::InfluenceID);
    return true;
}

/// 曹操 holds court for ten years, three times, and the realm stays sound.
template <class Orders> void holdCourtForYears(int fewest, Orders orders) {
    for (int seed : {1, 2, 3}) {
        ASSERT_TRUE(playFirstStory("C1", seed));
        int meetings = 0;
        for (int round = 0; round < 360 && getInfluence(GlobalConstant::InfluenceID); ++round) {
            if (round % 3 == 0) {
                meetings += holdCourt(*getInfluence(GlobalConstant::InfluenceID), orders);
                for (auto& fault : findFaults())
                    ADD_FAILURE() << "seed " << seed << ", " << round << ": " << fault;
            }
            if (testing::Test::HasFailure()) return closeGame();
            Round().finish();
        }
        EXPECT_GT(meetings, fewest) << seed;
    }
    closeGame();
}
