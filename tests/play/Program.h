#pragma once
#include "core/GlobalConstant.h"
#include "core/Member.h"
#include "core/WindowTable.h"
#include "data/Lookup.h"
#include "data/StoryInfo.h"
#include "frontend/Game.h"
#include "model/world/Stories.h"
#include "stage/Driver.h"
#include "stage/Services.h"
#include "stage/TempFolder.h"
#include <gtest/gtest.h>
#include <unistd.h>

/// The program as a player starts it, on a machine that has never seen it.
struct Program {
    TempFolder home;
    stage::Stage stage;
    stage::Driver player{stage};
    Game game{stage};
    std::string pictures;
    bool mayAsk = false; ///< a test that fetches something without having set a server
    Program(int width, int height, std::string pictures = "",
            stage::Stage::Output output = stage::Stage::Output::Offscreen)
        : stage(output, width, height), pictures(std::move(pictures)) {}
    ~Program() {
        if (settings().store.get("server").value_or("").empty() && !mayAsk) {
            EXPECT_EQ(requests(), before + 1) << "without a server nothing is sent";
        }
    }

    /// What stands on the screen is whole, and can be looked at.
    void look(const std::string& name, const std::string& within = "") {
        EXPECT_EQ(player.textFaults(within), std::vector<std::string>()) << name;
        if (!pictures.empty()) player.picture(pictures + name + ".png");
    }
    void toTitle() {
        game.start();
        ASSERT_TRUE(player.waitFor("FrontCover", 20));
        player.wait(1);
    }
    /// The map of the first story, as this power sees it.
    void toMap(const char* power = "C1") {
        toTitle();
        openStory(power);
        windows::open("MainGame");
        player.wait(1);
    }
    void toTutorial() {
        toTitle();
        player.tap("新的征途");
        player.tap("教学剧本");
        player.tap("确定");
        ASSERT_TRUE(player.waitFor("mHideButton"));
        player.wait(1);
    }
    /// Until the network is quiet and what it brought has been unpacked.
    void settle() {
        for (int i = 0, quiet = 0; i < 20000 && quiet < 5; ++i, usleep(1000))
            stage.tick(10), quiet = stage::http::underway() ? 0 : quiet + 1;
    }
    void unfoldMenu() {
        player.tap("mHideButton");
        player.wait(0.6);
    }

  private:
    /// How many there have been: they are numbered, and this one never leaves.
    static stage::http::RequestId requests() {
        const auto number = stage::http::send({}, nullptr);
        stage::http::cancel(number);
        return number;
    }
    const stage::http::RequestId before = requests();
};
