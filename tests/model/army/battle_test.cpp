#include "ArmyTest.h"
#include "data/PlaceKinds.h"
#include "data/codes/People.h"
#include "data/codes/Places.h"
#include "model/hero/Journeys.h"
#include "model/world/ReportKinds.h"

class BattleTest : public ArmyTest {
  protected:
    /// Armies that were beaten, whoever beat them.
    static constexpr int beaten = 11;
    int reports(int type) const {
        int n = 0;
        for (auto& result : game.world->reports<TurnResult>()) n += result.type == type;
        return n;
    }
    /// Makes every place of the power another's.
    static void takeEverything(const char* power, const char* winner) {
        for (City* city : story().getInfluenceCity(InfluenceId(power))) {
            city->removeLeader();
            city->InfluenceID = InfluenceId(winner), city->dealData();
        }
    }
};

TEST_F(BattleTest, TwoEnemiesMeetAndNobodyVanishesUncounted) {
    Army &a = army("C2", 12000), &b = army("C3", 10000, 550);
    a.AttackArmy = b.ArmyID, a.dealData();
    const ArmyId loser = b.ArmyID;
    int rounds = 0;
    while (getArmy(loser) && ++rounds < 200) {
        const int men = b.getArmyCount() + b.getHurtSoldier(), dead = b.Deaths, kills = a.Kills;
        const int hurt = b.getHurtSoldier(), ready = b.getArmyCount();
        a.moveRound();
        if (!getArmy(loser)) break;
        EXPECT_EQ(b.Deaths - dead, a.Kills - kills);
        EXPECT_LE(b.getHurtSoldier() - hurt, ready - b.getArmyCount()) << "no more are wounded than fell";
        EXPECT_LT(b.getArmyCount() + b.getHurtSoldier(), men + 1);
    }
    EXPECT_GT(rounds, 2);
    EXPECT_FALSE(getArmy(loser));
    EXPECT_EQ(a.Annihilation, 1);
    ASSERT_EQ(reports(beaten), 1);
    EXPECT_TRUE(game.world->reports<TurnResult>().front().point) << "where it was";
    EXPECT_LT(a.getInfluence()->getLeagueInfo(InfluenceId("C3"))->isLeague, 0) << "they are at war";
    everythingHolds();
}

TEST_F(BattleTest, AWipedOutArmyLeavesNothingBehind) {
    for (const char* victor : {"C1", "C2", ""}) { // the player, a computer power, bandits
        Army &b = army("C3", 100), &a = army(victor, 9000, 550, 500, *victor ? "T1" : "T12");
        Hero *leader = b.Leader(), &lieutenant = officer("C3", 30), &counsellor = officer("C3", 30);
        b.LieutenantID = lieutenant.HeroID, b.CounsellorID = counsellor.HeroID;
        b.HurtSoldier[0] = 100;
        b.addMoveAction(), b.setGetPosition(true), b.dealData();
        a.AttackArmy = b.ArmyID, a.dealData();
        const ArmyId gone = b.ArmyID;
        EXPECT_FALSE(b.beAttackedByArmy(a, 100, 0));
        EXPECT_FALSE(getArmy(gone) || game.world->isOnMap(gone) || a.AttackArmy);
        EXPECT_TRUE(story().getActionAbout(gone.text()).empty());
        EXPECT_GT(a.Captive, 0);
        for (Hero* h : {leader, &lieutenant, &counsellor})
            EXPECT_TRUE(*victor || h->InfluenceID == "C3") << "bandits let them go home";
        a.setArmyDismiss();
        everythingHolds();
    }
}

TEST_F(BattleTest, ThePlayerReadsWhatBecameOfEachOfHisMen) {
    auto told = [&] {
        std::string text;
        for (auto& line : std::exchange(game.world->reports<TurnResult>(), {}))
            if (line.type == news::Captives) text += line.content;
        return text;
    };
    Army &b = army("C1", 100), &a = army("C2", 9000, 550);
    Hero *leader = b.Leader(), &lieutenant = officer("C1", 30), &counsellor = officer("C1", 30);
    leader->Name = "当", lieutenant.Name = "泰", counsellor.Name = "蒙";
    b.LieutenantID = lieutenant.HeroID, b.CounsellorID = counsellor.HeroID, b.dealData();
    b.beAttackedByArmy(a, 100, 0);
    const std::string fates = told();
    for (const Hero* h : {leader, &lieutenant, &counsellor})
        EXPECT_NE(fates.find(h->getFullName()), std::string::npos) << fates;
    Army& caravan = army("C1", 100, 500, 500, "T2");
    caravan.Name = "韩当商队", caravan.setBusinessMode(1);
    caravan.beAttackedByArmy(a, 100, 0);
    EXPECT_EQ(told(), "韩当商队残部逃到" + getCity(caravan.Position)->Name + "。");
}

TEST_F(BattleTest, ARulerWithoutAPlaceLosesHisPower) {
    Influence& old = *getInfluence(InfluenceId("C4"));
    Hero& ruler = *old.Leader();
    takeEverything("C4", "C5");
    Army &b = army("C4", 100), &a = army("C2", 9000, 550);
    const HeroId leader = b.LeaderID;
    ruler.Position.clear(), ruler.dealData();
    EXPECT_TRUE(b.setLeader(ruler.HeroID));
    getHero(leader)->Position = CityId("C1"), getHero(leader)->dealData();
    const int money = a.getInfluence()->Money;
    old.Money = 5000;
    EXPECT_FALSE(b.beAttackedByArmy(a, 100, 0));
    EXPECT_FALSE(story().getInfluenceToShow(InfluenceId("C4")));
    EXPECT_EQ(getInfluence(InfluenceId("C2"))->Money, money + 5000);
    EXPECT_EQ(reports(7), 1);
    EXPECT_TRUE(getCity(ruler.Position));
    everythingHolds();
}

TEST_F(BattleTest, ABeatenRulerFindsACityOfHisHouse) {
    Influence &old = *getInfluence(InfluenceId("C4")), &lord = *getInfluence(InfluenceId("C5"));
    Hero& ruler = *old.Leader();
    auto flight = [&] {
        Army &b = army("C4", 100), &a = army("C2", 9000, 550);
        ruler.Position.clear(), ruler.dealData();
        EXPECT_TRUE(b.setLeader(ruler.HeroID));
        if (City* camp = getCity(b.FromCity)) camp->LookID = look::Pass, camp->dealData();
        b.beAttackedByArmy(a, 100, 0);
        const auto way = running<Journey>(ruler.HeroID);
        return way.empty() ? nullptr : getCity(contentOf<Journey>(*way[0]).to);
    };
    const City* refuge = flight();
    ASSERT_TRUE(refuge && refuge->isMatchCityLook(PlaceKind::AnyCity));
    EXPECT_EQ(refuge->InfluenceID, "C4");
    old.setCorps(lord), takeEverything("C4", "C3");
    refuge = flight();
    ASSERT_TRUE(refuge) << "who leads a corps is his lord's man again";
    EXPECT_EQ(refuge->InfluenceID, "C5");
}

TEST_F(BattleTest, ASiegeFromMarchToFall) {
    City *home = nullptr, *target = nullptr;
    std::string way;
    for (City* from : story().getInfluenceCity(InfluenceId("C2"), PlaceKind::AnyCity))
        for (City* to : story().getInfluenceCity(InfluenceId("C3"), PlaceKind::AnyCity))
            if (auto path = game.world->getPath2City(*from, *to).path; way.empty() && path.size() > 40)
                way = path, home = from, target = to;
    ASSERT_FALSE(way.empty());
    for (City& place : story().tCity) // no pass is in the way
        if (&place != target) place.InfluenceID = home->InfluenceID, place.dealData();
    target->ArmyCount = 40000, target->dealData();
    Army& a = army("C2", 60000);
    a.ArmyStyle = ArmySlots<ArmyStyleId>("S1,S9,S9,S9,S9"),
    a.ArmyCount = ArmySlots<int>("20000,10000,10000,10000,10000");
    a.AttackCity = target->CityID;
    a.saveMovePath(way);
    a.setStartPosition();
    a.setArmyOutside(home->CityID);
    game.world->watched = true;
    int days = 0, marched = 0, struck = 0;
    for (; target->InfluenceID == "C3" && days < 300 && a.isAlive(); ++days) {
        game.world->happenings.clear();
        day();
        for (auto& seen : game.world->happenings)
            marched += seen.kind == Happening::March,
                struck += seen.kind == Happening::CityStrike && seen.city == target->CityID;
    }
    EXPECT_EQ(target->InfluenceID, "C2") << "after " << days << " days";
    EXPECT_GT(marched, 3);
    EXPECT_GT(struck, 0);
    EXPECT_LT(a.getArmyCount(), 60000) << "the place shot back";
    EXPECT_EQ(a.Position, target->CityID);
    everythingHolds();
}

TEST_F(BattleTest, AnArmyGoesAsFarAsItsSpeedAndTheGroundLetIt) {
    for (City& place : story().tCity) place.InfluenceID = InfluenceId("C1"); // nobody bars the way
    Army& a = army("C1", 1000, 0, 0);
    for (int column = 0; column < 20; ++column) game.world->changeMapMatrix(column, '0');
    a.MovePath = "1,0_2,0_3,0_4,0_5,0_6,0_7,0_8,0";
    const int step = int(a.getArmySpeed(false, false));
    ASSERT_GT(step, 0);
    a.moveRound();
    EXPECT_EQ(a.ArmyX, step);
    a.StartDays = 2;
    a.moveRound(), a.moveRound();
    EXPECT_EQ(a.ArmyX, step) << "it waits";
    a.Status = ArmyStatusId("S3");
    a.moveRound();
    EXPECT_EQ(a.ArmyX, step) << "chaos";
    a.Status = ArmyStatusId("S1"), a.Leader()->ShenSu = 1;
    a.moveRound();
    EXPECT_EQ(a.ArmyX, std::min(800, 3 * step));

    // A pass bars the way, but never that of robbers.
    a.removeArmy();
    City& pass = *getCity(CityId("C1"));
    pass.LookID = LookId("L8"), pass.nX = 300, pass.nY = 0, pass.dealData();
    struct Case {
        const char *power, *type;
        bool passes;
    };
    for (auto& c : {Case{"C3", "T1", false}, Case{"", "T12", true}}) {
        Army& other = army(c.power, 1000, 0, 0, c.type);
        other.Leader()->ShenSu = 1, other.MovePath = "1,0_2,0_3,0_4,0_5,0_6,0_7,0_8,0";
        other.moveRound();
        EXPECT_EQ(other.ArmyX == std::min(800, 2 * step), c.passes) << c.type << " came to " << other.ArmyX;
        other.removeArmy();
    }

    // Whoever stands before his goal already leaves a pass behind it alone.
    City &town = pass, &barrier = *story().getInfluenceCity(pass.InfluenceID, PlaceKind::AnyCity).back();
    std::swap(town.LookID, barrier.LookID);
    town.ArmyCount = barrier.ArmyCount = 9000, town.dealData();
    const MapPoint centre = World::getCenterPoint(town), other = World::getCenterPoint(barrier);
    barrier.nX += centre.x - other.x, barrier.nY += centre.y - other.y, barrier.dealData();
    Army& besieger = army("C3", 1000, centre.x, centre.y);
    besieger.AttackCity = town.CityID;
    besieger.MovePath = std::to_string(barrier.nX / 100) + "," + std::to_string(barrier.nY / 100);
    besieger.moveRound();
    EXPECT_EQ(besieger.AttackCity, town.CityID);
}

TEST_F(BattleTest, WorkBeginsWhereTheWayEnds) {
    Army& a = army("C1", 1000);
    a.getInfluence()->Money = 1500;
    a.MovePath = "5,5", a.Business = R"({"command":3})";
    a.moveRound();
    EXPECT_EQ(a.ArmyType, "T6");
    EXPECT_EQ(a.getInfluence()->Money, 500);
    EXPECT_EQ(a.StartDays, 5);
    const int craft = a.Leader()->GongYi;
    for (int left = 5; left >= 0; --left) {
        EXPECT_EQ(a.StartDays, left);
        EXPECT_EQ(a.Leader()->GongYi, craft);
        for (Action* order : story().getActionList()) order->doAction();
        a.actionStayAttack();
    }
    EXPECT_EQ(a.Leader()->GongYi, craft + 15) << "the tower stands";
    EXPECT_TRUE(story().getActionByObject(a.ArmyID.text(), ActionStyleId("R6")).empty());

    Army& poor = army("C1", 1000, 2500);
    poor.MovePath = "25,5", poor.Business = R"({"command":3})";
    poor.moveRound();
    EXPECT_EQ(poor.ArmyType, "T1");
    EXPECT_EQ(poor.Business, "");
    ASSERT_FALSE(game.world->reports<TurnResult>().empty()) << "the player hears why nothing was built";
    EXPECT_EQ(game.world->reports<TurnResult>().back().army, poor.ArmyID);
}

TEST_F(BattleTest, ARetreatEndsAtHomeOrAtTheNearestGate) {
    City& home = *story().getInfluenceCity(InfluenceId("C2"), PlaceKind::AnyCity).front();
    Army& a = army("C2", 8000, home.nX + 600, home.nY);
    a.RetreatCity = home.CityID;
    a.setRetreat();
    ASSERT_TRUE(a.isAlive());
    EXPECT_EQ(a.TargetCity, home.CityID);
    EXPECT_EQ(a.isRetreat, 1);
    for (int i = 0; i < 60 && a.isOut; ++i) day();
    EXPECT_EQ(a.Position, home.CityID);

    takeEverything("C2", "C3");
    Army& lost = army("C2", 100, 700, 700);
    lost.RetreatCity = home.CityID;
    lost.setRetreat();
    EXPECT_TRUE(!lost.isAlive() || lost.AttackCity) << "it fights for a place";
    everythingHolds();
}

TEST_F(BattleTest, ALostArmyStormsNoAlly) {
    City& near = *story().getInfluenceCity(InfluenceId("C5"), PlaceKind::AnyCity).front();
    takeEverything("C4", "C5");
    Army& a = army("C4", 3000, near.nX + 200, near.nY);
    a.RetreatCity = near.CityID;
    a.setRetreat();
    ASSERT_EQ(a.AttackCity, near.CityID);
    story().updateInfluenceLeague(a.getInfluence()->getLeagueInfo(InfluenceId("C5")), 1, story().nGameRounds,
                                  36);
    a.setRetreat();
    City* target = getCity(a.AttackCity);
    EXPECT_TRUE(!a.isAlive() || (target && target->InfluenceID != "C5"));
}

TEST_F(BattleTest, ARulerWhoseArmyGoesHomeToNowherePassesHisPowerOn) {
    Influence& power = *getInfluence(InfluenceId("C4"));
    Hero& ruler = *power.Leader();
    takeEverything("C4", "C5");
    for (Hero* official : power.getOffical())
        if (official != &ruler) official->clearOffical2();
    Army &last = army("C4", 5000, 900, 900), &a = army("C4", 100);
    last.Leader()->Sex = "男", last.Leader()->ParentID = ruler.HeroID;
    const HeroId first = a.LeaderID;
    ASSERT_TRUE(a.setLeader(ruler.HeroID));
    getHero(first)->Position = CityId("C1"), getHero(first)->clearOffical2();
    a.setArmyDismiss();
    EXPECT_FALSE(ruler.InfluenceID);
    EXPECT_EQ(power.LeaderID, last.LeaderID);
    last.setArmyDismiss();
    EXPECT_FALSE(power.Leader());
    power.setSuccession();
    EXPECT_FALSE(story().getInfluenceToShow(InfluenceId("C4")));
}

TEST_F(BattleTest, WhoCameHomeIsReadyToFightAgain) {
    City& home = *story().getInfluenceCity(InfluenceId("C1"), PlaceKind::AnyCity).front();
    Army& a = army("C1", 8000, home.nX + 600, home.nY);
    a.RetreatCity = home.CityID;
    a.setRetreat();
    EXPECT_FALSE(a.whenEnemyClosed(1)) << "on the way it avoids everybody";
    for (int i = 0; i < 60 && a.isOut; ++i) day();
    ASSERT_EQ(a.Position, home.CityID);
    EXPECT_TRUE(a.whenEnemyClosed(1) && a.whenTaskCompleted(1) && a.whenFollowEnemy(1));
}

TEST_F(BattleTest, CaravansUnderAttackFindRefugeAndTravelAgain) {
    const Cities places = story().getInfluenceCity(InfluenceId("C1"));
    ASSERT_GT(places.size(), 1u);
    City &home = *places[0], &market = *places[1];
    Army &a = army("C1", 100, 500, 500, "T2"), &robber = army("C2", 9000, 550);
    a.FromCity = home.CityID, a.TargetCity = market.CityID;
    for (int blow = 0; blow < 3; ++blow) {
        a.setRetreat();
        EXPECT_EQ(a.TargetCity, home.CityID) << "it doesn't turn round at every blow";
    }
    a.isRetreat = 0, a.FromCity = home.CityID, a.TargetCity = market.CityID;
    a.setBusinessMode(1);
    EXPECT_TRUE(a.beAttackedByArmy(robber, 100, 0));
    ASSERT_TRUE(a.isAlive());
    EXPECT_EQ(a.Position, home.CityID);
    EXPECT_EQ(a.FromCity, market.CityID) << "there it goes next";
}

TEST_F(BattleTest, NeighboursRelieveABesiegedPlace) {
    City *target = nullptr, *near = nullptr;
    for (City& place : story().tCity)
        for (City* other : place.getNearCity())
            if (place.isOfComputer() && other->InfluenceID == place.InfluenceID &&
                !game.world->getPath2City(*other, place).path.empty())
                target = &place, near = other;
    ASSERT_TRUE(target);
    Hero& leader = officer(near->InfluenceID.text().c_str());
    leader.Position = near->CityID, leader.dealData();
    near->ArmyCount = 20000, target->ArmyCount = 1000;
    for (City* other : target->getNearCity())
        if (other != near) other->ArmyCount = 0;
    Army& enemy = army("C1", 6000);
    enemy.AttackCity = target->CityID, enemy.dealData();
    enemy.sendRescueArmyToCity();
    EXPECT_EQ(near->ArmyCount, 17000) << "half as many as attack";
    ASSERT_EQ(story().getActionByStyle(ActionStyleId("R63")).size(), 1u);
    Action& relief = *story().getActionByStyle(ActionStyleId("R63")).front();
    EXPECT_GT(relief.Days, 0);
    relief.Days = 0;
    relief.doAction();
    EXPECT_EQ(target->ArmyCount, 4000);
    everythingHolds();
}

TEST_F(BattleTest, AWarOfAllAgainstAllLeavesARealmThatHolds) {
    std::vector<City*> targets = story().getAllCityList();
    for (City* from : targets)
        for (int i = 0; i < 5 && from->InfluenceID; ++i) {
            City* to = *randomOf(targets);
            const std::string way = game.world->getPath2City(*from, *to).path;
            if (way.empty() || to->InfluenceID == from->InfluenceID) continue;
            Army& a = army(from->InfluenceID.text().c_str(), 4000 * (i + 1));
            a.LieutenantID = officer(from->InfluenceID.text().c_str()).HeroID;
            a.AttackCity = to->CityID;
            a.saveMovePath(way), a.setStartPosition(), a.setArmyOutside(from->CityID);
        }
    const int before = story().tArmy.size();
    EXPECT_GT(before, 20);
    for (int i = 0; i < 36; ++i) {
        round();
        if (HasFailure()) FAIL() << "in round " << i;
        everythingHolds();
    }
    EXPECT_LT(story().tArmy.size(), before);
}

TEST_F(BattleTest, ABesiegerKeepsHisSiegeUnderTheBlowsOfAnArmy) {
    Army &ours = army("C1", 10000), &theirs = army("C2", 25000);
    ours.AttackCity = story().getInfluenceCity(theirs.InfluenceID).front()->CityID;
    const CityId goal = ours.AttackCity;
    theirs.AttackArmy = ours.ArmyID;
    EXPECT_TRUE(ours.beAttackedByArmy(theirs, 100, 0));
    EXPECT_FALSE(ours.isRetreat);
    EXPECT_EQ(ours.AttackCity, goal);
}

/// An army in the field has no use for the second man of a power that has lost its last place; a city has a
/// prison for him.
TEST_F(BattleTest, ALieutenantWithoutAHomeIsLetGoByAnArmy) {
    takeEverything("C4", "C5");
    for (bool byCity : {false, true}) {
        Army &b = army("C4", 100), &a = army("C1", 9000, 550);
        Hero &leader = *b.Leader(), &lieutenant = officer("C4"), &counsellor = officer("C4");
        b.LieutenantID = lieutenant.HeroID, b.CounsellorID = counsellor.HeroID, b.dealData();
        EXPECT_FALSE(byCity ? b.beAttackedByCity(*a.getInfluence()->getCityList().front(), 100, 0)
                            : b.beAttackedByArmy(a, 100, 0));
        EXPECT_EQ(leader.IdentityID, identity::Captive);
        EXPECT_EQ(counsellor.IdentityID, identity::Captive);
        EXPECT_EQ(lieutenant.IdentityID, byCity ? identity::Captive : identity::Free);
        a.removeArmy();
    }
}
