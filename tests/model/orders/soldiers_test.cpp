#include "model/world/Books.h"
#include "OrdersTest.h"
#include "core/Distance.h"
#include "data/codes/Armies.h"
#include "data/codes/People.h"
#include "data/codes/Places.h"
#include "model/action/Timed.h"
#include "model/army/ArmyTasks.h"
#include "model/city/Expedition.h"
#include "model/city/Settlers.h"
#include "model/court/Execution.h"
#include "model/goods/Speciality.h"
#include "model/influence/Granary.h"
#include "model/orders/Development.h"
#include "model/orders/DischargeOrder.h"
#include "model/orders/Envoys.h"
#include "model/orders/FieldOrder.h"
#include "model/orders/PrisonerOrder.h"
#include "model/orders/RevokeOrder.h"
#include "model/orders/SoldierOrder.h"

/// Two places with officers and men, and the days until an order of that kind is due.
struct Soldiers : Orders {
    void SetUp() override {
        place.ArmyCount = 30000, place.NormalSoldier = 9000, second.ArmyCount = 2000;
        power.Money = 1000000, power.Food = 1000000;
    }
    void days(int count) {
        while (count-- > 0)
            for (Action* order : story().getActionList())
                if (getAction(order->ActionID) == order) order->doAction();
    }
};

TEST_F(Soldiers, goHomeByAndByBeforeTheyStarve) {
    for (City* one : power.getCityList()) one->ArmyCount = 0;
    for (Army* one : power.getArmyList()) one->removeArmy();
    place.ArmyCount = 30000, second.ArmyCount = 8000, power.Money = 0;
    EXPECT_EQ(DischargeOrder::proposal(place).men, 0) << "with enough food nobody has to go";

    const std::int64_t before = everybody();
    power.Food = Influence::getLastDays2Year() * 200; // for 20,000 men
    for (int left = Influence::getLastDays2Year(); left > 0; left -= 10) {
        const DischargeOrder order = DischargeOrder::proposal(place);
        EXPECT_LT(order.men, order.garrisons() / 4);
        if (order.men) {
            EXPECT_GT(order.days(true), order.days(false));
            ASSERT_TRUE(order.carryOut().done);
            EXPECT_EQ(DischargeOrder::proposal(place).men, 0) << "the next ones go in ten days";
        }
        ASSERT_EQ(menWithoutFood(power), 0) << left;
        power.Food -= cut(power.getUseFood() * 10);
        ++story().nGameRounds, story().setGameTime();
        if (story().isFstRoundOfMonth()) power.refreshFood();
        days(10);
    }
    EXPECT_EQ(second.ArmyCount, 8000) << "most were idle in the other place";
    EXPECT_GT(place.ArmyCount, 5000) << "no more than must be";
    EXPECT_EQ(everybody(), before);
}

/// A ruler without money was told to send home those who held his walls.
TEST_F(Soldiers, whoHoldsTheWallsDoesNotGoHome) {
    for (City* one : power.getCityList()) one->ArmyCount = 0;
    place.ArmyCount = 30000, second.ArmyCount = 8000;
    DischargeOrder order{place.CityID, 20000, true};
    ASSERT_EQ(order.leaving().front(), std::pair(&place, 20000));
    army("C3", 5000, place.nX, place.nY + 900).AttackCity = place.CityID;
    for (auto [from, men] : order.leaving()) EXPECT_NE(from, &place);
    EXPECT_FALSE(order.carryOut().done) << "so many are idle nowhere else";
    order.everywhere = false; // the ruler may do so all the same
    ASSERT_TRUE(order.carryOut().done);
    EXPECT_EQ(place.ArmyCount, 10000);
    EXPECT_FALSE((DischargeOrder{enemy.CityID, 100}.carryOut().done));
}

TEST_F(Soldiers, marchToWhereTheyAreNeeded) {
    const HeroId leader = man();
    const std::int64_t before = everybody();
    SoldierOrder order{place.CityID, second.CityID, leader, 8000, 2000};
    ASSERT_EQ(order.refusal(), "");
    const int journey = order.days();
    EXPECT_EQ(order.food(), std::ceil(10000.0 * journey / 50));
    for (auto spoil : std::vector<std::function<void(SoldierOrder&)>>{
             [](SoldierOrder& o) { o.officer.clear(); }, [](SoldierOrder& o) { o.soldiers = 19000; },
             [](SoldierOrder& o) { o.soldiers = -5; }, [&](SoldierOrder& o) { o.to = place.CityID; },
             [&](SoldierOrder& o) { o.from = enemy.CityID; }}) {
        SoldierOrder bad = order;
        spoil(bad);
        EXPECT_FALSE(bad.carryOut().done);
    }
    ASSERT_TRUE(order.carryOut().done);
    EXPECT_EQ(place.ArmyCount, 22000);
    EXPECT_NE(order.refusal(), "") << "he is under way";
    days(journey);
    EXPECT_EQ(second.ArmyCount, 10000);
    EXPECT_EQ(everybody(), before);
    days(60);
    EXPECT_EQ(getHero(leader)->Position, place.CityID);

    const int people = std::exchange(second.People, 60000), guards = std::exchange(second.ArmyCount, 1000);
    getHero(leader)->setHeroAction(false);
    const int spare = place.ArmyCount - SoldierOrder::wantedIn(place);
    EXPECT_EQ(SoldierOrder::proposal(place, second).soldiers, std::min(spare, 1000)) << "what it lacks";
    second.People = people, second.ArmyCount = guards;

    const IdList<CityKind> roads[] = {place.NearCity, second.NearCity};
    const int garrisons[] = {place.ArmyCount, second.ArmyCount, enemy.ArmyCount};
    // Only as many are proposed as the neighbour lacks and this place can spare.
    auto proposed = [&](int here, int there, int threat) {
        place.ArmyCount = here, second.ArmyCount = there, enemy.ArmyCount = threat;
        place.NearCity = IdList<CityKind>(second.CityID.text());
        second.NearCity = IdList<CityKind>(place.CityID.text() + "," + enemy.CityID.text());
        getHero(leader)->setHeroAction(false);
        return SoldierOrder::proposal(place);
    };
    EXPECT_EQ(proposed(30000, 20000, 0).soldiers, 0) << "nobody threatens it";
    const SoldierOrder relief = proposed(30000, 2000, 10000);
    EXPECT_EQ(relief.to, second.CityID);
    EXPECT_TRUE(relief.soldiers > 0 && relief.soldiers <= 20000) << relief.soldiers;
    place.NearCity = IdList<CityKind>(second.CityID.text() + "," + enemy.CityID.text());
    enemy.ArmyCount = 28000;
    EXPECT_LE(SoldierOrder::proposal(place).soldiers, 2000) << "it is threatened itself";
    place.NearCity = roads[0], second.NearCity = roads[1];
    place.ArmyCount = garrisons[0], second.ArmyCount = garrisons[1], enemy.ArmyCount = garrisons[2];

    // To a foreign place they come as well, and turn to one of ours while it is foreign.
    LeagueRow& peace = *power.getLeagueInfo(enemy.InfluenceID);
    story().updateInfluenceLeague(&peace, 1, 0, 100);
    EXPECT_NE(SoldierOrder::refusalAt(enemy), "") << "allies hold their own places";
    story().updateInfluenceLeague(&peace, 0);
    getHero(leader)->setHeroAction(false);
    order = SoldierOrder::proposal(enemy);
    EXPECT_EQ(getCity(order.from)->InfluenceID, power.InfluenceID);
    ASSERT_TRUE(order.carryOut().done);
    days(order.days());
    EXPECT_EQ(everybody(), before);

    // Who finds no place in the garrison can be called again.
    City& full = enemy;
    full.People = 1000, full.ArmyCount = 2000, full.dealData();
    City& donor = *getInfluence(enemy.InfluenceID)->getCityList().back();
    donor.People = 90000, donor.ArmyCount = 50000, donor.dealData();
    const std::int64_t all = everybody();
    send(donor, full, {5000}, 1);
    EXPECT_EQ(roomForSoldiers(full), 0);
    const int room = roomForSoldiers(place);
    send(donor, place, {500}, 1);
    EXPECT_EQ(roomForSoldiers(place), room) << "who comes from others turns back";
    days(1);
    EXPECT_EQ(full.ArmyCount, 2000);
    EXPECT_EQ(everybody(), all);
    everythingHolds();
}

TEST_F(Soldiers, helpOurArmiesAndMisleadOthers) {
    const HeroId official = man(100);
    Army &ours = army("C1", 4000, place.nX + 500, place.nY),
         &theirs = army("C3", 5000, place.nX, place.nY + 900);
    Army& far = army("C1", 4000, place.nX + 2500, place.nY);
    LeagueRow& stance = *power.getLeagueInfo(enemy.InfluenceID);
    story().updateInfluenceLeague(&stance, 0);
    auto told = [&](FieldOrder::Deed deed, ArmyId about, int men = 0) {
        getHero(official)->setHeroAction(false);
        return FieldOrder{place.CityID, deed, official, about, men};
    };
    EXPECT_NE(told(FieldOrder::Encourage, far.ArmyID).refusal(), "") << "out of reach";
    EXPECT_NE(told(FieldOrder::Encourage, theirs.ArmyID).refusal(), "");
    EXPECT_NE(told(FieldOrder::Confuse, theirs.ArmyID).refusal(), "") << "no war with them";
    story().updateInfluenceLeague(&stance, -1);

    const double money = power.Money;
    FieldOrder order = told(FieldOrder::Encourage, ours.ArmyID);
    EXPECT_EQ(order.days(), 2);
    ASSERT_TRUE(order.carryOut().done);
    EXPECT_EQ(power.Money, money - 2000);
    EXPECT_NE(order.refusal(), "") << "he has acted";
    days(2);
    EXPECT_EQ(ours.Status, spirits::High);
    days(5 + 100 / 20);
    EXPECT_EQ(ours.Status, spirits::Normal);

    ours.TargetCity = place.CityID, ours.saveMovePath(game.world->getPath(ours, place).path);
    order = told(FieldOrder::Encourage, ours.ArmyID);
    EXPECT_NE(order.refusal().find("犒赏赶不上"), std::string::npos) << "he is home before";
    ours.TargetCity.clear(), ours.MovePath.clear();

    const std::int64_t before = everybody();
    order = told(FieldOrder::Reinforce, ours.ArmyID, 3001);
    EXPECT_EQ(order.most(), 16000);
    ASSERT_TRUE(order.carryOut().done);
    EXPECT_EQ(told(FieldOrder::Reinforce, ours.ArmyID).most(), 12999) << "less those on their way";
    days(2);
    EXPECT_EQ(ours.getArmyCount(), 7001);
    EXPECT_EQ(everybody(), before);

    order = told(FieldOrder::Confuse, theirs.ArmyID);
    theirs.Leader()->Intelligence = 120;
    EXPECT_NE(order.refusal(), "") << "their leader is cleverer";
    theirs.Leader()->Intelligence = 70;
    EXPECT_EQ(order.lasts(), 8);
    ASSERT_TRUE(order.carryOut().done);
    EXPECT_NE(told(FieldOrder::FakeOrder, theirs.ArmyID).refusal(), "") << "one stratagem at a time";
    days(3);
    EXPECT_EQ(theirs.Status, spirits::Chaos);

    order = told(FieldOrder::FakeOrder, theirs.ArmyID);
    EXPECT_GE(order.chance(), 80);
    int believed = 0;
    for (int i = 0; i < 100; ++i) {
        told(FieldOrder::FakeOrder, theirs.ArmyID).carryOut();
        believed += int(running<FalseOrder>(theirs.ArmyID).size());
        endAll<FalseOrder>(theirs.ArmyID);
    }
    EXPECT_NEAR(believed, 80, 15);

    theirs.ArmyType = armyType::Bandits, theirs.InfluenceID.clear(), theirs.dealData();
    EXPECT_EQ(told(FieldOrder::FakeOrder, theirs.ArmyID).refusal(),
              told(FieldOrder::FakeOrder, {}).nobodyNear())
        << "robbers have nowhere to retreat to";
    theirs.Status = spirits::Normal;
    EXPECT_EQ(told(FieldOrder::Confuse, theirs.ArmyID).refusal(), "");
    everythingHolds();
}

TEST_F(Soldiers, areMisledByTheRulersFamilyOnlyWhereNobodyElseCan) {
    for (Hero* one : envoysAt(place)) one->Intelligence = 70;
    const HeroId official = man(74), mother = man(84);
    power.Leader()->MotherID = mother;
    EXPECT_EQ(FieldOrder::proposal(place, FieldOrder::Confuse).official, mother);
    getHero(official)->Intelligence = 81;
    EXPECT_EQ(FieldOrder::proposal(place, FieldOrder::Confuse).official, official);
}

TEST_F(Soldiers, mendWallsWhenNothingElseIsLeftToBuild) {
    place.setLeader(man()), man(), man();
    for (auto& work : governmentWorks()) place.*work.value = City::MAX_PROPERTY;
    place.ChengFang = 300, place.DevelopmentID = DevelopmentId("D5");
    developByPlan(place);
    EXPECT_GT(place.ChengFang, 300);
}

/// What a plan does by itself mustn't ruin the ruler who has forgotten it.
TEST_F(Soldiers, arePlannedForOnlyAsFarAsTheyCanEat) {
    place.setLeader(man()), man(), man();
    place.DevelopmentID = plan::War, place.MinZhong = place.JunShi = 900;
    for (City* one : power.getCityList()) one->ArmyCount = 0, one->dealData();
    for (Army* army : power.getArmyList()) army->removeArmy();
    ASSERT_GT(forecastOf(power).income, 0);
    developByPlan(place);
    EXPECT_GT(place.ArmyCount, 0);

    // More than a year's grain feeds: nobody is called, and food is bought while the treasury pays.
    const int fed = int(forecastOf(power).income / 360 / dailyRation);
    second.ArmyCount = fed + 100000, second.dealData();
    const int men = place.ArmyCount;
    place.isRecruitSoldier = 0, power.Food = 0, power.Money = 100000;
    power.refreshFoodStatus();
    for (Hero* one : place.getCityOffical()) one->setHeroAction(false);
    developByPlan(place);
    EXPECT_EQ(place.ArmyCount, men);
    EXPECT_GT(power.Food, 0);
    EXPECT_LT(power.Money, 100000);
    EXPECT_NE(game.world->reports<TurnResult>().back().content.find("买入军粮"), std::string::npos);
}

TEST_F(Soldiers, idleOfficialsWinWhomTheyPersuadeUnlessCondemned) {
    place.setLeader(man(99));
    for (int i = 0; i < 30; ++i) man(99);
    for (auto& work : governmentWorks()) place.*work.value = City::MAX_PROPERTY;
    place.DevelopmentID = plan::Everything;
    power.Leader()->Friendly = 500, power.Leader()->dealData();
    std::vector<HeroId> strangers;
    for (int i = 0; i < 20; ++i) {
        Hero& stranger = *getHero(man(10));
        stranger.clearOffical2();
        stranger.Position = place.CityID, stranger.CultureID = power.CultureID;
        stranger.BirthRound = story().nGameRounds - 20 * 36;
        stranger.Friendly = 500 + i * 5; // the last ones come with a loyalty near 0
        stranger.dealData();
        strangers.push_back(stranger.HeroID);
        if (i % 2) file(Execution{stranger.HeroID, place.LeaderID}, 200);
    }
    int hired = 0, halfHearted = 0;
    for (int round = 0; round < 10; ++round) {
        for (Hero* one : place.getCityOffical()) one->setHeroAction(false);
        game.world->isSearchPrisonerByPlayer = false, game.world->arrPrisonerByPlayer.clear();
        developByPlan(place);
    }
    for (HeroId id : strangers)
        if (const Hero& one = *getHero(id); one.InfluenceID == power.InfluenceID) {
            ++hired, halfHearted += one.Honor < 50;
            EXPECT_TRUE(running<Execution>(id).empty()) << "the ruler has condemned him";
        }
    EXPECT_GT(halfHearted, 0);
    EXPECT_GT(hired, halfHearted);
}

TEST_F(Soldiers, settlersJoinWhoeverHoldsTheirGoal) {
    const std::int64_t people = everybody();
    place.People -= 3000, place.dealData();
    file(Migration{place.CityID, second.CityID, 3000}, 9);
    second.InfluenceID = enemy.InfluenceID, second.dealData();
    const int theirs = second.People;
    days(9);
    EXPECT_EQ(everybody(), people);
    EXPECT_EQ(second.People, theirs + 3000);
    EXPECT_NE(game.world->reports<TurnResult>().back().content.find("3000名移民仍在那里落户"),
              std::string::npos);
}

TEST_F(Soldiers, putPrisonersToDeathWhichTheirFriendsDontForget) {
    Hero &prisoner = *getHero(man()), &judged = *getHero(man()), &brother = officer("C3");
    for (Hero* one : {&prisoner, &judged}) one->InfluenceID = enemy.InfluenceID, one->setSlave();
    brother.addRelation(Relation::benefactor, prisoner.HeroID);
    prisoner.addRelation(Relation::benefactor, brother.HeroID);
    file(Execution{judged.HeroID}, 10);
    EXPECT_EQ(PrisonerOrder::offered(place), std::vector{&prisoner});
    EXPECT_FALSE((PrisonerOrder{place.CityID, {judged.HeroID}}).carryOut().done);
    const int fame = power.Famous, friendship = power.getLeagueFriendly(enemy.InfluenceID);
    ASSERT_TRUE((PrisonerOrder{place.CityID, {prisoner.HeroID}}).carryOut().done);
    EXPECT_EQ(prisoner.HealthyID, health::Dead);
    EXPECT_EQ(power.Famous, fame - 2);
    EXPECT_EQ(power.getLeagueFriendly(enemy.InfluenceID), std::max(0, friendship - 10));
    EXPECT_LT(brother.getCloseValue(*power.Leader()), 0);
}

TEST_F(Soldiers, guardPrisonersWhoDontFleeToTheirJailer) {
    Hero& traitor = *getHero(man(100));
    traitor.setSlave();
    for (Hero* guard : place.getCityOffical()) guard->Position = second.CityID, guard->dealData();
    place.setLeader(man(1)), place.ArmyCount = place.ChengFang = 0;
    for (int i = 0; i < 200 && traitor.IdentityID == identity::Captive; ++i) place.refreshPrisonerEscape();
    EXPECT_EQ(traitor.IdentityID, identity::Free);
    EXPECT_FALSE(traitor.InfluenceID);
}

TEST_F(Soldiers, leaveAPlaceThatCantBeHeld) {
    power.Leader()->Position = second.CityID, power.Leader()->dealData();
    const HeroId official = man();
    place.setLeader(official);
    Hero &prisoner = *getHero(man()), &traitor = *getHero(man());
    prisoner.InfluenceID = enemy.InfluenceID, prisoner.setSlave(), traitor.setSlave();
    const std::int64_t before = everybody();
    const int people = place.People;
    RevokeOrder order{place.CityID};
    ASSERT_EQ(order.refusal(), "");
    EXPECT_NE(RevokeOrder::refusalAt(second), "") << "the ruler is there";
    const CityId refuge = order.refuge()->CityID;
    const int there = getCity(refuge)->ArmyCount, march = order.days();
    ASSERT_TRUE(order.carryOut().done);
    EXPECT_FALSE(place.InfluenceID);
    EXPECT_EQ(place.People, people);
    EXPECT_EQ(place.ArmyCount, 0);
    days(std::max(60, march));
    EXPECT_EQ(getCity(refuge)->ArmyCount, there + 30000);
    EXPECT_EQ(getHero(official)->Position, refuge);
    EXPECT_EQ(getCity(prisoner.Position)->InfluenceID, enemy.InfluenceID);
    EXPECT_EQ(traitor.Position, refuge);
    EXPECT_EQ(traitor.IdentityID, identity::Captive) << "he has no other lord to go home to";
    EXPECT_EQ(everybody(), before);
    everythingHolds();

    // A sack takes everything along, and all the world knows.
    City& rich = *getCity(refuge);
    const City& next = *RevokeOrder{refuge}.refuge();
    for (const City* one : {static_cast<const City*>(&rich), &next})
        for (Speciality* goods : one->getCitySpeciality()) goods->Name = "布匹", goods->Count = 9000;
    auto cloth = [&] {
        int count = 0;
        for (const City* one : power.getCityList()) {
            if (auto* sold = one->Store.find("布匹")) count += sold->count;
            for (const Speciality* goods : one->getCitySpeciality())
                count += goods->Name == "布匹" ? goods->Count : 0;
        }
        return count;
    };
    const int had = cloth();
    if (power.getAllCityCount() < 2 || power.Leader()->Position == refuge) return;
    const double money = power.Money;
    rich.addExtraContent(City::money, 5000);
    const int lived = rich.People, fame = power.Famous;
    const Outcome loot = RevokeOrder{refuge, true}.carryOut();
    ASSERT_TRUE(loot.done);
    EXPECT_NE(loot.words.find("掠得金钱5000两"), std::string::npos) << loot.words;
    EXPECT_EQ(power.Money, money + 5000);
    EXPECT_EQ(rich.People, lived / 2);
    EXPECT_EQ(power.Famous, fame - 100);
    EXPECT_EQ(cloth(), had) << "what finds no room in the stores is sold on the market";
}
