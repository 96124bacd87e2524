#include "model/orders/OrderChance.h"
#include "core/Numbers.h"
#include "core/Random.h"
#include "data/Lookup.h"
#include "model/city/City.h"
#include "model/hero/Hero.h"
#include "model/influence/Influence.h"
#include <algorithm>
#include <cmath>

double OrderChance::chance(const Hero& officer, const City& place) const {
    double learning = officer.Knowledge / 2.0;
    if (wholeLearning) learning = cut(learning);
    double merit = learning + 10 * (officer.TanSuo > 0) + 10 * (officer.TianJi > 0) +
                   (loyalPeople ? place.MinZhong / 100.0 : 0);
    if (const Influence* power = place.getInfluence()) {
        const Hero *ruler = power->Leader(), *counsellor = power->Counsellor();
        merit += 50 - (ruler ? std::abs(officer.Friendly - ruler->Friendly) : 0);
        merit += counsellor ? counsellor->Intelligence / 8 : 0;
    }
    // He must be ahead of his luck by a whole point.
    return std::clamp((merit - 1 - against * least) / (against * spread), 0.0, 1.0);
}

int OrderChance::percent(const Hero& officer, const City& place) const {
    return int(std::lround(chance(officer, place) * 100));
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
