#include "SearchTest.h"
#include "data/codes/Places.h"
#include "model/army/Army.h"
#include "model/army/ArmyTasks.h"
#include "model/orders/ArmyCommand.h"
#include "model/orders/OrderChance.h"
#include "model/search/ExploreInsideAction.h"
#include "model/search/ExploreOrder.h"
#include "model/search/PartyFinds.h"
#include "model/search/SearchOrder.h"

namespace {

using Search = ExploreInsideAction;

std::shared_ptr<const Rules> rulesWithEvent(const char* id, const char* scenes, int optional) {
    auto rules = std::make_shared<Rules>(*sampleRules());
    SearchEventRow event;
    event.ID = id, event.EndRound = 99999, event.Scene = TextList(scenes), event.Probability = 100;
    event.EventTitle = "题", event.isOption = optional, event.Dialog = "问/#/可/#/否",
    event.RoleName = "老农";
    event.EventImage = event.RoleImage = TextList("一,二");
    rules->tEventsInside.push_back(event);
    return rules;
}

TEST_F(SearchTest, aTreasureIsFoundOnceByWhoeverComesFirst) {
    const std::vector<HeroId> party{officer.HeroID, HeroId("H121")};
    treasure("I900", 0);
    const Search nothing(Search::Treasure, party, "S19");
    EXPECT_FALSE(nothing.finder);
    EXPECT_EQ(nothing.words, "陛下，臣不才，未能取得任何收获！");
    Item& jade = treasure("I901", 100);
    Search run(Search::Treasure, party, "S19");
    while (!run.finder) run = Search(Search::Treasure, party, "S19"); // the other one may be drawn first
    EXPECT_EQ(run.treasure, jade.ItemID);
    EXPECT_EQ(run.words, "陛下，臣不负所托，寻得宝物“ 玉简 ”！");
    EXPECT_TRUE(jade.InfluenceID == power.InfluenceID && jade.isShow == 1 && jade.DiscoverType == 0);
    for (int i = 0; i < 20; ++i) EXPECT_FALSE(Search(Search::Treasure, party, "S19").finder);
}

TEST_F(SearchTest, moneyGrowsWithLearning) {
    for (int i = 0; i < 50; ++i) {
        const int before = power.Money;
        const Search run(Search::Money, {HeroId("H9999"), officer.HeroID}, "S19");
        EXPECT_EQ(run.finder, officer.HeroID);
        EXPECT_TRUE(run.money >= 104 && run.money < 200) << run.money;
        EXPECT_EQ(power.Money, before + run.money);
    }
}

TEST(SearchEvent, asksAndTellsWhatCameOfIt) {
    struct Realm : SearchTest {
        using SearchTest::SearchTest;
        void TestBody() override {}
    };
    {
        Realm realm(rulesWithEvent("E9", "S1,S19,", 1));
        const std::vector<HeroId> party{realm.officer.HeroID};
        EXPECT_FALSE(Search(Search::Event, party, "S15").question) << "another scene";
        Search run(Search::Event, party, "S1");
        ASSERT_TRUE(run.question);
        EXPECT_EQ(run.question->words, "问");
        EXPECT_TRUE(run.question->isOption);
        EXPECT_NE(run.question->face.find("一"), std::string::npos);
        const int food = realm.power.Food;
        const EventPage page = run.answer(true);
        EXPECT_EQ(page.image, "一");
        EXPECT_EQ(page.content.substr(0, 3), "可");
        EXPECT_NE(page.content.find("粮食-30000"), std::string::npos) << page.content;
        EXPECT_EQ(realm.power.Food, food - 30000);
        run.answer(true);
        EXPECT_EQ(realm.power.Food, food - 30000) << "once";
        realm.power.Food = 10;
        EXPECT_NE(Search(Search::Event, party, "S1").answer(true).content.find("粮食-10"), std::string::npos)
            << "he gives what he has";
        realm.place.CultureID = CultureId("C3");
        EXPECT_EQ(Search(Search::Event, party, "S1").answer(false).image, "")
            << "no picture for that culture";
    }
    Realm realm(rulesWithEvent("E22", "S19,", 0));
    EXPECT_FALSE(Search(Search::Event, {realm.power.LeaderID}, "S19").finder) << "no ruler deserts";
    Hero &ruler = *realm.power.Leader(), &officer = realm.officer;
    Hero& wife = *getHero(HeroId("H121"));
    story().addHeroMarry(ruler.HeroID, wife.HeroID);
    EXPECT_FALSE(Search(Search::Event, {wife.HeroID}, "S19").finder) << "nor his wife";
    officer.Honor = 100, officer.ParentID = ruler.HeroID, officer.dealData(); // his own son may
    Search run(Search::Event, {realm.power.LeaderID, realm.officer.HeroID}, "S19");
    ASSERT_EQ(run.finder, realm.officer.HeroID);
    const std::string name = realm.officer.getFullName();
    EXPECT_EQ(run.answer(false).content.substr(0, name.size() + 15), "可（" + name + "已逃）")
        << "what is only told counts as accepted";
    EXPECT_FALSE(realm.officer.InfluenceID);
}

TEST_F(SearchTest, aSearchCostsEverybodysTurnAndTeachesWhoHadSuccess) {
    officer.TanSuo = officer.TianJi = 1, officer.Knowledge = 100, officer.dealData();
    SearchOrder order = SearchOrder::proposal(place);
    EXPECT_EQ(order.officers, std::vector{officer.HeroID}) << "who has the best chance";
    EXPECT_EQ(order.percent(), 100);
    order.officers.push_back(HeroId("H121"));
    order.aim = 1;
    const int money = power.Money;
    ASSERT_TRUE(order.carryOut().done);
    ASSERT_TRUE(order.run);
    EXPECT_EQ(power.Money, money + order.run->money);
    EXPECT_TRUE(officer.isAction && getHero(HeroId("H121"))->isAction);
    EXPECT_GT(officer.KnowledgeExperience, 0);
    EXPECT_EQ(SearchOrder(order).refusal(), "请选择执行人物！") << "they have acted";
}

TEST_F(SearchTest, chancesFollowWhatTheyLookFor) {
    officer.Friendly = power.Leader()->Friendly, officer.Knowledge = 60, officer.TanSuo = 1;
    power.setCounsellor({});
    place.MinZhong = 500;
    // 50 + 30 + 10 against 67 x (0.9 to 1.2) and 100 x (0.6 to 1); people help by 5 against 100 x (0.6
    // to 1.2)
    EXPECT_EQ(searchForTreasure.percent(officer, place), 100);
    EXPECT_EQ(searchForMoney.percent(officer, place), int(std::lround(29 / 0.4)));
    EXPECT_EQ(searchForPeople.percent(officer, place), int(std::lround(34 / 0.6)));
    officer.Friendly += officer.Friendly < 500 ? 25 : -25;
    EXPECT_EQ(searchForTreasure.percent(officer, place), int(std::lround((64 - 60.3) / 20.1 * 100)));
    officer.AmbitionID = ambition::None;
    EXPECT_EQ(searchForTreasure.percent(officer, place), 100) << "all his learning counts";
    officer.Knowledge = 100, officer.Friendly = 100;
    EXPECT_EQ(wholePercent(exploringChance(officer)), int(std::lround((100 + 10 + 2 - 1 - 90) / 0.3)));
}

TEST_F(SearchTest, aPartyFindsWhatLiesAround) {
    place.ArmyCount = 20000, power.Money = 1000000;
    ExploreOrder order{place.CityID, officer.HeroID, 5000};
    officer.Knowledge = 40, officer.TanSuo = officer.TianJi = 0;
    EXPECT_EQ(order.refusal(), "请选择目的地") << "he may seek for ever";
    EXPECT_NE(order.warning(), "");
    officer.AmbitionID = ambition::None, officer.Knowledge = 120, officer.TanSuo = 1;
    EXPECT_EQ(order.warning(), "");
    const City& other = *getCity(CityId("C2"));
    order.spot = World::getCenterPoint(other);
    ASSERT_EQ(order.refusal(), "");
    EXPECT_GT(order.way().days, 0);
    // A pass on the way lets nobody through in peace, and is fought in war. The form says so before they
    // leave.
    EXPECT_FALSE(order.way().worst);
    City& pass = *getCity(CityId("C15"));
    const std::vector<MapPoint> way = [&] {
        Army scout = order.draft();
        scout.MovePath = order.way().path;
        return scout.getArmyPath();
    }();
    const int x = pass.nX, y = pass.nY;
    pass.LookID = look::PaintedPass, pass.nX = way[way.size() / 2].x, pass.nY = way[way.size() / 2].y;
    pass.dealData();
    EXPECT_TRUE(order.way().closed);
    EXPECT_EQ(order.refusal(), pass.Name + "不许我方队伍通行，请另选去处。");
    power.setInfluenceEnemy(pass.InfluenceID);
    EXPECT_EQ(order.refusal(), "");
    EXPECT_EQ(order.way().worst, pass.CityID);
    EXPECT_GT(order.way().lost, 0);
    pass.nX = x, pass.nY = y, pass.dealData();
    power.Money = order.price() - 1;
    EXPECT_EQ(order.refusal(), "组建部队费用不足！");
    power.Money = order.price();
    ASSERT_TRUE(order.carryOut().done);
    EXPECT_EQ(power.Money, 0);
    EXPECT_EQ(place.ArmyCount, 15000);
    EXPECT_EQ(officer.isAction, 0) << "leading it doesn't tire him";
    Army& party = *getArmy(ArmyId("AH61"));
    EXPECT_TRUE(party.isOut && party.kind() == Army::Explorers && !party.MovePath.empty());

    officer.Knowledge = 80, officer.TanSuo = 0; // 20, and 10 for his men
    Item &near = treasure("I902", 100, 2), &far = treasure("I903", 100, 2);
    near.PositionX = party.ArmyX - 30, near.PositionY = party.ArmyY + 130;
    far.PositionX = party.ArmyX - 31, far.PositionY = party.ArmyY;
    searchAround(party);
    EXPECT_EQ(near.InfluenceID, power.InfluenceID);
    searchAround(party);
    EXPECT_FALSE(far.InfluenceID);
    ASSERT_EQ(game.world->reports<TurnResult>().size(), 1u);
    EXPECT_EQ(game.world->reports<TurnResult>()[0].content, officer.getFullName() + "寻得宝物“ 玉简 ”！");

    ASSERT_TRUE((ArmyCommand{party.ArmyID, ArmyCommand::Search}.carryOut().done));
    EXPECT_TRUE(party.MovePath.empty());
    officer.TanSuo = officer.TianJi = 1;
    for (int day = 0; day < 200; ++day) workDay<Exploring>(*running<Exploring>(party.ArmyID).front());
    EXPECT_TRUE(Exploring::isInVain(*running<Exploring>(party.ArmyID).front())) << "nothing is left there";
    ExploreOrder back = ExploreOrder::elsewhere(party);
    back.target = other.CityID;
    ASSERT_TRUE(back.carryOut().done);
    EXPECT_EQ(party.TargetCity, other.CityID);
    EXPECT_TRUE(running<Exploring>(party.ArmyID).empty()) << "a new order ends the old one";
}

} // namespace
