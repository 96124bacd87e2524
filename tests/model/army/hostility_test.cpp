#include "ArmyTest.h"
#include "data/codes/Places.h"
#include "model/army/Hostility.h"
#include "model/influence/Bonds.h"

class HostilityTest : public ArmyTest {
  protected:
    Influence &we = *getInfluence(InfluenceId("C1")), &friendly = *getInfluence(InfluenceId("C2")),
              &enemy = *getInfluence(InfluenceId("C3"));
    void SetUp() override { ally(we, friendly, 36), we.setInfluenceEnemy(enemy.InfluenceID); }
};

TEST_F(HostilityTest, NobodyStrikesAFriendToHelpAFriend) {
    Army &ours = army("C1", 9000), &ally2 = army("C2", 3000, 550), &victim = army("C4", 3000, 560);
    ally(we, *victim.getInfluence(), 36);
    ally2.AttackArmy = victim.ArmyID, ally2.dealData();
    EXPECT_EQ(aimAt(ours, ally2), Aim::None) << "he is bound to both sides";
    Army& robber = army("C3", 3000, 540);
    EXPECT_EQ(aimAt(ours, robber), Aim::InPassing);
    robber.removeArmy();
    day();
    EXPECT_TRUE(we.isLeagueWithInfluence(friendly.InfluenceID));
    EXPECT_EQ(ours.Kills, 0);
}

TEST_F(HostilityTest, ATreatyMadeDuringASiegeHolds) {
    City& place = *story().getInfluenceCity(friendly.InfluenceID, PlaceKind::AnyCity).front();
    const MapPoint gate = World::getCenterPoint(place);
    Army& ours = army("C1", 9000, gate.x, gate.y);
    ours.AttackCity = place.CityID, ours.dealData();
    EXPECT_EQ(aimAt(ours, place), Aim::None);
    round();
    EXPECT_TRUE(we.isLeagueWithInfluence(friendly.InfluenceID));
    EXPECT_NE(ours.AttackCity, place.CityID) << "and he has given it up";
    // It counts until its last day.
    LeagueRow& bond = *we.getLeagueInfo(friendly.InfluenceID);
    bond.Friendly = 40, bond.BeginRound = story().nGameRounds, bond.Rounds = 2;
    ours.AttackCity = place.CityID;
    EXPECT_EQ(aimAt(ours, place, true, {19}), Aim::None);
    EXPECT_EQ(aimAt(ours, place, true, {20}), Aim::None) << "the player hasn't declared a war since";
    we.setInfluenceEnemy(friendly.InfluenceID);
    EXPECT_EQ(aimAt(ours, place, true, {20}), Aim::Task);
}

TEST_F(HostilityTest, PeopleWithoutArmsBeginNoWar) {
    City& gate = *story().getInfluenceCity(InfluenceId("C4"), PlaceKind::AnyCity).front();
    gate.LookID = look::PaintedPass, gate.dealData();
    const MapPoint there = World::getCenterPoint(gate), cell = game.world->cellAt({gate.nX, gate.nY});
    Army &party = army("C1", 200, there.x, there.y, "T3"), &field = army("C1", 9000, there.x, there.y);
    for (Army* one : {&party, &field})
        one->saveMovePath(std::to_string(cell.x) + "," + std::to_string(cell.y));
    Influence& owner = *gate.getInfluence();
    we.setInfluenceFriendly(owner, 20);
    EXPECT_EQ(aimAt(party, gate), Aim::TurnsBack);
    EXPECT_EQ(aimAt(field, gate), Aim::Task);
    party.isRetreat = 1;
    EXPECT_EQ(aimAt(party, gate), Aim::None) << "who goes home may pass";
    party.isRetreat = 0;
    gate.LookID = CityFields().LookID, gate.dealData();
    EXPECT_EQ(aimAt(party, gate), Aim::None) << "other places don't concern him";
    we.setInfluenceEnemy(owner.InfluenceID);
    EXPECT_EQ(aimAt(party, gate), Aim::None) << "a caravan conquers no towns";
    gate.LookID = look::PaintedPass, gate.dealData();
    EXPECT_EQ(aimAt(party, gate), Aim::Task) << "but has to get through";
    gate.LookID = look::Scenic, gate.InfluenceID.clear(), gate.dealData();
    EXPECT_EQ(aimAt(party, gate), Aim::None) << "no robbers live in a tomb";
}

TEST_F(HostilityTest, WhoStandsToFightFights) {
    for (const char* work : {"T6", "T7", "T9"}) {
        Army &ours = army("C1", 20000, 500, 500, work), &theirs = army("C3", 10000, 550);
        theirs.AttackCity = we.getCityList().front()->CityID, theirs.dealData();
        for (int i = 0; i < 3 && theirs.isAlive(); ++i) ours.actionStayAttack();
        EXPECT_TRUE(!theirs.isAlive() || theirs.getArmyCount() < 7000)
            << work << ' ' << theirs.getArmyCount();
        if (theirs.isAlive()) theirs.removeArmy();
        ours.removeArmy();
    }
}

TEST_F(HostilityTest, ACampRestsEvenUnderBlows) {
    Army &camp = army("C1", 20000, 500, 500, "T5"), &theirs = army("C3", 30000, 550);
    theirs.AttackArmy = camp.ArmyID, theirs.dealData();
    theirs.moveRound();
    EXPECT_LT(camp.getArmyCount(), 20000);
    camp.actionStayAttack();
    EXPECT_EQ(theirs.getArmyCount(), 30000);
    EXPECT_FALSE(camp.AttackArmy);
}

TEST_F(HostilityTest, WhoTurnsBackSaysWhy) {
    const City& place = *story().getInfluenceCity(friendly.InfluenceID, PlaceKind::AnyCity).front();
    auto told = [&](CityId Army::*order) {
        Army& ours = army("C1", 9000);
        ours.*order = place.CityID, ours.MovePath = "1,1", ours.dealData();
        ours.dealAfterMoving();
        std::string text;
        for (const TurnResult& line : std::exchange(game.world->reports<TurnResult>(), {}))
            text += line.content;
        return text;
    };
    EXPECT_TRUE(told(&Army::AttackCity).starts_with(place.Name + "已归盟友" + friendly.InfluenceName));
    EXPECT_NE(told(&Army::TargetCity).find(place.Name + "已不在我方手中"), std::string::npos);
}
