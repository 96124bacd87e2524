#include "PlaceTest.h"

TEST_F(PlaceTest, ValuesStayInTheirBounds) {
    city.ZhiAn = 1000, city.NongYe = 0;
    city.People = 1000, city.ArmyCount = 5000, city.NormalSoldier = 700000;
    city.dealData();
    EXPECT_EQ(city.ZhiAn, 999);
    EXPECT_EQ(city.NongYe, 1);
    EXPECT_EQ(city.ArmyCount, 2000) << "two soldiers for each of the people";
    EXPECT_EQ(city.NormalSoldier, 600000);
    city.InfluenceID = InfluenceId("C1"), city.ArmyCount = 5000;
    city.dealData();
    EXPECT_EQ(city.ArmyCount, 5000) << "the player answers for his garrisons himself";
    city.InfluenceID.clear(), city.People = -5;
    city.dealData();
    EXPECT_EQ(city.People, 0);
    EXPECT_EQ(city.ArmyCount, 0);
}

TEST_F(PlaceTest, WoundedReturnToTheGarrisonOrHome) {
    struct Case {
        const char* level;
        int people, garrison, wounded, medicine, healed, sentHome;
    };
    for (auto& c : {Case{"L2", 100000, 0, 500, 100, 0, 0}, Case{"L5", 100000, 0, 10000, 100, 6500, 0},
                    Case{"L3", 1000, 1900, 500, 1, 500, 400}}) {
        SCOPED_TRACE(c.level);
        city.LevelID = LevelId(c.level), city.People = c.people, city.ArmyCount = c.garrison;
        city.HurtSoldier = c.wounded, city.YiXue = c.medicine, city.NormalSoldier = 0;
        city.recoverHurtSoldier();
        EXPECT_EQ(city.HurtSoldier, c.wounded - c.healed);
        EXPECT_EQ(city.NormalSoldier, c.sentHome);
        EXPECT_EQ(city.ArmyCount, c.garrison + c.healed - c.sentHome);
    }
}

TEST_F(PlaceTest, APlaceRisesByItsValuesAndThePlayersCityByWhatItWasGiven) {
    auto grow = [](City& c, const char* level) {
        for (auto& d : City::DEVELOPMENT) c.*d.value = 999;
        c.People = 5000000, c.LevelID = LevelId(level);
    };
    grow(city, "L4");
    city.updateLevel();
    EXPECT_EQ(city.LevelID, "L5") << "one step a season";
    grow(city, "L10");
    city.updateLevel();
    EXPECT_EQ(city.LevelID, "L10");

    City& own = plain("C1", "C1");
    grow(own, "L3");
    own.People = 500000;
    own.updateLevel();
    EXPECT_EQ(own.LevelID, "L4");
    ASSERT_TRUE(own.ExtraContent.nextboom && own.ExtraContent.need);
    EXPECT_EQ(*own.ExtraContent.nextboom, 500);
    own.updateLevel();
    EXPECT_EQ(own.LevelID, "L4") << "it lacks prosperity";
    own.setBoom(499);
    EXPECT_FALSE(own.isNeedOK());
    own.setBoom(1);
    own.ExtraContent.need = {{"青砖", 100}};
    own.setNeed("青砖", -40);
    EXPECT_FALSE(own.isNeedOK());
    own.setNeed("青砖", -400);
    own.updateLevel();
    EXPECT_EQ(own.LevelID, "L5");
    own.setBoom(-1000);
    EXPECT_EQ(own.getBoom(), 0);
}

TEST_F(PlaceTest, ExtraContentReadsItsDefaultsAndKeepsItsBounds) {
    city.People = 101;
    EXPECT_EQ(city.getExtraContent(City::household), 19);
    city.addExtraContent(City::household, 40);
    city.People = 1000;
    EXPECT_EQ(city.getExtraContent(City::household), 40);
    EXPECT_EQ(city.getExtraContent(City::earth), 1);
    struct Case {
        City::Extra key;
        double written, kept;
    };
    for (auto& c : {Case{City::money, -5, 0}, Case{City::supervise, -5, -5}, Case{City::earth, 0.3, 0.5},
                    Case{City::earth, 7, 5}}) {
        city.addExtraContent(c.key, c.written);
        EXPECT_EQ(city.getExtraContent(c.key), c.kept) << c.key;
    }
    CityExtra back(city.ExtraContent.text());
    EXPECT_EQ(back.earth, 5);
    EXPECT_EQ(back.household, 40);

    CityExtra broken("{no json");
    EXPECT_EQ(broken.text(), "{no json");
    broken.money = 7;
    EXPECT_EQ(CityExtra(broken.text()).money, 7) << "what was unreadable gives way to what is new";
}

TEST_F(PlaceTest, NewPlacesAreTiedToTheirNeighbours) {
    City draft = city;
    draft.CityID.clear(), draft.NearCity.clear();
    draft.LookID = LookId("L9");
    draft.nX += 100;
    City* town = draft.addCity();
    ASSERT_TRUE(town);
    EXPECT_NE(town->CityID, city.CityID);
    town->setNearCity(town->nX, town->nY, 1000);
    EXPECT_TRUE(town->NearCity.has(city.CityID));
    EXPECT_FALSE(town->NearCity.has(town->CityID));
    town->setNewCityToNearCity();
    EXPECT_TRUE(city.NearCity.has(town->CityID));

    draft.LookID = LookId("L13"); // scenic places stand in the lists of others and keep none
    City* hill = draft.addCity();
    hill->setNearCity(hill->nX, hill->nY, 1000);
    hill->setNewCityToNearCity();
    EXPECT_TRUE(hill->NearCity.empty());
    EXPECT_TRUE(city.NearCity.has(hill->CityID));
}
