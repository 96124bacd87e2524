#include "model/orders/MarchOrder.h"
#include "core/Distance.h"
#include "core/GlobalConstant.h"
#include "core/Json.h"
#include "data/Lookup.h"
#include "data/StoryInfo.h"
#include "model/army/Army.h"
#include "model/army/ArmyTasks.h"
#include "model/army/Bound.h"
#include "model/army/Conduct.h"
#include "model/army/Haven.h"
#include "model/army/Hostility.h"
#include "model/city/City.h"
#include "model/city/Expedition.h"
#include "model/diplomacy/Missions.h"
#include "model/influence/Influence.h"
#include "model/orders/ArmyOrder.h"
#include "model/orders/Rescue.h"
#include "model/orders/SoldierOrder.h"
#include "model/world/World.h"
#include <algorithm>
#include <functional>
#include <numeric>

const std::array<MarchOrder::Switch, 5> MarchOrder::switches = {{
    {&Army::EnemyClosed, "遇敌迎战", "途中遇见敌军时是否交战", 2, 1},
    {&Army::BeBeated, "受攻还击", "遭到攻击后是否继续作战", 2, 1},
    {&Army::FollowEnemy, "追击逃敌", "敌军退走时是否追赶", 1, 2},
    {&Army::TaskCompleted, "乘胜再战", "任务完成后是否再寻敌军", 2, 1},
    {&Army::FriendAttacked, "救援友军", "友军被攻时是否前往相助", 1, 2},
}};

std::vector<City*> MarchOrder::targets(const Army& army) {
    World* world = GlobalConstant::world;
    Influence* power = army.getInfluence();
    std::vector<City*> all;
    if (!world || !power) return all;
    const City* home = army.isOut ? nullptr : getCity(army.Position);
    for (auto& near : home ? world->getNearestCityFromCity(*home) : world->getNearestCityFromPosition(army)) {
        const City& place = *near.city;
        if (place.InfluenceID == army.InfluenceID || power->isLeagueWithInfluence(place.InfluenceID) ||
            !(place.isMatchCityLook(PlaceKind::SettledPlace) || place.isMatchCityLook(PlaceKind::Mine)))
            continue;
        all.push_back(near.city);
        if (all.size() >= 12) break;
    }
    std::stable_sort(all.begin(), all.end(),
                     [](City* a, City* b) { return a->getArmyCount() < b->getArmyCount(); });
    return all;
}

/// How many more its officers could lead.
static int lackingIn(const Army& army) {
    return ArmyOrder::of(army).draft().getMaxArmyCount() - army.getArmyCount();
}
/// Men whom other worn armies of ours that rest there, or are on their way, still want from the place.
static int claimedIn(const City& place, const Army& army) {
    int men = 0;
    for (const Army* other : story().getAllArmyList())
        if (other != &army && other->InfluenceID == army.InfluenceID && other->kind() == Army::Field &&
            (other->isOut ? other->TargetCity : other->Position) == place.CityID)
            if (const int lacking = lackingIn(*other); lacking > other->getArmyCount()) men += lacking;
    return men;
}
/// The walls are held without it, and nobody has to be sent for in its place.
static bool isToSpare(const Army& army) {
    const City* here = getCity(army.Position);
    return here && refusalToMarch(army).empty() &&
           std::max(menToHold(*here), SoldierOrder::wantedIn(*here)) <=
               here->getArmyCount() - army.getArmyCount();
}
/// The nearest place of ours that it reaches in so many days, and with nearly all its men.
static const City* nearestFor(const Army& army, int days, const std::function<bool(const City&)>& fits) {
    for (const City* place : nearestOf(army.InfluenceID, *getCity(army.Position))) {
        if (!fits(*place)) continue;
        const MarchOrder::Way way = MarchOrder{army.ArmyID, place->CityID}.way();
        if (!way.days || way.days > days) break; // the others lie farther away
        if (!way.barrier && !way.dissolves && way.lost <= army.getArmyCount() / 8) return place;
    }
    return nullptr;
}
const City* MarchOrder::quartersFor(const Army& army) {
    if (!isToSpare(army)) return nullptr;
    const City& here = *getCity(army.Position);
    const int lacking = lackingIn(army);
    // Whom as many men here don't fill up, those of another place won't: he would march to and fro for ever.
    const bool isWorn = lacking > army.getArmyCount() && SoldierOrder::spareIn(here) < lacking;
    if (!isWorn && here.isMatchCityLook(PlaceKind::SettledPlace)) return nullptr;
    return nearestFor(army, 30, [&](const City& place) {
        return isWorn ? SoldierOrder::spareIn(place) >= lacking + claimedIn(place, army)
                      : place.isMatchCityLook(PlaceKind::AnyCity);
    });
}
const City* MarchOrder::borderFor(const Army& army) {
    if (!isToSpare(army) || menToHold(*getCity(army.Position)) > 0 ||
        army.getArmyCount() < ArmyOrder::of(army).draft().getMaxArmyCount() / 3)
        return nullptr;
    const Armies out = story().getInfluenceArmyOutList(army.InfluenceID);
    auto isFree = [&](const City& place) {
        return !std::ranges::count(out, place.CityID, &Army::TargetCity);
    };
    constexpr int days = 60;
    const City* weak = nearestFor(army, days, [&](const City& place) {
        return lurkingBeside(place, place.getArmyCount()) && isFree(place);
    });
    return weak ? weak : nearestFor(army, days, [&](const City& place) {
        return menToHold(place) > 0 && place.getCityFightArmyList().empty() && isFree(place);
    });
}

static int menOf(const Influences& powers) {
    return std::accumulate(powers.begin(), powers.end(), 0,
                           [](int men, const Influence* one) { return men + one->getArmyCount(); });
}

/// What others of ours besiege near it and won't surely take without it; the nearest first.
static CityId awaited(MarchOrder trial, const Army& army, const Armies& besiegers, const Cities& near) {
    CityId best;
    int least = 20;
    for (const Army* one : besiegers) {
        if (!std::ranges::count(near, getCity(one->AttackCity))) continue;
        const MarchOrder friendly{one->ArmyID, one->AttackCity};
        trial.city = one->AttackCity;
        const MarchOrder::Way way = trial.way();
        if (!way.days || way.days > least || way.barrier || !way.provoked.empty() ||
            way.lost > army.getArmyCount() / 8)
            continue;
        const MarchOrder::Siege siege = trial.siege(way);
        if (siege.isSure() && std::ranges::count(siege.friends, one->ArmyID) &&
            !friendly.siege(friendly.way()).isSure())
            best = trial.city, least = way.days;
    }
    return best;
}

/// What falls soonest, the way included. A new war counts as a month, each hundredth of the men lost in
/// passing as a day, a mine as five more than a town. Nobody advises what may fail, isn't worth two months,
/// lies further than twenty days away (forty where nobody rules: little changes there), leads past strong
/// walls or those that others of ours besiege, or begins a war with somebody twice as strong; nor what
/// neighbours would take back, army and all, or what costs a greater place that they would take meanwhile.
/// Wars are ended first: while an enemy is near, a further one is begun only if all enemies together have
/// fewer men than we. First of all comes who needs help with a siege.
static CityId easiest(MarchOrder trial, const Army& army) {
    const Influence* power = army.getInfluence();
    Armies besiegers = power ? power->getArmyList() : Armies();
    std::erase_if(besiegers, [](const Army* one) {
        return !one->isOut || !one->AttackCity || one->kind() != Army::Field;
    });
    auto isBesieged = [&](CityId place) {
        return place && std::ranges::count(besiegers, place, &Army::AttackCity);
    };
    std::vector<City*> targets = MarchOrder::targets(army);
    for (const Army* one : besiegers) { // what others of ours take in passing needs nobody else
        const auto taken = MarchOrder{one->ArmyID, one->AttackCity}.way().prizes;
        std::erase_if(targets, [&](const City* goal) { return std::ranges::count(taken, goal->CityID) > 0; });
    }
    const Influences enemies = story().getInfluenceList_Enemy(army.InfluenceID);
    const bool hasPrey = !enemies.empty() && std::ranges::any_of(targets, [&](const City* place) {
        return termsWith(army, place->InfluenceID) == Terms::War;
    });
    const int men = army.getArmyCount();
    if (const City* home = army.isOut ? nullptr : getCity(army.Position))
        std::erase_if(targets, [&](const City* goal) { return isBaredForLess(*home, men, *goal); });
    if (const CityId siege = awaited(trial, army, besiegers, targets)) return siege;
    const int enemyMen = hasPrey ? menOf(enemies) : 0, ourMen = power ? power->getArmyCount() : 0;
    CityId best;
    int least = 60;
    for (City* place : targets) {
        trial.city = place->CityID;
        if (isBesieged(trial.city) || lurkingBeside(*place, army)) continue;
        const MarchOrder::Way way = trial.way();
        if (!way.days || way.days > (place->InfluenceID ? 20 : 40) || isBesieged(way.worst)) continue;
        const auto newEnemies = trial.newEnemies(way);
        const int before = way.days + 30 * int(newEnemies.size()) + 100 * way.lost / men +
                           (place->isMatchCityLook(PlaceKind::Mine) ? 5 : 0);
        if (before >= least || way.lost > men / 8) continue;
        const bool rash =
            std::ranges::any_of(newEnemies,
                                [&](const Influence* one) { return one->getArmyCount() >= 2 * ourMen; }) ||
            (hasPrey && !newEnemies.empty() && enemyMen + menOf(newEnemies) >= ourMen);
        if (rash) continue;
        const MarchOrder::Siege siege = trial.siege(way);
        if (!siege.isSure() || !trial.siege().days) continue;
        const int days = before + siege.days;
        if (days < least) best = place->CityID, least = days;
    }
    return best;
}

/// The nearest of those who attack the place in which it rests, once he is close: further off, other places
/// would strike it.
static ArmyId attackerOf(const City& home, const Threat& threat) {
    ArmyId best;
    double least = 1000;
    for (const Army* enemy : threat.armies)
        if (const double far = getLineDistance(enemy->ArmyX - home.nX, enemy->ArmyY - home.nY); far < least)
            best = enemy->ArmyID, least = far;
    return best;
}

MarchOrder MarchOrder::proposal(const Army& army) {
    MarchOrder order{army.ArmyID};
    if (!army.ArmyID) order.draft = &army;
    for (std::size_t i = 0; i < switches.size(); ++i) {
        const int now = army.*switches[i].field;
        order.reactions[i] = army.isRetreat              ? Leader // it only avoids fights to get home
                             : now == switches[i].always ? Always
                             : now == switches[i].never  ? Never
                                                         : Leader;
    }
    if (const City* refuge = refugeOf(army)) order.retreat = refuge->CityID;
    if (army.isOut && (army.AttackCity || army.AttackArmy || army.TargetCity)) {
        order.city = army.AttackCity ? army.AttackCity : army.AttackArmy ? CityId() : army.TargetCity;
        order.enemy = army.AttackCity ? ArmyId() : army.AttackArmy;
    } else {
        const City* home = army.isOut ? nullptr : getCity(army.Position);
        const Threat threat = home ? Threat::to(*home) : Threat();
        if (home) order.enemy = attackerOf(*home, threat);
        if (!order.enemy && !threat.isGrave) order.city = easiest(order, army);
    }
    return order;
}

bool MarchOrder::isDue() const { return city && refusal().empty() && newEnemies(way()).empty(); }

InfluenceId MarchOrder::opponent() const {
    const City* place = getCity(city);
    const Army *other = getArmy(enemy), *marcher = this->marcher();
    const InfluenceId owner = place ? place->InfluenceID : other ? other->InfluenceID : InfluenceId();
    return marcher && owner != marcher->InfluenceID ? owner : InfluenceId();
}

std::vector<ArmyId> MarchOrder::rivals() const {
    std::vector<ArmyId> all;
    const Army* marcher = getArmy(army);
    if (!marcher || !opponent()) return all;
    for (const Army* other : story().getAllArmyList())
        if (other->isOut && city && other->AttackCity == city && other->kind() == Army::Field &&
            getInfluence(other->InfluenceID))
            if (const Terms terms = termsWith(*marcher, other->InfluenceID);
                terms == Terms::Peace || terms == Terms::Cool)
                all.push_back(other->ArmyID);
    return all;
}

std::string MarchOrder::workRefusal() const {
    const Army* marcher = getArmy(army);
    if (!marcher || !spot) return "";
    Army there = *marcher;
    there.ArmyX = spot->x, there.ArmyY = spot->y;
    return there.checkWater() ? "水上不能修筑工事。" : "";
}
std::string MarchOrder::refusal() const {
    const Army* marcher = getArmy(army);
    if (!marcher || !marcher->isPlayer()) return "此军不听我方号令。";
    if (std::string why = refusalToMarch(*marcher); !why.empty()) return why;
    if (!running<Embassy>(marcher->LeaderID).empty()) return "主帅出使未归。";
    if (!isThere()) return "请选择目的地。";
    const City* place = getCity(city);
    const Army* other = getArmy(enemy);
    if ((city && !place) || (enemy && (!other || !other->isOut))) return "目标已经不在了。";
    if (place && !marcher->isOut && marcher->Position == city) return "部队正驻在此地。";
    const Influence* power = marcher->getInfluence();
    if (power && power->isLeagueWithInfluence(opponent()))
        return place ? "陛下，不能攻击友方“ " + place->Name + " ”！"
                     : "陛下，不能攻击友军“ " + other->Name + " ”！";
    if (other && other->InfluenceID == marcher->InfluenceID) return "那是我方部队。";
    const City* refuge = getCity(retreat); // who has lost his last place fights on without one
    if ((!refuge || refuge->InfluenceID != marcher->InfluenceID) && refugeOf(*marcher))
        return "请选择退守的据点。";
    if (std::string why = work ? workRefusal() : ""; !why.empty()) return why;
    return way().path.empty() ? "陛下，此路不可行！" : "";
}

void MarchOrder::instruct(Army& marcher) const {
    for (std::size_t i = 0; i < switches.size(); ++i)
        marcher.*switches[i].field = reactions[i] == Always  ? switches[i].always
                                     : reactions[i] == Never ? switches[i].never
                                                             : 0;
}

Outcome MarchOrder::carryOut() const {
    if (std::string why = refusal(); !why.empty()) return refused(why);
    Army& marcher = *getArmy(army);
    const std::string path = way().path;
    if (const FormationId now = formation(); now != marcher.FormationID)
        setUsualFormation(marcher, marcher.FormationID), marcher.FormationID = now;
    setBoundFor(marcher, {});
    if (breaksPeace()) marcher.getInfluence()->setInfluenceEnemy(opponent());
    if (isLetGo(marcher, opponent())) endAll<SafeConduct>(army); // who attacks the seller has lost it
    if (marcher.isFieldWork()) marcher.resetNormalArmy();
    marcher.StartDays = 0, marcher.isRetreat = 0;
    marcher.Business.clear();
    marcher.setMarchByPost(false);
    marcher.TargetCity.clear(), marcher.AttackCity.clear(), marcher.AttackArmy.clear();
    if (!marcher.isOut) marchOut(marcher, *getCity(marcher.Position), path, {});
    else marcher.saveMovePath(path);
    instruct(marcher);
    marcher.RetreatCity = retreat;
    const City* place = getCity(city);
    if (spot && work) marcher.Business = JsonText().name("command").value(work).end('}').text;
    marcher.setArmyReturnMode(comesHome && place && place->InfluenceID == marcher.InfluenceID);
    if (place && place->InfluenceID == marcher.InfluenceID) marcher.TargetCity = city;
    else if (place) marcher.AttackCity = city;
    marcher.AttackArmy = enemy;
    setFoe(marcher, opponent());
    if (marcher.AttackCity) marcher.addFightCityAction();
    else if (enemy) marcher.addFightArmyAction();
    else marcher.addMoveAction();
    marcher.dealData();
    return done();
}
