#include "PowerTest.h"
#include "model/influence/Granary.h"
#include "model/influence/Bonds.h"
#include "model/works/GreatWorks.h"
#include "model/world/Ledger.h"
#include <cmath>

TEST_F(PowerTest, TaxesComeOutOfThePeoplesCoins) {
    for (City* c : player.getCityList()) c->ExtraContent.money = 0;
    City& place = *player.getCityList(PlaceKind::AnyCity).front();
    ASSERT_GT(place.getCityPerTax(), 300);
    place.ExtraContent.money = 300;
    player.Money = 0, player.StyleID = RankId("S9");
    const double all = moneyOfAll();
    player.refreshMoney();
    EXPECT_EQ(game.world->objUseInfo["city_tax"][place.CityID.text()], 300);
    EXPECT_EQ(game.world->objUseMoney["tax"], 300);
    EXPECT_EQ(player.Money, 300) << "too little for the officials";
    EXPECT_LT(player.getOffical().back()->Honor, 100);
    EXPECT_NE(game.world->reports<TurnResult>().back().content.find("俸禄未能发放"), std::string::npos);
    EXPECT_EQ(moneyOfAll(), all);

    player.Money = 50000000;
    const double before = moneyOfAll();
    player.refreshMoney();
    EXPECT_NEAR(moneyOfAll(), before, 2) << "pay stays in the country";
    EXPECT_GT(game.world->objUseMoney["officalincome"], 0);
}

TEST_F(PowerTest, WhatAFullTreasuryCantHoldStaysWithThePeople) {
    player.Money = Influence::MAX_MONEY - 100, player.StyleID = RankId("S9");
    for (City* c : player.getCityList()) c->ExtraContent.money = 1'000'000;
    const double all = moneyOfAll();
    player.refreshMoney();
    EXPECT_NEAR(moneyOfAll(), all, 2);
    EXPECT_EQ(game.world->objUseMoney["tax"], 100);
}

TEST_F(PowerTest, HungryTroopsGoHome) {
    const double men = soldiersOfAll();
    game.world->nActionDays = 9;
    other.refreshUseFoodPerDay();
    other.Food = 5 * other.UseFoodPerDay;
    const int before = other.getArmyCount(), foretold = menWithoutFood(other);
    GlobalConstant::myActionStatus = true;
    for (; game.world->nActionDays >= 0; --game.world->nActionDays) other.useFood();
    game.world->nActionDays = 0;
    const auto& told = game.world->reports<TurnResult>();
    EXPECT_TRUE(!told.empty() && told.front().content.find("粮草不继") != std::string::npos);
    EXPECT_NEAR(before - other.getArmyCount(), foretold, 100) << "as many as can't be fed";
    EXPECT_GT(other.getArmyCount(), 0);
    other.Food = 0, other.useFood();
    GlobalConstant::myActionStatus = false;
    EXPECT_EQ(other.getArmyCount(), 0);
    EXPECT_TRUE(other.getArmyList().empty());
    EXPECT_EQ(soldiersOfAll(), men);
    third.Food = 0, third.UseFoodPerDay = 0;
    third.useFood();
    EXPECT_GT(third.getArmyCount(), 0);
}

TEST_F(PowerTest, HungerIsToldOnceInTenDays) {
    game.world->nActionDays = 0;
    GlobalConstant::myActionStatus = true;
    for (int day = 0; day < 2; ++day) {
        other.refreshUseFoodPerDay();
        other.Food = other.UseFoodPerDay * 0.95;
        other.useFood();
    }
    GlobalConstant::myActionStatus = false;
    EXPECT_EQ(game.world->reports<TurnResult>().size(), 1u);
}

TEST_F(PowerTest, ACorpsFeedsItsLord) {
    third.setCorps(player);
    third.Food = 9'000'000, player.Food = 0;
    game.world->nActionDays = 9;
    player.refreshUseFoodPerDay();
    const int men = player.getArmyCount();
    EXPECT_EQ(menWithoutFood(player), 0);
    player.useFood();
    EXPECT_EQ(player.getArmyCount(), men);
}

TEST_F(PowerTest, HarvestsFollowTheCalendar) {
    struct Case {
        int month;
        bool once, twice, thrice;
    };
    for (auto& c : {Case{0, true, true, true}, Case{4, false, false, true}, Case{6, false, true, false},
                    Case{9, false, false, true}}) {
        at(c.month, 0);
        for (City* place : player.getCityList())
            place->ExtraContent.earth = 1, place->ExtraContent.per_food = -1;
        player.Food = 0;
        player.refreshFood();
        double due = 0;
        for (City* place : player.getCityList()) {
            const int ripe = place->getCityRipe();
            const bool cut = ripe == 1 ? c.once : ripe == 2 ? c.twice : c.thrice;
            EXPECT_EQ(place->ExtraContent.per_food >= 0, cut) << ripe << " in month " << c.month;
            due += cut;
        }
        EXPECT_EQ(player.Food > 0, due > 0);
        EXPECT_EQ(game.world->objUseFood["tax"] > 0, true);
    }
}

TEST_F(PowerTest, GranaryHoldsWhatItsPlacesCanStore) {
    for (City* c : player.getCityList()) c->InfluenceID.clear(), c->dealData();
    EXPECT_EQ(player.getInfluenceFoodCapacity(), 0);
    City& place = city("C2");
    place.InfluenceID = player.InfluenceID, place.LeaderID.clear();
    place.LookID = LookId("L22"), place.LevelID = LevelId("L5"), place.Area = 10000, place.Name = "青山农庄";
    place.ChengFang = place.MinZhong = place.NongYe = place.NongGeng = 100;
    place.dealData();
    // 100 x 0.4 x 200, ten times 400, a farm, and the two gains of a great granary
    EXPECT_EQ(player.getInfluenceFoodCapacity(), 8000 + 4000 + 50000 + 80000 + 1000000);
    player.Food = 1142000, player.refreshLostFood();
    EXPECT_EQ(player.Food, 1142000);
    player.Food = 1142001, player.refreshLostFood();
    EXPECT_EQ(player.Food, 1142000);
    EXPECT_EQ(game.world->reports<Notice>().size(), 1u);
}

TEST_F(PowerTest, FoodGetsDearerWithEveryPurchase) {
    at(5, 0);
    player.Food = 0;
    const int price = player.getFoodPrice();
    EXPECT_GE(price, 1);
    player.Food = 900000000;
    const int plenty = player.getFoodPrice();
    EXPECT_GT(plenty, price);
    player.BuyFoodCount = 10;
    EXPECT_LE(player.getFoodPrice(), plenty) << "one coin buys less";
    EXPECT_GE(player.getFoodPrice(), plenty / 4);
}

TEST_F(PowerTest, ComputerPowersTradeFoodAtTheirPrice) {
    at(11, 2);
    other.UseFoodPerDay = 100, other.FoodPrice = 5, hero("H2").AmbitionID = AmbitionId("A1");
    other.Food = 100 * 215, other.Money = 0; // 215 days, and 210 are enough
    other.refreshInfluenceSellFoodBusiness();
    EXPECT_EQ(other.Food, 21000);
    EXPECT_EQ(other.Money, 100);
    other.Food = 4000, other.Money = 10000; // 50 days are wanted
    other.refreshInfluenceBuyFoodBusiness();
    EXPECT_EQ(other.Food, 5000);
    EXPECT_EQ(other.Money, 9800);
}

TEST_F(PowerTest, StateWorksGiveTheirGoodsFirst) {
    Specialities stocks = story().getCitySpecialityByName(player.InfluenceID, "木材");
    ASSERT_GE(stocks.size(), 2u);
    for (Speciality* goods : stocks) goods->Count = 100, goods->dealData();
    City& works = *getCity(stocks.back()->CityID);
    works.LookID = LookId("L14"), works.dealData();
    player.useSpecialityForArmy({{"木材", -130}, {"铁矿", 50}});
    EXPECT_EQ(stocks.back()->Count, 0);
    EXPECT_EQ(stocks.front()->Count, 70);
    player.useOfficalSpecialitybyName("木材", 50);
    EXPECT_EQ(stocks.front()->Count, 70);
}

TEST_F(PowerTest, UpkeepOfAWallStaysInItsPlaces) {
    City& pass = *player.getCityList().front();
    City draft = pass;
    draft.CityID = CityId("C2003"), draft.filed = {};
    City& served = *draft.addCity();
    served.ChengFang = 990, served.ExtraContent.money = 0, served.dealData();
    player.Events.add(PowerEventId("E18")), player.Money = 100000;
    const double money = moneyOfAll();
    player.useResourceByConstruction();
    EXPECT_EQ(served.ChengFang, 999);
    EXPECT_EQ(moneyOfAll(), money);
    EXPECT_GE(served.ExtraContent.money, 4500 + 300 + 4 * 600);
    EXPECT_EQ(game.world->reports<Notice>().back().type, 57);

    Speciality goods;
    goods.Name = "木材", goods.CityID = served.CityID, goods.Count = City::MAX_SPECIALITY - 10;
    goods.Buy = 100;
    Speciality& stock = *story().addSpeciality(goods);
    served.ChengFang = 998, player.Money = 1000000;
    const double foretold = upkeepOf(player), booked = bookedIn(Ledger::Money, "upkeep");
    player.useResourceByConstruction();
    const double paid = 1000000 - player.Money;
    EXPECT_EQ(stock.Count, City::MAX_SPECIALITY);
    EXPECT_GE(paid, (City::MAX_SPECIALITY - 10) / 5 * 100) << "for a fifth of the goods, room or not";
    EXPECT_NEAR(paid, foretold, 2100) << "skills grow by luck";
    EXPECT_EQ(bookedIn(Ledger::Money, "upkeep") - booked, paid);

    // Nobody hears of a season without work; a poor ruler gives his last, and the work is done.
    const auto pages = game.world->reports<Notice>().size();
    player.Money = 20000, player.useResourceByConstruction();
    EXPECT_EQ(game.world->reports<Notice>().size(), pages);
    EXPECT_EQ(player.Money, 20000);
    served.ChengFang = 100, served.ExtraContent.money = 0, player.useResourceByConstruction();
    EXPECT_EQ(served.ChengFang, City::MAX_PROPERTY);
    EXPECT_EQ(player.Money, 0);
    EXPECT_EQ(served.ExtraContent.money, 20000);
    served.ChengFang = 100, player.useResourceByConstruction();
    EXPECT_EQ(served.ChengFang, 100) << "nothing is left";

    player.checkGuanZhongGreatWall();
    EXPECT_TRUE(player.isEvent(PowerEventId("E18")));
    served.InfluenceID = other.InfluenceID, served.dealData();
    other.setCorps(player);
    player.checkGuanZhongGreatWall();
    EXPECT_TRUE(player.isEvent(PowerEventId("E18"))) << "a corps guards it too";
    part(player, other);
    player.checkGuanZhongGreatWall();
    EXPECT_FALSE(player.isEvent(PowerEventId("E18")));
    EXPECT_EQ(served.BuildingID, "B200");
    EXPECT_EQ(game.world->reports<Notice>().back().content, "关中长城已被摧毁。");
}
