#include "core/DataFolder.h"
#include "frontend/EnterGame.h"
#include "frontend/SavedGames.h"
#include "kit/Window.h"
#include "model/city/City.h"
#include "model/hero/Hero.h"
#include "model/influence/Influence.h"
#include "model/orders/TaxOrder.h"
#include "play/Program.h"
#include "screens/round/RoundPlay.h"
#include <SDL2/SDL_keycode.h>

using namespace stage;
using G = GlobalConstant;

/// Who closes the window is asked when he would lose something, and only then.
TEST(Leaving, asksWhoHasOrderedSomethingSinceHisSave) {
    Program program(1600, 900, "leaving-");
    Driver& player = program.player;
    program.toTitle();
    EXPECT_EQ(lostByLeaving(), "");
    std::string error;
    ASSERT_TRUE(openGame(files::programFolder() + "data/sqlite/new/E00008.sqlite", error)) << error;
    EXPECT_EQ(lostByLeaving(), "") << "he chooses a power";
    enterNewGame(InfluenceId("C1"));
    player.wait(2);
    EXPECT_EQ(lostByLeaving(), "") << "a new game in which nothing was done";

    City& seat = *getInfluence(G::InfluenceID)->Leader()->getPosition();
    TaxOrder tax = TaxOrder::proposal(seat);
    tax.rate = seat.Tax == 10 ? 12 : 10;
    ASSERT_EQ(tax.refusal(), "");
    tax.carryOut();
    EXPECT_EQ(lostByLeaving(), "本旬下达的命令还没有存档。");

    program.stage.closeWindow();
    player.wait(0.5);
    program.look("question", "ConfirmWin");
    player.tap("取消");

    windows::open("GameSaveWin");
    dynamic_cast<Input*>(player.find("mName"))->setText("一");
    player.tap("mConfirm");
    ASSERT_TRUE(player.waitFor("进度已经保存。", 20));
    player.back();
    EXPECT_EQ(lostByLeaving(), "");
    ASSERT_TRUE(loadGame(savePath("一")));
    player.wait(2);
    for (const City* place : story().getInfluenceCity(InfluenceId("C2"))) {
        windows::open("CityAffairWin", place->CityID);
        player.wait(0.2);
        player.back();
    }
    EXPECT_EQ(lostByLeaving(), "") << "he has only looked around";
}

TEST(Leaving, endsATutorialOnlyWhenAsked) {
    Program program(1600, 900, "leaving-");
    program.toTutorial();
    EXPECT_EQ(lostByLeaving(), "") << "nobody has begun to learn";
    getInfluence(G::InfluenceID)->Money -= 1000;
    EXPECT_NE(lostByLeaving(), "");
    program.stage.closeWindow();
    program.player.wait(0.5);
    EXPECT_TRUE(program.player.sees("教学进度不会保留"));
    program.look("tutorial", "ConfirmWin");
}

/// What he loses shows only when a save that is being written stands, or has found no room.
TEST(Leaving, asksWhenTheSaveUnderWayHasEnded) {
    Program program(1600, 900, "leaving-");
    Driver& player = program.player;
    program.toMap();
    getInfluence(G::InfluenceID)->Money -= 1000;
    playRound(); // it begins with the automatic save
    program.stage.closeWindow();
    ASSERT_TRUE(player.waitFor("真要就此离开吗？", 5));
    EXPECT_TRUE(player.sees("自动存档停在196年一月上旬")) << "with his orders";
    player.tap("取消");
    ASSERT_TRUE(player.waitFor("本旬大事", 60));
    G::infoContainer->clear(), G::winContainer->clear();

    files::remove(datafolder::path(datafolder::SAVES));
    files::writeText(datafolder::path("sqlite/save"), "a file stands where the folder was");
    windows::open("GameSaveWin");
    player.wait(0.5);
    program.stage.keyDown(SDLK_RETURN);
    program.stage.closeWindow();
    ASSERT_TRUE(player.waitFor("保存失败", 5));
    EXPECT_TRUE(player.sees("真要就此离开吗？"));
}

TEST(Leaving, asksWhoHasEditedTheStory) {
    Program program(1600, 900);
    program.toTitle();
    std::string error;
    ASSERT_TRUE(openGame(files::programFolder() + "data/sqlite/new/E00008.sqlite", error)) << error;
    getInfluence(InfluenceId("C1"))->Money += 1000;
    EXPECT_EQ(lostByLeaving(), "对剧本所作的改动不会保留。");
    enterNewGame(InfluenceId("C1"));
    program.player.wait(2);
    EXPECT_EQ(lostByLeaving(), "这局征途还没有存档。") << "they are part of it now";
}

/// He saves and closes the window before he reads that it is done.
TEST(Leaving, waitsForTheSave) {
    TempFolder home;
    const std::string path = home / "save.sqlite";
    {
        Program program(1600, 900);
        program.toMap();
        program.stage.waitsForPictures = false; // as for a player
        getInfluence(G::InfluenceID)->Money = 7654321;
        story().saveData(path, nullptr, nullptr);
    }
    ASSERT_TRUE(files::exists(path));
    std::string error;
    auto game = StoryInfo::open(path, error);
    ASSERT_TRUE(game) << error;
    EXPECT_EQ(game->getInfluenceInfo(InfluenceId("C1"))->Money, 7654321);
}
