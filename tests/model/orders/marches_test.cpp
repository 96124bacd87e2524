#include "core/GlobalConstant.h"
#include "core/Random.h"
#include "data/Lookup.h"
#include "data/StoryInfo.h"
#include "data/codes/People.h"
#include "data/rules/RulesArmy.h"
#include "model/army/Army.h"
#include "model/city/City.h"
#include "model/city/Expedition.h"
#include "model/city/HandOver.h"
#include "model/hero/Hero.h"
#include "model/influence/Influence.h"
#include "model/orders/ArmyOrder.h"
#include "model/orders/MarchOrder.h"
#include "model/orders/Rescue.h"
#include "model/world/Raids.h"
#include "model/world/Stories.h"
#include "model/world/World.h"
#include <algorithm>
#include <cmath>
#include <gtest/gtest.h>

/// A small ruler in 下邳, and an enemy who waits beside whatever has `waits` for its neighbour.
struct Marches : testing::Test {
    void SetUp() override {
        openStory("C19");
        setRandomSeed(1);
        waits = &named("成都"), waits->ArmyCount = 300000;
        waits->getInfluence()->Leader()->AmbitionID = ambition::Throne; // a content ruler stays at home
        named("下邳").getInfluence()->setInfluenceEnemy(waits->InfluenceID);
    }
    void TearDown() override { closeGame(); }
    static City& named(const char* name) { return *story().getCityByName(name).at(0); }
    City* waits = nullptr;
};

/// Small rulers lost their armies in kilns beside strong enemies, and their cities while these were away.
TEST_F(Marches, nobodyIsSentForWhatCostsMore) {
    City& home = named("下邳");
    ArmyOrder raising = ArmyOrder::proposal(home);
    ASSERT_TRUE(raising.carryOut().done);
    auto goal = [&] { return getCity(MarchOrder::proposal(*getArmy(raising.raised)).city); };
    City* prize = goal();
    ASSERT_TRUE(prize);
    for (City* bared : {prize, &home}) {
        bared->NearCity.add(waits->CityID);
        EXPECT_NE(goal(), prize) << bared->Name;
        if (bared == &home) prize->People = home.People + 1;
        else bared->NearCity.remove(waits->CityID);
    }
    EXPECT_EQ(goal(), prize) << "it is worth more than his city";
}

/// 盱眙 sent 19,000 men to save a village and fell; others ran into a camp of four times as many.
TEST_F(Marches, nobodyIsSavedForMoreThanHeIsWorth) {
    City &home = named("下邳"), &town = *home.getNearCity2Influence(home.InfluenceID).front();
    home.ArmyCount = 20000, town.ArmyCount = 3000;
    Army& enemy = raiseAt(*waits, 12000);
    marchOut(enemy, *waits, "", town.CityID);
    const MapPoint gate = World::getCenterPoint(town);
    enemy.ArmyX = gate.x, enemy.ArmyY = gate.y, enemy.dealData();
    auto marches = [&] {
        const auto help = Rescue::proposal(home, town, Threat::to(town));
        return help && help->who == Rescue::Raised;
    };
    ASSERT_TRUE(marches());
    const auto men = enemy.ArmyCount;
    enemy.ArmyCount[0] = 90000;
    EXPECT_FALSE(marches()) << "they would be beaten before the gate";
    enemy.ArmyCount = men;
    home.NearCity.add(waits->CityID);
    EXPECT_FALSE(marches()) << "a city for a town";
    town.People = home.People + 1;
    EXPECT_TRUE(marches());
}

/// 楚州 fell to 36,000 robbers: ten mines and a market lay nearer than the 26,500 men who could have come.
TEST_F(Marches, helpIsFoundBehindMinesAndMarkets) {
    City &home = named("下邳"), &town = *home.getNearCity2Influence(home.InfluenceID).front();
    Cities places;
    for (City& place : story().tCity)
        if (&place != &home && &place != &town && &place != waits) places.push_back(&place);
    std::ranges::sort(places, {},
                      [&](const City* one) { return std::hypot(one->nX - town.nX, one->nY - town.nY); });
    places.resize(15);
    handOver(places, home.InfluenceID);
    for (City* place : places) place->ArmyCount = 0, place->nX = town.nX, place->nY = town.nY;
    home.ArmyCount = 60000, town.ArmyCount = 4000;
    const Officers officers = groupOfficers(waits->getArmyOtherHero(), 80, false).front();
    Army& enemy = *raiseFromGarrison(*waits, officers, 12000, City::siege);
    enemy.ArmyCount = {}, enemy.ArmyCount[0] = 36000;
    marchOut(enemy, *waits, "", town.CityID);
    const MapPoint gate = World::getCenterPoint(town);
    enemy.ArmyX = gate.x, enemy.ArmyY = gate.y, enemy.dealData();
    const auto help = Rescue::proposal(town);
    ASSERT_TRUE(help);
    EXPECT_EQ(help->from, home.CityID) << getCity(help->from)->Name << help->men;
}

/// Nobody's walls wait for those who come to help.
TEST_F(Marches, rescuersTakeNoRams) {
    auto most = [](const ArmyOrder& order) {
        int rams = 0;
        for (ArmyStyleId troop : order.troops)
            rams = std::max(rams, int(story().getArmyStyle(troop)->CityAttack));
        return rams;
    };
    ArmyOrder order = ArmyOrder::proposal(named("下邳"));
    const int men = order.total(), rams = most(order);
    order.leaveRams();
    EXPECT_LT(most(order), rams);
    EXPECT_EQ(order.total(), men);
}
