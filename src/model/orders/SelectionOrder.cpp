#include "model/orders/SelectionOrder.h"
#include "data/Lookup.h"
#include "data/PlaceKinds.h"
#include "data/StoryInfo.h"
#include "model/city/City.h"
#include "model/city/YoungOfficers.h"
#include "model/influence/Influence.h"
#include "model/orders/Envoys.h"
#include "model/city/Treasury.h"
#include <algorithm>

std::string SelectionOrder::refusalAt(const City& city) {
    const Influence* power = city.getInfluence();
    return power && power->isSelectGenius > 0 ? "本季已经选拔过人才。" : "";
}
bool SelectionOrder::isDue(const Influence& power) {
    return power.Money >= 10 * PRICE && power.getAllHeroIncome() < power.getInfluenceAddMoney() / 3 &&
           int(officialsOf(power.InfluenceID).size()) < 5 * power.getCityCount(PlaceKind::SettledPlace);
}
std::vector<Hero*> SelectionOrder::examiners(const City& city) {
    const Influence* power = city.getInfluence();
    Hero* ruler = power ? power->Leader() : nullptr;
    if (!ruler || ruler->Position != city.CityID || !officialsAt(city).empty()) return envoysAt(city);
    return ruler->isAction > 0 ? std::vector<Hero*>() : std::vector{ruler};
}
SelectionOrder SelectionOrder::proposal(const City& city) {
    const auto all = examiners(city);
    const auto best = std::ranges::max_element(all, {}, &Hero::Knowledge);
    return {city.CityID, best == all.end() ? HeroId() : (*best)->HeroID, {}};
}
int SelectionOrder::count() const {
    const City* place = getCity(city);
    const Hero* hero = getHero(examiner);
    return place && hero ? 1 + (hero->Knowledge >= 80) + (place->XueShu >= 400) : 0;
}
std::string SelectionOrder::refusal() const {
    const City* place = getCity(city);
    if (!place || !place->isOfPlayer()) return "此地不归我方管辖。";
    if (std::string why = refusalAt(*place); !why.empty()) return why;
    if (!std::ranges::count(examiners(*place), examiner, &Hero::HeroID))
        return envoyRefusal(*place, examiner);
    return place->getInfluence()->Money < PRICE ? "金钱不足！" : "";
}
Outcome SelectionOrder::carryOut() {
    if (std::string why = refusal(); !why.empty()) return refused(why);
    City& place = *getCity(city);
    const int found = count();
    spendOn(place, PRICE);
    place.getInfluence()->setSelectGenius();
    getHero(examiner)->setHeroAction(true);
    for (int i = 0; i < found; ++i) candidates.push_back(drawOfficer(place));
    const std::string young = "遍访乡里，得" + std::to_string(found) + "人，";
    return done(place.getInfluence()->LeaderID == examiner ? young + "且看可有堪用之才。"
                                                           : "臣" + young + "请陛下亲自定夺。");
}
