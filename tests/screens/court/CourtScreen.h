#pragma once
#include "core/Random.h"
#include "data/Lookup.h"
#include "data/StoryInfo.h"
#include "kit/Alerts.h"
#include "kit/KitTest.h"
#include "kit/Window.h"
#include "model/city/City.h"
#include "model/court/Meeting.h"
#include "model/hero/Hero.h"
#include "model/influence/Influence.h"
#include "model/world/Stories.h"
#include "model/world/World.h"

/// 曹操 in the first month of 196, at 16:9 and at 4:3.
struct CourtScreen : testing::TestWithParam<int> {
    void SetUp() override {
        openStory("C1");
        setRandomSeed(7);
        startKit();
        power = getInfluence(GlobalConstant::InfluenceID);
        seat = power->Leader()->getPosition();
    }
    void TearDown() override { closeGame(); }
    void look(const std::string& name) {
        player.wait(0.3);
        EXPECT_EQ(player.textFaults(), std::vector<std::string>()) << name;
        player.picture(name + (GetParam() == 900 ? "-16x9.png" : "-4x3.png"));
    }
    /// Somebody says something; a tap closes it.
    void hear(const std::string& words) {
        player.wait(0.2);
        EXPECT_TRUE(findWindow<AlertWin>()) << words;
        EXPECT_TRUE(player.sees(words)) << words;
        player.tap(words);
        player.wait(0.2);
        EXPECT_FALSE(findWindow<AlertWin>()) << words;
    }
    /// He holds court, with everybody who has room.
    void holdCourt() {
        std::vector<HeroId> all;
        for (const Hero* hero : Meeting::invited(*seat))
            if (int(all.size()) < Meeting::quota(*seat)) all.push_back(hero->HeroID);
        ASSERT_EQ(Meeting::begin(seat->CityID, all).words, "");
        windows::open("InfluenceMeetingWin");
        player.wait(0.2);
    }
    void order(const char* ministry, const char* item) {
        player.tap(ministry);
        player.tap(item);
        player.wait(0.2);
    }
    Influence* power = nullptr;
    City* seat = nullptr;
    Screen screen{1600, GetParam(), stage::Stage::Output::Offscreen};
    stage::Driver& player = screen.player;
};
