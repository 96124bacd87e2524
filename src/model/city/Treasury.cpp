#include "model/city/Treasury.h"
#include "model/city/City.h"
#include "model/influence/Influence.h"

void spendOn(City& place, double money) {
    Influence* power = place.getInfluence();
    if (!power || money <= 0) return;
    power->setMoney(-money);
    place.addExtraContent(City::money, place.getExtraContent(City::money) + money);
}
