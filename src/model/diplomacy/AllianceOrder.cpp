#include "model/diplomacy/AllianceOrder.h"
#include "data/Lookup.h"
#include "data/StoryInfo.h"
#include "model/city/City.h"
#include "model/influence/Dealings.h"
#include "model/influence/Granary.h"
#include "model/hero/Hero.h"
#include <algorithm>

/// Our treaty has just run out, and the report says that it can be renewed.
static bool hasLapsed(const Influence& power, InfluenceId other) {
    const LeagueRow* bond = power.stance(other);
    const int since = bond && bond->Rounds > 0 ? story().nGameRounds - bond->BeginRound - bond->Rounds : -1;
    return since >= 0 && since < 3 && bond->isLeague == 0;
}

/// Grain that nobody will miss comes first: to friends it is worth several times what a market pays. Half of
/// it stays, for those who may be called to arms.
AllianceOrder AllianceOrder::proposal(const City& city) {
    AllianceOrder order;
    if (const Influence* home = city.getInfluence()) order.food = int(::forecastOf(*home).spare() / 2);
    auto asks = [&] {
        if (order.isUnderAttack()) return never;
        const double price = order.asked() - 10 * order.purse();
        return price < 0 && !order.isWorthwhile() ? price / 1e12 : price; // after all others who are content
    };
    order.propose(city, Counterparts::Unbound,
                  [&] { return hasLapsed(*order.we(), order.target) ? asks() : never; });
    if (!order.target) order.propose(city, Counterparts::Unbound, asks);
    order.offer([&] { return order.asked(); });
    order.food =
        int(std::clamp(order.food + order.asked() + 1, 0.0, double(order.food))); // not more than it takes
    return order;
}

double AllianceOrder::menAgainst(const Influence& power) {
    double men = 0;
    for (const Influence* enemy : story().getInfluenceList_Enemy(power.InfluenceID))
        men += enemy->getArmyCount();
    return men;
}
bool AllianceOrder::isDue(const Influence& power) { return menAgainst(power) * 2 > power.getArmyCount(); }

/// The price of peace with a few thousand men raises a hundred thousand.
bool AllianceOrder::isWorthwhile() const {
    const Influence *home = we(), *other = they();
    return home && other && other->getArmyCount() * 10.0 >= home->getArmyCount();
}

double AllianceOrder::asked() const {
    const Influence *home = we(), *other = they();
    if (!home || !other) return 0;
    return TreatyOrder::asked((home->isEnemyWithInfluence(target) ? 100000.0 : 10000.0) +
                                  other->getArmyCount(),
                              10.0 * money + food);
}

Outcome AllianceOrder::carryOut() {
    if (std::string why = refusal(); !why.empty()) return refused(why);
    Influence &home = *we(), &other = *they();
    if (closeness() < 0 || asked() >= 0) answer("抱歉，你我道不同，不相为谋", "S22");
    else {
        ally(home, other, years().rounds);
        befriend(home, other, years().friendlier);
        pay(home, other, money);
        payFood(home, other, food);
        reward(*getHero(envoy));
        answer("好，请回复贵方陛下，你我互结友好", "S21");
        freeCaptives(other);
    }
    return done("臣，立即前往！", "S20");
}
