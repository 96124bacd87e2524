#include "CourtTest.h"
#include "model/court/Relief.h"

struct ReliefOfCalamities : HeldCourt {
    ReliefOfCalamities() {
        place.People = 100000, place.ArmyCount = 10000, place.NormalSoldier = 0, place.Area = 50000;
        place.NongYe = 300, place.NongGeng = 200, place.XuMu = 100, place.ShangYe = 250, place.GongYe = 150;
        place.YiXue = 200, place.XueShu = 100;
        place.NearCity = IdList<CityKind>("C2,C4,C5,C3");
        for (const char* id : {"C2", "C4", "C5"}) {
            City& near = *getCity(CityId(id));
            near.nX = place.nX + 500, near.nY = place.nY, near.LookID = look::City2,
            near.InfluenceID = id == std::string("C5") ? InfluenceId("C2") : power.InfluenceID;
            near.dealData();
        }
        official.GongXin = official.ShenNong = official.YiShu = 1;
        governor.Control = governor.Power = 50;          // riots spread under him
        story().nGameYear = 198, story().nGameMonth = 3; // and all else in that month
        official.Control = 63, official.Power = official.Intelligence = official.Knowledge = 50;
    }
};

TEST_F(ReliefOfCalamities, costsWhatTheCalamityHasStruckAndKeepsItAway) {
    struct Case {
        int number;
        CityEventId event;
        int stricken, suffering, money, food;
    };
    for (const Case& c : {Case{14, state::Riot, 4546, 8000, 944, 800},
                          {16, state::Plague, 4410, 8000, 2790, 800},
                          {15, state::Locusts, 900000, 54000, 13282, 5400}}) {
        official.isAction = 0, place.EventID = state::Normal;
        EXPECT_NE(ReliefOrder::proposal(c.number).refusal(), "") << "nothing to relieve";
        place.EventID = c.event;
        const ReliefOrder order = ReliefOrder::proposal(c.number);
        EXPECT_EQ(order.official, official.HeroID) << "nobody else has the skill";
        EXPECT_EQ(order.stricken(), c.stricken);
        EXPECT_EQ(order.suffering(), c.suffering);
        EXPECT_EQ(order.money(), c.money);
        EXPECT_EQ(order.food(), c.food);
        EXPECT_EQ(order.days(), 42);
        power.Money = c.money - 1, power.Food = c.food;
        EXPECT_EQ(order.refusal(), "金钱不足。");
        power.Money = c.money, power.Food = c.food - 1;
        EXPECT_EQ(order.refusal(), "军粮不足。");
        power.Food = c.food;
        EXPECT_NE(order.advice().find(getCity(CityId("C2"))->Name + "、" + getCity(CityId("C4"))->Name),
                  std::string::npos)
            << order.advice();
        const double before = store(place);
        const int people = place.People, farming = place.NongYe;
        EXPECT_EQ(order.carryOut().words, "臣，立即执行。（预计持续42天）");
        EXPECT_EQ(power.Money + power.Food, 0);
        EXPECT_EQ(store(place), before + c.money);
        EXPECT_TRUE(place.People == people && place.NongYe == farming) << "what is lost stays lost";
        EXPECT_TRUE(official.isAction);
        EXPECT_FALSE(order.carryOut().done);
        official.isAction = 0;
        EXPECT_NE(ReliefOrder::proposal(c.number).advice().find("尚余42天"), std::string::npos);
    }
    pass(41);
    EXPECT_EQ(running<LocustRelief>(place.CityID).size(), 1u);
    pass(1);
    EXPECT_TRUE(running<LocustRelief>(place.CityID).empty());
    EXPECT_EQ(told().size(), 3u);
}

TEST_F(ReliefOfCalamities, costsMoreForEachCityOfOursNextToIt) {
    place.EventID = state::Locusts, story().nGameMonth = 8;
    const ReliefOrder order = ReliefOrder::proposal(15);
    EXPECT_EQ(order.money(), 13282) << "also while no swarm flies";
    EXPECT_TRUE(order.advice().starts_with("眼下蝗虫不会蔓延到我方邻城，也不会从邻城传入，暂不必治理"));
    story().nGameMonth = 3;
    for (const char* id : {"C2", "C4"}) getCity(CityId(id))->EventID = state::Locusts;
    EXPECT_TRUE(order.advice().starts_with("治理期间，蝗虫不再从邻城传入；")) << order.advice();
    place.NearCity = IdList<CityKind>("C2,C5"), place.dealData();
    EXPECT_EQ(order.money(), 11385);
    getCity(CityId("C2"))->LookID = look::Town, getCity(CityId("C2"))->dealData();
    EXPECT_EQ(order.money(), 9487);
}
