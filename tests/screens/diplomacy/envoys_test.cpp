#include "core/Random.h"
#include "data/Lookup.h"
#include "data/StoryInfo.h"
#include "kit/KitTest.h"
#include "kit/Alerts.h"
#include "kit/OrderForm.h"
#include "model/army/Army.h"
#include "model/city/City.h"
#include "model/diplomacy/GiftOrder.h"
#include "model/diplomacy/Missions.h"
#include "model/events/Deadlines.h"
#include "model/hero/Hero.h"
#include "model/influence/Influence.h"
#include "model/influence/Shelter.h"
#include "model/round/Round.h"
#include "model/world/World.h"
#include "screens/city/PlaceOrders.h"
#include "screens/round/ReportQueue.h"
#include "stage/Files.h"

using namespace stage;

/// The first months of a ruler in the first story, through the windows.
struct Envoys : testing::TestWithParam<int> {
    void SetUp() override {
        std::string error;
        ASSERT_TRUE(openGame(files::programFolder() + "data/sqlite/new/E00008.sqlite", error)) << error;
        const Hero& ruler = *getHero(HeroId("H1"));
        GlobalConstant::InfluenceID = ruler.InfluenceID;
        seat = ruler.Position;
        startKit();
    }
    void TearDown() override { closeGame(); }
    Influence& we() { return *getInfluence(GlobalConstant::InfluenceID); }
    void order(const char* caption) { // as the menu of the place does
        const MenuEntry entry = placeOrder(caption, *getCity(seat));
        ASSERT_EQ(entry.refusal, "") << caption;
        entry.action();
    }
    void look(const std::string& name) {
        player.wait(0.3);
        EXPECT_EQ(player.textFaults(), std::vector<std::string>()) << name;
        player.picture(name + (GetParam() == 900 ? "-16x9.png" : "-4x3.png"));
    }
    void answer() { // yes
        player.wait(1);
        ASSERT_TRUE(findWindow<ConfirmWin>());
        player.tap("mConfirmWin/mConfirm");
    }
    /// Reads on until this is seen, or nobody says anything more.
    void readOn(const char* until = nullptr) {
        for (int i = 0; i < 60 && !Window::open().empty() && !(until && player.sees(until)); ++i) {
            if (findWindow<ConfirmWin>()) answer();
            else Window::open().back()->back();
            player.wait(0.5);
        }
    }
    CityId seat;
    Screen screen{1600, GetParam(), Stage::Output::Offscreen};
    Driver& player = screen.player;
};
INSTANTIATE_TEST_SUITE_P(Screens, Envoys, testing::Values(900, 1200));

TEST_P(Envoys, anAllianceNeedsAGift) {
    we().Money = 5'000'000; // no five years are proposed to him
    order("同盟联盟");
    player.tap("同盟五年");
    look("alliance");
    const auto friends = [&] { return story().getInfluenceList_League(we().InfluenceID).size(); };
    const auto before = friends();
    ASSERT_TRUE(player.sees("不足以打动对方"));
    player.tap("mConfirm");
    look("alliance-asked");
    answer();
    readOn();
    EXPECT_EQ(friends(), before);
    EXPECT_EQ(we().Money, 5'000'000) << "who refuses gets nothing";
    we().Money = 50'000'000;

    order("同盟联盟");
    player.tap("mTarget");
    look("powers");
    const auto near = neighboursOf(we());
    const auto offered = findWindow<ChooseWin>()->list().shown<Influence>();
    EXPECT_TRUE(near.contains(offered.front()->InfluenceID)) << "neighbours come first";
    EXPECT_TRUE(player.sees(offered.front()->InfluenceName)) << "and in sight, whoever is proposed";
    EXPECT_TRUE(std::ranges::is_partitioned(
        offered, [&](const Influence* power) { return near.contains(power->InfluenceID); }));
    player.tap("mCancel");
    player.tap("mMoney");
    player.tap("mKeyMax");
    player.tap("mKeyboardWin/mConfirm");
    EXPECT_TRUE(player.sees("成功率很高"));
    player.tap("mConfirm");
    answer();
    readOn();
    EXPECT_EQ(friends(), before + 1);
    EXPECT_LT(we().Money, 50'000'000);

    // The new friend is called into a war.
    order("联合作战");
    look("joint-attack");
}

TEST_P(Envoys, giftsMakeFriends) {
    we().Money = 50'000'000;
    order("赠予交好");
    look("gifts");
    for (const City* place : we().getCityList(PlaceKind::AnyCity))
        for (Hero* one : story().getCityHero(place->CityID)) one->Position = seat, one->dealData();
    for (bool gives : {true, false}) { // who has named a place can keep it after all
        player.tap("mExtra"), player.tap("割让的据点必须先清空");
        player.wait(0.3), player.tap("ChooseWin/row0");
        look("places-to-give");
        player.tap(gives ? "确认" : "不割让"), player.wait(0.3);
        EXPECT_EQ(player.sees("选择据点"), !gives);
    }
    Window::open().back()->close();

    // A village that a power has asked for stands among the cities, and is proposed.
    const auto places = we().getCityList();
    City& village =
        **std::ranges::find_if(places, [](City* one) { return !one->isMatchCityLook(PlaceKind::AnyCity); });
    for (Army* army : village.getCityArmyList()) army->setArmyDismiss();
    for (Hero* one : story().getCityHero(village.CityID)) one->Position = seat, one->dealData();
    const InfluenceId wisher = story().getInfluenceList_Other(we().InfluenceID).front()->InfluenceID;
    file(CampaignForMoney{{wisher, {}, village.CityID, {}}}, 90);
    player.wait(0.3);
    order("赠予交好");
    EXPECT_TRUE(player.sees("必会收下"));
    player.tap("mExtra"), player.tap("割让的据点必须先清空");
    player.wait(0.3);
    EXPECT_TRUE(std::ranges::count(findWindow<ChooseWin>()->list().chosen<City>(), &village));
}

TEST_P(Envoys, aCorpsStandsWithItsEnemyAndKeepsWhatOthersWant) {
    const auto lands = story().getInfluenceCityWithout(we().InfluenceID, seat);
    const auto others = counterparts(Counterparts::Unbound, we());
    ASSERT_FALSE(others.empty());
    const auto officials = we().getOffical();
    Hero& leader = **std::ranges::find_if(
        officials, [](const Hero* one) { return !one->isInfluenceLeader() && !one->isArmyJob(); });
    ASSERT_TRUE(we().addInfluenceCorps(leader, {lands.back()}, 100'000, 100'000, others[0]->InfluenceID));
    order("管理军团");
    EXPECT_TRUE(player.sees(leader.getFullName() + "　讨伐" + others[0]->InfluenceName));
    look("corps");
    Window::open().back()->close();

    const InfluenceId wisher = GiftOrder::proposal(*getCity(seat)).target;
    file(CampaignForMoney{{wisher, {}, lands.back()->CityID, {}}}, 90);
    player.wait(0.3);
    order("赠予交好");
    player.tap("mExtra");
    EXPECT_TRUE(player.sees("须先在“管理军团”中解散军团，才能割让"));
    look("wanted-from-a-corps");
}

TEST_P(Envoys, theRulerAnswersAfterTheRound) {
    order("派遣使者");
    look("embassy");
    player.tap("mConfirm");
    readOn();
    ASSERT_EQ(running<Embassy>().size(), 1u);
    Action& journey = *running<Embassy>()[0];
    journey.Days = std::min(journey.Days, 9);
    Round().finish();
    const EnvoyArrival mission = GlobalConstant::world->reports<EnvoyArrival>().front();
    showTurnResult();
    player.wait(0.5);
    readOn("告退");
    player.tap("告退");
    EXPECT_TRUE(player.sees("空跑一趟")) << "he has travelled for days";
    player.tap("mRefuse");
    player.tap("告退");
    player.tap("ConfirmWin/mConfirm");
    player.wait(1); // a question that comes by itself rests first
    readOn();
    EXPECT_TRUE(Window::open().empty()) << "whoever has nothing to say takes his leave";
    GlobalConstant::world->reports<EnvoyArrival>() = {mission};
    for (Hero* one : we().getOffical()) // there has to be somebody to plead for
        if (one->HeroID != mission.envoy && !one->isInfluenceLeader()) {
            one->setSlave();
            one->Position = shelterFor(*getInfluence(mission.power), Guest::Ruler)->CityID, one->dealData();
            break;
        }
    showTurnResult();
    player.wait(0.5);
    readOn("借兵列装");
    look("audience");
    player.tap("归还俘虏");
    look("audience-pleading");
    player.back();
    EXPECT_TRUE(player.sees("恳请释放我方所有被俘将领")) << "he hears the answer";
    EXPECT_TRUE(player.sees("恳请释放我方所有被俘将领"));
    player.tap("txtWords");
    look("audience-answered");
    player.tap("txtWords");
    readOn();
    EXPECT_TRUE(Window::open().empty());
}
