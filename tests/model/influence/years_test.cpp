#include "PowerTest.h"

/// Ten years of power rules alone, for everybody: whatever they do to each other, the records hold together.
TEST_F(PowerTest, TenYearsLeaveNoBrokenRecord) {
    for (int round = 0; round < 360; ++round) {
        for (Influence* p : story().getInfluenceList()) p->refreshUseFoodPerDay();
        for (int day = 0; day < 10; ++day)
            for (Influence* p : story().getInfluenceList()) p->useFood();
        story().updateRound(1);
        std::vector<InfluenceId> shown;
        for (Influence* p : story().getInfluenceList()) shown.push_back(p->InfluenceID);
        for (InfluenceId id : shown)
            if (Influence* p = getInfluence(id)) p->refreshInfluence();
        // A mutiny within the player's lands, an end in hunger …: nobody may be left in a power that is gone.
        for (Hero& h : story().tHero)
            ASSERT_TRUE(!h.InfluenceID || getInfluence(h.InfluenceID))
                << h.HeroID.text() << " in round " << round;
        for (City& c : story().tCity)
            ASSERT_TRUE(!c.InfluenceID || getInfluence(c.InfluenceID)) << c.CityID.text();
        for (Army& a : story().tArmy)
            ASSERT_TRUE(!a.InfluenceID || getInfluence(a.InfluenceID)) << a.ArmyID.text();
        for (Influence* p : story().getInfluenceList()) {
            ASSERT_TRUE(p->Leader() && p->Leader()->InfluenceID == p->InfluenceID) << p->InfluenceID.text();
            ASSERT_TRUE(!p->CounsellorID || p->Counsellor()->InfluenceID == p->InfluenceID)
                << p->InfluenceID.text();
        }
        game.world->beginRound();
        story().sweep();
    }
    EXPECT_GT(story().getInfluenceList().size(), 0u);
    GlobalConstant::isGameOver = false;
}
