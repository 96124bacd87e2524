#include "core/GlobalConstant.h"
#include "core/Numbers.h"
#include "data/Lookup.h"
#include "data/PlaceKinds.h"
#include "data/StoryInfo.h"
#include "model/city/City.h"
#include "model/city/Treasury.h"
#include "model/goods/Speciality.h"
#include "model/hero/Hero.h"
#include "model/influence/Announce.h"
#include "model/influence/Influence.h"
#include "model/trade/Purchases.h"
#include "model/trade/TradeActions.h"
#include "model/trade/TradeCountry.h"
#include "model/world/World.h"
#include "model/world/AskAbove.h"
#include <algorithm>

/// Standing orders of foreign trade. Every round one caravan may leave for a country, and one come from it.

TradeWay wayOf(const City& office) {
    return office.isMatchCityLook(PlaceKind::LandTradePlace)  ? TradeWay::Land
           : office.isMatchCityLook(PlaceKind::SeaTradePlace) ? TradeWay::Sea
                                                              : TradeWay::None;
}
City* officeOf(const Influence& power, TradeWay way) {
    return way == TradeWay::Land  ? power.getTradeLandCity()
           : way == TradeWay::Sea ? power.getTradeWaterCity()
                                  : nullptr;
}
const char* headOf(TradeWay way) { return way == TradeWay::Land ? "节度使" : "提举使"; }

int TradeCountry::daysBy(TradeWay way) const {
    return way == TradeWay::Land ? LandDays : way == TradeWay::Sea ? WaterDays : 0;
}
TradeWay TradeCountry::exportWay() const {
    const Influence* power = getInfluence(GlobalConstant::InfluenceID);
    const TradeWay fast = LandDays < WaterDays ? TradeWay::Land : TradeWay::Sea;
    for (TradeWay way : {fast, fast == TradeWay::Land ? TradeWay::Sea : TradeWay::Land})
        if (power && !exports(way).empty() && officeOf(*power, way)) return way;
    return TradeWay::None;
}
TradeWay TradeCountry::fasterWay(const Influence& power) const {
    const bool land = power.getTradeLandCity(), sea = power.getTradeWaterCity();
    return land && (!sea || LandDays < WaterDays) ? TradeWay::Land : sea ? TradeWay::Sea : TradeWay::None;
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

/// Files the caravan, and for the statistics what its goods are worth. False when it can't leave.
template <class Caravan> static bool dispatch(const Caravan& caravan, double worth, double gain) {
    const auto id = file(caravan, caravan.days);
    if (!id) return false;
    TradeRecordRow record;
    record.ID = id, record.CountryID = caravan.country;
    record.Total = cut(worth), record.Gain = cut(gain);
    record.Line = caravan.way, record.Mode = std::is_same_v<Caravan, Import> ? 1 : 2;
    story().addTradeCountryRecord(record);
    Bookkeeper books;
    Caravan(caravan).describe(books);
    if (GlobalConstant::world)
        GlobalConstant::world->addUseInfo2(record.Mode == 1 ? "trade_import" : "trade_sell", books.record);
    return true;
}

std::vector<GoodsShare> sharesOf(const Influence& power, const GoodsCount& wanted) {
    std::vector<GoodsShare> shares;
    int missing = wanted.count;
    for (Speciality* goods : story().getCitySpecialityByName(power.InfluenceID, wanted.name))
        if (const int count = std::min(missing, goods->Count); count > 0) {
            shares.push_back({goods, count});
            missing -= count;
        }
    return shares;
}

double GoodsShare::worth() const { return double(goods->Buy) * count; }
double GoodsShare::cost() const {
    const City* place = getCity(goods->CityID);
    return place && makesNothing(*place) ? 0 : worth();
}
void GoodsShare::hand() const {
    if (City* place = getCity(goods->CityID)) spendOn(*place, cost());
    goods->Count -= count;
    goods->dealData();
}
ExportPlan TradeCountry::planExport(TradeWay way) const {
    ExportPlan plan;
    const Influence* power = getInfluence(GlobalConstant::InfluenceID);
    plan.office = power ? officeOf(*power, way) : nullptr;
    if (!plan.office) return plan.refusal = "这条商路没有我方的官署。", plan;
    bool ordered = false, known = false;
    for (const GoodsCount& load : exports(way)) {
        ordered = ordered || load.count > 0;
        known = known || !story().getCitySpecialityByName(power->InfluenceID, load.name).empty();
        for (const GoodsShare& share : sharesOf(*power, load)) {
            plan.cargo.push_back(share);
            plan.cost += share.cost(), plan.worth += share.worth();
            plan.value += double(share.goods->Sell) * share.count;
        }
    }
    const auto outside = running<Export>(CountryID);
    if (isFriendly <= 0) plan.refusal = "尚未与" + Name + "建立贸易关系。";
    else if (!outside.empty())
        plan.refusal = "上一支商队还需" + std::to_string(outside.front()->Days) + "日，随后再度启程。";
    else if (!plan.office->Leader())
        plan.refusal = plan.office->Name + "还没有" + std::string(headOf(way)) + "率领商队。";
    else if (!ordered) plan.refusal = "尚未订下运往" + Name + "的商品。";
    else if (!known) plan.refusal = "我方各地都不出产所订的商品。";
    else if (plan.cargo.empty()) plan.refusal = "所订的商品眼下没有存货，有货便启程。";
    else if (power->Money < plan.cost)
        plan.refusal = "国库不足以采购，需金钱" + std::to_string((long long)plan.cost) + "两。";
    return plan;
}

void TradeCountry::refreshTradeTeam() {
    const TradeWay way = exportWay();
    const ExportPlan plan = planExport(way);
    if (!plan.refusal.empty()) return;
    Influence* power = getInfluence(GlobalConstant::InfluenceID);
    const City& office = *plan.office;
    const Export caravan{CountryID,
                         cut(plan.cost),
                         cut(plan.value - plan.cost),
                         cut(plan.value),
                         int(way),
                         office.LeaderID,
                         office.InfluenceID,
                         office.CityID,
                         daysBy(way),
                         office.Name,
                         Name};
    if (!dispatch(caravan, plan.worth, plan.value - plan.worth)) return;
    for (const GoodsShare& share : plan.cargo) share.hand();
    bookMoney(*power, "tradebuy", plan.cost);
    (way == TradeWay::Land ? isLandTrade : isWaterTrade) = 1;
    dealData();
}

void TradeCountry::refreshTrade2Buy() {
    Influence* power = getInfluence(GlobalConstant::InfluenceID);
    if (isFriendly <= 0 || !power || !running<Import>(CountryID).empty()) return;
    auto goods = sold();
    if (!goods) return;
    std::vector<Import::Load> cargo;
    double price = 0;
    for (ForeignGood& good : *goods) {
        if (good.ordered <= 0) continue;
        if (good.count < good.ordered) return; // the order goes out whole or not at all
        good.count -= good.ordered;
        price += double(good.ordered) * good.buy;
        cargo.push_back({good.name, good.ordered});
    }
    if (cargo.empty() || power->Money < price) return;
    const TradeWay way = fasterWay(*power);
    City* office = officeOf(*power, way);
    if (!office) return;
    const Import caravan{CountryID,          cut(price),     0,           int(way), daysBy(way), Name, cargo,
                         power->InfluenceID, office->CityID, office->Name};
    if (!dispatch(caravan, price, 0)) return;
    addSpeciality2Trade(*office); // where it goes, which needn't be where it was ordered
    power->setMoney(-price);
    bookMoney(*power, "tradeimport", price);
    keepSold(*goods);
}
