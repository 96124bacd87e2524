#include "core/GlobalConstant.h"
#include "core/Json.h"
#include "core/Numbers.h"
#include "core/Random.h"
#include "data/Lookup.h"
#include "data/StoryInfo.h"
#include "model/action/Action.h"
#include "model/action/ActionKinds.h"
#include "model/city/City.h"
#include "model/goods/Speciality.h"
#include "model/influence/Announce.h"
#include "model/trade/TradeCountry.h"
#include "model/world/World.h"
#include <nlohmann/json.hpp>

/// Caravans to and from foreign countries, and shipments of aid. They reach the end of their journey in any
/// case.

static void sellAbroad(Action& caravan) {
    if (!caravan.countDown()) return;
    const Json target = decodeJSON(caravan.Target);
    TradeCountry* country = getTradeCountry(CountryId(caravan.ObjectID));
    caravan.deleteAction();
    if (!country || !target.is_object()) return;
    const bool bySea = jsonInt(target, "mode") == 2;
    (bySea ? country->isWaterTrade : country->isLandTrade) = 0;
    country->dealData();
    const double gain = jsonInt(target, "gain"), earned = jsonInt(target, "total") + gain;
    if (Influence* power = getInfluence(InfluenceId(jsonText(target, "influence")))) {
        power->setMoney(earned);
        bookMoney(*power, "tradesell", earned);
        bookMoney(*power, "tradegain", gain);
    }
    announce(bySea ? 48 : 47, "已完成与" + country->Name + "的外贸交易，获得金钱" +
                                  std::to_string(cut(earned)) + "两，纯利" + std::to_string(cut(gain)) +
                                  "两。");
    if (GlobalConstant::world)
        GlobalConstant::world->addUseInfo2(
            "trade_gain", {{"country", country->Name}, {"total", earned - gain}, {"gain", gain}});
}

static void deliverAid(Action& shipment) {
    if (!shipment.countDown()) return;
    TradeCountry* country = getTradeCountry(CountryId(shipment.ObjectID));
    shipment.deleteAction();
    if (country) announce(49, "援助" + country->Name + "的资源已经送达，双方友好度有所提升。");
}

static void deliverImports(Action& caravan) {
    if (!caravan.countDown()) return;
    const Json target = decodeJSON(caravan.Target);
    TradeCountry* country = getTradeCountry(CountryId(caravan.ObjectID));
    caravan.deleteAction();
    City* hub = getCity(CityId(jsonText(target, "city")));
    const InfluenceId buyer(jsonText(target, "influence"));
    if (!country || !hub || !getInfluence(buyer) || hub->InfluenceID != buyer ||
        !target.contains("speciality"))
        return;
    std::string delivered;
    for (const Json& load : target["speciality"]) {
        Speciality* goods = hub->getCitySpecialityByName(jsonText(load, "name"));
        if (!goods) continue;
        const int count = jsonInt(load, "count");
        goods->Count = sum(goods->Count, count);
        goods->dealData();
        delivered += (delivered.empty() ? "" : "、") + goods->Name + "(" + std::to_string(count) + ")";
    }
    announce(50, "从" + country->Name + "购买的商品" + delivered + "已经送达。");
}

/// Merchants of a foreign power buy in a place every day, for as long as it stays with its power.
static void buyEveryDay(Action& visit) {
    const Json target = decodeJSON(visit.Target);
    City* place = getCity(CityId(visit.ObjectID));
    const InfluenceId seller(jsonText(target, "influence"));
    if (visit.Days > 0 && place && place->InfluenceID == seller && getInfluence(seller) &&
        getInfluence(InfluenceId(jsonText(target, "target_influence")))) {
        double takings = 0;
        for (Speciality* goods : place->getCitySpeciality()) {
            const int sold = std::min(goods->Count, cutDown(goods->Count * randomReal() * 0.2 + 0.1));
            if (sold <= 0) continue;
            goods->Count -= sold;
            goods->dealData();
            takings += double(sold) * goods->Sell;
        }
        place->addExtraContent(City::money, place->getExtraContent(City::money) + takings);
    }
    if (visit.countDown()) visit.deleteAction();
}

void registerTradeKinds() {
    registerActionKinds(
        {{"R35", sellAbroad}, {"R36", deliverAid}, {"R37", deliverImports}, {"R146", buyEveryDay}});
}
