#include "core/GlobalConstant.h"
#include "core/Random.h"
#include "data/Lookup.h"
#include "model/army/Army.h"
#include "model/army/BattleSkill.h"
#include "model/army/Fatigue.h"
#include "model/army/MovePath.h"
#include "model/army/PlaceFire.h"
#include "model/city/City.h"
#include "model/city/Fall.h"
#include "model/orders/MarchOrder.h"
#include "model/world/World.h"
#include <algorithm>
#include <cmath>
#include <unordered_map>

/// What a plan of march foretells: the way and the siege are tried on paper, by the rules of the days to
/// come.

/// The army as it would stand on the map: in the field men eat more, and ground counts for speed.
static Army marching(const Army& army) {
    Army copy = army;
    if (const City* home = army.isOut ? nullptr : getCity(army.Position)) {
        const MapPoint gate = World::getCenterPoint(*home);
        copy.ArmyX = gate.x, copy.ArmyY = gate.y;
    }
    copy.isOut = 1, copy.isRetreat = 0;
    return copy;
}

MarchOrder::Way MarchOrder::way() const {
    World* world = GlobalConstant::world;
    const Army* marcher = getArmy(army);
    if (!world || !marcher || !isThere()) return {};
    const int skip = marcher->isOut ? 1 : 0; // from a place it first steps out of the gate
    std::string path;
    if (const City* place = getCity(city)) path = world->getPath(*marcher, *place, skip).path;
    else if (const Army* other = getArmy(enemy)) path = world->getPath(*marcher, *other, skip).path;
    else if (spot) path = world->getPath(*marcher, MapPoint{spot->x, spot->y}, skip).path;
    return along(*marcher, path, city);
}

/// An army fights whatever enemy place it comes near; who doesn't fight for a living, only what stands in his
/// way, and places of robbers.
static bool fights(const Army& army, const City& place) {
    const InfluenceId owner = place.InfluenceID;
    if (owner == army.InfluenceID) return false;
    const bool enemy = army.isEnemyWithInfluence(owner);
    if (army.isFighting()) return owner && enemy;
    if (army.kind() == Army::Settlers || army.isLeagueWithInfluence(owner)) return false;
    if (enemy && !getInfluence(owner)) return true;
    return (enemy || place.isMatchCityLook(PlaceKind::PortOrPass)) && army.isPassCity(place);
}

MarchOrder::Way MarchOrder::along(const Army& army, const std::string& path, CityId target) {
    World* world = GlobalConstant::world;
    Way way;
    way.path = path;
    if (!world) return way;
    // The same steps as on the days to come.
    Army scout = marching(army);
    scout.MovePath = path;
    const auto luck = randomState(); // a look must not change what will happen
    const int reach = scout.getAttackTotalRange();
    const City* goal = getCity(target);
    double all = 0, most = 0;
    int hitInPassing = -1; ///< the last ten days in which it was
    std::unordered_map<CityId, double> lost;
    auto shotBy = [&](const City& place) {
        const double men = place.getAttackArmyDamage(scout).total, sum = lost[place.CityID] += men;
        all += men;
        if (&place != goal && sum > most) most = sum, way.worst = place.CityID;
    };
    auto evening = [&] { // whoever passes by is hit once in ten days, first by a place that he fights
        if (hitInPassing == way.days / 10) return;
        const City* by = nullptr;
        for (const City* near : world->citiesNear(scout.ArmyX, scout.ArmyY, reach))
            if (!by && near != goal && fights(scout, *near)) by = near;
        if (!by) by = placeAgainst(scout, goal ? goal->InfluenceID : InfluenceId());
        if (by) shotBy(*by), hitInPassing = way.days / 10;
    };
    for (std::string left = way.path; !left.empty() && way.days < 720; ++way.days) {
        const bool water = scout.checkWater() && scout.getBoatSpeed() > 0;
        double pace = std::max(
            1.0, scout.getArmySpeed(water, world->terrain.under(scout.ArmyX, scout.ArmyY).code == 'h'));
        while (pace > 0 && !left.empty()) {
            const auto cell = firstCell(left);
            if (!cell) break;
            const MapPoint to = cornerOf(*cell);
            const int dx = to.x - scout.ArmyX, dy = to.y - scout.ArmyY, step = int(pace);
            scout.ArmyX += std::clamp(dx, -step, step), scout.ArmyY += std::clamp(dy, -step, step);
            pace -= std::max(std::abs(dx), std::abs(dy));
            if (pace >= 0) dropFirstCell(left);
        }
        if (!left.empty()) evening();
    }
    setRandomState(luck);
    way.lost = int(std::min<double>(all, army.getArmyCount()));
    way.food = way.days * scout.useFoodPerTurn();
    return way;
}

/// A siege from the first day on: how long until the place falls, 0 when the army can't take it. Both are
/// drafts.
static int besiege(Army& army, City& place, int defenders) {
    const int inArmies = defenders - place.ArmyCount; // they fall after the garrison
    const Fighter us{&army}, them{nullptr, &place};
    constexpr int patience = 100;
    for (int day = 1; day <= patience && army.Morale > 10; ++day) {
        const int stroke = us.isBold() ? battleSkillLosses(us, them) : 0;
        defenders -= stroke ? stroke : int(army.getAttackCityDamage(place).casualties);
        if (defenders <= 0) return day;
        place.ArmyCount = std::max(0, defenders - inArmies);
        breakWalls(place, army);
        const int answer = them.isBold() ? battleSkillLosses(them, us) : 0;
        army.setArmyCountKill(answer ? answer : place.getAttackArmyDamage(army).total, true);
        if (army.getArmyCount() <= 0) return 0;
        army.setArmyMorale(-fatigue(army));
    }
    return 0;
}

MarchOrder::Siege MarchOrder::siege(int lostBefore) const {
    const City* place = getCity(city);
    const Army* marcher = getArmy(army);
    Siege siege;
    if (!place || !marcher || place->InfluenceID == marcher->InfluenceID) return siege;
    siege.defenders = place->getArmyCount();
    Army besieger = marching(*marcher);
    const MapPoint gate = World::getCenterPoint(*place);
    besieger.ArmyX = gate.x, besieger.ArmyY = gate.y;
    besieger.AttackCity = city, besieger.AttackArmy.clear();
    besieger.setArmyCountKill(lostBefore, false);
    const auto luck = randomState(); // a look must not change what will happen
    setRandomSeed(1);                // and the same question has the same answer
    std::array<int, 5> days;
    for (int& outcome : days) {
        Army ours = besieger;
        City theirs = *place;
        outcome = besiege(ours, theirs, siege.defenders);
    }
    setRandomState(luck);
    std::ranges::sort(days, {}, [](int d) { return d ? d : 1000; });
    siege.days = days[days.size() / 2];
    return siege;
}
