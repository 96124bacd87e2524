#include "model/city/Treasury.h"
#include "model/city/City.h"
#include "model/influence/Influence.h"

void spendOn(City& place, double money) {
    if (Influence* power = place.getInfluence(); power && money > 0) spendOn(place, money, *power);
}
void spendOn(City& place, double money, Influence& payer) {
    payer.setMoney(-money);
    place.addExtraContent(City::money, place.getExtraContent(City::money) + money);
}
