#include "core/Distance.h"
#include "core/GlobalConstant.h"
#include "core/Numbers.h"
#include "core/Random.h"
#include "data/Lookup.h"
#include "data/StoryInfo.h"
#include "data/codes/Armies.h"
#include "data/codes/Places.h"
#include "data/rules/RulesArmy.h"
#include "model/army/Army.h"
#include "model/army/ArmyTasks.h"
#include "model/army/Ashore.h"
#include "model/army/BattleSkill.h"
#include "model/army/Conduct.h"
#include "model/army/Fatigue.h"
#include "model/army/Hostility.h"
#include "model/army/MovePath.h"
#include "model/army/PlaceFire.h"
#include "model/army/Stratagem.h"
#include "model/city/City.h"
#include "model/city/Expedition.h"
#include "model/city/Fall.h"
#include "model/city/Season.h"
#include "model/hero/Hero.h"
#include "model/influence/Influence.h"
#include "model/orders/ArmyOrder.h"
#include "model/orders/MarchOrder.h"
#include "model/orders/Rescue.h"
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

const Army* MarchOrder::marcher() const { return draft ? draft : getArmy(army); }
FormationId MarchOrder::formation() const {
    const Army* marcher = this->marcher();
    const City* place = getCity(city);
    if (!marcher) return {};
    const bool storms = !asItStands && !marcher->isOut && place && place->InfluenceID != marcher->InfluenceID;
    return storms ? ArmyOrder::stormingFormation() : marcher->FormationID;
}

MarchOrder::Way MarchOrder::way() const {
    World* world = GlobalConstant::world;
    const Army* marcher = this->marcher();
    if (!world || !marcher || !isThere()) return {};
    const int skip = marcher->isOut ? 1 : 0; // from a place it first steps out of the gate
    std::string path;
    if (const City* place = getCity(city)) path = world->getPath(*marcher, *place, skip).path;
    else if (const Army* other = getArmy(enemy)) path = world->getPath(*marcher, *other, skip).path;
    else if (spot) path = world->getPath(*marcher, MapPoint{spot->x, spot->y}, skip).path;
    Army ready = *marcher;
    ready.FormationID = formation(), ready.AttackArmy = enemy;
    return along(ready, path, city, spot ? std::optional(work) : std::nullopt);
}

/// There is no war with this power yet.
static bool isAtPeace(const Army& army, InfluenceId other, const Ahead& ahead = {}) {
    const Influence* power = army.getInfluence();
    return power && other != army.InfluenceID && !power->isEnemyWithInfluence(other) &&
           termsWith(army, other, ahead) != Terms::War;
}
bool MarchOrder::breaksPeace() const {
    const Army* marcher = this->marcher();
    return marcher && isAtPeace(*marcher, opponent());
}
Influences MarchOrder::newEnemies(const Way& way) const {
    Influences all;
    if (breaksPeace()) all.push_back(getInfluence(opponent()));
    for (CityId id : way.provoked)
        if (Influence* owner = getCity(id)->getInfluence(); !std::ranges::count(all, owner))
            all.push_back(owner);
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
    const Army::Damage damage = army.getAttackCityDamage(walls.place);
    const int fallen = skill ? skill : int(damage.casualties);
    walls.place.HurtSoldier += skill ? skill / 5 : int(damage.wounded);
    walls.defenders -= fallen;
    army.Kills = sum(army.Kills, fallen / 2); // who has beaten enemies strikes harder
    if (walls.defenders <= 0) return true;
    walls.place.ArmyCount = std::max(0, walls.defenders - walls.inArmies);
    breakWalls(walls.place, army);
    return false;
}

/// After ten days some of the wounded fight again.
static void recover(PaperWalls& walls) {
    const int before = walls.place.ArmyCount;
    walls.place.recoverHurtSoldier();
    walls.defenders += walls.place.ArmyCount - before;
}

/// What the answer of a place costs, a stroke of the art of war included.
static int volley(City& from, Army& at) {
    const Fighter them{nullptr, &from};
    const int skill = them.isBold() ? battleSkillLosses(them, {&at}) : 0;
    return skill ? skill : from.getAttackArmyDamage(at).total;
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
    Scout(const Army& army, const std::string& path, const City* goal, std::optional<int> work)
        : army(marching(army, path)), goal(goal), work(work) {
        way.path = path;
        const Army* prey = goal ? nullptr : getArmy(army.AttackArmy);
        if (this->army.kind() == Army::Field) // nobody else begins a war
            foe = storms ? goal->InfluenceID : prey ? prey->InfluenceID : InfluenceId();
        this->army.AttackCity = storms ? goal->CityID : CityId(), this->army.AttackArmy.clear();
        this->army.TargetCity = goal && !storms ? goal->CityID : CityId();
    }
    MarchOrder::Way go();

  private:
    bool look();
    void lookAround();
    void provoke(const City& place);
    bool takes(const City& place);
    void walk();
    bool march();
    void evening();
    MarchOrder::Way::Stay stay();
    MarchOrder::Way::Stay likelyStay() const;
    bool isThere();
    bool isStopped() { return barrier() || (goal && isBarredBy(army, *goal, ahead()) && isThere()); }
    const City* barrier() const;
    CityId beside() const;
    Ahead ahead() const { return {way.days, foe}; }

    World& world = *GlobalConstant::world;
    Army army;
    const City* goal;
    const std::optional<int> work; ///< at its end, on open ground
    const bool storms = goal && goal->InfluenceID != army.InfluenceID;
    InfluenceId foe; ///< against whom it is sent
    MarchOrder::Way way;
    const int reach = army.getAttackTotalRange();
    std::vector<const City*> struck;                ///< today, in passing, and still standing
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
        if (near != goal && isBarredBy(army, *near, ahead()) &&
            (army.kind() == Army::Field || termsWith(army, near->InfluenceID, ahead()) < Terms::War))
            return near;
    return nullptr;
}
/// The strongest of the others that it strikes from here, and that will answer.
CityId Scout::beside() const {
    std::vector<CityId> others = way.prizes;
    if (goal) others.push_back(goal->CityID);
    const City* near = struckFrom(army, ahead(), others);
    return near ? near->CityID : CityId();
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
        const Aim aim = aimAt(army, *near, false, ahead());
        if (aim != Aim::InPassing && aim != Aim::Task) continue;
        any = true;
        provoke(*near);
        if (aim == Aim::InPassing && army.kind() == Army::Field && takes(*near)) continue;
        if (near->getArmyCount() > 0) struck.push_back(near);
    }
    return any;
}
/// Whoever stays strikes from there whom he can reach.
void Scout::lookAround() {
    for (const City* near : world.citiesNear(army.ArmyX, army.ArmyY, reach)) {
        const Aim aim = near == goal ? Aim::None : aimAt(army, *near, storms && isThere(), ahead());
        if (aim == Aim::InPassing || aim == Aim::Task) provoke(*near);
    }
}
void Scout::provoke(const City& place) {
    if (isAtPeace(army, place.InfluenceID, ahead()) &&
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

/// Whoever strikes in passing is hit once in ten days; who has come, by every place that he strikes.
void Scout::evening() {
    for (const City* place : struck) {
        if (!army.MovePath.empty() && std::exchange(way.hit, way.days / 10) == way.days / 10) return;
        const double men = volley(*getCity(place->CityID), army);
        lost += men, losses[place->CityID] += men;
        if (!way.worst || losses[place->CityID] > losses[way.worst]) way.worst = place->CityID;
    }
}
/// Without a goal or a work it goes on striking until the ten days are over, and is hit every day. Then it
/// goes home.
MarchOrder::Way::Stay Scout::stay() {
    army.setArmyCountKill(way.lost, true);
    const int men = army.getArmyCount();
    for (int day = way.days; day % 10 && army.getArmyCount() > 0; ++day) {
        struck.clear(), look();
        for (const City* place : struck) {
            City& walls = stormed.try_emplace(place->CityID, PaperWalls{*place}).first->second.place;
            army.setArmyCountKill(volley(walls, army), true);
        }
        tire(army);
    }
    return {men - army.getArmyCount(), std::ranges::count(way.prizes, way.beside) > 0};
}
/// The middle one of five, since strokes of the art of war make a difference.
MarchOrder::Way::Stay Scout::likelyStay() const {
    const auto luck = randomState();
    setRandomSeed(1);
    std::array<MarchOrder::Way::Stay, 5> ends;
    for (auto& end : ends) end = Scout(*this).stay();
    setRandomState(luck);
    std::ranges::sort(ends, {}, &MarchOrder::Way::Stay::lost);
    return ends[ends.size() / 2];
}

/// A day on which it is in its senses. True when it has arrived, or is held up.
bool Scout::march() {
    const bool hasStruck = look();
    if (!isThere() && !barrier()) {
        walk();
        if (!hasStruck && !(work > 0 && army.MovePath.empty())) look();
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
    setRandomSeed(1);                // and the same question has the same answer
    const int spirits = army.Morale;
    if (army.Status == spirits::Chaos) // it marches on the day on which it recovers
        way.confused = way.ruse.until = std::max(0, recoversIn(army) - 1);
    for (bool arrived = false; !arrived && !army.MovePath.empty() && way.days < 720; ++way.days) {
        struck.clear();
        if (way.days % 10 == 0) beginTenDays(army, storms ? goal : nullptr, way);
        if (way.ruse.holds(way.days)) way.delayed += way.days >= way.confused;
        else if ((arrived = march())) continue; // what the siege costs is foretold with it
        if (work.has_value() || !army.MovePath.empty()) evening();
        if (army.kind() != Army::Field) continue;
        way.money += army.useMoneyPerTurnByMapCode(world.terrain.under(army.ArmyX, army.ArmyY).code);
        way.sails += army.checkWater();
        tire(army);
        if (way.camps || (army.Morale > 0 && !findsCamp(army, way.money))) continue;
        way.camps = way.days + 1, way.dissolves = army.Morale <= 0;
    }
    if (!way.path.empty()) way.end = {army.ArmyX, army.ArmyY}, way.beside = beside(), lookAround();
    setRandomState(luck);
    way.lost = int(std::min<double>(lost, army.getArmyCount()));
    way.tired = spirits - army.Morale;
    way.food = way.days * army.useFoodPerTurn();
    if (work == 0 && army.MovePath.empty() && !way.barrier && !way.camps) way.stay = likelyStay();
    return std::move(way);
}
} // namespace

MarchOrder::Way MarchOrder::along(const Army& army, const std::string& path, CityId target,
                                  std::optional<int> work) {
    return GlobalConstant::world ? Scout(army, path, getCity(target), work).go() : Way{path};
}

/// The army as it stands at the end of its way, before what it was sent against, or behind its new walls.
static Army arrived(const Army& army, const MarchOrder::Way& way, CityId target, int work = 0) {
    Army there = marching(army, "");
    if (way.end) there.ArmyX = way.end->x, there.ArmyY = way.end->y;
    there.AttackCity = target, there.AttackArmy.clear();
    if (auto* row = Army::workRow(work)) there.ArmyType = row->ID, there.AttackCity.clear();
    there.setArmyCountKill(way.lost, false);
    there.Morale = std::clamp(there.Morale - way.tired, 0, Army::MAX_MORALE_PROPERTY);
    return there;
}

namespace {
/// One of ours before the walls, on paper.
struct Besieger {
    Army army;
    MarchOrder::Way way;                    ///< that has led him there; its days run on
    const Army* today;                      ///< before he sets out, or on his way
    int begins = std::max(0, way.days - 1); ///< he strikes on the day on which he arrives
    bool fights = true;                     ///< until he is beaten or worn out, or loses heart
};
/// Soldiers who come to the place's help, and the day on which they reach it.
struct Relief {
    int men, day;
};
/// How it ends for the last of them, who asks.
struct PaperSiege {
    enum { Lost = 1000, Tired };
    int days = Lost;            ///< until the place falls, from his first day on; 0 or less: before he comes
    std::vector<ArmyId> beside; ///< who fights at his side
    bool isMet = false;         ///< he, or one of them, was beaten in the field
    bool refuses = false;       ///< the walls fire, and his nature tells him to let go
    bool dissolves = false;     ///< his men are worn out, and nothing is left of them
};
} // namespace

/// They set out when ten days of the campaign are over, half as many as attack the place.
static std::vector<Relief> reliefOf(const City& place, int attackers) {
    std::vector<Relief> all;
    if (place.isOfComputer())
        for (City* near : place.getNearCity2Influence(place.InfluenceID)) {
            const Heroes free = near->getArmyOtherHero();
            if (near->getArmyCount() <= attackers || free.empty()) continue;
            const int men = std::min({attackers / 2, free.front()->ArmyCount, near->ArmyCount});
            if (const int days = men > 0 ? marchingDays(*near, place, nullptr) : 0)
                all.push_back({men, 9 + days});
        }
    return all;
}

/// Men of its lord who are on their way there today: armies, home from another war or sent to hold it, and
/// those who travel as an order.
static std::vector<Relief> reliefFor(const City& place) {
    std::vector<Relief> all;
    for (const Action* order : running<Transfer>(place.CityID))
        if (const auto convoy = contentOf<Transfer>(*order);
            convoy.soldiers.value_or(0) > 0 && story().isOneHouse(convoy.power, place.InfluenceID))
            all.push_back({*convoy.soldiers, std::max(0, order->Days - 1)});
    for (const Army* army : story().getAllArmyList())
        if (army->isOut && army->isFighting() && army->TargetCity == place.CityID &&
            story().isOneHouse(army->InfluenceID, place.InfluenceID))
            if (const MarchOrder::Way way = MarchOrder::along(*army, army->MovePath, place.CityID); way.days)
                all.push_back({army->getArmyCount(), way.days - 1});
    return all;
}

/// Whom the next season calls up there: a computer's conscripts man the walls at once.
static Relief calledUpTo(const City& place) {
    Calendar date = story();
    do ++date.nGameRounds, date.setGameTime();
    while (!date.isFstRoundOfSeason());
    return {place.isOfComputer() ? calledUpFrom(place) : 0, 10 * (date.nGameRounds - story().nGameRounds)};
}

/// Do men of the place dare to meet him? Until he is there, a straight way leads him to it.
static bool isMet(const Besieger& one, const City& place, int day) {
    Army army = one.army;
    if (day < one.begins) {
        const Army today = marching(*one.today, one.way.path);
        const double left = 1 - double(day) / one.begins;
        army.ArmyX += cut((today.ArmyX - army.ArmyX) * left);
        army.ArmyY += cut((today.ArmyY - army.ArmyY) * left);
    }
    return neededToMeet(place, army).has_value();
}

/// The place fires at the largest before its walls, another one in reach at the army that asks, once in ten
/// days. Its officials confuse whoever has been in the field for longest. Only who asks goes on in any case:
/// his ruler reads what it would bring. If it `sallies`, it beats in the field whomever it dares to meet
/// there.
static PaperSiege besiege(std::vector<Besieger> all, PaperWalls walls, const std::vector<Relief>& help,
                          bool sallies = false) {
    auto fire = [](City& from, Army& at) { at.setArmyCountKill(volley(from, at), true); };
    PaperSiege siege;
    Besieger& we = all.back();
    City &place = walls.place, *other = we.way.beside == place.CityID ? nullptr : getCity(we.way.beside);
    constexpr int patience = 100;
    for (int day = 0; day < we.begins + patience; ++day) {
        if (day % 10 == 0) {
            recover(walls);
            for (Besieger& one : all)
                if (sallies && one.fights && isMet(one, place, day)) one.fights = false, siege.isMet = true;
            if (!we.fights) return siege;
        }
        for (const Relief& relief : help)
            if (relief.day == day) walls.defenders += relief.men, place.ArmyCount += relief.men;
        const City* plots = &place;
        Besieger* largest = nullptr;
        for (Besieger& one : all) {
            if (!one.fights || day < one.begins) continue;
            one.way.days = day;
            if (day > one.begins && day % 10 == 0 && !one.army.isFieldWork())
                beginTenDays(one.army, std::exchange(plots, nullptr), one.way);
            if (&one == &we && other && std::exchange(one.way.hit, day / 10) != day / 10)
                fire(*other, one.army);
            if (one.army.getArmyCount() <= 0 || one.way.ruse.holds(day)) continue;
            if (&one != &we && day >= we.begins && !std::ranges::count(siege.beside, one.army.ArmyID))
                siege.beside.push_back(one.army.ArmyID);
            if (strike(one.army, walls)) return siege.days = day - we.begins + 1, siege;
            if (!largest || one.army.getArmyCount() > largest->army.getArmyCount()) largest = &one;
        }
        if (largest) { // who doesn't strike isn't fired at
            fire(place, largest->army);
            place.EventID = state::War;
        }
        for (Besieger& one : all) {
            if (!one.fights || day < one.begins) continue;
            if (!one.army.isFieldWork()) tire(one.army);
            const bool tired = one.army.Morale <= 0 || findsCamp(one.army);
            const bool lacksHeart =
                &one == largest && !one.army.isFieldWork() && !one.army.whenBeBeated(walls.defenders);
            one.fights = !tired && one.army.getArmyCount() > 0 && (&one == &we || !lacksHeart);
            if (&one != &we) continue;
            siege.refuses |= lacksHeart;
            siege.dissolves = one.army.Morale <= 0;
            if (!one.fights) return siege.days = tired ? siege.Tired : siege.Lost, siege;
        }
    }
    return siege;
}

/// Others of the power who are on their way to the place or before it, those first who have been out longest,
/// and whoever is to come `with` it. Nobody knows which of two a ruse will delay, so it is left out between
/// them; but whom nobody outwits won't wait for the other.
static std::vector<Besieger> friendsBefore(const Army& army, CityId target, const MarchOrder::Way& ours,
                                           const Army* with) {
    std::vector<Besieger> all;
    if (const Influence* power = army.getInfluence())
        for (const Army* other : power->getArmyList()) {
            const bool isSent = other->isOut && other->AttackCity == target;
            if (other->ArmyID == army.ArmyID || !(isSent || other == with) ||
                !running<Dismissal>(other->ArmyID).empty())
                continue;
            const MarchOrder order{other->ArmyID, target};
            MarchOrder::Way way = isSent ? MarchOrder::along(*other, other->MovePath, target) : order.way();
            if (way.barrier || way.camps) continue;
            if (ours.delayed && way.delayed) way.days += ours.delayed - way.delayed, way.ruse = {};
            all.push_back({arrived(*other, way, target), way, other});
            all.back().army.FormationID = order.formation();
            all.back().fights = isWilling(*other, getCity(target)->getArmyCount());
        }
    return all;
}

static constexpr double inReach = 250; ///< of its way: there armies are likely to meet

/// Where it passes, and the walls that it besieges.
static std::vector<MapPoint> spotsOf(const MarchOrder::Way& way, const City& goal) {
    std::vector<MapPoint> spots{{goal.nX, goal.nY}};
    eachCell(way.path, [&](MapPoint cell) { return spots.push_back(cornerOf(cell)), false; });
    return spots;
}

/// The largest enemy army in the field that stands there today with more men than so many.
static ArmyId waitingBy(const Army& army, const MarchOrder::Way& way, const City& goal, int men) {
    const std::vector<MapPoint> spots = spotsOf(way, goal);
    ArmyId largest;
    for (const Army* enemy : story().getAllArmyList())
        if (enemy->isOut && enemy->isFighting() && enemy->getArmyCount() > men &&
            termsWith(army, enemy->InfluenceID, {way.days, goal.InfluenceID}) == Terms::War &&
            std::ranges::any_of(spots, [&](MapPoint spot) {
                return std::hypot(spot.x - enemy->ArmyX, spot.y - enemy->ArmyY) < inReach;
            }))
            largest = enemy->ArmyID, men = enemy->getArmyCount();
    return largest;
}

/// The enemy place that is about to send more men than so many across its way, or past the walls that it
/// besieges. Where they are bound for doesn't matter: they strike whom they meet.
static CityId lurkingBy(const Army& army, const MarchOrder::Way& way, const City& goal, int men, int days) {
    constexpr double near = 1500;
    const std::vector<MapPoint> spots = spotsOf(way, goal);
    for (const City& place : story().tCity) {
        if (!place.isOfComputer() || place.CityID == goal.CityID ||
            getLineDistance(place.nX - goal.nX, place.nY - goal.nY) > near ||
            termsWith(army, place.InfluenceID, {way.days, goal.InfluenceID}) < Terms::War)
            continue;
        const Relief season = calledUpTo(place);
        const auto foray = forayFrom(place, season.day <= days ? season.men : 0);
        if (!foray || foray->men <= men) continue;
        const double dx = foray->target->nX - place.nX, dy = foray->target->nY - place.nY;
        for (const MapPoint spot : spots) { // how far their straight way leads past it
            const double x = spot.x - place.nX, y = spot.y - place.nY;
            const double part = std::clamp((x * dx + y * dy) / (dx * dx + dy * dy), 0.0, 1.0);
            if (std::hypot(x - part * dx, y - part * dy) < inReach) return place.CityID;
        }
    }
    return {};
}

CityId MarchOrder::besieged(const Way& way) const {
    const Army* marcher = this->marcher();
    if (!marcher || !spot || !work || way.barrier || way.camps || way.path.empty()) return {};
    const City* place = struckFrom(arrived(*marcher, way, {}, work), {way.days});
    return place ? place->CityID : CityId();
}
MarchOrder::Siege MarchOrder::siege(const Way& way) const {
    const City* place = getCity(city);
    return way.barrier && place ? Siege{place->getArmyCount()} : siegeOf(city, way);
}
MarchOrder::Siege MarchOrder::siegeOf(CityId target, const Way& way, const Army* with) const {
    const City* place = getCity(target);
    const Army* marcher = this->marcher();
    Siege siege;
    if (!place || !marcher || place->InfluenceID == marcher->InfluenceID) return siege;
    siege.defenders = place->getArmyCount();
    if (way.camps) return siege.tires = true, siege.dissolves = way.dissolves, siege;
    Army besieger = arrived(*marcher, way, target, spot && !way.barrier ? work : 0);
    const bool builds = besieger.isFieldWork(); // nobody comes out against walls
    if (!way.end) {
        const MapPoint gate = World::getCenterPoint(*place);
        besieger.ArmyX = gate.x, besieger.ArmyY = gate.y;
    }
    besieger.FormationID = formation();
    instruct(besieger);
    siege.afloat = besieger.checkWater();
    std::vector<Besieger> all = friendsBefore(*marcher, target, way, with);
    for (const Besieger& one : all) (one.fights ? siege.apart : siege.faint).push_back(one.army.ArmyID);
    all.push_back({besieger, way, marcher});
    std::vector<Relief> help = builds ? std::vector<Relief>() : reliefOf(*place, besieger.getArmyCount());
    siege.relief = !help.empty();
    for (const Relief& one : reliefFor(*place)) siege.coming += one.men, help.push_back(one);
    const Relief season = calledUpTo(*place);
    help.push_back(season);
    const auto luck = randomState(); // a look must not change what will happen
    setRandomSeed(1);                // and the same question has the same answer
    std::array<PaperSiege, 5> ends;
    for (PaperSiege& end : ends) end = besiege(all, {*place}, help);
    const PaperSiege worst = siege.apart.empty() ? PaperSiege() : besiege(all, {*place}, help, true);
    siege.sallies = worst.isMet && worst.days >= PaperSiege::Lost;
    setRandomState(luck);
    std::ranges::sort(ends, {}, &PaperSiege::days);
    const PaperSiege& likely = ends[ends.size() / 2];
    const bool won = likely.days < PaperSiege::Lost;
    siege.days = won ? std::max(1, likely.days) : 0, siege.tires = likely.days == PaperSiege::Tired;
    siege.dissolves = siege.tires && likely.dissolves;
    siege.refuses =
        std::ranges::any_of(ends, &PaperSiege::refuses) || (!builds && !isWilling(besieger, siege.defenders));
    siege.early = won && likely.days <= 0;
    siege.close = won && ((likely.days >= 10 && !builds) || // help may come in ten days
                          ends.back().days >= PaperSiege::Lost);
    // A day or two lost on the way, and a siege that should have been over meets the new soldiers.
    const int spare = season.day - all.back().begins - (won ? likely.days : 10);
    if (spare < 2 && season.men * 10 > besieger.getArmyCount()) siege.called = season.men;
    if (won && spare >= 0 && siege.called) siege.close = true;
    if (won && siege.sallies) siege.close = true;
    siege.friends = likely.beside;
    int men = besieger.getArmyCount();
    for (ArmyId one : siege.friends) men += getArmy(one)->getArmyCount();
    if (won && !builds && !way.path.empty()) {
        siege.waiting = waitingBy(besieger, way, *place, men);
        siege.lurking = lurkingBy(besieger, way, *place, men, way.days + likely.days);
    }
    if (siege.waiting || siege.lurking) siege.close = true;
    std::erase_if(siege.apart, [&](ArmyId id) { return std::ranges::count(siege.friends, id); });
    return siege;
}

MarchOrder::Companion MarchOrder::companion(CityId target, const Way& way) const {
    const City* place = getCity(target);
    const Army* marcher = this->marcher();
    if (!place || !marcher || !marcher->getInfluence()) return {};
    Armies all = marcher->getInfluence()->getArmyList();
    std::erase_if(all, [&](const Army* one) {
        const City* home = one->isOut ? nullptr : getCity(one->Position);
        return one == marcher || !home || one->kind() != Army::Field || !refusalToMarch(*one).empty() ||
               isBaredForLess(*home, one->getArmyCount(), *place);
    });
    std::ranges::stable_sort(all, {}, [&](const Army* one) {
        return getLineDistance(one->ArmyX - place->nX, one->ArmyY - place->nY);
    });
    if (all.size() > 3) all.resize(3);
    for (const Army* one : all) {
        const MarchOrder order{one->ArmyID, target};
        const Way theirs = order.way();
        if (!theirs.days || theirs.days > 20 || theirs.barrier || theirs.camps) continue;
        const Siege siege = siegeOf(target, way, one); // he may turn round, if the other wins without him
        if (siege.days && !siege.close && !siege.friends.empty() &&
            order.siegeOf(target, theirs, marcher).isSure())
            return {one, siege.days};
    }
    return {};
}
