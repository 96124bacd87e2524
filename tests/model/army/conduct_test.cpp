#include "ArmyTest.h"
#include "data/codes/Places.h"
#include "model/army/Ashore.h"
#include "model/army/Bound.h"
#include "model/army/Conduct.h"
#include "model/army/Hostility.h"
#include "model/goods/Speciality.h"
#include "model/influence/Announce.h"
#include "model/influence/Bonds.h"

/// What an army does besides fighting for its goal: it goes home, moves house, gives up, and says so.
class ConductTest : public ArmyTest {
  protected:
    Influence &we = *getInfluence(InfluenceId("C1")), &cool = *getInfluence(InfluenceId("C2")),
              &enemy = *getInfluence(InfluenceId("C3"));
    City &home = *we.getCityList().front(), &theirs = *cool.getCityList(PlaceKind::AnyCity).front();
    void SetUp() override {
        we.setInfluenceFriendly(cool, 20), we.setInfluenceEnemy(enemy.InfluenceID);
        game.world->reports<TurnResult>().clear();
    }
    Army& before(City& place, int men = 9000) {
        const MapPoint gate = World::getCenterPoint(place), cell = game.world->cellAt(gate);
        Army& ours = army("C1", men, gate.x + 150, gate.y);
        ours.saveMovePath(std::to_string(cell.x) + "," + std::to_string(cell.y));
        return ours;
    }
    std::string told() {
        std::string text;
        for (const TurnResult& line : std::exchange(game.world->reports<TurnResult>(), {}))
            text += line.content;
        return text;
    }
    void flood(const Army& army, char code) {
        const MapPoint cell = game.world->cellAt({army.ArmyX, army.ArmyY});
        game.world->changeMapMatrix(cell.y * game.world->terrain.columns + cell.x, code);
    }
};

/// A siege ends without a fight when the war does, or when somebody else was faster: the player reads which.
TEST_F(ConductTest, WhyAGoalIsGivenUpIsSaidAsItWas) {
    for (bool changesHands : {false, true}) {
        Army& ours = before(theirs);
        ours.AttackCity = theirs.CityID, setFoe(ours, changesHands ? enemy.InfluenceID : cool.InfluenceID);
        ours.dealAfterMoving();
        const std::string text = told();
        EXPECT_EQ(text.find("易主") != std::string::npos, changesHands) << text;
        EXPECT_EQ(text.find("与" + cool.InfluenceName + "已经罢兵") != std::string::npos, !changesHands)
            << text;
        ours.removeArmy();
    }
}

TEST_F(ConductTest, HuntersReadWhatBecameOfTheirQuarry) {
    for (const char* kind : {"T2", "T3", "T4"}) {
        Army &ours = before(theirs), &quarry = army("C3", 200, 900, 900, kind);
        City& refuge = *enemy.getCityList().front();
        ours.AttackArmy = quarry.ArmyID;
        quarry.setArmyInside(refuge.CityID);
        EXPECT_NE(told().find("追击的" + quarry.Name + "已退入" + refuge.Name), std::string::npos) << kind;
        EXPECT_TRUE(ours.isRetreat);
        ours.removeArmy();
    }
}

/// Who was paid to cheer an army finds it even behind walls.
TEST_F(ConductTest, EncouragementIsntLostWhenTheArmyIsHomeFirst) {
    Army& ours = before(home);
    ours.Morale = 20, ours.addEncourageAction(5, 8);
    ours.setArmyInside(home.CityID);
    EXPECT_EQ(ours.Morale, 20 + Army::ENCOURAGEMENT);
    EXPECT_NE(told().find("犒赏"), std::string::npos);
}

TEST_F(ConductTest, WhoGoesHomeOrMovesHouseStrikesOnlyThoseAtWar) {
    struct Case {
        const char* what;
        bool isPass, retreats, moves;
        Aim cool, atWar;
    };
    for (auto& c : {Case{"on the march", false, false, false, Aim::InPassing, Aim::InPassing},
                    Case{"moving house", false, false, true, Aim::None, Aim::InPassing},
                    Case{"going home", false, true, true, Aim::None, Aim::InPassing},
                    Case{"moving house through a pass", true, false, true, Aim::Task, Aim::Task},
                    Case{"going home through a pass", true, true, true, Aim::None, Aim::Task}}) {
        theirs.LookID = c.isPass ? look::PaintedPass : CityFields().LookID, theirs.dealData();
        Army& ours = before(theirs);
        ours.isRetreat = c.retreats;
        if (c.moves) ours.TargetCity = home.CityID;
        EXPECT_EQ(aimAt(ours, theirs), c.cool) << c.what;
        LeagueRow& bond = *we.getLeagueInfo(cool.InfluenceID);
        bond.isLeague = -1;
        EXPECT_EQ(aimAt(ours, theirs), c.atWar) << c.what;
        bond.isLeague = 0;
        ours.removeArmy();
    }
}

TEST_F(ConductTest, WhoTurnsHisBackOnAPortIsLetGo) {
    theirs.LookID = look::PaintedPass, theirs.dealData();
    we.setInfluenceEnemy(cool.InfluenceID);
    const MapPoint gate = World::getCenterPoint(theirs), cell = game.world->cellAt(gate);
    Army& ours = army("C1", 9000, gate.x + 150, gate.y);
    ours.isRetreat = 1;
    auto way = [&](int step) { // two cells to either side
        return std::to_string(cell.x + 2 * step) + "," + std::to_string(cell.y) + "_" +
               std::to_string(cell.x + 3 * step) + "," + std::to_string(cell.y);
    };
    ours.MovePath = way(1);
    EXPECT_FALSE(isBarredBy(ours, theirs));
    ours.MovePath = std::to_string(cell.x) + "," + std::to_string(cell.y) + "_" + way(-1);
    EXPECT_TRUE(isBarredBy(ours, theirs)) << "he has to get through";
}

TEST_F(ConductTest, AGoalWithANewLordIsGivenUpInPeace) {
    Army &ours = before(theirs), &far = army("C1", 9000, theirs.nX + 5000, theirs.nY);
    ours.AttackCity = far.AttackCity = theirs.CityID;
    for (int i = 0; i < 3; ++i) day();
    EXPECT_FALSE(we.isEnemyWithInfluence(cool.InfluenceID))
        << "nor does he strike it as somebody who passes by";
    EXPECT_FALSE(ours.AttackCity || far.AttackCity);
    const std::string text = told();
    EXPECT_NE(text.find(theirs.Name + "已易主，尚未与其开战，城下不可久留，只得撤回"), std::string::npos)
        << text;
    EXPECT_NE(text.find(theirs.Name + "已易主，尚未与其开战，请另下号令"), std::string::npos) << text;
    EXPECT_TRUE(ours.isRetreat);
    EXPECT_FALSE(far.isRetreat);
}

TEST_F(ConductTest, WhoeverHuntsTurnsBackWhenTheQuarryIsGoneAndSaysWhy) {
    City& refuge = *enemy.getCityList().front();
    auto hunt = [&](auto vanish) {
        Army &ours = army("C1", 9000), &quarry = army("C3", 4000, 1500);
        const std::string name = quarry.Name;
        ours.AttackArmy = quarry.ArmyID, ours.MovePath = "9,9_10,10", ours.dealData();
        vanish(quarry);
        ours.dealAfterMoving();
        EXPECT_FALSE(ours.AttackArmy);
        EXPECT_TRUE(ours.isRetreat);
        const std::string text = told();
        EXPECT_NE(text.find("追击的" + name), std::string::npos) << text;
        ours.removeArmy();
        return text;
    };
    EXPECT_NE(hunt([&](Army& a) { a.setArmyInside(refuge.CityID); }).find("已退入" + refuge.Name),
              std::string::npos);
    EXPECT_NE(hunt([](Army& a) { a.removeArmy(); }).find("溃散"), std::string::npos);
    EXPECT_NE(hunt([&](Army& a) { ally(we, *a.getInfluence(), 36); }).find("友军"), std::string::npos);
}

TEST_F(ConductTest, WhateverItWasSentForIsRememberedAtAPass) {
    for (auto& [work, words] :
         {std::pair{R"({"command":2})", "原定前去筑垒"}, std::pair{"", "原定开赴别处"}}) {
        Army& ours = before(theirs);
        ours.Business = work;
        holdUp(ours, theirs.CityID);
        ours.AttackCity = theirs.CityID, ours.MovePath.clear(), ours.dealData();
        holdUp(ours, theirs.CityID); // on the second day it is after nothing else
        EXPECT_EQ(boundWords(ours), words);
        ours.removeArmy();
    }
}

TEST_F(ConductTest, NobodyStrikesWhileConfused) {
    Army &tower = army("C1", 20000, 500, 500, "T6"), &near = army("C3", 9000, 550);
    tower.setArmyChaos(5);
    tower.actionStayAttack();
    EXPECT_EQ(near.getArmyCount(), 9000);
    tower.setArmyNormal();
    tower.actionStayAttack();
    EXPECT_LT(near.getArmyCount(), 9000);
}

TEST_F(ConductTest, TiredMenRunAwayWhereTheyFindNoCamp) {
    for (const auto& [ground, money, camps] :
         {std::tuple('0', 5000, true), {'0', 0, false}, {'h', 5000, false}, {'4', 5000, false}}) {
        Army& ours = army("C1", 9000);
        const ArmyId id = ours.ArmyID;
        we.Money = money, ours.Morale = 12;
        flood(ours, ground);
        for (int day = 0; day < 12 && getArmy(id) && ours.kind() == Army::Field; ++day)
            ours.refreshMoralePerTurn();
        EXPECT_EQ(getArmy(id) != nullptr, camps) << ground << money;
        if (!camps) continue;
        EXPECT_EQ(ours.kind(), Army::Camp);
        EXPECT_LT(we.Money, money) << "it has its price";
        ours.removeArmy();
    }
}

TEST_F(ConductTest, ABesiegerGoesAshoreWhereHeCan) {
    Army& ours = before(theirs);
    ours.MovePath.clear();
    EXPECT_FALSE(goesAshore(ours, theirs)) << "he stands on dry ground";
    flood(ours, '4');
    ASSERT_TRUE(goesAshore(ours, theirs));
    EXPECT_FALSE(ours.MovePath.empty());
    ours.MovePath.clear();
    for (int cell = 0; cell < game.world->terrain.columns * game.world->terrain.rows; ++cell)
        game.world->changeMapMatrix(cell, '4');
    EXPECT_FALSE(goesAshore(ours, theirs)) << "there is only water";
}

TEST_F(ConductTest, ACaravanWithoutItsLeaderLeavesItsGoodsInAPlaceOfOurs) {
    Army& caravan = army("C1", 200, home.nX, home.nY, "T2");
    Speciality& goods = *story().getCitySpecialityList(home.CityID, 1000).front();
    caravan.RetreatCity = home.CityID, caravan.Business = goods.SpecialityID.text() + ",50";
    caravan.dealData();
    const std::string fate = caravan.fateWithout(caravan.LeaderID);
    const int people = home.People;
    auto stored = [&] {
        double count = 0;
        for (auto& load : home.Store.goods) count += load.name == goods.Name ? load.count : 0;
        return count;
    };
    const double before = stored();
    caravan.removeOfficer(caravan.LeaderID);
    EXPECT_EQ(home.People, people + 200);
    EXPECT_EQ(stored(), before + 50);
    EXPECT_NE(told().find(fate), std::string::npos);
}

TEST_F(ConductTest, ACarefulLeaderLiftsAHopelessSiegeAtOnceAndSaysSo) {
    we.setInfluenceEnemy(cool.InfluenceID);
    theirs.ArmyCount = 40000, theirs.dealData();
    Army& ours = before(theirs, 4000);
    ours.Leader()->PersonalityID = PersonalityId("P4");
    ours.AttackCity = theirs.CityID, ours.MovePath.clear(), ours.dealData();
    awaitFire(theirs, ours);
    firePlaces();
    EXPECT_FALSE(ours.AttackCity);
    EXPECT_TRUE(ours.isRetreat);
    EXPECT_NE(told().find("自料不敌" + theirs.Name), std::string::npos);
}

TEST_F(ConductTest, AnEnemyAmongTheRocksCanBeReachedFromBesideThem) {
    Army &ours = army("C1", 9000, 500, 500), &quarry = army("C3", 4000, 1500, 500);
    flood(quarry, '7');
    EXPECT_FALSE(game.world->getPath(ours, quarry, 1).path.empty());
}

/// It moved into the pass that had held it up, and waited there for buyers who never came.
TEST_F(ConductTest, WhoWasHeldUpByAGateGoesOnOnceItIsOurs) {
    const Cities ours = we.getCityList();
    ASSERT_GT(ours.size(), 1u);
    for (const char* kind : {"T2", "T4"}) {
        Army& party = army("C1", 200, home.nX + 150, home.nY, kind);
        party.AttackCity = home.CityID, party.TargetCity = ours[1]->CityID, party.MovePath.clear();
        party.dealData();
        party.dealAfterMoving();
        EXPECT_FALSE(party.AttackCity) << kind;
        EXPECT_EQ(party.TargetCity, ours[1]->CityID) << kind;
        EXPECT_FALSE(party.MovePath.empty()) << kind;
    }
    Army& explorers = army("C1", 200, home.nX + 150, home.nY, "T3");
    explorers.AttackCity = home.CityID, explorers.dealData();
    explorers.dealAfterMoving();
    EXPECT_FALSE(explorers.AttackCity || explorers.TargetCity) << "they were bound for a spot";
}

TEST_F(ConductTest, ACaravanThatHasLostBothItsEndsGoesToTheNearestPlaceOfOurs) {
    const Cities ours = we.getCityList();
    ASSERT_GT(ours.size(), 2u);
    Army& caravan = army("C1", 200, ours[0]->nX, ours[0]->nY, "T2");
    caravan.FromCity = caravan.RetreatCity = ours[0]->CityID, caravan.TargetCity = ours[1]->CityID;
    for (City* lost : {ours[0], ours[1]}) lost->InfluenceID = cool.InfluenceID, lost->dealData();
    caravan.setRetreat();
    const City* refuge = getCity(caravan.TargetCity);
    ASSERT_TRUE(refuge);
    EXPECT_EQ(refuge->InfluenceID, we.InfluenceID);
    EXPECT_FALSE(caravan.MovePath.empty());
}

TEST_F(ConductTest, ARobbedCaravanOutlivesAnAttackOnThePlaceInWhichItWaits) {
    home.ArmyCount = 0, home.dealData();
    Army &caravan = army("C1", 0, home.nX, home.nY, "T2"), &guards = army("C1", 9000);
    for (Army* one : {&caravan, &guards}) {
        game.world->removeArmyItem(*one);
        one->isOut = 0, one->Position = home.CityID, one->dealData();
    }
    Army& attacker = army("C3", 3000);
    home.beAttacked(attacker, 100, 0);
    EXPECT_TRUE(caravan.isAlive());
    EXPECT_EQ(guards.getArmyCount(), 8900);
}
