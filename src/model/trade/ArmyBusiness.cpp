#include "core/Distance.h"
#include "core/Numbers.h"
#include "core/Random.h"
#include "data/Lookup.h"
#include "data/StoryInfo.h"
#include "data/rules/RulesArmy.h"
#include "model/army/Army.h"
#include "model/city/City.h"
#include "model/hero/Hero.h"
#include "model/goods/Speciality.h"
#include "model/trade/Caravan.h"
#include <cmath>

/// What a caravan carries and earns, and what armies cost.

static int priceOf(const ArmySlots<ArmyStyleId>& styles, const ArmySlots<int>& men) {
    double price = 0;
    for (int i = 0; i < 5; ++i)
        if (auto* row = story().getArmyStyle(styles[i])) price += cut(row->Price * men[i]);
    return cut(price);
}
int Army::getArmyPrice() const {
    auto* boat = story().getArmyBoat(BoatStyle);
    return sum(priceOf(ArmyStyle, ArmyCount), boat ? boat->Price : 0);
}
/// Nothing in the game calls it.
int Army::getHurtSoldierPrice() const {
    double price = 0;
    for (int i = 0; i < 5; ++i)
        if (auto* row = story().getArmyStyle(ArmyStyle[i])) price += double(cut(row->Price)) * HurtSoldier[i];
    return cut(price);
}

template <class Price> static int cargoValue(const Army& caravan, Price price) {
    double value = 0;
    for (auto& load : City::cargo(caravan))
        if (Speciality* goods = getSpeciality(load.goods)) value += price(*goods, load.count);
    return cut(value);
}
int Army::getSpecialityBuyPrice() const {
    return cargoValue(*this, [](Speciality& goods, double count) { return goods.Buy * count; });
}
/// Nothing in the game calls it.
int Army::getSpecialityBuyPrice2() const {
    return cargoValue(*this, [](Speciality& goods, double count) { return goods.Sell * count; });
}

using Luck = double (*)(); ///< 0 to 1; a forecast has ordinary luck

/// The longer the journey, the rarer the goods; a born merchant gets more. Where the goods are made nobody
/// pays much.
static double yield(const Army& caravan, const City& market, const Speciality& goods, double count,
                    Luck luck) {
    double price =
        market.isHaveSpeciality(goods.SpecialityID) ? cut(goods.Buy * (0.9 + 0.3 * luck())) : goods.Sell;
    Hero* leader = caravan.Leader();
    return price * count * (0.9 + 0.005 * getMathSQRT(caravan.getMonths())) *
           (0.4 * luck() + 0.8 + (leader && leader->ShangCai > 0 ? 0.2 : 0));
}
static int saleIn(const Army& caravan, const City& market, Luck luck) {
    return cargoValue(caravan, [&](Speciality& goods, double count) {
        double glut = market.getSpecialitySellPriceByStore(goods.Name);
        return std::max(
            0.0, std::ceil(yield(caravan, market, goods, count, luck) * std::max(0.2, 1 - 0.1 * glut)));
    });
}
int Army::getSpecialitySellPrice(CityId id) const {
    City* market = getCity(id);
    return market && getCity(FromCity) ? saleIn(*this, *market, randomReal) : getSpecialityBuyPrice();
}
int expectedSale(const Army& caravan, const City& market) {
    return saleIn(caravan, market, [] { return 0.5; });
}
int Army::getSpecialitySellPriceToFood(CityId id) const {
    City* market = getCity(id);
    if (!market) return 0;
    return cargoValue(*this, [&](Speciality& goods, double count) {
        return City::isFood(goods.Name) ? cut(std::ceil(yield(*this, *market, goods, count, randomReal)) / 10)
                                        : 0;
    });
}
