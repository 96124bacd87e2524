#include "model/orders/LabourOrder.h"
#include "data/Lookup.h"
#include "model/city/City.h"
#include "model/influence/Influence.h"
#include "model/works/WorkActions.h"

std::string LabourOrder::refusalAt(const City& city) {
    return !running<Labourers>(city.CityID).empty() ? "民夫已在途中，到达之前不能再调。"
           : city.getPeople2BuildingAction() <= 0   ? "周边没有乡镇可以调来民夫。"
                                                    : "";
}
int LabourOrder::people() const {
    const City* city = getCity(place);
    return city ? city->getPeople2BuildingAction() : 0;
}
int LabourOrder::money() const { return int(people() * 0.1); }

std::string LabourOrder::refusal() const {
    const City* city = getCity(place);
    const Influence* power = city ? city->getInfluence() : nullptr;
    if (!power || !power->isPlayer()) return "此地不归我方管辖。";
    if (std::string why = refusalAt(*city); !why.empty()) return why;
    if (power->Money < money()) return "陛下，金钱不足以执行此次调拨民夫。";
    return power->Food < food() ? "陛下，军粮不足以执行此次调拨民夫。" : "";
}
Outcome LabourOrder::carryOut() const {
    if (std::string why = refusal(); !why.empty()) return refused(why);
    const int number = people();
    Influence& power = *getCity(place)->getInfluence();
    power.setMoney(-money()), power.setFood(-food());
    file(Labourers{place, double(number)}, DAYS);
    return done("陛下，臣立即执行。");
}
