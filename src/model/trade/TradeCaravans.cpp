#include "core/GlobalConstant.h"
#include "core/Json.h"
#include "core/Numbers.h"
#include "data/Lists.h"
#include "data/Lookup.h"
#include "model/influence/Announce.h"
#include "model/world/World.h"
#include <nlohmann/json.hpp>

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

/// Files the caravan and what it trades. False when it can't leave.
static bool dispatch(const TradeCountry& country, const char* kind, const Json& target, int days, Way route) {
    Action caravan;
    caravan.Style = ActionStyleId(kind), caravan.ObjectID = country.CountryID.text();
    caravan.Days = days, caravan.Target = encodeJSON(target);
    if (!caravan.addAction()) return false;
    TradeRecordRow record;
    record.ID = caravan.ActionID, record.CountryID = country.CountryID;
    record.Total = jsonInt(target, "total"), record.Gain = jsonInt(target, "gain");
    record.Line = route, record.Mode = target.contains("speciality") ? 1 : 2;
    story().addTradeCountryRecord(record);
    return true;
}
static void bookCaravan(const char* key, const Json& target) {
    if (!GlobalConstant::world) return;
    World::UseRecord record;
    for (auto& [name, value] : target.items())
        if (value.is_number()) record[name] = Value(value.get<double>());
        else if (value.is_string()) record[name] = Value(value.get<std::string>());
    GlobalConstant::world->addUseInfo2(key, record);
}

void TradeCountry::refreshTradeTeam() {
    static const ActionStyleId exported("R35");
    Influence* power = player();
    if (isFriendly <= 0 || !power || !story().getActionByObject(CountryID.text(), exported).empty()) return;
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
    const Json target = {{"total", cut(cost)},
                         {"gain", cut(value - cost)},
                         {"sell", cut(value)},
                         {"mode", int(route)},
                         {"hero", hub->LeaderID.text()},
                         {"influence", hub->InfluenceID.text()},
                         {"city", hub->CityID.text()},
                         {"days", daysOf(*this, route)},
                         {"from", hub->Name},
                         {"country", Name},
                         {"country_id", CountryID.text()}};
    if (!dispatch(*this, "R35", target, daysOf(*this, route), route)) return;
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
    bookCaravan("trade_sell", target);
}

void TradeCountry::refreshTrade2Buy() {
    static const ActionStyleId imported("R37");
    Influence* power = player();
    if (isFriendly <= 0 || !power || !story().getActionByObject(CountryID.text(), imported).empty()) return;
    Json stock = decodeJSON(SpecialitySell), cargo = Json::array();
    if (!stock.is_array()) return;
    double price = 0;
    for (Json& good : stock) {
        const int wanted = jsonInt(good, "buy_count"), count = jsonInt(good, "count");
        if (wanted <= 0) continue;
        if (count < wanted) return; // the order goes out whole or not at all
        good["count"] = count - wanted;
        price += double(wanted) * jsonInt(good, "buy");
        cargo.push_back({{"name", jsonText(good, "name")}, {"count", wanted}});
    }
    if (cargo.empty() || power->Money < price) return;
    const bool byLand = power->getTradeLandCity(), bySea = power->getTradeWaterCity();
    const Way route = byLand && bySea ? (LandDays >= WaterDays ? sea : land)
                      : byLand        ? land
                      : bySea         ? sea
                                      : none;
    City* hub = hubOf(*power, route);
    if (!hub) return;
    const Json target = {{"total", cut(price)},
                         {"gain", 0},
                         {"mode", int(route)},
                         {"days", daysOf(*this, route)},
                         {"country", Name},
                         {"country_id", CountryID.text()},
                         {"speciality", cargo},
                         {"influence", power->InfluenceID.text()},
                         {"city", hub->CityID.text()},
                         {"from", hub->Name}};
    if (!dispatch(*this, "R37", target, daysOf(*this, route), route)) return;
    power->setMoney(-price);
    bookMoney(*power, "tradeimport", price);
    bookCaravan("trade_import", target);
    SpecialitySell = encodeJSON(stock);
    dealData();
}
