#include "core/Distance.h"
#include "core/GlobalConstant.h"
#include "core/Numbers.h"
#include "core/Random.h"
#include "data/Lookup.h"
#include "model/court/Relief.h"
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
#include "model/research/TechnologyEffects.h"
#include "model/world/World.h"
#include "model/world/AskAbove.h"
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

/// A calamity reaches the neighbours, unless somebody there or on the spot knows what to do.
struct Calamity {
    CityEventId event;
    double chance;
    ActionStyleId relief; ///< the order that spares a place
    bool (*spreads)(const City& from);
    std::vector<CityEventId> worse; ///< a neighbour that has one of these is spared
};
static const Calamity calamities[] = {{state::Plague,
                                       0.3,
                                       styleOf<PlagueRelief>(),
                                       [](const City& from) {
                                           const StoryInfo& date = story();
                                           return date.nGameYear % 3 == 0 &&
                                                  (date.nGameMonth < 4 || date.nGameMonth > 10) &&
                                                  from.getHerobyYiShu().empty();
                                       },
                                       {}},
                                      {state::Riot,
                                       0.2,
                                       styleOf<RiotRelief>(),
                                       [](const City& from) {
                                           Hero* governor = from.Leader();
                                           return governor && governor->Control + governor->Power < 160;
                                       },
                                       {state::Plague, state::Riot}},
                                      {state::Locusts,
                                       0.2,
                                       styleOf<LocustRelief>(),
                                       [](const City& from) {
                                           return story().nGameMonth >= 2 && story().nGameMonth <= 6 &&
                                                  from.getHerobyShenNong().empty();
                                       },
                                       {state::Locusts, state::Plague, state::Riot}}};

static void spread(const City& from) {
    auto& planned = GlobalConstant::world->objCityStatus;
    for (auto& calamity : calamities) {
        if (from.EventID != calamity.event || !calamity.spreads(from) ||
            !runningOf(calamity.relief, from.CityID.text()).empty())
            continue;
        for (CityId id : from.NearCity) {
            City* near = getCity(id);
            if (!near || near == &from || !near->isMatchCityLook(PlaceKind::AnyCity) ||
                planned.contains(id) || isProofAgainst(*near, calamity.event) ||
                getLineDistance(near->nX - from.nX, near->nY - from.nY) >= 2000 ||
                std::any_of(calamity.worse.begin(), calamity.worse.end(),
                            [&](CityEventId e) { return near->EventID == e; }) ||
                !runningOf(calamity.relief, id.text()).empty())
                continue;
            if (chance(calamity.chance)) planned[id] = calamity.event;
        }
    }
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
