#include "CourtTest.h"
#include "core/Numbers.h"
#include "model/court/Favour.h"
#include "model/court/Overseers.h"
#include "model/court/Resettlement.h"
#include "model/court/Subsidies.h"
#include "model/goods/Speciality.h"
#include "model/influence/Influence.h"

struct Commissions : HeldCourt {
    City& work = *getCity(CityId("C4"));
    City& other = *getCity(CityId("C5"));
    Commissions() {
        for (City* city : {&work, &other}) {
            city->InfluenceID = power.InfluenceID, city->LookID = look::IronWorks, city->AreaID = work.AreaID;
            city->People = 10000;
            city->dealData();
        }
        official.ExtraContent.properties.clear();
    }
    Errand errand(double corrupted = 0, int total = 300) {
        return {power.InfluenceID, official.HeroID, corrupted, total};
    }
};

/// Whoever leaves, and whatever falls, the order ends that day and says what is lost.
TEST_F(Commissions, endWithTheirOfficialOrTheirPlace) {
    struct Case {
        const char* lost;
        std::function<ActionId(Errand)> file;
    };
    for (const Case& c : {Case{"税款尽失",
                               [&](Errand e) {
                                   return ::file(Collection{e, work.CityID, 30}, 30);
                               }},
                          Case{"官营监督中止",
                               [&](Errand e) {
                                   return ::file(Overseer{e, work.AreaID, 30}, 30);
                               }},
                          Case{"2000人流散",
                               [&](Errand e) {
                                   return ::file(Resettlement{e, other.CityID, work.CityID, 2000}, 30);
                               }},
                          Case{"官库拨款中止", [&](Errand e) {
                                   return ::file(Subsidy{e, work.CityID, 100}, 30);
                               }}})
        for (bool placeFalls : {true, false}) {
            SCOPED_TRACE(std::string(c.lost) + (placeFalls ? ", the place falls" : ", the official dies"));
            Hero& sent = man(work, true);
            game.world->reports<TurnResult>().clear();
            const ActionId id = c.file(Errand::of(sent));
            pass(1);
            EXPECT_TRUE(getAction(id)) << "all is well";
            const double money = power.Money, people = work.People;
            for (City* city : {&work, &other})
                if (placeFalls) city->InfluenceID = InfluenceId("C2"), city->dealData();
            if (!placeFalls) sent.setDeath();
            pass(1);
            EXPECT_FALSE(getAction(id));
            EXPECT_TRUE(says(c.lost)) << testing::PrintToString(told());
            EXPECT_TRUE(says(placeFalls ? "我方" : "已故"));
            EXPECT_EQ(power.Money, money);
            EXPECT_EQ(work.People, people);
            for (City* city : {&work, &other}) city->InfluenceID = power.InfluenceID, city->dealData();
        }
}

TEST_F(Commissions, aSubsidyImprovesWhatAnHonestGovernorLooksAfter) {
    place.People = 50000;
    Subsidy subsidy{errand(4), place.CityID, 10000};
    EXPECT_EQ(subsidy.gain(350), 30);
    subsidy.corrupted = 0;
    EXPECT_EQ(subsidy.gain(350), 60) << "as the least corrupt";

    EXPECT_GT(subsidy.hopes(30), 0);
    for (auto value : {&City::ChengFang, &City::MinZhong, &City::NongYe, &City::GongYe, &City::ShangYe,
                       &City::ZhiAn, &City::MinSheng})
        place.*value = City::MAX_PROPERTY;
    EXPECT_EQ(subsidy.hopes(30), 0) << "nothing is left to improve";

    place.People = 123456;
    SubsidyOrder order{place.CityID, 6172, 0};
    EXPECT_EQ(order.refusal(), order.vain());
    place.NongYe = 100;
    EXPECT_NE(order.refusal(), "") << "three payments hardly ever fall to the only value that needs them";
    order.term = 1;
    EXPECT_EQ(order.refusal(), "") << "nine do";
    order.term = 0;
    place.GongYe = place.ShangYe = 100;
    EXPECT_EQ(order.refusal(), "");
    order.money = 6173;
    EXPECT_NE(order.refusal(), "");
    order.money = 6172;
    power.Money = 0;
    ASSERT_TRUE(order.carryOut().done) << "it is paid later";
    EXPECT_TRUE(governor.isAction);
    EXPECT_EQ(order.refusal(), SubsidyOrder().refusal()) << "one at a time";
    power.Money = 2 * 6172 + 6172;
    const double before = store(place);
    pass(29);
    EXPECT_EQ(power.Money, 6172);
    EXPECT_EQ(store(place), before + 2 * 6172);
    pass(1);
    EXPECT_TRUE(says("库金不足")) << "strictly more than the sum must lie there";
    EXPECT_TRUE(running<Subsidy>().empty());
}

TEST_F(Commissions, whatTheStateGrantsItPaysAlsoWhenACorpsHasThePlace) {
    Influence& corps = *getInfluence(InfluenceId("C2"));
    ::file(Subsidy{Errand::of(man(work, true)), work.CityID, 100}, 11);
    ::file(FavourAtHome{{power.InfluenceID, work.CityID}}, 61);
    corps.setCorps(power), corps.Money = 70;
    work.People = 1000, work.InfluenceID = corps.InfluenceID, work.dealData();
    const double ours = power.Money, there = store(work);
    pass(1);
    EXPECT_EQ(corps.Money, 70);
    EXPECT_EQ(power.Money, ours - 100 - 100);
    EXPECT_EQ(store(work), there + 100 + 100);
}

TEST_F(Commissions, aLevyTakesAShareOfTheCaravans) {
    work.LookID = look::Port, work.GongYi = 300, work.GongYe = 250, work.YiShu = 100, work.ShangYe = 400;
    other.GongYi = 200, other.GongYe = 150, other.YiShu = 50, other.ShangYe = 100;
    work.NearCity = IdList<CityKind>("C5,C4,C9");
    getCity(CityId("C9"))->InfluenceID = InfluenceId("C2");
    work.dealData();
    story().nGameMonth = story().nGameRound = 0;
    LevyOrder order = LevyOrder::proposal();
    order.place = work.CityID;
    EXPECT_EQ(order.price(), 29410);
    EXPECT_EQ(order.levy().days, 360);
    EXPECT_FALSE(LevyOrder::proposal().place);
    EXPECT_EQ(order.refusal(), "眼下往来的商队太少，征不到税款。");
    Hero& honest = *getHero(order.official);
    honest.GongXin = 1, honest.Friendly = ruler.Friendly, honest.ExtraContent.properties.clear();
    Army draft = work.makeArmyToBusiness();
    draft.LeaderID = governor.HeroID;
    Army& caravan = *story().addArmy(draft);
    caravan.addBusinessFund(8000000), caravan.dealData();
    power.Money = 29409;
    EXPECT_EQ(order.refusal(), "金钱不足。");
    power.Money = 29410;
    const double before = store(work);
    ASSERT_TRUE(order.carryOut().done);
    caravan.removeArmy();
    EXPECT_EQ(power.Money, 0);
    EXPECT_EQ(store(work), before + 29410);
    EXPECT_NE(order.refusal(), "") << "one at a time";
    pass(360);
    EXPECT_EQ(power.Money, 0) << "nobody trades there";
    EXPECT_TRUE(says("关港税赋期满，往来商队没有盈利"));
}

TEST_F(Commissions, overseersRaiseWhatStateWorksMakeUnlessTheySteal) {
    const double tax = work.getCityPerTax();
    ASSERT_GT(tax, 20);
    Speciality& good = *work.getCitySpeciality().front();
    good.Capacity = 1;
    const int made = good.getSpecialityAdd();
    const ActionId honest = file(Overseer{errand(0, 1000), work.AreaID, 30}, 30);
    EXPECT_NEAR(work.getCityPerTax(), tax + work.tradeDuty() * 0.1, 1);
    EXPECT_EQ(good.getSpecialityAdd(), made) << "there is room for it";
    good.Count = City::MAX_SPECIALITY, work.Store.goods.clear();
    EXPECT_NEAR(good.getSpecialityAdd(), made * 1.1, 1);
    work.refreshSpeciality();
    ASSERT_EQ(work.Store.goods.size(), 1u);
    EXPECT_NEAR(work.Store.goods[0].count, made * 1.1, 1) << "as shown";
    good.Count = 0;
    getAction(honest)->deleteAction();
    file(Overseer{errand(30, 1000), work.AreaID, 30}, 30);
    EXPECT_EQ(work.getCityPerTax(), 0);
    pass(30);
    EXPECT_EQ(work.getCityPerTax(), tax);
    EXPECT_EQ(official.getCity2ExtraContent().size(), 1u) << "he has kept something";

    OverseerOrder order = OverseerOrder::proposal();
    EXPECT_FALSE(order.area) << "it costs more than it brings";
    for (City* place : {&work, &other})
        for (Speciality* goods : place->getCitySpeciality()) goods->Buy = 10000, goods->Capacity = 1;
    order = OverseerOrder::proposal();
    EXPECT_EQ(order.area, work.AreaID);
    EXPECT_GT(order.worth(), order.price());
    EXPECT_EQ(order.works().size(), 2u);
    const double before = store(seat);
    const int price = order.price();
    ASSERT_TRUE(order.carryOut().done);
    EXPECT_EQ(store(seat), before + price) << "paid where the court sits";
}

TEST_F(Commissions, peopleMoveFromOneStateWorkToAnother) {
    struct Case {
        int distance, people, days, money, food;
    };
    power.StyleID = rank::Emperor;
    for (const Case& c :
         {Case{3000, 1000, 9, 6000, 90}, {4501, 1000, 10, 9002, 100}, {10000, 2500, 20, 50000, 500}}) {
        work.nX = 0, other.nX = c.distance, work.nY = other.nY = 0;
        const ResettlementOrder order{work.CityID, other.CityID, official.HeroID, c.people};
        EXPECT_EQ(order.days(), c.days);
        EXPECT_EQ(order.money(), c.money);
        EXPECT_EQ(order.food(), c.food);
    }
    work.nX = seat.nX, work.nY = seat.nY, other.nX = seat.nX, other.nY = seat.nY + 500;
    ResettlementOrder order{work.CityID, other.CityID, official.HeroID, 3001};
    EXPECT_NE(order.refusal(), "") << "three tenths";
    order.people = 3000;
    const int money = power.Money, food = power.Food;
    const double before = store(work);
    ASSERT_EQ(order.carryOut().words, "臣，必完成任务。");
    EXPECT_EQ(work.People, 7000);
    EXPECT_EQ(power.Money, money - 3000);
    EXPECT_EQ(store(work), before + 3000);
    EXPECT_EQ(power.Food, food - 270);
    pass(9);
    EXPECT_EQ(other.People, 10000 + order.resettlement().arriving());
    EXPECT_EQ((Resettlement{errand(20, 300), {}, {}, 10000}).arriving(), 9846);
}
