#include "PeopleTest.h"
#include "core/Member.h"
#include "data/codes/People.h"
#include "model/events/Events.h"
#include "model/orders/EmployOrder.h"
#include "model/round/Round.h"

static Hero& wed(Hero& man, Hero& woman) {
    woman.Sex = "女", woman.dealData();
    story().addHeroMarry(man.HeroID, woman.HeroID);
    woman.beWife();
    return woman;
}

TEST_F(PeopleTest, ChildrenTakeAfterTheirParents) {
    Hero &father = plain(40), &mother = plain(41);
    father.Control = 90, father.Intelligence = 100, father.TuJi = 3, mother.Control = 60;
    for (int i = 0; i < 20; ++i) {
        Hero child = father.makeChild(&mother);
        EXPECT_EQ(child.Control, child.Sex == "男" ? 20 : 13);
        EXPECT_EQ(child.TuJi, 1);
        EXPECT_EQ(child.HealthyID, health::Child);
        EXPECT_EQ(child.ParentID, father.HeroID);
        EXPECT_EQ(child.MotherID, mother.HeroID);
        Hero alone = father.makeChild(nullptr);
        EXPECT_EQ(alone.Intelligence, alone.Sex == "男" ? 15 : 9);
    }
    Hero cousin = father.getFamilyBrother();
    EXPECT_EQ(cousin.getHeroAge(), 15);
    EXPECT_GE(cousin.Intelligence, 80);
    EXPECT_LE(cousin.Intelligence, 90);
}

TEST_F(PeopleTest, AChildHasANameOfItsOwnAndIsBornWhereItsMotherIs) {
    Hero &father = plain(40, "C1"), &mother = wed(father, plain(41, "C1"));
    father.Name = "飞", mother.Name = "云"; // the sample knows two names for either sex
    father.Place = "老家";
    for (int i = 0; i < 20; ++i) {
        const Hero child = father.makeChild(&mother);
        EXPECT_EQ(child.Name, child.Sex == "男" ? "权" : "羽");
    }
    father.addHeroChild2(mother);
    ASSERT_EQ(father.getHeroChildren().size(), 1u);
    const Hero& born = *father.getHeroChildren().front();
    EXPECT_EQ(story().getHeroHistory(born.HeroID).history.back().content,
              "生于" + mother.getPosition()->Name);
}

TEST_F(PeopleTest, WhoMayHaveChildren) {
    struct Case {
        std::vector<int> abilities;
        bool founds;
    };
    Hero& man = plain(40);
    for (auto& c :
         {Case{{85, 75, 60, 60}, true}, Case{{85, 60, 60, 60}, false}, Case{{75, 75, 75, 60}, true},
          Case{{75, 75, 60, 60}, false}, Case{{91, 10, 10, 10}, true}, Case{{81, 81, 10, 10}, true}}) {
        man.Control = c.abilities[0], man.Power = c.abilities[1], man.Intelligence = c.abilities[2],
        man.Knowledge = c.abilities[3];
        for (int i = 0; i < 300; ++i) man.addHeroChild();
        EXPECT_EQ(man.getHeroChildren().size(), c.founds ? 2u : 0u) << "never a third";
        for (Hero* child : man.getHeroChildren()) story().deleteHero(child->HeroID);
    }

    // Nobody under eighteen.
    Hero &young = plain(41), &groom = plain(42);
    young.BirthRound = story().nGameRounds - 17 * 36;
    wed(groom, young);
    EXPECT_NE(young.IdentityID, identity::Consort);
    groom.addHeroChild2(young);
    EXPECT_TRUE(groom.getHeroChildren().empty());
}

TEST_F(PeopleTest, ThePlayersConsortsEachBearAChildThatWantsAName) {
    Hero& ruler = *getHero(HeroId("H1"));
    ruler.Sex = "男", ruler.StatusID = HeroStatusId("S4"), ruler.BirthRound = story().nGameRounds - 30 * 36;
    Hero &one = wed(ruler, plain(40, "C1")), &other = wed(ruler, plain(41, "C1"));
    ruler.addHeroChild(), ruler.addHeroChild();
    EXPECT_EQ(one.getHeroChildren_Mother().size(), 1u);
    EXPECT_EQ(other.getHeroChildren_Mother().size(), 1u);
    ASSERT_EQ(game.world->reports<ChildNaming>().size(), 2u);
    EXPECT_TRUE(getHero(game.world->reports<ChildNaming>()[0].child));
}

TEST_F(PeopleTest, ChildrenGrowAtCourtAndEnterService) {
    Hero &father = plain(40), &ruler = *father.getInfluence()->Leader();
    Hero draft = father.makeChild(nullptr);
    draft.addHero();
    Hero& child = *getHero(draft.HeroID);
    child.beGrowingPosition();
    EXPECT_EQ(child.Position, ruler.Position);
    City& court = *child.getPosition();
    court.SpecialSkill = SkillId("S2"), court.ZhiAn = 999, court.WuQi = 1;
    const int before = child.Power;
    child.beGrowing();
    EXPECT_EQ(child.Power, before + 1);
    EXPECT_EQ(child.TuJi, 1);
    child.beAdult();
    EXPECT_EQ(child.HealthyID, health::Child);
    child.BirthRound = story().nGameRounds - 15 * 36;
    child.beAdult();
    EXPECT_EQ(child.HealthyID, health::Adult);
    EXPECT_EQ(child.InfluenceID, father.InfluenceID);
    EXPECT_EQ(child.Honor, 70);
    EXPECT_EQ(child.getExtraContent(Holding::Money, court.CityID), 10);
    EXPECT_EQ(game.world->reports<TurnResult>().back().type, 21);

    Hero orphan = father.makeChild(nullptr);
    orphan.ParentID.clear(), orphan.Position = court.CityID,
                             orphan.BirthRound = story().nGameRounds - 15 * 36;
    orphan.addHero();
    getHero(orphan.HeroID)->beAdult();
    EXPECT_EQ(getHero(orphan.HeroID)->IdentityID, identity::Free);
    EXPECT_EQ(game.world->reports<TurnResult>().back().type, 22);

    Hero sister = father.makeChild(nullptr);
    sister.ParentID = HeroId("H999"), sister.BirthRound = story().nGameRounds - 15 * 36;
    sister.addHero();
    ruler.ParentID = HeroId("H999"), ruler.dealData();
    getHero(sister.HeroID)->beAdult();
    EXPECT_EQ(getHero(sister.HeroID)->InfluenceID, ruler.InfluenceID) << "her brother rules";

    orphan.HeroID.clear(), orphan.InfluenceID = InfluenceId("C99"); // whose power has fallen
    orphan.addHero();
    getHero(orphan.HeroID)->beAdult();
    EXPECT_FALSE(getHero(orphan.HeroID)->InfluenceID);
}

TEST_F(PeopleTest, NewcomersServeTheirLordOrTheirFather) {
    plain(60);
    story().nGameRounds = 9000;
    showNewHero();
    for (auto [id, power] : {std::pair{"H901", "C2"}, {"H902", "C3"}, {"H903", "C3"}, {"H904", ""}}) {
        const Hero* newcomer = getHero(HeroId(id));
        ASSERT_TRUE(newcomer) << id;
        EXPECT_EQ(newcomer->InfluenceID, power) << id;
        EXPECT_EQ(newcomer->IdentityID, *power ? identity::Official : identity::Free) << id;
    }
}

TEST_F(PeopleTest, AClanCallsItsMenButNoWivesAndNoSoldiers) {
    Hero &head = plain(50), &general = plain(40, "C1"), &bride = plain(41, "C1");
    for (Hero* one : {&head, &general, &bride}) one->FamilyID = FamilyId("F1"), one->dealData();
    const Hero& consort = wed(*getHero(HeroId("H1")), bride);
    City& place = *general.getPosition();
    const int people = place.People + armyOf(general).getArmyCount();
    EXPECT_EQ(EmployOrder::callOf(place, general), &head) << "whoever hires him is told";
    EXPECT_FALSE(EmployOrder::callOf(place, bride));
    doHeroFamily();
    EXPECT_EQ(general.InfluenceID, head.InfluenceID);
    EXPECT_EQ(consort.InfluenceID, "C1");
    EXPECT_EQ(place.People, people);
    ASSERT_FALSE(game.world->reports<Notice>().empty());
    EXPECT_TRUE(game.world->reports<Notice>().front().content.ends_with("军1000人就此解散，归" + place.Name +
                                                                        "为民。"));
}

TEST_F(PeopleTest, MenOfOneMindSwearToBeBrothers) {
    Heroes men;
    for (int n : {40, 41, 42, 43}) men.push_back(&plain(n));
    for (Hero* h : men) h->Friendly = 20;
    men[0]->QualityID = QualityId("Q1");
    men[1]->BirthRound -= 72, men[1]->FamilyID = FamilyId("F1");
    men[3]->FamilyName = men[2]->FamilyName; // of one house
    for (Hero* h : story().getOfficalList(men[0]->InfluenceID))
        if (std::find(men.begin(), men.end(), h) == men.end()) h->Friendly = 500;
    ASSERT_TRUE(men[0]->refreshSetupBrother());
    EXPECT_EQ(men[0]->ExtraContent.related(Relation::brother), (std::vector{men[1]->HeroID, men[2]->HeroID}));
    EXPECT_EQ(men[2]->FamilyID, "F1") << "the house of the eldest";
    EXPECT_EQ(men[0]->getCloseValue(*men[1]), 10);
    const std::string names =
        men[0]->getFullName() + "," + men[1]->getFullName() + "," + men[2]->getFullName();
    EXPECT_EQ(story().getHeroHistory(men[2]->HeroID).history.back().content, names + "结拜为异姓兄弟。");
    EXPECT_EQ(game.world->reports<Notice>().back().type, 110);
    EXPECT_FALSE(men[0]->refreshSetupBrother());
    EXPECT_EQ(men[2]->getHeroFamily(), "效忠" + getHero(HeroId("H50"))->getFullName() + "。");
}
