#include "PlaceTest.h"
#include "model/city/Season.h"
#include "model/goods/Speciality.h"

TEST_F(PlaceTest, IncomeFollowsTradesLevelAndTax) {
    // 10,000 merchants and 20,000 craftsmen, set through the households that they come from.
    for (auto& d : City::DEVELOPMENT) city.*d.value = 0;
    city.People = 0, city.Tax = 30;
    city.ExtraContent.household_big = 1000, city.ExtraContent.household_farm = 20000 / 3.0;
    ASSERT_EQ(city.getCityBusinessMan(), 10000);
    ASSERT_EQ(city.getCityWorker(), 20000);
    EXPECT_EQ(city.getCityPerWithoutTax(), 45000);
    EXPECT_EQ(city.getCityPerTax(), 13900);
    EXPECT_EQ(city.getCityPerTaxForPeople(), 31500);
    EXPECT_EQ(city.getCityPerWithoutTaxAvg(), 45000) << "nobody to share it";
    city.LevelID = LevelId("L10");
    EXPECT_EQ(city.getCityPerWithoutTax(), 84000);
}

TEST_F(PlaceTest, OccupationsFollowTheTable) {
    for (auto& d : City::DEVELOPMENT) city.*d.value = 0;
    city.People = 100000, city.Area = 0;
    struct Case {
        double perFood;
        int farmers, workers, merchants;
    };
    for (auto& c : {Case{0, 50000, 12000, 6000}, Case{2, 50000, 12000, 6000}, Case{12, 49500, 12300, 6150}}) {
        city.ExtraContent.per_food = c.perFood;
        EXPECT_NEAR(city.getCityFarmer(), c.farmers, 1);
        EXPECT_NEAR(city.getCityWorker(), c.workers, 1);
        EXPECT_NEAR(city.getCityBusinessMan(), c.merchants, 1);
    }
    int farmers = city.getCityFarmer();
    double workers = city.getCityWorker(), merchants = city.getCityBusinessMan();
    city.ExtraContent.household_farm = 10, city.ExtraContent.household_big = 1;
    EXPECT_EQ(city.getCityFarmer(), farmers - 26);
    EXPECT_EQ(city.getCityWorker(), workers + 30);
    EXPECT_EQ(city.getCityBusinessMan(), merchants + 10);
}

TEST_F(PlaceTest, SoilRecoversWhileItIsPoor) {
    struct Case {
        double soil;
        int people, area;
        double after;
    };
    for (auto& c : {Case{0.99, 100, 400000, 1.02}, Case{1, 100, 400000, 1}, Case{0.6, 0, 1000, 0.63},
                    Case{0.6, 0, 0, 0.6}, Case{0.6, 1000, 2000, 0.61}}) {
        city.ExtraContent.earth = c.soil, city.People = c.people, city.Area = c.area, city.NormalSoldier = 0;
        city.refreshCityEarth();
        EXPECT_DOUBLE_EQ(city.ExtraContent.earth, c.after) << c.soil << " " << c.area;
    }
}

TEST_F(PlaceTest, MarketWeighsPricesAndNamesTheSupply) {
    CityStore store;
    City::addSpeciality2Store(store, "青砖", 10, 20);
    City::addSpeciality2Store(store, "青砖", 10, 30);
    EXPECT_EQ(store.find("青砖")->sell, 25);
    City::addSpeciality2Store(store, "茶叶", 2, 21);
    City::addSpeciality2Store(store, "茶叶", 1, 20);
    EXPECT_EQ(store.find("茶叶")->sell, 21);
    City::addSpeciality2Store(store, "茶叶", 0, 99);
    City::removeSpeciality2Store(store, "茶叶", 2);
    EXPECT_EQ(store.find("茶叶")->count, 1);
    City::removeSpeciality2Store(store, "茶叶", 5);
    EXPECT_FALSE(store.find("茶叶"));
    EXPECT_EQ(CityStore(store.text()).find("青砖")->count, 20);

    const double demand = std::floor(std::trunc(city.useStoreUseValue()) / 10);
    ASSERT_GT(demand, 20);
    struct Case {
        double supply;
        const char* word;
        double price;
        bool needed;
    };
    for (auto& c : {Case{0.5, "奇缺", 1.2, true}, Case{2, "短缺", 1.05, true}, Case{5, "平稳", 1, false},
                    Case{8, "过剩", 0.5, false}, Case{11, "积压", 0.2, false}}) {
        city.Store.goods = {{"青砖", int(demand * c.supply), 10}};
        EXPECT_STREQ(city.useStoreInfo("青砖"), c.word);
        EXPECT_EQ(city.useStoreValue("青砖"), c.price);
        EXPECT_EQ(city.isNeedBusiness("青砖"), c.needed);
    }
    EXPECT_TRUE(city.isNeedBusiness("玉雕")) << "nothing in store";
}

TEST_F(PlaceTest, CoinsAreSharedWithoutLoss) {
    City& works = plain("C4", "C1");
    works.LookID = LookId("L14"), works.AreaID = AreaId("A77");
    works.ExtraContent.money = 101;
    works.dealData();
    City* cities[] = {&plain("C5", "C1"), &plain("C6", "C1"), &plain("C7", "C1"), &plain("C8", "C1")};
    for (City* c : cities) c->AreaID = AreaId("A77"), c->dealData();
    works.setCityCoin2AreaCity1();
    EXPECT_EQ(works.ExtraContent.money, 51);
    double given = 0;
    for (City* c : cities) given += c->ExtraContent.money;
    EXPECT_EQ(given, 50);
    EXPECT_EQ(cities[0]->ExtraContent.money, 13);
    EXPECT_EQ(cities[3]->ExtraContent.money, 11);

    // A city shares with the poorer places around it, and a pass sends most of what it has to a big city.
    City& pass = *cities[0];
    pass.LookID = LookId("L11"), pass.ExtraContent.money = 1000, pass.dealData();
    double before = 0, after = 0;
    for (City& c : story().tCity) before += c.ExtraContent.money;
    for (City* c : story().getInfluenceCity(InfluenceId("C1")))
        c->setCityCoin2AreaCity2(), c->setCityCoin2AreaCity3();
    for (City& c : story().tCity) after += c.ExtraContent.money;
    EXPECT_DOUBLE_EQ(before, after);
    EXPECT_LE(pass.ExtraContent.money, 1000);
}

TEST_F(PlaceTest, SettlersTakeLandWithThem) {
    City &crowded = plain("C4", "C1"), &wide = plain("C5", "C1");
    crowded.People = 100000, crowded.NormalSoldier = 20000, crowded.Area = 100000;
    City& station = plain("C6", "C1");
    station.LookID = LookId("L40"), station.People = 0, station.Area = 900000, station.dealData();
    crowded.isAutoBusiness = 1, crowded.NearCity = IdList<CityKind>("C5,C6");
    const int people = wide.People, area = wide.Area, foretold = growthOf(crowded);
    crowded.NearCity.clear();
    const int without = growthOf(crowded);
    EXPECT_NEAR(without - foretold, 3000, 600) << "the season's figure counts them";
    crowded.NearCity = IdList<CityKind>("C5,C6");
    crowded.autoImmigrantPeople();
    EXPECT_EQ(station.People, 0) << "nobody tills its land";
    const int left = 100000 - crowded.People;
    EXPECT_GE(left, 2000);
    EXPECT_LT(left, 4000);
    EXPECT_NEAR(wide.People - people, left * 0.67, 1);
    EXPECT_NEAR(wide.Area - area, left * 0.33, 1);
}

TEST_F(PlaceTest, GoodsAreMadeFromTheGround) {
    City& mine = plain("C4", "C3");
    mine.LookID = LookId("L14"), mine.dealData();
    for (Speciality* goods : mine.getCitySpeciality()) story().deleteSpeciality(goods->SpecialityID);
    Speciality draft;
    draft.Name = "铜矿", draft.CityID = mine.CityID, draft.Capacity = 1;
    Speciality& ore = *story().addSpeciality(draft);
    ore.Capacity = std::max(1, int(mine.getCityProduceValue() / 15));
    const int dug = int(mine.getCityProduceValue() / ore.Capacity), land = (dug + 9) / 10;
    ASSERT_GE(dug, 10);
    mine.Area = land - 1;
    mine.refreshSpeciality();
    EXPECT_EQ(ore.Count, 0) << "no hill left to dig";
    mine.Area = land + 3;
    mine.refreshSpeciality();
    EXPECT_EQ(ore.Count, dug);
    EXPECT_EQ(mine.Area, 3);
    ore.Upgrade = mine.GongYe + 1;
    ore.dealData();
    EXPECT_FALSE(mine.isHaveSpecialityByName("铜矿"));
}
