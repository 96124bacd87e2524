/*
 * Asks a sample game questions through StoryInfo and checks the answers before and after a change.
 * Several tests write to a row through its pointer, report it with s.changed and ask again; Honor,
 * Upgrade and BingShu are written without a report and must still count at the next question. Free
 * functions such as getHero and getCity look into the same game. GoogleTest builds the fixture
 * anew for each test, so one test's changes don't reach the next. The last test does without a
 * game.
 */
#include "core/GlobalConstant.h"
#include "data/Lists.h"
#include "data/Lookup.h"
#include "data/SampleGame.h"
#include "model/world/World.h"
#include "stage/Clock.h"
#include <gtest/gtest.h>

class Questions : public ::testing::Test {
  protected:
    RunningGame game;
    // Bound to the story inside game, so game has to stand above it: members are built in the
    // order they are declared.
    StoryInfo& s = *game.story;
    const InfluenceId one{"C1"}, two{"C2"};
    const CityId home{"C1"};
};

TEST_F(Questions, peopleAreFoundWhereTheyHaveGone) {
    Hero* ruler = getHero(HeroId("H1"));
    auto at = [&](CityId city) { return s.getCityHero(one, city).size(); };
    const CityId next("C2");
    // Counted first, because the checks below are about the difference and not about how many
    // people the sample holds.
    auto before = at(home), there = at(next);
    ruler->Position = next;
    // The row of the table is reported here, so the lists follow. The copy below bears the same id
    // but is another object, and changed answers false.
    ASSERT_TRUE(s.changed(*ruler));
    EXPECT_EQ(at(home), before - 1);
    EXPECT_EQ(at(next), there + 1);
    EXPECT_EQ(s.getInfluenceLeaderCity(one), getCity(next));

    Hero draft = *ruler; // a trial disturbs nothing
    draft.Position = home;
    EXPECT_FALSE(s.changed(draft));
    EXPECT_EQ(at(next), there + 1);

    // He is no longer found from here on, but the memory stays until the clock advances. So ruler
    // can still be read in the next lines, and must not be used after advance.
    s.deleteHero(ruler->HeroID);
    EXPECT_EQ(at(next), there);
    EXPECT_EQ(getHero(HeroId("H1")), nullptr);
    EXPECT_FALSE(s.changed(*ruler)) << "a removed man doesn't come back by a late change";
    EXPECT_EQ(at(next), there);
    EXPECT_FALSE(s.tHero.swept());
    stage::Clock::main().advance(1);
    EXPECT_TRUE(s.tHero.swept()) << "his memory goes with the end of the tick";
}

TEST_F(Questions, listsKeepTheOrderOfTheTable) {
    Heroes everyone = s.getHeroList(one);
    // Rounds 0, 1 and 2 send everyone to C2, C1 and C2. The loop ends with them away, so one more
    // pass has to bring them home before the lists are compared.
    for (int i = 0; i < 3; ++i) // there and back again
        for (Hero* hero : everyone) {
            hero->InfluenceID = i % 2 ? one : two;
            s.changed(*hero);
        }
    // The comma joins both steps into one statement, so that changed is still part of the loop's
    // body.
    for (Hero* hero : everyone) hero->InfluenceID = one, s.changed(*hero);
    EXPECT_EQ(s.getHeroList(one), everyone);
}

TEST_F(Questions, whoIsFreeForAnOrder) {
    Army* army = s.getInfluenceArmyInsideList(one).at(0);
    Hero* leader = getHero(army->LeaderID);
    auto has = [](const Heroes& list, Hero* hero) {
        return std::find(list.begin(), list.end(), hero) != list.end();
    };
    // As leader of an army he is missing from this list, yet the next one still offers him.
    EXPECT_FALSE(has(s.getArmyOtherHero(one, leader->Position), leader));
    EXPECT_TRUE(has(s.getCityOffical(one, leader->Position), leader));

    Action journey;
    journey.Style = ActionStyleId("R1");
    // The order points to him by the text of his id. While it stands he isn't offered in the city.
    journey.ObjectID = leader->HeroID.text();
    Action* order = s.addAction(journey);
    EXPECT_FALSE(has(s.getCityOffical(one, leader->Position), leader));
    s.deleteAction(order->ActionID);
    s.deleteInfluenceArmy(army->ArmyID);
    // Only now are both ties gone, the order and the army, and he appears in the list that lacked
    // him at the start.
    EXPECT_TRUE(has(s.getArmyOtherHero(one, leader->Position), leader));

    // Officials of others are won over only while their loyalty is low.
    leader->Honor = 90;
    // He still belongs to C1, and C2 is asking. The limit lies between 89 and 90, and Honor is
    // read when the question is put.
    EXPECT_FALSE(has(s.getHeroNoEmploy(two), leader));
    leader->Honor = 89;
    EXPECT_TRUE(has(s.getHeroNoEmploy(two), leader));
}

TEST_F(Questions, whomHeMayMarry) {
    const HeroId man("H1"), father("H2"), mother("H5"), sister("H10"), daughter("H15"), stranger("H20"),
        child("H25"), wife("H30");
    getHero(man)->ParentID = father;
    getHero(man)->MotherID = mother;
    // H1 and H2 are now each other's parent. A search up the family line has to end all the same.
    getHero(father)->ParentID = man; // a line that bites its tail
    getHero(sister)->MotherID = mother;
    getHero(daughter)->ParentID = man;
    // She is 17 * 36 + 35 = 647 rounds old, one short of 18 * 36 = 648.
    getHero(child)->BirthRound = s.nGameRounds - 17 * 36 - 35;
    // All stand in the same city, so whoever is missing from the offer is missing for another
    // reason than the place.
    for (HeroId id : {mother, sister, daughter, stranger, child, wife, man, father}) {
        getHero(id)->Position = home;
        s.changed(*getHero(id));
    }
    EXPECT_TRUE(s.addHeroMarry(father, wife));
    EXPECT_FALSE(s.addHeroMarry(father, wife)) << "a pair is filed once";
    Heroes offered = s.getCitySingleGirl(home, man);
    auto has = [&](HeroId id) {
        return std::find(offered.begin(), offered.end(), getHero(id)) != offered.end();
    };
    EXPECT_TRUE(has(stranger));
    // Each is refused on different grounds: his mother, a child of the same mother, his own child,
    // one too young, and one married to his father.
    for (HeroId id : {mother, sister, daughter, child, wife}) EXPECT_FALSE(has(id)) << id.text();
    EXPECT_FALSE(s.isOlderWife(man, stranger));
    s.deleteHero(wife);
    EXPECT_TRUE(s.getHeroWife(father).empty());
    // The father's list of wives is empty after her death, but her id still counts as that of a
    // wife.
    EXPECT_TRUE(s.isWife(wife));
}

TEST_F(Questions, relationsExistOnceForEachPair) {
    LeagueRow* relation = s.getInfluenceLeague(one, two);
    ASSERT_TRUE(relation);
    EXPECT_EQ(relation->ID, "C1C2");
    EXPECT_EQ(relation->Friendly, 49);
    // Both directions share one row, so the order of the two ids doesn't matter and a change
    // through either is seen by both.
    EXPECT_EQ(s.getInfluenceLeague(two, one), relation);
    EXPECT_EQ(s.getInfluenceLeague(one, one), nullptr);
    EXPECT_EQ(s.getInfluenceLeague(one, {}), nullptr);
    auto has = [&](const Influences& list, InfluenceId power) {
        return std::find(list.begin(), list.end(), getInfluence(power)) != list.end();
    };
    // The second argument is the lord. Attach lists the vassals of the one asked about, Attached
    // the lords, so the link shows in one direction only for each.
    s.updateInfluenceLeagueAttached(relation, two); // C1 becomes a vassal of C2
    EXPECT_TRUE(has(s.getInfluenceList_Attach(two), one));
    EXPECT_TRUE(has(s.getInfluenceList_Attached(one), two));
    EXPECT_TRUE(has(s.getInfluenceList_League(one), two));
    EXPECT_FALSE(has(s.getInfluenceList_OtherWithoutAttachedAndCorps(one), two));
    EXPECT_FALSE(has(s.getInfluenceList_Attached(two), one));
    s.updateInfluenceLeagueFriendly(relation, 150);
    EXPECT_EQ(relation->Friendly, 100);
    s.updateInfluenceLeagueCorps(relation, one);
    EXPECT_EQ(s.getInfluenceCorpsList(one), std::vector{two});
    s.clearInfluenceLeague(one);
    // The row outlives the clearing and only its marks are reset; it is read here without asking
    // for null.
    EXPECT_EQ(s.getInfluenceLeague(two, one)->isLeague, 0);
}

TEST_F(Questions, anArmyTakesItsOrdersAlong) {
    Army* army = s.getInfluenceArmyOutList(one).at(0);
    Army* hunter = s.getInfluenceArmyOutList(two).at(0);
    // A copy, since renameArmy writes a new id into the row.
    const ArmyId old = army->ArmyID;
    Action march;
    march.Style = ActionStyleId("R2");
    march.ObjectID = old.text();
    Action* order = s.addAction(march);
    hunter->AttackArmy = old;
    s.changed(*hunter);

    Army* other = s.getInfluenceArmyInsideList(one).at(0);
    // The id follows from the leader, as AH2 does from H2. With the other army's leader it would
    // be that army's id, so the renaming is refused and the other stays where it is.
    army->LeaderID = other->LeaderID;
    EXPECT_FALSE(s.renameArmy(*army)) << "that id belongs to another army";
    EXPECT_EQ(getArmy(other->ArmyID), other);

    army->LeaderID = HeroId("H2");
    ASSERT_TRUE(s.renameArmy(*army));
    EXPECT_EQ(army->ArmyID, "AH2");
    EXPECT_EQ(getArmy(old), nullptr);
    // Order and hunter refer to the army by id and not by pointer, so renaming has to rewrite
    // both, or they would point to nobody.
    EXPECT_EQ(order->ObjectID, "AH2");
    EXPECT_EQ(hunter->AttackArmy, army->ArmyID);
    EXPECT_TRUE(game.world->isOnMap(army->ArmyID));
    EXPECT_FALSE(game.world->isOnMap(old));

    // Copied beforehand, because the order is deleted together with its army.
    const ActionId orderId = order->ActionID;
    s.deleteInfluenceArmy(army->ArmyID);
    EXPECT_EQ(getAction(orderId), nullptr);
    EXPECT_TRUE(hunter->AttackArmy.empty());
    EXPECT_FALSE(game.world->isOnMap(ArmyId("AH2")));
}

TEST_F(Questions, idsNeverComeTwice) {
    City draft = *getCity(home);
    draft.CityID.clear();
    City* first = s.addCity(draft);
    EXPECT_EQ(first->CityID, "CN61");
    s.deleteCity(first->CityID);
    // CN61 is free again by now, but a number once given out isn't given to another city.
    EXPECT_EQ(s.addCity(draft)->CityID, "CN62");
    Action order;
    EXPECT_NE(s.addAction(order)->ActionID, s.addAction(order)->ActionID) << "two equal orders are two";
}

TEST_F(Questions, placesByKind) {
    // L38 shows that one look can answer to several kinds. L01 and l1 must not pass for L1, and
    // kinds 0 and 61 don't match it.
    struct {
        const char* look;
        int kind;
        bool is;
    } cases[] = {{"L1", 2, true},   {"L7", 3, false},  {"L7", 2, true},   {"L38", 32, true},
                 {"L38", 33, true}, {"L52", 1, false}, {"L66", 57, true}, {"L66", 58, false},
                 {"L01", 2, false}, {"l1", 2, false},  {"L1", 0, false},  {"L1", 61, false},
                 {"", 1, false},    {"L17", 60, true}, {"L10", 31, true}};
    for (auto& c : cases) EXPECT_EQ(isMatchCityLook(LookId(c.look), c.kind), c.is) << c.look << " " << c.kind;

    City* city = getCity(home);
    auto ports = s.getAllPortList().size();
    city->LookID = LookId("L8");
    s.changed(*city);
    EXPECT_EQ(s.getAllPortList().size(), ports + 1);
    s.deleteCity(home);
    // The city wasn't a port before its look changed, so deleting it leads back to the first
    // count.
    EXPECT_EQ(s.getAllPortList().size(), ports);
    EXPECT_TRUE(s.getCityByCityLook(99).empty());
}

TEST_F(Questions, goodsCountWhereIndustryCanMakeThem) {
    Specialities goods = s.getCitySpecialityList(home, 999);
    ASSERT_EQ(goods.size(), 2u);
    const std::string name = goods[0]->Name;
    const int all = s.getInfluenceResource(one)[name];
    // A name that nobody produces is answered with 0 instead of being left out.
    EXPECT_EQ(s.getCitySpecialityCountByName(one, {name, "无"}), (StoryInfo::Stock{{name, all}, {"无", 0}}));
    // One step above what the city's GongYe allows, so this good's Count drops out of the sum.
    goods[0]->Upgrade = getCity(home)->GongYe + 1;
    EXPECT_EQ(s.getInfluenceResource(one)[name], all - goods[0]->Count);
}

TEST_F(Questions, treasuresThatNobodyCarries) {
    const ItemId book("I10"); // of the first kind, owned by C1
    auto free = s.getItemListWithoutHero(one).size();
    getHero(HeroId("H1"))->BingShu = book;
    EXPECT_EQ(s.getItemListWithoutHero(one).size(), free - 1);
    EXPECT_EQ(s.getItemFromHero(book, ItemStyleId("S1")), getHero(HeroId("H1")));
    // He carries the book as the first kind, so asking for it as the second finds nobody.
    EXPECT_EQ(s.getItemFromHero(book, ItemStyleId("S2")), nullptr);
}

TEST_F(Questions, theMapShowsWhatWasBuilt) {
    // Starts each time from a single fresh tile, builds the kinds in the given order and then
    // takes one back if undo isn't 0.
    auto after = [&](const char* tile, std::initializer_list<int> kinds, int undo = 0) {
        s.tMap = {{1, std::string("map/") + tile + ".jpg"}};
        for (int kind : kinds) s.setNewMapPath(kind);
        if (undo) s.setNewMapPath(undo, false);
        return s.tMap[0].MapPath;
    };
    EXPECT_EQ(after("85", {45}), "map/85.cang.jpg");
    // Here the parts of the name follow the order of building: 4 adds yunhe, then 23 adds luoyang.
    // For tile 35 below, both orders must end in the same name.
    EXPECT_EQ(after("90", {4, 23}), "map/90.yunhe.luoyang.jpg");
    EXPECT_EQ(after("90", {23, 4}), "map/90.luoyang.yunhe.jpg");
    EXPECT_EQ(after("134", {24, 25}, 24), "map/134.zhi.jpg");
    EXPECT_EQ(after("12", {1}, 1), "map/12.jpg");
    EXPECT_EQ(after("28", {1}, 1), "map/28.jundu.jpg") << "the wall's town outlives it";
    EXPECT_EQ(after("x73", {3, 40}, 3), "map/x73.hexi.jpg") << "so does what was built along it";
    EXPECT_EQ(after("x77", {3, 40, 49}, 3), "map/x77.hexi.add.jpg");
    for (auto order : {std::pair{42, 50}, {50, 42}})
        EXPECT_EQ(after("35", {order.first, order.second}), "map/35.cang.zhidao.jpg") << "in either order";
    // Building 1 replaces the jundu already in the name instead of adding to it.
    EXPECT_EQ(after("28.jundu", {1}), "map/28.a.jpg");
    EXPECT_EQ(after("182", {31, 14}), "map/182.hengshan.changsha.jpg");
    // The year decides when the name is made: 600 still gets the ending Ac600, 601 doesn't.
    s.nGameYear = 600;
    EXPECT_EQ(after("x167", {13}), "map/x167.zang.Ac600.jpg");
    s.nGameYear = 601;
    EXPECT_EQ(after("x167", {13}), "map/x167.zang.jpg");
}

TEST_F(Questions, aPortraitPackageChangesPortraitsOnly) {
    Hero* hero = getHero(HeroId("H1"));
    const int control = hero->Control;
    s.replaceTableHero(
        {{"H1", "ThumbPath", R"({"thumb":[{"type":1,"path":"a.png"}]})"}, {"H1", "Control", R"({"a":1})"}},
        "P7");
    // The package's id is written into the entry of the picture, while the row for Control is
    // passed over.
    EXPECT_EQ(hero->ThumbPath, R"({"thumb":[{"type":1,"path":"a.png","id":"P7"}]})");
    EXPECT_EQ(hero->Control, control);
}

// TEST instead of TEST_F, so no RunningGame is built. story() must still return something that can
// be asked.
TEST(NoGame, questionsStillHaveAnAnswer) {
    EXPECT_EQ(getHero(HeroId("H1")), nullptr);
    EXPECT_TRUE(story().getHeroList(InfluenceId("C1")).empty());
    EXPECT_EQ(story().getCityLevel(LevelId("L1")), nullptr);
}
