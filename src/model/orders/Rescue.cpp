#include "model/orders/Rescue.h"
#include "core/Distance.h"
#include "core/GlobalConstant.h"
#include "data/Lookup.h"
#include "data/PlaceKinds.h"
#include "data/StoryInfo.h"
#include "model/army/Army.h"
#include "model/army/ArmyTasks.h"
#include "model/army/Conduct.h"
#include "model/city/City.h"
#include "model/city/Expedition.h"
#include "model/hero/Hero.h"
#include "model/influence/Influence.h"
#include "model/orders/ArmyOrder.h"
#include "model/orders/MarchOrder.h"
#include "model/orders/SoldierOrder.h"
#include "model/world/World.h"
#include <algorithm>
#include <tuple>

Cities nearestOf(InfluenceId power, const City& to) {
    Cities places = story().getInfluenceCityWithout(power, to.CityID);
    std::ranges::stable_sort(
        places, {}, [&](const City* one) { return getLineDistance(one->nX - to.nX, one->nY - to.nY); });
    return places;
}

Armies armiesToSend(const City& place) {
    Armies all = place.getCityFightArmyList();
    std::erase_if(all,
                  [](const Army* army) { return army->Leader() && army->Leader()->isInfluenceLeader(); });
    return all;
}

static constexpr int soon = 15; ///< days; what comes later may as well not come, or come too late

static std::vector<const Army*> enemiesOf(const City& place) {
    std::vector<const Army*> all;
    for (const Army* army : story().getAllArmyList())
        if (army->AttackCity == place.CityID && !story().isOneHouse(army->InfluenceID, place.InfluenceID))
            all.push_back(army);
    return all;
}

/// Men of ours who are on their way there.
static double comingTo(const City& place) {
    double men = 0;
    for (const Army& army : story().tArmy)
        if (army.isOut && army.TargetCity == place.CityID && army.InfluenceID == place.InfluenceID)
            men += army.getArmyCount();
    for (const Action* order : running<Transfer>(place.CityID))
        men += contentOf<Transfer>(*order).soldiers.value_or(0);
    return men;
}

Threat Threat::to(const City& place) {
    Threat threat;
    for (const Army* army : enemiesOf(place)) {
        const MarchOrder::Way way = MarchOrder::along(*army, army->MovePath, place.CityID);
        if (way.days > soon) continue;
        threat.armies.push_back(army), threat.men += army->getArmyCount();
        const int siege = MarchOrder{army->ArmyID, place.CityID}.siege(way).days;
        if (siege && (!threat.falls || way.days + siege < threat.falls)) threat.falls = way.days + siege;
    }
    const double defenders = place.getArmyCount();
    threat.coming = comingTo(place);
    threat.isGrave = threat.men * 3 > defenders;
    threat.wantsHelp = (threat.falls || threat.men > defenders) &&
                       !(threat.coming && defenders + threat.coming >= threat.men);
    return threat;
}

/// The enemy place next door that can send most men against this power.
static const City* strongestBeside(const City& place, const Influence& power) {
    const City* worst = nullptr;
    if (GlobalConstant::world->getAILevel() == 1) return worst;
    for (const City* near : place.getNearCity())
        if (power.isEnemyWithInfluence(near->InfluenceID) && !neverAttacks(near->getInfluence()) &&
            menToAttack(*near) > (worst ? menToAttack(*worst) : 0))
            worst = near;
    return worst;
}
/// Nobody marches on a mine or a tomb: they fall to whoever comes by.
static const City* strongestAgainst(const City& place) {
    const Influence* power = place.getInfluence();
    return power && place.isMatchCityLook(PlaceKind::SettledPlace) ? strongestBeside(place, *power) : nullptr;
}
static int menAgainst(const City* enemy) { // a computer wants to be stronger by half
    return enemy ? menToAttack(*enemy) * 2 / 3 : 0;
}
const City* lurkingBeside(const City& place, int staying) {
    const City* enemy = strongestAgainst(place);
    return menAgainst(enemy) > staying ? enemy : nullptr;
}
int menToHold(const City& place) { return menAgainst(strongestAgainst(place)); }
const City* lurkingBeside(const City& prize, const Army& taker) {
    const Influence* power = taker.getInfluence();
    const City* enemy = power ? strongestBeside(prize, *power) : nullptr;
    return menAgainst(enemy) > taker.getArmyCount() ? enemy : nullptr;
}
bool isBaredForLess(const City& home, int leaving, const City& goal) {
    return home.People >= goal.People && lurkingBeside(home, home.getArmyCount() - leaving);
}

std::optional<Rescue> Rescue::proposal(const City& from, const City& to, const Threat& threat) {
    if (&from == &to || !threat.wantsHelp || !enemiesOf(from).empty()) return {};
    auto isInTime = [&](int days) {
        return days > 0 && days <= soon && (!threat.falls || days < threat.falls);
    };
    // Not as stragglers, nor past a camp of twice as many: there half of them are beaten before the gate.
    auto arrives = [&](const MarchOrder::Way& way, int men) {
        return !way.barrier && !way.camps && way.lost <= men / 8 && isInTime(way.days) &&
               men * 2 >= threat.men && !isBaredForLess(from, men, to);
    };
    Rescue best{from.CityID, to.CityID};
    for (const Army* army : armiesToSend(from))
        if (const int men = army->getArmyCount(); men > best.men && refusalToMarch(*army).empty()) {
            const MarchOrder::Way way = MarchOrder{army->ArmyID, to.CityID}.way();
            if (arrives(way, men)) best.army = army->ArmyID, best.men = men, best.days = way.days;
        }
    if (best.men > 0) return best;
    if (!ArmyOrder::hasMenFor(from)) return {};
    // A ruler away with an army holds no court.
    ArmyOrder order = ArmyOrder::proposal(from);
    order.leaveRams();
    if (order.refusal().empty() && !getHero(order.leader)->isInfluenceLeader()) {
        const std::string path = GlobalConstant::world->getPath2City(from, to).path;
        const MarchOrder::Way way = MarchOrder::along(order.draft(), path);
        if (!path.empty() && arrives(way, order.total()))
            return Rescue{from.CityID, to.CityID, Raised, {}, order.total(), way.days};
    }
    if (const SoldierOrder order = SoldierOrder::proposal(from, to);
        order.refusal().empty() && isInTime(order.days()))
        return Rescue{from.CityID, to.CityID, Convoy, {}, order.soldiers, order.days()};
    return {};
}

bool Rescue::baresHome() const {
    const City& home = *getCity(from);
    return lurkingBeside(home, home.getArmyCount() - men);
}

std::optional<Rescue> Rescue::proposal(const City& to, const Threat& threat) {
    if (!threat.wantsHelp) return {};
    Cities places = nearestOf(to.InfluenceID, to);
    const double lacking = threat.men - threat.coming - to.getArmyCount();
    // A dozen mines and post stations around it have nobody to send.
    const double few = std::clamp(lacking / 4, 0.0, 2000.0);
    std::erase_if(places, [few](const City* from) { return from->getArmyCount() <= few; });
    if (places.size() > 12) places.resize(12); // whoever lies farther away comes too late
    auto merit = [&](const Rescue& help) {
        const int enough = (help.men >= lacking) + (help.men * 2 >= lacking);
        return std::tuple(!help.baresHome(), enough, -help.days);
    };
    std::optional<Rescue> best;
    for (const City* from : places)
        if (const auto help = proposal(*from, to, threat); help && (!best || merit(*help) > merit(*best)))
            best = help;
    return best;
}
