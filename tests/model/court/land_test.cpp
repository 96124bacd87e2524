#include "CourtTest.h"
#include "core/Numbers.h"
#include "data/rules/Rules.h"
#include "model/court/FieldSale.h"
#include "model/court/FieldSeizure.h"
#include "model/court/LandContracts.h"
#include "model/court/LandSystem.h"
#include "model/court/Lease.h"
#include "model/court/Levy.h"
#include "model/court/Tillage.h"
#include <cmath>

/// A power of one governed place beside its seat, in which there is land to deal with.
struct StateLand : CourtMeeting {
    City& place = *getCity(CityId("C3"));
    Hero &governor = man(place, true), &official = man(seat);
    StateLand() {
        power.Money = power.Food = 5000000, power.FoodPrice = 10, power.Famous = 100;
        power.Events.clear(), power.Events.add(farmland::TaxByLand);
        for (City* city : power.getCityList())
            if (city != &place && city != &seat) city->InfluenceID = InfluenceId("C2"), city->dealData();
        for (City* city : {&place, &seat}) {
            city->Area = 100000, city->NormalSoldier = 0, city->ExtraContent.earth = 1;
            city->ExtraContent.money = 1000000, city->ExtraContent.private_fields = 0;
            city->ExtraContent.household_farm = 1000, city->ExtraContent.household = 10000;
        }
        EXPECT_TRUE(Meeting::begin(seat.CityID, {governor.HeroID, official.HeroID}).done);
    }
    double coins() { return power.Money + place.ExtraContent.money + seat.ExtraContent.money; }
    double land() {
        double all = 0;
        for (City* city : {&place, &seat})
            all += city->ExtraContent.private_fields + city->ExtraContent.hire_fields +
                   city->ExtraContent.employ_fields + city->getOfficalField();
        return all;
    }
};

/// How a place takes it follows from what is at stake there and from the hold of the state.
TEST_F(StateLand, placesAnswerASeizureByTheHoldOfTheState) {
    struct Case {
        double ratio;
        bool hasMen;
        FieldSeizure::Answer answer;
        double keptLand, people;
        bool riots;
    };
    for (const Case& c : std::initializer_list<Case>{{4.1, true, FieldSeizure::Rebels, 1, 1, false},
                                                     {4.1, false, FieldSeizure::Flees, 1, 0.9, true},
                                                     {3.9, true, FieldSeizure::Fights, 0.5, 0.9, true},
                                                     {1.9, true, FieldSeizure::Protests, 0.5, 1, true},
                                                     {0.9, true, FieldSeizure::Refuses, 1, 1, false},
                                                     {0.5, true, FieldSeizure::Obeys, 0, 1, false},
                                                     {0.09, true, FieldSeizure::Rejoices, 0, 1.1, false}}) {
        place.InfluenceID = power.InfluenceID, place.EventID = state::Calm, place.People = 800000;
        place.ArmyCount = place.MinZhong = 1, place.ExtraContent.household_farm = 100000;
        place.Area = 1; // all land there is given up
        place.dealData();
        governor.IdentityID = identity::Official, governor.setInfluence(power.InfluenceID);
        governor.Position = c.hasMen ? place.CityID : seat.CityID, governor.dealData();
        if (c.hasMen) place.setLeader(governor.HeroID);
        else place.removeLeader();
        official.isAction = 0;

        FieldSeizure order{official.HeroID, 3};
        const double unit = place.getCityRipe() / 3.0; // at a factor of 2
        place.ExtraContent.private_fields = 1000000;
        const double hold =
            1 + place.MinZhong * 3 + 1000000 + (c.hasMen ? 500 + 100 * governor.getHeroTotal() : 0);
        const double owned = place.ExtraContent.private_fields = std::floor(c.ratio * hold / unit);
        const auto verdict = order.verdictOf(place);
        ASSERT_EQ(verdict.answer, c.answer) << c.ratio;
        power.Money = 999999999, seat.ExtraContent.money = place.ExtraContent.money = 0;
        if (verdict.compensation > power.Money) order.level = 4; // whose prices no treasury could pay
        if (order.level == 4) place.ExtraContent.private_fields = std::floor(owned / 3);
        const double start = place.ExtraContent.private_fields, before = coins();
        ASSERT_EQ(order.carryOut().words, "臣，必完成任务。") << c.ratio;
        EXPECT_EQ(coins(), before) << c.ratio;
        EXPECT_NEAR(place.ExtraContent.private_fields, start * c.keptLand, 1) << c.ratio;
        if (!c.riots) {
            EXPECT_NEAR(place.People, 800000 * c.people, 1) << c.ratio;
        }
        EXPECT_EQ(place.EventID == state::Riot, c.riots) << c.ratio;
        EXPECT_EQ(place.isOfPlayer(), c.answer != FieldSeizure::Rebels);
        EXPECT_EQ(order.notice.empty(), c.answer != FieldSeizure::Rebels);
        EXPECT_TRUE(official.isAction);
        if (c.answer != FieldSeizure::Rejoices) continue;
        official.isAction = 0, seat.ExtraContent.private_fields = 1000; // there is land elsewhere
        ASSERT_EQ(order.carryOut().words, "臣，必完成任务。");
        EXPECT_NEAR(place.People, 800000 * c.people, 1) << "who has no land left to give draws nobody";
        official.isAction = 0, place.ExtraContent.private_fields = 1, place.Area = 500000;
        ASSERT_EQ(order.carryOut().words, "臣，必完成任务。");
        EXPECT_NEAR(place.People, 800000 * c.people, 2) << "nor does a single field";
    }
}

TEST_F(StateLand, peopleBuyWhatTheyCanPay) {
    place.ExtraContent.private_fields = 99940; // 60 mu are the state's
    FieldSale sale{official.HeroID, seat.CityID, 1000, 1};
    ASSERT_GE(sale.most(), 1000);
    const double price = seat.getFieldPrice(), before = coins(), all = land();
    EXPECT_EQ(sale.estimate(), std::ceil(price * 1000) + std::ceil(place.getFieldPrice() * 60));
    place.ExtraContent.money = 0;
    const double paid = std::floor(price * 1000), purse = power.Money;
    EXPECT_EQ(sale.income(), paid);
    EXPECT_EQ(sale.carryOut().words,
              "陛下，已出售官田1000亩，共收入金钱" + std::to_string(int(paid)) + "两。");
    EXPECT_EQ(power.Money, purse + paid);
    EXPECT_EQ(coins(), before - 1000000);
    EXPECT_EQ(land(), all);
    EXPECT_EQ(seat.ExtraContent.private_fields, 1000);
    EXPECT_EQ(place.ExtraContent.private_fields, 99940) << "who can't pay buys nothing";
    EXPECT_EQ(sale.refusal(), "请选择执行人物。") << "he has acted";
    official.isAction = 0, power.FoodPrice = 5;
    EXPECT_NE(sale.refusal().find("粮价"), std::string::npos);
}

TEST_F(StateLand, aLeasePaysTwelveTimesAYearAndEnds) {
    LeaseOrder order{.share = 0, .rent = 0, .term = 4};
    place.MinZhong = place.ZhiAn = 400, place.People = 100000;
    EXPECT_EQ(order.offered(), 20000);
    EXPECT_EQ(order.let(), 20000);
    const int usual = power.usualFoodPrice();
    power.FoodPrice = 5 * usual; // a bad week says nothing about the day of payment
    const double first = order.income(), before = coins(), all = land();
    power.FoodPrice = usual;
    ASSERT_EQ(order.carryOut().words, "陛下，已实际出租官田20000亩。");
    EXPECT_EQ(place.MinZhong, 50);
    EXPECT_EQ(place.People, 93000);
    EXPECT_NE(order.refusal(), "") << "one at a time";
    const int purse = power.Money;
    pass(29);
    EXPECT_EQ(power.Money, purse);
    pass(1);
    EXPECT_EQ(power.Money, purse + first) << "as the form said";
    seat.ExtraContent.money = 0; // whoever can't pay owes nothing later
    const double rest = coins();
    int payments = 1;
    for (int month = 0, last = power.Money; month < 11; ++month, last = power.Money) {
        pass(30);
        payments += power.Money > last;
    }
    EXPECT_EQ(payments, 12);
    EXPECT_EQ(coins(), rest);
    EXPECT_LT(rest, before);
    EXPECT_EQ(land(), all);
    EXPECT_EQ(place.ExtraContent.hire_fields, 0) << "the land is the state's again";
    EXPECT_TRUE(running<Lease>().empty());
}

TEST_F(StateLand, hiredHandsArePaidAndBringTheHarvest) {
    place.ExtraContent.boom = 400, place.GongYe = 300, place.ShangYe = 200;
    place.ExtraContent.household_farm = 1000, place.ExtraContent.household = 18000;
    place.NongGeng = 300, place.XuMu = 100, place.NongYe = 400, place.XueShu = 100;
    official.Intelligence = 80, official.Knowledge = 60, official.GongXin = 1;
    place.Area = 5000;
    TillageOrder order{official.HeroID, place.CityID, 0, 0, 1000};
    EXPECT_EQ(order.price(), 6);
    EXPECT_EQ(order.most(), 4296);
    EXPECT_EQ(order.harvest(),
              cut(1.3 * 630 * 0.001 * (1 + place.getCityRipe() * 0.15) * place.getLevelValue2Food() * 1000));
    order.wage = 4;
    EXPECT_EQ(order.most(), 1833);
    order.term = 4;
    const int harvest = order.harvest(), wages = 1000 * cut(std::floor(order.price()));
    ASSERT_TRUE(order.carryOut().done);
    EXPECT_EQ(place.ExtraContent.employ_fields, 1000);
    EXPECT_TRUE(TillageOrder::places() == std::vector{&seat});

    const double before = coins(), all = land();
    const int purse = power.Money, granary = power.Food;
    pass(10); // the first ten days of January
    EXPECT_EQ(power.Money, purse - wages);
    EXPECT_EQ(power.Food, granary);
    story().updateRound(1);
    pass(10); // the second
    EXPECT_EQ(power.Food, granary + harvest);
    EXPECT_EQ(coins(), before);
    power.Money = wages / 2;
    story().updateRound(36 - 1);
    pass(10), story().updateRound(1), pass(10);
    EXPECT_EQ(power.Food, granary + 2 * harvest) << "paid or not";
    power.Money = purse;

    auto contracts = LandContract::running();
    ASSERT_EQ(contracts.size(), 1u);
    EXPECT_EQ(contracts[0].money, -3 * wages) << "a month's";
    EXPECT_TRUE(contracts[0].carryOut().done);
    EXPECT_EQ(place.ExtraContent.employ_fields, 0);
    EXPECT_EQ(land(), all);
    EXPECT_TRUE(LandContract::running().empty());

    official.isAction = 0;
    ASSERT_TRUE(order.carryOut().done);
    place.InfluenceID = InfluenceId("C2"), place.dealData();
    pass(10);
    EXPECT_EQ(place.ExtraContent.employ_fields, 0) << "lost with the place";
    EXPECT_TRUE(running<Tillage>().empty());
}

TEST_F(StateLand, aLeaseIsEndedForGrain) {
    ASSERT_TRUE(LeaseOrder{}.carryOut().done);
    LandContract lease = LandContract::running().at(0);
    EXPECT_GT(lease.compensation, 0);
    power.Food = int(lease.compensation) - 1;
    EXPECT_FALSE(lease.carryOut().done);
    power.Food += 1;
    EXPECT_TRUE(lease.carryOut().done);
    EXPECT_EQ(power.Food, 0);
    EXPECT_EQ(seat.ExtraContent.hire_fields, 0);
}

TEST_F(StateLand, soldiersTakeLandAsLongAsTheyAreStronger) {
    auto told = [this] { return game.world->reports<TurnResult>().back().content; };
    place.MinZhong = place.ZhiAn = place.NongYe = 999, place.ExtraContent.household_big = 10;
    place.ExtraContent.private_fields = 5000;
    const double before = coins(), all = land();
    const int garrison = place.ArmyCount;
    file(Levy{place.CityID, official.HeroID, 0, 60000, 0, 1000, 1000, 2}, 90);
    pass(10);
    EXPECT_EQ(place.ExtraContent.private_fields, 4800);
    place.MinZhong = place.ZhiAn = place.NongYe = 999;
    for (int i = 0; i < 4; ++i) pass(10), place.MinZhong = place.ZhiAn = place.NongYe = 999;
    EXPECT_EQ(place.ExtraContent.private_fields, 4000);
    EXPECT_GT(place.ArmyCount, garrison + 50000) << "they come back";
    EXPECT_TRUE(running<Levy>().empty());
    EXPECT_EQ(coins(), before);
    EXPECT_EQ(land(), all);
    place.MinZhong = 1;
    file(Levy{place.CityID, official.HeroID, 0, 10000, 0, 1000, 1000, 2}, 90);
    pass(10);
    EXPECT_TRUE(running<Levy>().empty());
    EXPECT_NE(told().find("官兵不敌"), std::string::npos) << "a levy that fails says so";
    EXPECT_EQ(place.ExtraContent.private_fields, 4000);
}

/// In one January the power takes its land back and changes its system.
TEST_F(StateLand, theNextHarvestIsWhatTheFormSaid) {
    for (City* city : {&place, &seat}) city->ExtraContent.private_fields = 10000, city->ArmyCount = 1000;
    LandSystemOrder change = LandSystemOrder::proposal();
    EXPECT_EQ(change.system, farmland::TaxByLand);
    for (PowerEventId system : {farmland::WellField, farmland::EqualField, farmland::Household}) {
        change.system = system, official.isAction = 0;
        power.Money = 900000000;
        EXPECT_NE(change.refusal().find("私田"), std::string::npos);
        const double foretold = power.harvestUnder(system, true);
        EXPECT_GT(foretold, 0);
        FieldSeizure seizure{official.HeroID, 3};
        for (auto& verdict : seizure.verdicts()) ASSERT_EQ(verdict.answer, FieldSeizure::Obeys);
        ASSERT_TRUE(seizure.carryOut().done);
        EXPECT_EQ(power.harvestUnder(power.getFarmlandSystem(), false),
                  power.harvestUnder(power.getFarmlandSystem(), true));
        power.FoodPrice = 8;
        EXPECT_NE(change.refusal().find("粮价"), std::string::npos);
        power.FoodPrice = 9;
        ASSERT_TRUE(change.carryOut().done);
        EXPECT_EQ(power.getFarmlandSystem(), system);
        power.Food = 0;
        power.refreshFood();
        EXPECT_EQ(power.Food, foretold);
        for (City* city : {&place, &seat})
            city->ExtraContent.private_fields = 10000, city->ExtraContent.earth = 1;
    }
    story().updateRound(1);
    EXPECT_NE(change.refusal().find("一月"), std::string::npos);
}
