#include "ArmyTest.h"
#include "core/Random.h"
#include "model/army/ArmyTasks.h"
#include "model/army/BattleSkill.h"
#include <set>

/// A realm in which every battle skill that is known works.
class SkillTest : public ArmyTest {
  protected:
    SkillTest() : ArmyTest(rules()) {}
    static std::shared_ptr<const Rules> rules() {
        auto r = std::make_shared<Rules>(*sampleRules());
        for (const char* id : {"S1", "S3", "S18", "S19", "S20"}) {
            ArmySkillRow skill;
            skill.ID = SkillId(id), skill.Name = "兵法", skill.Success = 1;
            skill.City = skill.Land = 1, skill.FormationID = IdList<FormationKind>("F1");
            skill.Min = skill.Damage = skill.Max = skill.ID == "S1" ? 3 : 0;
            skill.isRange = skill.ID == "S1" || skill.ID == "S20", skill.SelfMorale = 2, skill.ExpMouLue = 5;
            r->tArmySkill.push_back(skill);
        }
        ArmySkillDialogRow cry;
        cry.SkillID = SkillId("S18"), cry.Content = "虚张旗鼓！";
        r->tArmySkillDialog.push_back(cry);
        return r;
    }
    /// An army whose leader knows this and nothing else.
    Army& master(const char* skill, int men = 900) {
        Army& a = army("C2", men);
        a.Leader()->getHeroSkillByID(SkillId(skill));
        return a;
    }
    static void makeDull(Army& a) {
        Hero& h = *a.Leader();
        h.Control = h.Intelligence = 1, h.dealData();
    }
};

TEST_F(SkillTest, ABlowAlsoFallsOnThoseNearby) {
    Army &a = master("S1"), &b = army("C3", 8000, 550), &c = army("C3", 1001, 560);
    ASSERT_TRUE(useBattleSkill({&a}, {&b}, {{&c}}));
    EXPECT_LT(b.getArmyCount(), 8000);
    EXPECT_LT(c.getArmyCount(), 1001);
    EXPECT_GE(c.getArmyCount(), 501) << "others lose half at most";
    EXPECT_EQ(a.Kills, b.Deaths + c.Deaths);
    EXPECT_EQ(a.Morale, 84) << "each success lifts the spirits";
    EXPECT_EQ(a.Leader()->MouLue, 10);

    Army& small = army("C3", 5, 550);
    const ArmyId gone = small.ArmyID;
    EXPECT_TRUE(useBattleSkill({&a}, {&small}, {}));
    EXPECT_FALSE(getArmy(gone));
    everythingHolds();
}

TEST_F(SkillTest, AStratagemNeedsACleverMan) {
    Army &a = master("S18"), &b = army("C3", 1234, 550);
    ASSERT_TRUE(useBattleSkill({&a}, {&b}, {}));
    EXPECT_EQ(b.Status, "S3") << "half his knowledge tells against a third of the other's command";
    EXPECT_EQ(story().getActionByObject(b.ArmyID.text(), ActionStyleId("R10")).size(), 1u)
        << "it will recover";
    b.setArmyChaos(12);
    ASSERT_TRUE(useBattleSkill({&a}, {&b}, {}));
    EXPECT_EQ(recoversIn(b), 12) << "who is confused already isn't woken by it";
    makeDull(a);
    b.setArmyNormal();
    ASSERT_TRUE(useBattleSkill({&a}, {&b}, {}));
    EXPECT_EQ(b.Status, "S1");

    Army& preacher = master("S19");
    makeDull(b);
    ASSERT_TRUE(useBattleSkill({&preacher}, {&b}, {}));
    EXPECT_EQ(preacher.Captive, 123);
    EXPECT_EQ(b.getArmyCount(), 1234 - 123);
}

TEST_F(SkillTest, ADoctorHelpsHisOwn) {
    Army &a = master("S20"), &b = army("C3", 1000, 550);
    a.HurtSoldier[0] = 100;
    ASSERT_TRUE(useBattleSkill({&a}, {&b}, {}));
    EXPECT_EQ(a.HurtSoldier[0], 50);
    EXPECT_EQ(a.getArmyCount(), 950);
    EXPECT_EQ(b.getArmyCount(), 1000);

    Army& near = army("C2", 1000, 550); // friends nearby are looked after as well
    near.HurtSoldier[0] = 200;
    ASSERT_TRUE(useBattleSkill({&a}, {&b}, {{&b}}));
    EXPECT_EQ(near.HurtSoldier[0], 100);
    EXPECT_EQ(b.HurtSoldier[0], 0);
}

TEST_F(SkillTest, AWatcherSeesWhatItDid) {
    game.world->watched = true;
    Army &a = master("S1"), &b = army("C3", 8000, 550), &sly = master("S18");
    auto last = [&]() -> Happening& { return game.world->happenings.back(); };
    ASSERT_TRUE(useBattleSkill({&a}, {&b}, {}));
    EXPECT_EQ(last().skill, "S1");
    EXPECT_EQ(last().hero, a.LeaderID);
    EXPECT_EQ(last().amount, 8000 - b.getArmyCount());
    makeDull(sly);
    ASSERT_TRUE(useBattleSkill({&sly}, {&b}, {}));
    const Happening trick = *(&last() - 1);
    EXPECT_TRUE(trick.outwitted);
    EXPECT_EQ(trick.amount, 0);
    EXPECT_EQ(last().text, "虚张旗鼓！") << "he shouts, whatever comes of it";

    std::uint64_t after[2]; // what is shouted draws no dice
    for (bool watched : {false, true}) {
        game.world->watched = watched;
        setRandomSeed(5);
        ASSERT_TRUE(useBattleSkill({&sly}, {&b}, {}));
        after[watched] = randomState();
    }
    EXPECT_EQ(after[0], after[1]);

    City& place = *getInfluence(InfluenceId("C3"))->getCityList().front();
    for (City* near : place.getNearCity2Influence(place.InfluenceID)) near->ArmyCount = 0;
    place.ArmyCount = 1;
    Army& winner = master("S1", 8000);
    game.world->happenings.clear();
    ASSERT_TRUE(useBattleSkill({&winner}, {nullptr, &place}, {}));
    ASSERT_EQ(place.InfluenceID, winner.InfluenceID);
    EXPECT_EQ(game.world->happenings.front().amount, 1) << "the winner's men are no defenders";

    Army& archer = master("S3");
    std::set<std::string> ends;
    for (int i = 0; i < 40 && b.isAlive(); ++i)
        if (useBattleSkill({&archer}, {&b}, {})) ends.insert(last().text);
    EXPECT_TRUE(ends.contains("")) << "mostly nobody aims at an officer";
    EXPECT_GE(ends.size(), 2u) << "how a shot at one ends is seen";
}
