#include "model/orders/DischargeOrder.h"
#include "core/Numbers.h"
#include "core/Text.h"
#include "data/Lookup.h"
#include "data/StoryInfo.h"
#include "model/action/Remembered.h"
#include "model/army/Army.h"
#include "model/city/City.h"
#include "model/influence/Granary.h"
#include "model/influence/Influence.h"
#include "model/orders/SoldierOrder.h"
#include <algorithm>
#include <cmath>
#include <functional>

/// Soldiers whom no walls need, the most first. A place that somebody marches on keeps all.
static std::vector<std::pair<City*, int>> idleMen(const Influence& power) {
    std::vector<std::pair<City*, int>> all;
    const Armies armies = story().getAllArmyList();
    for (City* place : power.getCityList())
        if (const int spare = SoldierOrder::spareIn(*place);
            spare > 0 && !std::ranges::count(armies, place->CityID, &Army::AttackCity))
            all.emplace_back(place, spare);
    std::ranges::stable_sort(all, std::greater(), &std::pair<City*, int>::second);
    return all;
}
static const Influence* ownerOf(CityId place) {
    const City* here = getCity(place);
    return here ? here->getInfluence() : nullptr;
}

std::vector<std::pair<City*, int>> DischargeOrder::leaving() const {
    const Influence* power = ownerOf(city);
    if (!power) return {};
    auto all = everywhere ? idleMen(*power) : std::vector{std::pair(getCity(city), getCity(city)->ArmyCount)};
    int left = men;
    for (auto& [place, going] : all) going = std::min(going, left), left -= going;
    std::erase_if(all, [](auto& one) { return one.second <= 0; });
    return all;
}
int DischargeOrder::garrisons() const {
    const Influence* power = ownerOf(city);
    int all = 0;
    for (const City* place : power ? power->getCityList() : Cities())
        if (everywhere || place->CityID == city) all += place->ArmyCount;
    return all;
}
int DischargeOrder::most() const {
    const Influence* power = ownerOf(city);
    if (!power || !everywhere) return garrisons();
    int all = 0;
    for (auto [place, spare] : idleMen(*power)) all += spare;
    return all;
}
int DischargeOrder::days(bool after) const {
    const Influence* power = ownerOf(city);
    return power ? forecastOf(*power, power->getUseFood() - (after ? men * dailyRation : 0)).days : 0;
}

DischargeOrder DischargeOrder::proposal(const City& city) {
    DischargeOrder order{city.CityID};
    const Influence* power = city.getInfluence();
    if (!power || isRemembered("discharge")) return order;
    const Granary granary = forecastOf(*power);
    const int days = Influence::getLastDays2Year();
    const double bought = std::min(power->Money / 2.0 * power->usualFoodPrice(), grainOnSale(*power, days)),
                 lacking = granary.missing() - bought;
    if (lacking <= 0) return order;
    const double tooMany = lacking / dailyRation / days;
    order.everywhere = true;
    // Who stays longer eats what others could have, and a handful isn't worth an order.
    const double part =
        std::max(tooMany / std::clamp(granary.days / 10, 1, 5), std::min(tooMany, order.garrisons() / 20.0));
    order.men = std::min(order.most(), cut(std::ceil(part / 100)) * 100);
    return order;
}

std::string DischargeOrder::refusal() const {
    const City* here = getCity(city);
    if (!here || !here->isOfPlayer()) return "此地不归我方管辖。";
    if (most() <= 0) return everywhere ? "各地守军都须守城，无人可以归田。" : "此地没有驻军。";
    if (men <= 0) return "请选择归田的人数。";
    return men > most() ? "至多能让" + std::to_string(most()) + "人归田。" : "";
}

Outcome DischargeOrder::carryOut() const {
    if (std::string why = refusal(); !why.empty()) return refused(why);
    for (auto [place, going] : leaving()) {
        place->ArmyCount -= going;
        place->People = sum(place->People, going);
        place->dealData();
    }
    Influence& power = *getCity(city)->getInfluence();
    power.refreshUseFoodPerDay();
    power.refreshFoodStatus();
    if (everywhere) remember("discharge", 10);
    return done("遵命，" + doNumber(men) + "名将士已解甲归田，回乡务农。");
}
