#include "PowerTest.h"
#include "data/codes/People.h"

TEST_F(PowerTest, BridesAreGrownUp) {
    Hero &father = hero("H8"), &ruler = hero("H1");
    City& court = *ruler.getPosition();
    const int people = int(story().getAllHeroList().size());
    player.getWifeByOffical(father, ruler, court);
    const Heroes all = story().getAllHeroList();
    ASSERT_EQ(int(all.size()), people + 1);
    Hero& bride = *all.back();
    EXPECT_EQ(bride.getHeroAge(), 18);
    EXPECT_EQ(bride.ParentID, father.HeroID);
    EXPECT_TRUE(bride.Introduction.ends_with("作为妃子。"));
    EXPECT_TRUE(story().getHeroMarry(ruler.HeroID, bride.HeroID));
    EXPECT_EQ(bride.InfluenceID, player.InfluenceID);
}

TEST_F(PowerTest, QueenAndRivalShortenEachOthersLives) {
    Hero &queen = official(player, hero("H1").Position, "I6"),
         &rival = official(player, hero("H1").Position, "I6");
    for (Hero* h : {&queen, &rival}) {
        h->Sex = "女", h->AmbitionID = AmbitionId("A3"), h->PersonalityID = PersonalityId("P1"),
        h->QualityID = QualityId("Q1");
        h->dealData();
        story().addHeroMarry(HeroId("H1"), h->HeroID);
    }
    queen.OfficalID = OfficeId("O4");
    queen.dealData();
    const int hers = queen.DeathRound, others = rival.DeathRound;
    player.refreshQueen();
    EXPECT_EQ(queen.DeathRound, hers) << "equals leave each other alone";
    queen.Knowledge += 10; // 100 points ahead
    player.refreshQueen();
    EXPECT_EQ(queen.DeathRound, hers + 1);
    EXPECT_EQ(rival.DeathRound, others - 1);
    rival.Knowledge += 20;
    player.refreshQueen();
    EXPECT_EQ(queen.DeathRound, hers);
}

TEST_F(PowerTest, ChildrenLearnFromTheBest) {
    City& court = *hero("H2").getPosition();
    Hero& child = official(other, court.CityID, "I1");
    child.HealthyID = health::Child, child.ParentID = HeroId("H2"), child.dealData();
    official(other, court.CityID);
    const int before = child.getHeroTotal();
    other.refreshTeacherAndStudent();
    EXPECT_GE(child.getHeroTotal(), before + 2);
    EXPECT_LE(child.getHeroTotal(), before + 4);
    EXPECT_EQ(child.ExtraContent.related(Relation::teacher).size(), 1u);
}
