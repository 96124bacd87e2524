#include "core/GlobalConstant.h"
#include "core/Json.h"
#include "core/Random.h"
#include "data/Lookup.h"
#include "data/StoryInfo.h"
#include "data/codes/Armies.h"
#include "data/codes/Places.h"
#include "data/rules/RulesArmy.h"
#include "model/army/Ashore.h"
#include "model/army/BattleSkill.h"
#include "model/army/Bound.h"
#include "model/army/Conduct.h"
#include "model/army/Hostility.h"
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
    bool isBarred();
    /// It was sent against this place, and first goes ashore.
    bool isAhead(const City& place) {
        return kind == Army::Field && place.CityID == army.AttackCity && goesAshore(army, place);
    }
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
    std::vector<Target> targets;
    const City* closed = nullptr; ///< a gate at peace that turns it back
    int reach = 0;
    std::size_t next = 0;  ///< of the targets
    bool besieges = false; ///< it struck its own objective, and stays
    bool hasTried = false; ///< a battle skill is used once a day
};

/// Whoever has no task yet makes this enemy his own. Who is on his way to build has one.
bool Day::adopt(Army& enemy, int men) {
    const bool hasTask =
        army.AttackArmy || army.AttackCity || (kind == Army::Field && !army.Business.empty());
    if (hasTask || !army.whenTaskCompleted(men)) return false;
    army.AttackArmy = enemy.ArmyID;
    army.dealData();
    return true;
}

void Day::lookAtArmies() {
    if (kind != Army::Field && kind != Army::Bandits && !army.isFieldWork()) return;
    bool engaged = false;
    for (Army* other : world.armiesNear(army.ArmyX, army.ArmyY, reach, &army.InfluenceID)) {
        const Aim aim = aimAt(army, *other);
        if (aim == Aim::None || (aim == Aim::Relieves && engaged)) continue;
        const bool adopts = kind != Army::Bandits && (aim == Aim::InPassing || aim == Aim::Helps);
        targets.push_back(
            {other, nullptr, aim == Aim::Task || (adopts && adopt(*other, other->getArmyCount())), true});
        engaged |= aim != Aim::Task;
    }
}

void Day::lookAtPlaces() {
    const Cities near = world.citiesNear(army.ArmyX, army.ArmyY, reach);
    const bool hasCome = kind == Army::Field && std::ranges::count(near, getCity(army.AttackCity));
    const bool enters = kind <= Army::Transport || kind == Army::Settlers;
    for (City* place : near) {
        if (place->InfluenceID == army.InfluenceID) {
            const MapPoint centre = World::getCenterPoint(*place);
            const bool arrived =
                isAtGate(army, *place) ||
                std::hypot(centre.x - army.ArmyX, centre.y - army.ArmyY) <= place->getHitRange();
            if (enters && place->CityID == army.TargetCity && arrived)
                targets.push_back({nullptr, place, true, false});
            continue;
        }
        if (isAhead(*place)) continue;
        const Aim aim = aimAt(army, *place, hasCome);
        if (aim == Aim::TurnsBack) closed = place;
        else if (aim != Aim::None) targets.push_back({nullptr, place, aim == Aim::Task, true});
    }
}

void Day::look() {
    targets.clear(), closed = nullptr;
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
    if (closed && isHere()) {
        tellPlayer(army, "途经" + closed->Name + "，守军不予放行，只得折返。");
        stop(), army.setRetreat();
    }
    return !targets.empty() || closed;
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
            {Happening::Strike, army.ArmyID, enemy.ArmyID, {}, {}, enemy.wouldFall(int(damage.casualties))});
    enemy.beAttackedByArmy(army, int(damage.killed), int(damage.wounded));
}

void Day::strike(City& place, bool objective) {
    if (objective) {
        besieges = true;
        holdUp(army, place.CityID);
        army.AttackCity = place.CityID;
        if (army.isPlayer()) setFoe(army, place.InfluenceID);
        stop();
        // Whatever the first day brings, the siege has begun.
        if (Influence* power = army.getInfluence()) power->setInfluenceEnemy(place.InfluenceID);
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

bool Day::isBarred() {
    for (City* place : world.citiesNear(army.ArmyX, army.ArmyY, reach))
        if (isBarredBy(army, *place) && !isAhead(*place)) return true;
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
    if (GlobalConstant::world && isOut && Status != spirits::Chaos) Day(*this).stand();
}
