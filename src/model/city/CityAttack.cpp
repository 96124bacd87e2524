#include "core/Distance.h"
#include "core/GlobalConstant.h"
#include "core/Numbers.h"
#include "core/Random.h"
#include "data/Lookup.h"
#include "data/StoryInfo.h"
#include "data/codes/Places.h"
#include "model/army/Army.h"
#include "model/city/Ambition.h"
#include "model/city/Expedition.h"
#include "model/hero/Hero.h"
#include "model/influence/Influence.h"
#include "model/world/World.h"

/// How a computer power's place decides to attack, and what it sends.

/// By the ruler's ambition: how often he attacks, and how lightly. One whom nobody can read tosses a coin.
struct Will {
    double chance, bonus;
};
static constexpr Will wills[] = {{0.5, 0}, {0.9, 0.2}, {0.85, 0.1}, {0.75, 0.05}, {0.6, 0.03}, {0, 0}};

/// The power that this one means to fight: chosen once a round for all its places.
static InfluenceId chosenEnemy(const Influence& power) {
    auto [entry, isNew] = GlobalConstant::world->objEnemyByInfluence.try_emplace(power.InfluenceID);
    if (isNew) entry->second = power.getAttackCityByInfluence();
    return entry->second;
}

/// Weak, near and hated places first.
static double worthAttacking(const City& from, double strength, const City& target, double friendly,
                             double bonus) {
    double distance = std::ceil(getLineDistance(target.nX - from.nX, target.nY - from.nY));
    return 0.2 / (friendly + 1) + 0.2 / (distance / 50 + 1) + 0.8 * strength / (target.getArmyCount() + 1.0) +
           bonus;
}

static City* chooseTarget(const City& from, const Influence& power, InfluenceId enemy, double strength) {
    // It likes to round off a region that the power doesn't hold whole.
    double bonus = wills[ambitionOf(&power)].bonus;
    auto& realms = GlobalConstant::world->objCity2Influence;
    if (auto held = realms.find(from.InfluenceID);
        from.AreaID && held != realms.end() && !std::ranges::count(held->second.areas, from.AreaID))
        bonus += 0.4;
    // A corps that was sent against somebody doesn't rest while he has a mine left.
    std::vector<InfluenceId> hunted;
    if (story().headOf(power.InfluenceID) != power.InfluenceID)
        for (const Influence* other : story().getInfluenceList())
            if (power.isSentAgainst(other->InfluenceID)) hunted.push_back(other->InfluenceID);
    const bool isSent = !hunted.empty();
    if (!isSent && enemy) hunted.push_back(enemy);
    auto isPrey = [&](const City& place) {
        return place.isMatchCityLook(PlaceKind::SettledPlace) ||
               (isSent && place.isMatchCityLook(PlaceKind::Mine) &&
                std::ranges::count(hunted, place.InfluenceID));
    };
    City *best = nullptr, *easiest = nullptr;
    double bestScore = 1, lowest = 100;
    auto consider = [&](City* target, double friendly) {
        double score = worthAttacking(from, strength, *target, friendly, bonus);
        if (score > bestScore) bestScore = score, best = target;
    };
    for (City* near : from.getNearCity()) {
        if (!isPrey(*near) || near->InfluenceID == from.InfluenceID) continue;
        if (!near->InfluenceID) {
            consider(near, 0);
            continue;
        }
        const LeagueRow& relation = *power.stance(near->InfluenceID);
        if (relation.isLeague > 0) continue;
        const double friendly = relation.Friendly;
        if (std::ranges::count(hunted, near->InfluenceID)) consider(near, friendly);
        else if (friendly < lowest) lowest = friendly, easiest = near;
    }
    if (best || (easiest && !isSent)) return best ? best : easiest;
    for (InfluenceId one : hunted)
        for (City* place : story().getInfluenceCity(one))
            if (isPrey(*place)) consider(place, power.getLeagueFriendly(one));
    return best ? best : easiest;
}

/// Men of a power who are on their way to a place already, or besiege it.
static int menAgainst(CityId target, InfluenceId power) {
    int men = 0;
    for (const Army& army : story().tArmy)
        if (army.AttackCity == target && army.InfluenceID == power && army.isOutside())
            men = sum(men, army.getArmyCount());
    return men;
}

/// Part of what sets out: an army that stands here, or a new one, and the men who join it from the garrison.
struct Column {
    Army* standing;
    Officers officers; ///< of a new one
    int men;
};
/// All these armies march, filled up as far as men are needed, then new ones while 10,000 can be spared.
/// `fullness()`: how many times as many men as his office gives him a leader takes.
static std::vector<Column> columnsFrom(const City& place, const std::vector<Army*>& armies, int needed,
                                       auto fullness) {
    std::vector<Column> all;
    int spare = menToAttack(place), garrison = place.ArmyCount;
    auto add = [&](Army* standing, const Officers& officers, int men) {
        all.push_back({standing, officers, men});
        needed -= men + (standing ? standing->getArmyCount() : 0);
        spare -= men, garrison -= men;
    };
    for (Army* army : armies)
        if (const Hero* leader = army->Leader(); leader && spare > 0) {
            const int room = halfUp(leader->ArmyCount * fullness()) - army->getArmyCount();
            add(army, {}, std::max(0, std::min({room, spare, needed, garrison})));
        }
    if (needed >= 0)
        for (auto& officers : groupOfficers(place.getArmyOtherHero(), 80, false)) {
            if (std::min(spare, garrison) < 10000) break;
            const int men = std::min({officers.leader->ArmyCount, needed, spare, garrison});
            add(nullptr, officers, std::max(10000, men));
        }
    return all;
}

bool neverAttacks(const Influence* power) { return wills[ambitionOf(power)].chance <= 0; }
int menToAttack(const City& from) {
    return from.isMatchCityLook(PlaceKind::AnyCity) ? from.ArmyCount - 10000 : from.getArmyCount();
}

/// A computer's place that nobody attacks, and whose ruler has a mind of his own.
static bool mayAttack(const City& place) {
    const Influence* power = place.getInfluence();
    return GlobalConstant::world && GlobalConstant::world->getAILevel() != 1 && power && power->Leader() &&
           place.isOfComputer() && place.EventID != state::War && !place.NearCity.empty();
}

std::optional<Foray> forayFrom(const City& now, int calledUp) {
    City place = now;
    place.ArmyCount = sum(place.ArmyCount, calledUp);
    const Influence* power = place.getInfluence();
    if (!mayAttack(place) || menToAttack(place) <= 0 || neverAttacks(power)) return {};
    const int strength = place.getArmyCount();
    const City* target = chooseTarget(place, *power, power->getAttackCityByInfluence(), strength);
    if (!target) return {};
    const int needed = 2 * target->getArmyCount() - menAgainst(target->CityID, place.InfluenceID);
    if (needed < 0 || strength < needed) return {};
    int men = 0;
    for (const Column& column :
         columnsFrom(place, place.getCityFightArmyList(), std::max(needed, 10000), [] { return 2.5; }))
        men = sum(men, column.men + (column.standing ? column.standing->getArmyCount() : 0));
    return men > 0 ? std::optional(Foray{target, men}) : std::nullopt;
}

int City::sendArmyToAttackCity() {
    if (!mayAttack(*this)) return 0;
    const Influence* power = getInfluence();
    const int strength = getArmyCount();
    if (menToAttack(*this) <= 0 || strength <= 0 || !chance(wills[ambitionOf(power)].chance)) return 0;

    City* target = chooseTarget(*this, *power, chosenEnemy(*power), strength);
    if (!target) return 0;
    const int needed =
        product(target->getArmyCount(), 1.5 + randomReal()) - menAgainst(target->CityID, InfluenceID);
    if (needed < 0 || strength < needed) return 0;
    const std::string path = GlobalConstant::world->getPath2City(*this, *target).path;
    if (path.empty()) return 0;

    int sent = 0;
    for (auto& [standing, officers, men] :
         columnsFrom(*this, randomSort(getCityFightArmyList()), std::max(needed, 10000),
                     [] { return 2 + randomReal(); })) {
        Army* army = standing;
        if (!army) army = raiseFromGarrison(*this, officers, men, siege);
        else if (men > 0 && !topUp(*this, *army, men, siege)) continue;
        if (!army || army->getArmyCount() <= 0) continue; // nobody is left whom it could lead
        marchOut(*army, *this, path, target->CityID);
        ++sent;
    }
    return sent;
}
