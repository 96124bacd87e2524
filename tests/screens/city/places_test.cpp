#include "data/Lookup.h"
#include "data/PlaceKinds.h"
#include "data/StoryInfo.h"
#include "kit/KitTest.h"
#include "kit/Window.h"
#include "model/action/Action.h"
#include "model/army/Army.h"
#include "model/city/City.h"
#include "model/goods/Speciality.h"
#include "model/hero/Hero.h"
#include "model/influence/Granary.h"
#include "model/influence/Influence.h"
#include "model/orders/Counsel.h"
#include "stage/Files.h"

using namespace stage;

/// The first story, played by one of its small powers: windows are looked at with real names and figures.
struct FirstStory : testing::TestWithParam<int> {
    void SetUp() override {
        std::string error;
        ASSERT_TRUE(openGame(files::programFolder() + "data/sqlite/new/E00008.sqlite", error)) << error;
        for (Influence* one : story().getInfluenceList())
            if (one->Selectable && one->getCityCount(PlaceKind::AnyCity) == 2) power = one;
        ASSERT_TRUE(power);
        GlobalConstant::InfluenceID = power->InfluenceID;
    }
    void TearDown() override { closeGame(); }
    void look(const std::string& name) {
        player.wait(0.3);
        EXPECT_EQ(player.textFaults(), std::vector<std::string>()) << name;
        player.picture(name + (GetParam() == 900 ? "-16x9.png" : "-4x3.png"));
    }
    Influence* power = nullptr;
    Screen screen{1600, GetParam(), Stage::Output::Offscreen};
    Driver& player = screen.player;
};
INSTANTIATE_TEST_SUITE_P(Screens, FirstStory, testing::Values(900, 1200));

TEST_P(FirstStory, everyPageOfACityCanBeRead) {
    windows::open("CityAffairWin", power->getCityList(PlaceKind::AnyCity)[0]->CityID);
    look("city");
    for (const char* page : {"城市文明", "特产", "综合实力"}) {
        player.tap(page);
        look(std::string("city-") + page);
    }
    player.tap("城市文明");
    player.tap("刀盾兵");
    look("troops");
    player.tap("返回");
    player.tap("楼船");
    look("boat");
    player.tap("返回");
    player.tap("军事战略");
    look("city-menu");
}

TEST_P(FirstStory, citiesOfOthersCanBeLookedInto) {
    for (City* other : story().getAllCityList())
        if (other->Name == "洛阳") windows::open("CityAffairWin", other->CityID);
    look("city-foreign");
    player.tap("人事任命");
    player.tap("本城人物");
    look("persons");
    player.tap("mCancel");
    player.tap("详情");
    look("city-details");
    player.tap("城市文明");
    look("city-details-culture");
    player.tap("综合实力");
    player.tap("定位");
    look("city-details-power");
    player.tap("民户构成");
    look("households");
}

/// Who begins with the target isn't asked for it again.
TEST_P(FirstStory, aNeighbourIsAttackedFromHisPanel) {
    GlobalConstant::InfluenceID = InfluenceId("C10");
    windows::open("CountryAffairWin", story().getCityByName("泾县").at(0)->CityID);
    player.tap("从丹阳出兵");
    look("attack-neighbour");
    player.tap("出战");
    look("attack-plan");
    EXPECT_TRUE(player.sees("攻打泾县"));
}

TEST_P(FirstStory, otherPlacesHavePanelsOfTheirKind) {
    for (auto [kind, window] : {std::pair(PlaceKind::Village, "CountryAffairWin"),
                                {PlaceKind::Port, "PortAffairWin"},
                                {PlaceKind::Pass, "PassAffairWin"},
                                {PlaceKind::Mine, "OreAffairWin"},
                                {PlaceKind::ScenicPlace, "ViewAffairWin"},
                                {PlaceKind::Market, "BusinessAffairWin"},
                                {PlaceKind::Station, "StationAffairWin"}}) {
        City* place = story().getCityByCityLook(kind).at(0);
        place->InfluenceID = power->InfluenceID;
        place->dealData();
        if (kind == PlaceKind::Market)
            power->getCapital()->ExtraContent.need = {{place->getCitySpeciality().at(0)->Name, 9000}};
        windows::open(window, place->CityID);
        look(window);
        if (kind == PlaceKind::Market) {
            EXPECT_TRUE(player.sees("互市只能购买特产")) << "what it is for";
            EXPECT_TRUE(player.sees("不如传召一位来")) << "what it still needs";
        }
        player.tap("btnClose");
    }
}

TEST_P(FirstStory, ownPlacesStandUnderTheirKind) {
    windows::open("InfluenceCityWin", power->InfluenceID);
    look("places");
    for (City* place : power->getCityList()) {
        bool isCity = place->isMatchCityLook(PlaceKind::AnyCity);
        EXPECT_EQ(player.sees("mList") && player.sees(place->Name), isCity) << place->Name;
    }
    const auto& places = power->getCityList();
    const auto village = std::ranges::find_if(
        places, [](const City* place) { return !place->isMatchCityLook(PlaceKind::AnyCity); });
    ASSERT_NE(village, places.end());
    player.tap("城市搜索");
    player.tap("txtContent");
    player.type((*village)->Name);
    player.tap("确定");
    EXPECT_TRUE(player.sees("请在“全部”里再找")) << "it is ours, though no city";
    const std::string seat = power->getCapital()->Name;
    player.tap("城市搜索");
    player.tap("txtContent");
    player.type(seat);
    player.tap("确定");
    EXPECT_TRUE(player.sees("不填关键字再搜一次")) << "it was sought among what the first search had left";
    player.tap("城市搜索");
    player.tap("确定");
    EXPECT_TRUE(player.sees(seat));
    player.tap("全部");
    for (City* place : power->getCityList()) EXPECT_TRUE(player.sees(place->Name)) << place->Name;
    player.tap("mCancel");
    const std::string home = (*village)->Name;
    for (City* place : power->getCityList())
        if (place->Name != home) place->InfluenceID.clear(), place->dealData();
    windows::open("InfluenceCityWin", power->InfluenceID);
    EXPECT_TRUE(player.sees(home)) << "who has no city sees what he has";
}

/// The first city of the player in the sample realm.
struct CityPanel : testing::Test {
    CityPanel() {
        story().nGameMonth = 5;
        city.EventID = CityEventId("E2");
        windows::open("CityAffairWin", city.CityID);
    }
    void show() {
        windows::refresh();
        player.wait(0.1);
    }
    RunningGame game;
    Screen screen;
    Driver& player = screen.player;
    City& city = *getCity(CityId("C1"));
};

TEST_F(CityPanel, whoLosesACityCanNoLongerGiveOrdersInIt) {
    player.tap("城市治理");
    EXPECT_TRUE(player.sees("任命太守"));
    player.tap("txtLeader"); // anywhere else closes the menu
    city.InfluenceID = InfluenceId("C2");
    city.dealData();
    show();
    EXPECT_THROW(player.tap("城市治理"), Driver::Stuck);
    EXPECT_TRUE(player.sees("***")) << "what others keep to themselves";
    player.tap("人事任命");
    EXPECT_THROW(player.tap("派遣人才"), Driver::Stuck);
    story().deleteCity(city.CityID);
    show();
    EXPECT_TRUE(Window::open().empty());
    EXPECT_FALSE(player.sees("派遣人才")) << "a window takes its menu with it";
}

TEST_F(CityPanel, aWorkOfGovernmentOpensWithItsField) {
    city.ZhiAn = City::MAX_PROPERTY, city.ChengFang = City::MAX_PROPERTY - 1;
    player.tap("城市治理");
    EXPECT_THROW(player.tap("巡查街道"), Driver::Stuck);
    player.tap("修筑工事");
    EXPECT_TRUE(player.sees("城防预计"));
}

TEST_F(CityPanel, theGovernorAsksBeforeHeGoes) {
    Hero* governor = story().getCityOffical(city.InfluenceID, city.CityID).at(1);
    city.setLeader(governor->HeroID);
    show();
    player.tap("mLeader");
    EXPECT_TRUE(player.sees("本将尚能坚守，望陛下三思！"));
    player.tap("取消");
    EXPECT_EQ(city.Leader(), governor);
    player.tap("mLeader");
    player.tap("确定");
    EXPECT_EQ(city.Leader(), nullptr);
    EXPECT_TRUE(player.sees("此地没有太守"));

    // A place that owes money keeps its governor.
    city.setLeader(governor->HeroID);
    Action loan;
    loan.Style = ActionStyleId("R92"), loan.ObjectID = city.InfluenceID.text();
    loan.Target = R"({"city_id":"C1"})", loan.Days = 30;
    story().addAction(loan);
    show();
    player.tap("mLeader");
    EXPECT_TRUE(player.sees("本据点有债务待需结算，不能更换太守。"));
    EXPECT_EQ(city.Leader(), governor);
    player.tap("本据点有债务待需结算");

    // Nor does anybody else's, or one who is only looked at.
    windows::open("CityDetailsWin", city.CityID);
    player.tap("mLeader");
    EXPECT_EQ(Window::open().size(), 2u);
    player.tap("取消");
    city.InfluenceID = InfluenceId("C2");
    city.dealData();
    show();
    player.tap("mLeader");
    EXPECT_EQ(Window::open().size(), 1u);
    EXPECT_EQ(city.Leader(), governor);
}

TEST_F(CityPanel, detailsShowAPlaceAndOrderNothing) {
    City& village = *story().getCityByCityLook(PlaceKind::Village).at(0);
    village.InfluenceID = GlobalConstant::InfluenceID;
    village.dealData();
    player.tap("btnClose");
    windows::open("CountryAffairWin", village.CityID);
    for (const char* order : {"mAppoint", "自动征兵"}) EXPECT_TRUE(player.sees(order)) << order;
    player.tap("mDetails");
    EXPECT_EQ(Window::open().size(), 2u);
    Window::open()[0]->close();
    player.wait(0.1);
    for (const char* order : {"mAppoint", "自动征兵"}) EXPECT_FALSE(player.sees(order)) << order;
}

TEST_F(CityPanel, adviceNamesWhatIsNeededMost) {
    city.setLeader(story().getCityOffical(city.InfluenceID, city.CityID).at(0)->HeroID);
    city.setDevelopment(DevelopmentId("D1"));
    city.isRecruitSoldier = 1, city.isModifyTax = 0, city.Tax = 10, city.MinZhong = city.ZhiAn = 900;
    story().nGameMonth = 0;
    show();
    player.tap("调整税率"); // as long as it can be set
    EXPECT_TRUE(player.sees("推广城市"));
    player.tap("mCancel");
    city.isModifyTax = 1;
    show();
    EXPECT_FALSE(player.sees("调整税率"));
    city.EventID = CityEventId("E3");
    show();
    EXPECT_TRUE(player.sees("敌军正在攻打"));

    // Whoever calls men to an empty granary has none left ten days later.
    Influence& power = *city.getInfluence();
    city.EventID = CityEventId("E2"), city.ArmyCount = 0, city.isRecruitSoldier = 0;
    for (int money : {1000000, 0}) {
        power.Food = 0, power.Money = money;
        power.refreshFoodStatus();
        ASSERT_TRUE(power.isFoodShort);
        show();
        EXPECT_TRUE(player.sees(money ? "买入军粮" : "解甲归田")) << money;
        EXPECT_FALSE(player.sees("招募兵员")) << money;
    }
    // In a year the harvests could feed many more, but the granary is empty today.
    for (City* place : power.getCityList()) place->ArmyCount = 0;
    for (Army* army : power.getArmyList()) army->removeArmy();
    power.setInfluenceEnemy(story().getInfluenceList_Other(power.InfluenceID).front()->InfluenceID);
    power.Money = 1000000, city.NormalSoldier = 50000;
    ASSERT_GT(menToFeed(power), 1000);
    for (const Counsel& one : counselFor(city)) EXPECT_NE(one.matter, Matter::Recruit) << one.words;
}

TEST_F(CityPanel, arrowsLeafThroughTheCitiesByName) {
    std::vector<City*> cities = city.getInfluence()->getCityList(PlaceKind::AnyCity);
    ASSERT_GT(cities.size(), 1u);
    std::set<std::string> seen;
    for (std::size_t i = 0; i < cities.size(); ++i) {
        for (City* one : cities)
            if (player.sees(one->Name + " · ")) seen.insert(one->Name);
        player.tap("下一城");
    }
    EXPECT_EQ(seen.size(), cities.size());
    EXPECT_TRUE(player.sees(city.Name + " · ")) << "round the whole list";
}

TEST_F(CityPanel, householdsAreSharesOfTheirOwnSum) {
    for (Hero* hero : story().getAllHeroList())
        hero->ExtraContent.properties.clear(); // no officials' households
    city.ExtraContent.household = 500, city.ExtraContent.household_big = 125,
    city.ExtraContent.household_farm = 375;
    windows::open("InfluenceCivilianInformationWin", city.CityID);
    for (const char* share : {"50%", "12.5%", "37.5%"}) EXPECT_TRUE(player.sees(share)) << share;
    for (std::size_t left : {1, 0}) { // a tap beside the panel closes it, and no more
        player.tap(Point{4, 4});
        EXPECT_EQ(Window::open().size(), left);
    }
}
