#include "core/Distance.h"
#include "core/GlobalConstant.h"
#include "core/Numbers.h"
#include "core/Random.h"
#include "data/Lookup.h"
#include "data/codes/Armies.h"
#include "model/army/Army.h"
#include "model/army/ArmyTasks.h"
#include "model/army/Ashore.h"
#include "model/army/BattleSkill.h"
#include "model/army/Fatigue.h"
#include "model/army/Hostility.h"
#include "model/army/MovePath.h"
#include "model/army/PlaceFire.h"
#include "model/army/Stratagem.h"
#include "model/city/City.h"
#include "model/city/Fall.h"
#include "model/influence/Influence.h"
#include "model/orders/ArmyOrder.h"
#include "model/orders/MarchOrder.h"
#include "model/world/World.h"
#include <algorithm>
#include <cmath>
#include <unordered_map>

/// What a plan of march foretells: the way and the siege are tried on paper, by the rules of the days to
/// come.

/// The army as it would set out: in the field men eat more, and ground counts for speed.
static Army marching(const Army& army, const std::string& path) {
    Army copy = army;
    copy.MovePath = path;
    if (!army.isOut && !path.empty()) { // it first steps out of the gate
        const MapPoint start = cornerOf(*firstCell(path));
        copy.ArmyX = start.x, copy.ArmyY = start.y;
    }
    if (army.isFieldWork()) copy.ArmyType = armyType::Field;
    copy.isOut = 1, copy.isRetreat = 0;
    return copy;
}

FormationId MarchOrder::formation() const {
    const Army* marcher = getArmy(army);
    const City* place = getCity(city);
    if (!marcher) return {};
    const bool storms = !asItStands && !marcher->isOut && place && place->InfluenceID != marcher->InfluenceID;
    return storms ? ArmyOrder::stormingFormation() : marcher->FormationID;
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
    Army ready = *marcher;
    ready.FormationID = formation();
    return along(ready, path, city);
}

/// There is no war with this power yet.
static bool isAtPeace(const Army& army, InfluenceId other) {
    const Terms terms = termsWith(army, other);
    return army.getInfluence() && terms != Terms::Own && terms != Terms::War;
}
bool MarchOrder::breaksPeace() const {
    const Army* marcher = getArmy(army);
    return marcher && isAtPeace(*marcher, opponent());
}
std::vector<InfluenceId> MarchOrder::newEnemies(const Way& way) const {
    std::vector<InfluenceId> all;
    if (breaksPeace()) all.push_back(opponent());
    for (CityId id : way.provoked)
        if (const City* place = getCity(id); std::ranges::find(all, place->InfluenceID) == all.end())
            all.push_back(place->InfluenceID);
    return all;
}

/// A place on paper, as the blows of some days leave it.
struct PaperWalls {
    City place;
    int defenders = place.getArmyCount();
    const int inArmies = defenders - place.ArmyCount; ///< they fall after the garrison
};
/// One day's blow. True when nobody is left to defend them.
static bool strike(Army& army, PaperWalls& walls) {
    const Fighter us{&army}, them{nullptr, &walls.place};
    const int skill = us.isBold() ? battleSkillLosses(us, them) : 0;
    const int fallen = skill ? skill : int(army.getAttackCityDamage(walls.place).casualties);
    walls.defenders -= fallen;
    army.Kills = sum(army.Kills, fallen / 2); // who has beaten enemies strikes harder
    if (walls.defenders <= 0) return true;
    walls.place.ArmyCount = std::max(0, walls.defenders - walls.inArmies);
    breakWalls(walls.place, army);
    return false;
}

/// What ten days begin with: the leader heartens his men, and the place that they are after sends somebody to
/// confuse them.
static void beginTenDays(Army& army, const City* target, MarchOrder::Way& way) {
    hearten(army);
    const Hero* plotter = target && !way.ruse.holds(way.days) ? target->plotterAgainst(army) : nullptr;
    if (!plotter) return;
    way.ruse.from = way.days + messengerDays(*target, army);
    way.ruse.until = way.ruse.from + confusionLasts(*plotter, army);
}

namespace {
/// Goes the way on paper, day by day, as the army will on the days to come.
class Scout {
  public:
    Scout(const Army& army, const std::string& path, const City* goal)
        : army(marching(army, path)), goal(goal) {
        way.path = path;
        if (goal && goal->InfluenceID != army.InfluenceID) foe = goal->InfluenceID, storms = true;
        this->army.AttackCity = storms ? goal->CityID : CityId(), this->army.AttackArmy.clear();
        this->army.TargetCity = goal && !storms ? goal->CityID : CityId();
    }
    MarchOrder::Way go();

  private:
    bool look();
    void provoke(const City& place);
    bool takes(const City& place);
    void walk();
    bool march();
    void evening();
    bool isThere();
    bool isStopped() { return barrier() || (goal && isBarredBy(army, *goal, way.days) && isThere()); }
    const City* barrier() const;
    CityId beside() const;

    World& world = *GlobalConstant::world;
    Army army;
    const City* goal;
    InfluenceId foe;
    bool storms = false;
    MarchOrder::Way way;
    const int reach = army.getAttackTotalRange();
    const City* struck = nullptr;                   ///< today, in passing, and still standing
    std::unordered_map<CityId, PaperWalls> stormed; ///< in passing
    std::unordered_map<CityId, double> losses;
    double lost = 0;
};

/// A place of ours is entered, any other besieged as soon as its walls are in reach.
bool Scout::isThere() {
    if (!goal || !army.isFighting()) return false;
    const MapPoint gate = World::getCenterPoint(*goal);
    const bool near = isAtGate(army, *goal) || isHit(gate.x, gate.y, army.ArmyX, army.ArmyY,
                                                     goal->getHitRange() + (storms ? reach : 0));
    return near && !(storms && goesAshore(army, *goal));
}
/// People without arms stop only before a gate at peace. What they have to fight for, they are warned of.
const City* Scout::barrier() const {
    for (const City* near : world.citiesNear(army.ArmyX, army.ArmyY, reach))
        if (near != goal && isBarredBy(army, *near, way.days) &&
            (army.kind() == Army::Field || termsWith(army, near->InfluenceID, way.days) < Terms::War))
            return near;
    return nullptr;
}
/// The strongest of the others that will fire at who stands here.
CityId Scout::beside() const {
    const City* worst = nullptr;
    for (const City* near : world.citiesNear(army.ArmyX, army.ArmyY, reach))
        if (near != goal && aimAt(army, *near, true, way.days) != Aim::None && reaches(*near, army) &&
            near->getArmyCount() > (worst ? worst->getArmyCount() : 0) &&
            !std::ranges::count(way.prizes, near->CityID))
            worst = near;
    return worst ? worst->CityID : CityId();
}

/// Today's blow at a place that it passes. True when nobody is left there.
bool Scout::takes(const City& place) {
    if (!strike(army, stormed.try_emplace(place.CityID, PaperWalls{place}).first->second)) return false;
    way.prizes.push_back(place.CityID);
    army.setArmyMorale(VICTORY_LIFTS);
    return true;
}

/// True when it struck anybody.
bool Scout::look() {
    bool any = false;
    for (const City* near : world.citiesNear(army.ArmyX, army.ArmyY, reach)) {
        if (near == goal || std::ranges::count(way.prizes, near->CityID)) continue;
        const Aim aim = aimAt(army, *near, false, way.days);
        if (aim != Aim::InPassing && aim != Aim::Task) continue;
        any = true;
        provoke(*near);
        if (aim == Aim::InPassing && army.kind() == Army::Field && takes(*near)) continue;
        if (!struck && near->getArmyCount() > 0 && reaches(*near, army)) struck = near;
    }
    return any;
}
void Scout::provoke(const City& place) {
    if (place.InfluenceID != foe && isAtPeace(army, place.InfluenceID) &&
        std::ranges::find(way.provoked, place.CityID) == way.provoked.end())
        way.provoked.push_back(place.CityID);
}

void Scout::walk() {
    const bool water = army.checkWater() && army.getBoatSpeed() > 0;
    const bool sea = world.terrain.under(army.ArmyX, army.ArmyY).code == 'h';
    for (int left = std::max(1, int(army.getArmySpeed(water, sea))); left > 0;) {
        const auto cell = firstCell(army.MovePath);
        if (!cell) return army.MovePath.clear();
        const MapPoint to = cornerOf(*cell);
        const int dx = to.x - army.ArmyX, dy = to.y - army.ArmyY;
        army.ArmyX += std::clamp(dx, -left, left), army.ArmyY += std::clamp(dy, -left, left);
        left -= std::max(std::abs(dx), std::abs(dy));
        if (left < 0) return;
        dropFirstCell(army.MovePath);
        if (left > 0 && isStopped()) return;
    }
}

/// Whoever passes by is hit once in ten days, first by a place that he has struck.
void Scout::evening() {
    if (way.hit == way.days / 10) return;
    const City* by = struck ? struck : placeAgainst(army, foe);
    if (!by || std::ranges::count(way.prizes, by->CityID)) return;
    way.hit = way.days / 10;
    const double men = volleyAt(army, *by, struck ? StrikesInPassing : KeepsClear).total;
    lost += men, losses[by->CityID] += men;
    if (by == goal || by->getArmyCount() <= 0) return; // nobody is there to fight
    if (!way.worst || losses[by->CityID] > losses[way.worst]) way.worst = by->CityID;
}

/// A day on which it is in its senses. True when it has arrived, or is held up.
bool Scout::march() {
    const bool hasStruck = look();
    if (!isThere() && !barrier()) {
        walk();
        if (!hasStruck) look();
    }
    if (isThere()) return true;
    const City* place = barrier();
    if (!place) return false;
    way.barrier = place->CityID, way.closed = army.kind() != Army::Field;
    if (!way.closed) provoke(*place);
    return true;
}

MarchOrder::Way Scout::go() {
    const auto luck = randomState(); // a look must not change what will happen
    const int spirits = army.Morale;
    if (army.Status == spirits::Chaos) // it marches on the day on which it recovers
        way.confused = way.ruse.until = std::max(0, recoversIn(army) - 1);
    for (bool arrived = false; !arrived && !army.MovePath.empty() && way.days < 720; ++way.days) {
        struck = nullptr;
        if (way.days % 10 == 0) beginTenDays(army, storms ? goal : nullptr, way);
        if (way.ruse.holds(way.days)) way.delayed += way.days >= way.confused;
        else if ((arrived = march())) continue; // what the siege costs is foretold with it
        if (!army.MovePath.empty()) evening();
        if (army.kind() != Army::Field) continue;
        way.money += army.useMoneyPerTurnByMapCode(world.terrain.under(army.ArmyX, army.ArmyY).code);
        tire(army);
        if (!way.camps && army.Morale <= 10 && !army.checkWater()) way.camps = way.days + 1;
    }
    if (!way.path.empty()) way.end = {army.ArmyX, army.ArmyY}, way.beside = beside();
    setRandomState(luck);
    way.lost = int(std::min<double>(lost, army.getArmyCount()));
    way.tired = spirits - army.Morale;
    way.food = way.days * army.useFoodPerTurn();
    return std::move(way);
}
} // namespace

MarchOrder::Way MarchOrder::along(const Army& army, const std::string& path, CityId target) {
    return GlobalConstant::world ? Scout(army, path, getCity(target)).go() : Way{path};
}

/// A siege from the first day on: how long until the place falls, 0 when the army can't take it, below 0 when
/// its men are worn out before. All are drafts. The place fires at the largest before its walls, another one
/// in reach at the army, once in ten days.
static int besiege(Army& army, std::vector<Army> friends, PaperWalls walls, MarchOrder::Way way) {
    City& place = walls.place;
    City* other = getCity(way.beside);
    std::vector<Army*> all{&army};
    for (Army& one : friends) all.push_back(&one);
    auto fire = [](City& walls, Army& at, Visit visit) {
        const Fighter them{nullptr, &walls};
        const int skill = visit == Besieges && them.isBold() ? battleSkillLosses(them, {&at}) : 0;
        at.setArmyCountKill(skill ? skill : volleyAt(at, walls, visit).total, true);
    };
    constexpr int patience = 100;
    for (int day = 1; day <= patience; ++day, ++way.days) {
        if (day > 1 && way.days % 10 == 0) beginTenDays(army, &place, way);
        if (other && std::exchange(way.hit, way.days / 10) != way.days / 10)
            fire(*other, army, StrikesInPassing);
        if (army.getArmyCount() <= 0) return 0;
        Army* largest = nullptr;
        for (Army* one : all) {
            if (one->getArmyCount() <= 0 || (one == &army && way.ruse.holds(way.days))) continue;
            if (strike(*one, walls)) return day;
            if (!largest || one->getArmyCount() > largest->getArmyCount()) largest = one;
        }
        if (largest) fire(place, *largest, Besieges); // who doesn't strike isn't fired at
        tire(army);
        if (army.Morale <= 10 && !army.checkWater()) return -1;
    }
    return 0;
}

/// Others of the power who will begin to besiege the place within a few days of this army. Who is there long
/// before has fought alone, and nobody can say what is left of him. Ruses are left out: of several armies
/// each plotter confuses one, nobody knows which.
static std::vector<Army> friendsBefore(const Army& army, CityId target, const MarchOrder::Way& way) {
    auto undisturbed = [](const MarchOrder::Way& way) { return way.days - way.delayed; };
    std::vector<Army> all;
    if (const Influence* power = army.getInfluence())
        for (const Army* other : power->getArmyList())
            if (other->ArmyID != army.ArmyID && other->isOut && other->AttackCity == target &&
                std::abs(undisturbed(MarchOrder::along(*other, other->MovePath, target)) -
                         undisturbed(way)) <= 3)
                all.push_back(marching(*other, ""));
    return all;
}

MarchOrder::Siege MarchOrder::siege(const Way& way) const {
    const City* place = getCity(city);
    return way.barrier && place ? Siege{place->getArmyCount()} : siegeOf(city, way);
}
MarchOrder::Siege MarchOrder::siegeOf(CityId target, const Way& way) const {
    const City* place = getCity(target);
    const Army* marcher = getArmy(army);
    Siege siege;
    if (!place || !marcher || place->InfluenceID == marcher->InfluenceID) return siege;
    siege.defenders = place->getArmyCount();
    if (way.camps) return siege.tires = true, siege;
    Army besieger = marching(*marcher, "");
    const MapPoint gate = World::getCenterPoint(*place);
    const Spot stand = way.end.value_or(Spot{gate.x, gate.y});
    besieger.ArmyX = stand.x, besieger.ArmyY = stand.y;
    besieger.AttackCity = target, besieger.AttackArmy.clear();
    besieger.FormationID = formation();
    besieger.setArmyCountKill(way.lost, false);
    besieger.Morale = std::clamp(besieger.Morale - way.tired, 0, Army::MAX_MORALE_PROPERTY);
    siege.afloat = besieger.checkWater();
    const std::vector<Army> friends = friendsBefore(*marcher, target, way);
    for (const Army& one : friends) siege.friends.push_back(one.ArmyID);
    const auto luck = randomState(); // a look must not change what will happen
    setRandomSeed(1);                // and the same question has the same answer
    std::array<int, 5> days;
    for (int& outcome : days) {
        Army ours = besieger;
        outcome = besiege(ours, friends, {*place}, way);
    }
    setRandomState(luck);
    std::ranges::sort(days, {}, [](int d) { return d > 0 ? d : 1000 - d; });
    const int likely = days[days.size() / 2];
    siege.days = std::max(0, likely), siege.tires = likely < 0;
    siege.close = likely >= 10 || (likely > 0 && days.back() <= 0); // in ten days the defenders may get help
    for (const City* near : place->getNearCity2Influence(place->InfluenceID))
        siege.relief |= place->InfluenceID && near->getArmyCount() > besieger.getArmyCount();
    return siege;
}
