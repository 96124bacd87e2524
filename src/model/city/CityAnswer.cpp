#include "core/Distance.h"
#include "core/GlobalConstant.h"
#include "core/Numbers.h"
#include "core/Random.h"
#include "data/Lookup.h"
#include "data/StoryInfo.h"
#include "data/codes/Armies.h"
#include "data/codes/Places.h"
#include "model/army/Army.h"
#include "model/army/Stratagem.h"
#include "model/city/Ambition.h"
#include "model/city/Expedition.h"
#include "model/hero/Hero.h"
#include "model/influence/Influence.h"
#include "model/world/World.h"

/// How computer powers' places answer an army that marches on them: they meet it in the field, call their
/// neighbours and confuse it.

/// How many men the ruler wants for each enemy before he sends them; without one it is a whim.
static double caution(const Influence& power, const double (&byAmbition)[5]) {
    int ambition = ambitionOf(&power);
    return ambition ? byAmbition[ambition - 1] : randomReal();
}
static double distanceTo(const City& place, const Army& army) {
    return std::ceil(getLineDistance(army.ArmyX - place.nX, army.ArmyY - place.nY));
}

/// Fills a stationed army up to two or three times what its leader commands.
static bool fill(City& place, Army& army, int& spare) {
    Hero* leader = army.Leader();
    if (!leader) return false;
    int men = std::min(
        {halfUp(leader->ArmyCount * (2 + randomReal())) - army.getArmyCount(), spare, place.ArmyCount});
    if (men <= 0) return true;
    if (!topUp(place, army, men, City::field)) return false;
    spare -= men;
    return true;
}
static int sizeOfNewArmy(const Officers& officers, int needed, int spare) {
    int capacity = officers.leader->ArmyCount, men = std::max(0, std::min({capacity, needed, spare}));
    if (men < 5000 && spare >= 5000) men = 5000;
    return spare >= capacity ? capacity : men;
}

static std::vector<Army*> meetInTheField(City& place, int spare, double needed) {
    std::vector<Army*> expedition;
    for (Army* army : randomSort(place.getCityFightArmyList())) {
        if (spare <= 0) return expedition;
        if (!fill(place, *army, spare)) continue;
        needed += army->Experience - army->getArmyCount();
        expedition.push_back(army);
    }
    if (spare <= 0 || needed < 0) return expedition;
    for (auto& officers : groupOfficers(place.getArmyOtherHero(), 80, true)) {
        int men = sizeOfNewArmy(officers, cut(needed), spare);
        Army* army = raiseFromGarrison(place, officers, men, City::field);
        if (!army) continue;
        needed -= men, spare -= men;
        expedition.push_back(army);
        if (spare <= 0) break;
    }
    return expedition;
}

/// The men who may leave its walls to meet so many.
static int spareAgainst(const City& place, int enemies) {
    return place.isMatchCityLook(PlaceKind::SettledPlace) ? place.ArmyCount - enemies : place.ArmyCount;
}
std::optional<int> neededToMeet(const City& place, const Army& enemy) {
    const Influence* power = place.getInfluence();
    if (!power || !place.isOfComputer()) return {};
    const int enemies = enemy.getArmyCount(), ambition = ambitionOf(power);
    const bool bold = ambition == 1 || ambition == 2;
    const bool willing = place.EventID == state::War ||
                         (bold && (place.EventID == state::Normal || place.EventID == state::Harvest));
    if (!willing || place.getArmyCount() <= enemies || distanceTo(place, enemy) >= 1000) return {};
    const int needed = product(enemies, caution(*power, {1, 1.2, 1.5, 1.8, 2}));
    const bool isLed = !place.getCityFightArmyList().empty() || !place.getArmyOtherHero().empty();
    return isLed && spareAgainst(place, enemies) >= needed ? std::optional(needed) : std::nullopt;
}

bool City::sendArmyToAttackArmy(Army& enemy) {
    World* world = GlobalConstant::world;
    const int spare = spareAgainst(*this, enemy.getArmyCount());
    if (!world || !getInfluence() || !isOfComputer() || spare <= 0) return false;

    bool sent = false;
    if (const auto needed = world->isOnMap(enemy.ArmyID) ? neededToMeet(*this, enemy) : std::nullopt) {
        const std::string path = world->getPath(makeArmyToFight(), enemy).path;
        if (!path.empty())
            for (Army* army : meetInTheField(*this, spare, *needed)) {
                marchOut(*army, *this, path, {}, enemy.ArmyID);
                sent = true;
            }
        if (sent) world->arrArmyAttackCity.push_back(CityID);
    }
    for (City* near : getNearCity2Influence(InfluenceID))
        if (near->isMatchCityLook(PlaceKind::SettledPlace)) near->callNearCityToAttackArmy(enemy);
    return sent;
}

void City::callNearCityToAttackArmy(Army& enemy) {
    World* world = GlobalConstant::world;
    Influence* power = getInfluence();
    if (!world || !power || !isOfComputer() || ArmyCount <= 0) return;
    if (distanceTo(*this, enemy) >= 500 || !world->isOnMap(enemy.ArmyID)) return;
    int needed = product(enemy.getArmyCount(), caution(*power, {0.3, 0.5, 0.7, 0.9, 1})), spare = ArmyCount;
    if (spare < needed) return;
    const std::string path = world->getPath(makeArmyToFight(), enemy).path;
    if (path.empty()) return;
    for (Army* army : randomSort(getCityFightArmyList()))
        if (fill(*this, *army, spare)) return marchOut(*army, *this, path, {}, enemy.ArmyID);
    for (auto& officers : groupOfficers(getArmyOtherHero(), 75, true))
        if (Army* army = raiseFromGarrison(*this, officers, sizeOfNewArmy(officers, needed, spare), field))
            return marchOut(*army, *this, path, {}, enemy.ArmyID);
}

Hero* City::plotterAgainst(const Army& enemy) const {
    if (enemy.getLeaderSolo2Chaos() || !isOfComputer()) return nullptr;
    Hero* plotter = nullptr;
    auto ask = [&](const City& place) {
        for (Hero* h : story().getCityHeroNoAction(InfluenceID, place.CityID))
            if (h->Intelligence > (plotter ? plotter->Intelligence : 80)) plotter = h;
    };
    ask(*this);
    for (City* near : getNearCity2Influence(InfluenceID)) ask(*near);
    return plotter && outwits(*plotter, enemy) ? plotter : nullptr;
}
void City::setEnemyArmyChaos(Army& enemy) {
    Hero* plotter = enemy.Status == spirits::Chaos ? nullptr : plotterAgainst(enemy);
    if (plotter) confuse(enemy, *plotter, messengerDays(*this, enemy));
}
