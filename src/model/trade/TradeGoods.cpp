#include "core/Json.h"
#include "core/Numbers.h"
#include "core/Text.h"
#include "data/Lookup.h"
#include "model/trade/TradeCountry.h"
#include <algorithm>
#include <nlohmann/json.hpp>

/// The lists that a country's record holds as text are read and written here and nowhere else.

std::vector<std::string> TradeCountry::wanted() const {
    auto all = split(SpecialityNeed, ',');
    std::erase(all, "");
    return all;
}

std::optional<std::vector<ForeignGood>> TradeCountry::sold() const {
    const Json list = decodeJSON(SpecialitySell);
    if (!list.is_array()) return std::nullopt;
    std::vector<ForeignGood> goods;
    for (const Json& one : list)
        if (std::string name = jsonText(one, "name"); !name.empty())
            goods.push_back({std::move(name), jsonInt(one, "sell"), jsonInt(one, "buy"),
                             jsonInt(one, "count"), jsonInt(one, "capacity"), jsonInt(one, "buy_count")});
    return goods;
}
void TradeCountry::keepSold(const std::vector<ForeignGood>& goods) {
    Json list = decodeJSON(SpecialitySell);
    if (!list.is_array()) return;
    for (Json& one : list) {
        const auto good = std::ranges::find(goods, jsonText(one, "name"), &ForeignGood::name);
        if (good == goods.end()) continue;
        one["count"] = good->count;
        if (good->ordered != jsonInt(one, "buy_count")) one["buy_count"] = good->ordered;
    }
    SpecialitySell = encodeJSON(list);
    dealData();
}

std::vector<GoodsCount> TradeCountry::exports(TradeWay way) const {
    const Json order = decodeJSON(way == TradeWay::Land  ? AutoLandBusiness
                                  : way == TradeWay::Sea ? AutoWaterBusiness
                                                         : "");
    std::vector<GoodsCount> goods;
    if (order.is_object())
        for (auto& [name, count] : order.items()) goods.push_back({name, jsonInt(order, name.c_str())});
    return goods;
}
void TradeCountry::setExports(TradeWay way, const std::vector<GoodsCount>& goods) {
    if (way == TradeWay::None) return;
    Json order;
    if (std::ranges::any_of(goods, [](const GoodsCount& one) { return one.count > 0; }))
        for (const GoodsCount& one : goods) order[one.name] = one.count;
    (way == TradeWay::Land ? AutoLandBusiness : AutoWaterBusiness) = encodeJSON(order);
    dealData();
}

std::vector<TradeCountry::Neighbour> TradeCountry::neighbours() const {
    std::vector<Neighbour> all;
    const Json list = decodeJSON(NeedCountry);
    if (list.is_array())
        for (const Json& one : list)
            if (const TradeCountry* country = getTradeCountry(::CountryId(jsonText(one, "country"))))
                all.push_back({country, jsonInt(one, "friendly")});
    return all;
}
std::string TradeCountry::closed() const {
    std::string text;
    for (auto& [country, friendly] : neighbours())
        if (country->Friendly < friendly)
            text += (text.empty() ? "" : "，") + country->Name + "友好 " + std::to_string(country->Friendly) +
                    " / " + std::to_string(friendly);
    return text;
}
