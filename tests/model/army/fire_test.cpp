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

TEST_F(FireTest, APlaceAnswersOneArmyADayABesiegerFirst) {
    Army &camps = enemy(30000, 200), &besieges = enemy(9000, 200), &helps = enemy(7000, 200),
         &passes = enemy(8000, 200);
    besieges.AttackCity = helps.AttackCity = place.CityID, passes.MovePath = "1,1";
    for (Army* striker : {&helps, &passes, &besieges}) awaitFire(place, *striker);
    firePlaces();
    EXPECT_LT(besieges.getArmyCount(), 9000) << "the largest before its walls";
    EXPECT_EQ(helps.getArmyCount() + passes.getArmyCount(), 15000);
    const int left = besieges.getArmyCount();
    firePlaces();
    EXPECT_EQ(besieges.getArmyCount(), left) << "nobody struck it on that day";
    EXPECT_EQ(camps.getArmyCount(), 30000) << "who leaves it alone is left alone";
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

TEST_F(FireTest, WhoStrikesInPassingIsAnsweredOnceInTenDaysAndWithFullForce) {
    struct Case {
        const char* what;
        int distance, league, friendly;
        bool beaten, hit;
    };
    for (auto& c :
         {Case{"at war", 300, -1, 20, false, true}, Case{"gone by evening", 1600, -1, 20, false, false},
          Case{"well liked", 300, 0, 80, false, false}, Case{"allied", 300, 1, 80, false, false},
          Case{"on its way home, beaten", 300, -1, 20, true, false}}) {
        game.world->beginRound();
        Army& passes = enemy(900, c.distance);
        relation().isLeague = c.league, relation().Friendly = c.friendly, relation().Rounds = 0;
        passes.isRetreat = c.beaten, passes.MovePath = "1,1";
        awaitFire(place, passes);
        firePlaces();
        const int left = passes.getArmyCount();
        EXPECT_EQ(left < 700, c.hit) << c.what << left;
        awaitFire(place, passes);
        firePlaces();
        EXPECT_EQ(passes.getArmyCount(), left) << c.what;
        passes.removeArmy();
    }
}
