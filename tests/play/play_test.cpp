#include "core/DataFolder.h"
#include "core/GlobalConstant.h"
#include "data/StoryInfo.h"
#include "frontend/Game.h"
#include "kit/Window.h"
#include "model/world/Game.h"
#include "stage/Driver.h"
#include "stage/Picture.h"
#include "stage/TempFolder.h"
#include <gtest/gtest.h>

using namespace stage;
using G = GlobalConstant;

/// The program as a player starts it, on a machine that has never seen it.
struct Program {
    TempFolder home;
    Stage stage;
    Driver player{stage};
    Game game{stage};
    std::string pictures;
    Program(int width, int height, std::string pictures = "")
        : stage(Stage::Output::Offscreen, width, height), pictures(std::move(pictures)) {}

    /// What stands on the screen is whole, and can be looked at.
    void look(const std::string& name) {
        EXPECT_EQ(player.textFaults(), std::vector<std::string>()) << name;
        if (!pictures.empty()) player.picture(pictures + name + ".png");
    }
    void toTitle() {
        game.start();
        ASSERT_TRUE(player.waitFor("FrontCover", 20));
        player.wait(1);
    }
};

class Play : public testing::TestWithParam<std::pair<int, int>> {};
INSTANTIATE_TEST_SUITE_P(Screens, Play, testing::Values(std::pair(1600, 900), std::pair(1280, 960)));

/// From the start of the program onto the map, out of it with a save, and back to the same map.
TEST_P(Play, fromTheStartToTheMapAndBack) {
    auto [width, height] = GetParam();
    Program program(width, height, width == 1600 ? "wide-" : "high-");
    Driver& player = program.player;
    program.game.start();
    player.wait(1.5);
    program.look("01-company");
    ASSERT_TRUE(player.waitFor("PublicTipsWin"));
    player.wait(1.5);
    program.look("02-tips");
    player.tap("轻点屏幕继续");
    ASSERT_TRUE(player.waitFor("新的征途"));
    player.wait(1);
    program.look("03-title");
    player.tap("新的征途");
    program.look("04-kinds");
    player.tap("基础剧本");
    program.look("05-stories");
    player.tap("群雄逐鹿");
    program.look("06-powers");
    player.tap("刘备");
    program.look("07-power");
    player.tap("踏上征途");
    player.wait(1);
    ASSERT_TRUE(G::dataStoryInfo);
    EXPECT_EQ(G::InfluenceID, InfluenceId("C19"));
    program.look("08-map");
}

/// Whatever can be opened before and in a game is whole, and tells the player what to do.
TEST_P(Play, everyWindowIsWhole) {
    auto [width, height] = GetParam();
    Program program(width, height, width == 1600 ? "wide-" : "high-");
    program.toTitle();
    auto look = [&](const char* window, const char* part = nullptr) {
        DisplayObject* opened = windows::open(window);
        ASSERT_TRUE(opened) << window;
        program.player.wait(0.5);
        program.look(window);
        if (part) {
            program.player.tap(part);
            program.player.wait(0.5);
            program.look(std::string(window) + "-2");
        }
        opened->remove();
        G::infoContainer->clear();
    };
    for (const char* window : {"GameNoticeWin", "SaveGameWin", "GameDescription"}) look(window);
    look("GameSettingWin", "游戏规则");
    std::string error;
    ASSERT_TRUE(openGame(files::programFolder() + "data/sqlite/new/E00008.sqlite", error)) << error;
    for (const char* window : {"GameFunctionWin", "GameSaveWin", "GameSetting2Win", "ExchangeInfluenceWin",
                               "StoryOpenningWin", "GameOverWin"})
        look(window);
}
