#include "core/Json.h"
#include "data/codes/Armies.h"
#include "data/codes/Places.h"
#include "data/codes/Powers.h"
#include "model/action/Action.h"
#include "model/influence/PowerTest.h"
#include "model/trade/TradeActions.h"
#include "model/trade/TradeEnvoys.h"
#include "model/trade/TradeOrders.h"
#include <nlohmann/json.hpp>

/// The player holds an office on each road; 大宛 is near by land, 贵霜 lies behind it.
class AbroadTest : public PowerTest {
  protected:
    AbroadTest() {
        const auto places = player.getCityList();
        land = places[1], sea = places[2];
        land->LookID = look::LandTradeOffice, sea->LookID = look::SeaTradeOffice;
        for (City* office : {land, sea}) {
            office->dealData();
            Hero& head = official(player, office->CityID);
            head.Power = 60, head.dealData();
            office->setLeader(head.HeroID);
        }
        player.Money = 10'000'000, player.Food = 5'000'000;
        near = &country("K1", "大宛", ""),
        far = &country("K2", "贵霜", R"([{"country":"K1","friendly":60}])");
    }
    static TradeCountry& country(const char* id, const char* name, const char* needs) {
        TradeCountry draft;
        draft.CountryID = CountryId(id), draft.Name = name, draft.CultureID = CultureId("C1");
        draft.People = 30000, draft.LandDays = 20, draft.WaterDays = 90, draft.NeedCountry = needs;
        draft.SpecialityNeed = "木材,丝绸";
        draft.SpecialitySell =
            R"([{"name":"战马","sell":60,"buy":25,"count":500,"capacity":40,"origin":"费尔干纳"},{"name":"葡萄","sell":11,"buy":5,"count":300,"capacity":8}])";
        draft.Events = "E2", draft.EventID = "E1";
        for (int TradeCountryFields::*value :
             {&TradeCountryFields::GongYi, &TradeCountryFields::ShangYe, &TradeCountryFields::MinSheng})
            draft.*value = 400;
        return story().tTradeCountry.add(draft.CountryID, std::make_unique<TradeCountry>(draft));
    }
    void trade() { near->isFriendly = far->isFriendly = 1; }
    static void travel(int days) {
        for (const char* kind : {"R35", "R36", "R37"})
            for (int day = 0; day < days; ++day)
                for (Action* caravan : story().getActionByStyle(ActionStyleId(kind))) caravan->doAction();
    }
    /// Units of a good that we have anywhere.
    int stock(const char* name) const {
        return story().getCitySpecialityCountByName(player.InfluenceID, {name})[name];
    }
    std::string lastNews() const {
        const auto& news = game.world->reports<TurnResult>();
        return news.empty() ? "" : news.back().content;
    }
    static void lose(City& place) {
        place.InfluenceID = InfluenceId("C2"), place.LeaderID.clear();
        place.dealData();
    }
    City *land, *sea;
    TradeCountry *near, *far;
};

TEST_F(AbroadTest, RelationsBeginWhereTheNeighboursAreFriends) {
    const RelationOrder behind{land->CityID, far->CountryID};
    near->Friendly = 59;
    EXPECT_NE(behind.refusal().find("大宛友好 59 / 60"), std::string::npos);
    EXPECT_FALSE(behind.carryOut().done);
    near->Friendly = 60;
    EXPECT_TRUE(behind.carryOut().done);
    EXPECT_EQ(far->isFriendly, 1);
    EXPECT_TRUE(land->isHaveSpecialityByName("战马")) << "there is room for what it sells";
    EXPECT_NE(behind.refusal(), "") << "once is enough";
    lose(*land);
    EXPECT_FALSE((RelationOrder{land->CityID, near->CountryID}.carryOut().done));
}

TEST_F(AbroadTest, WhatIsSentIsAsMuchAsTheCountryUses) {
    EXPECT_FALSE(ExportOrder::proposal(*land, *near).carryOut().done) << "there are no relations yet";
    trade();
    ExportOrder order = ExportOrder::proposal(*land, *near);
    int load = 0;
    for (auto& one : order.loads) load += one.count;
    EXPECT_GT(load, 0);
    EXPECT_LE(load, order.capacity());
    const ExportPlan plan = order.plan();
    EXPECT_EQ(plan.refusal, "");
    EXPECT_TRUE(near->exports(TradeWay::Land).empty()) << "asking changes nothing";
    ASSERT_TRUE(order.carryOut().done);
    const int money = player.Money, wood = stock("木材"), silk = stock("丝绸");
    near->refreshTradeTeam();
    EXPECT_EQ(money - player.Money, plan.cost);
    EXPECT_EQ(wood + silk - stock("木材") - stock("丝绸"), load);
    travel(20);
    EXPECT_EQ(player.Money, money - plan.cost + plan.value);

    // What the form foretells for a season comes true, when the caravans go on.
    order = ExportOrder::proposal(*land, *near); // what stands
    for (City* place : player.getCityList())
        for (Speciality* goods : place->getCitySpeciality()) goods->Count = 9999, goods->dealData();
    const int friendly = near->Friendly = 100;
    for (int season = 0; season < 4; ++season) {
        for (int round = 0; round < 9; ++round) near->refreshTradeTeam(), travel(10), story().updateRound(1);
        near->refreshTradeCountryFriendly();
    }
    EXPECT_NEAR(near->Friendly - friendly, order.season().friendshipInYear, 4);

    for (auto& one : order.loads) one.count = 0;
    ASSERT_TRUE(order.carryOut().done);
    EXPECT_EQ(near->AutoLandBusiness, "") << "nothing ends the order";
}

TEST_F(AbroadTest, AnOrderWithoutItsOfficeKeepsNoOtherWaiting) {
    trade();
    near->AutoLandBusiness = near->AutoWaterBusiness = R"({"木材":10})";
    lose(*land);
    near->refreshTradeTeam();
    ASSERT_EQ(running<Export>(near->CountryID).size(), 1u);
    EXPECT_EQ(contentOf<Export>(*running<Export>(near->CountryID)[0]).way, int(TradeWay::Sea));
    lose(*sea);
    EXPECT_EQ(near->exportWay(), TradeWay::None) << "orders that nobody can carry out count as none";
}

TEST_F(AbroadTest, OrderedGoodsReachTheirOfficeOrNobody) {
    struct Case {
        const char* what;
        bool landLost;
        int arrive;
        const char* news;
    };
    for (const Case& c : {Case{"all is well", false, 60, "已经送达"},
                          {"the other office doesn't get them", true, 0, "尽数丢失"}}) {
        SCOPED_TRACE(c.what);
        for (City* office : {land, sea}) office->InfluenceID = player.InfluenceID, office->dealData();
        trade();
        // Ordered at the sea, but the road by land is faster.
        Hero& buyer = official(player, sea->CityID);
        ImportOrder order = ImportOrder::proposal(*sea, *near);
        order.officer = buyer.HeroID;
        order.loads[0].count = 60;
        ASSERT_EQ(order.refusal(), "");
        ASSERT_TRUE(order.carryOut().done);
        EXPECT_GT(buyer.isAction, 0);
        const int money = player.Money, horses = stock("战马"), there = near->sold()->at(0).count;
        near->refreshTrade2Buy();
        EXPECT_EQ(money - player.Money, 60 * 25);
        EXPECT_EQ(there - near->sold()->at(0).count, 60);
        if (c.landLost) lose(*land);
        travel(20);
        EXPECT_EQ(stock("战马") - (c.landLost ? 0 : horses), c.arrive);
        EXPECT_NE(lastNews().find(c.news), std::string::npos) << lastNews();
    }
    EXPECT_EQ(jsonText(decodeJSON(near->SpecialitySell)[0], "origin"), "费尔干纳")
        << "what nobody asked for stays";
}

TEST_F(AbroadTest, WhatCantBeReadHarmsNothing) {
    trade();
    near->SpecialitySell = "[{\"name\":\"战马\"";
    ImportOrder order = ImportOrder::proposal(*land, *near);
    order.officer = land->LeaderID;
    EXPECT_FALSE(order.carryOut().done);
    EXPECT_EQ(near->SpecialitySell, "[{\"name\":\"战马\"");

    near->AutoLandBusiness = R"({"木材":10})";
    near->refreshTradeTeam();
    running<Export>(near->CountryID).at(0)->Target = "?";
    const int money = player.Money;
    travel(20);
    EXPECT_EQ(player.Money, money);
    near->refreshTradeTeam();
    EXPECT_EQ(running<Export>(near->CountryID).size(), 1u) << "the road is free again";
}

TEST_F(AbroadTest, HelpIsPaidAtOnceAndThankedForOnce) {
    trade();
    AidOrder order = AidOrder::proposal(*land, *near);
    ASSERT_TRUE(order.officer);
    EXPECT_FALSE(order.carryOut().done) << "nothing is given";
    ImportOrder nothing = ImportOrder::proposal(*land, *near);
    for (GoodsCount& load : nothing.loads) load.count = 0;
    EXPECT_EQ(nothing.refusal(), "请选择购买数量。");
    order.loads[0].count = 100, order.money = int(near->getMaxExportValue()), order.food = 1000;
    const int money = player.Money, food = player.Food, wood = stock("木材");
    const Outcome outcome = order.carryOut();
    ASSERT_TRUE(outcome.done) << outcome.words;
    EXPECT_EQ(money - player.Money, order.money + 100 * 10);
    EXPECT_EQ(food - player.Food, 1000);
    EXPECT_EQ(wood - stock("木材"), 100);
    EXPECT_EQ(near->Friendly, 0);
    outcome.then(); // his answer has been read
    EXPECT_EQ(near->Friendly, 10);
    travel(20);
    EXPECT_EQ(near->Friendly, 10);
    EXPECT_EQ(lastNews(), "援助大宛的资源已经送达，双方友好度有所提升。");
    EXPECT_FALSE(order.carryOut().done) << "he has acted";

    // What lies at an office has been paid for; all other goods are paid where they are made.
    getHero(order.officer)->setHeroAction(false);
    order.money = order.food = 0;
    land->getCitySpeciality().front()->Name = "木材";
    for (bool bought : {false, true}) {
        for (City* place : player.getCityList())
            for (Speciality* goods : place->getCitySpeciality())
                goods->Count = (place == land) == bought ? 100 : 0, goods->dealData();
        const double all = moneyOfAll();
        const int before = player.Money, cost = bought ? 0 : 100 * 10;
        EXPECT_EQ(order.cost(), cost);
        ASSERT_TRUE(order.carryOut().done);
        EXPECT_EQ(before - player.Money, cost);
        EXPECT_EQ(moneyOfAll(), all) << "the people who made them have it";
        getHero(order.officer)->setHeroAction(false);
    }
}

TEST_F(AbroadTest, APrincessIsForAGrownMan) {
    trade();
    const TradeCountryEvent visit{near->CountryID, "E1"};
    Hero& ruler = *player.Leader();
    struct Case {
        const char* sex;
        int age;
        bool asked;
    };
    for (const Case& c : {Case{"男", 18, true}, {"男", 17, false}, {"女", 30, false}}) {
        ruler.Sex = c.sex, ruler.BirthRound = story().nGameRounds - c.age * 36, ruler.dealData();
        EXPECT_EQ(receiveEnvoy(visit).asks, c.asked) << c.sex << c.age;
        const std::size_t before = story().getHeroWife(ruler.HeroID).size();
        acceptEnvoy(visit);
        EXPECT_EQ(story().getHeroWife(ruler.HeroID).size() - before, std::size_t(c.asked));
    }
}

TEST_F(AbroadTest, RaidersStrikeTheGatesThatAreOurs) {
    const TradeCountryEvent visit{near->CountryID, "E7"};
    near->Friendly = 40;
    for (City* place : player.getCityList()) place->ArmyCount = 1000;
    City gate = *player.getCityList().front();
    gate.LookID = look::City2;
    for (const char* id : {"C731", "C732", "C91", "C158"})
        gate.CityID = CityId(id), gate.Name = id, gate.addCity();
    auto foretold = [&](bool known) { return near->isFriendly = known, threatOf(*near); };
    EXPECT_NE(foretold(true).find("还会犯边"), std::string::npos);
    EXPECT_NE(foretold(false).find("不宣而战"), std::string::npos);
    ASSERT_NE(receiveEnvoy(visit).words, "");
    const std::string words = refuseEnvoy(visit);
    const auto armies = which(story().tArmy, [](Army& army) { return army.ArmyType == armyType::Bandits; });
    EXPECT_EQ(armies.size(), 4u);
    for (const Army* army : armies)
        EXPECT_NE(words.find(army->AttackCity.text()), std::string::npos) << words;
    EXPECT_EQ(words.find("拒绝"), std::string::npos) << "a stranger asked for nothing: " << words;
    near->isFriendly = 1;
    EXPECT_NE(refuseEnvoy(visit).find("中断两国的贸易关系"), std::string::npos);

    // They come by the road of an office that we hold.
    auto strike = [&](const char* one, const char* two) {
        const std::string words = refuseEnvoy(visit);
        return words.find(one) != std::string::npos && words.find(two) != std::string::npos;
    };
    int byLand = 0;
    for (int raid = 0; raid < 40; ++raid) byLand += strike("C731", "C732");
    EXPECT_TRUE(byLand > 5 && byLand < 35) << byLand;
    lose(*sea);
    for (int raid = 0; raid < 5; ++raid) EXPECT_TRUE(strike("C731", "C732"));
    sea->InfluenceID = player.InfluenceID, sea->dealData(), lose(*land);
    for (int raid = 0; raid < 5; ++raid) EXPECT_TRUE(strike("C91", "C158"));

    lose(city("C158"));
    EXPECT_EQ(refuseEnvoy(visit), "大宛已发兵攻打C91。") << "what isn't ours isn't struck in our stead";
    lose(city("C91"));
    EXPECT_EQ(receiveEnvoy(visit).words, "") << "nothing else of ours lies on that road";
    EXPECT_EQ(refuseEnvoy(visit), "");
    EXPECT_EQ(foretold(true).find("犯边"), std::string::npos) << "he can only end the trade";
    EXPECT_EQ(foretold(false), "");
    getInfluence(InfluenceId("C2"))->setCorps(player);
    EXPECT_EQ(refuseEnvoy(visit), "大宛已发兵攻打C158和C91。") << "what a corps holds is ours";
}

TEST_F(AbroadTest, EnvoysGetWhatTheyAskForOrTakeItIll) {
    struct Case {
        const char* state;
        int friendly, money, food, thanks, grudge;
    };
    for (const Case& c : {Case{"E2", 100, 0, 3'000'000, 120, 60},
                          {"E8", 100, 10'000'000, 0, 50, 20},
                          {"E4", 40, 0, 3'000'000, 0, 0}}) {
        SCOPED_TRACE(c.state);
        const TradeCountryEvent visit{near->CountryID, c.state};
        auto begin = [&] {
            trade();
            near->Friendly = c.friendly;
            player.Money = 40'000'000, player.Food = 20'000'000;
        };
        begin();
        ASSERT_TRUE(receiveEnvoy(visit).asks);
        acceptEnvoy(visit);
        EXPECT_EQ(40'000'000 - player.Money, c.money);
        EXPECT_EQ(20'000'000 - player.Food, c.food);
        EXPECT_EQ(near->Friendly - c.friendly, c.thanks);
        begin();
        near->AutoLandBusiness = R"({"木材":10})";
        refuseEnvoy(visit);
        EXPECT_EQ(player.Money, 40'000'000);
        EXPECT_EQ(c.friendly - near->Friendly, c.grudge);
        EXPECT_EQ(near->isFriendly, c.grudge > 0) << "who threatens breaks off";
        EXPECT_EQ(near->AutoLandBusiness.empty(), c.grudge == 0);
    }
    trade();
    near->Friendly = 49;
    EXPECT_NE(refuseEnvoy({near->CountryID, "E2"}).find("-49。"), std::string::npos);
    EXPECT_EQ(refuseEnvoy({near->CountryID, "E2"}).find("友好度"), std::string::npos)
        << "nothing is left to lose";
    lose(*land), lose(*sea);
    EXPECT_EQ(receiveEnvoy({near->CountryID, "E1"}).words, "") << "a princess has nowhere to go";
    EXPECT_EQ(receiveEnvoy({CountryId("K9"), "E2"}).words + acceptEnvoy({CountryId("K9"), "E2"}), "");
}
