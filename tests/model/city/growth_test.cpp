#include "PlaceTest.h"
#include "core/GlobalConstant.h"
#include "core/Member.h"
#include "data/rules/Rules.h"
#include "model/city/Season.h"
#include "model/influence/Influence.h"

TEST_F(PlaceTest, ComputerPlacesGrowByDevelopmentWithinTheirLand) {
    getInfluence(InfluenceId("C1"))->Famous = getInfluence(InfluenceId("C3"))->Famous = 500;
    struct Case {
        const char* level;
        int people, area;
        double born;
    };
    for (auto& c : {Case{"L4", 100000, 400000, 3400}, Case{"L4", 100000, 101000, 1000},
                    Case{"L4", 0, 400000, 0}, Case{"L4", 100000, 50000, 0}}) {
        city.LevelID = LevelId(c.level), city.People = c.people, city.Area = c.area;
        EXPECT_EQ(city.getCityAddPeople(), c.born) << c.people << " on " << c.area;
    }
}

TEST_F(PlaceTest, OnlyRenownedPlacesOutgrowTheirLimit) {
    struct Case {
        int renown, people;
        bool grows;
    };
    plain("C2", ""); // the city of nobody
    for (auto& c : {Case{120, 300000, true}, Case{120, 300001, false}, Case{121, 1345200, true},
                    Case{121, 1345201, false}}) {
        city.ShengYu = c.renown, city.People = c.people, city.Area = 5000000;
        city.updatePeople();
        EXPECT_EQ(city.People > c.people, c.grows) << c.renown << " " << c.people;
    }
}

TEST_F(PlaceTest, ALimitForSoldiersLetsThePeopleLive) {
    Member options{Member::Defaults{}};
    GlobalConstant::myMember = &options;
    options.PeopleLimit = 1;
    EXPECT_GT(bornIn(city), 0) << "it has room for more";
    city.People = 600000;
    EXPECT_EQ(bornIn(city), 0);
    city.People = 100000, city.ArmyCount = 19000;
    EXPECT_LE(calledUpFrom(city), 1000) << "who stands in the garrison has been called up too";
    city.ArmyCount = 30000;
    EXPECT_EQ(calledUpFrom(city), 0);
    options.PeopleLimit = 0;
    EXPECT_GT(calledUpFrom(city), 1000);
}

TEST_F(PlaceTest, RecruitsComeFromThePeople) {
    city.MinZhong = city.JunShi = city.ZongJiao = 500, city.ArmyCount = 1000, city.People = 99990;
    int recruits = city.getCityPerSoldier();
    EXPECT_EQ(recruits, 4500); // 3 % of the people, half more for the computer's
    city.updateNormalSoldier();
    EXPECT_EQ(city.People, 99990 - recruits);
    EXPECT_EQ(city.ArmyCount, 1000 + recruits);
    city.isAutoNormalSoldier = 0;
    city.updateNormalSoldier();
    EXPECT_EQ(city.People, 99990 - recruits);
    city.NormalSoldier = city.People;
    EXPECT_EQ(city.getCityPerSoldier(), 0);

    // The people who are left feed fewer men. Who finds no place in the garrison of a corps can be called
    // again.
    city.getInfluence()->setCorps(*getInfluence(GlobalConstant::InfluenceID));
    city.isAutoNormalSoldier = 1, city.People = 99990, city.NormalSoldier = 0,
    city.ArmyCount = 2 * city.People;
    city.getInfluence()->Famous = 5000;
    const int all = city.ArmyCount + city.People;
    city.updateNormalSoldier();
    EXPECT_LT(city.People, 99990);
    EXPECT_EQ(city.ArmyCount, 2 * city.People);
    EXPECT_EQ(city.ArmyCount + city.People + city.NormalSoldier, all);

    City& own = plain("C4", "C1");
    own.MinZhong = own.JunShi = own.ZongJiao = 500, own.People = 99990;
    own.updateNormalSoldier();
    EXPECT_EQ(own.NormalSoldier, 3000);
    EXPECT_EQ(own.People, 96990);

    // Where they have no room they stay people, whoever calls or sends them.
    own.MinZhong = own.JunShi = own.ZongJiao = 999;
    own.People = City::MAX_PEOPLE, own.NormalSoldier = City::MAX_NORMALSOLDIER - 180000, own.dealData();
    own.updateNormalSoldier();
    EXPECT_EQ(own.NormalSoldier, City::MAX_NORMALSOLDIER);
    EXPECT_EQ(own.People, 5820000);
    EXPECT_EQ(calledUpFrom(own), 0);
    own.NormalSoldier += 10000, own.dealData();
    EXPECT_EQ(own.People, 5830000);
}

TEST_F(PlaceTest, WhatASeasonBringsIsForetold) {
    struct Case {
        const char* look;
        int people;
    };
    for (auto& c : {Case{"L3", 100000}, Case{"L3", 20000}, Case{"L3", 350000}, Case{"L14", 100000}}) {
        City& own = plain("C4", "C1");
        own.LookID = LookId(c.look), own.People = c.people, own.dealData();
        const int foretold = growthOf(own), called = calledUpFrom(own);
        own.updateNormalSoldier(), own.updatePeople();
        EXPECT_EQ(own.People, c.people + foretold) << c.look << " " << c.people;
        EXPECT_EQ(own.NormalSoldier, called) << c.look << " " << c.people;
    }
}

TEST_F(PlaceTest, HouseholdsStayAPartOfThePeople) {
    city.MinZhong = city.JunShi = 900;
    for (const char* system : {"U1", "U2", "U3"}) {
        city.getInfluence()->clearFarmlandSystem();
        city.getInfluence()->setEvents(PowerEventId(system));
        for (int season = 0; season < 200; ++season) {
            city.updateNormalSoldier(), city.updatePeople();
            city.ArmyCount = 0; // they march away and don't come back
        }
        EXPECT_GT(city.getExtraContent(City::household), 0.1 * city.People) << system;
        EXPECT_LE(city.getExtraContent(City::household), city.People / 3.0) << system;
        EXPECT_GT(city.getCityFarmer(), 0) << system;
        EXPECT_LE(city.getCityFarmer() + city.getCityWorker() + city.getCityBusinessMan(), city.People)
            << system;
    }
    city.addExtraContent(City::household_big, 1e6), city.addExtraContent(City::household_farm, 1e6);
    EXPECT_GT(city.getCityFarmer(), 0.1 * city.People) << "whoever writes them";
}

TEST_F(PlaceTest, HarvestNeedsHandsAndLand) {
    const double plainHarvest = city.getCityPerFoodWithoutTax();
    EXPECT_GT(plainHarvest, 0);
    city.Tax = 25;
    EXPECT_EQ(city.getCityPerFood(), std::floor(plainHarvest * 0.25 + 0.5));
    EXPECT_EQ(city.getCityPerFoodForPeople(), plainHarvest - city.getCityPerFood());
    city.LevelID = LevelId("L10");
    EXPECT_NEAR(city.getCityPerFoodWithoutTax() / plainHarvest, 1.5 / 1.08, 0.001);
    city.People = city.Area = city.NormalSoldier = 0;
    EXPECT_GT(city.getCityPerFoodWithoutTax(), 0) << "the land feeds 10,000 whoever is counted";
    city.People = 300000;
    EXPECT_EQ(city.getCityPerFoodWithoutTax(), 0) << "too many mouths and no land";
}

TEST_F(PlaceTest, TroopsAndTechnologiesAreListedOnce) {
    city.ArmyStyle = IdList<ArmyStyleKind>("S1,,S4"), city.SpecialArmy = ArmyStyleId("S30");
    for (const char* style : {"S4", "S30", "S12"}) city.addArmyStyle(ArmyStyleId(style));
    EXPECT_EQ(city.ArmyStyle.text(), "S1,S4,S12");
    EXPECT_TRUE(city.isHaveArmyStyle(ArmyStyleId("S30")));
    EXPECT_FALSE(city.isHaveArmyStyle({}));
    city.addBoatStyle(BoatId("B2")), city.addBoatStyle(BoatId("B2"));
    EXPECT_EQ(city.BoatStyle.text(), "B2");
}

TEST_F(PlaceTest, LearningRaisesValuesAndUnlocksTroops) {
    auto rules = std::make_shared<Rules>(*sampleRules());
    CityTechnologyRow row;
    row.ID = TechnologyId("T43"), row.GongYi_City = 7;
    rules->tCityTechnology.push_back(row);
    RunningGame learned(sampleGame({}, rules));
    City& place = plain("C2", "C3");
    EXPECT_TRUE(place.addTechnology(row.ID, 20));
    EXPECT_EQ(place.GongYi, 208);
    EXPECT_EQ(place.ArmyStyle.text(), "S12,S5");
    EXPECT_FALSE(place.addTechnology(row.ID, 20));
    EXPECT_FALSE(place.addTechnology(TechnologyId("T999")));
    EXPECT_EQ(place.GongYi, 208);
}

TEST_F(PlaceTest, DisastersComeInTheirSeasonAndCareSoftensThem) {
    auto rules = std::make_shared<Rules>(*sampleRules());
    for (auto& row : rules->tCityEvent) row.NongYe = 0.5, row.ShengYu = 1.2, row.People = 0.95;
    RunningGame struck(sampleGame({}, rules));
    City& place = plain("C2", "C3");
    place.JianZhu = place.YiXue = 500;
    place.updateEvent(CityEventId("E5"));
    EXPECT_EQ(place.EventID, "E5");
    EXPECT_EQ(place.NongYe, 120); // 200 x (0.5 + 0.1)
    EXPECT_EQ(place.ShengYu, 240);
    EXPECT_EQ(place.People, 99000) << "softened, never undone";
    EXPECT_GE(place.YiXue, 505);
    EXPECT_LE(place.YiXue, 509);
    ASSERT_EQ(struck.world->reports<TurnResult>().size(), 1u);
    EXPECT_EQ(struck.world->reports<TurnResult>()[0].type, 15);

    place.EventID = CityEventId("E3");
    place.setCityEvent();
    EXPECT_EQ(place.EventID, "E3") << "a besieged place has other worries";
    struck.world->objCityStatus[place.CityID] = CityEventId("E9");
    place.setCityEvent();
    EXPECT_EQ(place.EventID, "E9") << "but a plague that spreads gets in";

    struck.world->objCityStatus.clear();
    place.Events = IdList<CityEventKind>("E5,E63");
    auto floods = [&](int month) {
        struck.story->nGameMonth = month;
        int count = 0;
        for (int i = 0; i < 3000; ++i) {
            place.EventID = CityEventId("E2");
            place.setCityEvent();
            count += place.EventID == "E5";
        }
        return count;
    };
    EXPECT_NEAR(floods(5), 300, 60);
    EXPECT_EQ(floods(8), 0);

    place.Events = IdList<CityEventKind>("E10");
    auto riots = [&](int order) {
        int count = 0;
        for (int i = 0; i < 3000; ++i) {
            place.EventID = CityEventId("E2"), place.ZhiAn = order;
            place.setCityEvent();
            count += place.EventID == "E10";
        }
        return count;
    };
    for (int order : {100, 999}) EXPECT_NEAR(riots(order), 150, 60) << "quiet streets prevent none";

    City& own = plain("C4", "C1");
    own.updateEvent(CityEventId("E9"));
    const std::string dead = "人口-" + std::to_string(100000 - own.People) + "人";
    EXPECT_NE(struck.world->reports<TurnResult>().back().content.find(dead), std::string::npos);
}
