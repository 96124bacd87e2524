#include "core/GlobalConstant.h"
#include "core/Numbers.h"
#include "data/Lookup.h"
#include "model/city/City.h"
#include "model/influence/Announce.h"
#include "model/works/WorkActions.h"
#include <cmath>

void Labourers::comeHome() const {
    if (Influence* player = getInfluence(GlobalConstant::InfluenceID))
        player->setMoney(people * 0.1), player->setFood(people);
}
void Labourers::onLastDay() {
    City* city = getCity(place);
    if (!city || !city->isOfOurHouse()) return tellEnd("调拨民夫", "所费钱粮尽失");
    city->addExtraContent(City::money, city->getExtraContent(City::money) + std::trunc(people * 0.1));
    notify(notice::CorveeLabour, std::to_string(cut(people)) + "民夫已到达" + city->Name);
}
std::string Labourers::line() const {
    const City* city = getCity(place);
    return city ? "我方正在调拨" + std::to_string(cut(people)) + "民夫前往" + city->Name + "。" : "";
}
template <> const bool runs<Labourers> = enterKind<Labourers>();
