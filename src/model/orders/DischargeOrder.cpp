#include "model/orders/DischargeOrder.h"
#include "core/Numbers.h"
#include "core/Text.h"
#include "data/Lookup.h"
#include "model/city/City.h"
#include "model/influence/Granary.h"
#include "model/influence/Influence.h"
#include <algorithm>

std::vector<City*> DischargeOrder::places() const {
    City* here = getCity(city);
    if (!here || !here->getInfluence()) return {};
    return everywhere ? here->getInfluence()->getCityList() : std::vector{here};
}
int DischargeOrder::leaving() const {
    int men = 0;
    for (const City* place : places()) men += std::max(0, place->ArmyCount - stay);
    return men;
}
int DischargeOrder::most() const {
    int men = 0;
    for (const City* place : places()) men = std::max(men, place->ArmyCount);
    return men;
}
int DischargeOrder::days(bool after) const {
    const City* here = getCity(city);
    const Influence* power = here ? here->getInfluence() : nullptr;
    if (!power) return 0;
    City some; // they eat what a garrison of their number eats
    some.ArmyCount = after ? leaving() : 0;
    return forecastOf(*power, power->getUseFood() - some.useFoodPerTurn()).days;
}

DischargeOrder DischargeOrder::proposal(const City& city) {
    DischargeOrder order{city.CityID, city.ArmyCount};
    const Influence* power = city.getInfluence();
    const int needed = power ? Influence::getLastDays2Year() : 0;
    if (order.days(false) >= needed) return order;
    order.everywhere = true;
    int least = 0, most = order.most(); // the most who can stay
    while (least < most) {
        order.stay = (least + most + 1) / 2;
        if (order.days(true) >= needed) least = order.stay;
        else most = order.stay - 1;
    }
    order.stay = least / 100 * 100;
    return order;
}

std::string DischargeOrder::refusal() const {
    const City* here = getCity(city);
    if (!here || !here->isOfPlayer()) return "此地不归我方管辖。";
    if (most() <= 0) return "此地没有驻军。";
    return stay < 0 || leaving() <= 0 ? "留守兵力不少于现有驻军，无人归田。" : "";
}

Outcome DischargeOrder::carryOut() const {
    if (std::string why = refusal(); !why.empty()) return refused(why);
    const int men = leaving();
    for (City* place : places()) {
        const int going = std::max(0, place->ArmyCount - stay);
        place->ArmyCount -= going;
        place->People = sum(place->People, going);
        place->dealData();
    }
    Influence& power = *getCity(city)->getInfluence();
    power.refreshUseFoodPerDay();
    power.refreshFoodStatus();
    return done("遵命，" + doNumber(men) + "名将士已解甲归田，回乡务农。");
}
