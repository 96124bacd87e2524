#include "CourtTest.h"
#include "model/city/City.h"
#include "model/court/Favour.h"
#include "model/influence/Influence.h"

struct ForeignPeople : HeldCourt {
    City& town = *getCity(CityId("C4"));
    void settle(LookId look) {
        town.InfluenceID = power.InfluenceID, town.LookID = look, town.CultureID = culture::Nomad;
        town.People = 1000;
        town.dealData();
    }
};

TEST_F(ForeignPeople, takeOurWaysSoonerForGifts) {
    struct Case {
        int number;
        LookId before, after;
        int paidDays, days;
        const char* name;
    };
    for (const Case& c : {Case{40, look::City3, look::City3, 120, 180, "施恩故土"},
                          {41, look::WesternCity, look::City3, 210, 360, "怀柔远夷"}})
        for (bool pays : {true, false}) {
            SCOPED_TRACE(std::string(c.name) + (pays ? ", with gifts" : ", without"));
            settle(c.before);
            const FavourOrder order = FavourOrder::proposal(c.number);
            ASSERT_EQ(order.place, town.CityID);
            const auto course = order.course();
            EXPECT_EQ(course.days, c.paidDays);
            const double had = store(town);
            power.Money = power.Food = pays ? 1000000 : 99;
            ASSERT_TRUE(order.carryOut().done);
            EXPECT_NE(order.refusal(), "") << "one at a time";
            pass(30);
            for (int other : {40, 41}) EXPECT_TRUE(FavourOrder::proposal(other).places().empty());
            EXPECT_EQ(town.People, pays ? 1100 : 1000);
            pass((pays ? c.paidDays : c.days) - 31);
            EXPECT_EQ(town.CultureID, culture::Nomad);
            pass(1);
            EXPECT_EQ(town.CultureID, culture::Han);
            EXPECT_EQ(told().back(), "：" + town.Name + "完成" + c.name + "。");
            EXPECT_EQ(town.LookID, pays ? c.after : c.before);
            if (!pays) {
                EXPECT_EQ(power.Money + power.Food, 2 * 99);
                continue;
            }
            EXPECT_EQ(town.People, course.people);
            EXPECT_EQ(1000000 - power.Money, course.money);
            EXPECT_EQ(store(town) - had, course.money);
            EXPECT_EQ(1000000 - power.Food, course.food);
        }
}

TEST_F(ForeignPeople, areWonOverByHanRulersAlone) {
    settle(look::City3);
    const FavourOrder order = FavourOrder::proposal(40);
    for (CultureId theirs : {culture::Nomad, culture::Japan, culture::Han}) {
        power.CultureID = theirs;
        EXPECT_EQ(order.refusal(), theirs == culture::Han ? "" : "陛下，没有可执行的据点。") << theirs.text();
    }
    ASSERT_TRUE(order.carryOut().done);
    town.deleteActions(); // as when it falls
    EXPECT_TRUE(running<FavourAtHome>().empty());
    ASSERT_EQ(told().size(), 1u);
    EXPECT_NE(told().front().find("施恩故土中止"), std::string::npos);
}
