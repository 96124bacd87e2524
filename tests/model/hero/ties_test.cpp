#include "PeopleTest.h"
#include "core/Distance.h"
#include "data/codes/People.h"
#include "model/world/ReportKinds.h"

// Journeys, relations, property, loyalty.

TEST_F(PeopleTest, JourneysTakeDaysAndReplaceEachOther) {
    Hero& h = plain(40);
    City &from = *getCity(CityId("C1")), &to = *getCity(CityId("C2"));
    from.nX = from.nY = to.nY = 0;
    struct Case {
        int distance, control, swift, days;
    };
    for (auto& c :
         {Case{4999, 1, 0, 9}, Case{20000, 100, 0, 24}, Case{20000, 100, 1, 12}, Case{20000, 150, 1, 9}}) {
        to.nX = c.distance, h.Control = c.control, h.ShenSu = c.swift;
        EXPECT_EQ(h.getMoveDays(&to, &from), c.days);
    }
    EXPECT_FALSE(h.moveCity(CityId("C999")));
    EXPECT_TRUE(h.Position);
    h.Position = from.CityID, h.ShenSu = 0, h.Control = 100, h.dealData();
    EXPECT_TRUE(h.moveCity(to.CityID));
    EXPECT_TRUE(h.moveCityByPosition(to.CityID, 0, 0));
    EXPECT_TRUE(h.Position.empty());
    auto journeys = story().getActionByObject(h.HeroID.text(), ActionStyleId("R1"));
    ASSERT_EQ(journeys.size(), 1u);
    EXPECT_EQ(journeys[0]->Days, 40);
    EXPECT_EQ(journeys[0]->Target, to.CityID.text());

    // Who is to govern a place never gets there when he is sent elsewhere, or dies.
    const ActionStyleId takingOffice("R148");
    auto appoint = [&] {
        Action way;
        way.Style = takingOffice, way.ObjectID = h.HeroID.text(), way.Days = 20;
        way.addAction();
        EXPECT_TRUE(story().isLeaving(h.HeroID));
    };
    appoint();
    h.moveCity(to.CityID);
    EXPECT_TRUE(story().getActionByStyle(takingOffice).empty());
    appoint();
    h.setDeath();
    EXPECT_TRUE(story().getActionByStyle(takingOffice).empty());
}

TEST_F(PeopleTest, WhoeverLosesHisLastPlaceOnHisWayStillRulesHisArmies) {
    Hero& general = plain(40);
    armyOf(general);
    Influence& power = *general.getInfluence();
    Hero& ruler = *power.Leader();
    ASSERT_TRUE(ruler.moveCity(power.getCityList().front()->CityID));
    for (City* place : power.getCityList()) place->InfluenceID = InfluenceId("C2"), place->dealData();
    Action& way = *story().getActionByObject(ruler.HeroID.text(), ActionStyleId("R1")).front();
    way.Days = 1;
    way.doAction();
    EXPECT_EQ(ruler.IdentityID, identity::Ruler);
    EXPECT_EQ(ruler.InfluenceID, power.InfluenceID);
    EXPECT_GT(power.isShow, 0);
}

TEST_F(PeopleTest, TheEndOfAPowerIsToldOnceWhereverItsRulerStands) {
    auto loseEverything = [](Influence& power) {
        for (Army* army : power.getArmyList()) army->removeArmy();
        for (City* place : power.getCityList()) place->InfluenceID = InfluenceId("C2"), place->dealData();
    };
    auto ends = [this] {
        return std::ranges::count(game.world->reports<TurnResult>(), int(news::PowerEnds), &TurnResult::type);
    };
    Influence &travels = *getInfluence(InfluenceId("C3")), &stays = *getInfluence(InfluenceId("C4"));
    ASSERT_TRUE(travels.Leader()->moveCity(travels.getCityList().front()->CityID));
    loseEverything(travels);
    Action& way = *story().getActionByObject(travels.LeaderID.text(), ActionStyleId("R1")).front();
    way.Days = 1;
    way.doAction();
    EXPECT_FALSE(getInfluence(InfluenceId("C3")));
    EXPECT_EQ(ends(), 1);
    loseEverything(stays);
    stays.Leader()->checkHeroPosition();
    EXPECT_FALSE(getInfluence(InfluenceId("C4")));
    EXPECT_EQ(ends(), 2);
}

TEST_F(PeopleTest, CommonersWander) {
    Hero& h = plain(40);
    h.clearOffical2();
    City& here = *h.getPosition();
    const Cities all{getCity(CityId("C7"))};
    here.NearCity.clear();
    h.updateSimplePeoplePosition(all);
    EXPECT_EQ(h.Position, here.CityID);
    here.NearCity.add(CityId("C9"));
    h.updateSimplePeoplePosition(all);
    EXPECT_EQ(h.Position, "C9");
    h.Position = CityId("C999"), h.updateSimplePeoplePosition(all);
    EXPECT_EQ(h.Position, "C7");
    h.moveCity(CityId("C9")), h.updateSimplePeoplePosition(all);
    EXPECT_TRUE(h.Position.empty()) << "he is on his way";
    h.clearAction(), h.updateSimplePeoplePosition(all);
    EXPECT_EQ(h.Position, "C7");
    armyOf(h);
    h.Position.clear(), h.updateSimplePeoplePosition(all);
    EXPECT_TRUE(h.Position.empty()) << "he leads an army";
}

TEST_F(PeopleTest, RelationsAreKeptBySideAndKind) {
    Hero &a = plain(40), &b = plain(41), &c = plain(42), &d = plain(43, "C2");
    a.addRelation(Relation::friend_, a.HeroID), a.addRelation(Relation::friend_, {});
    EXPECT_TRUE(a.getRelationHeros().empty());
    for (int i = 0; i < 2; ++i) a.addRelation(Relation::friend_, b.HeroID);
    a.addRelation(Relation::deadly_enemy, b.HeroID);
    EXPECT_EQ(a.getHeroRelation2ExtraContent(b.HeroID),
              (std::vector{Relation::friend_, Relation::deadly_enemy}));
    EXPECT_EQ(a.getCloseValue(b), -1);
    EXPECT_EQ(b.getCloseValue(a), -1);
    EXPECT_DOUBLE_EQ(a.getAttackAmplification2Relation(b), 1.02 * 0.85);
    EXPECT_EQ(b.getAttackAmplification2Relation(a), 1);

    // Who is most against him in his own power: the kind counts before the rank.
    b.Credit = 5000, c.Credit = 10;
    a.addRelation(Relation::family_feud, c.HeroID), a.addRelation(Relation::family_feud, d.HeroID);
    EXPECT_EQ(a.getAgainstHeroRelation().hero, &c);
    EXPECT_EQ(a.getAgainstHeroRelation().value, -80);
    EXPECT_EQ(a.getTotalRelation2Hero(), std::vector{b.HeroID});

    // Chains: b knows d, d doesn't know anybody.
    b.addRelation(Relation::teacher, d.HeroID);
    Hero& e = plain(44);
    d.addRelation(Relation::brother, e.HeroID);
    auto chains = a.getHeroRelation(e.HeroID);
    ASSERT_EQ(chains.size(), 2u);
    EXPECT_EQ(chains[0], (Hero::Chain{a.HeroID, b.HeroID, d.HeroID, e.HeroID}));
    EXPECT_EQ(a.getHeroRelation(e.HeroID, 1).size(), 0u);
    EXPECT_EQ(a.getCloseValue2HeroRelation(e), int(int(-1 + 7 / 2.0) + 5 / 3.0));

    story().deleteHero(b.HeroID);
    EXPECT_EQ(a.getRelationHeros(1).size(), 0u);
    EXPECT_TRUE(a.ExtraContent.related(Relation::friend_).empty()) << "the dead are forgotten";
}

TEST_F(PeopleTest, PropertyFollowsThePlaceAndNothingIsLost) {
    Hero &rich = plain(40, "C1"), &minister = plain(41, "C1");
    const InfluenceId player("C1");
    CityId own = story().getInfluenceCity(player).front()->CityID,
           abroad = story().getInfluenceCity(InfluenceId("C2")).front()->CityID;
    rich.addExtraContent(Holding::Money, own, -5);
    EXPECT_EQ(rich.getExtraContent(Holding::Money, own), 0);
    rich.addExtraContent2NewHero(own), rich.addExtraContent2NewHero(own),
        rich.addExtraContent2NewHero(abroad);
    EXPECT_EQ(rich.getExtraContent(Holding::People, own), 6);
    rich.addExtraContent(Holding::Area, own, 10), rich.addExtraContent(Holding::Servant, own, 3);
    rich.addExtraContent(Holding::Money, own, 500);
    City& city = *getCity(own);
    rich.getInfluence()->FoodPrice = 4;
    city.ExtraContent.boom = 400;
    const double houses = 2 * std::sqrt(city.getBoom());
    EXPECT_EQ(rich.getAllProperty2Influence(player), std::floor(200 + 500 + houses + 6));

    minister.addExtraContent(Holding::Money, own, 1);
    rich.getAllProperty2Hero(player, minister);
    rich.removeAllProperty2Influence(player);
    EXPECT_EQ(minister.getExtraContent(Holding::Money, own), 501);
    EXPECT_EQ(minister.getExtraContent(Holding::House, own), 2);
    EXPECT_EQ(minister.getExtraContent(Holding::People, own), 0);
    EXPECT_FALSE(rich.isCity2ExtraContent(own));
    EXPECT_EQ(rich.getExtraContent(Holding::Money, abroad), 10);
}

TEST_F(PeopleTest, Corruption) {
    Hero &h = plain(40), &ruler = *h.getInfluence()->Leader();
    struct Case {
        const char *ambition, *personality, *quality;
        int apart, honor;
        double value;
    };
    for (auto& c : {Case{"A1", "P4", "Q5", 100, 100, 56}, Case{"A3", "P2", "Q4", 50, 80, 4.5},
                    Case{"A5", "P1", "Q1", 0, 100, 0}}) {
        h.AmbitionID = AmbitionId(c.ambition), h.PersonalityID = PersonalityId(c.personality),
        h.QualityID = QualityId(c.quality);
        ruler.Friendly = 300, h.Friendly = 300 + c.apart, h.Honor = c.honor;
        EXPECT_DOUBLE_EQ(h.getHeroCorruptedValue(), c.value);
    }
}

TEST_F(PeopleTest, WhoGoesOverAndWhoStays) {
    Hero &h = plain(40), &other = *getHero(HeroId("H2")), &own = *h.getInfluence()->Leader();
    h.Honor = 80, h.Income = 100, h.QualityID = QualityId("Q3");
    h.getInfluence()->FoodPrice = 0;
    h.Friendly = 100, other.Friendly = 200, own.Friendly = 150;
    h.getPosition()->LeaderID = h.HeroID;
    EXPECT_DOUBLE_EQ(h.getJoinOrNot(other), 1970);
    h.IdentityID = identity::Consort;
    EXPECT_EQ(h.getJoinOrNot(other), 0);

    Influence &power = *h.getInfluence(), &captor = *other.getInfluence();
    h.QualityID = QualityId("Q4"), h.Honor = 90, h.Friendly = 300, own.Friendly = 320, other.Friendly = 700;
    power.StyleID = RankId("S5"), power.Famous = 200, captor.StyleID = RankId("S3"), captor.Famous = 500;
    EXPECT_DOUBLE_EQ(h.getSurrenderOrFree(captor), 1140);
}

TEST_F(PeopleTest, CaptivesDieJoinOrFlee) {
    Influence& captor = *getInfluence(InfluenceId("C2"));
    Hero& ruler = *captor.Leader();
    LeagueRow& relation = *captor.getLeagueInfo(InfluenceId("C3"));
    struct Fate {
        int dead = 0, joined = 0, fled = 0;
    };
    auto tryOut = [&](int friendly, int famous, const char* quality, int friendship) {
        Fate fate;
        relation.Friendly = friendship, captor.Famous = famous, ruler.Friendly = 0;
        for (int n = 40; n < 100; ++n) {
            if (n == 50 || !getHero(HeroId("H" + std::to_string(n)))) continue;
            Hero& h = plain(n);
            h.IdentityID = identity::Captive, h.Position = ruler.Position, h.Friendly = friendly,
            h.QualityID = QualityId(quality);
            h.dealData(), h.refreshPrisoner();
            if (h.HealthyID == health::Dead) ++fate.dead;
            else if (h.InfluenceID == captor.InfluenceID) ++fate.joined;
            else if (h.IdentityID == identity::Official && story().isLeaving(h.HeroID)) ++fate.fled;
        }
        return fate;
    };
    EXPECT_GT(tryOut(450, -500, "Q1", 0).dead, 10);
    EXPECT_EQ(tryOut(450, -500, "Q1", 40).dead, 0);
    EXPECT_GT(tryOut(10, 1000, "Q2", 0).joined, 10);
    Fate friends = tryOut(10, 1000, "Q2", 50);
    EXPECT_EQ(friends.joined, 0);
    EXPECT_GT(friends.fled, 3);
    for (int n = 40; n < 100; ++n)
        if (const Hero* h = getHero(HeroId("H" + std::to_string(n))))
            story().addHeroMarry(getInfluence(InfluenceId("C3"))->LeaderID, h->HeroID);
    EXPECT_EQ(tryOut(10, 1000, "Q2", 0).joined, 0) << "a ruler's wives stay his";
}

TEST_F(PeopleTest, NobodyLeadsRobbersWhileHeTravels) {
    Hero& h = plain(40);
    h.clearOffical2();
    h.AmbitionID = ambition::Throne, h.dealData();
    auto isReady = [&] { return std::ranges::count(story().getAllSimpleHeroForThief(), &h) > 0; };
    EXPECT_TRUE(isReady());
    h.moveCity(CityId("C1"));
    EXPECT_FALSE(isReady());
}

TEST_F(PeopleTest, ThePastKingBlessesHisHost) {
    Hero& king = plain(40, "C1");
    king.IdentityID = identity::PastEmperor, king.dealData();
    City& seat = *king.getPosition();
    seat.LookID = LookId("L3"), seat.dealData();
    Influence& player = *getInfluence(InfluenceId("C1"));
    Hero& ruler = *player.Leader();
    ruler.Friendly = king.Friendly;
    LeagueRow& war = *player.getLeagueInfo(InfluenceId("C2"));
    war.isLeague = -1, war.Friendly = 10;
    const int credit = ruler.Credit;
    king.refreshPastKing();
    EXPECT_EQ(ruler.Credit, credit + 500);
    EXPECT_EQ(war.Friendly, 15);

    Influence& computer = *getInfluence(InfluenceId("C2"));
    City& other = *computer.getCityList().front();
    other.LookID = LookId("L3"), other.ArmyCount = 10000, other.People = 100000, other.dealData();
    king.Position = other.CityID, king.Friendly = 990, king.dealData();
    const int money = computer.Money, people = story().tHero.size();
    const int men = computer.getArmyCount();
    king.refreshPastKing();
    EXPECT_EQ(computer.Money - money, computer.getArmyCount() - men) << "a coin for each new man";
    EXPECT_GT(computer.Money, money);
    EXPECT_GT(story().tHero.size(), people);
    EXPECT_LE(story().tHero.size(), people + 3);

    computer.Leader()->Friendly = 500;
    king.refreshPastKingFriendly();
    EXPECT_LE(king.Friendly, 20) << "around the ring";
}
