#include "model/orders/FoodOrder.h"
#include "core/Numbers.h"
#include "core/Random.h"
#include "data/Lookup.h"
#include "data/StoryInfo.h"
#include "data/codes/Places.h"
#include "model/action/Action.h"
#include "model/city/City.h"
#include "model/hero/Hero.h"
#include "model/influence/Granary.h"
#include "model/influence/Influence.h"
#include "model/orders/Envoys.h"
#include "model/orders/OrderChance.h"
#include "model/city/Treasury.h"
#include <algorithm>
#include <cmath>

std::string FoodOrder::refusalAt(const City& city) {
    const Influence* power = city.getInfluence();
    return power && power->isFoodBusiness > 0 ? "每回合只能交易一次！" : "";
}

/// His price differs from the usual one by this factor: the smaller it is, the better he haggles.
static double skill(const Hero& trader) {
    return (1 - 0.1 * (trader.ShangCai > 0)) * (1 - 0.05 * (trader.GongXin > 0)) *
           (1 - trader.Knowledge / 1000.0);
}

/// How much of it to trade. What the harvest needs is bought with a month's food more, since each purchase
/// makes the next one dearer; half of the treasury stays for all else, unless nothing is left to eat.
static int proposed(const FoodOrder& order, const Influence& power, const Granary& granary) {
    if (order.side == FoodOrder::Sell)
        return cut(std::min<double>(order.most(), std::min(power.Food / 10.0, granary.spare())));
    if (granary.missing() <= 0) return std::min(order.most(), product(power.Money / 10, order.price));
    const int purse = granary.days < 10 ? power.Money : power.Money / 2;
    const double needed = std::ceil(granary.missing() + 30 * power.getUseFood());
    return cut(std::min<double>({double(order.most()), double(product(purse, order.price)), needed}));
}

/// Whom of these to send to the market of his place: who buys most of what is wanted, or earns most, and
/// among equals the best at haggling. Another place than `here` is worth the way to its panel if he gets a
/// quarter more there.
static FoodOrder bestOf(const Heroes& officials, FoodOrder::Side side, const City& here) {
    FoodOrder best{here.CityID, side};
    const Influence* power = here.getInfluence();
    if (!power) return best;
    const Granary granary = forecastOf(*power);
    std::pair<double, double> most;
    for (const Hero* one : officials) {
        const City* market = getCity(one->Position);
        if (!market || market->InfluenceID != power->InfluenceID) continue;
        FoodOrder order{market->CityID, side, one->HeroID};
        order.haggle();
        order.food = proposed(order, *power, granary);
        const double gain = side == FoodOrder::Buy ? order.food : order.money();
        const std::pair merit(gain * readinessOf(*one) * (market == &here ? 1.25 : 1), -skill(*one));
        if (!best.trader || merit > most) best = order, most = merit;
    }
    return best;
}
FoodOrder FoodOrder::proposal(const City& city, Side side) {
    return bestOf(story().getCityOfficalNoAction(city.InfluenceID, city.CityID), side, city);
}
FoodOrder FoodOrder::bestFor(const City& city) {
    if (!refusalAt(city).empty()) return {city.CityID};
    const FoodOrder best = bestOf(story().getInfluenceOfficalNoAction(city.InfluenceID), Buy, city);
    const Influence* power = city.getInfluence(); // for less than a day's food nobody is sent to market
    return power && best.food < power->getUseFood() ? FoodOrder{city.CityID} : best;
}

void FoodOrder::haggle() {
    const Hero* hero = getHero(trader);
    City* place = getCity(city);
    price = limit = 0;
    if (!hero || !place) return;
    const double today = place->getFoodPrice();
    if (side == Buy) {
        price = cut(std::ceil(today / skill(*hero)));
        limit = mostGrainFor(*hero);
        if (place->EventID == state::Harvest) limit = product(limit, 3 + randomReal()), price *= 2;
    } else {
        price = cut(std::ceil(today * skill(*hero)));
        limit = hero->Knowledge * hero->Knowledge * 6;
        if (place->EventID == state::Locusts) limit *= 3, price /= 3;
    }
    food = std::min(food, most());
}

int FoodOrder::most() const {
    const City* place = getCity(city);
    const Influence* power = place ? place->getInfluence() : nullptr;
    if (!power || price <= 0) return 0;
    if (side == Buy)
        return std::max(0,
                        std::min({product(power->Money, price), limit, Influence::MAX_FOOD - power->Food}));
    const double purse =
        std::min<double>(place->getExtraContent(City::money), Influence::MAX_MONEY - power->Money);
    return std::max(0, std::min({power->Food, limit, cut(purse * price)}));
}

std::string FoodOrder::refusal() const {
    const City* place = getCity(city);
    if (!place) return "操作错误！";
    if (!place->isOfPlayer()) return "此地不归我方管辖。";
    if (std::string why = refusalAt(*place); !why.empty()) return why;
    const Hero* hero = getHero(trader);
    if (!hero || hero->Position != city || hero->InfluenceID != place->InfluenceID || hero->isAction > 0)
        return "请选择执行人物！";
    if (price <= 0) return "粮价低得无从成交。";
    if (most() <= 0) return side == Buy ? "国库空虚，或粮仓已满。" : "军粮已空，或此地商人无钱可付。";
    if (food <= 0) return "请选择数量！";
    return food > most()
               ? "此人至多能" + std::string(side == Buy ? "买入" : "卖出") + std::to_string(most()) + "石。"
               : "";
}

Outcome FoodOrder::carryOut() const {
    if (std::string why = refusal(); !why.empty()) return refused(why);
    City& place = *getCity(city);
    Influence& power = *place.getInfluence();
    Hero& hero = *getHero(trader);
    const int paid = money();
    if (side == Buy) {
        ++power.BuyFoodCount;
        spendOn(place, paid);
        power.setFood(food);
    } else {
        place.addExtraContent(City::money, place.getExtraContent(City::money) - paid);
        power.setMoney(paid);
        power.setFood(-food);
    }
    power.setFoodBusiness();
    power.refreshFoodStatus();
    hero.updateHeroExperience(Ability::Knowledge,
                              cut(std::ceil((150 - hero.Knowledge) * Action::getRandom() * 0.5)));
    hero.setHeroAction(true);
    const std::string name = "陛下，" + hero.getFullName(), amount = std::to_string(food),
                      sum = std::to_string(paid);
    return side == Buy ? done(name + "已花费" + sum + "购买了军粮" + amount + "石", "",
                              mayMeetEvents(city, {trader}, "S15"))
                       : done(name + "已贩卖了军粮" + amount + "石，收入金钱" + sum + "两", "",
                              mayMeetEvents(city, {trader}, "S16"));
}
