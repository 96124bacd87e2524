#include "core/GlobalConstant.h"
#include "core/Json.h"
#include "core/Numbers.h"
#include "data/StoryInfo.h"
#include "model/city/City.h"
#include "model/goods/Speciality.h"
#include "model/hero/Hero.h"
#include "model/influence/Influence.h"
#include "model/trade/TradeCountry.h"
#include "data/Lookup.h"
#include "model/influence/Announce.h"
#include "model/trade/TradeActions.h"
#include "model/world/World.h"
#include <nlohmann/json.hpp>
#include <algorithm>

/// Standing orders of foreign trade. Every round one caravan may leave for a country, and one come from it.

enum Way { none, land, sea };
static Influence* player() { return getInfluence(GlobalConstant::InfluenceID); }
static City* hubOf(const Influence& power, Way route) {
    return route == land ? power.getTradeLandCity() : route == sea ? power.getTradeWaterCity() : nullptr;
}
static int daysOf(const TradeCountry& country, Way route) {
    return route == land ? country.LandDays : country.WaterDays;
}

/// The faster free way that has an order.
static Way exportWay(const TradeCountry& c) {
    const Way fast = c.LandDays < c.WaterDays ? land : sea, slow = fast == land ? sea : land;
    for (Way route : {fast, slow}) {
        const bool busy = route == land ? c.isLandTrade : c.isWaterTrade;
        if (!busy && !(route == land ? c.AutoLandBusiness : c.AutoWaterBusiness).empty()) return route;
    }
    return none;
}

/// What a caravan holds, as a line of the ledger.
struct Bookkeeper {
    World::UseRecord record;
    void object(auto&) {}
    template <class T> void member(const char* name, const T& value) {
        if constexpr (std::is_arithmetic_v<T>) record[name] = Value(double(value));
        else if constexpr (std::is_same_v<T, std::string>) record[name] = Value(value);
        else if constexpr (!isVector<T>) record[name] = Value(value.text());
    }
};

/// Files the caravan, and what it trades for the statistics. False when it can't leave.
template <class Caravan> static bool dispatch(const Caravan& caravan) {
    const auto id = file(caravan, caravan.days);
    if (!id) return false;
    TradeRecordRow record;
    record.ID = id, record.CountryID = caravan.country;
    record.Total = caravan.cost, record.Gain = caravan.gain;
    record.Line = caravan.way, record.Mode = std::is_same_v<Caravan, Import> ? 1 : 2;
    story().addTradeCountryRecord(record);
    Bookkeeper books;
    Caravan(caravan).describe(books);
    if (GlobalConstant::world)
        GlobalConstant::world->addUseInfo2(record.Mode == 1 ? "trade_import" : "trade_sell", books.record);
    return true;
}

void TradeCountry::refreshTradeTeam() {
    Influence* power = player();
    if (isFriendly <= 0 || !power || !running<Export>(CountryID).empty()) return;
    const Way route = exportWay(*this);
    City* hub = hubOf(*power, route);
    if (!hub || !hub->Leader()) return;

    struct Load {
        Speciality* goods;
        int count;
    };
    std::vector<Load> cargo;
    double cost = 0, value = 0, wanted = 0;
    bool known = false;
    const Json order = decodeJSON(route == land ? AutoLandBusiness : AutoWaterBusiness);
    if (!order.is_object()) return;
    for (auto& [name, units] : order.items()) {
        int missing = units.is_number() ? std::max(0, cut(units.get<double>())) : 0;
        wanted += missing;
        for (Speciality* goods : story().getCitySpecialityByName(power->InfluenceID, name)) {
            known = true;
            const int count = std::min(missing, goods->Count);
            if (count <= 0) continue;
            cargo.push_back({goods, count});
            missing -= count;
            cost += double(goods->Buy) * count, value += double(goods->Sell) * count;
        }
    }
    if (!known || wanted <= 0 || power->Money < cost) return;
    const Export caravan{CountryID,     cut(cost),        cut(value - cost), cut(value),           int(route),
                         hub->LeaderID, hub->InfluenceID, hub->CityID,       daysOf(*this, route), hub->Name,
                         Name};
    if (!dispatch(caravan)) return;
    power->setMoney(-cost);
    bookMoney(*power, "tradebuy", cost);
    for (auto& [goods, count] : cargo) {
        goods->Count -= count;
        goods->dealData();
        if (City* place = getCity(goods->CityID))
            place->addExtraContent(City::money,
                                   place->getExtraContent(City::money) + double(goods->Buy) * count);
    }
    (route == land ? isLandTrade : isWaterTrade) = 1;
    dealData();
}

void TradeCountry::refreshTrade2Buy() {
    Influence* power = player();
    if (isFriendly <= 0 || !power || !running<Import>(CountryID).empty()) return;
    Json stock = decodeJSON(SpecialitySell);
    std::vector<Import::Load> cargo;
    if (!stock.is_array()) return;
    double price = 0;
    for (Json& good : stock) {
        const int wanted = jsonInt(good, "buy_count"), count = jsonInt(good, "count");
        if (wanted <= 0) continue;
        if (count < wanted) return; // the order goes out whole or not at all
        good["count"] = count - wanted;
        price += double(wanted) * jsonInt(good, "buy");
        cargo.push_back({jsonText(good, "name"), wanted});
    }
    if (cargo.empty() || power->Money < price) return;
    const bool byLand = power->getTradeLandCity(), bySea = power->getTradeWaterCity();
    const Way route = byLand && bySea ? (LandDays >= WaterDays ? sea : land)
                      : byLand        ? land
                      : bySea         ? sea
                                      : none;
    City* hub = hubOf(*power, route);
    if (!hub) return;
    const Import caravan{CountryID, cut(price),         0,           int(route), daysOf(*this, route), Name,
                         cargo,     power->InfluenceID, hub->CityID, hub->Name};
    if (!dispatch(caravan)) return;
    power->setMoney(-price);
    bookMoney(*power, "tradeimport", price);
    SpecialitySell = encodeJSON(stock);
    dealData();
}
