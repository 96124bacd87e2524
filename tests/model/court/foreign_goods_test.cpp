#include "CourtTest.h"
#include "model/city/City.h"
#include "model/court/Focus.h"
#include "model/court/ForeignGoods.h"
#include "model/goods/Speciality.h"
#include "model/influence/Bonds.h"
#include "model/influence/Influence.h"

/// A market abroad sells what the power makes as well.
struct ForeignMarket : HeldCourt {
    City& abroad = *getCity(CityId("C9"));
    Speciality *ours = stock(seat, 100), *theirs = stock(abroad, 3000);
    ForeignMarket() {
        abroad.InfluenceID = InfluenceId("C2"), abroad.GongYe = seat.GongYe = 999;
        abroad.dealData(), seat.dealData();
    }
    static void add(CityId place, int count) {
        Speciality goods;
        goods.Name = "漆器", goods.CityID = place, goods.Count = count;
        goods.Buy = 10, goods.Sell = 20, goods.Capacity = 20, goods.Upgrade = 1;
        story().addSpeciality(goods);
    }
    static Speciality* stock(City& place, int count) {
        add(place.CityID, count);
        return story().getCitySpecialityByName(place.InfluenceID, "漆器").back();
    }
};

TEST_F(ForeignMarket, sellsWhatFindsRoomAndCanBePaid) {
    struct Case {
        const char* name;
        int money, stock, room, bought;
    };
    for (const Case& c :
         {Case{"all", 1000000, 3000, 9000, 500}, Case{"little money", 200, 3000, 9000, 10},
          Case{"full stores", 1000000, 3000, 30, 30}, Case{"sold out", 1000000, 0, 9000, 0}}) {
        SCOPED_TRACE(c.name);
        theirs->Count = c.stock, ours->Count = City::MAX_SPECIALITY - c.room;
        official.isAction = 0;
        const int had = ours->Count;
        power.Money = c.money;
        const double paidBefore = store(abroad);
        ::file(Acquisition{{Errand::of(official), theirs->SpecialityID}, 500, 20}, 9);
        pass(9);
        EXPECT_EQ(ours->Count - had, c.bought);
        EXPECT_EQ(c.stock - theirs->Count, c.bought);
        EXPECT_EQ(c.money - power.Money, c.bought * 20);
        EXPECT_EQ(store(abroad) - paidBefore, c.bought * 20);
    }
}

TEST_F(ForeignMarket, isPlunderedByWhoIsStronger) {
    place.ArmyCount = 20000;
    for (bool strong : {true, false}) {
        SCOPED_TRACE(strong ? "strong" : "weak");
        abroad.ArmyCount = strong ? 1000 : 90000;
        theirs->Count = 3000;
        const int men = place.ArmyCount, had = ours->Count;
        Plunder raid{{Errand::of(governor), theirs->SpecialityID}, place.CityID, 5000};
        ASSERT_EQ(raid.attack() > raid.defence(), strong);
        place.ArmyCount -= 5000;
        ::file(raid, 9);
        pass(9);
        EXPECT_EQ(place.ArmyCount, strong ? men : men - 5000);
        EXPECT_EQ(ours->Count - had, strong ? 3000 : 0);
        EXPECT_EQ(theirs->Count, strong ? 0 : 3000);
    }

    abroad.getInfluence()->CultureID = culture::Nomad; // only strangers are plundered
    place.ArmyCount = 60000, governor.ArmyCount = 90000, abroad.ArmyCount = 5000, theirs->Count = 3000;
    for (Speciality* stock : PlunderOrder::proposal().offered())
        if (stock != theirs) stock->Count = 0;
    PlunderOrder order = PlunderOrder::proposal();
    ASSERT_EQ(order.goods, theirs->SpecialityID);
    EXPECT_GT(order.plunder().attack(), order.plunder().defence());
    EXPECT_LT(order.soldiers, 10000) << "no more than it takes";
    abroad.ArmyCount = 90000;
    EXPECT_LE(PlunderOrder::proposal().soldiers, 40000) << "a third stays";

    Influence& robbed = *abroad.getInfluence(); // an ally, and he stays one
    ASSERT_TRUE(ally(power, robbed, 0));
    abroad.ArmyCount = 1000;
    befriend(power, robbed, 50);
    const int goodwill = power.getLeagueFriendly(robbed.InfluenceID);
    order = {place.CityID, theirs->SpecialityID, 5000};
    governor.isAction = 1; // which doesn't keep him at home
    ASSERT_TRUE(order.carryOut().done) << order.refusal();
    governor.isAction = 0;
    EXPECT_TRUE(PlunderOrder().places().empty()) << "its governor is away with his men";
    pass(order.days());
    EXPECT_EQ(theirs->Count, 0);
    EXPECT_EQ(power.getLeagueFriendly(robbed.InfluenceID), goodwill);
    EXPECT_EQ(PlunderOrder().places().size(), 1u);
    abroad.ArmyCount = 90000, theirs->Count = 3000;
    order = PlunderOrder::proposal(); // only what finds room
    for (Speciality* stock : story().getCitySpecialityByName(power.InfluenceID, "漆器"))
        stock->Count = City::MAX_SPECIALITY;
    order.goods = theirs->SpecialityID;
    EXPECT_EQ(order.room(), 0);
    EXPECT_NE(PlunderOrder::proposal().goods, theirs->SpecialityID);
    for (Speciality* stock : story().getCitySpecialityByName(power.InfluenceID, "漆器")) stock->Count -= 2000;
    const int room = order.room();
    ::file(Acquisition{{Errand::of(official), theirs->SpecialityID}, 500, 20}, 99);
    EXPECT_EQ(order.room(), room - 500) << "what is to be fetched needs its room";
    endAll<Acquisition>(theirs->SpecialityID);
    for (Speciality* stock : story().getCitySpecialityByName(power.InfluenceID, "漆器"))
        stock->Count = City::MAX_SPECIALITY;
    abroad.ArmyCount = 1000, theirs->Count = 3000;
    ::file(Plunder{{Errand::of(governor), theirs->SpecialityID}, place.CityID, 5000}, 9);
    pass(9);
    EXPECT_TRUE(says("我方库房已满，人马空手而归"));

    ::file(Plunder{{Errand::of(governor), theirs->SpecialityID}, place.CityID, 5000}, 9);
    const int garrison = place.ArmyCount;
    abroad.InfluenceID = power.InfluenceID, abroad.dealData();
    pass(1);
    EXPECT_TRUE(says("已归我方所有，5000名士兵返回" + place.Name));
    EXPECT_EQ(place.ArmyCount, garrison + 5000);

    abroad.InfluenceID = robbed.InfluenceID, abroad.dealData();
    EXPECT_EQ(std::ranges::count(PlunderOrder().offered(), theirs), 1);
    robbed.setCorps(power);
    EXPECT_EQ(std::ranges::count(PlunderOrder().offered(), theirs), 0) << "our own corps";
}

TEST_F(ForeignMarket, isNoMatchForWorkshopsThatHurry) {
    add(CityId("X0"), 0); // what can be hastened at all
    FocusOrder order = FocusOrder::proposal();
    order.goods = "漆器", order.boost = 0;
    const int made = order.made();
    ASSERT_GT(made, 0);
    EXPECT_NEAR(order.moreStored(), made * 0.2, 1);
    ours->Count = City::MAX_SPECIALITY; // what finds no room is sold for the people's coins
    EXPECT_EQ(order.moreStored(), 0);
    EXPECT_NEAR(order.more().coins, 9 * made * 0.2 * ours->Buy / 2, 9 * ours->Buy);
    EXPECT_EQ(order.vain(), "");
    ours->Count = 0;
    order.boost = 2;
    ASSERT_TRUE(order.carryOut().done) << order.refusal();
    EXPECT_NEAR(order.made(), made * 2, 1);
    EXPECT_NE(order.refusal(), "") << "one at a time";
    pass(91);
    EXPECT_EQ(order.made(), made);
}
