#include "model/world/Books.h"
#include "OrdersTest.h"
#include "core/Distance.h"
#include "data/codes/Places.h"
#include "model/goods/Speciality.h"
#include "model/orders/ArmyOrder.h"
#include "model/orders/MerchantOffer.h"
#include "model/orders/PostOrder.h"
#include "model/orders/StationOrder.h"

/// Two post stations of the player, with a messenger; troops S1 need a sword for two men.
struct Stations : Orders {
    static std::shared_ptr<const Rules> withSwords() {
        auto rules = std::make_shared<Rules>(*sampleRules());
        for (auto& style : rules->tArmyStyle)
            if (style.ID == "S1") style.Resource.goods = {{"铁矿", 0.5}};
        return rules;
    }
    City &near = post("C4001", 500, 900), &far = post("C4002", 900, 2500);
    HeroId official = man();
    Stations() : Orders(withSwords()) {
        power.Money = 1000000;
        near.setLeader(man());
    }
    static City& post(const char* id, int x, int y) {
        City draft;
        draft.CityID = CityId(id), draft.Name = "驿", draft.LookID = look::PostStation,
        draft.LevelID = level::One;
        draft.InfluenceID = InfluenceId("C1"), draft.nX = x, draft.nY = y;
        return *draft.addCity();
    }
    static void store(City& station, int iron) {
        City::addSpeciality2Store(station.Store, "铁矿", iron, 7);
        station.dealData();
    }
    static int iron(const City& station) {
        auto* there = station.Store.find("铁矿");
        return there ? there->count : 0;
    }
    /// A day of all orders; everybody is free again for the next.
    void days(int count) {
        while (count-- > 0) {
            for (Action* order : story().getActionList())
                if (getAction(order->ActionID) == order) order->doAction();
            for (Hero& hero : story().tHero) hero.isAction = 0;
        }
    }
};

TEST_F(Stations, supplyAnArmyInTheField) {
    Army& army = this->army("C1", 5000, 500, 500);
    army.HurtSoldier[0] = 300;
    near.ArmyCount = 300, far.ArmyCount = 900;
    store(near, 100), store(far, 500);
    SupportOrder order = SupportOrder::proposal(near);
    EXPECT_EQ(order.army, army.ArmyID);
    order.men[0] = 600;
    ASSERT_EQ(order.refusal(), "");
    EXPECT_NE((SupportOrder{far.CityID, army.ArmyID, official, order.men}).refusal(), "") << "no messenger";
    ASSERT_TRUE(order.carryOut().done);
    EXPECT_NE(SupportOrder::proposal(near).refusal(), "") << "one order for an army";
    const double price = order.cost().money, money = power.Money;
    days(1);
    EXPECT_EQ(power.Money, money - price);
    EXPECT_EQ(near.ArmyCount + far.ArmyCount, 600) << "the nearer one gives all that it has";
    EXPECT_EQ(near.ArmyCount, 0);
    EXPECT_EQ(iron(near) + iron(far), 300);
    days(1);
    EXPECT_EQ(army.getArmyCount(), 5600);
    EXPECT_EQ(army.getHurtSoldier(), 0);
    days(1);
    EXPECT_EQ(near.HurtSoldier, 300) << "they are brought back";

    auto state = [&] { return contentOf<ArmySupport>(*running<ArmySupport>().front()).state.value_or(""); };
    days(10);
    EXPECT_EQ(army.getArmyCount(), 6200) << "again after ten days";
    days(10);
    EXPECT_EQ(state(), "兵源不足");
    army.ArmyY = 9000;
    days(10);
    EXPECT_EQ(state(), "驿站距离太远");

    // Whom the leader can't take comes back, with his weapons.
    army.ArmyY = 500, near.ArmyCount = 1000, store(near, 1000);
    army.Leader()->ArmyCount = 6200;
    const int had = iron(near) + iron(far), men = near.ArmyCount + far.ArmyCount;
    days(13);
    EXPECT_EQ(army.getArmyCount(), 6200);
    EXPECT_EQ(near.ArmyCount + far.ArmyCount, men);
    EXPECT_EQ(iron(near) + iron(far), had);

    army.Leader()->ArmyCount = 7000;
    while (running<SupportConvoy>().empty()) days(1);
    const std::int64_t all = everybody();
    army.setArmyDismiss();
    EXPECT_EQ(everybody(), all) << "who was on the way comes back";
    days(11);
    EXPECT_EQ(everybody(), all);
    EXPECT_TRUE(running<ArmySupport>().empty());
}

TEST_F(Stations, receiveGoodsAndTurnThemIntoGrain) {
    power.StyleID = RankId("S9"), power.FoodPrice = 4;
    near.nX = place.nX + 500, near.nY = place.nY, near.dealData();
    {
        Speciality ore;
        ore.Name = "铁矿", ore.CityID = second.CityID, ore.Count = 4000;
        const SpecialityId iron = story().addSpeciality(ore)->SpecialityID;
        for (const City* one : power.getCityList())
            for (Speciality* other : one->getCitySpeciality())
                if (other->SpecialityID != iron) other->Name = "小麦", other->Count = 9000;
        officer("C1").Position = second.CityID;
        const TransportOrder order = TransportOrder::proposal(near);
        ASSERT_EQ(order.loads.size(), 1u);
        EXPECT_EQ(order.loads[0].goods, iron) << "nobody forges weapons from the wheat beside it";
        EXPECT_NE(TransportOrder::proposal(near, true).from, second.CityID);
    }
    Speciality& goods = *place.getCitySpeciality().front();
    goods.Count = 5000, goods.Buy = 10, goods.Sell = 14;
    for (bool grain : {false, true}) {
        goods.Count = 5000;
        TransportOrder order = TransportOrder::proposal(near, grain);
        order.setFrom(place.CityID);
        order.officer = official, order.loads = {{goods.SpecialityID, 1000}}, order.every = 30;
        ASSERT_EQ(order.refusal(), "");
        TransportOrder bad = order;
        bad.every = 9;
        EXPECT_NE(bad.refusal(), "");
        ASSERT_TRUE(order.carryOut().done);
        const double money = power.Money, food = power.Food, worth = order.content().food();
        days(1);
        EXPECT_EQ(power.Money, money - 10000);
        EXPECT_EQ(goods.Count, 4000);
        days(order.journey());
        auto* stored = near.Store.find(goods.Name);
        if (grain) {
            EXPECT_NEAR(power.Food, food + worth, 1);
        } else {
            EXPECT_EQ(stored ? stored->count : 0, 1000);
        }
        days(90 - order.journey());
        EXPECT_EQ(goods.Count, 1000) << "every thirty days";
        if (!grain) endAll<GoodsTransport>(near.CityID);
    }
    // Nobody gets what reaches a station that has fallen.
    GoodsDelivery delivery;
    delivery.station = near.CityID, delivery.from = place.CityID;
    delivery.loads = {{goods.SpecialityID, 4000}};
    near.InfluenceID = InfluenceId("C2"), near.dealData();
    const int left = goods.Count, there = near.Store.find(goods.Name)->count;
    delivery.onLastDay();
    EXPECT_EQ(goods.Count, left);
    EXPECT_EQ(near.Store.find(goods.Name)->count, there);
    EXPECT_NE(game.world->reports<TurnResult>().back().content.find("货物尽失"), std::string::npos);
    near.InfluenceID = power.InfluenceID, near.dealData();

    power.Money = 0, goods.Count = 5000;
    days(30);
    auto state = [&] { return contentOf<FoodTransport>(*running<FoodTransport>(near.CityID).front()).state; };
    EXPECT_EQ(state(), "金钱不足");
    EXPECT_EQ(goods.Count, 5000);
    power.Money = 1000000;
    getHero(official)->InfluenceID = InfluenceId("C2");
    days(30);
    EXPECT_EQ(state(), "没有执行人") << "he serves somebody else";
    EXPECT_EQ(goods.Count, 5000);
}

/// An official sees to one convoy in ten days. When two fall due together, the other leaves with the next.
TEST_F(Stations, shareTheirOfficials) {
    near.nX = place.nX + 500, near.nY = place.nY, near.dealData();
    for (const City* one : power.getCityList())
        for (Speciality* goods : one->getCitySpeciality()) goods->Count = one == &place ? 5000 : 0;
    TransportOrder order = TransportOrder::proposal(near);
    ASSERT_EQ(order.from, place.CityID);
    order.loads[0].count = 1000;
    for (bool grain : {false, true}) {
        order.grain = grain;
        ASSERT_TRUE(order.carryOut().done);
    }
    auto left = [&] { return getSpeciality(order.loads[0].goods)->Count; };
    for (int sent : {1, 2, 2, 3, 4}) {
        for (int day = 0; day < 10; ++day)
            for (Action* one : story().getActionList())
                if (getAction(one->ActionID) == one) one->doAction();
        EXPECT_EQ(left(), 5000 - sent * 1000);
        if (sent == 1) {
            const Action& waits = *running<FoodTransport>(near.CityID).front();
            EXPECT_EQ(contentOf<FoodTransport>(waits).state, "执行人本旬已行动");
        }
        for (Hero& hero : story().tHero) hero.isAction = 0;
    }

    for (Speciality* goods : second.getCitySpeciality()) goods->Count = 5000;
    for (Hero* idle : place.getCityOffical())
        if (idle->HeroID != order.officer) idle->Position = second.CityID, idle->dealData();
    EXPECT_EQ(TransportOrder::proposal(near, true).from, second.CityID) << "who has no convoy yet";
}

TEST_F(Stations, sellToMerchantsWhatIsWorthTheirWay) {
    Hero& trader = *getHero(man());
    trader.Position = near.CityID, trader.dealData();
    store(near, 1249);
    EXPECT_FALSE(MerchantOffer::draw(near)) << "eight tenths of it are 999";
    store(near, 1);
    const auto offer = MerchantOffer::draw(near);
    ASSERT_TRUE(offer);
    EXPECT_EQ(offer->count, 1000);
    const double money = power.Money;
    offer->accept();
    EXPECT_EQ(power.Money, money + 7000);
    EXPECT_EQ(iron(near), 250);
    for (Hero* other : near.getCityOffical()) EXPECT_TRUE(other->isAction || other->HeroID != offer->officer);
}

/// Over the post roads between two cities of ours, each with its station.
struct PostRoutes : Orders {
    std::shared_ptr<Rules> rules;
    explicit PostRoutes(std::shared_ptr<Rules> own = std::make_shared<Rules>(*sampleRules()))
        : Orders(own), rules(std::move(own)) {
        rules->tCityStation = {{CityId("C4001"), "甲驿", place.CityID, 300, 0},
                               {CityId("C4002"), "乙驿", second.CityID, 300, 0}};
        Stations::post("C4001", place.nX + 300, place.nY),
            Stations::post("C4002", second.nX + 300, second.nY);
        second.LookID = place.LookID, second.dealData();
        place.ArmyCount = 30000, power.Money = power.Food = 1000000;
    }
};
TEST_F(PostRoutes, everythingTravelsFaster) {
    const City& station = *getCity(CityId("C4001"));
    const HeroId rider = man();
    PostOrder order = PostOrder::proposal(station, PostOrder::Officials);
    EXPECT_EQ(order.from, place.CityID);
    EXPECT_EQ(order.to, second.CityID);
    order.officials = {rider};
    ASSERT_EQ(order.refusal(), "");
    EXPECT_LT(order.days(), getHero(rider)->getMoveDays(&second, &place));
    ASSERT_TRUE(order.carryOut().done);

    order = PostOrder::proposal(station, PostOrder::Soldiers);
    order.leader = man(), order.men = 5000;
    ASSERT_EQ(order.refusal(), "");
    const SoldierOrder slow{place.CityID, second.CityID, order.leader, 5000};
    EXPECT_EQ(order.days(), (slow.days() + 2) / 3);
    ASSERT_TRUE(order.carryOut().done);
    EXPECT_EQ(place.ArmyCount, 25000);

    ArmyOrder raising{place.CityID, man()};
    raising.troops[0] = ArmyStyleId("S1"), raising.formation = FormationId("F1"), raising.share(4000);
    ASSERT_TRUE(raising.carryOut().done);
    order = PostOrder::proposal(station, PostOrder::Troop);
    ASSERT_EQ(order.refusal(), "");
    ASSERT_TRUE(order.carryOut().done);
    Army& army = *getArmy(raising.raised);
    const double fast = army.getArmySpeed(false, false);
    const int morale = army.Morale;
    army.refreshMoralePerTurn();
    const int tired = morale - army.Morale;
    army.setMarchByPost(false);
    EXPECT_EQ(fast, 2 * army.getArmySpeed(false, false));
    const int before = army.Morale;
    army.refreshMoralePerTurn();
    EXPECT_EQ(tired, before - army.Morale + 2);

    getCity(CityId("C4002"))->InfluenceID.clear(), getCity(CityId("C4002"))->dealData();
    EXPECT_NE(PostOrder::proposal(station).refusal(), "") << "both stations must be ours";
}
