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

static double distance(const City& place, const Army& army) {
    const MapPoint centre = World::getCenterPoint(place);
    return getLineDistance(centre.x - army.ArmyX, centre.y - army.ArmyY);
}
bool reaches(const City& place, const Army& army) {
    return distance(place, army) <= place.getAttackTotalRange() + place.getHitRange();
}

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

/// Who only passes by is fired at once in ten days, however many walls he sees; who goes home beaten, never.
struct HitInPassing {
    std::unordered_set<ArmyId> armies;
};

/// Nobody fires at friends, whatever they have done.
bool isTarget(const City& place, const Army& army) {
    return place.InfluenceID != army.InfluenceID && reaches(place, army) &&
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

void fire(City& place, Army& army, Visit visit) {
    if (Fighter by{nullptr, &place};
        visit == Besieges && by.isBold() && useBattleSkill(by, {&army}, enemiesBefore(place, army)))
        return;
    const City::Damage damage = volleyAt(army, place, visit);
    if (World& world = *GlobalConstant::world; world.watched)
        world.happenings.push_back(
            {Happening::Fire, army.ArmyID, {}, place.CityID, {}, army.wouldFall(damage.total)});
    army.beAttackedByCity(place, damage.killed, damage.wounded);
}

bool isThere(const Army& army) { return army.isAlive() && GlobalConstant::world->isOnMap(army.ArmyID); }
} // namespace

City::Damage volleyAt(const Army& army, const City& by, Visit visit) {
    City::Damage damage = by.getAttackArmyDamage(army);
    if (const int most = army.getArmyCount() / visit; damage.total > most) {
        const double part = double(most) / damage.total;
        damage = {most, int(damage.killed * part), most - int(damage.killed * part)};
    }
    return damage;
}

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
    auto fireAt = [&](City& place, Army& army, Visit visit) {
        const bool passes = visit != Besieges;
        if (busy.contains(&place) || (passes && (army.isRetreat || passed.contains(army.ArmyID)))) return;
        busy.insert(&place);
        if (passes) passed.insert(army.ArmyID);
        fire(place, army, visit);
    };
    for (const Blow& blow : blows)
        if (getCity(blow.place->CityID) == blow.place && isThere(*blow.army) &&
            isTarget(*blow.place, *blow.army) && blow.isAnswered())
            fireAt(*blow.place, *blow.army, blow.isSiege() ? Besieges : StrikesInPassing);
    for (ArmyId id : std::vector<ArmyId>(world.armiesOnMap()))
        if (Army* army = passed.contains(id) ? nullptr : getArmy(id); army && isThere(*army))
            if (City* place = placeAgainst(*army)) fireAt(*place, *army, KeepsClear);
}

City* placeAgainst(const Army& army, InfluenceId foe) {
    if (!army.isFighting() || army.isRetreat) return nullptr;
    constexpr int farthest = 2000; // no engine throws further
    City* nearest = nullptr;
    for (City* place : GlobalConstant::world->citiesNear(army.ArmyX, army.ArmyY, farthest)) {
        Influence* owner = place->InfluenceID == army.InfluenceID ? nullptr : place->getInfluence();
        const bool atWar = owner && (!army.InfluenceID || place->InfluenceID == foe ||
                                     owner->isEnemyWithInfluence(army.InfluenceID));
        if (atWar && reaches(*place, army) && (!nearest || distance(*place, army) < distance(*nearest, army)))
            nearest = place;
    }
    return nearest;
}
