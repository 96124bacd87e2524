#include "CourtTest.h"
#include "model/court/Errand.h"

struct Errands : CourtMeeting {
    Hero& official = man(seat);
    City &owned = *getCity(CityId("C3")), &given = *getCity(CityId("C2"));
};

TEST_F(Errands, WhoIsCorruptEnoughKeepsSomethingForHimself) {
    struct Case {
        double corrupted;
        int money, houses, servants;
    };
    for (const Case& c : std::initializer_list<Case>{
             {15, 0, 0, 0}, {15.1, 15100, 1, 3}, {30, 30000, 3, 7}, {40, 40000, 5, 10}, {41.5, 41500, 7, 15}})
        for (City* place : {&given, &owned}) {
            official.ExtraContent.properties.clear();
            if (place == &owned) official.addExtraContent(Holding::Money, owned.CityID, 1);
            graft(official, c.corrupted, &given);
            auto has = [&](Holding kind) { return official.getExtraContent(kind, place->CityID); };
            EXPECT_EQ(has(Holding::Money), c.money + (place == &owned)) << c.corrupted;
            EXPECT_EQ(has(Holding::House), c.houses) << c.corrupted;
            EXPECT_EQ(has(Holding::Servant), c.servants) << c.corrupted;
        }
    official.ExtraContent.properties.clear();
    graft(official, 50, nullptr);
    EXPECT_TRUE(official.getCity2ExtraContent().empty());
}

TEST_F(Errands, WhoHasDiedOrLeftBringsNothingHome) {
    const Errand errand = Errand::of(official);
    EXPECT_EQ(errand.official(), &official);
    EXPECT_EQ(errand.whyLost(), "");
    official.setInfluence(InfluenceId("C2"));
    EXPECT_EQ(errand.official(), nullptr);
    EXPECT_EQ(errand.whyLost(), official.getFullName() + "已不为我方效力");
    official.setInfluence(power.InfluenceID);
    official.setDeath();
    EXPECT_EQ(errand.whyLost(), official.getFullName() + "已故");
}
