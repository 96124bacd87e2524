#include "core/Distance.h"
#include "core/GlobalConstant.h"
#include "core/Numbers.h"
#include "core/Random.h"
#include "data/Lookup.h"
#include "data/StoryInfo.h"
#include "data/codes/People.h"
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
        if (GlobalConstant::world->isSpared(*near)) continue;
        if (!near->InfluenceID) {
            consider(near, 0);
            continue;
        }
        const LeagueRow& relation = *power.stance(near->InfluenceID);
        if (relation.isLeague > 0 ||
            (!relation.isLeague && story().haveOneOverlord(power.InfluenceID, near->InfluenceID)))
            continue;
        const double friendly = relation.Friendly;
        if (std::ranges::count(hunted, near->InfluenceID)) consider(near, friendly);
        else if (friendly < lowest) lowest = friendly, easiest = near;
    }
    if (best || (easiest && !isSent)) return best ? best : easiest;
    constexpr double far = 3000; // men tire on the way
    for (InfluenceId one : hunted)
        for (City* place : story().getInfluenceCity(one))
            if (isPrey(*place) && !GlobalConstant::world->isSpared(*place) &&
                getLineDistance(place->nX - from.nX, place->nY - from.nY) < far)
                consider(place, power.getLeagueFriendly(one));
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

/// The men who could set out: as many as can be spared and have somebody to lead them.
static int menToSend(const City& from, int spare) {
    int standing = 0, room = 0;
    for (const Army* army : from.getCityFightArmyList())
        if (const Hero* leader = army->Leader()) {
            standing = sum(standing, army->getArmyCount());
            room = sum(room, std::max(0, 2 * leader->ArmyCount - army->getArmyCount()));
        }
    for (auto& officers : groupOfficers(from.getArmyOtherHero(), 80, false))
        room = sum(room, std::max(10000, officers.leader->ArmyCount));
    return sum(standing, std::min({spare, room, from.ArmyCount}));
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

std::optional<Foray> forayFrom(const City& place, int calledUp) {
    const Influence* power = place.getInfluence();
    const int strength = place.getArmyCount() + calledUp, spare = menToAttack(place) + calledUp;
    if (!mayAttack(place) || spare <= 0 || neverAttacks(power)) return {};
    const City* target = chooseTarget(place, *power, power->getAttackCityByInfluence(), strength);
    if (!target) return {};
    const int there = menAgainst(target->CityID, place.InfluenceID);
    const int needed = 2 * target->getArmyCount() - there, men = menToSend(place, spare);
    if (needed < 0 || strength < needed || men < target->getArmyCount() - there) return {};
    int most = std::max(needed, 10000); // whole armies march
    for (const Army* army : place.getCityFightArmyList()) most = std::max(most, army->getArmyCount());
    return Foray{target, std::min(men, most)};
}

int City::sendArmyToAttackCity() {
    if (!mayAttack(*this)) return 0;
    const Influence* power = getInfluence();
    const int strength = getArmyCount();
    int spare = menToAttack(*this);
    if (spare <= 0 || strength <= 0 || !chance(wills[ambitionOf(power)].chance)) return 0;

    City* target = chooseTarget(*this, *power, chosenEnemy(*power), strength);
    if (!target) return 0;
    int needed =
        product(target->getArmyCount(), 1.5 + randomReal()) - menAgainst(target->CityID, InfluenceID);
    if (needed < 0 || strength < needed) return 0;
    if (menToSend(*this, spare) < target->getArmyCount() - menAgainst(target->CityID, InfluenceID)) return 0;
    const std::string path = GlobalConstant::world->getPath2City(*this, *target).path;
    if (path.empty()) return 0;
    needed = std::max(needed, 10000);

    // First the armies that stand here, filled up; then new ones.
    std::vector<Army*> expedition;
    for (Army* army : randomSort(getCityFightArmyList())) {
        if (spare <= 0 || needed <= 0) break;
        Hero* leader = army->Leader();
        if (!leader) continue;
        if (Hero* better = getOfficalByMostControl(); better && leader->IdentityID != identity::Ruler &&
                                                      better->Control >= leader->Control + 20 &&
                                                      army->setLeader(better->HeroID)) {
            leader = better;
            army->Name = better->getFullName() + "军";
            army->dealData();
        }
        int wanted = halfUp(leader->ArmyCount * (2 + randomReal())) - army->getArmyCount();
        int added = std::min({wanted, spare, needed, ArmyCount});
        if (added > 0) {
            if (!topUp(*this, *army, added, siege)) continue;
            spare -= added;
        }
        if (army->getArmyCount() <= 0) continue; // its men ran off, and nobody is left to take their place
        needed -= army->getArmyCount();
        expedition.push_back(army);
    }
    if (spare > 0 && needed > 0)
        for (auto& officers : groupOfficers(getArmyOtherHero(), 80, false)) {
            if (spare < 10000 || ArmyCount < 10000 || needed <= 0) break;
            int men =
                std::min(std::max(10000, std::min({officers.leader->ArmyCount, needed, spare})), ArmyCount);
            Army* army = raiseFromGarrison(*this, officers, men, siege);
            if (!army) continue;
            needed -= men, spare -= men;
            expedition.push_back(army);
        }
    for (Army* army : expedition) marchOut(*army, *this, path, target->CityID);
    return int(expedition.size());
}
