#include "PlaceTest.h"
#include "data/Which.h"
#include "data/codes/Places.h"
#include "data/codes/Powers.h"
#include "data/rules/Rules.h"
#include "model/army/Army.h"
#include "model/city/Expedition.h"
#include "model/city/Unrest.h"
#include "model/hero/Hero.h"
#include "model/influence/Bonds.h"
#include "model/influence/Influence.h"

static int men(const Army& army) { return army.getArmyCount(); }
static std::string slots(const Army& army) { return army.ArmyStyle.text() + " " + army.ArmyCount.text(); }

TEST_F(PlaceTest, DraftsCarryWhatTheirPlaceGivesThem) {
    city.JunShi = 455, city.WuQi = 300, city.ZongJiao = city.MinZhong = 1;
    Army fight = city.makeArmyToFight();
    EXPECT_EQ(fight.Experience, 75);
    EXPECT_EQ(fight.Morale, 68); // 50 + 13.65 + 4.5 and a little
    EXPECT_EQ(fight.FromCity, city.CityID);
    EXPECT_EQ(men(fight), 0);
    EXPECT_EQ(city.makeArmyToNomad().CultureID, "C2");
    EXPECT_EQ(city.makeArmyToTradeThief(CultureId("C3")).Name, "文化入侵者");
    EXPECT_EQ(city.makeArmyToTradeThief(CultureId("C99")).Name, "贼兵");
    EXPECT_EQ(story().getCityArmyList(city.CityID).size(), 0u) << "a draft stands nowhere";
}

TEST_F(PlaceTest, GarrisonsFillTheSlotsOfAnArmy) {
    Army army = city.makeArmyToFight();
    EXPECT_FALSE(city.autoSetUpArmy(army, 10003, City::field, true)) << "no troops to offer";
    city.ArmyStyle = IdList<ArmyStyleKind>("S1,S10");
    ASSERT_TRUE(city.autoSetUpArmy(army, 10003, City::field, true));
    EXPECT_EQ(army.ArmyCount.text(), "2000,2000,2000,2000,2003");
    EXPECT_EQ(army.ArmyStyle.text(), "S10,S10,S10,S10,S10") << "the best in all";
    city.SpecialArmy = ArmyStyleId("S3");
    Army guard = city.makeArmyToFight();
    city.autoSetUpArmy(guard, 1000, City::siege, true);
    EXPECT_EQ(guard.ArmyStyle[0], "S3");

    // Elsewhere than in a city the men join the bodies that are there, each its own.
    city.LookID = LookId("L9");
    Army gaps = city.makeArmyToFight();
    gaps.ArmyStyle = ArmySlots<ArmyStyleId>("S1,,S2,,S4"), gaps.ArmyCount = ArmySlots<int>("100,0,100,0,100");
    ASSERT_TRUE(city.autoSetUpArmy(gaps, 301, City::field));
    EXPECT_EQ(slots(gaps), "S1,,S2,,S4 200,0,200,0,201");

    City& own = plain("C4", "C1");
    own.ArmyStyle = IdList<ArmyStyleKind>("S1");
    Army dear = own.makeArmyToFight();
    own.autoSetUpArmy(dear, 1000, City::field);
    getInfluence(InfluenceId("C1"))->Money = 0;
    const std::string before = slots(dear);
    EXPECT_FALSE(own.autoSetUpArmy(dear, 1000, City::field));
    EXPECT_EQ(slots(dear), before) << "what can't be paid changes nothing";
}

TEST_F(PlaceTest, PlacesReachFarAndTheirVolleyHasBounds) {
    city.ArmyStyle = IdList<ArmyStyleKind>("S4");
    EXPECT_EQ(city.getAttackTotalRange(), 1300);
    city.NormalSoldier = 1000, city.ArmyCount = 0;
    EXPECT_EQ(city.getCityAttack(0), 10000);
    city.ArmyCount = 40000;
    Army target = city.makeArmyToFight();
    EXPECT_EQ(city.getAttackArmyDamage(target).total, 0);
    target.ArmyCount[0] = 300;
    auto damage = city.getAttackArmyDamage(target);
    EXPECT_GT(damage.total, 0);
    EXPECT_LE(damage.total, 300);
    EXPECT_EQ(damage.killed + damage.wounded, damage.total);
    EXPECT_GE(damage.killed, damage.total * 0.3);
}

/// All soldiers of the realm's computer powers, in places and armies.
static long soldiers() {
    long sum = 0;
    for (City& c : story().tCity) sum += c.ArmyCount;
    for (Army& a : story().tArmy) sum += men(a);
    return sum;
}

/// Two hostile neighbours: the first strong and well staffed, the second weak.
static void prepareWar(City& strong, City& weak) {
    strong.ArmyStyle = IdList<ArmyStyleKind>("S1,S4");
    strong.NearCity = IdList<CityKind>("C3"), weak.NearCity = IdList<CityKind>("C2");
    strong.ArmyCount = 60000, weak.ArmyCount = 3000;
    weak.nX = strong.nX, weak.nY = strong.nY; // the gates face each other
    strong.dealData(), weak.dealData();
    Influence& power = *strong.getInfluence();
    Hero& ruler = *power.Leader();
    ruler.AmbitionID = AmbitionId("A1");
    ruler.dealData();
    int moved = 0;
    for (Hero* h : story().getOfficalListWithoutLeader(power.InfluenceID)) {
        if (story().isInArmy(h->HeroID) || story().isGovernor(h->HeroID) || ++moved > 4) continue;
        h->Position = strong.CityID;
        h->dealData();
    }
}

/// It may toss a coin first.
static int attack(City& from) {
    int sent = 0;
    for (int i = 0; i < 50 && !sent; ++i) sent = from.sendArmyToAttackCity();
    return sent;
}

TEST_F(PlaceTest, AnAmbitiousPowerAttacksItsWeakNeighbourWithItsOwnMen) {
    City& weak = plain("C3", "C4");
    prepareWar(city, weak);
    const long before = soldiers();
    const int sent = attack(city);
    ASSERT_GT(sent, 0);
    EXPECT_EQ(soldiers(), before) << "nobody is made or lost by marching";
    int onTheirWay = 0;
    for (Army& army : story().tArmy) {
        if (army.AttackCity != weak.CityID) continue;
        ++onTheirWay;
        EXPECT_TRUE(game.world->isOnMap(army.ArmyID));
        EXPECT_FALSE(army.MovePath.empty());
        EXPECT_GE(men(army), 10000);
        EXPECT_TRUE(army.Position.empty());
    }
    EXPECT_EQ(onTheirWay, sent);
    EXPECT_GE(city.ArmyCount, 10000) << "a city keeps a guard";
    city.ArmyCount = 60000, city.dealData();
    for (int i = 0; i < 30; ++i) EXPECT_EQ(city.sendArmyToAttackCity(), 0) << "who is on his way is enough";

    game.world->setAILevel(1);
    EXPECT_EQ(city.sendArmyToAttackCity(), 0);
}

TEST_F(PlaceTest, AllItsArmiesMarchAndNewOnesUnderTheLargestCommands) {
    City& weak = plain("C3", "C4");
    prepareWar(city, weak);
    Heroes officers = city.getArmyOtherHero();
    ASSERT_GE(officers.size(), 4u);
    for (Hero* one : officers) one->ArmyCount = 10000, one->Control = 90, one->dealData();
    Hero& clerk = *officers[3];
    clerk.ArmyCount = 15000, clerk.Control = 20, clerk.dealData();
    const auto groups = groupOfficers(officers, 80, false);
    EXPECT_EQ(groups.front().leader, &clerk);
    EXPECT_EQ(attack(city), std::min<int>(int(groups.size()), 5)) << "10,000 men each, and as many stay";

    for (Army& army : story().tArmy) army.AttackCity.clear();
    city.ArmyCount = 60000, city.dealData();
    Heroes idle = which(story().getOfficalListWithoutLeader(city.InfluenceID),
                        [](Hero& one) { return !story().isInArmy(one.HeroID); });
    ASSERT_GE(idle.size(), 3u);
    for (Hero* one : idle) one->Position = city.CityID, one->Control = 90, one->dealData();
    std::vector<Army*> standing;
    for (Hero* one : {idle[0], idle[1]}) {
        one->Control = 20;
        standing.push_back(raiseFromGarrison(city, {one}, 15000, City::siege));
    }
    EXPECT_EQ(attack(city), 2) << "one alone would do";
    for (int i : {0, 1}) {
        EXPECT_EQ(standing[i]->AttackCity, weak.CityID);
        EXPECT_EQ(standing[i]->LeaderID, idle[i]->HeroID) << "nobody takes his place";
    }
}

TEST_F(PlaceTest, TheGovernorCommandsHisPlace) {
    for (auto& [id, power] : {std::pair("C2", "C3"), {"C4", "C1"}}) {
        City& place = plain(id, power);
        Heroes officers = story().getOfficalListWithoutLeader(place.InfluenceID);
        std::erase_if(officers, [](Hero* one) { return story().isInArmy(one->HeroID); });
        ASSERT_GE(officers.size(), 2u);
        for (Hero* one : {officers[0], officers[1]}) one->Position = place.CityID, one->dealData();
        officers[0]->Control = 25, officers[1]->Control = 500;
        place.removeLeader();
        EXPECT_EQ(place.getCommander(), officers[1]) << power;
        place.setLeader(officers[0]->HeroID);
        EXPECT_EQ(place.getCommander(), officers[0]) << power;
    }
}

TEST_F(PlaceTest, ADistantEnemyIsFoughtToo) {
    City &weak = plain("C3", "C4"), &own = plain("C4", "C3");
    prepareWar(city, weak);
    city.NearCity = IdList<CityKind>(own.CityID.text()); // no enemy is a neighbour
    for (City* place : story().getInfluenceCity(weak.InfluenceID))
        if (place != &weak) place->InfluenceID.clear(), place->dealData();
    city.getInfluence()->setInfluenceEnemy(weak.InfluenceID);
    weak.nX = city.nX + 3500, weak.dealData();
    EXPECT_GT(attack(city), 0);
}

/// A corps lived for a year beside the last mine of the lord whom it was sent against.
TEST_F(PlaceTest, OnlyACorpsSentAgainstALordMarchesOnHisMines) {
    City& mine = plain("C3", "C4");
    prepareWar(city, mine);
    for (City* place : story().getInfluenceCity(mine.InfluenceID))
        if (place != &mine) place->InfluenceID.clear(), place->dealData();
    mine.LookID = look::Mine, mine.dealData();
    Influence &power = *city.getInfluence(), &prey = *mine.getInfluence(),
              &lord = *getInfluence(InfluenceId("C1"));
    auto marches = [&] {
        power.setInfluenceEnemy(prey.InfluenceID), power.setInfluenceFriendly(prey, 0);
        return attack(city) > 0;
    };
    EXPECT_FALSE(marches()) << "he is his own lord";
    power.setCorps(lord);
    ASSERT_TRUE(ally(lord, prey, 36));
    EXPECT_FALSE(marches()) << "his lord has made peace";
    part(lord, prey);
    EXPECT_TRUE(marches());
}

TEST_F(PlaceTest, OfficersWhoseMenRanOffStayAtHome) {
    City& weak = plain("C3", "C4");
    prepareWar(city, weak);
    city.LookID = LookId("L9"), city.ArmyCount = 0, city.dealData();
    for (int count : {60000, 0}) {
        Army draft = city.makeArmyToFight();
        draft.LeaderID = city.getArmyOtherHero().front()->HeroID, draft.ArmyCount[0] = count;
        ASSERT_TRUE(story().addArmy(draft));
    }
    EXPECT_EQ(attack(city), 1);
}

TEST_F(PlaceTest, FriendsAndTheContentAreNotAttacked) {
    City& weak = plain("C3", "C4");
    prepareWar(city, weak);
    for (Influence* other : story().getInfluenceList_Other(city.InfluenceID))
        city.getInfluence()->setInfluenceFriendly(*other, 60);
    city.getInfluence()->getLeagueInfo(weak.InfluenceID)->isLeague = 1;
    for (int i = 0; i < 30; ++i) EXPECT_EQ(city.sendArmyToAttackCity(), 0);
    city.getInfluence()->getLeagueInfo(weak.InfluenceID)->isLeague = 0;
    city.getInfluence()->Leader()->AmbitionID = AmbitionId("A5");
    for (int i = 0; i < 30; ++i) EXPECT_EQ(city.sendArmyToAttackCity(), 0);
}

TEST_F(PlaceTest, AThreatenedPlaceMeetsTheEnemyInTheField) {
    City& home = plain("C3", "C4");
    prepareWar(city, home);
    Army draft = home.makeArmyToFight();
    draft.LeaderID = home.getInfluence()->LeaderID, draft.ArmyCount[0] = 12000, draft.isOut = 1;
    draft.Position.clear(), draft.ArmyX = city.nX, draft.ArmyY = city.nY, draft.AttackCity = city.CityID;
    Army& enemy = *story().addArmy(draft);
    game.world->addArmy(enemy);
    const long before = soldiers();
    EXPECT_TRUE(city.sendArmyToAttackArmy(enemy));
    EXPECT_EQ(soldiers(), before);
    int answering = 0;
    for (Army& army : story().tArmy) answering += army.AttackArmy == enemy.ArmyID;
    EXPECT_GT(answering, 0);
    EXPECT_EQ(game.world->arrArmyAttackCity, std::vector{city.CityID});

    city.ArmyCount = 12000;
    EXPECT_FALSE(city.sendArmyToAttackArmy(enemy)) << "nobody to spare";
}

TEST_F(PlaceTest, BanditsRiseWhereOrderIsBad) {
    for (Hero& h : story().tHero) // everyone without a master is ready for anything
        if (!h.InfluenceID) h.AmbitionID = AmbitionId("A1"), h.dealData();
    City& own = plain("C4", "C1");
    own.ArmyCount = 49999;
    auto bands = [] { return int(story().getThiefArmyList().size()); };
    own.Tax = 50;
    for (int i = 0; i < 200; ++i) own.setThiefToCity(21);
    EXPECT_EQ(bands(), 0) << "the land is full of them";
    for (int i = 0; i < 200 && !bands(); ++i) own.setThiefToCity(20);
    ASSERT_EQ(bands(), 2);
    for (Army* army : story().getThiefArmyList()) {
        EXPECT_GE(men(*army), 18000);
        EXPECT_EQ(army->AttackCity, own.CityID);
        EXPECT_TRUE(army->Leader());
        EXPECT_EQ(army->Name, "贼兵");
        EXPECT_TRUE(game.world->isOnMap(army->ArmyID));
    }
    EXPECT_EQ(game.world->reports<BanditRaid>(), std::vector{BanditRaid{own.Name}});

    own.ArmyCount = 5000;
    own.setThiefToCityByNomad();
    EXPECT_EQ(bands(), 5);
    own.ArmyCount = 400000;
    own.setThiefToCityByNomad();
    EXPECT_EQ(bands(), 5);
}

TEST_F(PlaceTest, GoodOrderKeepsBanditsAway) {
    struct Case {
        bool strangers;
        int order, tax, garrison;
        bool robbed;
    };
    for (const Case& c : {Case{false, 999, 25, 5000, false},
                          {false, 999, 30, 5000, true},
                          {false, 400, 10, 5000, true},
                          {true, 999, 0, 20000, true},
                          {true, 999, 0, 300000, false}}) {
        City& own = plain("C4", "C1");
        own.CultureID = c.strangers ? culture::Nomad : own.getInfluence()->CultureID;
        own.MinZhong = own.ZhiAn = c.order, own.ArmyCount = c.garrison;
        EXPECT_EQ(breedsBandits(own, c.tax), c.robbed) << c.strangers << c.order << " " << c.tax;
    }
}

TEST_F(PlaceTest, NewOfficersTakeAfterTheirRuler) {
    Influence& power = *city.getInfluence();
    Hero& ruler = *power.Leader();
    ruler.Control = ruler.Power = ruler.Intelligence = 150, ruler.Knowledge = 1;
    const int before = story().tHero.size();
    for (int i = 0; i < 40; ++i) city.makeNewHero();
    EXPECT_EQ(story().tHero.size(), before + 40);
    for (Hero* h : city.getCityOffical()) {
        if (h->HeroID.text()[0] != 'N') continue;
        EXPECT_LE(h->Control, 82);
        EXPECT_EQ(h->Knowledge, 1);
        EXPECT_EQ(h->InfluenceID, power.InfluenceID);
        EXPECT_EQ(h->TanSuo, 0);
        EXPECT_NE(h->Introduction.find("政权的一员"), std::string::npos);
        EXPECT_GE(h->DeathRound - h->BirthRound, 60 * 36);
    }
    for (int i = 0; i < 40; ++i) {
        Hero leader = city.makeThiefHero(City::leader),
             second = city.makeVolunteerHero(City::lieutenant, power.InfluenceID);
        EXPECT_TRUE(leader.Control >= 28 && leader.Control <= 84) << leader.Control;
        EXPECT_LE(second.Power, 90);
        EXPECT_EQ(second.InfluenceID, power.InfluenceID);
        EXPECT_TRUE(leader.AmbitionID == "A1" || leader.AmbitionID == "A2");
    }
}
