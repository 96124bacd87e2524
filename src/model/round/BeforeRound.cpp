#include "core/GlobalConstant.h"
#include "core/Numbers.h"
#include "core/Random.h"
#include "data/Lookup.h"
#include "model/court/Contagion.h"
#include "data/StoryInfo.h"
#include "data/codes/Armies.h"
#include "data/codes/Places.h"
#include "model/round/Round.h"
#include "model/action/Action.h"
#include "model/army/Army.h"
#include "model/army/Fatigue.h"
#include "model/army/Hostility.h"
#include "model/city/City.h"
#include "model/hero/Hero.h"
#include "model/influence/Influence.h"
#include "model/orders/Development.h"
#include "model/world/World.h"
#include <algorithm>

void dealArmyAffair() {
    const std::vector<ArmyId> armies = GlobalConstant::world->armiesOnMap();
    for (ArmyId id : armies) {
        Army* army = getArmy(id);
        if (!army || !army->isOutside()) continue;
        hearten(*army);
        City* besieged = army->ArmyType == armyType::Field || army->ArmyType == armyType::Bandits
                             ? getCity(army->AttackCity)
                             : nullptr;
        if (!besieged || isFriend(*army, besieged->InfluenceID)) continue;
        besieged->sendArmyToAttackArmy(*army);
        if (getArmy(id) == army) besieged->setEnemyArmyChaos(*army);
    }
}

void dealInfluenceAffair() {
    for (Influence* power : story().getInfluenceList()) power->refreshUseFoodPerDay();
}

static void spread(const City& from) {
    auto& planned = GlobalConstant::world->objCityStatus;
    const Contagion contagion = contagionFrom(from);
    for (const City* near : contagion.exposed)
        if (!planned.contains(near->CityID) && chance(contagion.chance)) planned[near->CityID] = from.EventID;
}

void dealCityDevelopment() {
    World& world = *GlobalConstant::world;
    const bool season = story().isFstRoundOfSeason(), month = story().isFstRoundOfMonth();
    world.objCityStatus.clear();
    std::vector<CityId> places;
    for (City& city : story().tCity) places.push_back(city.CityID);
    for (CityId id : randomSort(std::move(places))) {
        City* city = getCity(id);
        if (!city) continue;
        spread(*city);
        if (city->EventID != state::Normal) city->recoverFromAttackStatus();
        if (city->isOfPlayer()) {
            if (city->isMatchCityLook(PlaceKind::AnyCity)) developByPlan(*city);
            else if (season && city->isMatchCityLook(PlaceKind::OtherSettledPlace)) growSecondaryPlace(*city);
        } else if (city->InfluenceID) {
            if (month) growComputerPlace(*city);
            auto& answered = world.arrArmyAttackCity;
            if (std::find(answered.begin(), answered.end(), id) == answered.end())
                city->sendArmyToAttackCity();
        }
    }
}
