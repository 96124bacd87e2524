#include "CourtTest.h"
#include "model/city/City.h"
#include "model/court/Capital.h"
#include "model/goods/Speciality.h"
#include "model/influence/Influence.h"

/// A seventh-level city, and a trade office that can store whatever its works need.
struct CapitalCity : HeldCourt {
    City& store = *getCity(CityId("C4"));
    CapitalCity() {
        place.LookID = look::City2, place.LevelID = level::Seven, place.NormalSoldier = 100000;
        place.dealData();
        store.InfluenceID = power.InfluenceID, store.LookID = look::LandTradeOffice, store.GongYe = 999;
        store.dealData();
        for (auto& material : CapitalWorks::materials) {
            Speciality goods;
            goods.Name = material.goods, goods.CityID = store.CityID, goods.Upgrade = 1;
            story().addSpeciality(goods);
        }
        supply(9);
    }
    /// So that just this many times ten days can be paid, with all that the power has.
    void supply(int times) {
        for (auto& material : CapitalWorks::materials) {
            for (Speciality* goods : story().getCitySpecialityByName(power.InfluenceID, material.goods))
                goods->Count = goods->CityID == store.CityID ? times * material.amount : 0;
        }
    }
    int left() {
        int all = 0;
        for (auto& material : CapitalWorks::materials)
            all += story().getCitySpecialityCountByName(power.InfluenceID, {material.goods})[material.goods];
        return all;
    }
    bool tells(const std::string& words) {
        return std::ranges::any_of(told(), [&](auto& line) { return line.find(words) != line.npos; });
    }
};

TEST_F(CapitalCity, isBuiltWhileItsMaterialsLast) {
    for (auto [level, days] : {std::pair{level::Five, 360}, {level::Six, 180}, {level::Seven, 90}}) {
        place.LevelID = level;
        EXPECT_EQ(CapitalOrder::proposal().days(), days);
    }
    ASSERT_EQ(CapitalOrder::proposal().place, place.CityID);
    EXPECT_EQ(CapitalOrder::proposal().advice().find("须先占得"), std::string::npos);
    store.LookID = look::City2, store.dealData(); // a city holds far less
    EXPECT_NE(CapitalOrder::proposal().advice().find("处产木材的据点"), std::string::npos);
    store.LookID = look::LandTradeOffice, store.dealData();
    ASSERT_EQ(CapitalOrder::proposal().carryOut().words, "陛下，臣必完成任务。");
    EXPECT_EQ(CapitalOrder::refusalAt(*Meeting::held()), "陛下，已有兴建国都的任务执行中。");
    supply(8);
    place.NormalSoldier = 99999;
    pass(10);
    EXPECT_EQ(left(), 8 * 110000) << "without hands nothing is used";
    place.NormalSoldier = 100000;
    pass(89);
    EXPECT_EQ(left(), 0);
    EXPECT_EQ(running<CapitalWorks>(power.InfluenceID).size(), 1u);
    pass(1);
    EXPECT_EQ(place.LevelID, level::Seven) << "the last ten days aren't paid";
    supply(1);
    pass(9);
    EXPECT_EQ(left(), 110000);
    pass(1);
    EXPECT_EQ(place.LevelID, level::Capital);
    EXPECT_EQ(left(), 0);
    EXPECT_EQ(place.NormalSoldier, 100000);
    EXPECT_TRUE(running<CapitalWorks>().empty());
    EXPECT_TRUE(tells("大兴土木，定都“" + place.Name));

    seat.LookID = look::City3, seat.LevelID = level::Seven, seat.AreaID = place.AreaID;
    seat.dealData();
    EXPECT_NE(CapitalOrder::refusalAt(*Meeting::held()), "") << "the area has its capital";
}

/// Cities hold 9,999 of a good: eleven full stores pay for ten days, and nothing less does.
TEST_F(CapitalCity, isPaidFromFullStores) {
    const CapitalOrder order = CapitalOrder::proposal();
    store.LookID = look::City2, store.dealData();
    std::vector<Speciality*> stores;
    for (auto& [name, text, amount] : CapitalWorks::materials) {
        for (Speciality* goods : story().getCitySpecialityByName(power.InfluenceID, name))
            goods->CityID.clear(), goods->dealData();
        for (int i = 0; i < amount / 10000; ++i) {
            Speciality goods;
            goods.Name = name, goods.CityID = store.CityID, goods.Count = City::MAX_SPECIALITY;
            stores.push_back(story().addSpeciality(goods));
        }
    }
    --stores.back()->Count;
    EXPECT_EQ(order.works().missing(), "铁矿");
    ++stores.back()->Count;
    EXPECT_EQ(order.advice().find("须先占得"), std::string::npos);
    for (auto& need : order.prospects()) EXPECT_TRUE(need.good) << need.caption << need.change;
    ASSERT_TRUE(order.carryOut().done);
    pass(10);
    EXPECT_EQ(left(), 0);
}

TEST_F(CapitalCity, isLostWithTheCity) {
    ASSERT_TRUE(CapitalOrder::proposal().carryOut().done);
    pass(10);
    place.InfluenceID = InfluenceId("C2");
    place.dealData();
    getInfluence(place.InfluenceID)->setCorps(power);
    pass(1);
    EXPECT_EQ(running<CapitalWorks>().size(), 1u) << "a corps goes on building";
    place.InfluenceID = InfluenceId("C3");
    place.dealData();
    pass(1);
    EXPECT_TRUE(running<CapitalWorks>().empty());
    EXPECT_TRUE(tells("兴建国都中止"));
    EXPECT_EQ(left(), 8 * 110000);
}
