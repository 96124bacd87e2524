#include "map/view/GameMap.h"
#include "map/view/LandView.h"
#include "map/view/MainGame.h"
#include "model/goods/Item.h"
#include "model/goods/Speciality.h"
#include "model/orders/OrderChance.h"
#include "model/round/Round.h"
#include "model/search/ExploreOrder.h"
#include "model/world/World.h"
#include "screens/army/StoryTest.h"
#include <algorithm>

using namespace stage;

/// 曹操 looks for what his land hides, as a player would: through the windows.
struct Explorer : StoryTest {
    void confirm(const char* button = "确认") {
        player.tap(button);
        player.wait(0.5);
    }
    /// A click anywhere ends a speech.
    void hear() {
        player.tap(Point{800, 100});
        player.wait(0.4);
    }
    void nextRound() {
        Round().finish();
        windows::refresh();
        player.wait(0.1);
    }
    int carried() const { ///< treasures of ours that somebody bears
        const auto items = power().getItemList();
        return int(std::ranges::count_if(items, [](const Item* item) { return item->isEquipment(); }));
    }
    void search(const char* aim) {
        windows::open("CityAffairExploreInsideWin", seat().CityID);
        player.tap(aim);
        player.tap("全部");
        confirm();
    }
    void tapLand(MapPoint spot) {
        auto& land = dynamic_cast<MainGame&>(*GlobalConstant::myGameMap).land();
        GlobalConstant::myGameMap->centerOn(spot);
        player.wait(0.5);
        player.tap(land.marks().toStage({double(spot.x), double(spot.y)}));
        player.wait(0.5);
    }
};
INSTANTIATE_TEST_SUITE_P(Screens, Explorer, testing::Values(900, 1200));

TEST_P(Explorer, findsTreasuresAndMeetsPeople) {
    play("C1");
    windows::open("CityAffairExploreInsideWin", seat().CityID);
    look("search");
    closeAll();
    bool found = false;
    for (int round = 0; round < 36 && !found; ++round, nextRound()) {
        search("探宝为主");
        if (player.sees("寻得宝物")) {
            look("search-found");
            hear();
            ASSERT_TRUE(player.find("ItemDetailsWin"));
            look("search-treasure");
            player.tap("赐宝");
            player.wait(0.3);
            player.tap("点此选择人物");
            player.wait(0.3);
            player.tap("row0");
            confirm();
            const int before = carried();
            confirm("赐予");
            look("search-given");
            found = carried() > before;
        }
        closeAll();
    }
    EXPECT_TRUE(found);

    int accepted = 0, declined = 0;
    for (int round = 0; round < 72 && !(accepted && declined); ++round, nextRound()) {
        search("寻访为主");
        if (player.find("ConfirmWin")) {
            const bool yes = accepted <= declined;
            look(yes ? "search-question" : "search-question2");
            player.back();
            player.wait(0.2);
            EXPECT_TRUE(player.find("ConfirmWin")) << "he wants an answer";
            confirm(yes ? "mConfirm" : "mRefuse");
            look(yes ? "search-accepted" : "search-declined");
            ++(yes ? accepted : declined);
            confirm("继续");
            EXPECT_FALSE(GlobalConstant::myActionEvent);
        }
        closeAll();
    }
    EXPECT_TRUE(accepted && declined);
}

TEST_P(Explorer, searchesOnWhileAGreatWorkWaits) {
    play("C1", "E00016");
    auto open = [this](const char* name) {
        windows::open("CityAffairExploreInsideWin", seat().CityID);
        player.tap("寻访为主");
        look(name);
    };
    open("search-lacking");
    EXPECT_TRUE(player.sees("条件未齐（库金"));
    EXPECT_TRUE(player.sees("办事得力")) << "people can be met all the same";
    closeAll();
    power().Money = 20000000;
    for (City* city : power().getCityList()) {
        city->setNewSpeciality2City("青砖");
        for (Speciality* goods : city->getCitySpeciality())
            if (goods->Name == "青砖") goods->Count += 100000, goods->dealData();
    }
    open("search-work");
    EXPECT_FALSE(player.sees("办事得力")) << "it is certain";
    closeAll();
    search("寻访为主");
    ASSERT_TRUE(player.find("ConfirmWin"));
    look("search-ask");
    confirm("取消");
    EXPECT_FALSE(Window::open().empty()) << "they tell what else they have met";
    look("search-on");
    closeAll();
    nextRound();
    open("search-put-off");
    EXPECT_TRUE(player.sees("陛下已命暂缓"));
}

TEST_P(Explorer, learnsOneTechnologyAfterTheOther) {
    play("C1");
    City& home = seat();
    power().Money = 100000;
    windows::open("CityAffairTechnologyListWin", home.CityID);
    look("board");
    player.tap("推广犁耕");
    look("board-locked");
    EXPECT_TRUE(player.sees("须先掌握：鼓励私田"));
    hear();
    player.tap("饲养家禽");
    look("board-research");
    const int before = home.TechnologyID.size();
    player.doubleTap("mConfirm"); // who clicks twice buys one
    hear();
    ASSERT_TRUE(player.find("CityAffairTechnologyDevelopmentWin")) << "the next one is offered";
    EXPECT_TRUE(player.sees("“饲养家禽”已经掌握。"));
    look("board-learnt");
    player.wait(0.5);
    EXPECT_TRUE(player.sees("· 鼓励私田"));
    EXPECT_EQ(home.TechnologyID.size(), before + 1);
    confirm();
    for (int i = 0; i < 3 && player.find("AlertWin"); ++i) hear();
    EXPECT_EQ(home.TechnologyID.size(), before + 2);
    look("board-next");
}

TEST_P(Explorer, bringsTheJadeOfTaishanHome) {
    play("C1");
    const Item& jade = *getItem(ItemId("I98"));
    const MapPoint spot{jade.PositionX, jade.PositionY};
    windows::open("MainGame");
    player.wait(1);
    CityId home; // where somebody is who can find anything
    for (const City* place : power().getCityList())
        if (const Hero* leader = getHero(ExploreOrder::proposal(*place).leader);
            leader && exploringChance(*leader) > 0)
            home = place->CityID;
    ASSERT_TRUE(home);
    windows::open("CityAffairExploreWin", home);
    player.wait(0.3);
    player.tap("选择");
    player.wait(0.7);
    tapLand(spot);
    player.picture("party-way.png");
    player.tap("确定");
    player.wait(0.5);
    look("party-form");
    confirm();
    hear();
    ArmyId party;
    for (const Army* army : power().getArmyList())
        if (army->kind() == Army::Explorers) party = army->ArmyID;
    ASSERT_TRUE(party);
    for (int round = 0; round < 12 && getArmy(party) && !getArmy(party)->MovePath.empty(); ++round)
        nextRound();
    ASSERT_TRUE(getArmy(party));
    openPanelOf(*getArmy(party));
    look("party-panel");
    player.tap("探索");
    player.wait(0.3);
    hear();
    for (int round = 0; round < 36 && jade.InfluenceID != power().InfluenceID; ++round) nextRound();
    EXPECT_EQ(jade.InfluenceID, power().InfluenceID);
    const HeroId leader = getArmy(party)->LeaderID;
    openPanelOf(*getArmy(party));
    player.tap("返回");
    player.wait(0.3);
    hear();
    for (int round = 0; round < 12 && getArmy(party); ++round) nextRound();
    EXPECT_FALSE(getArmy(party));
    EXPECT_TRUE(getHero(leader)->getPosition());
}
