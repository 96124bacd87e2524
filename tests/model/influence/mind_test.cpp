/*
 * Checks what a power decides for itself: how many men stay under arms, whom it attacks, where
 * troops and officers go and who gets its treasures. Each test writes its situation straight into
 * the fixture's powers, cities and heroes, calls the method in question and reads the result from
 * the same objects. What the starting world already holds would blur the numbers, so several tests
 * first empty garrisons, offices or item owners. The last test turns to the player's own ruler
 * when his seat falls.
 */
#include "PowerTest.h"
#include "core/Json.h"
#include "data/codes/Places.h"
#include "model/army/Army.h"
#include "model/city/City.h"
#include <nlohmann/json.hpp>

// A garrison may keep 30% of the people: 75000 allow 22500 of the 30000 men, and the other 7500
// raise the people to 82500. Nobody is lost, as people and troops together still make 105000.
TEST_F(PowerTest, ExcessTroopsReturnToTheFields) {
    game.world->setAILevel(3);
    const Cities places = other.getCityList();
    for (City* c : places) c->ArmyCount = c->People = 0;
    places[0]->People = 75000, places[0]->ArmyCount = 30000;
    places[1]->People = 25000, places[1]->ArmyCount = 10000;
    other.setFree2ArmyCount();
    EXPECT_EQ(places[0]->ArmyCount, 22500);
    EXPECT_EQ(places[0]->People, 82500);
    EXPECT_EQ(places[1]->ArmyCount, 7500);
}

TEST_F(PowerTest, LevyTakesReservesThenPeople) {
    game.world->setAILevel(3);
    City& target = *third.getCityList().front();
    target.People = 50000;
    const double men = soldiersOfAll(), reserves = other.getSoldierCount();
    // With 60000 or more in reserve the levy would never reach the people, and the test would
    // prove nothing about the second source.
    ASSERT_LT(reserves, 60000);
    EXPECT_EQ(other.getAllArmyCountFromInfluence(target), 60000);
    EXPECT_EQ(other.getSoldierCount(), 0);
    EXPECT_NEAR(men - soldiersOfAll(), 60000, 10);
    // The reserves are spent by now, so with 100 people in each city there is nothing left to
    // take, and the levy yields 0 instead of a part.
    for (City* c : other.getCityList()) c->People = 100;
    EXPECT_EQ(other.getAllArmyCountFromInfluence(target), 0);
}

TEST_F(PowerTest, FightsWhomItLikesLeast) {
    Influence &enemy = third, &neutral = power("C4");
    for (int i = 1; i <= 6; ++i)
        if (i != 2) other.setInfluenceFriendly(power(("C" + std::to_string(i)).c_str()), 90);
    // Without a declared enemy, a liking of 90 for the others gives no target at all, and the
    // answer is an empty id.
    EXPECT_TRUE(other.getAttackCityByInfluence().empty());
    enemy.setInfluenceEnemy(other.InfluenceID);
    struct Case {
        int enemy, neutral;
        Influence& chosen;
    };
    // A declared enemy is not displaced by a neutral power that is liked less: even at 90 against
    // 20 the enemy stays the target.
    for (auto& c : {Case{30, 40, enemy}, Case{30, 20, enemy}, Case{90, 20, enemy}}) {
        other.setInfluenceFriendly(enemy, c.enemy), other.setInfluenceFriendly(neutral, c.neutral);
        EXPECT_EQ(other.getAttackCityByInfluence(), c.chosen.InfluenceID) << c.enemy << " " << c.neutral;
    }
    // A neutral power met earlier and liked less keeps its place.
    other.setInfluenceFriendly(player, 20), other.setInfluenceFriendly(enemy, 30),
        other.setInfluenceFriendly(neutral, 90);
    EXPECT_EQ(other.getAttackCityByInfluence(), player.InfluenceID);
}

TEST_F(PowerTest, TroopsGoWhereTheDangerIs) {
    // Armies in the field are removed first, so that they can't disturb the dangers and head
    // counts below.
    for (Army& a : story().tArmy)
        if (a.isOut) game.world->removeArmyItem(a);
    for (auto& opponent : other.getNoLeagueInfluence()) other.setInfluenceFriendly(*opponent.power, 80);
    const Cities places = other.getCityList(PlaceKind::SettledPlace);
    City &safe = *places.front(), &border = *places.back(), &coast = *places[places.size() - 2];
    for (City* c : places) c->NearCity.clear(), c->ArmyCount = 1000; // unowned neighbours are a danger, too
    // With no neighbours and no strong dislike, equal garrisons leave nothing to shift.
    for (auto& entry : other.getInfluenceDangerousCity()) EXPECT_EQ(entry.surplus, 0);
    for (Army* a : other.getArmyList()) story().deleteInfluenceArmy(a->ArmyID);
    other.setInfluenceEnemy(third.InfluenceID);
    other.setInfluenceFriendly(third, 0);
    City& hostile = *third.getCityList().front();
    border.NearCity.add(hostile.CityID), coast.NearCity.add(hostile.CityID); // each needs half of all troops
    safe.ArmyCount = 50000, safe.dealData();
    // The transfer needs a hero to lead it; his id is read from the order's JSON further down.
    official(other, safe.CityID);
    // Counted after the armies are deleted and the garrison is raised, so that the difference
    // later is just the men under way, who belong to no garrison while they travel.
    const double men = soldiersOfAll();
    other.refreshInfluenceArmyDistribution();
    double onTheWay = 0;
    for (Action* transfer : story().getActionByStyle(ActionStyleId("R63"))) {
        EXPECT_TRUE(transfer->ObjectID == border.CityID.text() || transfer->ObjectID == coast.CityID.text());
        onTheWay += jsonInt(decodeJSON(transfer->Target), "armycount");
    }
    EXPECT_GT(onTheWay, 0);
    EXPECT_EQ(men - soldiersOfAll(), onTheWay);
    EXPECT_GE(safe.ArmyCount, 10000);

    // The orders are collected before the surrender, so that the same ones can be brought to their
    // end afterwards. Setting Days to 0 makes them arrive at once.
    const Actions transfers = story().getActionByStyle(ActionStyleId("R63"));
    Hero& leader = *getHero(HeroId(jsonText(decodeJSON(transfers.front()->Target), "hero")));
    other.setSurrender(third, {});
    for (Action* transfer : transfers) transfer->Days = 0, transfer->doAction();
    EXPECT_EQ(soldiersOfAll(), men) << "who is under way when his lord gives up is not lost";
    EXPECT_EQ(leader.InfluenceID, third.InfluenceID);
}

TEST_F(PowerTest, TreasuresGoToWhoUsesThemBest) {
    for (Hero* h : other.getOffical())
        if (h->HeroID != other.LeaderID) h->clearOffical2();
    // The ruler keeps his office, so he is made weak; otherwise he might take a weapon meant for
    // the two officers.
    hero("H2").Power = 10;
    Hero &fighter = official(other, hero("H2").Position), &scholar = official(other, hero("H2").Position);
    fighter.Power = 99, scholar.Intelligence = 99;
    for (Item& item : story().tItem) item.InfluenceID.clear(), item.dealData();
    auto give = [&](const char* id, const char* kind) {
        Item& item = *getItem(ItemId(id));
        item.StyleID = ItemStyleId(kind), item.InfluenceID = other.InfluenceID, item.DiscoverType = 0,
        item.dealData();
    };
    // Two items of kind S2 compete for BingQi. The fighter takes I1, and since he holds one at a
    // time, I3 goes to the scholar despite his lower Power.
    give("I1", "S2"), give("I2", "S3"), give("I3", "S2");
    other.refreshSetItem2Hero();
    EXPECT_EQ(fighter.BingQi, "I1");
    EXPECT_EQ(scholar.JingShu, "I2");
    EXPECT_EQ(scholar.BingQi, "I3") << "the fighter's hands are full";
}

TEST_F(PowerTest, NewOfficersComeWhereThereAreFew) {
    const std::size_t places = other.getCityList(PlaceKind::SettledPlace).size();
    struct Case {
        std::size_t each, news;
    };
    // The fewer heroes there are for each settled place, the more arrive: with four places, 36
    // heroes bring one more, 12 bring two and 4 bring three. The cases run downwards, so each
    // round mainly dismisses people.
    for (auto& c : {Case{10, 0}, Case{9, 1}, Case{3, 2}, Case{1, 3}}) {
        Heroes people = other.getHeroList();
        for (std::size_t i = people.size(); i > places * c.each; --i)
            if (people[i - 1]->HeroID != other.LeaderID) people[i - 1]->clearOffical2();
        while (other.getHeroList().size() < places * c.each)
            official(other, other.getCityList().front()->CityID);
        const std::size_t before = other.getHeroList().size();
        other.getNewHero();
        EXPECT_EQ(other.getHeroList().size() - before, c.news) << c.each;
    }
}

TEST_F(PowerTest, OfficersSpreadByGarrison) {
    const Cities places = other.getCityList(PlaceKind::SettledPlace);
    for (Hero* h : other.getOffical())
        if (h->HeroID != other.LeaderID) h->clearOffical2();
    for (City* c : places) c->ArmyCount = 0, c->LeaderID.clear(), c->dealData();
    // "Full" and "empty" speak of officers, not of troops: the six stand where there is no
    // garrison, and the only soldiers are in the city without officers.
    City &full = *places[1], &empty = *places[2];
    for (int i = 0; i < 6; ++i) official(other, full.CityID);
    empty.ArmyCount = 10000;
    other.refreshInfluenceMoveHero();
    EXPECT_EQ(empty.getArmyOtherHero().size(), 6u);
}

TEST_F(PowerTest, ARulerFleesToHisLastMineAndPlaysOn) {
    City &seat = *player.Leader()->getPosition(), *mine = nullptr;
    for (City* place : player.getCityList()) {
        if (place == &seat) continue;
        // The first place besides the seat becomes a mine and the others go to a third power, so
        // once the seat falls the mine is all that is left. That must be enough to go on playing.
        if (!mine) mine = place, place->LookID = look::Mine;
        else place->InfluenceID = third.InfluenceID;
        place->dealData();
    }
    Army& victor = *other.getArmyList().front();
    victor.isOut = 1, victor.AttackCity = seat.CityID;
    seat.setCitySurrender(victor);
    EXPECT_FALSE(GlobalConstant::isGameOver);
    ASSERT_TRUE(player.Leader());
    EXPECT_EQ(player.Leader()->Position, mine->CityID);
}
