#include "model/city/Supplies.h"
#include "core/Numbers.h"
#include "data/Lookup.h"
#include "data/StoryInfo.h"
#include "model/city/City.h"
#include "model/goods/Speciality.h"
#include "model/influence/Announce.h"
#include "model/city/Treasury.h"
#include <algorithm>

Supplies suppliesFor(const Army::Goods& need, InfluenceId power, double money) {
    Supplies cost{money, {}, {}};
    for (auto& [goods, amount] : need) {
        const int wanted = cut(amount), there = std::min(wanted, payable(goods, power));
        if (there > 0) cost.used[goods] = there;
        if (wanted <= there) continue;
        cost.bought[goods] = wanted - there;
        if (auto* sample = story().getNewCitySpeciality(goods))
            cost.money += double(wanted - there) * sample->Sell;
    }
    return cost;
}
void pay(City& place, const Supplies& cost, const char* ledger) {
    Influence& power = *place.getInfluence();
    for (auto& [goods, amount] : cost.used) power.useSpecialitybyName(goods, amount);
    spendOn(place, cost.money);
    bookMoney(power, ledger, cost.money);
}
