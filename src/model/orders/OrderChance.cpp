#include "model/orders/OrderChance.h"
#include "core/Numbers.h"
#include "core/Random.h"
#include "data/Lookup.h"
#include "data/codes/People.h"
#include "model/city/City.h"
#include "model/hero/Hero.h"
#include "model/influence/Influence.h"
#include <algorithm>
#include <cmath>

/// What he knows and can, and what the counsellor of his power adds.
static double skillOf(const Hero& officer, const OrderChance& odds, const Influence* power) {
    const bool content = odds.contentSeeMore && officer.AmbitionID == ambition::None;
    const double learning = officer.Knowledge / (content ? 1.0 : 2.0);
    const Hero* counsellor = power ? power->Counsellor() : nullptr;
    return (odds.wholeLearning ? cut(learning) : learning) + 10 * (officer.TanSuo > 0) +
           10 * (officer.TianJi > 0) + (counsellor ? counsellor->Intelligence / 8 : 0);
}
/// He must be ahead of his luck by a whole point.
static double ahead(double merit, const OrderChance& odds) {
    return std::clamp((merit - 1 - odds.against * odds.least) / (odds.against * odds.spread), 0.0, 1.0);
}

double OrderChance::chance(const Hero& officer, const City& place) const {
    const Influence* power = place.getInfluence();
    const Hero* ruler = power ? power->Leader() : nullptr;
    double merit = skillOf(officer, *this, power) + (loyalPeople ? place.MinZhong / 100.0 : 0);
    if (power) merit += 50 - (ruler ? std::abs(officer.Friendly - ruler->Friendly) : 0);
    return ahead(merit, *this);
}
double exploringChance(const Hero& leader) {
    static constexpr OrderChance day{100, 0.9, 0.3, false, false, true};
    return ahead(skillOf(leader, day, leader.getInfluence()) + leader.Friendly / 50, day);
}
int wholePercent(double chance) { return int(std::lround(chance * 100)); }

int OrderChance::percent(const Hero& officer, const City& place) const {
    return wholePercent(chance(officer, place));
}

std::vector<HeroId> OrderChance::chosen(const std::vector<HeroId>& officers, const City& place) const {
    std::vector<HeroId> lucky;
    for (HeroId id : officers)
        if (const Hero* officer = getHero(id); officer && ::chance(chance(*officer, place)))
            lucky.push_back(id);
    return lucky;
}

std::function<void()> mayMeetEvents(CityId place, const std::vector<HeroId>& officers,
                                    const std::string& scene, const OrderChance& odds) {
    return [=] {
        const City* city = getCity(place);
        if (!city || !cityEvents) return;
        if (std::vector<HeroId> lucky = odds.chosen(officers, *city); !lucky.empty())
            cityEvents(lucky, scene);
    };
}
