#include "model/orders/TransferOrder.h"
#include "data/Lookup.h"
#include "data/StoryInfo.h"
#include "model/city/City.h"
#include "model/hero/Hero.h"
#include <algorithm>

std::vector<Hero*> TransferOrder::offered(const City& city) {
    return story().getArmyOtherHero(city.InfluenceID, city.CityID);
}
int TransferOrder::days() const {
    int days = 0;
    for (HeroId id : officers)
        if (const Hero* hero = getHero(id))
            days = std::max(days, hero->getMoveDays(getCity(to), getCity(from)));
    return days;
}

std::string TransferOrder::refusal() const {
    const City *here = getCity(from), *there = getCity(to);
    if (!here || !here->isOfPlayer()) return "此地不归我方管辖。";
    const auto all = offered(*here);
    if (all.empty()) return "此地没有可以派遣的官员。";
    if (officers.empty()) return "请选择要派遣的人物。";
    for (HeroId id : officers)
        if (std::none_of(all.begin(), all.end(), [=](Hero* one) { return one->HeroID == id; }))
            return (getHero(id) ? getHero(id)->getFullName() : "此人") + "已另有任用。";
    if (!there) return "请选择目标据点！";
    return there == here || there->InfluenceID != here->InfluenceID ? "只能派往我方的其他据点。" : "";
}

std::string TransferOrder::carryOut() const {
    if (std::string why = refusal(); !why.empty()) return why;
    const int journey = days();
    for (HeroId id : officers) {
        Hero& hero = *getHero(id);
        hero.removeCityLeader();
        hero.setHeroAction(true);
        hero.moveCity(to);
    }
    return "遵命，臣等即刻前往" + getCity(to)->Name + "，约" + std::to_string(journey) + "日抵达。";
}
