#include "model/family/Household.h"
#include "data/Lookup.h"
#include "data/StoryInfo.h"
#include "data/codes/People.h"
#include "model/city/City.h"
#include "model/hero/Hero.h"
#include "model/influence/Influence.h"

void moveHousehold(const City& place, CityId seat, Fate fate, HeroId except) {
    const Influence* power = place.getInfluence();
    for (Hero* one : story().getCityHero(place.CityID)) {
        const bool stays = one->IdentityID == identity::Captive ||
                           (power && !may(*one, *power, fate) && !one->isInfluenceLeader());
        if (!stays || one->HeroID == except) continue;
        one->removeArmyLeader(), one->removeCityLeader();
        one->Position = seat;
        one->dealData();
    }
}

Hero* rulerOf(const City& city) {
    const Influence* power = city.getInfluence();
    return power ? power->Leader() : nullptr;
}
std::string notAtCourt(const City& city) {
    if (!city.isOfPlayer()) return "此地不归我方管辖。";
    const Hero* ruler = rulerOf(city);
    return ruler && ruler->Position == city.CityID ? "" : "宫廷设在君主所在的城市。";
}
std::string rulerActed(const City& city) {
    if (std::string away = notAtCourt(city); !away.empty()) return away;
    return rulerOf(city)->isAction > 0 ? "陛下本回合已经行动过了。" : "";
}
std::string rulerTakesNoWife(const City& city) {
    const std::string acted = rulerActed(city);
    return acted.empty() && rulerOf(city)->Sex == "女" ? "女主不纳妃妾。" : acted;
}
