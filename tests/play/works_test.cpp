#include "data/Lookup.h"
#include "data/StoryInfo.h"
#include "frontend/EnterGame.h"
#include "kit/Window.h"
#include "map/view/GameMap.h"
#include "model/action/Timed.h"
#include "model/city/City.h"
#include "model/goods/Speciality.h"
#include "model/hero/Hero.h"
#include "model/influence/Influence.h"
#include "model/round/Round.h"
#include "model/works/GreatWorks.h"
#include "model/world/Game.h"
#include "play/Program.h"

using namespace stage;

static Influence& power() { return *getInfluence(GlobalConstant::InfluenceID); }
static Action* workAt(const char* kind) {
    const auto all = runningOf(ActionStyleId(kind));
    return all.empty() ? nullptr : all.front();
}

/// 刘表 enlarges 襄阳: he reads what it takes, lets somebody ask, saves and loads half way, hears that it is
/// done, and visits what stands there now.
TEST(GreatWork, isBegunFollowedAndFinishedThroughTheWindows) {
    Program program(1600, 900, "work-");
    Driver& player = program.player;
    program.toMap("C5");
    const CityId id("C28");
    power().Money = 9000000;
    for (int i = 0; i < 6; ++i) { // bricks of many kilns
        Speciality bricks = *story().getNewCitySpeciality("青砖");
        bricks.SpecialityID.clear(), bricks.CityID = id, bricks.Count = 9999;
        story().addSpeciality(bricks);
    }

    windows::open("CityAffairWin", id);
    player.wait(0.5);
    program.look("city", "PlaceWindow");
    player.tap("修建");
    player.wait(0.4);
    EXPECT_TRUE(player.sees("陛下，若襄阳达到五级"));
    program.look("offer", "AlertWin");
    player.back();
    player.tap("探索研习");
    player.wait(0.4);
    player.tap("城内探索");
    player.wait(0.5);
    EXPECT_TRUE(player.sees("襄阳城")) << "it says what waits here";
    program.look("search", "CityAffairExploreInsideWin");
    player.tap("CityAffairExploreInsideWin/mConfirm");
    player.wait(1);
    EXPECT_TRUE(player.sees("恳请拨款五百万两库金和五万青砖扩建襄阳城"));
    program.look("question", "ConfirmWin");
    player.tap("ConfirmWin/mConfirm");
    player.wait(0.5);
    EXPECT_TRUE(player.sees("臣立即办理"));
    player.back();
    ASSERT_TRUE(workAt("R41"));
    EXPECT_EQ(power().Money, 4000000);
    player.wait(0.5);
    player.tap("修建");
    player.wait(0.4);
    EXPECT_TRUE(player.sees("预计180天后竣工"));
    player.back(), player.back();

    for (int round = 0; round < 6; ++round) Round().finish();
    ASSERT_TRUE(workAt("R41"));
    const int left = workAt("R41")->Days;
    const std::string save = program.home / "half.sqlite";
    std::string error;
    ASSERT_TRUE(story().saveNow(save, error)) << error;
    ASSERT_TRUE(loadGame(save));
    player.wait(1);
    ASSERT_TRUE(workAt("R41"));
    EXPECT_EQ(workAt("R41")->Days, left);
    workAt("R41")->Days = 5; // how fast its labourers are is a matter of luck

    program.unfoldMenu();
    player.tap("执行");
    player.tap("确定");
    ASSERT_TRUE(player.waitFor("继续", 60));
    for (int page = 0; page < 60 && !player.sees("名士聚集"); ++page) {
        if (player.sees("继续")) player.tap("继续");
        else if (!Window::open().empty()) player.back();
        player.wait(0.4);
    }
    EXPECT_TRUE(player.sees("襄阳城，始建于公元196年")) << "the news";
    program.look("news", "CityAffairHeroResignWin");
    EXPECT_FALSE(story().getInformationVicissitudeByName("襄阳城，始建于公元196年").empty())
        << "the chronicle";
    // The other reports, until the back key asks about the end of the next turn
    for (int page = 0; page < 60 && !player.sees("即将结束操作界面"); ++page) player.back(), player.wait(0.4);
    player.tap("取消");
    player.wait(0.5);
    while (player.find("AlertWin")) player.back(), player.wait(0.5); // some may have had the last word
    if (player.sees("即将结束操作界面")) player.tap("取消"), player.wait(0.5);
    while (player.find("AlertWin")) player.back(), player.wait(0.5);

    for (const char* name : {"荆士馆", "蔡县农场"}) {
        ASSERT_EQ(story().getCityByName(name).size(), 1u) << name;
        GlobalConstant::myGameMap->centerOn(story().getCityByName(name)[0]->CityID);
        player.wait(0.7);
        program.look(name, "mMainTool");
        player.tap(name);
        player.wait(0.5);
        program.look(std::string(name) + "-open", "PlaceWindow");
        EXPECT_TRUE(player.sees(std::string(name) + " · ")) << "its panel";
        player.tap("btnClose");
        player.wait(0.3);
    }
}

TEST(GreatWork, isToldOfWhereItWillBegin) {
    Program program(1280, 960, "tied-");
    Driver& player = program.player;
    program.toMap();
    struct Case {
        const char *place, *window, *button, *words;
    };
    for (const Case& c : {Case{"邗沟", "ViewAffairWin", "修建", "如果要建设大运河，请确保统治"},
                          {"洞庭", "ViewAffairWin", "治水", "历时两年即可建成。寻访洞庭可以启动建设"},
                          {"淮阴港", "PortAffairWin", "治水", "淮水常年泛滥"},
                          {"居庸关", "PassAffairWin", "长城", "决定修建的话，请探索易水燕长城"}}) {
        City& place = *story().getCityByName(c.place).at(0);
        place.InfluenceID = power().InfluenceID;
        place.dealData();
        windows::open(c.window, place.CityID);
        player.wait(0.4);
        program.look(c.place, "PlaceWindow");
        player.tap(c.button);
        player.wait(0.4);
        EXPECT_TRUE(player.sees(c.words)) << c.place;
        program.look(c.place + std::string("-words"), "AlertWin");
        player.back(), player.wait(0.3);
        player.tap("btnClose"), player.wait(0.3);
    }
}

TEST(GreatWork, theSilkRoadEndsAtAnOfficeThatOpensAtATap) {
    Program program(1280, 960, "silk-");
    Driver& player = program.player;
    program.toMap("C53"); // who holds 敦煌
    const auto road = std::ranges::find_if(
        greatWorks(), [](const GreatWork& work) { return std::string_view(work.kind) == "R26"; });
    beginWork(*road, power().InfluenceID);
    for (int round = 0; round < 40 && workAt("R26"); ++round) Round().finish();
    ASSERT_FALSE(workAt("R26"));
    ASSERT_EQ(story().getCityByName("西域都护府").size(), 1u);

    GlobalConstant::myGameMap->centerOn(story().getCityByName("西域都护府")[0]->CityID);
    player.wait(0.7);
    program.look("road", "mMainTool");
    player.tap("西域都护府");
    player.wait(0.5);
    program.look("office", "TradeHubWin");
    EXPECT_TRUE(player.sees("西域都护府 · ")) << "its panel";
}
