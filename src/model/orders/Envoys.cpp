#include "model/orders/Envoys.h"
#include "data/Lookup.h"
#include "data/StoryInfo.h"
#include "data/codes/People.h"
#include "model/city/City.h"
#include "model/court/Meeting.h"
#include "model/hero/Hero.h"
#include "model/influence/Kin.h"
#include <algorithm>

static bool isMinister(const Hero& hero) {
    return hero.IdentityID == identity::Official || hero.IdentityID == identity::Retainer;
}
static std::vector<Hero*> ministers(std::vector<Hero*> all) {
    std::erase_if(all, [](const Hero* hero) { return !isMinister(*hero); });
    return all;
}
std::vector<Hero*> officialsAt(const City& place) {
    return ministers(story().getArmyOtherHero(place.InfluenceID, place.CityID));
}
std::vector<Hero*> officialsOf(InfluenceId power) { return ministers(story().getOfficalList(power)); }
bool isOfficialOf(InfluenceId power, HeroId person) {
    const Hero* hero = getHero(person);
    return hero && hero->isShow > 0 && hero->InfluenceID == power && isMinister(*hero);
}
std::vector<Hero*> envoysAt(const City& place) {
    auto all = officialsAt(place);
    std::erase_if(all, [](const Hero* hero) { return hero->isAction > 0; });
    return all;
}
HeroId bestEnvoy(const City& place, int Hero::*ability, bool leaves) {
    auto merit = [&](const Hero& hero) {
        return std::pair(!leaves || hero.HeroID != place.LeaderID, hero.*ability);
    };
    const Hero* best = nullptr;
    for (const Hero* hero : forErrands(envoysAt(place)))
        if (!best || merit(*hero) > merit(*best)) best = hero;
    return best ? best->HeroID : HeroId();
}
double readinessOf(const Hero& official) { return isNeededAtCourt(official) ? 0.1 : 1; }
std::string nobodyFree(const City& place) {
    return place.getCityOffical().empty() ? "此地没有官员，可先传召。" : "本地官员本旬都已行动过了。";
}
std::string envoyRefusal(const City& place, HeroId envoy) {
    const auto all = envoysAt(place);
    if (all.empty()) return place.Name + "没有未行动的官员可以派遣。";
    if (!envoy) return "请选择执行人物！";
    if (std::any_of(all.begin(), all.end(), [=](Hero* one) { return one->HeroID == envoy; })) return "";
    const Hero* hero = getHero(envoy);
    return (hero ? hero->getFullName() : "此人") + "已另有任用。";
}
