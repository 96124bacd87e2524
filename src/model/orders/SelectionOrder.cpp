#include "model/orders/SelectionOrder.h"
#include "data/Lookup.h"
#include "data/StoryInfo.h"
#include "model/city/City.h"
#include "model/city/Newcomers.h"
#include "model/influence/Influence.h"
#include "model/orders/Envoys.h"
#include "model/orders/Treasury.h"

std::string SelectionOrder::refusalAt(const City& city) {
    const Influence* power = city.getInfluence();
    return power && power->isSelectGenius > 0 ? "本季已经选拔过人才。" : "";
}
SelectionOrder SelectionOrder::proposal(const City& city) {
    return {city.CityID, bestEnvoy(city, &Hero::Knowledge), {}};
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
    if (std::string why = envoyRefusal(*place, examiner); !why.empty()) return why;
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
    return done("臣遍访乡里，得" + std::to_string(found) + "人，请陛下亲自定夺。");
}
