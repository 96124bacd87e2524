#include "model/court/Stores.h"
#include "core/Numbers.h"
#include "data/Lookup.h"
#include "data/StoryInfo.h"
#include "model/city/City.h"
#include "model/goods/Speciality.h"
#include "model/influence/Influence.h"
#include "model/works/WorkOrder.h"
#include "model/world/AskAbove.h"
#include <algorithm>

int roomFor(const std::string& goods, InfluenceId power) {
    int room = 0;
    for (const Speciality* stock : story().getCitySpecialityByName(power, goods))
        room = sum(room, std::max(0, stock->most() - stock->Count));
    return room;
}
int mostOf(const std::string& goods, InfluenceId power) {
    int most = 0;
    for (const Speciality* stock : story().getCitySpecialityByName(power, goods))
        most = sum(most, stock->most());
    return most;
}

GoodsGain GoodsGain::operator-(const GoodsGain& less) const {
    return {stored - less.stored, market - less.market, grain - less.grain, coins - less.coins,
            worth - less.worth};
}
GoodsGain& GoodsGain::operator+=(const GoodsGain& more) {
    stored += more.stored, market += more.market, grain += more.grain, coins += more.coins;
    worth += more.worth;
    return *this;
}
std::string GoodsGain::surplus() const {
    std::string all;
    if (coins >= 1) all += "，百姓多得" + std::to_string(cut(coins)) + "两";
    if (grain >= 1) all += "，军粮多得" + std::to_string(cut(grain)) + "石";
    if (market >= 1) all += "，当地市场多得" + std::to_string(cut(market)) + "份";
    return all.empty() ? "" : "库房装不下的，" + all.substr(std::string("，").size()) + "。";
}

/// As places do it every ten days: what makes a store overflow is lost, and what comes after that is used.
static GoodsGain produceOf(const Speciality& stock, const City& place, int made, int rounds) {
    GoodsGain all;
    int count = stock.Count;
    for (; made > 0 && rounds > 0; --rounds) {
        if (const int more = std::min(City::MAX_SPECIALITY - count, made); more > 0) {
            count += more;
            all += {.stored = double(more), .worth = double(more) * stock.Buy};
            continue;
        }
        const City::Surplus use = place.surplusOf(stock, made);
        const Influence* power = place.getInfluence();
        const double grain = use.grain / std::max(1, power ? power->FoodPrice : 1); // as the market sells it
        all += {.market = double(use.market),
                .grain = use.grain,
                .coins = use.coins,
                .worth = grain + use.coins + double(use.market) * stock.Buy};
    }
    return all;
}
GoodsGain gainedBy(double share, const Speciality& stock, int rounds) {
    const City* place = getCity(stock.CityID);
    if (!place || makesNothing(*place)) return {};
    return produceOf(stock, *place, stock.getSpecialityAdd(1 + share), rounds) -
           produceOf(stock, *place, stock.getSpecialityAdd(), rounds);
}
GoodsGain gainedBy(double share, const City& place, int rounds) {
    GoodsGain all;
    for (const Speciality* stock : place.getCitySpeciality()) all += gainedBy(share, *stock, rounds);
    return all;
}

Demand::Demand(const Influence& power) {
    for (auto& [goods, count] : goodsForWorks(power)) lacking[goods].count += count;
    for (const City* city : power.getCityList())
        if (city->risesByGoods())
            for (auto& need : *city->ExtraContent.need) lacking[need.name].count += std::max(0.0, need.count);
    constexpr int season = 9;
    for (auto& [goods, lack] : lacking)
        for (const Speciality* stock : story().getCitySpecialityByName(power.InfluenceID, goods)) {
            lack.count -= stock->Count + double(stock->getSpecialityAdd()) * season;
            lack.price = stock->Buy;
        }
}
double Demand::worthOf(const std::string& goods, const GoodsGain& more) const {
    const auto found = lacking.find(goods);
    const Lack lack = found == lacking.end() ? Lack() : found->second;
    return std::max(0.0, std::min(lack.count, more.stored)) * lack.price;
}
