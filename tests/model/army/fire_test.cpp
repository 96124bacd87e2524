#include "ArmyTest.h"

class FireTest : public ArmyTest {
  protected:
    FireTest() : place(*story().getInfluenceCity(InfluenceId("C2"), PlaceKind::AnyCity).front()) {
        for (City& other : story().tCity) // no other walls are in reach
            if (&other != &place) other.InfluenceID = InfluenceId("C3"), other.dealData();
        place.ArmyCount = 40000, place.dealData();
        relation().isLeague = -1;
    }
    LeagueRow& relation() { return *getInfluence(InfluenceId("C2"))->getLeagueInfo(InfluenceId("C3")); }
    Army& enemy(int men, int distance) {
        const MapPoint centre = World::getCenterPoint(place);
        return army("C3", men, centre.x + distance, centre.y);
    }
    City& place;
};

TEST_F(FireTest, APlaceFiresAtOneArmyADayABesiegerFirst) {
    Army &camps = enemy(30000, 900), &besieges = enemy(9000, 200), &helps = enemy(7000, 200);
    besieges.AttackCity = helps.AttackCity = place.CityID;
    for (Army* striker : {&helps, &besieges}) awaitFire(place, *striker);
    firePlaces();
    EXPECT_LT(besieges.getArmyCount(), 9000) << "the largest before its walls";
    EXPECT_EQ(helps.getArmyCount(), 7000);
    EXPECT_EQ(camps.getArmyCount(), 30000);
    firePlaces();
    EXPECT_LT(camps.getArmyCount(), 30000) << "nobody struck it on that day";
    const int left = camps.getArmyCount();
    firePlaces();
    EXPECT_EQ(camps.getArmyCount(), left) << "who only stands there is hit once in ten days";
    game.world->beginRound();
    firePlaces();
    EXPECT_LT(camps.getArmyCount(), left);
}

TEST_F(FireTest, APlaceDoesntAnswerForItsLastLord) {
    Army& besieger = enemy(30000, 200);
    besieger.AttackCity = place.CityID;
    awaitFire(place, besieger);
    place.InfluenceID = InfluenceId("C1"), place.dealData();
    LeagueRow& strangers = *getInfluence(InfluenceId("C1"))->getLeagueInfo(InfluenceId("C3"));
    strangers.isLeague = strangers.Friendly = 0;
    firePlaces();
    EXPECT_EQ(besieger.getArmyCount(), 30000);
}

TEST_F(FireTest, WhoHasComeForAnotherPlaceOnlyPassesByThisOne) {
    for (auto errand : {&Army::AttackCity, &Army::TargetCity}) {
        game.world->beginRound();
        Army& comes = enemy(30000, 200);
        comes.*errand = story().getInfluenceCity(InfluenceId("C3"), PlaceKind::AnyCity).front()->CityID;
        int hits = 0;
        for (int day = 0, men = comes.getArmyCount(); day < 10; ++day, men = comes.getArmyCount()) {
            awaitFire(place, comes);
            firePlaces();
            hits += comes.getArmyCount() < men;
        }
        EXPECT_EQ(hits, 1);
        comes.removeArmy();
    }
}

TEST_F(FireTest, OnlyEnemiesWithinReachAreHitInPassing) {
    struct Case {
        const char* what;
        int distance, league;
        bool beaten, hit;
    };
    for (auto& c : {Case{"at war", 1400, -1, false, true}, Case{"too far away", 1600, -1, false, false},
                    Case{"at peace", 300, 0, false, false}, Case{"allied", 300, 1, false, false},
                    Case{"on its way home, beaten", 300, -1, true, false}}) {
        Army& passes = enemy(9000, c.distance);
        relation().isLeague = c.league, passes.isRetreat = c.beaten;
        EXPECT_EQ(placeAgainst(passes), c.hit ? &place : nullptr) << c.what;
        firePlaces();
        EXPECT_EQ(passes.getArmyCount() < 9000, c.hit) << c.what;
        EXPECT_GE(passes.getArmyCount(), 8100) << "and keep clear of the worst";
        passes.removeArmy();
    }
}
