#include "data/codes/Places.h"
#include "model/hero/PeopleTest.h"
#include "model/research/Technology.h"

TEST_F(PeopleTest, TheCourtsOrdersChangeWhatThePlayersPlacesMake) {
    City& city = *story().getInfluenceCity(InfluenceId("C1")).front();
    city.LookID = LookId("L3"), city.dealData();
    Speciality& goods = *city.getCitySpeciality().front();
    goods.Capacity = 1;
    const int made = goods.getSpecialityAdd2Pure();
    ASSERT_GT(made, 100);
    EXPECT_EQ(goods.getSpecialityAdd(), made);
    auto order = [](const char* kind, const std::string& object, const std::string& target) {
        Action action;
        action.Style = ActionStyleId(kind), action.ObjectID = object, action.Target = target,
        action.Days = 30;
        story().addAction(action);
    };
    order("R68", city.CityID.text(), "0.2"), order("R68", city.CityID.text(), "0.5");
    EXPECT_NEAR(goods.getSpecialityAdd(), made * 1.8, 1);
    order("R103", "C1", "0.5");
    order("R112", "C1", R"({"别的": 3, ")" + goods.Name + R"(": 1})");
    EXPECT_NEAR(goods.getSpecialityAdd(), made * 1.8, 1);
    city.InfluenceID = InfluenceId("C2"), city.dealData();
    EXPECT_EQ(goods.getSpecialityAdd(), made) << "orders are the player's";
    city.LookID = look::Mine, city.Area = 5, goods.Name = "铁矿", city.dealData();
    EXPECT_TRUE(goods.isDugOut());
    EXPECT_EQ(goods.getSpecialityAdd(), 0) << "its hill is gone";
    city.Area = 100000;
    EXPECT_GT(goods.getSpecialityAdd(), 0);
    goods.Capacity = 0;
    EXPECT_EQ(goods.getSpecialityAdd(), 0);

    struct Case {
        const char* look;
        int count, kept;
    };
    for (auto& c : {Case{"L3", 12000, 9999}, Case{"L3", -5, 0}}) {
        city.LookID = LookId(c.look), city.dealData();
        goods.Count = c.count, goods.dealData();
        EXPECT_EQ(goods.Count, c.kept);
    }
}

TEST_F(PeopleTest, TechnologiesBuildOnEachOther) {
    City& city = *getCity(CityId("C1"));
    CityTechnologyRow mill;
    struct Case {
        const char *asks, *known;
        bool ready;
    };
    for (auto& c : {Case{"T3,T7", "T1,T3,T7", true}, Case{"T3,T7", "T3", false}, Case{"", "T1", false},
                    Case{"T3", "", false}}) {
        mill.Condition = IdList<TechnologyKind>(c.asks), city.TechnologyID = IdList<TechnologyKind>(c.known);
        EXPECT_EQ(isTechnologyReady(mill, &city), c.ready);
    }
}
