#include "PeopleTest.h"

TEST_F(PeopleTest, BattleSkillsComeFromLevelsAndDuelProfiles) {
    Hero& h = plain(40);
    h.ChongFeng = 2, h.JuShi = 1, h.ShenSu = 3, h.SoloID = SoloId("H161");
    EXPECT_EQ(h.getHeroSkill(), (std::vector{SkillId("S1"), SkillId("S11")}));
    struct Case {
        const char* skill;
        bool has;
        int level;
    };
    for (auto& c : {Case{"S1", true, 2}, Case{"S2", false, 0}, Case{"S16", true, 0}, Case{"S40", true, 1},
                    Case{"S41", false, 1}}) {
        EXPECT_EQ(h.isMatchHeroSkill(SkillId(c.skill)), c.has) << c.skill;
        EXPECT_EQ(h.getHeroSkillLevel(SkillId(c.skill)), c.level) << c.skill;
    }
    h.getHeroSkillByID(SkillId("S22"));
    EXPECT_EQ(h.JunXin, 1);
    EXPECT_EQ(h.getHeroSolo(), "H161");
    h.SoloID = SoloId("S3");
    EXPECT_EQ(h.getHeroSolo(), "");
}

TEST_F(PeopleTest, GiftedNewcomersGetADuelProfileOfTheirOwn) {
    Hero& h = plain(40);
    auto share = [&](const char* culture, int control, std::string_view profile) {
        h.CultureID = CultureId(culture), h.Control = control;
        int hits = 0;
        for (int i = 0; i < 4000; ++i) hits += h.getNewHeroSoloID() == profile;
        return hits / 4000.0;
    };
    EXPECT_NEAR(share("C3", 95, "H164"), 0.6, 0.04);
    EXPECT_NEAR(share("C3", 95, ""), 0.36, 0.04);
    EXPECT_EQ(share("C3", 70, ""), 1);
    EXPECT_EQ(share("C4", 95, ""), 1);
    h.Place = "山越";
    EXPECT_NEAR(share("C2", 75, "H136"), 0.1 / 7, 0.01);
}

TEST_F(PeopleTest, WorkAndYearsChangeTheAbilities) {
    Hero& h = plain(40);
    h.ControlExperience = 200;
    h.updateHeroExperience(Ability::Control, 1000);
    EXPECT_EQ(h.Control, 51);
    EXPECT_EQ(h.ControlExperience, 200);
    EXPECT_EQ(h.Credit, 100);
    h.updateHeroExperience(Ability::Power, 3000);
    EXPECT_EQ(h.Power, 51);
    EXPECT_EQ(h.PowerExperience, 0);
    h.setCredit(-5000);
    EXPECT_EQ(h.Credit, 0);
    EXPECT_EQ(h.ArmyCount, 10000);
    h.setCredit(810);
    EXPECT_EQ(h.ArmyCount, 19000);

    struct Case {
        const char* gift;
        int age;
        std::vector<int> change;
    };
    for (auto& c : {Case{"G1", 15, {2, 2, 1, 1}}, Case{"G3", 25, {1, 1, 0, 0}}, Case{"G5", 40, {2, 2, 1, 1}},
                    Case{"G5", 30, {0, 0, 0, 0}}, Case{"G4", 56, {-1, -1, 0, 1}},
                    Case{"G2", 66, {-1, -1, -1, -1}}, Case{"G1", 14, {0, 0, 0, 0}}}) {
        h.GiftID = GiftId(c.gift), h.BirthRound = story().nGameRounds - c.age * 36;
        h.Control = h.Power = h.Intelligence = h.Knowledge = 50;
        for (int i = 0; i < 200 && h.Control == 50 && h.Knowledge == 50; ++i) h.updateByGenius();
        EXPECT_EQ((std::vector{h.Control - 50, h.Power - 50, h.Intelligence - 50, h.Knowledge - 50}),
                  c.change)
            << c.gift << c.age;
    }
}

TEST_F(PeopleTest, RisingOfficersOfThePlayerAreNewsDuringTheRound) {
    Hero& own = plain(40, "C1");
    own.updateHeroExperience(Ability::Control, 1000);
    EXPECT_TRUE(game.world->arrSelfInfo.empty());
    GlobalConstant::myActionStatus = true;
    own.updateHeroExperience(Ability::Control, 1000);
    plain(41).updateHeroExperience(Ability::Control, 1000);
    GlobalConstant::myActionStatus = false;
    EXPECT_EQ(game.world->arrSelfInfo.size(), 1u);
}
