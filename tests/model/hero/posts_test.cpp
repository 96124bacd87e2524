#include "PeopleTest.h"
#include "data/codes/People.h"
#include "model/army/ArmyTasks.h"
#include "model/hero/Journeys.h"

/// Nothing that lives refers to him any more.
static void expectNoPosts(const Hero& h) {
    EXPECT_FALSE(story().isGovernor(h.HeroID));
    EXPECT_FALSE(story().isInArmy(h.HeroID));
    EXPECT_FALSE(story().isLeaving(h.HeroID));
    for (Influence& power : story().tInfluence) {
        EXPECT_NE(power.LeaderID, h.HeroID);
        EXPECT_NE(power.CounsellorID, h.HeroID);
    }
}
/// A governor, counsellor and army leader with a second man.
static Army& burden(Hero& h, Army& army) {
    h.getPosition()->setLeader(h.HeroID);
    h.getInfluence()->setCounsellor(h.HeroID);
    return army;
}

TEST_F(PeopleTest, HiringCountsHowRulerAndManAgree) {
    Hero &h = plain(40), &ruler = *getHero(HeroId("H1"));
    const CityId city = ruler.Position;
    struct Case {
        int ruler, man, honor;
    };
    for (auto& c : {Case{350, 300, 50}, Case{990, 10, 0}, Case{300, 300, 100}}) {
        ruler.Friendly = c.ruler, h.Friendly = c.man, h.Credit = 500;
        h.getEmployed(ruler.InfluenceID, city);
        EXPECT_EQ(h.Honor, c.honor);
        EXPECT_EQ(h.Credit, 0);
    }
    EXPECT_EQ(h.IdentityID, identity::Official);
    EXPECT_EQ(h.Position, city);
    EXPECT_EQ(story().getHeroHistory(h.HeroID).influence.size(), 3u);

    const HeroFields before = h;
    EXPECT_FALSE(h.setOffical(InfluenceId("C99"), city));
    EXPECT_EQ(h.InfluenceID, before.InfluenceID) << "a refusal changes nothing";
    EXPECT_EQ(h.Honor, before.Honor);
}

TEST_F(PeopleTest, WhoIsHiredLeavesHisJourneyAndHisBand) {
    Hero &h = plain(40), &second = plain(41), &ruler = *getHero(HeroId("H1"));
    for (Hero* man : {&h, &second}) man->clearOffical2();
    Army& band = armyOf(h, second.HeroID);
    h.moveCity2(CityId("C5"), 20);
    h.getEmployed(ruler.InfluenceID, ruler.Position);
    expectNoPosts(h);
    EXPECT_EQ(h.Position, ruler.Position);
    EXPECT_EQ(band.LeaderID, second.HeroID);

    const InfluenceId lord = h.InfluenceID;
    h.getEmployed(InfluenceId("C99"), ruler.Position);
    EXPECT_EQ(h.InfluenceID, lord) << "nobody gives up his lord for one that isn't there";
}

TEST_F(PeopleTest, AConvoyLeavesItsOfficerWhereHeWasCalled) {
    Hero &h = plain(40), &ruler = *getHero(HeroId("H1"));
    const CityId home = h.Position;
    Transfer convoy{home, 500, {}, h.HeroID, 0, home, h.InfluenceID};
    h.getEmployed(ruler.InfluenceID, ruler.Position);
    h.moveCity2(CityId("C5"), 20);
    convoy.onLastDay();
    EXPECT_TRUE(h.Position.empty()) << "he is on a journey for his new lord";
    h.clearAction();
    convoy.onLastDay();
    EXPECT_TRUE(h.Position.empty()) << "he leads his new lord's men";
    h.clearOffical2();
    convoy.onLastDay();
    EXPECT_EQ(h.Position, home) << "who serves nobody arrives with them";
}

TEST_F(PeopleTest, AGovernorWhoArrivesIsNewsButNoLoss) {
    const InfluenceId player = GlobalConstant::InfluenceID;
    City& place = *story().getInfluenceCity(player).back();
    place.removeLeader();
    for (int number : {40, 41}) { // the second one comes too late
        Hero& governor = plain(number, player.text().c_str());
        TakingOffice{governor.HeroID, place.CityID, player, {}}.onLastDay();
        ASSERT_EQ(governor.Position, place.CityID);
    }
    EXPECT_EQ(place.LeaderID, HeroId("H40"));
    ASSERT_EQ(game.world->arrSelfInfo.size(), 2u);
    EXPECT_TRUE(game.world->arrSelfInfo.back().point) << "a tap leads there";
    EXPECT_TRUE(game.world->arrSelfInfo2.empty());
}

TEST_F(PeopleTest, AnOfficeHasOneHolderAndGivesBackWhatItGave) {
    Hero &one = plain(40), &other = plain(41);
    one.Control = 148, one.Honor = 50, one.dealData();
    ASSERT_TRUE(one.setOffical2(one.InfluenceID, OfficeId("O1")));
    EXPECT_EQ(one.Control, 150);
    EXPECT_EQ(one.ShenSu, 1);
    EXPECT_EQ(one.Honor, 60);
    EXPECT_EQ(one.Income, 2000);
    EXPECT_EQ(one.ArmyCount, 20000);
    EXPECT_EQ(one.getOffical(), "大将");
    one.getInfluence()->CultureID = CultureId("C2");
    EXPECT_EQ(one.getOffical(), "");
    one.getInfluence()->CultureID = CultureId("C9");
    EXPECT_EQ(one.getOffical(), "都统");
    const Property owned = *one.ExtraContent.property(one.Position);
    EXPECT_EQ((std::vector{owned.area, owned.money, owned.house, owned.people, owned.servant}),
              (std::vector<double>{230, 2000, 4, 3, 4}));
    ASSERT_TRUE(one.setOffical2(one.InfluenceID, OfficeId("O1")));
    EXPECT_EQ(one.ExtraContent.property(one.Position)->money, 2000)
        << "the same office once more gives nothing";

    ASSERT_TRUE(other.setOffical2(one.InfluenceID, OfficeId("O1")));
    EXPECT_TRUE(one.OfficalID.empty());
    EXPECT_EQ(one.Control, 148) << "what was above the limit has waited";
    EXPECT_EQ(one.ShenSu, 0);
    EXPECT_EQ(one.Income, 10);
    EXPECT_EQ(one.InfluenceID, other.InfluenceID);
    EXPECT_FALSE(one.setOffical2(one.InfluenceID, {}));

    other.beInfluenceLeader(other.InfluenceID);
    EXPECT_TRUE(other.OfficalID.empty()) << "a ruler holds none";
    EXPECT_EQ(other.Control, 50);
}

TEST_F(PeopleTest, PostsHaveNames) {
    Hero& h = plain(40);
    EXPECT_EQ(h.getMeetingOffical(), 0);
    Hero& second = plain(41);
    armyOf(h, second.HeroID);
    EXPECT_EQ(h.getMeetingOfficalName(), "军主帅");
    EXPECT_EQ(second.getMeetingOfficalName(), "军副将");
    h.getPosition()->setLeader(h.HeroID);
    EXPECT_EQ(h.getMeetingOfficalName(), h.getPosition()->Name + "太守");
}

TEST_F(PeopleTest, DismissalTakesEveryPostAndLeavesNothingBehind) {
    Hero &h = plain(40), &second = plain(41), &third = plain(42);
    Army& army = burden(h, armyOf(h, second.HeroID, third.HeroID));
    h.setOffical2(h.InfluenceID, OfficeId("O1"));
    Item& sword = treasure(1, "S2");
    sword.InfluenceID = h.InfluenceID;
    h.addItem(sword);
    EXPECT_TRUE(h.clearOffical2());
    expectNoPosts(h);
    EXPECT_EQ(h.IdentityID, identity::Free);
    EXPECT_TRUE(h.InfluenceID.empty() && h.OfficalID.empty() && h.BingQi.empty());
    EXPECT_EQ(h.Control, 50);
    EXPECT_EQ(army.LeaderID, second.HeroID);
    EXPECT_TRUE(army.LieutenantID.empty());
    EXPECT_EQ(army.CounsellorID, third.HeroID);
    EXPECT_EQ(getArmy(ArmyId("A" + second.HeroID.text())), &army);
    EXPECT_EQ(sword.InfluenceID, second.InfluenceID) << "the treasure stays the power's";
    EXPECT_FALSE(h.clearOffical2());
}

TEST_F(PeopleTest, CaptivesKeepTheirPowerAndNothingElse) {
    Hero &h = plain(40), &second = plain(41);
    const InfluenceId power = h.InfluenceID;
    burden(h, armyOf(h, second.HeroID));
    h.addMoveAction(CityId("C1"), 5);
    h.setSlave();
    expectNoPosts(h);
    EXPECT_EQ(h.IdentityID, identity::Captive);
    EXPECT_EQ(h.InfluenceID, power);
}

TEST_F(PeopleTest, TheDeadHandEverythingOn) {
    Hero &h = plain(40), &second = plain(41);
    const std::string power = h.getInfluence()->InfluenceName;
    burden(h, armyOf(h, second.HeroID));
    Item& book = treasure(1, "S1");
    book.Round = 360;
    h.DeathRound = story().nGameRounds - 360, h.dealData();
    h.addItem(book);
    EXPECT_EQ(h.DeathRound, story().nGameRounds);
    story().config().NoDead = 1;
    h.setDeath();
    EXPECT_EQ(h.HealthyID, health::Adult);
    story().config().NoDead = 0;
    h.setDeath();
    expectNoPosts(h);
    EXPECT_EQ(h.HealthyID, health::Dead);
    EXPECT_EQ(h.isShow, 0);
    EXPECT_TRUE(h.InfluenceID.empty() && h.BingShu.empty());
    EXPECT_EQ(book.InfluenceID, second.InfluenceID);
    EXPECT_EQ(h.getHeroAge(), 30) << "the years that the book gave were lived";
    ASSERT_EQ(game.world->reports<TurnResult>().size(), 1u);
    EXPECT_EQ(game.world->reports<TurnResult>()[0].content,
              power + "的官员" + h.getFullName() + "因病去世，享年30岁");

    const HeroId id = h.HeroID;
    story().addHeroMarry(id, second.HeroID);
    h.deleteHero();
    EXPECT_TRUE(getHero(id)) << "his widow lives";
    story().tHeroMarry.clear();
    h.deleteHero();
    EXPECT_FALSE(getHero(id));
    EXPECT_FALSE(story().tHeroHistory.find(id));
    Hero& awaited = plain(60); // his children have yet to come
    awaited.setDeath(), awaited.deleteHero();
    EXPECT_EQ(getHero(HeroId("H60")), &awaited);
    story().nGameRounds = 9001;
    awaited.deleteHero();
    EXPECT_FALSE(getHero(HeroId("H60")));
}

TEST_F(PeopleTest, TheDeadWhomThePlayerKnowsAreNamedAndHisGuestsAreHis) {
    auto told = [&] { return game.world->reports<TurnResult>().back(); };
    Hero &clerk = plain(40), &governor = plain(41), &son = plain(42), &general = plain(43);
    governor.getPosition()->setLeader(governor.HeroID);
    son.ParentID = son.getInfluence()->LeaderID, son.dealData();
    general.setOffical2(general.InfluenceID, OfficeId("O1"));
    for (Hero* one : {&clerk, &governor, &son, &general}) {
        one->setDeath();
        EXPECT_EQ(told().alike.isKnown, one != &clerk);
    }
    Hero own = clerk;
    own.HeroID = HeroId("TN7");
    Hero& made = story().tHero.add(own.HeroID, std::make_unique<Hero>(own));
    made.dealData(), made.deleteHero();
    EXPECT_TRUE(getHero(HeroId("TN7"))) << "the player can still read of the man whom he has made";

    for (Hero* guest : {&plain(44), &plain(45)}) {
        guest->clearOffical2();
        guest->Position = getInfluence(GlobalConstant::InfluenceID)->getCityList().front()->CityID;
        if (guest->HeroID == "H44") guest->IdentityID = identity::PastEmperor;
        else guest->ExtraContent.retired = true;
        guest->dealData(), guest->setDeath();
        EXPECT_EQ(told().influence2, GlobalConstant::InfluenceID);
    }
}

TEST_F(PeopleTest, ARulersDeathPassesThePowerOnOrEndsIt) {
    Hero &ruler = *getHero(HeroId("H3")), &heir = plain(40);
    heir.Control = 99, heir.setOffical2(heir.InfluenceID, OfficeId("O1"));
    Influence& power = *ruler.getInfluence();
    ruler.setDeath();
    EXPECT_EQ(power.LeaderID, heir.HeroID);
    EXPECT_EQ(heir.IdentityID, identity::Ruler);
    EXPECT_TRUE(ruler.InfluenceID.empty());
    expectNoPosts(ruler);
    EXPECT_NE(
        game.world->reports<TurnResult>().back().content.find("的君主" + ruler.getFullName() + "因病去世"),
        std::string::npos);

    Hero& last = *getHero(HeroId("H4"));
    const InfluenceId ended = last.InfluenceID;
    for (Hero* h : story().getOfficalListWithoutLeader(ended)) h->Sex = "女";
    for (Army* army : story().getInfluenceArmyList(ended)) story().deleteInfluenceArmy(army->ArmyID);
    last.setDeath();
    EXPECT_FALSE(getInfluence(ended));
    EXPECT_EQ(last.HealthyID, health::Dead);
}

TEST_F(PeopleTest, ThePowerMournsAYoungEmpress) {
    struct Case {
        int age;
        const char* factor;
    };
    int n = 40;
    for (auto& c : {Case{39, "0.8"}, Case{45, "0.5"}, Case{60, ""}}) {
        Hero& empress = plain(n++);
        empress.Sex = "女", empress.OfficalID = OfficeId("O2"), empress.IdentityID = identity::Consort;
        empress.BirthRound = story().nGameRounds - c.age * 36, empress.dealData();
        const std::string power = empress.InfluenceID.text();
        empress.setDeath();
        auto mourning = story().getActionByObject(power, ActionStyleId("R103"));
        ASSERT_EQ(mourning.size(), *c.factor ? 1u : 0u);
        if (mourning.empty()) continue;
        EXPECT_EQ(mourning[0]->Target, c.factor);
        mourning[0]->deleteAction();
    }
}

TEST_F(PeopleTest, TheExecutedLeaveTheirTreasuresToTheCaptor) {
    Hero& h = plain(40);
    Item& sword = treasure(1, "S2");
    h.addItem(sword);
    h.IdentityID = identity::Captive, h.dealData();
    h.bePutToDeath(InfluenceId("C2"));
    EXPECT_EQ(h.HealthyID, health::Dead);
    EXPECT_EQ(h.IdentityID, identity::Free);
    EXPECT_TRUE(h.InfluenceID.empty() && h.BingQi.empty());
    EXPECT_EQ(sword.InfluenceID, "C2");
    expectNoPosts(h);
}

TEST_F(PeopleTest, WhatTreasuresLiftAboveTheLimitIsntLost) {
    Hero& h = plain(40);
    h.Control = 142, h.Power = 135, h.dealData();
    Item &book = treasure(1, "S1"), &sword = treasure(2, "S2"), &seal = treasure(3, "S5");
    for (Item* one : {&book, &sword, &seal}) one->Control = 10, one->Power = 7;
    std::vector all{&book, &sword, &seal};
    do {
        for (Item* one : all) EXPECT_EQ(h.addItem(*one), "");
        EXPECT_EQ((std::vector{h.Control, h.Power}), (std::vector{150, 150}));
        h.setOffical2(h.InfluenceID, OfficeId("O1"));
        EXPECT_TRUE(h.setStatus(condition::Wounded));
        EXPECT_LT(h.Control, 100);
        h.deleteItem(*all[1]);
        EXPECT_TRUE(h.setStatus(condition::Well));
        EXPECT_EQ(h.Control, 150);
        h.deleteItem(*all[2]), h.clearOffical(), h.deleteItem(*all[0]);
        EXPECT_EQ((std::vector{h.Control, h.Power}), (std::vector{142, 135}));
    } while (std::ranges::next_permutation(all).found);
    h.addItem(book), h.Control += 50, h.dealData(), h.removeItem(book);
    EXPECT_EQ(h.Control, 150) << "what he learns has its limit";
}

TEST_F(PeopleTest, TreasuresAddAndTakeBackAndNeverGetLost) {
    Hero& h = plain(40);
    Item &one = treasure(1, "S5"), &two = treasure(2, "S5"), &three = treasure(3, "S5"),
         &troops = treasure(4, "S1");
    one.Control = 5, one.Honor = 10, one.TuJi = 2;
    h.Honor = 95, h.dealData();
    EXPECT_EQ(h.addItem(one), "");
    EXPECT_EQ((std::vector{h.Control, h.Honor, h.TuJi}), (std::vector{55, 100, 2}));
    h.addItem(two), h.addItem(three);
    EXPECT_EQ(h.WuPin1, three.ItemID) << "the third takes the place of the first";
    EXPECT_EQ(h.WuPin2, two.ItemID);
    EXPECT_EQ((std::vector{h.Control, h.Honor, h.TuJi}), (std::vector{50, 90, 0}));

    troops.ArmyCount = 2000;
    EXPECT_EQ(h.addItem(troops), "");
    EXPECT_EQ(h.ArmyCount, 12000);
    h.ArmyCount = 11000;
    EXPECT_FALSE(h.deleteItem(troops)) << "he would command too few";
    h.ArmyCount = 9000;
    EXPECT_EQ(h.addItem(one), "此人不能装备宝！");

    Hero &able = plain(41), &dull = plain(42);
    able.Control = 149, able.dealData(), dull.Control = 99, dull.dealData();
    h.setItem2InfluenceAI(able.InfluenceID);
    EXPECT_EQ(able.BingShu, troops.ItemID);
    EXPECT_TRUE(h.BingShu.empty() && h.WuPin1.empty() && h.WuPin2.empty());
    EXPECT_EQ(two.getItemIntroduction().find(" 归"), 0u);
    EXPECT_TRUE(troops.isEquipment());
    able.setItem2Free(CityId("C5"));
    const Items hidden = story().getItemCityInside(CityId("C5"));
    EXPECT_EQ(std::count(hidden.begin(), hidden.end(), &troops), 1) << "whoever searches there finds it";
    EXPECT_TRUE(troops.InfluenceID.empty());

    // What goes to another power with its bearer the player reads by name, won or lost.
    Hero& general = plain(43, "C1");
    three.InfluenceID = general.InfluenceID, three.Name = "青龙偃月刀", general.addItem(three);
    auto& lines = game.world->reports<TurnResult>();
    const std::string victor = getInfluence(InfluenceId("C3"))->InfluenceName;
    for (auto& [to, told] : {std::pair("C3", "落入" + victor + "之手。"), {"C1", "归我方所有。"}}) {
        lines.clear();
        general.setItem2Influence(InfluenceId(to));
        ASSERT_EQ(lines.size(), 1u);
        EXPECT_EQ(lines.front().content, general.getFullName() + "的青龙偃月刀" + told);
    }
    lines.clear();
    general.setItem2Influence(InfluenceId("C1"));
    EXPECT_TRUE(lines.empty()) << "nothing changed hands the last time";
}
