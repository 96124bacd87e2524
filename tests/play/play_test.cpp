#include "core/DataFolder.h"
#include "core/GlobalConstant.h"
#include "core/Constants.h"
#include "core/Member.h"
#include "data/AutoSaves.h"
#include "data/Lookup.h"
#include "data/StoryCatalogue.h"
#include "data/StoryInfo.h"
#include "data/codes/People.h"
#include "data/codes/Places.h"
#include "frontend/EnterGame.h"
#include "frontend/SavedGames.h"
#include "kit/Beginning.h"
#include "kit/Window.h"
#include "map/view/LandView.h"
#include "map/view/MainGame.h"
#include "model/army/Army.h"
#include "model/city/City.h"
#include "model/events/Lessons.h"
#include "model/hero/Hero.h"
#include "model/influence/Influence.h"
#include "model/world/Game.h"
#include "model/world/World.h"
#include "online/NetData.h"
#include "sql/Database.h"
#include "stage/Picture.h"
#include "stage/Archive.h"
#include "stage/Server.h"
#include "play/Program.h"
#include <filesystem>
#include <gtest/gtest.h>

using namespace stage;
using G = GlobalConstant;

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
    player.tap(Point{width * 0.5, height * 0.5});
    EXPECT_FALSE(player.find("PublicTipsWin")) << "nobody hurries the company's card away";
    ASSERT_TRUE(player.waitFor("PublicTipsWin"));
    player.wait(1.5);
    program.look("02-tips");
    player.tap("轻点屏幕继续");
    ASSERT_TRUE(player.waitFor("新的征途"));
    player.wait(1);
    program.look("03-title");
    EXPECT_FALSE(isCovered()) << "geese fly over the title";
    player.tap("新的征途");
    program.look("04-kinds");
    player.tap("基础剧本");
    program.look("05-stories");
    player.tap("群雄逐鹿");
    program.look("06-powers");
    auto& map = dynamic_cast<Box&>(*player.find("mMap"));
    player.tap(map.toStage({map.size().x * 0.67, map.size().y * 0.58}));
    EXPECT_TRUE(player.sees("荆州")) << "who holds the middle of the map";
    player.back();
    player.tap("兵力"); // the strongest on top
    player.tap("刘备");
    program.look("07-power");
    player.tap("踏上征途");
    ASSERT_TRUE(player.waitFor("GameDescription")) << "the first game begins with the guide";
    player.wait(0.5);
    program.look("08-guide", "GameDescription");
    for (int page = 2; page <= 5; ++page) {
        player.tap("下一页");
        program.look("08-guide-" + std::to_string(page), "GameDescription");
    }
    player.tap("mNext");
    ASSERT_TRUE(player.waitFor("StoryOpenningWin"));
    player.wait(0.5);
    program.look("09-opening", "StoryOpenningWin");
    player.tap("开始治理");
    player.wait(1);
    EXPECT_EQ(G::InfluenceID, InfluenceId("C19"));
    program.look("10-map", "mMainTool");
    EXPECT_FALSE(isCovered()) << "and flags wave on the land";
    player.tap(Point{width * 0.5, height * 0.48}); // the ruler's seat stands in the middle
    player.wait(1);
    EXPECT_TRUE(player.sees("下邳"));
    program.look("11-place", "PlaceWindow");
    player.back();

    auto land = [] { return &dynamic_cast<MainGame&>(*G::myGameMap).land(); };
    Point before = land()->center();
    player.drag({width * 0.6, height * 0.5}, {width * 0.4, height * 0.35}, 1);
    player.wait(2);
    EXPECT_GT(land()->center().x, before.x + 100);
    double zoom = land()->zoom();
    program.stage.wheel({width * 0.5, height * 0.5}, -3);
    player.wait(1);
    EXPECT_LT(land()->zoom(), zoom);
    program.look("12-farther", "mMainTool");
    Point there = land()->center();

    EXPECT_FALSE(player.sees("mThumbMap")) << "comes with the menu";
    program.unfoldMenu();
    EXPECT_TRUE(player.sees("mThumbMap"));
    program.look("12-menu", "mMainTool");
    player.tap("mFunction");
    player.tap("保存进度");
    player.wait(0.5);
    player.tap("mConfirm");
    ASSERT_TRUE(player.waitFor("进度已经保存。", 20));
    player.tap("进度已经保存。");
    player.tap("mFunction");
    player.tap("退出征途");
    player.tap("确定");
    ASSERT_TRUE(player.waitFor("继续征途", 20));
    player.wait(1);
    EXPECT_FALSE(G::dataStoryInfo);
    player.tap("继续征途");
    player.wait(1);
    program.look("13-saves");
    player.tap("群雄逐鹿");
    player.wait(2);
    ASSERT_TRUE(G::dataStoryInfo);
    EXPECT_EQ(G::InfluenceID, InfluenceId("C19"));
    ASSERT_TRUE(G::myGameMap);
    Point again = land()->center();
    EXPECT_NEAR(again.x, there.x, 2);
    EXPECT_NEAR(again.y, there.y, 2);
    EXPECT_FALSE(player.sees("StoryOpenningWin")) << "only a new game has an opening";
    program.look("14-loaded", "mMainTool");
}

TEST(Beginning, theTutorialAndWatchingBeginFromTheSameWindow) {
    Program program(1600, 900, "other-");
    Driver& player = program.player;
    program.toTutorial();
    EXPECT_TRUE(G::isTrainingMode);
    program.look("tutorial", "mMainTool");
    program.unfoldMenu(); // as the slips on the map say
    player.tap("执行");
    player.tap("确定");
    ASSERT_TRUE(player.waitFor("继续", 60));
    player.tap("继续");
    ASSERT_TRUE(player.waitFor("第一课"));
    player.tap("继续");
    player.wait(0.5);
    program.unfoldMenu();
    player.tap("mFunction");
    EXPECT_FALSE(player.sees("保存进度"));
    player.tap("退出征途");
    player.tap("确定");
    ASSERT_TRUE(player.waitFor("新的征途", 20));
    player.wait(1);
    player.tap("新的征途");
    player.tap("史实战役");
    player.tap("官渡之战");
    program.look("battle");
    player.back();
    EXPECT_FALSE(G::dataStoryInfo) << "a story that was only looked at is closed";
    EXPECT_EQ(Window::open().back()->name, "NewStoryWin") << "the next one can be looked at";
    player.back(), player.back();
    EXPECT_TRUE(player.sees("你就这样离开")) << "with nothing open the back key asks whether to leave";
    player.wait(0.5);
    program.look("leave");
    player.tap("取消");
    player.tap("新的征途");
    player.tap("史实战役");
    player.tap("官渡之战");
    player.tap("观战模式");
    ASSERT_TRUE(player.waitFor("GameDescription"));
    player.tap("btnClose");
    ASSERT_TRUE(player.waitFor("您在观战"));
    player.wait(0.5);
    program.look("watching", "StoryOpenningWin");
    player.tap("开始观战");
    EXPECT_EQ(G::InfluenceID, GOD_MODE);
    EXPECT_FALSE(G::isTrainingMode);
}

/// Whoever taps what is ringed, and chooses where a line asks for it, learns all ten lessons. Each waits
/// until it has been done, though he lets ten days pass first.
TEST(Beginning, theTutorialLeadsByTheHand) {
    Program program(1600, 900, "lesson-");
    Driver& player = program.player;
    program.toTutorial();
    const Lessons& lessons = Lessons::current();
    int idled = 0; // lessons after which he did something else
    auto off = [&](const char* button) { return !dynamic_cast<Button&>(*player.find(button)).isOn(); };
    for (int tap = 0; tap < 400 && lessons.done < 10; ++tap) {
        player.wait(0.7);
        const auto* guide = dynamic_cast<const Container*>(player.find("LessonGuide"));
        const Rect ring = guide ? guide->children()[0]->boundsIn(program.stage) : Rect{};
        const std::string top = Window::open().empty() ? "" : Window::open().back()->name;
        if (G::myActionStatus) {
            ASSERT_TRUE(player.waitFor("继续", 60));
            continue;
        }
        if (lessons.given == 9 && idled == 8) ++idled; // news is read while it is new
        if (idled < lessons.given && top.empty()) {
            if (!idled++) program.look("map", "LessonGuide");
            if (idled == 6) // he holds the cities around by now, and has hired whoever lives there
                for (Hero* one : story().getAllHero())
                    if (one->IdentityID == identity::Free) one->getEmployed(G::InfluenceID, CityId("C2119"));
            player.back(), player.tap("确定");
            ASSERT_TRUE(player.waitFor("继续", 60));
            player.wait(1);
            EXPECT_EQ(lessons.given, idled);
            EXPECT_EQ(lessons.done, idled - 1) << "what he hasn't done";
        } else if (top == "CityHRLeaderWin" && off("mConfirm")) player.tap("mPlan1");
        else if (top == "KeyboardWin") {
            EXPECT_EQ(lessons.done, 1) << "a tax rate has to be another one";
            player.tap("mKey1"), player.tap("mKey5"), player.tap("mKeyboardWin/mConfirm");
        } else if (top == "CityHRMoveHeroWin" && off("mConfirm")) {
            player.tap("刘琰"); // who has just come: the army may have taken all others
            player.tap("mTarget");
            player.tap("ChooseWin/mList/row0");
            player.tap("ChooseWin/mConfirm");
        } else if (top == "BeAttackedInformationWin") {
            EXPECT_TRUE(player.sees("平原正处于")) << "a page to learn from";
            program.look("news");
            player.back();
        } else if (!ring.empty()) player.tap(Point{ring.x + ring.width / 2, ring.y + ring.height / 2});
        else if (player.sees("继续")) player.tap("继续");
        else if (top == "AlertWin") player.tap("▼"); // whom he meets on the way he has to hear out
        else if (player.sees("mRefuse")) player.wait(0.3), player.tap("mRefuse"); // it rests first
        else if (!top.empty()) player.back();
    }
    EXPECT_EQ(lessons.done, 10) << (Window::open().empty() ? "" : Window::open().back()->name);
    auto toMap = [&] {
        while (!Window::open().empty()) Window::open().back()->close(), player.wait(0.1);
        player.wait(0.5);
    };
    toMap();
    EXPECT_TRUE(player.sees("看它走过去")) << "he was led away before his army had taken a step";
    const Army& army = *story().getInfluenceArmyOutList(G::InfluenceID).front();
    const MapPoint goal = World::getCenterPoint(*getCity(army.AttackCity));
    const Rect view = dynamic_cast<const LandView&>(*player.find("mMap")).seen();
    EXPECT_TRUE(view.contains({double(army.ArmyX), double(army.ArmyY)}) &&
                view.contains({double(goal.x), double(goal.y)}));
    player.back(), player.tap("确定");
    ASSERT_TRUE(player.waitFor("继续", 60));
    toMap();
    EXPECT_TRUE(player.sees("退出征途 → 新的征途")) << "he is led to the stories";
}

/// By the seventh he lives in a town with all his officers, and whoever comes reports there.
TEST(Beginning, aLessonThatNobodyIsLeftForMakesWay) {
    Program program(1600, 900);
    Driver& player = program.player;
    program.toTutorial();
    Lessons& lessons = Lessons::current();
    const City& school = *getInfluence(G::InfluenceID)->getCapital();
    const CityId elsewhere = story().getInfluenceCityWithout(G::InfluenceID, school.CityID).front()->CityID;
    for (int lesson = 1; lesson <= 7; ++lesson) {
        lessons.done = lessons.given;
        if (lesson == 7)
            for (Hero* officer : school.getCityOffical()) officer->Position = elsewhere, officer->dealData();
        player.back(), player.tap("确定");
        ASSERT_TRUE(player.waitFor("继续", 60));
        player.tap("继续");
        ASSERT_TRUE(player.waitFor("课·"));
        player.tap("继续");
        player.wait(1);
    }
    EXPECT_EQ(lessons.done, 7);
    EXPECT_TRUE(player.sees("过十天，学下一课"));
}

TEST(Beginning, aRunningGameGivesWayToAnotherPowerAndToASave) {
    Program program(1600, 900, "other-");
    Driver& player = program.player;
    program.toMap();
    const InfluenceId chosen("C2");
    getInfluence(chosen)->Food = 90000000;
    program.unfoldMenu();
    player.tap("mFunction");
    player.tap("切换势力");
    player.tap("袁绍");
    player.tap("确定");
    player.wait(1);
    EXPECT_EQ(G::InfluenceID, chosen);
    program.look("exchanged", "mMainTool");
    EXPECT_TRUE(player.sees("mFoodNotice2Full")) << "a full granary is told from the first day on";
    getInfluence(chosen)->setFood(500 - getInfluence(chosen)->Food);
    player.wait(1);
    EXPECT_FALSE(player.sees("mFoodNotice2Full")) << "and is full no longer once it is spent";
    City &theirs = *getInfluence(InfluenceId("C1"))->getCapital(),
         &ours = *getInfluence(chosen)->getCapital();
    theirs.sendAllArmy2AttackCity(5000, ours, G::world->getPath2City(theirs, ours).path);
    City& left = *getInfluence(InfluenceId("C3"))->getCapital(); // by a besieger whom he has just called away
    left.EventID = state::War;
    story().changed(left);
    const CityId leftId = left.CityID;

    player.tap("执行");
    player.tap("确定");
    ASSERT_TRUE(player.waitFor("继续", 60)) << "ten days";
    player.tap("继续");
    for (int i = 0; i < 20 && !Window::open().empty(); ++i) { // envoys wait for an answer, all else is read
        player.sees("mRefuse") ? player.tap("mRefuse") : void(goBack());
        player.wait(1);
    }
    EXPECT_EQ(story().nGameRound, 1);
    EXPECT_FALSE(player.sees("执行")) << "the menu folds when a turn ends, and stays so";
    program.unfoldMenu();
    player.tap("mFunction");
    player.tap("读取进度");
    player.wait(0.5);
    player.tap("自动存档");
    player.wait(0.5);
    program.look("autosaves", "CommonSelectWin");
    player.tap("确认"); // the last one
    player.tap("确定");
    player.wait(1);
    ASSERT_TRUE(G::myGameMap);
    EXPECT_EQ(story().nGameRound, 0) << "as it was before the round";
    EXPECT_EQ(G::InfluenceID, chosen);
    EXPECT_EQ(getCity(leftId)->EventID, state::War) << "its garrison stands on the map as before";
    EXPECT_FALSE(player.sees("SaveGameWin"));
    EXPECT_TRUE(player.sees("mFoodNotice"));
    player.tap("军情");
    player.wait(0.5);
    player.tap("探子回报");
    EXPECT_TRUE(player.sees("将受到")) << "what the scouts said before";
    program.look("scouts", "BeAttackedInformationWin");
}

/// 现, 执行, 确定 and 继续 lie under one another; reports close like everything else.
TEST_P(Play, aRoundTakesFourTapsWithoutMovingTheHand) {
    auto [width, height] = GetParam();
    Program program(width, height, width == 1600 ? "wide-" : "high-");
    Driver& player = program.player;
    program.toMap();
    const double scale = width / canvasWidth;
    const Point hand{width - 290 * scale, height - 74 * scale};
    player.tap(hand);
    player.wait(0.6);
    program.look("menu", "mMainTool");
    EXPECT_TRUE(player.sees("执行"));
    player.tap(hand);
    player.wait(0.5);
    program.look("execute", "ConfirmWin");
    player.tap(hand);
    ASSERT_TRUE(player.waitFor("本旬大事", 60));
    player.wait(0.5);
    program.look("report", "EndActionWin");
    player.rightClick(hand);
    player.wait(0.2);
    EXPECT_FALSE(player.sees("本旬大事")) << "a right click closes it";
    while (!Window::open().empty())
        player.sees("mRefuse") ? player.tap("mRefuse") : player.back(), player.wait(1);
    EXPECT_EQ(story().nGameRound, 1);

    // With a round unsaved the window doesn't close at the first try.
    program.stage.closeWindow();
    player.wait(0.5);
    EXPECT_TRUE(player.sees("已有1旬没有存档"));
    player.tap("取消");
    player.back(); // on the bare map it asks for the next ten days
    player.wait(0.5);
    EXPECT_TRUE(player.sees("即将结束操作界面"));
    player.tap(hand);
    ASSERT_TRUE(player.waitFor("本旬大事", 60));
    player.tap(hand);
    player.wait(0.5);
    EXPECT_FALSE(player.sees("本旬大事"));
    program.stage.closeWindow();
    player.wait(0.5);
    EXPECT_TRUE(player.sees("已有2旬没有存档，自动存档停在196年一月中旬。"));
}

TEST(Beginning, aLostRealmLeadsToTheTitle) {
    Program program(1600, 900);
    program.toMap();
    program.unfoldMenu();
    program.player.tap("执行");
    program.player.tap("确定");
    getInfluence(G::InfluenceID)->setInfluenceTerminal();
    ASSERT_TRUE(program.player.waitFor("继续", 60)) << "the reports of the round";
    program.player.tap("继续");
    for (int i = 0; i < 20 && !program.player.sees("社稷倾覆"); ++i) goBack(), program.player.wait(0.5);
    ASSERT_TRUE(program.player.sees("在位不满一年"));
    program.player.tap("返回开场");
    EXPECT_TRUE(program.player.waitFor("FrontCover", 20));
    EXPECT_FALSE(G::dataStoryInfo);
}

TEST(Trouble, withoutAFolderToWriteTheProgramSaysSoAndEnds) {
    Program program(1600, 900);
    files::writeText(program.home / "QMRV1s", "a file stands where the folder should be");
    program.game.start();
    program.player.wait(1);
    EXPECT_TRUE(program.player.sees("请检查此文件夹能否写入"));
    program.player.wait(10);
    EXPECT_FALSE(program.player.sees("FrontCover"));
}

struct BrokenSaves : testing::TestWithParam<std::pair<int, int>> {};
INSTANTIATE_TEST_SUITE_P(Screens, BrokenSaves, testing::Values(std::pair(1600, 900), std::pair(1280, 960)));

TEST_P(BrokenSaves, standInTheListWithTheirReason) {
    Program program(GetParam().first, GetParam().second,
                    GetParam().first == 1600 ? "trouble-wide-" : "trouble-high-");
    Driver& player = program.player;
    program.toTitle();
    std::string error, saves = datafolder::path(datafolder::SAVES);
    ASSERT_TRUE(openGame(files::programFolder() + "data/sqlite/new/S00001.sqlite", error)) << error;
    ASSERT_TRUE(story().saveNow(saves + "好的.sqlite", error)) << error;
    files::writeText(saves + "坏的.sqlite", "not a game at all");
    for (auto [name, change] :
         {std::pair("明年的", "update config set Format = Format + 1"),
          {"去年的", "update config set Format = 0, ID = 'E00008', MapColumns = 16, MapRows = 15"}}) {
        ASSERT_TRUE(files::copy(saves + "好的.sqlite", saves + name + ".sqlite"));
        Database::open(saves + name + ".sqlite", "", error, Database::Write)->executeSql(change);
    }
    files::writeText(saves + "说明.txt", "no save");
    resetGame();

    windows::open("SaveGameWin");
    player.wait(1);
    program.look("saves");
    player.tap("坏的");
    player.wait(0.5);
    EXPECT_TRUE(player.sees("这个存档无法读取"));
    player.back();
    for (auto [name, reason] : {std::pair("明年的", "请先更新游戏"), {"去年的", "早于地图扩大"}}) {
        player.tap(name);
        player.wait(0.5);
        EXPECT_TRUE(player.sees(reason));
        program.look(name, "AlertWin");
        player.back();
    }
    player.tap("好的");
    player.wait(1);
    ASSERT_TRUE(G::dataStoryInfo);

    // Where nothing can be written, the player reads why and stays in his game.
    files::remove(saves);
    files::writeText(saves.substr(0, saves.size() - 1), "a file stands where the folder was");
    windows::open("GameSaveWin");
    dynamic_cast<Input*>(player.find("mName"))->setText("../外面");
    player.tap("mConfirm");
    EXPECT_TRUE(player.sees("请给存档起一个名字"));
    player.tap("请给存档起一个名字");
    dynamic_cast<Input*>(player.find("mName"))->setText("里面");
    player.tap("mConfirm");
    EXPECT_TRUE(player.waitFor("保存失败", 20));
    EXPECT_TRUE(G::dataStoryInfo);
}

TEST(Trouble, aSaveThatNamesNoPlayerIsWatched) {
    Program program(1600, 900);
    program.toTitle();
    std::string error, save = datafolder::path(datafolder::SAVES) + "无主.sqlite";
    ASSERT_TRUE(openGame(files::programFolder() + "data/sqlite/new/E00008.sqlite", error)) << error;
    ASSERT_TRUE(story().saveNow(save, error)) << error;
    resetGame();
    ASSERT_TRUE(
        Database::open(save, "", error, Database::Write)->executeSql("update config set InfluenceID = ''"));
    ASSERT_TRUE(loadGame(save));
    program.player.wait(1);
    EXPECT_TRUE(G::myGameMap);
    EXPECT_EQ(G::InfluenceID, GOD_MODE);
}

/// What he chooses on a full disk counts until the program ends, and he is told so.
TEST(Trouble, aChoiceThatCantBeWrittenIsNotCalledKept) {
    Program program(1600, 900, "trouble-");
    Driver& player = program.player;
    program.toTitle();
    files::remove(program.home / "QMRV1s.json");
    files::makeFolder(program.home / "QMRV1s.json/in the way");
    auto told = [&] {
        player.wait(0.5);
        EXPECT_TRUE(player.sees("没能写进磁盘"));
        program.look("not-kept");
        EXPECT_EQ(G::infoContainer->childCount(), 1);
        G::infoContainer->clear();
        player.back();
    };
    player.tap("功能设置");
    player.tap("黑体");
    told();
    EXPECT_EQ(settings().TextFont, HEI_SIMPLIFIED);
    player.tap("游戏信息");
    player.tap("服务器地址");
    player.tap("txtContent");
    player.type("https://example.org");
    player.tap("确定");
    told();
}

TEST(Trouble, aDamagedListOfStoriesNamesTheWayBack) {
    Program program(1600, 900, "trouble-");
    Driver& player = program.player;
    program.toTitle();
    const std::string list = datafolder::path(datafolder::STORY_LIST);
    files::writeText(list, files::readText(list)->substr(0, 1000));
    player.tap("新的征途");
    player.tap("基础剧本");
    player.wait(0.5);
    program.look("stories", "AlertWin");
    ASSERT_TRUE(player.sees("点“重置剧情”就能恢复"));
    G::infoContainer->clear();
    player.tap("重置剧情");
    player.tap("确定");
    player.wait(0.5);
    G::infoContainer->clear();
    player.tap("基础剧本");
    EXPECT_TRUE(player.waitFor("群雄逐鹿"));
}

TEST(Trouble, officersThatCantBeReadAreMissed) {
    Program program(1600, 900, "trouble-");
    program.toTitle();
    files::writeText(datafolder::path(datafolder::HERO_LIST), "no officers");
    program.player.tap("新的征途");
    program.player.tap("基础剧本");
    program.player.tap("群雄逐鹿");
    program.player.wait(0.5);
    EXPECT_TRUE(program.player.sees("自建的武将没有加入"));
    program.look("no-officers");
}

TEST(Saves, areDeletedFromTheirList) {
    Program program(1600, 900, "saves-");
    Driver& player = program.player;
    program.toTitle();
    std::string error, path = datafolder::path(datafolder::SAVES) + "一二三四五六七八九十甲乙丙丁戊己.sqlite";
    ASSERT_TRUE(openGame(files::programFolder() + "data/sqlite/new/S00001.sqlite", error)) << error;
    ASSERT_TRUE(story().saveNow(path, error)) << error;
    resetGame();
    windows::open("SaveGameWin");
    player.wait(1);
    player.tap("删除");
    player.wait(0.5);
    program.look("delete");
    player.tap("确定");
    player.wait(1);
    EXPECT_FALSE(files::exists(path));
    EXPECT_FALSE(player.sees("删除"));
}

/// Two games of one ruler begin on the same day.
TEST(Saves, ofAnotherGameAreNotReplacedUnasked) {
    Program program(1600, 900);
    for (std::size_t games : {1u, 2u}) {
        program.toMap();
        autosaves::nameGame(story());
        windows::open("GameSaveWin");
        program.player.tap("mConfirm");
        ASSERT_TRUE(program.player.waitFor("进度已经保存。", 20));
        program.player.back();
        EXPECT_EQ(savedGames().size(), games);
        gotoBeginning();
    }
}

TEST(Trouble, aStoryWithoutPicturesCanBePlayed) {
    Program program(1600, 900, "trouble-");
    Driver& player = program.player;
    program.toTitle();
    std::string error, file = datafolder::path("bare.sqlite");
    files::copy(files::programFile("data/sqlite/new/S00001.sqlite"), file);
    ASSERT_TRUE(Database::open(file, "", error, Database::Write)
                    ->executeSql("update config set InfluenceMap='gone.movie', ThumbMapPath='gone.jpg'"));
    ASSERT_TRUE(StoryCatalogue().setStoryData(
        {{.ID = "X1", .StoryName = "无图", .DatabasePath = "bare.sqlite", .BackgroundPath = "gone.jpg"}},
        error));
    player.tap("新的征途");
    player.tap("基础剧本");
    program.look("bare-story");
    player.tap("无图");
    program.look("bare-powers");
    EXPECT_TRUE(player.sees("这个剧本没有势力地图"));
    player.tap("曹操");
    player.tap("踏上征途");
    EXPECT_TRUE(player.waitFor("GameDescription"));
}

/// A program folder that also brings a list of data archives.
struct PublishedFolder {
    std::string usual = files::programFolder(), path;
    explicit PublishedFolder(const std::string& path, const std::string& list) : path(path) {
        files::makeFolder(path + "asset");
        for (std::string folder : {"", "asset/"})
            for (auto& name : files::list(usual + folder))
                if (name != "asset")
                    std::filesystem::create_symlink(usual + folder + name, path + folder + name);
        files::writeText(path + "asset/version_files.txt", list);
        files::setProgramFolder(path);
    }
    ~PublishedFolder() { files::setProgramFolder(usual); }
};

TEST(Trouble, missingDataIsFetchedOnceAndOnlyWhatIsMissing) {
    Server server;
    Program program(1600, 900);
    program.mayAsk = true; // the program folder itself names what is missing
    server.pages = {{"/a.zip", makeArchive({{"story/new/a.txt", "a"}})}};
    auto entry = [&](const char* folder, const char* file) {
        return std::string("\"") + folder + R"(":{"url":")" + server.address + file + R"(","ver":"101"})";
    };
    PublishedFolder published(program.home / "program/", R"({"result":true,"zip":{)" +
                                                             entry("story/new", "/a.zip") + "," +
                                                             entry("story/gone", "/missing") + "}}");
    auto answer = [&](const char* button) {
        program.game.start();
        program.player.wait(0.5);
        EXPECT_TRUE(program.player.sees("数据文件需要更新")) << button;
        program.player.back();
        program.player.tap(button); // the back key has left the question where it is
        program.settle();
        program.player.wait(0.5);
    };
    answer("取消");
    EXPECT_TRUE(program.player.sees("游戏异常，即将退出。"));
    G::infoContainer->clear();
    answer("确定");
    EXPECT_TRUE(program.player.sees("初始化失败！"));
    EXPECT_EQ(files::readText(datafolder::path("story/new/a.txt")), "a");
    G::infoContainer->clear();
    files::writeText(program.home / "program/asset/version_files.txt",
                     R"({"zip":{)" + entry("story/new", "/a.zip") + "}}");
    program.game.start();
    EXPECT_TRUE(program.player.waitFor("FrontCover", 20)) << "what has arrived isn't asked for again";
}

TEST(Trouble, aServerThatAnswersNonsenseChangesNothing) {
    Server server;
    server.pages = {{"/home/game/story.json", "<html>502 Bad Gateway</html>"},
                    {"/home/game/K73546.version.php", "<html>502</html>"}};
    Program program(1600, 900);
    G::myMember->store.set("server", server.address + "/");
    program.toTitle();
    program.player.tap("新的征途");
    const auto stories = StoryCatalogue().getNewStoryList().size();
    program.player.tap("更新剧本");
    program.settle();
    program.player.wait(0.5);
    EXPECT_TRUE(program.player.sees("更新失败。"));
    EXPECT_EQ(StoryCatalogue().getNewStoryList().size(), stories);
}

/// "重置数据" begins anew with all that can be chosen, and leaves alone what the player has made.
TEST(Beginning, aResetBringsBackEveryDefault) {
    Program program(1600, 900, "reset-");
    Driver& player = program.player;
    program.toTitle();
    program.mayAsk = true;
    ASSERT_TRUE(setServerAddress("http://127.0.0.1:1"));
    files::writeText(datafolder::path(datafolder::SAVES) + "一二三四五六七八九十甲乙丙丁戊己.sqlite", "mine");
    auto height = [&] { return dynamic_cast<TextField&>(*player.findText("新的征途")).textSize().y; };
    const double usual = height(); // each font has its own
    player.tap("功能设置");
    player.tap("黑体");
    player.back();
    Member& member = *G::myMember;
    member.MakeThief = 0, member.GameDescription = 1;
    member.saveShareObject();
    EXPECT_NE(height(), usual);
    player.tap("游戏信息");
    player.tap("重置数据");
    program.look("question");
    player.tap("确定");
    ASSERT_TRUE(player.waitFor("初始化游戏数据成功！"));
    EXPECT_EQ(height(), usual);
    member.load();
    EXPECT_EQ(member.MakeThief, 1);
    EXPECT_EQ(member.GameDescription, 0);
    EXPECT_EQ(serverAddress(), "http://127.0.0.1:1/");
    EXPECT_TRUE(
        files::exists(datafolder::path(datafolder::SAVES) + "一二三四五六七八九十甲乙丙丁戊己.sqlite"));
}

/// Wider letters have their room in the windows with the most text; pages of the service open in the browser.
TEST_P(Play, everyFontHasItsRoom) {
    auto [width, height] = GetParam();
    Program program(width, height, width == 1600 ? "wide-" : "high-");
    program.toTitle();
    for (const char* font : {"隶繁", "黑体"}) {
        windows::open("GameSettingWin");
        program.player.tap(font);
        program.look(font);
        program.player.tap("游戏规则");
        program.player.wait(0.5);
        program.look(font + std::string("-2"));
        G::winContainer->clear();
    }
    EXPECT_EQ(settings().TextFont, HEI_SIMPLIFIED);
    std::string opened;
    platform::setPageOpener([&](const std::string& address) {
        opened = address;
        return true;
    });
    windows::open("WebBrowserWin", std::string("https://example.org/forum"));
    EXPECT_EQ(opened, "https://example.org/forum");
    platform::setPageOpener(nullptr);
    windows::open("CityActionDescriptionWin", std::string("Credits"));
    program.look("no-such-help");
}
