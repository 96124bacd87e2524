#include "PowerTest.h"
#include "model/army/Army.h"
#include "model/influence/Kin.h"
#include "model/world/ReportKinds.h"

/// The ruler of the power C2 has a wife, a grown son and a father, who serve him.
class KinTest : public PowerTest {
  protected:
    Hero& ruler = hero("H2");
    const CityId home = ruler.Position;
    Hero &wife = official(other, home, "I6"), &son = official(other, home), &father = official(other, home),
         &clerk = official(other, home);
    const Heroes family{&wife, &son, &father};

    KinTest() {
        wife.Sex = "女", wife.dealData();
        story().addHeroMarry(ruler.HeroID, wife.HeroID);
        son.ParentID = ruler.HeroID, son.dealData();
        ruler.ParentID = father.HeroID, ruler.dealData();
    }
    /// Some places of his without an army, led by the officer.
    Influence& corpsOf(Hero& leader) {
        Cities lands = other.getCityList(PlaceKind::SettledPlace);
        std::erase_if(lands,
                      [&](City* one) { return one->CityID == home || !one->getCityArmyList().empty(); });
        lands.resize(2);
        EXPECT_TRUE(other.addInfluenceCorps(leader, lands, 500, 600, {}));
        return *leader.getInfluence();
    }
};

TEST_F(KinTest, EverybodyIsSomethingToHisRuler) {
    Hero &emperor = official(other, home, "I7"), &founder = official(other, home, "I1");
    founder.ExtraContent.retired = true;
    auto expectAll = [&] {
        EXPECT_EQ(kinOf(ruler, other), Kin::Himself);
        EXPECT_EQ(kinOf(wife, other), Kin::Spouse);
        EXPECT_EQ(kinOf(son, other), Kin::Child);
        EXPECT_EQ(kinOf(father, other), Kin::Parent);
        EXPECT_EQ(kinOf(emperor, other), Kin::Emperor);
        EXPECT_EQ(kinOf(founder, other), Kin::Founder);
        EXPECT_EQ(kinOf(clerk, other), Kin::Nobody);
        for (const Hero* one : family) EXPECT_EQ(kinOf(*one, player), Kin::Nobody);
    };
    expectAll();
    Influence& corps = corpsOf(clerk);
    emperor.Position = founder.Position = corps.getCityList().front()->CityID;
    expectAll();
    EXPECT_EQ(kinOf(son, corps), Kin::Child) << "also where he serves one of his father's commanders";
    EXPECT_EQ(kinOf(clerk, corps), Kin::Himself);
}

TEST_F(KinTest, OfHisHouseOnlyHisWivesStandByHim) {
    for (Hero* one : family) one->QualityID = quality::Loyal, one->Honor = 0, one->dealData();
    EXPECT_TRUE(staysTrue(wife));
    EXPECT_FALSE(staysTrue(son) || staysTrue(father));
    for (Hero* one : other.getOffical()) // a page has room for some names only
        if (one != &ruler && one != &clerk && !std::ranges::count(family, one)) one->clearOffical2();
    clerk.Name = "询", clerk.QualityID = quality::Loyal, clerk.dealData();
    wife.setOffical2(other.InfluenceID, OfficeId("O4")); // a rank makes her an official
    for (int i = 0; i < 100; ++i) other.refreshHeroResign();
    for (int i = 0; i < 20; ++i) other.Famous = 1500, other.setToKing();
    EXPECT_EQ(wife.InfluenceID, other.InfluenceID);
    EXPECT_EQ(wife.Position, home);
    for (const Hero* one : {&son, &father, &clerk}) EXPECT_EQ(one->IdentityID, identity::Free);
    EXPECT_TRUE(std::ranges::any_of(game.world->reports<Notice>(), [&](const Notice& page) {
        return page.content.find(clerk.getFullName()) != std::string::npos;
    })) << "who goes is named";
}

TEST_F(KinTest, ASonWhoLeadsACorpsInheritsAndItComesHome) {
    Hero& brother = official(other, home);
    brother.ParentID = ruler.HeroID, brother.BirthRound -= 36, brother.dealData();
    for (const bool named : {false, true}) {
        son.setOffical2(other.InfluenceID, OfficeId("O6"));
        Influence& corps = corpsOf(son);
        const InfluenceId gone = corps.InfluenceID;
        const Cities lands = corps.getCityList();
        ASSERT_TRUE(other.setSuccessionLeader(named ? son.HeroID : HeroId())) << "he is the crown prince";
        EXPECT_EQ(other.LeaderID, son.HeroID);
        EXPECT_EQ(son.Position, home);
        for (const City* land : lands) EXPECT_EQ(land->InfluenceID, other.InfluenceID);
        EXPECT_EQ(traces(gone), "");
        EXPECT_EQ(son.IdentityID, identity::Ruler);
        other.setLeader(ruler.HeroID); // and once more
        son.setOffical(other.InfluenceID, home);
    }
}

TEST_F(KinTest, ASonWhoInheritsInTheFieldKeepsHisArmy) {
    Influence& corps = corpsOf(son);
    City& seat = *corps.getCityList().front();
    Army draft = seat.makeArmyToFight();
    draft.LeaderID = son.HeroID, draft.ArmyCount[0] = 9000;
    Army& army = *story().addArmy(draft);
    army.setArmyOutside(seat.CityID);
    ruler.setDeath();
    EXPECT_EQ(other.LeaderID, son.HeroID);
    ASSERT_EQ(story().getArmyJob2Leader(son.HeroID), Armies{&army});
    EXPECT_EQ(army.InfluenceID, other.InfluenceID);
    EXPECT_EQ(army.getArmyCount(), 9000);
}

TEST_F(KinTest, ComputersGiveOfficesToNobodyOfTheHouse) {
    for (Hero* one : other.getOffical())
        if (one != &ruler && one != &clerk && !std::ranges::count(family, one)) one->clearOffical2();
    other.StyleID = RankId("S6");
    for (Hero* one : family) one->Control = one->Intelligence = 120, one->dealData();
    son.setOffical2(other.InfluenceID, OfficeId("O6"));
    wife.setOffical2(other.InfluenceID, OfficeId("O2"));
    other.refreshInfluenceOfficalCommission();
    EXPECT_EQ(son.OfficalID, "O6") << "he stays the crown prince";
    EXPECT_TRUE(wife.OfficalID.empty());
    EXPECT_EQ(father.OfficalID, "O2");
}

TEST_F(KinTest, AnEmperorFallsToTheRebelsOfHisPlace) {
    City& place = *other.getCityList(PlaceKind::SettledPlace).back();
    Hero &emperor = official(other, place.CityID, "I7"), &rebel = official(other, place.CityID);
    emperor.InfluenceID.clear(), emperor.dealData();
    wife.setOffical2(other.InfluenceID, OfficeId("O4")), wife.Position = place.CityID, wife.dealData();
    ASSERT_TRUE(other.doHeroMutiny(rebel, place));
    EXPECT_TRUE(std::ranges::count(game.world->ofRound<std::vector<EmperorsHost>>(),
                                   EmperorsHost{rebel.InfluenceID}));
    EXPECT_EQ(game.world->reports<Notice>().back().type, notice::EmperorTaken);
    EXPECT_EQ(wife.InfluenceID, other.InfluenceID);
    EXPECT_NE(wife.IdentityID, identity::Captive) << "with a rank or without";
}
