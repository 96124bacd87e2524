#include "data/Lookup.h"

#include "data/StoryInfo.h"
#include "kit/Window.h"
#include "map/view/LandView.h"
#include "map/view/MainGame.h"
#include "model/army/Army.h"
#include "model/city/City.h"
#include "model/hero/Hero.h"
#include "model/influence/Bonds.h"
#include "model/influence/Influence.h"
#include "model/army/ArmyTasks.h"
#include "screens/army/InfluenceArmyEditActionWin.h"
#include "model/orders/ArmyOrder.h"
#include "model/orders/FoundingOrder.h"
#include "model/orders/MarchOrder.h"
#include "model/orders/RevokeOrder.h"
#include "model/goods/Speciality.h"
#include "model/round/Round.h"
#include "data/codes/Places.h"
#include "model/world/Game.h"
#include "core/Random.h"
#include "model/world/World.h"
#include "model/world/Books.h"
#include "play/Program.h"

using namespace stage;

/// 曹操 on his map, with money for everything.
struct RichCaoCao : testing::TestWithParam<std::pair<int, int>> {
    Program program{GetParam().first, GetParam().second, GetParam().first == 1600 ? "wide-" : "high-"};
    Driver& player = program.player;
    void SetUp() override {
        program.toMap();
        setRandomSeed(1); // whatever other tests have drawn
        power().Money = 9000000, power().Food = 9000000;
    }
    static Influence& power() { return *getInfluence(GlobalConstant::InfluenceID); }
    static City& seat() { return *power().Leader()->getPosition(); }
    /// What the officer or the counsellor says is read and gone.
    void confirm(const std::string& button = "mConfirm") {
        player.tap(button);
        player.wait(0.5);
        player.back();
        player.wait(0.3);
    }
};
INSTANTIATE_TEST_SUITE_P(Screens, RichCaoCao, testing::Values(std::pair(1600, 900), std::pair(1280, 960)));

TEST_P(RichCaoCao, settlersFindTheirSiteOnTheMap) {
    const CityId home = seat().CityID;
    windows::open("InfluenceNewBuildingWin", home);
    player.wait(0.5);
    player.tap("地图选址");
    player.wait(0.7);
    program.look("founding-sites", "GetPath");
    auto& land = dynamic_cast<MainGame&>(*GlobalConstant::myGameMap).land();
    const auto sites = FoundingOrder::proposal(seat()).sites();
    ASSERT_GT(sites.size(), 10u) << "a crowded province still leaves a choice";
    const MapPoint site = sites[1];
    player.tap(land.marks().toStage(
        {double(World::getCenterPoint(seat()).x), double(World::getCenterPoint(seat()).y)}));
    EXPECT_TRUE(player.sees("那里不能建造"));
    player.tap(land.marks().toStage({double(site.x), double(site.y)}));
    player.wait(0.3);
    program.look("founding-chosen", "GetPath");
    player.tap("确定");
    player.wait(0.3);
    program.look("founding-form", "FoundingWin");
    confirm("出发");
    ASSERT_EQ(story().getInfluenceArmyOutList(power().InfluenceID).size(), 1u);
    const ArmyId party = story().getInfluenceArmyOutList(power().InfluenceID).front()->ArmyID;
    GlobalConstant::myGameMap->centerOn(party);
    player.wait(0.7);
    program.look("founding-party", "mMainTool");
    openPanelOf(*getArmy(party));
    player.wait(0.5);
    program.look("founding-panel", "InfluenceArmyEditActionBuildWin");
    player.tap("召回");
    player.tap("确定");
    EXPECT_TRUE(!getArmy(party) || getArmy(party)->isRetreat);
}

/// One order after the other, as the windows propose them: men are sent, an army is helped, an enemy misled,
/// a place given up. Nobody gets lost.
TEST_P(RichCaoCao, menGoWhereTheyAreNeeded) {
    ArmyOrder raising = ArmyOrder::proposal(seat());
    raising.share(raising.total() / 2); // there is room for more
    ASSERT_TRUE(raising.carryOut().done);
    Army& ours = *getArmy(raising.raised);
    MarchOrder march = MarchOrder::proposal(ours);
    march.city.clear(), march.enemy.clear(), march.spot = {seat().nX - 400, seat().nY + 200};
    ASSERT_EQ(march.refusal(), "");
    march.carryOut();
    Army* enemy = nullptr; // comes near, led by fools
    for (Army* army : story().getAllArmyList())
        if (!army->isPlayer() && army->getInfluence() && army->kind() == Army::Field) enemy = army;
    ASSERT_TRUE(enemy);
    power().setInfluenceEnemy(enemy->InfluenceID);
    for (Hero* officer : enemy->officers()) officer->Intelligence = 20;
    if (!enemy->isOut) enemy->setArmyOutside(enemy->Position), GlobalConstant::world->addArmy(*enemy);
    enemy->savePosition(seat().nX - 600, seat().nY);
    enemy->dealData();
    for (Hero* official : seat().getCityOffical()) official->Intelligence = 100;

    const CityId home = seat().CityID;
    const std::int64_t before = everybody();
    for (const char* window : {"InfluenceArmySendSoldierWin", "InfluenceArmyEncourageWin",
                               "InfluenceArmyRescueWin", "InfluenceArmyDisturbWin"}) {
        windows::open(window, home);
        player.wait(0.4);
        program.look(window, Window::open().back()->name);
        confirm();
        EXPECT_TRUE(Window::open().empty()) << window;
        EXPECT_EQ(everybody(), before) << window;
    }
    EXPECT_EQ(running<Transfer>().size(), 1u);
    EXPECT_EQ(running<Encouragement>(ours.ArmyID).size(), 1u);
    EXPECT_EQ(running<Reinforcement>(ours.ArmyID).size(), 1u);
    EXPECT_EQ(running<Confusion>(enemy->ArmyID).size(), 1u);

    const City* other = nullptr;
    for (const City* place : power().getCityList())
        if (place->CityID != home && RevokeOrder::refusalAt(*place).empty()) other = place;
    ASSERT_TRUE(other);
    windows::open("CityRevokeWin", other->CityID);
    player.wait(0.4);
    player.tap("mConfirm");
    player.tap("确定");
    player.wait(0.5);
    EXPECT_FALSE(other->InfluenceID);
    EXPECT_EQ(everybody(), before);
}

/// A facility, a pass and a city are founded through their windows, and stand on the map half a year later.
TEST_P(RichCaoCao, newPlacesStandWhereSettlersWereSent) {
    City& home = seat();
    const CityId id = home.CityID;
    home.LevelID = level::Seven, home.People = 900000, home.JianZhu = 800; // no city of the story is so far
    home.dealData();
    for (const char* name : {"木材", "青砖", "粘土"})
        for (int i = 0; i < 25; ++i) {
            Speciality goods;
            goods.Name = name, goods.CityID = id, goods.Count = City::MAX_SPECIALITY, goods.Sell = 10;
            story().addSpeciality(goods);
        }
    for (Hero* official : home.getCityOffical()) official->ShenNong = official->ShenGong = 1;
    for (Influence* other : story().getInfluenceList()) // settlers are easy prey
        if (other != &power()) ally(power(), *other, 30);
    const int places = story().tCity.size();
    for (const char* window : {"InfluenceNewBuildingWin", "CityAffairBuildPassWin", "CityAffairBuildWin"}) {
        windows::open(window, id);
        player.wait(0.4);
        if (player.sees("点此取名")) {
            player.tap("点此取名");
            player.tap("txtContent");
            player.type(std::string(window) == "CityAffairBuildWin" ? "新丰" : "西关");
            player.tap("mInputKeyboardWin/mConfirm");
            player.wait(0.3);
        }
        program.look(window, "FoundingWin");
        confirm("出发");
        EXPECT_TRUE(Window::open().empty()) << window;
    }
    std::string tasks, news;
    for (int round = 0; round < 22; ++round) {
        power().Money = 9000000, power().Food = 9000000;
        Round().finish();
        for (const Army* settlers : story().getInfluenceArmyOutList(power().InfluenceID))
            tasks += taskOf(*settlers);
        for (auto& line : GlobalConstant::world->reports<TurnResult>()) news += line.content;
        for (City* place : power().getCityList()) // whoever founds a place sends soldiers there
            place->ArmyCount = std::max(place->ArmyCount, 60000);
    }
    EXPECT_EQ(int(story().tCity.size()), places + 3);
    EXPECT_NE(tasks.find("正在施工，还需"), std::string::npos) << tasks;
    for (const char* name : {"新丰", "西关", "陈留织造坊"}) {
        const auto found = story().getCityByName(name);
        ASSERT_EQ(found.size(), 1u) << name;
        EXPECT_NE(news.find(name + std::string("已经建成")), std::string::npos);
        EXPECT_EQ(found[0]->InfluenceID, power().InfluenceID);
        EXPECT_GE(found[0]->People, 9000) << name;
        GlobalConstant::myGameMap->refresh();
        GlobalConstant::myGameMap->centerOn(found[0]->CityID);
        player.wait(1);
        program.look(std::string("founded-") +
                         (found[0]->LookID == look::Pass ? "pass" : found[0]->LookID.text()),
                     "mMainTool");
    }
}
