#include "data/codes/Places.h"
#include "model/action/Timed.h"
#include "model/city/City.h"
#include "model/goods/Speciality.h"
#include "model/influence/Influence.h"
#include "model/influence/Wages.h"
#include "model/orders/CoinOrder.h"
#include "model/orders/LabourOrder.h"
#include "model/orders/SurplusFoodOrder.h"
#include "model/round/Round.h"
#include "model/works/WorkActions.h"
#include "model/world/World.h"
#include "model/world/Game.h"
#include "data/Lookup.h"
#include "core/GlobalConstant.h"
#include <gtest/gtest.h>

namespace {

/// What orders of the treasury and the granary move adds up: nothing appears and nothing is lost.
struct Purse : testing::Test {
    Purse() {
        GlobalConstant::InfluenceID = power.InfluenceID;
        power.Money = 50000, power.Food = 900000;
    }
    double coins() const {
        double sum = power.Money;
        for (City* place : power.getCityList()) sum += place->ExtraContent.money;
        return sum;
    }
    RunningGame game;
    Influence& power = *getInfluence(InfluenceId("C1"));
    City& place = *power.getCityList(2)[0];
};

TEST_F(Purse, coinsAreBorrowedAndPaidBackInParts) {
    place.Store = {};
    place.ExtraContent.money = 2.0 * place.People + 8000;
    const double all = coins();
    CoinOrder order{CoinOrder::Borrow, power.InfluenceID, {place.CityID}, 9000};
    EXPECT_EQ(order.most(), 8000);
    EXPECT_FALSE(order.carryOut().done) << "more than it can spare";
    order.coins = 8000;
    ASSERT_TRUE(order.carryOut().done);
    EXPECT_EQ(power.Money, 58000);
    EXPECT_EQ(place.ExtraContent.debit_coin, 8000);
    order.what = CoinOrder::PayBack, order.coins = 3000;
    ASSERT_TRUE(order.carryOut().done);
    EXPECT_EQ(place.ExtraContent.debit_coin, 5000);
    EXPECT_EQ(coins(), all);

    // The other way round: to a market that lacks coins, and no more back than the place holds.
    place.ExtraContent.money = 100;
    City::addSpeciality2Store(place.Store, "布匹", 100, 10);
    order = {CoinOrder::Lend, power.InfluenceID, {place.CityID}, 4900};
    ASSERT_EQ(order.most(), 4900);
    EXPECT_EQ(order.proposed(), std::clamp(int(3 * monthlyTax(place)) - 100, 0, 4900))
        << "what is soon elsewhere can't be called back";
    ASSERT_TRUE(order.carryOut().done);
    place.ExtraContent.money = 1000;
    order.what = CoinOrder::CallBack;
    EXPECT_EQ(order.most(), 1000);
}

TEST_F(Purse, placesInNeedGetCoinsFromThoseThatCanSpareThem) {
    auto places = power.getCityList();
    for (City* one : places) one->ExtraContent.money = 0, one->Store = {};
    place.ExtraContent.money = 2.0 * place.People + 500;
    const double all = coins();
    const CoinRelief relief{power.InfluenceID};
    ASSERT_EQ(relief.refusal(), "");
    ASSERT_TRUE(relief.carryOut().done);
    EXPECT_EQ(place.ExtraContent.money, 2.0 * place.People);
    EXPECT_EQ(coins(), all);
    EXPECT_FALSE(relief.carryOut().done) << "nobody can spare any more";
}

TEST_F(Purse, oreBecomesCoinsDayByDay) {
    Speciality& ore = *place.getCitySpeciality().at(0);
    ore.Name = "铜矿", ore.Count = 70;
    ore.dealData();
    MintOrder order{power.InfluenceID, 2};
    EXPECT_EQ(order.most(), 2);
    ASSERT_TRUE(order.carryOut().done);
    EXPECT_EQ(order.ore(), 10);
    EXPECT_FALSE(order.carryOut().done) << "one at a time";
    const auto mint = runningOf(ActionStyleId("R119"));
    ASSERT_EQ(mint.size(), 1u);
    const ActionId id = mint[0]->ActionID;
    for (int day = 0; day < 40; ++day)
        if (Action* one = getAction(id)) one->doAction();
    EXPECT_EQ(power.Money, 50000 + 30 * 30);
}

TEST_F(Purse, labourersComeAfterNinetyDays) {
    LabourOrder order{place.CityID};
    const int people = order.people();
    power.Food = people - 1;
    if (people > 0) {
        EXPECT_FALSE(order.carryOut().done);
    }
    power.Food = people;
    ASSERT_TRUE(order.carryOut().done);
    EXPECT_EQ(power.Food, 0);
    EXPECT_EQ(power.Money, 50000 - people / 10);
    EXPECT_EQ(place.getMovePeople2BuildingEvent(), people);
    EXPECT_NE(LabourOrder::refusalAt(place), "");
    const double before = place.ExtraContent.money;
    const ActionId id = running<Labourers>(place.CityID).at(0)->ActionID;
    for (int day = 0; day < 90; ++day)
        if (Action* one = getAction(id)) one->doAction();
    EXPECT_EQ(place.getMovePeople2BuildingEvent(), 0);
    EXPECT_EQ(place.ExtraContent.money, before + people / 10);

    // Their pay and their grain are lost with the place.
    file(Labourers{place.CityID, 5000}, 1);
    place.InfluenceID = InfluenceId("C2"), place.dealData();
    const int money = power.Money, food = power.Food;
    running<Labourers>(place.CityID).at(0)->doAction();
    EXPECT_EQ(power.Money, money);
    EXPECT_EQ(power.Food, food);
    EXPECT_EQ(place.ExtraContent.money, before + people / 10);
    EXPECT_NE(game.world->reports<TurnResult>().back().content.find("所费钱粮尽失"), std::string::npos);
    place.InfluenceID = power.InfluenceID, place.dealData();
    for (City* near : place.getNearCity()) near->LookID = place.LookID;
    EXPECT_FALSE(order.carryOut().done) << "none live around it";
}

TEST_F(Purse, surplusFoodServesTheBesiegedAndTheStricken) {
    using Order = SurplusFoodOrder;
    auto proposal = [&](Order::Use use) { return Order::proposal(use, power); };
    for (auto use : {Order::Front, Order::Relief, Order::Farming}) EXPECT_NE(proposal(use).refusal(), "");

    place.People = 100000, place.MinZhong = 500, place.ArmyCount = 1000;
    place.EventID = state::War;
    ASSERT_TRUE(proposal(Order::Front).carryOut().done);
    EXPECT_EQ(power.Food, 890000);
    EXPECT_EQ(place.ArmyCount, 6000);
    EXPECT_EQ(place.People, 95000);
    EXPECT_EQ(place.MinZhong, 450);

    place.EventID = state::Plague;
    EXPECT_NE(proposal(Order::Farming).refusal(), "") << "the sick don't clear land";
    ASSERT_TRUE(proposal(Order::Relief).carryOut().done);
    EXPECT_EQ(power.Food, 890000 - 19000);
    EXPECT_EQ(place.EventID, state::Relief);

    place.EventID = state::Flood, place.Area = 20000;
    ASSERT_TRUE(proposal(Order::Farming).carryOut().done);
    EXPECT_EQ(power.Food, 890000 - 19000 - 1000);
    EXPECT_GE(place.Area, 25000);
    EXPECT_EQ(place.EventID, state::Normal);
}

TEST_F(Purse, surplusFoodIsSoldWherePeopleBuy) {
    for (City* other : power.getCityList())
        if (other != &place) other->InfluenceID = InfluenceId("C2"), other->dealData();
    power.Food = int(power.getInfluenceFoodCapacity());
    EXPECT_EQ(power.surplusFood(), 0);
    power.Food += 50'000'000;
    const auto sale = SurplusFoodOrder::proposal(SurplusFoodOrder::Sale, power);
    EXPECT_EQ(sale.food, 25'000'000);
    EXPECT_EQ(sale.places, std::vector{place.CityID});
    place.LookID = look::Town, place.dealData();
    EXPECT_EQ(SurplusFoodOrder::proposal(SurplusFoodOrder::Sale, power).refusal(),
              "陛下，暂无售出的目标据点。");
}

} // namespace
