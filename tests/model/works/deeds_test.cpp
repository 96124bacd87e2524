#include "core/Random.h"
#include "data/Lookup.h"
#include "data/SampleGame.h"
#include "data/codes/Powers.h"
#include "model/army/Army.h"
#include "model/city/City.h"
#include "model/hero/Hero.h"
#include "model/influence/Influence.h"
#include "model/works/PlaceRules.h"
#include <gtest/gtest.h>

/// The player's power C1 holds every place of a story's map that a case names.
class Deeds : public testing::Test {
  protected:
    Deeds() { setRandomSeed(7); }
    RunningGame game;
    Influence& power = *getInfluence(InfluenceId("C1"));
    Hero &ruler = *getHero(HeroId("H1")), &officer = *getHero(HeroId("H7"));

    City& hold(const char* id) {
        City draft = *getCity(CityId("C1"));
        draft.CityID = CityId(id), draft.LeaderID.clear();
        City* there = getCity(CityId(id));
        if (!there) there = story().addCity(draft);
        there->InfluenceID = power.InfluenceID;
        there->dealData();
        return *there;
    }
    static void setMonth(int month) {
        story().nGameRounds = 196 * 36 + month * 3;
        story().setGameTime();
    }
    Encounter::Kind meet(const char* place, const std::vector<HeroId>& party) {
        return meetAt(CityId(place), party).kind;
    }
};

TEST_F(Deeds, HappenOnceWhenTheirConditionsHold) {
    power.CultureID = culture::Han, power.StyleID = rank::Emperor, power.Famous = 600;
    Influence& islands = *getInfluence(InfluenceId("C4"));
    struct Case {
        const char *place, *held;
        int month;
        bool byRuler;
        int notice;
    };
    for (const Case& c : {Case{"C232", "C90,C153,C124,C412", 0, true, 13},
                          {"C732", "C601,C602,C603,C604", 0, false, 14},
                          {"C740", "C621", 0, false, 15},
                          {"C664", "C20,C22,C605,C660,C231", 0, false, 16},
                          {"C651", "", 0, false, 17},
                          {"C745", "", 0, false, 18},
                          {"C120", "", 0, false, 19},
                          {"C135", "", 0, false, 20},
                          {"C127", "", 2, true, 21},
                          {"C151", "", 3, true, 22},
                          {"C115", "", 7, true, 23}}) {
        SCOPED_TRACE(c.place);
        City& place = hold(c.place);
        islands.CultureID = culture::Han;
        if (*c.held || c.month || c.place == std::string("C120")) {
            setMonth(5);
            EXPECT_EQ(placeRuleAt(place).kind, PlaceRule::Nothing) << "not yet";
        }
        for (CityId id : IdList<CityKind>(c.held)) hold(id.text().c_str());
        setMonth(c.month);
        islands.CultureID = culture::Japan;
        const PlaceRule rule = placeRuleAt(place);
        EXPECT_EQ(rule.kind, PlaceRule::Deed);
        EXPECT_EQ(rule.leader, c.byRuler ? ruler.HeroID : HeroId());
        if (c.byRuler) {
            EXPECT_EQ(meet(c.place, {officer.HeroID, ruler.HeroID}), Encounter::Nothing);
        }
        const Encounter done = meetAt(place.CityID, {ruler.HeroID, officer.HeroID});
        EXPECT_EQ(done.kind, Encounter::Done);
        EXPECT_EQ(done.notice.type, c.notice);
        EXPECT_TRUE(ruler.isAction > 0 && officer.isAction <= 0) << "the others stay free";
        EXPECT_EQ(meet(c.place, {ruler.HeroID}), Encounter::Nothing) << "once";
    }
    EXPECT_TRUE(power.isAttachedWithInfluence(islands.InfluenceID)) << "the islands have submitted";
}

TEST_F(Deeds, ChangePeopleAndPlaces) {
    power.CultureID = culture::Han, power.StyleID = rank::Emperor;
    City &border = hold("C20"), &village = hold("C231");
    for (auto id : {"C22", "C605", "C660", "C664", "C651"}) hold(id);
    border.People = village.People = 100000, border.KaiHua = village.KaiHua = 100;
    EXPECT_EQ(meet("C664", {officer.HeroID}), Encounter::Done);
    EXPECT_TRUE(border.People >= 105000 && border.People <= 120000) << border.People;
    EXPECT_TRUE(border.KaiHua >= 130 && border.KaiHua <= 159) << border.KaiHua;
    EXPECT_EQ(village.People, 100000);

    // Who is able, and has the skill at most from what he carries, learns it.
    Hero &able = *getHero(HeroId("H13")), &master = *getHero(HeroId("H19"));
    for (Hero* one : {&able, &master, &officer}) one->InfluenceID = power.InfluenceID, one->dealData();
    able.Control = master.Control = 81, officer.Control = 80;
    able.ShenSu = officer.ShenSu = 0, master.ShenSu = 1;
    EXPECT_EQ(meet("C651", {officer.HeroID}), Encounter::Done);
    EXPECT_EQ(std::vector({able.ShenSu, master.ShenSu, officer.ShenSu}), std::vector({1, 1, 0}));

    // The treasure ships take a rich treasury and one fleet under good sailors.
    City& yard = hold("C9999");
    Army* fleet = story().getInfluenceArmyList(power.InfluenceID).front();
    for (Army* army : yard.getCityArmyList()) army->Position.clear(), army->dealData();
    fleet->Position = yard.CityID, fleet->ArmyType = ArmyTypeId("T1");
    fleet->dealData();
    getHero(fleet->LeaderID)->ShuiBing = 20000;
    power.Money = 100000000;
    EXPECT_EQ(meet("C9999", {officer.HeroID}), Encounter::Nothing);
    power.Money += 1;
    const double coins = yard.ExtraContent.money;
    EXPECT_EQ(meet("C9999", {officer.HeroID}), Encounter::Done);
    EXPECT_EQ(power.Money, 90000001);
    EXPECT_EQ(yard.ExtraContent.money, coins + 10000000);
    EXPECT_EQ(fleet->BoatStyle, BoatId("B7"));
}
