#include "core/Distance.h"
#include "core/Json.h"
#include "core/Numbers.h"
#include "core/Random.h"
#include "data/Lookup.h"
#include "data/StoryInfo.h"
#include "data/rules/RulesArmy.h"
#include "model/army/Bound.h"
#include "model/city/City.h"
#include "model/hero/Hero.h"
#include "model/goods/Speciality.h"
#include "model/trade/Caravan.h"
#include <cmath>
#include <nlohmann/json.hpp>

/// What a caravan carries and earns, how it is to travel, and what armies cost.

/// A caravan's settings stand as JSON text in `Intro`; a field army keeps there whether it returns home.
static Json settingsOf(const Army& army) {
    Json settings = decodeJSON(army.Intro);
    if (!settings.is_object()) settings = {{"fund", 0}, {"mode", 0}, {"armycount", 0}, {"quick_mode", 0}};
    return settings;
}
static int read(const Army& army, const char* member, int otherwise = 0) {
    if (army.Intro.empty()) return 0; // as every army is raised
    return jsonInt(settingsOf(army), member, otherwise);
}
static void write(Army& army, const char* member, const Json& value) {
    Json settings = settingsOf(army);
    settings[member] = value;
    army.Intro = encodeJSON(settings);
    army.dealData();
}
int Army::getBusinessMode() const { return kind() == Caravan ? read(*this, "mode", -1) : -1; }
int Army::getBusinessQuickMode() const { return kind() == Caravan ? read(*this, "quick_mode") : 0; }
int Army::getBusinessFund() const { return kind() == Caravan ? read(*this, "fund") : 0; }
int Army::getBusinessArmyCount() const { return kind() == Caravan ? read(*this, "armycount") : 0; }
int Army::getArmyReturnMode() const { return read(*this, "mode"); }
bool Army::marchesByPost() const { return isOut && kind() == Field && read(*this, "post") > 0; }
void Army::setMarchByPost(bool on) {
    if (on != (read(*this, "post") > 0)) write(*this, "post", on);
}
void Army::setBusinessMode(int mode) {
    if (kind() == Caravan) write(*this, "mode", mode);
}
void Army::setBusinessQuickMode(int mode) {
    if (kind() == Caravan) write(*this, "quick_mode", mode);
}
void Army::resetBusinessFund() {
    if (kind() == Caravan) write(*this, "fund", 0);
}
void Army::addBusinessFund(int amount) {
    if (kind() == Caravan) write(*this, "fund", sum(getBusinessFund(), amount));
}
void Army::addBusinessArmyCount(int men) {
    if (kind() == Caravan) write(*this, "armycount", men);
}
void Army::setArmyReturnMode(int mode) {
    if (getArmyReturnMode() != mode) write(*this, "mode", mode);
}
CityId boundFor(const Army& army) {
    return army.Intro.empty() ? CityId() : CityId(jsonText(settingsOf(army), "bound"));
}
void setBoundFor(Army& army, CityId place) {
    if (boundFor(army) != place) write(army, "bound", place.text());
}

static int priceOf(const ArmySlots<ArmyStyleId>& styles, const ArmySlots<int>& men) {
    double price = 0;
    for (int i = 0; i < 5; ++i)
        if (auto* row = story().getArmyStyle(styles[i])) price += cut(row->Price * men[i]);
    return cut(price);
}
int Army::getArmyPrice() const {
    auto* boat = story().getArmyBoat(BoatStyle);
    return sum(priceOf(ArmyStyle, ArmyCount), boat ? boat->Price : 0);
}
int Army::getHurtSoldierPrice() const {
    double price = 0;
    for (int i = 0; i < 5; ++i)
        if (auto* row = story().getArmyStyle(ArmyStyle[i])) price += double(cut(row->Price)) * HurtSoldier[i];
    return cut(price);
}

template <class Price> static int cargoValue(const Army& caravan, Price price) {
    double value = 0;
    for (auto& load : City::cargo(caravan))
        if (Speciality* goods = getSpeciality(load.goods)) value += price(*goods, load.count);
    return cut(value);
}
int Army::getSpecialityBuyPrice() const {
    return cargoValue(*this, [](Speciality& goods, double count) { return goods.Buy * count; });
}
int Army::getSpecialityBuyPrice2() const {
    return cargoValue(*this, [](Speciality& goods, double count) { return goods.Sell * count; });
}

using Luck = double (*)(); ///< 0 to 1; a forecast has ordinary luck

/// The longer the journey, the rarer the goods; a born merchant gets more. Where the goods are made nobody
/// pays much.
static double yield(const Army& caravan, const City& market, const Speciality& goods, double count,
                    Luck luck) {
    double price =
        market.isHaveSpeciality(goods.SpecialityID) ? cut(goods.Buy * (0.9 + 0.3 * luck())) : goods.Sell;
    Hero* leader = caravan.Leader();
    return price * count * (0.9 + 0.005 * getMathSQRT(caravan.getMonths())) *
           (0.4 * luck() + 0.8 + (leader && leader->ShangCai > 0 ? 0.2 : 0));
}
static int saleIn(const Army& caravan, const City& market, Luck luck) {
    return cargoValue(caravan, [&](Speciality& goods, double count) {
        double glut = market.getSpecialitySellPriceByStore(goods.Name);
        return std::max(
            0.0, std::ceil(yield(caravan, market, goods, count, luck) * std::max(0.2, 1 - 0.1 * glut)));
    });
}
int Army::getSpecialitySellPrice(CityId id) const {
    City* market = getCity(id);
    return market && getCity(FromCity) ? saleIn(*this, *market, randomReal) : getSpecialityBuyPrice();
}
int expectedSale(const Army& caravan, const City& market) {
    return saleIn(caravan, market, [] { return 0.5; });
}
int Army::getSpecialitySellPriceToFood(CityId id) const {
    City* market = getCity(id);
    if (!market) return 0;
    return cargoValue(*this, [&](Speciality& goods, double count) {
        return City::isFood(goods.Name) ? cut(std::ceil(yield(*this, *market, goods, count, randomReal)) / 10)
                                        : 0;
    });
}
