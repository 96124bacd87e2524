#include "ArmyTest.h"
#include "data/codes/Armies.h"
#include "model/army/ArmyTasks.h"
#include "model/influence/Bonds.h"
#include "model/orders/ArmyCommand.h"
#include "model/world/Soundness.h"

using OrdersTest = ArmyTest;

static std::string ordersOf(const Army& army) {
    std::string kinds;
    for (Action* order : story().getActionList())
        if (order->ObjectID == army.ArmyID.text()) kinds += order->Style.text() + " ";
    return kinds;
}

/// Orders that lift or break its spirits end only their own kind.
TEST_F(OrdersTest, ANewOrderEndsThoseItContradicts) {
    Army& a = army("C1", 1000);
    a.addFightCityAction();
    a.addArmyStayAction();
    EXPECT_EQ(a.ArmyType, "T5");
    a.addChaosAction(3, 5, InfluenceId("C3"));
    EXPECT_EQ(ordersOf(a), "R4 R11 ");
    a.addMoveAction();
    for (int days : {2, 3}) a.addRecoverAction(days);
    EXPECT_EQ(ordersOf(a), "R11 R2 R10 ");

    City& sender = *getCity(a.FromCity);
    const int garrison = sender.ArmyCount;
    for (int i = 0; i < 2; ++i)
        file(Reinforcement{a.ArmyID, 0, ArmySlots<int>("300"), 300, sender.CityID}, 5);
    a.clearAction();
    EXPECT_EQ(ordersOf(a), "");
    EXPECT_EQ(sender.ArmyCount, garrison + 600) << "reinforcements turn back";
}

/// Whatever others plot meanwhile, and whatever its leader does himself.
TEST_F(OrdersTest, EncouragementComesWhenItWasPromised) {
    auto pass = [&](int days) {
        for (; days > 0; --days) {
            game.world->nActionDays = 5;
            for (Action* order : story().getActionList())
                if (getAction(order->ActionID) == order) order->doAction();
        }
    };
    Army& a = army("C1", 1000);
    a.addEncourageAction(3, 8);
    a.addChaosAction(1, 10, InfluenceId("C3"));
    pass(1);
    EXPECT_EQ(a.Status, spirits::Chaos);
    pass(2);
    EXPECT_EQ(a.Status, spirits::High);
    pass(8);
    EXPECT_EQ(a.Status, spirits::Normal);

    a.setArmyChaos(1);
    a.addEncourageAction(5, 8);
    pass(1);
    EXPECT_EQ(a.Status, spirits::Normal) << "it doesn't wait for the messenger";
    pass(4);
    EXPECT_EQ(a.Status, spirits::High);
}

TEST_F(OrdersTest, WhoRisesFromAnAmbushIsInHighSpirits) {
    Army& a = army("C1", 1000);
    a.Morale = 12;
    a.addArmyAmbushAction();
    a.StartDays = 3;
    ASSERT_TRUE((ArmyCommand{a.ArmyID, ArmyCommand::Lift}.carryOut().done));
    EXPECT_EQ(a.Morale, 62);
    EXPECT_EQ(a.StartDays, 0);
}

/// Who sent a ruse reads what became of it, and it never strikes his own men or his friends'.
TEST_F(OrdersTest, ARuseRemembersWhoSentIt) {
    const InfluenceId us("C1"), they("C3");
    Influence &ours = *getInfluence(us), &theirs = *getInfluence(they);
    ours.setInfluenceEnemy(they);
    auto heard = [&] {
        std::string all;
        for (const TurnResult& line : std::exchange(game.world->reports<TurnResult>(), {}))
            all += line.content;
        return all;
    };
    auto send = [&](Army& a, bool falseOrder) {
        heard();
        const ActionId id =
            falseOrder ? file(FalseOrder{{a.ArmyID, us}}, 1) : file(Confusion{{a.ArmyID, us}, 11}, 1);
        return getAction(id);
    };
    for (bool falseOrder : {false, true}) {
        SCOPED_TRACE(falseOrder);
        Army &victim = army("C3", 1000), &deserter = army("C3", 1000), &ally = army("C2", 1000),
             &home = army("C3", 1000);
        send(victim, falseOrder)->doAction();
        EXPECT_EQ(victim.Status == spirits::Chaos, !falseOrder);
        EXPECT_EQ(victim.isRetreat > 0, falseOrder);
        EXPECT_NE(heard().find(falseOrder ? "误信假令" : "约11日后方能再战"), std::string::npos);

        Action* ruse = send(deserter, falseOrder);
        deserter.InfluenceID = us, deserter.dealData();
        ruse->doAction();
        ruse = send(ally, falseOrder);
        ASSERT_TRUE(::ally(ours, *getInfluence(InfluenceId("C2")), 0));
        ruse->doAction();
        const std::string lapsed = heard();
        EXPECT_NE(lapsed.find("已是友军"), std::string::npos) << lapsed;
        for (Army* spared : {&deserter, &ally}) {
            EXPECT_EQ(spared->Status, spirits::Normal);
            EXPECT_FALSE(spared->isRetreat);
        }

        send(home, falseOrder);
        home.setArmyInside(theirs.getCityList().front()->CityID);
        EXPECT_NE(heard().find("落空"), std::string::npos);
        send(victim, falseOrder);
        victim.removeArmy();
        EXPECT_NE(heard().find("落空"), std::string::npos);
        part(ours, *getInfluence(InfluenceId("C2")));
    }

    Army& old = army("C3", 1000); // as games stored it that knew no sender
    Action stored;
    stored.Style = styleOf<Confusion>(), stored.ObjectID = old.ArmyID.text(), stored.Target = "7";
    stored.Days = 1;
    stored.addAction();
    running<Confusion>(old.ArmyID).front()->doAction();
    EXPECT_EQ(recoversIn(old), 7);
}

/// Men who can't join their army serve in the nearest place that is still ours, never behind foreign walls.
TEST_F(OrdersTest, NobodyIsLostOnHisWayToAnArmyOrHome) {
    const Cities places = story().getInfluenceCity(InfluenceId("C1"));
    City& sender = *places[0];
    auto garrisons = [&] {
        int men = 0;
        for (City* place : story().getInfluenceCity(InfluenceId("C1"))) men += place->ArmyCount;
        return men;
    };
    for (bool armyEnds : {false, true}) {
        Army& a = army("C1", 1000);
        a.Leader()->ArmyCount = 1000; // he can't lead any more
        Action& order =
            *getAction(file(Reinforcement{a.ArmyID, 0, ArmySlots<int>("300"), 300, sender.CityID}, 0));
        sender.InfluenceID = InfluenceId("C2"), sender.dealData();
        const int ours = garrisons(), theirs = sender.ArmyCount;
        if (armyEnds) a.removeArmy();
        else order.doAction();
        EXPECT_EQ(sender.ArmyCount, theirs);
        EXPECT_EQ(garrisons(), ours + 300);
        sender.InfluenceID = InfluenceId("C1"), sender.dealData();
    }
    Army& a = army("C1", 1000);
    a.HurtSoldier[0] = 600, a.Captive = 20;
    City& home = *getCity(a.RetreatCity);
    const int wounded = home.HurtSoldier, people = home.People;
    a.setArmyDismiss();
    EXPECT_EQ(home.HurtSoldier, wounded + 620);
    EXPECT_EQ(home.People, people + 1000);
}

TEST_F(OrdersTest, TheWoundedOfBeatenRobbersStayWithTheVictor) {
    City& place = *getCity(CityId("C1"));
    Army& robbers = army("", 1000, 500, 500, "T12");
    robbers.HurtSoldier[0] = 300;
    const int before = place.HurtSoldier;
    EXPECT_FALSE(robbers.beAttackedByCity(place, 500, 500));
    EXPECT_GE(place.HurtSoldier, before + 300);
}

TEST_F(OrdersTest, AnArmyIsNamedAfterItsLeaderAndTakesEverythingAlong) {
    Army &a = army("C1", 1000), &hunter = army("C2", 1000, 3000), &other = army("C1", 1000, 4000);
    const ArmyId before = a.ArmyID;
    Hero& deputy = officer("C1");
    a.LieutenantID = deputy.HeroID, a.dealData();
    a.addMoveAction(), a.setGetPosition(true);
    hunter.AttackArmy = a.ArmyID, hunter.dealData();
    EXPECT_FALSE(a.setLeader(other.LeaderID)) << "a leader leads one army";

    EXPECT_TRUE(a.removeOfficer(a.LeaderID)) << "his deputy takes over";
    EXPECT_EQ(a.LeaderID, deputy.HeroID);
    EXPECT_FALSE(a.LieutenantID);
    EXPECT_FALSE(getArmy(before));
    EXPECT_EQ(hunter.AttackArmy, a.ArmyID);
    EXPECT_EQ(ordersOf(a), "R2 ");
    EXPECT_TRUE(a.isGetPosition());
    EXPECT_TRUE(game.world->isOnMap(a.ArmyID));
    const auto posts = story().getHeroHistory(deputy.HeroID).offical;
    ASSERT_FALSE(posts.empty());
    EXPECT_NE(posts.back().offical.find("主帅"), std::string::npos) << posts.back().offical;
}

TEST_F(OrdersTest, MenWithoutALeaderBecomePeople) {
    struct Case {
        const char* power;
        bool inside, isLost; ///< the place that they left
    };
    for (auto& c : {Case{"C1", true}, Case{"C1", false}, Case{"C1", false, true}, Case{"C2", true}}) {
        Army &a = army(c.power, 1000), &hunter = army("C3", 1000, 3000);
        City& home = *getCity(a.RetreatCity);
        if (c.inside) a.setArmyInside(home.CityID);
        if (c.isLost) home.InfluenceID = InfluenceId("C3"), home.dealData();
        hunter.AttackArmy = a.ArmyID, hunter.dealData();
        const auto ours = [power = a.getInfluence()] { return power->getPeopleCount(); };
        const int there = home.People, soldiers = a.getInfluence()->getArmyCount();
        const double all = ours();
        const std::string fate = a.fateWithout(a.LeaderID);
        const bool isPlayer = a.isPlayer();
        EXPECT_FALSE(a.removeOfficer(a.LeaderID));
        EXPECT_FALSE(a.isAlive());
        EXPECT_EQ(home.People, there + (c.isLost ? 0 : 1000));
        EXPECT_EQ(ours(), all + 1000);
        EXPECT_EQ(getInfluence(InfluenceId(c.power))->getArmyCount(), soldiers - 1000);
        EXPECT_FALSE(hunter.AttackArmy);
        const auto& lines = game.world->reports<TurnResult>();
        const bool told = !lines.empty() && lines.back().content.ends_with(fate + "。");
        EXPECT_EQ(told && !fate.empty(), isPlayer) << "who owned it reads where they are";
        home.InfluenceID = InfluenceId(c.power), home.dealData();
    }
}

TEST_F(OrdersTest, SpecialTroopsWaitForTheirFirstLeader) {
    City& home = *getCity(CityId("C1"));
    home.InfluenceID = InfluenceId("C1"), home.dealData();
    Army draft = home.makeArmyToFight();
    draft.ArmyID = ArmyId("X1"), draft.ArmyCount[0] = 1000;
    Army& troops = *story().addArmy(draft);
    troops.waitForLeader();
    EXPECT_TRUE(troops.isAlive() && troops.fixArmy());
    EXPECT_EQ(findFaults(), std::vector<std::string>());
    home.InfluenceID = InfluenceId("C3"), home.dealData();
    EXPECT_FALSE(troops.fixArmy()) << "nobody waits in a place of another power";
}

TEST_F(OrdersTest, WhoEntersAPlaceBringsEverybodyAlong) {
    City& place = *getCity(CityId("C1"));
    for (const char* type : {"T1", "T2", "T3", "T4", "T11", "T12", "T13"}) {
        Army& a = army("C1", 1000, 500, 500, type);
        a.HurtSoldier[0] = 100, a.Captive = 10;
        auto all = [&] {
            return place.ArmyCount + place.People + place.HurtSoldier +
                   (a.isAlive() ? a.getArmyCount() + a.getHurtSoldier() + a.Captive : 0);
        };
        const int before = all();
        Hero* leader = a.Leader();
        a.setArmyInside(place.CityID);
        EXPECT_EQ(all(), before - (a.kind() == Army::Settlers || a.kind() == Army::Migrants ? 110 : 0))
            << type;
        EXPECT_EQ(a.isAlive(), a.kind() == Army::Field) << type;
        EXPECT_EQ(leader->Position, place.CityID) << type;
        EXPECT_FALSE(game.world->isOnMap(a.ArmyID));
        if (a.isAlive()) a.removeArmy();
    }
}

TEST_F(OrdersTest, AnArmyWithoutMoraleDissolves) {
    Army& a = army("C2", 1000);
    a.Morale = 1, a.getInfluence()->Money = 0;
    Hero* leader = a.Leader();
    a.refreshMoralePerTurn();
    EXPECT_FALSE(a.isAlive());
    EXPECT_TRUE(getCity(leader->Position));
    ASSERT_EQ(game.world->reports<TurnResult>().size(), 1u);
    EXPECT_EQ(game.world->reports<TurnResult>()[0].type, 13);

    Army& tired = army("C2", 1000);
    tired.Morale = 10, tired.getInfluence()->Money = 5000;
    tired.refreshMoralePerTurn();
    EXPECT_EQ(tired.ArmyType, "T5") << "it rests in a camp that its power can pay";
    EXPECT_EQ(tired.getInfluence()->Money, 4000);
    EXPECT_GT(tired.StartDays, 0);
    everythingHolds();
}
