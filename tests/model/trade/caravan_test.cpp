#include "model/influence/PowerTest.h"
#include "data/codes/Places.h"
#include "model/action/Action.h"
#include "model/goods/Speciality.h"
#include "model/trade/CaravanOrder.h"
#include "model/trade/GoodsOrder.h"
#include "model/trade/Purchases.h"
#include "model/trade/TradeActions.h"

/// Two places of the player: one makes jade, the other has nobody who sells it.
struct Caravans : PowerTest {
    City &home = *player.getCityList()[0], &far = *player.getCityList()[1];
    Speciality& jade = stock(home, "玉雕", 30, 3000);
    HeroId leader = official(player, home.CityID).HeroID;

    Caravans() {
        player.Money = 1'000'000;
        home.ArmyCount = far.ArmyCount = 5000;
        home.People = far.People = 900'000, home.NongYe = 900, home.LevelID = level::Five;
        for (Hero* hero : home.getCityOffical()) hero->isAction = hero->HeroID != leader;
        far.nX = home.nX + 1500, far.nY = home.nY;
        for (City& place : story().tCity) // nobody stands beside the road
            if (!place.isOfPlayer()) place.ArmyCount = 0, place.dealData();
        for (City* place : {&home, &far}) place->LookID = LookId("L2"), place->dealData();
    }
    static Speciality& stock(City& place, const char* name, int price, int count) {
        for (Speciality* goods : place.getCitySpeciality()) story().deleteSpeciality(goods->SpecialityID);
        Speciality draft;
        draft.CityID = place.CityID, draft.Name = name, draft.Buy = price, draft.Sell = price * 4 / 3;
        draft.Count = count;
        return *story().addSpeciality(draft);
    }
    CaravanOrder order() const {
        CaravanOrder order{home.CityID, far.CityID, leader};
        return order;
    }
    Army& send(CaravanOrder order) {
        EXPECT_EQ(order.refusal(), "");
        EXPECT_TRUE(order.carryOut().done);
        return *story().getArmyJob2Leader(leader)[0];
    }
    static void days(int count) {
        while (count-- > 0)
            for (Action* action : story().getActionList())
                if (getAction(action->ActionID) == action) action->doAction();
    }
};

TEST_F(Caravans, takeWhatIsPaidForAndComeBackForMore) {
    const double all = moneyOfAll(), men = soldiersOfAll();
    const CaravanRun plan = order().run();
    Army& caravan = send(order());
    EXPECT_TRUE(caravan.isOut);
    EXPECT_EQ(caravan.getArmyCount(), CaravanOrder::ESCORT);
    EXPECT_EQ(player.Money, 1'000'000 - plan.cost) << "as the form has shown";
    EXPECT_EQ(moneyOfAll(), all) << "the people of the place get it";
    EXPECT_EQ(soldiersOfAll(), men);
    const int loaded = 3000 - jade.Count;
    EXPECT_EQ(loaded, plan.loads.at(0).count);

    far.setNextNeed();
    far.ExtraContent.need = {{"玉雕", 5000.0}};
    EXPECT_GT(plan.income, plan.value) << "a journey that pays";
    caravan.setArmyInside(far.CityID);
    EXPECT_EQ(far.Store.find("玉雕")->count, loaded);
    EXPECT_EQ(far.ExtraContent.need->front().count, 5000 - loaded);
    EXPECT_EQ(unsoldOf(caravan), plan.income);
    far.InfluenceID = other.InfluenceID, far.dealData();
    EXPECT_EQ(unsoldOf(caravan), 0) << "whoever took the market has the money";
    far.InfluenceID = player.InfluenceID, far.dealData();
    EXPECT_NEAR(far.getBoom(), plan.prosperity, plan.prosperity * 0.25 + 1);
    EXPECT_GE(caravan.getBusinessFund(), 0);
    EXPECT_FALSE(caravan.isOut) << "there is nothing to bring home yet";
    EXPECT_NE(waitsFor(caravan), "");

    stock(far, "丝绸", 40, 5000);
    home.ExtraContent.need = std::vector<CityExtra::Need>();
    const int people = std::exchange(home.People, 1000), garrison = std::exchange(home.ArmyCount, 0);
    far.refreshBusinessTeam();
    EXPECT_FALSE(caravan.isOut) << "nobody can pay for it";
    EXPECT_EQ(waitsFor(caravan).find("启程"), std::string::npos) << waitsFor(caravan);
    home.People = people, home.ArmyCount = garrison;
    const Speciality& silk = *far.getCitySpeciality().front();
    const int room = home.roomInStore(silk);
    home.Store.goods = {{"丝绸", room / 2, silk.Sell}};
    EXPECT_NE(waitsFor(caravan).find("旧货未卖完"), std::string::npos) << waitsFor(caravan);
    EXPECT_GT(unsoldOf(caravan), plan.income) << "at both ends";
    home.Store = {};
    EXPECT_NE(waitsFor(caravan).find("启程"), std::string::npos) << waitsFor(caravan);
    disbandCaravan(caravan);
    EXPECT_EQ(soldiersOfAll(), men);

    const int before = player.Money;
    far.ExtraContent.money = 10'000'000;
    for (int round = 0; round < 100 && far.Store.find("玉雕"); ++round) far.refreshStore();
    EXPECT_NEAR(player.Money - before, plan.income, plan.income * 0.1) << "what the form has foretold";
}

TEST_F(Caravans, haveSoldNothingWhenCalledBackAtTheGate) {
    Army& caravan = send(order());
    const int loaded = 3000 - jade.Count, merit = caravan.Leader()->Credit, food = player.Food;
    const double prosperity = home.getBoom();
    callBackCaravan(caravan);
    EXPECT_EQ(home.Store.find("玉雕")->count, loaded);
    EXPECT_EQ(player.Food, food);
    EXPECT_EQ(getHero(leader)->Credit, merit);
    EXPECT_EQ(home.getBoom(), prosperity);
}

TEST_F(Caravans, stayWhereNothingCanBeSold) {
    struct Case {
        const char* name;
        std::function<void()> change;
    };
    for (auto& c : std::vector<Case>{{"lost", [&] { far.InfluenceID = other.InfluenceID, far.dealData(); }},
                                     {"poor", [&] { player.Money = 1000; }},
                                     {"little", [&] { jade.Count = 600; }},
                                     {"full",
                                      [&] {
                                          far.Store.goods = {{"玉雕", 9'000'000, 40}};
                                      }},
                                     {"no guards", [&] { home.ArmyCount = 0; }},
                                     {"busy", [&] { getHero(leader)->isAction = 1; }}}) {
        c.change();
        const double all = moneyOfAll();
        EXPECT_NE(order().refusal(), "") << c.name;
        EXPECT_FALSE(order().carryOut().done) << c.name;
        EXPECT_EQ(moneyOfAll(), all) << c.name;
        far.InfluenceID = player.InfluenceID, far.Store = {}, far.dealData();
        player.Money = 1'000'000, jade.Count = 3000, home.ArmyCount = 5000, getHero(leader)->isAction = 0;
        EXPECT_EQ(order().refusal(), "") << "after " << c.name;
    }
}

TEST_F(Caravans, overThePostRoadsBringTheirGoodsBack) {
    Army draft = home.makeArmyToBusiness();
    draft.LeaderID = leader, draft.ArmyCount[0] = 200;
    draft.Intro = R"({"fund":0,"mode":1,"armycount":200,"quick_mode":1})";
    Army& caravan = *story().addArmy(draft);
    home.setBusinessTeam(far, *getHero(leader), caravan);
    ASSERT_EQ(running<QuickCaravan>(caravan.ArmyID).size(), 1u);
    far.InfluenceID = other.InfluenceID, far.dealData();
    for (int day = 0; day < 30 && caravan.isOut; ++day) days(1);
    EXPECT_EQ(caravan.Position, home.CityID);
    EXPECT_TRUE(caravan.Business.empty());
    EXPECT_EQ(home.Store.find("玉雕")->count, 3000 - jade.Count);
    EXPECT_EQ(caravan.getArmyCount(), 200);
    EXPECT_NE(waitsFor(caravan).find("已不归我方管辖"), std::string::npos) << waitsFor(caravan);
}

TEST_F(Caravans, bringTheirLoadThroughWhateverFalls) {
    Speciality general = jade; // the rules name every kind of goods once, in no place
    general.SpecialityID.clear(), general.CityID = CityId("C0");
    story().addSpeciality(general);
    CaravanOrder toStay = order();
    toStay.ending = 1;
    Army& caravan = send(toStay);
    const int loaded = 3000 - jade.Count;
    home.InfluenceID.clear(), home.removeCity();
    caravan.setArmyInside(far.CityID);
    ASSERT_TRUE(far.Store.find("玉雕")) << "also when the place that made it is razed";
    EXPECT_EQ(far.Store.find("玉雕")->count, loaded);

    // Turned round, though nobody has beaten it.
    City& start = *player.getCityList()[1];
    start.LookID = LookId("L2"), start.ArmyCount = 5000, start.Store = {};
    Speciality& more = stock(start, "玉雕", 30, 3000);
    Army draft = start.makeArmyToBusiness();
    draft.LeaderID = official(player, start.CityID).HeroID, draft.ArmyCount[0] = 200;
    draft.InfluenceID = player.InfluenceID, draft.isOut = draft.isRetreat = 1;
    draft.Business = more.SpecialityID.text() + ",700", draft.FromCity = far.CityID;
    Army& other = *story().addArmy(draft);
    other.setArmyInside(start.CityID);
    EXPECT_EQ(start.Store.find("玉雕")->count, 700);
}

TEST_F(Caravans, fightForAPassageOnlyWhenToldTo) {
    City& gate = *other.getCityList()[0];
    gate.LookID = look::Pass, gate.nX = home.nX + 700, gate.nY = home.nY, gate.ArmyCount = 5000;
    gate.dealData();
    stock(far, "丝绸", 40, 5000);
    ASSERT_NE(order().warning(), "");
    Army& caravan = send(order());
    caravan.setArmyInside(far.CityID);
    far.refreshBusinessTeam();
    EXPECT_FALSE(caravan.isOut);
    EXPECT_NE(waitsFor(caravan).find("途经" + gate.Name), std::string::npos) << waitsFor(caravan);
    gate.InfluenceID = player.InfluenceID, gate.dealData();
    far.refreshBusinessTeam();
    EXPECT_TRUE(caravan.isOut) << waitsFor(caravan);

    // A gate that it has struck becomes a friend's: it has nothing more to do with it.
    gate.InfluenceID = other.InfluenceID, gate.dealData();
    caravan.AttackCity = gate.CityID;
    caravan.dealAfterMoving();
    EXPECT_EQ(caravan.AttackCity, gate.CityID) << "it still bars the way";
    story().updateInfluenceLeague(player.getLeagueInfo(other.InfluenceID), 1, story().nGameRounds, 36);
    caravan.dealAfterMoving();
    EXPECT_TRUE(caravan.AttackCity.empty());
}

TEST_F(Caravans, restOnceTheyHaveBeenRobbed) {
    Army& caravan = send(order());
    jade.Count = 3000;
    const City& camp = *other.getCityList()[0];
    Army draft = camp.makeArmyToFight();
    draft.LeaderID = official(other, camp.CityID).HeroID, draft.ArmyCount[0] = 9000, draft.isOut = 1;
    draft.ArmyX = caravan.ArmyX, draft.ArmyY = caravan.ArmyY, draft.EnemyClosed = 2;
    Army& robber = *story().addArmy(draft);
    game.world->addArmy(robber);
    caravan.beAttackedByArmy(robber, caravan.getArmyCount(), 0);
    City* refuge = getCity(caravan.Position);
    ASSERT_TRUE(refuge) << "whoever robbed it still waits outside";
    refuge->refreshBusinessTeam();
    EXPECT_FALSE(caravan.isOut);
    EXPECT_NE(waitsFor(caravan).find(robber.Name), std::string::npos) << waitsFor(caravan);
    robber.removeArmy();
    refuge->refreshBusinessTeam();
    EXPECT_TRUE(caravan.isOut) << waitsFor(caravan);
}

TEST_F(Caravans, comeHomeElsewhereWhenBothEndsAreLost) {
    Army& caravan = send(order());
    for (City* place : {&home, &far}) place->InfluenceID = other.InfluenceID, place->dealData();
    ASSERT_EQ(refusalToCallBack(caravan), "");
    callBackCaravan(caravan);
    const City* refuge = getCity(caravan.TargetCity);
    ASSERT_TRUE(refuge && refuge->isOfPlayer());
    EXPECT_FALSE(caravan.Business.empty());
    EXPECT_NE(refusalToCallBack(caravan), "") << "once";
}

TEST_F(Caravans, leaveGeneralsToTheArmies) {
    Hero &clerk = *getHero(leader), &general = official(player, home.CityID);
    clerk.Control = 30, clerk.Power = 20, clerk.dealData();
    general.Control = 90, general.Power = 95, general.isAction = 0, general.dealData();
    EXPECT_EQ(order().leaders().front(), &general) << "he carries more";
    EXPECT_EQ(CaravanOrder::proposal(home).leader, leader);
    clerk.setHeroAction(true);
    EXPECT_EQ(CaravanOrder::proposal(home).leader, general.HeroID) << "nobody else is there";
}

TEST_F(Caravans, goWhereThePeopleCanBuy) {
    for (City* place : player.getCityList()) place->People = 1000, place->ArmyCount = 200;
    City& large = *player.getCityList()[2];
    large.LookID = LookId("L2"), large.People = 900'000, large.dealData();
    const CaravanOrder order = CaravanOrder::proposal(home);
    EXPECT_EQ(order.target, large.CityID);
    const CaravanRun run = order.run();
    EXPECT_GT(run.merit(), this->order().run().merit());
    EXPECT_LE(run.loads.at(0).count, large.roomInStore(jade)) << "what they don't buy stays at home";
}

/// What a city lacks to rise comes from where a caravan would bring it; else the advice says who makes it.
TEST_F(Caravans, bringWhatACityLacks) {
    City& maker = *other.getCityList()[0];
    stock(maker, "珊瑚", 40, 5000);
    far.ExtraContent.need = {{"珊瑚", 5000}, {"玉雕", 100}};
    auto missing = shortageOf(far);
    ASSERT_TRUE(missing);
    EXPECT_EQ(missing->goods, "玉雕") << "the rest nobody has";
    EXPECT_EQ(missing->source, &home);
    Army& caravan = send(order());
    EXPECT_EQ(shortageOf(far)->goods, "珊瑚") << "the jade is on its way";
    caravan.removeArmy(), jade.Count = 0;
    missing = shortageOf(far);
    EXPECT_EQ(missing->goods, "珊瑚");
    EXPECT_EQ(missing->source, nullptr);
    EXPECT_EQ(missing->market, nullptr);
    EXPECT_EQ(missing->maker, &maker);
    City& market = *player.getCityList()[3];
    market.LookID = look::BorderMarket, market.dealData();
    stock(market, "珊瑚", 40, 0);
    EXPECT_EQ(shortageOf(far)->market, &market);
}

/// What a friend sends finds room, or the money comes back.
TEST_F(Caravans, friendsFillAMarketAndNoMore) {
    City& seller = *other.getCityList()[0];
    seller.nX = far.nX, seller.nY = far.nY, seller.dealData();
    story().updateInfluenceLeague(player.getLeagueInfo(other.InfluenceID), 1, story().nGameRounds, 36);
    Speciality &bricks = stock(seller, "青砖", 4, 5000), &ours = stock(home, "青砖", 4, 8000);
    FriendsOrder order = FriendsOrder::proposal(home);
    EXPECT_EQ(order.most(bricks), 1999);
    order.loads = {{bricks.SpecialityID, 2000}};
    EXPECT_NE(order.refusal(), "") << "there is no room";
    order.loads = {{bricks.SpecialityID, 1500}};
    ASSERT_TRUE(order.carryOut().done);
    EXPECT_EQ(player.Money, 1'000'000 - 6000);
    EXPECT_EQ(bricks.Count, 3500);
    EXPECT_EQ(roomFor(home, "青砖"), 499) << "what is on its way counts";
    ours.Count = 9000; // somebody else was faster
    days(FriendsOrder::LEAST_DAYS);
    EXPECT_EQ(ours.Count, 9999);
    EXPECT_EQ(player.Money, 1'000'000 - 999 * 4);

    order.loads = {{bricks.SpecialityID, 100}};
    getHero(leader)->isAction = 0;
    ASSERT_TRUE(FriendsOrder({far.CityID, order.officer, order.loads}).refusal() != "") << "he isn't there";
    story().deleteSpeciality(ours.SpecialityID);
    bricks.Upgrade = 999, home.GongYe = 300;
    file(FriendsGoods{home.CityID, bricks.SpecialityID, 100, 4}, 0);
    days(1);
    ASSERT_EQ(home.getCitySpeciality().size(), 1u) << "also where nobody could make it";
    EXPECT_EQ(home.getCitySpeciality()[0]->Count, 100);
    EXPECT_EQ(bricks.CityID, seller.CityID) << "the seller keeps his own";
}

TEST_F(Caravans, whatFriendsSendGoesToWhoeverHoldsTheMarket) {
    home.LookID = look::BorderMarket, home.dealData();
    const Speciality &stored = stock(home, "青砖", 4, 9900),
                     &bricks = stock(*other.getCityList()[0], "青砖", 4, 5000);
    file(FriendsGoods{home.CityID, bricks.SpecialityID, 200, 4}, 9);
    home.InfluenceID = other.InfluenceID, home.dealData();
    days(8);
    EXPECT_EQ(stored.Count, 9900);
    days(1);
    EXPECT_EQ(stored.Count, 9999);
    EXPECT_EQ(player.Money, 1'000'000 + 101 * 4) << "what finds no room is paid back to the buyer";
    ASSERT_FALSE(GlobalConstant::world->reports<TurnResult>().empty());
    EXPECT_NE(GlobalConstant::world->reports<TurnResult>().back().content.find("货物归了他人"),
              std::string::npos);
}

TEST_F(Caravans, marketsBuyOnceOrEveryTenDays) {
    Hero& buyer = *getHero(leader);
    buyer.Knowledge = 20; // 240 units at once
    MarketOrder once{home.CityID, leader, jade.SpecialityID, 241};
    EXPECT_EQ(once.most(), 240);
    EXPECT_NE(once.refusal(), "");
    StandingOrder standing{home.CityID, jade.SpecialityID, 500};
    ASSERT_TRUE(standing.carryOut().done);
    standing.count = 100;
    ASSERT_TRUE(standing.carryOut().done);
    EXPECT_EQ(running<StandingPurchase>(home.CityID).size(), 1u) << "a market has one";
    const double all = moneyOfAll();
    days(10);
    EXPECT_EQ(jade.Count, 3100);
    EXPECT_EQ(player.Money, 1'000'000 - 3000);
    EXPECT_EQ(moneyOfAll(), all);
    EXPECT_TRUE(buyer.isAction);

    buyer.isAction = 0, home.isRecruitSoldier = 0;
    once.count = 240;
    ASSERT_TRUE(once.carryOut().done);
    EXPECT_EQ(jade.Count, 3340);
    EXPECT_NE(MarketOrder::refusalAt(home), "");
    days(1);
    EXPECT_TRUE(running<StandingPurchase>().empty()) << "the place has acted otherwise";

    ASSERT_TRUE(standing.carryOut().done);
    days(10);
    EXPECT_EQ(jade.Count, 3340) << "whoever orders it now knows that";
    buyer.isAction = 0, home.isRecruitSoldier = 0;
    days(10);
    EXPECT_EQ(jade.Count, 3440) << "it begins ten days later";
}
