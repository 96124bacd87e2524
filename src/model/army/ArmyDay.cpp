#include "core/GlobalConstant.h"
#include "core/Json.h"
#include "core/Random.h"
#include "data/Lookup.h"
#include "data/StoryInfo.h"
#include "data/codes/Armies.h"
#include "data/codes/Places.h"
#include "data/rules/RulesArmy.h"
#include "model/army/BattleSkill.h"
#include "model/army/Bound.h"
#include "model/army/MovePath.h"
#include "model/army/PlaceFire.h"
#include "model/city/City.h"
#include "model/influence/Influence.h"
#include "model/world/World.h"
#include <algorithm>
#include <cmath>

/// One day of an army on the map. It strikes what is in reach, marches, and strikes then if it found nothing
/// before; in the evening it looks over its orders. Everything is decided and applied here, one army after
/// another.

/// In the first rounds nobody touches the player's places unless he was sent against them.
static bool leavesAlone(const Army& army, const City& place) {
    return place.InfluenceID && !army.isPlayer() && place.CityID != army.AttackCity &&
           GlobalConstant::world->isSpared(place);
}
bool isBarredBy(const Army& army, const City& place) {
    const int kind = army.kind(); // robbers know other ways
    return (kind == Army::Field || kind == Army::Caravan || kind == Army::Explorers ||
            kind == Army::Transport || kind == Army::Settlers) &&
           place.InfluenceID != army.InfluenceID && place.isMatchCityLook(PlaceKind::PortOrPass) &&
           !leavesAlone(army, place) && !army.isLeagueWithInfluence(place.InfluenceID) &&
           army.isPassCity(place);
}

namespace {
class Day {
  public:
    explicit Day(Army& army) : army(army), world(*GlobalConstant::world) {}
    void march();
    void stand() { look(), act(), evening(); }

  private:
    /// What it strikes, or the place that it enters. An objective ends the march.
    struct Target {
        Army* army;
        City* city;
        bool objective, strike;
    };
    void look();
    void lookAtArmies();
    void lookAtPlaces();
    bool adopt(Army& enemy, int men);
    bool act();
    void strike(Army& enemy, bool objective);
    void strike(City& place, bool objective);
    bool walk();
    bool isBarred() const;
    bool isContested(const City& place) const;
    bool build();
    void evening() {
        if (isHere() && !besieges) army.dealAfterMoving();
    }
    bool trySkill(const Fighter& target);
    bool isHere() const { return army.isAlive() && army.isOut && world.isOnMap(army.ArmyID); }
    void stop() { army.MovePath.clear(), army.dealData(); }

    Army& army;
    World& world;
    const int kind = army.kind();
    const bool peaceful =
        kind == Army::Caravan || kind == Army::Explorers || kind == Army::Transport || kind == Army::Settlers;
    std::vector<Target> targets;
    int reach = 0;
    std::size_t next = 0;  ///< of the targets
    bool besieges = false; ///< it struck its own objective, and stays
    bool hasTried = false; ///< a battle skill is used once a day
};

/// Whoever has no task yet makes this enemy his own.
bool Day::adopt(Army& enemy, int men) {
    if (army.AttackArmy || army.AttackCity || !army.whenTaskCompleted(men)) return false;
    army.AttackArmy = enemy.ArmyID;
    army.dealData();
    return true;
}

void Day::lookAtArmies() {
    const bool searches =
        kind == Army::Field || kind == Army::Bandits || (kind >= Army::Tower && kind <= Army::Ambush);
    if (!searches) return;
    auto isFriend = [&](InfluenceId owner) {
        return owner == army.InfluenceID || army.isLeagueWithInfluence(owner);
    };
    bool engaged = false;
    for (Army* other : world.armiesNear(army.ArmyX, army.ArmyY, reach, &army.InfluenceID)) {
        const int men = other->getArmyCount();
        if (kind == Army::Bandits) {
            if (other->kind() != Army::Bandits) targets.push_back({other, nullptr, false, true});
            continue;
        }
        const bool fights = army.isEnemyWithInfluence(other->InfluenceID) && army.whenEnemyClosed(men);
        if (other->ArmyID == army.AttackArmy) {
            if (fights) targets.push_back({other, nullptr, true, true});
            continue;
        }
        if (!fights) { // but friends in need are helped
            Army* attacked = getArmy(other->AttackArmy);
            City* besieged = engaged ? nullptr : getCity(other->AttackCity);
            const bool helpsArmy = attacked && isFriend(attacked->InfluenceID);
            if ((!helpsArmy && !(besieged && isFriend(besieged->InfluenceID))) ||
                !army.whenFriendAttacked(men))
                continue;
            if (!helpsArmy) {
                engaged = true;
                targets.push_back({other, nullptr, false, true});
                continue;
            }
        }
        engaged = true;
        targets.push_back({other, nullptr, adopt(*other, men), true});
    }
}

/// Another enemy stands before the walls too. Whoever merely passes by leaves the place alone then: it would
/// change hands every day.
bool Day::isContested(const City& place) const {
    const MapPoint centre = World::getCenterPoint(place);
    for (Army* other : world.armiesNear(centre.x, centre.y, place.getHitRange() + reach, &army.InfluenceID))
        if (other->isFighting() && army.isEnemyWithInfluence(other->InfluenceID)) return true;
    return false;
}

void Day::lookAtPlaces() {
    const bool fort = kind == Army::Tower || kind == Army::Fortress;
    if (!fort && !peaceful && kind != Army::Field && kind != Army::Bandits) return;
    const Cities near = world.citiesNear(army.ArmyX, army.ArmyY, reach);
    const bool hasCome = // before the walls that it was sent against: nothing bars its way any more
        kind == Army::Field && std::ranges::count(near, getCity(army.AttackCity));
    for (City* place : near) {
        const InfluenceId owner = place->InfluenceID;
        auto strikes = [&](bool objective) { targets.push_back({nullptr, place, objective, true}); };
        if (leavesAlone(army, *place)) continue;
        if (kind == Army::Bandits) {
            if (place->CityID == army.AttackCity) strikes(true);
            continue;
        }
        if (owner == army.InfluenceID) {
            const MapPoint centre = World::getCenterPoint(*place);
            const bool arrived =
                isAtGate(army, *place) ||
                std::hypot(centre.x - army.ArmyX, centre.y - army.ArmyY) <= place->getHitRange();
            if (!fort && place->CityID == army.TargetCity && arrived)
                targets.push_back({nullptr, place, true, false});
            continue;
        }
        if (kind == Army::Settlers) continue; // who has come to build fights for no place
        if (kind == Army::Field && place->CityID == army.AttackCity) {
            strikes(true);
            continue;
        }
        if (!hasCome && isBarredBy(army, *place)) {
            strikes(true);
            continue;
        }
        // Who doesn't fight for a living defends himself against robbers, and against enemies across his way.
        if (army.isEnemyWithInfluence(owner) &&
            (!peaceful || !getInfluence(owner) || army.isPassCity(*place)) && !isContested(*place))
            strikes(false);
    }
}

void Day::look() {
    targets.clear();
    reach = army.getAttackTotalRange();
    lookAtArmies();
    lookAtPlaces();
}

/// True when there was anything to do.
bool Day::act() {
    for (next = 0; next < targets.size();) {
        const Target target = targets[next++];
        if (!isHere()) break; // it fell, or has entered a place
        if (target.army) {
            if (world.isOnMap(target.army->ArmyID) && target.army->isAlive())
                strike(*target.army, target.objective);
        } else if (getCity(target.city->CityID) != target.city) continue;
        else if (target.strike) strike(*target.city, target.objective);
        else army.setArmyInside(target.city->CityID);
    }
    return !targets.empty();
}

/// The skill may reach those who would have been struck next.
bool Day::trySkill(const Fighter& target) {
    if (hasTried || !Fighter{&army}.isBold()) return false;
    std::vector<Fighter> others;
    for (std::size_t i = next; i < targets.size(); ++i)
        if (targets[i].strike) others.push_back({targets[i].army, targets[i].city});
    return hasTried = useBattleSkill({&army}, target, others);
}

void Day::strike(Army& enemy, bool objective) {
    if (objective) stop();
    if (kind == Army::Field) army.setArmyReturnMode(0);
    army.addArmyExp();
    if (enemy.isFighting()) trySkill({&enemy});
    if (!isHere() || !world.isOnMap(enemy.ArmyID) || !enemy.isAlive()) return;
    army.addTroopExperience();
    const Army::Damage damage = army.getAttackArmyDamage(enemy);
    if (world.watched)
        world.happenings.push_back(
            {Happening::Strike, army.ArmyID, enemy.ArmyID, {}, {}, int(damage.casualties)});
    enemy.beAttackedByArmy(army, int(damage.killed), int(damage.wounded));
}

void Day::strike(City& place, bool objective) {
    if (objective) {
        besieges = true;
        holdUp(army, place.CityID);
        army.AttackCity = place.CityID;
        stop();
    }
    if (kind == Army::Field) army.setArmyReturnMode(0);
    army.addArmyExp();
    if (place.EventID != state::War) place.EventID = state::War, place.dealData();
    const CityId id = place.CityID;
    if (!trySkill({nullptr, &place})) {
        army.addTroopExperience(true);
        const Army::Damage damage = army.getAttackCityDamage(place);
        if (world.watched)
            world.happenings.push_back(
                {Happening::CityStrike, army.ArmyID, {}, id, {}, int(damage.casualties)});
        place.beAttacked(army, int(damage.killed), int(damage.wounded));
    }
    if (getCity(id) == &place && isHere()) awaitFire(place, army);
}

bool Day::isBarred() const {
    for (City* place : world.citiesNear(army.ArmyX, army.ArmyY, reach))
        if (isBarredBy(army, *place)) return true;
    return false;
}

/// As far as a day carries it. False when it stayed where it was.
bool Day::walk() {
    if (army.MovePath.empty()) return false;
    const Ground& ground = world.terrain.under(army.ArmyX, army.ArmyY);
    const bool sails = ground.isRoad && ground.isWater && army.getBoatSpeed() > 0; // without boats it wades
    int left = int(army.getArmySpeed(sails, ground.code == 'h'));
    std::vector<MapPoint> way;
    auto see = [&] {
        if (world.watched) way.push_back({army.ArmyX, army.ArmyY});
    };
    see();
    while (left > 0) {
        const auto cell = firstCell(army.MovePath);
        if (!cell) break;
        const MapPoint to = cornerOf(*cell);
        const int dx = to.x - army.ArmyX, dy = to.y - army.ArmyY, far = std::max(std::abs(dx), std::abs(dy));
        army.ArmyX += std::clamp(dx, -left, left), army.ArmyY += std::clamp(dy, -left, left);
        left -= far;
        if (left < 0) break;
        dropFirstCell(army.MovePath);
        if (left > 0 && !army.MovePath.empty() && far > 0 && isBarred()) break;
        see();
    }
    if (left < 0) see();
    army.dealData();
    if (army.isPlayer()) world.uncover(MapPoint{army.ArmyX, army.ArmyY});
    if (way.size() > 1) world.happenings.push_back({Happening::March, army.ArmyID, {}, {}, std::move(way)});
    return true;
}

/// At the end of its way it begins the work that it was sent for, if that can be paid. The order is used up
/// either way.
bool Day::build() {
    if (kind != Army::Field || !army.MovePath.empty() || army.Business.empty()) return false;
    const int command = memberOf(army.Business, "command");
    army.Business.clear();
    army.dealData();
    if (army.beginWork(command)) return true;
    if (auto* work = Army::workRow(command); work && army.isPlayer())
        tellPlayer(army,
                   "已经到达，但金钱不足" + std::to_string(work->Price) + "两，" + work->Type + "未能动工。");
    return false;
}

void Day::march() {
    look();
    const bool struck = act();
    if (isHere() && !besieges) {
        walk();
        if (!build() && !struck) look(), act();
    }
    evening();
}
} // namespace

void Army::moveRound() {
    if (!GlobalConstant::world || !isOut) return;
    if (StartDays > 0 && !isFieldWork()) { // the days of a work are counted by its order
        --StartDays;
        dealData();
        return dealAfterMoving();
    }
    if (Status != spirits::Chaos && kind() != Camp) Day(*this).march();
}
void Army::actionStayAttack() {
    if (GlobalConstant::world && isOut) Day(*this).stand();
}
