#include "PeopleTest.h"
#include "data/codes/People.h"

TEST_F(PeopleTest, ValuesKeepTheirBounds) {
    Hero& h = plain(40);
    struct Case {
        int friendly, then;
    };
    for (auto& c : {Case{1000, 1}, Case{-1, 998}, Case{999, 999}, Case{0, 0}}) {
        h.Friendly = c.friendly, h.dealData();
        EXPECT_EQ(h.Friendly, c.then);
    }
    h.Control = 0, h.Power = 200, h.Honor = 130, h.Credit = -5, h.TanSuo = -1;
    h.dealData();
    EXPECT_EQ(h.Control, 1);
    EXPECT_EQ(h.Power, 150);
    EXPECT_EQ(h.Honor, 100);
    EXPECT_EQ(h.Credit, 0);
    EXPECT_EQ(h.TanSuo, 0);
    Hero& ruler = *getHero(HeroId("H1"));
    ruler.Honor = 30, ruler.dealData();
    EXPECT_EQ(ruler.Honor, 100);

    for (int HeroFields::*value : {&Hero::Control, &Hero::Power, &Hero::Intelligence, &Hero::Knowledge})
        h.*value = 1;
    h.dealData();
    EXPECT_EQ((std::vector{h.Attack, h.Fighting, h.Defense, h.Agility, h.Skill, h.Spirit}),
              (std::vector{2, 3, 1, 3, 3, 3}));
    h.Control = 105, h.Intelligence = 80, h.dealData();
    EXPECT_TRUE(h.isChengXiang);
    h.Control = 104, h.dealData();
    EXPECT_FALSE(h.isChengXiang);
}

TEST_F(PeopleTest, FiguresOfAPerson) {
    Hero &one = plain(40), &other = plain(41);
    struct Case {
        int one, other, apart;
    };
    for (auto& c :
         {Case{10, 990, 19}, Case{0, 500, 500}, Case{0, 501, 498}, Case{0, 999, 0}, Case{100, 700, 399}}) {
        one.Friendly = c.one, other.Friendly = c.other;
        EXPECT_EQ(one.getFriendlyDValue(&other), c.apart);
    }
    one.Income = 50, one.Credit = 100, one.Control = 110, one.BuBing = 90;
    one.getInfluence()->FoodPrice = 20;
    EXPECT_EQ(one.getTotalIncome(), 50 + 33 + 100 + 22 - 10);
    one.Income = 10, one.Credit = 0, one.Control = 50, one.BuBing = 0;
    one.getInfluence()->FoodPrice = 300;
    EXPECT_EQ(one.getTotalIncome(), 0);

    one.BirthRound = story().nGameRounds - 71;
    EXPECT_EQ(one.getHeroAge(), 1);
    one.HealthyID = health::Dead, one.DeathRound = one.BirthRound + 36 * 40;
    EXPECT_EQ(one.getHeroAge(), 40);
    EXPECT_NE(one.getHeroShortIntroduction().find("卒于公元"), std::string::npos);
    for (auto& [rounds, name, stage] : {std::tuple{60 * 36, "少年", 1},
                                        {60 * 36 - 1, "青年", 2},
                                        {5 * 36, "暮年", 7},
                                        {-35, "枯年", 8},
                                        {-36, "已亡", 8}}) {
        one.DeathRound = story().nGameRounds + rounds;
        EXPECT_EQ(one.getHeroStatusName(), name);
        EXPECT_EQ(one.getLifeStage(), stage);
    }
}

TEST_F(PeopleTest, NewcomersAreFiledUnderNewIds) {
    Hero draft = plain(40);
    draft.ExtraContent.propertyIn(CityId("C1")).money = 7;
    ASSERT_TRUE(draft.addHero());
    EXPECT_TRUE(draft.isNewHero());
    Hero* filed = getHero(draft.HeroID);
    ASSERT_TRUE(filed);
    EXPECT_EQ(filed->getExtraContent(Holding::Money, CityId("C1")), 7);
    EXPECT_EQ(getHero(HeroId("H40"))->getExtraContent(Holding::Money, CityId("C1")), 0);
    HeroId first = draft.HeroID;
    draft.addHero();
    EXPECT_NE(draft.HeroID, first);
}

TEST_F(PeopleTest, WhatPeopleSayOfANewcomer) {
    struct Case {
        int control, power;
        const char* text;
    };
    Hero& h = plain(40);
    for (auto& c : {Case{98, 90, "是可靠的领军人才。"}, Case{98, 99, "是举世无双的将才。"},
                    Case{93, 50, "是不可多得的将才。"}, Case{85, 95, "是阵前杀敌的战将。"},
                    Case{50, 101, "拥有举世无双的武艺。"}, Case{50, 50, ""}}) {
        h.Control = c.control, h.Power = c.power, h.Introduction = "某人";
        h.getNewHeroIntroduction();
        EXPECT_EQ(h.Introduction, std::string("某人") + c.text);
    }
    h.QualityID = QualityId("Q4"), h.AmbitionID = AmbitionId("A1"), h.PersonalityID = PersonalityId("P2"),
    h.Introduction = "";
    h.getNewHeroIntroduction();
    EXPECT_EQ(h.Introduction, "为人正直，值得信赖。做事有条不紊，稳中求进。");
}

TEST_F(PeopleTest, ConditionsChangeTheAbilitiesAndHeal) {
    Hero& h = plain(40);
    h.Control = 100, h.Power = 80, h.Intelligence = 60, h.Knowledge = 40, h.dealData();
    auto values = [&] { return std::vector{h.Control, h.Power, h.Intelligence, h.Knowledge}; };
    EXPECT_TRUE(h.setStatus(HeroStatusId("S2")));
    EXPECT_EQ(values(), (std::vector{40, 32, 24, 16}));
    game.world->objHeroStatus[h.HeroID] = h.StatusID;
    h.refreshHeroStatus();
    EXPECT_EQ(h.StatusID, "S2") << "wounds of this round don't heal yet";
    game.world->objHeroStatus.clear();
    h.refreshHeroStatus();
    EXPECT_EQ(values(), (std::vector{80, 64, 48, 32}));
    h.refreshHeroStatus();
    EXPECT_EQ(values(), (std::vector{100, 80, 60, 40}));
    EXPECT_EQ(h.StatusID, "S4");

    h.Power = 145;
    EXPECT_FALSE(h.setStatus(HeroStatusId("S5")));
    EXPECT_EQ(values(), (std::vector{100, 145, 60, 40}));
    EXPECT_EQ(h.StatusID, "S4");
    h.Power = 140;
    EXPECT_TRUE(h.setStatus(HeroStatusId("S5")));
    EXPECT_EQ(h.Power, 150);
}

TEST_F(PeopleTest, WhatHeGetsOrLosesInAnyConditionCountsOnceWhenHeIsWell) {
    Item& book = treasure(1, "S1");
    book.Control = 10, book.Power = -5;
    for (const HeroStatusId condition : {condition::Dying, condition::Wounded, condition::Hurt,
                                         condition::Well, condition::Eager, condition::Inspired}) {
        Hero& h = plain(40);
        h.Control = 84, h.Power = 8, h.dealData();
        auto spend = [&](auto deed) {
            EXPECT_TRUE(h.setStatus(condition));
            deed();
            h.updateHeroExperience(Ability::Knowledge, Hero::UPDATE_PROPERTY);
            EXPECT_TRUE(h.setStatus(condition::Well));
        };
        SCOPED_TRACE(condition.text());
        spend([&] { EXPECT_EQ(h.addItem(book), ""); });
        EXPECT_EQ((std::vector{h.Control, h.Power, h.Knowledge}), (std::vector{94, 3, 51}));
        spend([&] { h.removeItem(book); });
        EXPECT_EQ((std::vector{h.Control, h.Power, h.Knowledge}), (std::vector{84, 8, 52}));
        spend([&] { EXPECT_TRUE(h.setOffical2(h.InfluenceID, OfficeId("O1"))); });
        EXPECT_EQ(h.Control, 89);
        spend([&] { EXPECT_TRUE(h.clearOffical()); });
        EXPECT_EQ(h.Control, 84);
    }
}

TEST_F(PeopleTest, WoundsHealByThemselvesButNotWhoLiesDying) {
    for (const bool dying : {false, true}) {
        Hero& h = plain(40);
        ASSERT_TRUE(h.setStatus(dying ? condition::Dying : condition::Wounded));
        for (int round = 0; round < 36; ++round) h.refreshHeroStatus();
        EXPECT_EQ(h.StatusID, dying ? condition::Dying : condition::Well);
        EXPECT_EQ(h.Control, dying ? 10 : 50);
    }
}

TEST_F(PeopleTest, WhoHasNoPowerOrStandsAbroadIsPutRight) {
    Hero &lost = plain(40), &captive = plain(41), &abroad = plain(42);
    Item& sword = treasure(1, "S2");
    sword.Power = 5;
    EXPECT_EQ(lost.addItem(sword), "");
    lost.InfluenceID = InfluenceId("C99"), lost.dealData(), lost.checkNormal();
    EXPECT_EQ(lost.IdentityID, identity::Free);
    EXPECT_TRUE(lost.InfluenceID.empty() && lost.BingQi.empty());
    EXPECT_EQ(lost.Power, 50);
    captive.IdentityID = identity::Captive, captive.InfluenceID = InfluenceId("C99"), captive.checkNormal();
    EXPECT_EQ(captive.IdentityID, identity::Captive);
    EXPECT_TRUE(captive.InfluenceID.empty());

    abroad.Position = story().getInfluenceCity(InfluenceId("C2")).front()->CityID, abroad.dealData();
    abroad.checkHeroPosition();
    EXPECT_EQ(abroad.getPosition()->InfluenceID, abroad.InfluenceID);
}
