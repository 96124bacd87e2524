#include "model/world/Books.h"
#include "OrdersTest.h"
#include "core/Distance.h"
#include "data/codes/Places.h"
#include "data/rules/Rules.h"
#include "model/city/Foundation.h"
#include "model/city/Settlers.h"
#include "model/goods/Speciality.h"
#include "model/orders/FoundingOrder.h"
#include "model/world/Ledger.h"

/// Settlers of the place C1, with a leader who can found everything.
struct Founders : Orders {
    explicit Founders(std::shared_ptr<const Rules> rules = sampleRules()) : Orders(std::move(rules)) {}
    HeroId leader = man();
    void SetUp() override {
        getHero(leader)->ShenNong = getHero(leader)->ShenGong = 1;
        place.People = 900000, place.HangHai = 900, place.JianZhu = 900, place.LevelID = level::Seven;
        power.Money = 50000000, power.Food = 1000000;
    }
    void stock(const char* name, int count) {
        Speciality goods;
        goods.Name = name, goods.CityID = place.CityID, goods.Sell = 10;
        for (; count > 0; count -= goods.Count) // a store holds so many
            goods.Count = std::min(count, City::MAX_SPECIALITY), story().addSpeciality(goods);
    }
    FoundingOrder order(FoundingOrder::Kind kind) {
        getHero(leader)->setHeroAction(false);
        FoundingOrder order = FoundingOrder::proposal(place, kind);
        order.leader = leader, order.people = 12000, order.name = "新邑";
        return order;
    }
    /// Until the party is gone: days.
    int live(ArmyId party, int most = 400) {
        int days = 0;
        for (; getArmy(party) && days < most; ++days) {
            for (Action* one : story().getActionList())
                if (getAction(one->ActionID) == one) one->doAction();
            if (Army* army = getArmy(party)) army->moveRound();
        }
        return days;
    }
    ArmyId partyOf(HeroId hero) { return ArmyId("A" + hero.text()); }
};

TEST_F(Founders, buildWhatTheyWereSentFor) {
    for (auto [name, count] : {std::pair{"木材", 400000}, {"青砖", 90000}, {"粘土", 90000}})
        stock(name, count);
    auto wood = [&] { return story().getCitySpecialityCountByName(power.InfluenceID, {"木材"})["木材"]; };
    double spent = 0;
    for (auto kind : {FoundingOrder::Facility, FoundingOrder::Pass, FoundingOrder::Town}) {
        place.LevelID = level::Seven;
        FoundingOrder order = this->order(kind);
        ASSERT_EQ(order.refusal(), "") << kind;
        const Supplies cost = order.cost();
        const std::int64_t before = everybody();
        const int left = wood() - cost.used.at("木材"), government = place.NongYe,
                  places = story().tCity.size();
        const double money = power.Money;
        ASSERT_TRUE(order.carryOut().done);
        EXPECT_EQ(std::exchange(power.Money, 0), money - cost.money) << "nobody can spend it meanwhile";
        EXPECT_EQ(wood(), left);
        EXPECT_EQ(place.NongYe, kind == FoundingOrder::Town ? government * 7 / 10 : government);
        const Specialities stores = story().getCitySpecialityByName(power.InfluenceID, "木材");
        for (Speciality* goods : stores) goods->CityID.clear(), goods->dealData(); // lost meanwhile
        const int lasted = live(partyOf(leader));
        for (Speciality* goods : stores) goods->CityID = place.CityID, goods->dealData();
        EXPECT_GE(lasted, order.worksFor());
        EXPECT_LE(lasted, order.worksFor() + order.days() + 3);
        ASSERT_EQ(int(story().tCity.size()), places + 1);
        const City* founded = story().getCityByName("新邑").back();
        EXPECT_EQ(founded->LookID, order.look);
        EXPECT_EQ(founded->People, 12000);
        EXPECT_EQ(everybody(), before);
        EXPECT_EQ(std::exchange(power.Money, 50000000), 0);
        EXPECT_EQ(bookedIn(Ledger::Money, "foundation"), spent += cost.money) << "no governor has spent it";
        EXPECT_EQ(wood(), left);
        EXPECT_EQ(getHero(leader)->Position, founded->CityID);
        EXPECT_EQ(founded->LeaderID == leader, kind == FoundingOrder::Town);
        const MapPoint gate = World::getCenterPoint(*founded);
        EXPECT_TRUE(isHit(gate.x, gate.y, order.site->x, order.site->y, 120)) << gate.x << "," << gate.y;
        getHero(leader)->removeCityLeader();
        getHero(leader)->Position = place.CityID, getHero(leader)->dealData();
    }
}

/// Ten full stores, 9,999 each, pay a hundred thousand, on the day of the order and when they begin to build.
TEST_F(Founders, payRoundSumsFromFullStores) {
    place.LookID = look::City2, place.dealData(); // trade offices hold more
    for (auto [name, stores] : {std::pair{"木材", 10}, {"青砖", 1}, {"粘土", 1}}) {
        for (Speciality* store : story().getCitySpecialityByName(power.InfluenceID, name))
            store->CityID.clear(), store->dealData();
        stock(name, stores * City::MAX_SPECIALITY);
    }
    auto wood = story().getCitySpecialityByName(power.InfluenceID, "木材");
    --wood.front()->Count;
    for (auto kind : {FoundingOrder::Port, FoundingOrder::Pass})
        EXPECT_NE(FoundingOrder::refusalAt(place, kind), "") << "one isn't full";
    ++wood.front()->Count;
    EXPECT_EQ(FoundingOrder::refusalAt(place, FoundingOrder::Port), "");
    const FoundingOrder order = this->order(FoundingOrder::Pass);
    const double goods = everybodysGoods();
    ASSERT_TRUE(order.carryOut().done) << order.refusal();
    EXPECT_EQ(everybodysGoods(), goods);
    live(partyOf(leader));
    EXPECT_EQ(story().getCityByName("新邑").size(), 1u);
    for (const Speciality* store : wood) EXPECT_EQ(store->Count, 0);
}

TEST_F(Founders, goHomeWhenTheyCantBuild) {
    const std::int64_t before = everybody();
    FoundingOrder order = this->order(FoundingOrder::Facility);
    ASSERT_EQ(order.refusal(), "") << "missing goods are bought";
    EXPECT_FALSE(order.cost().bought.empty());
    EXPECT_NE(this->order(FoundingOrder::Pass).refusal(), "") << "only a facility's";
    for (auto spoil : std::vector<std::function<void(FoundingOrder&)>>{
             [](FoundingOrder& o) { o.name = "甲|乙"; }, [](FoundingOrder& o) { o.people = 9999; },
             [](FoundingOrder& o) { o.people = 20001; },
             [](FoundingOrder& o) {
                 o.site = {0, 0};
             },
             [](FoundingOrder& o) { o.look = look::AltarOfHeaven; },
             [](FoundingOrder& o) { o.leader.clear(); }}) {
        FoundingOrder bad = order;
        spoil(bad);
        EXPECT_FALSE(bad.carryOut().done);
    }
    const int places = story().tCity.size();
    const double money = power.Money;
    const MapPoint elsewhere{second.nX, second.nY};
    for (bool isTaken : {true, false}) { // by another place, or they are called back on their way
        order = this->order(FoundingOrder::Facility);
        ASSERT_TRUE(order.carryOut().done);
        if (isTaken) second.nX = order.site->x, second.nY = order.site->y;
        else callBack(*getArmy(partyOf(leader)));
        live(partyOf(leader));
        second.nX = elsewhere.x, second.nY = elsewhere.y;
        EXPECT_EQ(int(story().tCity.size()), places);
        EXPECT_EQ(power.Money, money);
        EXPECT_EQ(everybody(), before);
        EXPECT_EQ(getHero(leader)->Position, place.CityID);
    }

    // Parties of older games pay when they arrive, if they can.
    ASSERT_TRUE(this->order(FoundingOrder::Facility).carryOut().done);
    Army& old = *getArmy(partyOf(leader));
    setPlannedName(old, plannedName(old)), power.Money = 0;
    live(partyOf(leader));
    EXPECT_EQ(int(story().tCity.size()), places);
    EXPECT_EQ(everybody(), before);

    // Called back while they build, they found nothing on the way home.
    power.Money = 50000000;
    ASSERT_TRUE(this->order(FoundingOrder::Facility).carryOut().done);
    live(partyOf(leader), 40);
    ASSERT_TRUE(getArmy(partyOf(leader)));
    EXPECT_FALSE(running<Founding>(partyOf(leader)).empty());
    callBack(*getArmy(partyOf(leader)));
    live(partyOf(leader));
    EXPECT_EQ(int(story().tCity.size()), places);
    EXPECT_EQ(everybody(), before);

    // However a party ends on its way, all that it would have built with comes back.
    stock("木材", 5000);
    const double coins = power.Money, goods = everybodysGoods();
    ASSERT_TRUE(this->order(FoundingOrder::Facility).carryOut().done);
    EXPECT_EQ(everybodysGoods(), goods);
    getHero(leader)->setDeath();
    EXPECT_FALSE(getArmy(partyOf(leader)));
    EXPECT_EQ(power.Money, coins);
    EXPECT_EQ(story().getCitySpecialityCountByName(power.InfluenceID, {"木材"})["木材"], 5000);
    everythingHolds();
}

/// He stays there: a city deserves the best, a kiln doesn't.
TEST_F(Founders, whoIsMissedLeastFoundsAFacility) {
    Hero &best = *getHero(leader), &other = *getHero(man());
    other.ShenNong = other.ShenGong = 1, best.Control += 30, best.ArmyCount += 5000;
    for (Hero* one : story().getCityOfficalNoAction(power.InfluenceID, place.CityID))
        one->setHeroAction(one != &best && one != &other);
    EXPECT_EQ(getHero(FoundingOrder::proposal(place, FoundingOrder::Facility).leader), &other);
    EXPECT_EQ(getHero(FoundingOrder::proposal(place, FoundingOrder::Town).leader), &best);
}

/// A post station that is gone is built again from its city, at its own spot.
struct StationFounders : Founders {
    static std::shared_ptr<const Rules> withStation() {
        auto rules = std::make_shared<Rules>(*sampleRules());
        rules->tCityStation = {{CityId("C4001"), "长安驿", CityId("C1"), 330, 240}};
        return rules;
    }
    StationFounders() : Founders(withStation()) {}
};
TEST_F(StationFounders, buildTheOneThatIsMissing) {
    const std::int64_t before = everybody();
    FoundingOrder order = FoundingOrder::proposal(second, FoundingOrder::Station); // whichever place asks
    EXPECT_EQ(order.city, place.CityID);
    ASSERT_EQ(order.refusal(), "");
    ASSERT_TRUE(order.carryOut().done);
    live(partyOf(order.leader));
    const City* station = getCity(CityId("C4001"));
    ASSERT_TRUE(station);
    EXPECT_EQ(station->Name, "长安驿");
    EXPECT_EQ(station->nX - place.nX, 330);
    EXPECT_EQ(station->nY - place.nY, 240);
    EXPECT_FALSE(station->LeaderID);
    EXPECT_EQ(everybody(), before);
    EXPECT_NE(FoundingOrder::refusalAt(place, FoundingOrder::Station), "") << "none is missing now";
}
