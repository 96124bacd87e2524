#pragma once
#include "core/Member.h"
#include "core/Random.h"
#include "data/Lookup.h"
#include "data/StoryInfo.h"
#include "kit/KitTest.h"
#include "kit/Window.h"
#include "model/army/Army.h"
#include "model/city/City.h"
#include "model/hero/Hero.h"
#include "model/influence/Influence.h"
#include "model/world/Stories.h"

/// The first story, played by one of its powers, on a screen of 16:9 or 4:3.
struct StoryTest : testing::TestWithParam<int> {
    Member options;
    Screen screen{1600, GetParam(), stage::Stage::Output::Offscreen};
    stage::Driver& player = screen.player;

    void play(const char* power, const std::string& code = "E00008") {
        openStory(power, code);
        setRandomSeed(3);
        options.clearData();
        options.AutoSave = 0;
    }
    void TearDown() override { closeGame(); }
    Influence& power() const { return *getInfluence(GlobalConstant::InfluenceID); }
    City& seat() const { return *power().Leader()->getPosition(); }

    void look(const std::string& name) {
        player.wait(0.4);
        EXPECT_EQ(player.textFaults(Window::open().back()->name), std::vector<std::string>()) << name;
        player.picture(name + (GetParam() == 900 ? "-16x9.png" : "-4x3.png"));
    }
    void closeAll() {
        while (!Window::open().empty()) Window::open().back()->close(), player.wait(0.1);
    }
};
