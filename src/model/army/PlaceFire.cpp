#include "model/army/PlaceFire.h"
#include "core/Distance.h"
#include "core/GlobalConstant.h"
#include "data/Lookup.h"
#include "model/army/BattleSkill.h"
#include "model/army/Hostility.h"
#include "model/city/City.h"
#include "model/influence/Influence.h"
#include "model/world/World.h"
#include <algorithm>
#include <unordered_set>

namespace {
struct Blow {
    City* place;
    Army* army;
    InfluenceId struck; ///< whose place it was: nobody else answers, unless there is war
    bool isAnswered() const {
        return place->InfluenceID == struck || termsWith(*army, place->InfluenceID) == Terms::War;
    }
    /// Who strikes and marches on, or has come for another place, be it his own, only passes by.
    bool isSiege() const {
        const CityId goal = army->AttackCity ? army->AttackCity : army->TargetCity;
        return goal ? goal == place->CityID : army->MovePath.empty();
    }
};
using BlowsOfToday = std::vector<Blow>;

/// Who strikes in passing is fired at once in ten days, however many walls he sees; who goes home beaten,
/// never.
struct HitInPassing {
    std::unordered_set<ArmyId> armies;
};

/// Nobody fires at friends, whatever they have done.
bool isTarget(const City& place, const Army& army) {
    const MapPoint centre = World::getCenterPoint(place);
    return place.InfluenceID != army.InfluenceID &&
           isHit(centre.x, centre.y, army.ArmyX, army.ArmyY,
                 place.getAttackTotalRange() + place.getHitRange()) &&
           (!army.getInfluence() || termsWith(army, place.InfluenceID) >= Terms::Cool);
}

/// Who else of those at war with the place stands before its walls.
std::vector<Fighter> enemiesBefore(const City& place, const Army& except) {
    std::vector<Fighter> enemies;
    Influence* owner = place.getInfluence();
    const MapPoint centre = World::getCenterPoint(place);
    if (owner)
        for (Army* other : GlobalConstant::world->armiesNear(centre.x, centre.y, 349))
            if (other != &except && other->InfluenceID != place.InfluenceID &&
                owner->isEnemyWithInfluence(other->InfluenceID))
                enemies.push_back({other});
    return enemies;
}

void fire(City& place, Army& army) {
    if (Fighter by{nullptr, &place}; by.isBold() && useBattleSkill(by, {&army}, enemiesBefore(place, army)))
        return;
    const City::Damage damage = place.getAttackArmyDamage(army);
    if (World& world = *GlobalConstant::world; world.watched)
        world.happenings.push_back(
            {Happening::Fire, army.ArmyID, {}, place.CityID, {}, army.wouldFall(damage.total)});
    army.beAttackedByCity(place, damage.killed, damage.wounded);
}

bool isThere(const Army& army) { return army.isAlive() && GlobalConstant::world->isOnMap(army.ArmyID); }
} // namespace

void awaitFire(City& place, Army& army) {
    GlobalConstant::world->ofRound<BlowsOfToday>().push_back({&place, &army, place.InfluenceID});
}

void firePlaces() {
    World& world = *GlobalConstant::world;
    BlowsOfToday blows = std::exchange(world.ofRound<BlowsOfToday>(), {});
    std::erase_if(blows, [](const Blow& blow) { return !isThere(*blow.army); });
    std::stable_sort(blows.begin(), blows.end(), [](const Blow& a, const Blow& b) { // the largest army first
        return std::pair(a.isSiege(), a.army->getArmyCount()) >
               std::pair(b.isSiege(), b.army->getArmyCount());
    });
    std::unordered_set<const City*> busy;
    auto& passed = world.ofRound<HitInPassing>().armies;
    for (const Blow& blow : blows) {
        City& place = *blow.place;
        Army& army = *blow.army;
        if (getCity(place.CityID) != &place || !isThere(army) || !isTarget(place, army) || !blow.isAnswered())
            continue;
        const bool passes = !blow.isSiege();
        if (busy.contains(&place) || (passes && (army.isRetreat || passed.contains(army.ArmyID)))) continue;
        busy.insert(&place);
        if (passes) passed.insert(army.ArmyID);
        fire(place, army);
    }
}
