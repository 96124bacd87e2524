#include "ArmyTest.h"
#include "core/Numbers.h"
#include <cmath>

using StrengthTest = ArmyTest;

TEST_F(StrengthTest, LossesGoThroughTheArmyFromTheFront) {
    struct Case {
        const char *men, *hurt;
        int loss;
        bool wounded;
        const char *menLeft, *hurtLeft;
    };
    Army& a = army("C1", 0);
    a.ArmyStyle = ArmySlots<ArmyStyleId>("S1,S2,S3,S4,S5");
    for (auto& c : {Case{"500,0,0,0,0", "0,0,0,0,0", 200, true, "300,0,0,0,0", "100,0,0,0,0"},
                    Case{"10,10,10,10,10", "0,0,0,0,0", 1, false, "9,9,9,9,10", "0,0,0,0,0"},
                    Case{"1000,10,10,0,0", "0,0,0,0,0", 1020, false, "490,0,0,0,0", "0,0,0,0,0"},
                    Case{"0,500,300,0,0", "0,1,0,0,0", 100, true, "0,440,260,0,0", "0,31,20,0,0"},
                    Case{"0,0,0,0,0", "0,0,0,0,0", 100, true, "0,0,0,0,0", "0,0,0,0,0"}}) {
        a.ArmyCount = ArmySlots<int>(c.men), a.HurtSoldier = ArmySlots<int>(c.hurt);
        a.setArmyCountKill(c.loss, c.wounded);
        EXPECT_EQ(a.ArmyCount.text(), c.menLeft) << c.men;
        EXPECT_EQ(a.HurtSoldier.text(), c.hurtLeft) << c.men;
    }
}

TEST_F(StrengthTest, TheWoundedReturnAndNobodyIsMade) {
    Army& a = army("C1", 0);
    a.ArmyStyle = ArmySlots<ArmyStyleId>("S1,S2,,,");
    a.ArmyCount = ArmySlots<int>("100,100,0,0,0"), a.HurtSoldier = ArmySlots<int>("50,900,0,0,0");
    a.recoverSoldiers(600);
    EXPECT_EQ(a.HurtSoldier.text(), "0,350,0,0,0") << "what the first don't need goes to the last";
    a.setArmyCountFromHurtSoldier(9999);
    EXPECT_EQ(a.getHurtSoldier(), 0);
    EXPECT_EQ(a.getArmyCount(), 1150);
}

TEST_F(StrengthTest, TheGroundDecidesWhatAnArmyCanDo) {
    Army& a = army("C1", 10000);
    Army& b = army("C2", 10000, 700);
    a.AttackArmy = b.ArmyID;
    const double onLand = a.getLandAttack();
    EXPECT_GT(onLand, 0);
    EXPECT_DOUBLE_EQ(a.getFightAttack(), 10 * onLand);
    game.world->changeMapMatrix(5 * game.world->terrain.columns + 5, 'g');
    EXPECT_EQ(a.getLandAttack() + a.getCityAttack(), 0) << "nobody fights in deep snow";
    auto damage = a.getAttackArmyDamage(b);
    EXPECT_EQ(damage.casualties, 200);
    EXPECT_EQ(damage.killed + damage.wounded, damage.casualties);
    game.world->changeMapMatrix(5 * game.world->terrain.columns + 5, '4');
    EXPECT_DOUBLE_EQ(a.getFightDefense(), a.getNavyDefense());
    EXPECT_DOUBLE_EQ(a.getFightAttack(), 10 * a.getNavyAttack());
    a.AttackCity = CityId("C1");
    for (const char* formation : {"F1", "F7"}) { // the second one is made for walls
        a.FormationID = FormationId("F1");
        const double siege = a.getCityAttack();
        a.FormationID = FormationId(formation);
        EXPECT_DOUBLE_EQ(a.getFightAttack(), 10 * siege) << "with what it has brought against walls";
    }
    EXPECT_GT(a.getFightAttack(), 0);
    game.world->changeMapMatrix(5 * game.world->terrain.columns + 5, 'h');
    EXPECT_EQ(a.getFightAttack() + a.getFightCityAttack(), 0) << "nor does anybody out at sea";
    a.AttackCity.clear();
    EXPECT_EQ(a.getFightAttack(), 0);
    game.world->changeMapMatrix(5 * game.world->terrain.columns + 5, '0');

    b.ArmyStyle = {};
    EXPECT_EQ(a.getAttackArmyDamage(b).casualties, 10000) << "without shields everybody falls, and no more";
    b.ArmyCount = {};
    EXPECT_EQ(a.getAttackArmyDamage(b).casualties, 0);
}

TEST_F(StrengthTest, UpkeepMoraleAndSeaways) {
    Army& a = army("C1", 2500);
    a.HurtSoldier[0] = 500;
    EXPECT_EQ(a.useFoodPerTurn(), 300); // ten for a hundred men
    a.isOut = 0;
    EXPECT_EQ(a.useFoodPerTurn(), 30);
    a.isOut = 1, a.HurtSoldier = {}, a.ArmyCount[0] = 5000, a.AddRound = story().nGameRounds - 9;
    a.getInfluence()->Famous = 500;
    EXPECT_EQ(a.useMoneyByAddRound(), 15);
    struct Case {
        char ground;
        const char* boat;
        int cost;
    };
    a.ArmyCount[0] = 10000;
    for (auto& c : {Case{'h', "B2", 8000}, Case{'4', "B2", 80}, Case{'4', "B1", 40}, Case{'0', "B5", 0}}) {
        a.BoatStyle = BoatId(c.boat);
        EXPECT_EQ(a.useMoneyPerTurnByMapCode(c.ground), c.cost) << c.ground << c.boat;
    }
}

TEST_F(StrengthTest, ALeadersNatureDecidesWhatHeDares) {
    Army& a = army("C1", 0);
    auto answers = [&](bool (Army::*when)(int) const, const char* nature, int men, int enemies) {
        a.Leader()->PersonalityID = PersonalityId(nature);
        a.ArmyCount[0] = men;
        return (a.*when)(enemies);
    };
    EXPECT_FALSE(answers(&Army::whenEnemyClosed, "P2", 1999, 3000));
    EXPECT_TRUE(answers(&Army::whenEnemyClosed, "P2", 2000, 3000));
    EXPECT_FALSE(answers(&Army::whenFriendAttacked, "P1", 1, 7));
    EXPECT_TRUE(answers(&Army::whenFriendAttacked, "P1", 2, 7));
    EXPECT_FALSE(answers(&Army::whenTaskCompleted, "P4", 3999, 1000));
    EXPECT_TRUE(answers(&Army::whenTaskCompleted, "P4", 4000, 1000));
    a.BeBeated = 1;
    EXPECT_FALSE(answers(&Army::whenBeBeated, "P1", 5000, 1));
    EXPECT_TRUE(answers(&Army::whenBeBeated, "P1", 5001, 90000));
    a.EnemyClosed = a.FollowEnemy = 2;
    EXPECT_TRUE(a.whenEnemyClosed(90000));
    EXPECT_FALSE(a.whenFollowEnemy(1));
}

TEST_F(StrengthTest, AnArmyIsMadeOfGoods) {
    auto rules = std::make_shared<Rules>(*sampleRules());
    rules->tArmyStyle[0].Resource = Amounts(R"({"铁矿":0.5,"战马":1})"); // S1
    rules->tArmyBoat[0].Resource = Amounts(R"({"木材":10.7})");          // B1
    RunningGame other(sampleGame({}, rules), InfluenceId("C1"));
    Army a;
    a.ArmyStyle = ArmySlots<ArmyStyleId>("S1,S1,,,"), a.ArmyCount = ArmySlots<int>("1000,500,0,0,0"),
    a.BoatStyle = BoatId("B1");
    EXPECT_EQ(a.getArmySpecialityCount(), (Army::Goods{{"铁矿", 750}, {"战马", 1500}, {"木材", 10.7}}));
    EXPECT_TRUE(a.checkArmyCondition({{"铁矿", 750}, {"战马", 1500}, {"木材", 10}})) << "whole units count";
    EXPECT_FALSE(a.checkArmyCondition({{"铁矿", 750}, {"战马", 1499}, {"木材", 10}}));
    EXPECT_FALSE(a.checkBoatCondition({}));
    EXPECT_EQ(Army::diffSpeciality({{"木材", 5}}, {{"战马", 2}}), (Army::Goods{{"木材", 5}, {"战马", -2}}));
}
