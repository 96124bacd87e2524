#include "OrdersTest.h"
#include "model/orders/OrderChance.h"
#include "model/orders/RecruitOrder.h"

TEST_F(Orders, theLearnedAndThoseCloseToTheirRulerMeetMore) {
    Hero& officer = *getHero(man());
    power.setCounsellor({});
    officer.Friendly = power.Leader()->Friendly;
    officer.Knowledge = 80, officer.TanSuo = officer.TianJi = 0, place.MinZhong = 500;
    // 100 × (0.6 … 1.2) must stay a whole point below 50 + 40 + 5
    EXPECT_NEAR(anyOrder.chance(officer, place), (94 - 60) / 60.0, 1e-9);
    int met = 0;
    for (int i = 0; i < 4000; ++i) met += int(anyOrder.chosen({officer.HeroID}, place).size());
    EXPECT_NEAR(met / 40.0, anyOrder.percent(officer, place), 4);
    officer.Knowledge = 150, officer.TanSuo = officer.TianJi = 1;
    EXPECT_EQ(anyOrder.percent(officer, place), 100);
    officer.Friendly += officer.Friendly < 500 ? 112 : -112;
    EXPECT_EQ(anyOrder.percent(officer, place), 0);
}

TEST_F(Orders, cityEventsGetThoseWhomTheLotChoseOnceTheAnswerWasRead) {
    Hero& officer = *getHero(man());
    officer.Friendly = power.Leader()->Friendly, officer.Knowledge = 150, officer.TanSuo = officer.TianJi = 1;
    place.NormalSoldier = 5000, power.Money = 100000;
    std::vector<std::string> events;
    cityEvents = [&](const std::vector<HeroId>& officers, const std::string& scene) {
        events.push_back(scene + " " + officers.front().text());
    };
    const Outcome outcome = RecruitOrder{place.CityID, officer.HeroID, 100}.carryOut();
    ASSERT_TRUE(outcome.done) << outcome.words;
    EXPECT_TRUE(events.empty());
    outcome.then();
    EXPECT_EQ(events, std::vector{"S17 " + officer.HeroID.text()});
    cityEvents = nullptr;
}
