#include "model/world/Books.h"
#include "OrdersTest.h"
#include "data/codes/People.h"
#include "data/codes/Places.h"
#include "data/codes/Powers.h"
#include "model/army/Bound.h"
#include "model/court/CourtActions.h"
#include "model/court/Execution.h"
#include "model/influence/Shelter.h"
#include "model/orders/ArmyCommand.h"
#include "model/orders/ArmyOrder.h"
#include "model/orders/EmployOrder.h"
#include "model/orders/GovernmentOrder.h"
#include "model/orders/GovernorOrder.h"
#include "model/orders/MarchOrder.h"
#include "model/orders/MigrationOrder.h"
#include "model/orders/RecruitOrder.h"
#include "model/orders/TransferOrder.h"
#include "model/trade/StationActions.h"
#include <algorithm>

TEST_F(Orders, anArmyTakesItsMenFromTheGarrisonAndItsPriceFromTheTreasury) {
    const HeroId governor = man(), deputy = man(60);
    place.setLeader(governor);
    place.ArmyCount = 15000, power.Money = 1000000;
    ArmyOrder order{place.CityID, governor, deputy};
    order.formation = FormationId("F1");
    order.troops[0] = ArmyStyleId("S1"), order.troops[2] = ArmyStyleId("S3");
    order.share(9001);
    EXPECT_EQ(order.men.text(), "4501,0,4500,0,0");
    ASSERT_EQ(order.refusal(), "");

    struct Case {
        const char* why;
        std::function<void(ArmyOrder&)> spoil;
    };
    for (auto& [why, spoil] :
         std::vector<Case>{{"nobody leads", [](ArmyOrder& o) { o.leader.clear(); }},
                           {"one man, two posts", [&](ArmyOrder& o) { o.lieutenant = o.leader; }},
                           {"an officer of others", [&](ArmyOrder& o) { o.counsellor = enemy.LeaderID; }},
                           {"no men", [](ArmyOrder& o) { o.share(0); }},
                           {"more than the garrison", [](ArmyOrder& o) { o.share(15001); }},
                           {"men without weapons", [](ArmyOrder& o) { o.men[1] = 5; }},
                           {"troops unknown here", [](ArmyOrder& o) { o.troops[0] = ArmyStyleId("S8"); }},
                           {"boats unknown here", [](ArmyOrder& o) { o.boat = BoatId("B5"); }},
                           {"a place of others", [&](ArmyOrder& o) { o.city = enemy.CityID; }}}) {
        ArmyOrder bad = order;
        spoil(bad);
        EXPECT_NE(bad.refusal(), "") << why;
        const Outcome outcome = bad.carryOut();
        EXPECT_FALSE(outcome.done) << why;
        EXPECT_EQ(outcome.words, bad.refusal()) << why;
    }
    EXPECT_EQ(place.ArmyCount, 15000);
    EXPECT_EQ(power.Money, 1000000);

    const int cost = int(order.cost().money);
    ASSERT_TRUE(order.carryOut().done);
    const Army* army = getArmy(order.raised);
    ASSERT_TRUE(army);
    EXPECT_EQ(army->getArmyCount(), 9001);
    EXPECT_EQ(place.ArmyCount, 5999);
    EXPECT_EQ(power.Money, 1000000 - cost);
    EXPECT_FALSE(place.Leader());   // he can't govern from the saddle
    EXPECT_NE(order.refusal(), ""); // and leads one army at a time
    everythingHolds();

    // Men who can't be recruited here stay in an army that is filled up, but none join them.
    Army& ours = *getArmy(order.raised);
    ours.ArmyStyle[2] = ArmyStyleId("S8");
    order = ArmyOrder::of(ours);
    order.share(12000);
    EXPECT_EQ(order.refusal(), "");
    EXPECT_LE(order.men[2], 4500);
    EXPECT_EQ(order.total(), 12000);
    order.men[2] = 4600;
    EXPECT_NE(order.refusal(), "");
}

TEST_F(Orders, anArmyMarchesWhereItWasSentAndMakesWarOnlyWithTheOrder) {
    const HeroId leader = man();
    place.ArmyCount = 15000, power.Money = 1000000;
    ArmyOrder order{place.CityID, leader};
    order.troops[0] = ArmyStyleId("S1"), order.formation = FormationId("F1");
    order.share(9000);
    ASSERT_TRUE(order.carryOut().done);
    Army& army = *getArmy(order.raised);
    LeagueRow& peace = *power.getLeagueInfo(enemy.InfluenceID);
    story().updateInfluenceLeague(&peace, 1, 0, 100);
    MarchOrder march = MarchOrder::proposal(army);
    march.enemy.clear(), march.city = enemy.CityID;
    EXPECT_NE(march.refusal(), "") << "allies are not attacked";
    story().updateInfluenceLeague(&peace, 0);
    ASSERT_EQ(march.refusal(), "");
    EXPECT_TRUE(march.breaksPeace());
    EXPECT_EQ(peace.isLeague, 0);
    EXPECT_TRUE(march.rivals().empty());
    Army& rival = this->army("C5", 3000);
    rival.AttackCity = enemy.CityID;
    EXPECT_EQ(march.rivals(), std::vector{rival.ArmyID}) << "he won't stop when the place is ours";
    power.setInfluenceEnemy(rival.InfluenceID);
    EXPECT_TRUE(march.rivals().empty()) << "there is war already";
    rival.setArmyDismiss();
    march.reactions = {MarchOrder::Always, MarchOrder::Never, MarchOrder::Always, MarchOrder::Never,
                       MarchOrder::Leader};
    place.setLeader(leader); // as some generals do when a story opens
    march.carryOut();
    EXPECT_FALSE(place.LeaderID) << "nobody governs from afar";
    EXPECT_LT(peace.isLeague, 0);
    EXPECT_TRUE(army.isOut && army.AttackCity == enemy.CityID && !army.MovePath.empty());
    EXPECT_TRUE(army.whenEnemyClosed(1000000)); // always
    EXPECT_TRUE(army.whenFollowEnemy(1000000)); // always, which this switch writes with the other number
    EXPECT_FALSE(army.whenTaskCompleted(0));    // never
    everythingHolds();

    // Called back, it enters one of its own places after as many days as it was told.
    march = MarchOrder::proposal(army);
    EXPECT_EQ(march.city, enemy.CityID);
    march.city = second.CityID, march.reactions.fill(MarchOrder::Never);
    const int days = march.way().days;
    ASSERT_EQ(march.refusal(), "");
    march.carryOut();
    for (City& other : story().tCity) // a way through quiet land
        if (other.InfluenceID != power.InfluenceID) other.InfluenceID = power.InfluenceID, other.dealData();
    EXPECT_EQ(march.way().lost, 0) << "our own places are no enemies";
    for (int i = 0; i < days && getArmy(army.ArmyID) && army.isOut; ++i) day();
    EXPECT_EQ(army.Position, second.CityID);

    // Sent to rest in another place, it comes home when its spirits are back.
    march = MarchOrder::proposal(army);
    march.city = place.CityID, march.enemy.clear(), march.spot.reset(), march.comesHome = true;
    ASSERT_EQ(march.refusal(), "");
    march.carryOut();
    for (int i = 0; i < 30 && army.isOut; ++i) day();
    ASSERT_EQ(army.Position, place.CityID);
    army.Morale = 100, army.refreshAction();
    for (int i = 0; i < 30 && army.isOut; ++i) day();
    EXPECT_EQ(army.Position, second.CityID);
    for (int i = 0; i < 3; ++i) army.Morale = 100, army.refreshAction();
    EXPECT_FALSE(army.isOut) << "home is where it stays";

    // On open land it can begin a work at the end of its way.
    march = MarchOrder::proposal(army);
    march.city.clear(), march.enemy.clear(), march.work = ArmyCommand::Camp + 1;
    march.spot = {second.nX + 600, second.nY};
    ASSERT_EQ(march.refusal(), "");
    march.carryOut();
    for (int i = 0; i < 30 && !army.isFieldWork(); ++i) day();
    EXPECT_EQ(army.kind(), Army::Camp);
    (ArmyCommand{army.ArmyID, ArmyCommand::Lift}).carryOut();
    (ArmyCommand{army.ArmyID, ArmyCommand::FallBack}).carryOut();
    for (int i = 0; i < 30 && army.isOut; ++i) day();
    ASSERT_EQ(army.Position, second.CityID);

    EXPECT_NE((ArmyCommand{army.ArmyID, ArmyCommand::Camp}).refusal(), "") << "in a place nobody camps";
    const int people = second.People;
    const ArmyId id = army.ArmyID;
    (ArmyCommand{id, ArmyCommand::Dismiss}).carryOut();
    EXPECT_FALSE(getArmy(id));
    EXPECT_GT(second.People, people);
    everythingHolds();
}

TEST_F(Orders, anArmyCampsFallsBackAndObeysItsOwnPowerOnly) {
    Army& own = army("C1", 5000);
    Army& other = army("C3", 5000, 900, 500);
    for (auto what : {ArmyCommand::Camp, ArmyCommand::FallBack, ArmyCommand::Dismiss})
        EXPECT_NE((ArmyCommand{other.ArmyID, what}).refusal(), "");
    power.Money = 100000;
    const ArmyCommand camp{own.ArmyID, ArmyCommand::Camp};
    camp.carryOut();
    EXPECT_EQ(own.kind(), Army::Camp);
    EXPECT_EQ(power.Money, 100000 - camp.price());
    EXPECT_NE(camp.refusal(), "");
    own.AttackArmy = other.ArmyID, own.dealData(); // has struck it in passing
    (ArmyCommand{own.ArmyID, ArmyCommand::Lift}).carryOut();
    EXPECT_EQ(own.kind(), Army::Field);
    EXPECT_FALSE(own.AttackArmy) << "it waits for orders";
    (ArmyCommand{own.ArmyID, ArmyCommand::FallBack}).carryOut();
    for (auto reaction : MarchOrder::proposal(own).reactions)
        EXPECT_EQ(reaction, MarchOrder::Leader) << "the next march is no flight";
    EXPECT_TRUE(own.isRetreat);
    camp.carryOut();
    EXPECT_EQ((ArmyCommand{own.ArmyID, ArmyCommand::FallBack}).refusal(), "") << "it rested on its way";
}

/// Whatever it was about to do: it comes home with all its men and pays for nothing.
TEST_F(Orders, whoIsCalledBackDropsWhatItWasDoing) {
    power.Money = 1000000;
    enum Doing { Disbands, Builds, GoesToBuild };
    for (Doing doing : {Disbands, Builds, GoesToBuild}) {
        Army& own = army("C1", 5000, second.nX + 600, second.nY);
        own.RetreatCity = second.CityID;
        if (doing == Disbands) (ArmyCommand{own.ArmyID, ArmyCommand::Dismiss}).carryOut();
        if (doing == Builds) (ArmyCommand{own.ArmyID, ArmyCommand::Fortress}).carryOut();
        if (doing == GoesToBuild) {
            MarchOrder march{own.ArmyID};
            march.spot = {second.nX + 1500, second.nY}, march.work = ArmyCommand::Fortress + 1;
            march.retreat = second.CityID;
            ASSERT_TRUE(march.carryOut().done) << march.refusal();
        }
        const double money = power.Money;
        ASSERT_TRUE((ArmyCommand{own.ArmyID, ArmyCommand::FallBack}).carryOut().done);
        const ArmyId id = own.ArmyID;
        for (int i = 0; i < 15 && getArmy(id) && own.isOut; ++i) {
            for (Action* order : story().getActionList())
                if (getAction(order->ActionID) == order) order->doAction();
            day();
        }
        ASSERT_TRUE(getArmy(id)) << doing;
        EXPECT_EQ(own.Position, second.CityID) << doing;
        EXPECT_EQ(own.getArmyCount(), 5000) << doing;
        EXPECT_EQ(power.Money, money) << doing;
    }
}

/// Who digs in stands to fight, even if he was on his way home.
TEST_F(Orders, aWorkBuiltOnTheWayHomeIsDefended) {
    power.Money = 100000;
    Army &own = army("C1", 20000, second.nX + 600, second.nY),
         &foe = army("C3", 8000, own.ArmyX + 50, own.ArmyY);
    own.setRetreat();
    ASSERT_FALSE(own.whenEnemyClosed(1));
    (ArmyCommand{own.ArmyID, ArmyCommand::Fortress}).carryOut();
    EXPECT_FALSE(own.isRetreat);
    power.setInfluenceEnemy(foe.InfluenceID);
    own.actionStayAttack();
    EXPECT_TRUE(!foe.isAlive() || foe.getArmyCount() < 8000);
}

/// What can't be raised here an army keeps, and it may be chosen again. Before a siege it takes up another
/// formation, and behind walls its own again.
TEST_F(Orders, anArmyKeepsItsTroopsAndItsFormation) {
    power.Money = 1000000;
    Army& own = army("C1", 3000);
    own.setArmyInside(place.CityID);
    const auto here = ArmyOrder::troopsAt(place);
    for (auto* style : story().getArmyStyleList())
        if (std::ranges::find(here, style->ID) == here.end()) own.ArmyStyle[1] = style->ID;
    own.ArmyCount[1] = 2000, own.FormationID = FormationId("F1"), own.dealData();
    ArmyOrder order = ArmyOrder::of(own);
    const ArmyStyleId kept = order.troops[1];
    order.troops[1].clear(), order.share(order.total());
    const auto choices = order.troopsToChoose();
    ASSERT_NE(std::ranges::find(choices, kept), choices.end());
    order.troops[3] = kept, order.share(order.total());
    EXPECT_GT(order.men[3], 0);
    EXPECT_LE(order.men[3], 2000);

    MarchOrder march{own.ArmyID, enemy.CityID};
    march.retreat = place.CityID;
    ASSERT_TRUE(march.carryOut().done) << march.refusal();
    EXPECT_EQ(own.FormationID, ArmyOrder::stormingFormation());
    own.setArmyInside(place.CityID);
    EXPECT_EQ(own.FormationID, "F1");
}

TEST_F(Orders, anArmyOutsideOutlivesItsBase) {
    Army& own = army("C1", 5000, second.nX + 600, second.nY);
    own.RetreatCity = place.CityID;
    place.InfluenceID = enemy.InfluenceID, place.dealData();
    const ArmyCommand back{own.ArmyID, ArmyCommand::FallBack};
    const City* nearest = shelterFor(power, Guest::Official, own.ArmyX, own.ArmyY);
    EXPECT_EQ(MarchOrder::proposal(own).retreat, nearest->CityID);
    ASSERT_TRUE(back.carryOut().done);
    EXPECT_EQ(own.TargetCity, nearest->CityID);

    for (City* last : power.getCityList()) last->InfluenceID = enemy.InfluenceID, last->dealData();
    own.isRetreat = 0;
    EXPECT_EQ(back.refusal(), "无处可退。");
    MarchOrder march = MarchOrder::proposal(own);
    march.city = place.CityID;
    EXPECT_EQ(march.refusal(), "") << "it goes to win back what was lost";
    ASSERT_TRUE(march.carryOut().done);
    EXPECT_EQ(own.AttackCity, place.CityID);
}

TEST_F(Orders, nobodyBuildsInARiver) {
    Army& own = army("C1", 5000);
    MarchOrder march = MarchOrder::proposal(own);
    march.city.clear(), march.spot = {own.ArmyX + 300, own.ArmyY}, march.work = ArmyCommand::Tower + 1;
    EXPECT_EQ(march.refusal(), "");
    const Terrain& ground = game.world->terrain;
    game.world->changeMapMatrix(ground.rowOf(march.spot->y) * ground.columns + ground.columnOf(march.spot->x),
                                '4');
    EXPECT_NE(march.refusal(), "");
    own.ArmyX = march.spot->x;
    EXPECT_EQ((ArmyCommand{own.ArmyID, ArmyCommand::Tower}).refusal(), march.workRefusal());
}

TEST_F(Orders, thePlanOfAFortNamesTheTownThatItTakes) {
    enemy.ArmyCount = 900, enemy.dealData();
    power.setInfluenceEnemy(enemy.InfluenceID);
    power.Money = 100000;
    const MapPoint gate = World::getCenterPoint(enemy);
    Army& own = army("C1", 20000, gate.x - 900, gate.y);
    MarchOrder march{.army = own.ArmyID, .retreat = place.CityID};
    march.spot = {gate.x - enemy.getHitRange() - 50, gate.y};
    march.work = ArmyCommand::Camp + 1;
    EXPECT_FALSE(march.besieged(march.way()));
    march.work = ArmyCommand::Fortress + 1;
    const MarchOrder::Way way = march.way();
    ASSERT_EQ(march.besieged(way), enemy.CityID);
    const int days = march.siegeOf(enemy.CityID, way).days;
    EXPECT_GT(days, 0);
    ASSERT_TRUE(march.carryOut().done);
    for (int left = way.days + days; left > 0; left -= 10) round();
    EXPECT_EQ(enemy.InfluenceID, power.InfluenceID);

    enemy.InfluenceID = InfluenceId("C3"), enemy.ArmyCount = 900, enemy.dealData();
    own.resetNormalArmy();
    const Outcome told = ArmyCommand{own.ArmyID, ArmyCommand::Tower}.carryOut();
    EXPECT_NE(told.words.find(enemy.Name), std::string::npos) << "so does who builds where he stands";
    const Outcome lifted = ArmyCommand{own.ArmyID, ArmyCommand::Lift}.carryOut();
    EXPECT_NE(lifted.words.find("攻打"), std::string::npos) << "and who stands there without walls";
}

/// Walls fire every day at who stands before them without a goal, and once at who comes to camp there.
TEST_F(Orders, thePlanTellsWhatOpenGroundBesideAnEnemyCosts) {
    enemy.ArmyCount = 20000, enemy.dealData();
    power.setInfluenceEnemy(enemy.InfluenceID);
    power.Money = 100000;
    const MapPoint gate = World::getCenterPoint(enemy);
    for (int work : {0, ArmyCommand::Camp + 1, ArmyCommand::Ambush + 1}) {
        Army& own = army("C1", 20000, gate.x - 240, gate.y - 60);
        MarchOrder march{.army = own.ArmyID, .retreat = place.CityID, .work = work};
        march.spot = {gate.x - 120, gate.y - 60};
        const MarchOrder::Way way = march.way();
        EXPECT_EQ(way.beside, enemy.CityID);
        EXPECT_GT(way.lost, 0);
        EXPECT_EQ(way.stay.lost > way.lost, !work);
        ASSERT_TRUE(march.carryOut().done) << march.refusal();
        for (int left = 10; left > 0; --left) day();
        const int lost = 20000 - own.getArmyCount();
        EXPECT_NEAR(way.lost + way.stay.lost, lost, lost / 5) << work;
        own.removeArmy();
    }
}

/// It is told whom it was sent against, in the camp and beyond a pass, until there is another order.
TEST_F(Orders, whatHoldsAnArmyUpIsRemembered) {
    power.Money = 100000;
    Army& own = army("C1", 5000, second.nX + 600, second.nY);
    own.AttackCity = enemy.CityID, own.Morale = 11;
    own.refreshMoralePerTurn();
    ASSERT_EQ(own.kind(), Army::Camp);
    EXPECT_EQ(boundWords(own), "原定攻打" + enemy.Name);
    (ArmyCommand{own.ArmyID, ArmyCommand::Lift}).carryOut();
    EXPECT_EQ(boundWords(own), "");
}

TEST_F(Orders, aGovernorTravelsAndTakesTheSeatOnArrival) {
    const HeroId near = man(), far = man(70);
    getHero(far)->Position = second.CityID, getHero(far)->dealData();
    GovernorOrder order{place.CityID, near, DevelopmentId("D2")};
    order.carryOut();
    EXPECT_EQ(place.LeaderID, near);
    EXPECT_EQ(place.DevelopmentID, "D2");
    EXPECT_NE(order.refusal(), "") << "nothing would change";

    order.governor = far;
    ASSERT_EQ(order.refusal(), "");
    const int days = order.days();
    order.carryOut();
    EXPECT_EQ(place.LeaderID, near) << "until the new one is there";
    EXPECT_NE((GovernorOrder{place.CityID, man(), DevelopmentId("D2")}).refusal(), "") << "one is on his way";
    for (int i = 0; i <= days; ++i)
        for (Action* action : story().getActionList()) action->doAction();
    EXPECT_EQ(place.LeaderID, far);
    EXPECT_EQ(getHero(near)->Position, place.CityID);
    EXPECT_EQ(getHero(near)->IdentityID, "I2");
}

TEST_F(Orders, smallPlacesAreProposedWhoCanBeSpared) {
    const HeroId dull = man(5), mother = man(4), wife = man(3), official = man(2), able = man(99);
    power.Leader()->MotherID = mother;
    story().addHeroMarry(able, wife);
    getHero(official)->OfficalID = OfficeId("O1");
    getHero(dull)->Honor = getHero(able)->Honor = 100;
    second.removeLeader();
    for (Hero* there : second.getCityOffical()) there->Position = place.CityID, there->dealData();
    second.LookID = look::Town;
    EXPECT_EQ(GovernorOrder::proposal(second).governor, dull);
    second.LookID = look::City2;
    EXPECT_EQ(GovernorOrder::proposal(second).governor, able) << "a plan works in cities";
    getHero(able)->Honor = 0;
    EXPECT_NE(GovernorOrder::proposal(second).governor, able) << "he would take it for himself";
}

TEST_F(Orders, anArmyInItsPlaceIsRegrouped) {
    const HeroId first = man(60), second = man(100);
    power.Money = 1e6, place.ArmyCount = 20000;
    ArmyOrder order = ArmyOrder::proposal(place);
    order.leader = first, order.lieutenant.clear(), order.counsellor.clear();
    order.share(2000);
    ASSERT_EQ(order.refusal(), "");
    ASSERT_TRUE(order.carryOut().done);
    Army& army = *getArmy(order.raised);
    army.Experience = 500, army.Morale = 77;
    const int all = place.ArmyCount + army.getArmyCount();

    ArmyOrder change = ArmyOrder::of(army);
    EXPECT_EQ(change.cost().money, 0) << "it has its weapons";
    change.leader = second, change.lieutenant = first;
    change.share(5000);
    EXPECT_GT(change.cost().money, 0);
    ASSERT_EQ(change.refusal(), "");
    ASSERT_TRUE(change.carryOut().done);
    EXPECT_EQ(getArmy(change.raised), &army);
    EXPECT_EQ(army.LeaderID, second);
    EXPECT_EQ(army.LieutenantID, first);
    EXPECT_EQ(army.getArmyCount(), 5000);
    EXPECT_EQ(place.ArmyCount, all - 5000);
    EXPECT_EQ(army.Experience, 500);
    EXPECT_EQ(army.Morale, 77);
    auto posts = [](HeroId hero) { return story().getHeroHistory(hero).offical.size(); };
    EXPECT_EQ(posts(first), 2u) << "leader, then lieutenant";
    EXPECT_EQ(posts(second), 1u);

    change = ArmyOrder::of(army);
    change.share(1000); // the others go back to the walls
    const double money = power.Money;
    ASSERT_TRUE(change.carryOut().done);
    EXPECT_EQ(posts(second), 1u) << "he keeps his post";
    EXPECT_EQ(place.ArmyCount, all - 1000);
    EXPECT_EQ(power.Money, money);
    place.ArmyCount = place.garrisonLimit();
    change = ArmyOrder::of(army);
    change.share(400);
    const std::int64_t everyone = everybody();
    ASSERT_TRUE(change.carryOut().done) << change.refusal();
    EXPECT_EQ(everybody(), everyone) << "who finds no room on the walls can be called again";

    army.ArmyCount = ArmySlots<int>("1000,0,0,0,0");
    army.ArmyStyle = ArmySlots<ArmyStyleId>("S1,S1,S1,S1,S1");
    EXPECT_EQ(ArmyOrder::of(army).troops[4], ArmyOrder::proposal(place).troops[4])
        << "reinforcements bring what breaks walls";
    everythingHolds();
}

/// Without a deputy an army ends with its leader; but somebody stays in the place.
TEST_F(Orders, whoeverFormsAnArmyIsProposedDeputies) {
    power.Money = 1e6, place.ArmyCount = 30000;
    place.removeLeader();
    for (Hero* one : place.getArmyOtherHero()) one->Position = enemy.CityID, one->dealData();
    for (int officers = 1; officers <= 5; ++officers) {
        getHero(man())->Control = 70;
        const ArmyOrder order = ArmyOrder::proposal(place);
        EXPECT_TRUE(order.leader);
        EXPECT_EQ(bool(order.lieutenant), officers > 2) << officers;
        EXPECT_EQ(bool(order.counsellor), officers > 3) << officers;
    }
}

TEST_F(Orders, recruitingFollowsWhoDoesIt) {
    Hero& hero = *getHero(man(100));
    hero.RenDe = hero.GongXin = 1;
    place.NormalSoldier = 50000, place.ArmyCount = 0, place.EventID = CityEventId("E2");
    RecruitOrder order{place.CityID, hero.HeroID};
    EXPECT_EQ(order.most(), 8000);
    EXPECT_NEAR(RecruitOrder::price(hero), 1.1, 1e-9);
    place.EventID = CityEventId("E3");
    EXPECT_EQ(order.most(), 12000);
    place.ArmyCount = City::MAX_ARMYCOUNT - 10;
    EXPECT_EQ(order.most(), 10) << "no more than the garrison can take";
    place.ArmyCount = 100, order.men = 1000;
    power.Money = order.cost() - 1;
    EXPECT_EQ(order.refusal(), "金钱不足！");
    power.Money = order.cost();
    EXPECT_EQ(order.carryOut().words, "成功招募士兵1000人。");
    EXPECT_EQ(power.Money, 0);
    EXPECT_EQ(place.ArmyCount, 1100);
    EXPECT_EQ(place.NormalSoldier, 49000);
    EXPECT_TRUE(place.isRecruitSoldier);
    EXPECT_EQ(order.refusal(), "请选择执行人物！") << "he has acted";

    const HeroId strongest = man(140);
    power.Money = 300;
    order = RecruitOrder::proposal(place);
    EXPECT_EQ(order.officer, strongest);
    EXPECT_GT(order.men, 0);
    EXPECT_EQ(order.refusal(), "") << "what is proposed can be paid";
}

TEST_F(Orders, worksOfGovernmentUseUpAnOfficial) {
    const HeroId hero = man(90);
    for (Hero* other : story().getCityOfficalNoAction(power.InfluenceID, place.CityID))
        other->setHeroAction(other->HeroID != hero);
    for (std::size_t field = 0; field < GovernmentOrder::fields().size(); ++field) {
        const auto value = GovernmentOrder::fields()[field].work.value;
        getHero(hero)->setHeroAction(false);
        place.*value = 100, power.Money = 60;
        GovernmentOrder order{place.CityID, int(field), 0, GovernmentOrder::best(place.CityID, int(field))};
        EXPECT_EQ(order.official, hero);
        const auto gain = order.gain();
        order.carryOut();
        EXPECT_GE(place.*value, 100 + gain.least);
        EXPECT_LE(place.*value, 100 + gain.most);
        EXPECT_EQ(power.Money, 0);
        EXPECT_NE(order.refusal(), "");
    }
}

/// Who has done something himself holds no court, and that is held at the beginning of a month only.
TEST_F(Orders, aRulerKeepsHimselfFreeForHisCourt) {
    Hero& ruler = *power.Leader();
    ruler.Position = place.CityID;
    ruler.Control = ruler.Power = ruler.Intelligence = ruler.Knowledge = 100;
    ruler.Credit = 10000, ruler.dealData();
    for (Hero* other : story().getCityOfficalNoAction(power.InfluenceID, place.CityID))
        other->setHeroAction(other != &ruler);
    Hero &guard = *getHero(man(95)), &free = officer("", 20);
    free.Position = place.CityID, free.IdentityID = IdentityId("I1"), free.QualityID = quality::Loyal,
    free.Friendly = ruler.Friendly, free.dealData();
    constexpr int streets = 4;
    for (const bool holdsCourt : {true, false}) {
        story().nGameRounds += holdsCourt ? 0 : 1, story().setGameTime();
        ASSERT_EQ(story().isFstRoundOfMonth(), holdsCourt);
        EXPECT_EQ(getHero(GovernmentOrder::best(place.CityID, streets)), holdsCourt ? &guard : &ruler)
            << holdsCourt;
        ASSERT_EQ(EmployOrder::mood(place, free, guard), EmployOrder::mood(place, free, ruler));
        EXPECT_EQ(getHero(EmployOrder::bestAdviser(place, &free)), holdsCourt ? &guard : &ruler);
    }
    guard.setHeroAction(true), story().nGameRounds -= 1, story().setGameTime();
    EXPECT_EQ(GovernmentOrder::best(place.CityID, streets), ruler.HeroID) << "there is nobody else";
    guard.setHeroAction(false), power.CultureID = culture::Nomad;
    EXPECT_EQ(GovernmentOrder::best(place.CityID, streets), ruler.HeroID) << "his people know no court";
    EXPECT_EQ(EmployOrder::bestAdviser(place, &free), ruler.HeroID);
}

/// One order after another: each does what he is best at, and the ruler stays for his court.
TEST_F(Orders, officialsGovernWhereTheyAreBest) {
    Hero& ruler = *power.Leader();
    ruler.Position = place.CityID, ruler.dealData();
    for (Hero* other : story().getCityOfficalNoAction(power.InfluenceID, place.CityID))
        other->setHeroAction(other != &ruler);
    Hero &guard = *getHero(man(20)), &scholar = *getHero(man(20));
    guard.Power = 95, scholar.Knowledge = 90;
    place.DevelopmentID.clear();
    for (auto [official, ability] : {std::pair{&guard, "武艺"}, {&scholar, "学识"}}) {
        const GovernmentOrder order = GovernmentOrder::proposal(place);
        EXPECT_EQ(getHero(order.official), official);
        EXPECT_STREQ(GovernmentOrder::fields()[std::size_t(order.field)].ability, ability);
        official->setHeroAction(true);
    }
    place.*GovernmentOrder::fields()[0].work.value = City::MAX_PROPERTY;
    GovernmentOrder last = GovernmentOrder::proposal(place);
    EXPECT_FALSE(last.official);
    EXPECT_NE(last.refusal(), "");
    EXPECT_NE(last.refusal(), "已经做到极致。") << "of one work, not of all";
    last.official = ruler.HeroID;
    EXPECT_EQ(last.refusal(), "") << "he may";

    scholar.setHeroAction(false);
    EXPECT_EQ(GovernmentOrder::proposal(place).official, scholar.HeroID);
    place.setLeader(guard.HeroID), place.DevelopmentID = plan::Everything;
    EXPECT_FALSE(GovernmentOrder::proposal(place).official) << "the governor's plan needs somebody";
    const LookId city = std::exchange(place.LookID, look::Town);
    EXPECT_EQ(GovernmentOrder::proposal(place).official, scholar.HeroID) << "no plan is at work in a town";
    ArmySupport convoys;
    convoys.army = ArmyId("A1"), convoys.officer = scholar.HeroID;
    const ActionId standing = file(convoys, 10);
    EXPECT_FALSE(GovernmentOrder::proposal(place).official) << "who has acted sends no convoy";
    getAction(standing)->deleteAction();
    place.LookID = city;
    scholar.setHeroAction(true), story().nGameRounds += 1, story().setGameTime();
    last = GovernmentOrder::proposal(place);
    EXPECT_FALSE(last.official) << "the ruler is the last";
    EXPECT_EQ(last.refusal().find("朝会"), std::string::npos) << "it isn't held in the middle of a month";
}

TEST_F(Orders, peopleAreWonOrComeNearer) {
    const HeroId adviser = man(120);
    Hero& free = officer("", 20);
    free.Position = place.CityID, free.IdentityID = IdentityId("I1"), free.Honor = free.Income = 0;
    free.Friendly = getHero(adviser)->Friendly, free.dealData();
    EmployOrder order{place.CityID, free.HeroID, adviser};
    ASSERT_EQ(order.refusal(), "");
    const auto before = randomState();
    const auto mood = EmployOrder::mood(place, free, *getHero(adviser));
    EXPECT_EQ(randomState(), before) << "looking changes nothing";
    EXPECT_TRUE(order.carryOut().done);
    const bool joined = free.InfluenceID == power.InfluenceID;
    EXPECT_TRUE(mood == EmployOrder::Wavering || joined == (mood == EmployOrder::Willing));
    EXPECT_NE(order.refusal(), "");
}

TEST_F(Orders, whoWouldSoonLeaveIsProposedLast) {
    const HeroId adviser = man(120);
    const int ruler = power.Leader()->Friendly;
    auto free = [&](int apart) -> Hero& {
        Hero& one = officer("", 20);
        one.Position = place.CityID, one.IdentityID = IdentityId("I1"), one.Honor = one.Income = 0;
        one.Friendly = ruler + apart, one.dealData();
        return one;
    };
    const Hero &stranger = free(100), &friendly = free(45);
    getHero(adviser)->Friendly = stranger.Friendly; // they understand each other
    ASSERT_LE(EmployOrder::reluctance(place, stranger, *getHero(adviser)),
              EmployOrder::reluctance(place, friendly, *getHero(adviser)));
    ASSERT_EQ(EmployOrder::offered(place).front(), &stranger);
    EXPECT_EQ(EmployOrder::proposal(place).person, friendly.HeroID);
    file(Execution{friendly.HeroID, adviser}, 20);
    EXPECT_EQ(EmployOrder::proposal(place).person, stranger.HeroID) << "the ruler has condemned the other";
}

TEST_F(Orders, officersAreSentAndArrive) {
    const HeroId one = man(), two = man();
    place.setLeader(one);
    TransferOrder order{place.CityID, second.CityID, {one, two}};
    EXPECT_NE((TransferOrder{place.CityID, enemy.CityID, {one}}).refusal(), "");
    ASSERT_EQ(order.refusal(), "");
    const int days = order.days();
    order.carryOut();
    EXPECT_FALSE(place.Leader());
    for (int i = 0; i <= days; ++i)
        for (Action* action : story().getActionList()) action->doAction();
    EXPECT_EQ(getHero(one)->Position, second.CityID);
    EXPECT_EQ(getHero(two)->Position, second.CityID);
}

TEST_F(Orders, aCrowdedPlaceSendsPeopleAway) {
    Hero& hero = *getHero(man(80));
    hero.Credit = 1000000;
    place.Area = 100000, place.People = 110000, place.NormalSoldier = 0;
    MigrationOrder order{place.CityID, second.CityID, hero.HeroID};
    EXPECT_EQ(order.most(), 10000);
    place.People = 90000;
    EXPECT_EQ(order.most(), 0);
    EXPECT_EQ(MigrationOrder::proposal(place).refusal(), "此地地广人稀，无须移民。")
        << "before anybody is chosen";
    place.People = 110000, order.people = 10000;
    EXPECT_EQ(order.money(), 20000);
    EXPECT_EQ(order.food(), 0) << "merit saves food, it makes none";
    power.Money = 20000, power.Food = 0;
    const int there = second.People, days = order.days();
    ASSERT_TRUE(order.carryOut().done);
    EXPECT_EQ(place.People, 100000);
    EXPECT_EQ(power.Money, 0);
    for (int i = 0; i <= days; ++i)
        for (Action* action : story().getActionList()) action->doAction();
    EXPECT_GT(second.People, there);
    EXPECT_LE(second.People, there + 10000);
    hero.setHeroAction(false), place.People = 110000, power.Money = 20000;
    second.LookID = look::Mine, second.dealData();
    EXPECT_EQ(order.refusal(), "") << "a mine needs hands too";
}
