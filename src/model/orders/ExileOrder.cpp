#include "model/orders/ExileOrder.h"
#include "data/Lookup.h"
#include "data/StoryInfo.h"
#include "model/city/City.h"
#include "model/hero/Hero.h"
#include "model/influence/Influence.h"
#include "model/influence/Kin.h"
#include "model/orders/Envoys.h"
#include <algorithm>

std::vector<Hero*> ExileOrder::offered(const City& city) {
    auto all = officialsAt(city);
    std::erase_if(all, [&](const Hero* hero) { return kinOf(*hero, *city.getInfluence()) != Kin::Nobody; });
    return all;
}
std::string ExileOrder::refusalAt(const City& city) {
    return offered(city).empty() ? "此地没有可以革职的官员。" : "";
}
ExileOrder ExileOrder::proposal(const City& city) { return {city.CityID}; }
const City* ExileOrder::refuge() const {
    const City* place = getCity(city);
    const Influence* power = place ? place->getInfluence() : nullptr;
    return power ? power->getNearestOtherCity(place->nX, place->nY) : nullptr;
}
std::vector<Hero*> ExileOrder::friends() const {
    const Hero* hero = getHero(official);
    if (!hero) return {};
    auto all = story().getOfficalListWithoutLeader(hero->InfluenceID);
    std::erase_if(all, [=](const Hero* one) { return one == hero || one->getCloseValue(*hero) <= 3; });
    return all;
}
std::string ExileOrder::refusal() const {
    const City* place = getCity(city);
    if (!place || !place->isOfPlayer()) return "此地不归我方管辖。";
    if (std::string why = refusalAt(*place); !why.empty()) return why;
    if (!std::ranges::count(offered(*place), getHero(official))) return "请选择要革职的人物。";
    return refuge() ? "" : "四海之内皆我疆土，无处可以流放。";
}
Outcome ExileOrder::carryOut() const {
    if (std::string why = refusal(); !why.empty()) return refused(why);
    Hero& hero = *getHero(official);
    const CityId abroad = refuge()->CityID;
    for (Hero* one : friends()) one->updateHeroHonor(-OFFENCE);
    hero.removeAllItem();
    hero.clearOffical2();
    hero.moveCity(abroad);
    return done("罢了，罢了……山高水长，就此别过。");
}
