#include "PlaceTest.h"
#include "data/rules/Rules.h"
#include "model/action/Action.h"
#include "model/army/Army.h"
#include "model/hero/Hero.h"
#include "model/goods/Speciality.h"
#include "model/influence/Influence.h"

TEST_F(PlaceTest, ComputerCitiesFindAGovernorAndHisTaxes) {
    Influence& power = *city.getInfluence();
    power.Leader()->AmbitionID = AmbitionId("A3");
    Heroes officers = story().getOfficalListWithoutLeader(power.InfluenceID);
    std::erase_if(officers,
                  [](Hero* h) { return story().isInArmy(h->HeroID) || story().isGovernor(h->HeroID); });
    ASSERT_GE(officers.size(), 3u);
    officers.resize(3);
    for (std::size_t i = 0; i < 3; ++i) {
        officers[i]->Control = 50 + 10 * int(i), officers[i]->Friendly = i == 0 ? 500 : 0,
        officers[i]->Position = city.CityID;
        officers[i]->dealData();
    }
    city.refreshCityLeader();
    EXPECT_EQ(city.LeaderID, officers[2]->HeroID);
    EXPECT_EQ(city.Tax, 25);
    EXPECT_EQ(city.DevelopmentID, "D5");
    EXPECT_FALSE(officers[2]->getHeroRelation2ExtraContent(officers[0]->HeroID).empty())
        << "they can't stand each other";

    officers[2]->InfluenceID = InfluenceId("C5"), officers[2]->dealData();
    city.refreshCityLeader();
    EXPECT_TRUE(city.LeaderID.empty()) << "he serves somebody else now";

    // A place without officers gets one from where most are.
    City& lonely = plain("C4", "C3");
    for (Hero* h : lonely.getCityOffical()) h->Position = city.CityID, h->dealData();
    lonely.refreshCityLeader();
    EXPECT_FALSE(lonely.LeaderID.empty());
    EXPECT_EQ(lonely.Leader()->Position, lonely.CityID);

    struct Case {
        int garrison, walls;
        const char* plan;
    };
    for (auto& c : {Case{9999, 900, "D4"}, Case{10000, 499, "D3"}, Case{10000, 500, "D5"}}) {
        city.ArmyCount = c.garrison, city.ChengFang = c.walls;
        city.refreshCityDevelopment();
        EXPECT_EQ(city.DevelopmentID, c.plan);
    }
}

TEST_F(PlaceTest, FullStoresFeedThePowerOrFillTheMarket) {
    City& works = plain("C4", "C1");
    works.LookID = LookId("L24"), works.dealData();
    Influence& power = *works.getInfluence();
    power.FoodPrice = 8;
    for (Speciality* goods : works.getCitySpeciality()) story().deleteSpeciality(goods->SpecialityID);
    Speciality draft;
    draft.CityID = works.CityID, draft.Count = 9999, draft.Buy = 30, draft.Sell = 12;
    draft.Name = "稻米";
    Speciality& rice = *story().addSpeciality(draft);
    draft.Name = "青砖";
    Speciality& bricks = *story().addSpeciality(draft);
    rice.Capacity = bricks.Capacity = int(works.getCityProduceValue() / 12);
    const int made = int(works.getCityProduceValue() / rice.Capacity), food = power.Food;
    works.refreshSpeciality();
    EXPECT_EQ(power.Food - food, made * 30 / 8);
    EXPECT_EQ(rice.Count, 9999);
    EXPECT_EQ(works.Store.find("青砖")->count, made);
    EXPECT_EQ(works.Store.find("青砖")->sell, 12);
    EXPECT_EQ(game.world->objUseFood["resourcefull"], made * 30 / 8);
}

TEST_F(PlaceTest, ThePeopleBuyWithTheirOwnCoins) {
    City& own = plain("C4", "C1");
    own.ExtraContent.money = 100000;
    own.Store.goods = {{"青砖", 20, 10}, {"茶叶", 1000000, 10}};
    const double money = own.getInfluence()->Money;
    const double value = own.getCityStoreValue();
    own.refreshStore();
    const double spent = 100000 - own.ExtraContent.money;
    EXPECT_GT(spent, 0);
    EXPECT_EQ(own.getInfluence()->Money - money, spent);
    EXPECT_LT(own.getCityStoreValue(), value);
    EXPECT_FALSE(own.isHaveSpeciality2Store("青砖")) << "sold out";
    own.ExtraContent.money = 1;
    own.refreshStore();
    EXPECT_EQ(own.ExtraContent.money, 1) << "nobody buys on credit";
}

TEST_F(PlaceTest, CaravansLoadWhatTheOtherEndNeedsAndPayForIt) {
    City &home = plain("C4", "C1"), &far = plain("C5", "C1");
    far.nX = home.nX, far.nY = home.nY;
    for (Speciality* goods : home.getCitySpeciality()) story().deleteSpeciality(goods->SpecialityID);
    Speciality draft;
    draft.CityID = home.CityID, draft.Name = "玉雕", draft.Buy = 30, draft.Count = 1000;
    Speciality& jade = *story().addSpeciality(draft);
    Influence& power = *home.getInfluence();
    power.Money = 1000000;
    home.ArmyCount = 5000;
    Army team = home.makeArmyToBusiness();
    Hero& leader = *story().getOfficalListWithoutLeader(power.InfluenceID).front();
    team.LeaderID = leader.HeroID, team.ArmyCount[0] = 300;
    Army& caravan = *story().addArmy(team);
    const int men = home.ArmyCount + caravan.getArmyCount();
    home.setBusinessTeam(far, leader, caravan);
    ASSERT_EQ(caravan.TargetCity, far.CityID);
    EXPECT_TRUE(caravan.isOutside());
    auto cargo = City::cargo(caravan);
    ASSERT_EQ(cargo.size(), 1u);
    EXPECT_EQ(cargo[0].goods, jade.SpecialityID);
    EXPECT_EQ(cargo[0].count + jade.Count, 1000);
    EXPECT_EQ(home.ArmyCount + caravan.getArmyCount(), men);
    EXPECT_EQ(home.ExtraContent.money, 1000000 - power.Money) << "what the power pays, the people get";

    far.addBusinessStore(caravan);
    EXPECT_EQ(far.Store.find("玉雕")->count, cargo[0].count);

    jade.Count = 600; // worth less than 20,000: not worth the way
    Army second = team;
    second.LeaderID = story().getOfficalListWithoutLeader(power.InfluenceID).back()->HeroID;
    Army& poor = *story().addArmy(second);
    home.setBusinessTeam(far, leader, poor);
    EXPECT_TRUE(poor.Business.empty());
    EXPECT_EQ(jade.Count, 600);
}

TEST_F(PlaceTest, InterestMovesCoinsOrGrowsTheDebt) {
    City& own = plain("C4", "C1");
    Influence& power = *own.getInfluence();
    struct Case {
        double owed, lent, coins;
        int treasury;
        double owedAfter, lentAfter, paid; ///< paid: what the place gains
    };
    for (auto& c : {Case{100000, 0, 0, 1000, 100000, 0, 120}, Case{100, 0, 0, 0, 101, 0, 0},
                    Case{10000, 0, 0, 11, 10010, 0, 0}, Case{0, 10000, 15, 0, 0, 10000, -15},
                    Case{0, 10000, 14, 0, 0, 10010, 0}}) {
        auto& extra = own.ExtraContent;
        extra.debit_coin = c.owed, extra.credit_coin = c.lent, extra.money = c.coins,
        power.Money = c.treasury;
        own.refreshCityDebitAndCredit();
        EXPECT_EQ(extra.debit_coin, c.owedAfter);
        EXPECT_EQ(extra.credit_coin, c.lentAfter);
        EXPECT_EQ(extra.money, c.coins + c.paid);
        EXPECT_EQ(power.Money, c.treasury - c.paid);
    }
}

TEST_F(PlaceTest, AYearIsWrittenDownWithWhatWasSpent) {
    city.DefaultSpecialArmyIcon = "13";
    city.saveCityTitle(3), city.saveCityTitle(10);
    city.setCityData2UseMoney(500), city.setCityData2UseMoney(300);
    city.setCityData();
    const CityYear& year = *story().getCityData(city.CityID).of(story().nGameYear);
    EXPECT_EQ(year.build_money, 800);
    EXPECT_EQ(year.title, "财富之城,航海之城");
    EXPECT_EQ(year.influence_id, city.InfluenceID);
    EXPECT_EQ(year.shengyu, 200);
    city.saveCityTitle(0);
    EXPECT_TRUE(city.DefaultSpecialArmyIcon.empty());
}
