#include "model/court/Stores.h"
#include "core/Numbers.h"
#include "data/Lookup.h"
#include "data/StoryInfo.h"
#include "model/city/City.h"
#include "model/goods/Speciality.h"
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
    return all.empty() ? "" : "库房已满" + all + "。";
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
        const double value = use.market > 0 || use.grain > 0 ? double(made) * stock.Buy : use.coins;
        all += {.market = double(use.market), .grain = use.grain, .coins = use.coins, .worth = value};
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
