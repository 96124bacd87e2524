#include "model/court/Stores.h"
#include "core/Numbers.h"
#include "data/Lookup.h"
#include "data/StoryInfo.h"
#include "model/city/City.h"
#include "model/goods/Speciality.h"
#include "model/influence/Influence.h"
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
    return {stored - less.stored, market - less.market, grain - less.grain,
            coins - less.coins,   worth - less.worth,   ours - less.ours};
}
GoodsGain& GoodsGain::operator+=(const GoodsGain& more) {
    stored += more.stored, market += more.market, grain += more.grain, coins += more.coins;
    worth += more.worth, ours += more.ours;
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
    int count = stock.Count, buyers = place.roomInStore(stock);
    for (; made > 0 && rounds > 0; --rounds) {
        if (const int more = std::min(City::MAX_SPECIALITY - count, made); more > 0) {
            const double worth = double(more) * stock.Buy;
            count += more;
            all += {.stored = double(more), .worth = worth, .ours = worth};
            continue;
        }
        const City::Surplus use = place.surplusOf(stock, made);
        const Influence* power = place.getInfluence();
        const double grain = use.grain / std::max(1, power ? power->FoodPrice : 1); // as the market sells it
        const int wanted = std::min(use.market, buyers);
        buyers -= wanted;
        all += {.market = double(use.market),
                .grain = use.grain,
                .coins = use.coins,
                .worth = grain + use.coins + double(use.market) * stock.Buy,
                .ours = grain + double(wanted) * stock.Buy};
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
