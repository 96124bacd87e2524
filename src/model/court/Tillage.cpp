#include "model/court/Tillage.h"
#include "core/Distance.h"
#include "core/GlobalConstant.h"
#include "core/Numbers.h"
#include "core/Text.h"
#include "data/Lookup.h"
#include "data/StoryInfo.h"
#include "model/city/City.h"
#include "model/city/Harvest.h"
#include "model/court/Meeting.h"
#include "model/hero/Hero.h"
#include "model/influence/Announce.h"
#include <algorithm>
#include <cmath>

template <> const bool runs<Tillage> = enterKind<Tillage>();

double Tillage::wages() const { return std::ceil(land * wage); }
void Tillage::giveBack() const {
    if (City* city = getCity(place))
        city->addExtraContent(City::employ_fields, city->getExtraContent(City::employ_fields) - land);
}

bool Tillage::onDay(Action& order) {
    if ((order.Days - 1) % 10 != 0) return true;
    City* city = getCity(place);
    Influence& power = *getInfluence(order.InfluenceID);
    const double paid = std::min(wages(), double(power.Money));
    power.setMoney(-paid);
    city->addExtraContent(City::money, city->getExtraContent(City::money) + paid);
    bookMoney(power, "field2employ", paid);
    city->setCityData2UseMoney(paid);
    if (story().isSecRoundOfMonth() && isHarvest(city->getCityRipe(), story().nGameMonth))
        power.setFood(food), bookFood(power, "field2employ", food);
    return true;
}
std::string Tillage::line() const {
    const City* city = getCity(place);
    return city ? city->Name + "雇耕官田" + std::to_string(land) + "亩，每次收成军粮" + std::to_string(food) +
                      "石。"
                : "";
}

std::vector<City*> TillageOrder::places() {
    std::vector<City*> all;
    if (courtPower()) all = courtPower()->getCityList();
    std::erase_if(all, [](const City* city) { return !running<Tillage>(city->CityID).empty(); });
    return all;
}

double TillageOrder::price() const {
    const City* city = getCity(place);
    const Influence* power = city ? city->getInfluence() : nullptr;
    if (!power || power->FoodPrice <= 0) return 0;
    const double pay = 1 + wages[wage].factor * terms[term].factor *
                               (getMathSQRT(city->getBoom()) + city->GongYe * 0.01 + city->ShangYe * 0.01) /
                               (power->FoodPrice + city->getExtraContent(City::household_farm) * 0.004 +
                                city->getExtraContent(City::household) * 0.001);
    return std::floor(pay * 100 + 0.5) / 100;
}
int TillageOrder::harvest() const {
    const City* city = getCity(place);
    const Influence* power = city ? city->getInfluence() : nullptr;
    if (!power || power->FoodPrice <= 0) return 0;
    const double skill = city->NongGeng * 0.5 + city->XuMu * 0.5 + city->NongYe + city->XueShu * 0.3;
    return cut((0.5 + wages[wage].factor * 0.1) * city->getExtraContent(City::earth) * skill * 0.001 *
               (1 + city->getCityRipe() * 0.15) * city->getLevelValue2Food() * land);
}
int TillageOrder::most() const {
    const City* city = getCity(place);
    const Hero* hero = getHero(official);
    const Influence* power = city ? city->getInfluence() : nullptr;
    if (!power || !hero || power->FoodPrice <= 0) return 0;
    const double households = city->getExtraContent(City::household_farm) * 6 +
                              city->getExtraContent(City::household) * 2,
                 wits = hero->Intelligence * 0.4 + hero->Knowledge * 0.2 + (hero->GongXin > 0 ? 20 : 0);
    return std::max(0,
                    std::min({city->getOfficalField(),
                              cutDown(getMathSQRT(households * wages[wage].factor * terms[term].factor) * 10),
                              cutDown(power->Famous * 2 + wits * wits)}));
}

TillageOrder TillageOrder::proposal() {
    TillageOrder order;
    order.wage = 2, order.term = 4;
    const auto all = places();
    auto reach = [&](const Hero& hero) {
        return hero.Intelligence * 0.4 + hero.Knowledge * 0.2 + (hero.GongXin > 0 ? 20 : 0);
    };
    if (const Hero* able = bestForErrand(officials(), reach)) order.official = able->HeroID;
    auto harvest = [order](const City& city) {
        TillageOrder trial = order;
        trial.place = city.CityID, trial.land = trial.most();
        return trial.harvest();
    };
    if (const City* best = bestOf(all, harvest)) order.place = best->CityID;
    return order;
}
std::vector<Hero*> TillageOrder::officials() {
    return Meeting::held() ? Meeting::held()->free() : std::vector<Hero*>();
}

double TillageOrder::wagesInAll() const {
    return Tillage{place, land, 0, std::floor(price())}.wages() * terms[term].days / 10;
}
double TillageOrder::grainInAll() const {
    const City* city = getCity(place);
    return city ? double(harvest()) * city->getCityRipe() * terms[term].days / 360 : 0;
}
/// What the same grain costs on the market.
static double priceOfGrain(const TillageOrder& order) {
    const Influence* power = courtPower();
    return power && power->FoodPrice > 0 ? std::ceil(order.grainInAll() / power->FoodPrice) : 0;
}
Prospects TillageOrder::prospects() const {
    const City* city = getCity(place);
    const Tillage contract{place, land, harvest(), std::floor(price())};
    return {{"官田面积", std::to_string(city ? city->getOfficalField() : 0)},
            {"佃户数量", doNumber(city ? city->getExtraContent(City::household_farm) : 0)},
            {"土地质量", doNumber(city ? city->getExtraContent(City::earth) : 0)},
            {"年熟次数", std::to_string(city ? city->getCityRipe() : 0)},
            {"每亩工钱", doNumber(price())},
            {"每旬支付", doNumber(contract.wages(), 2, "两")},
            {"工钱共计", doNumber(wagesInAll(), 2, "两")},
            {"收成产量", doNumber(harvest(), 2, "石")},
            {"共收军粮", doNumber(grainInAll(), 2, "石")},
            {"市上购粮", doNumber(priceOfGrain(*this), 2, "两")}};
}
std::string TillageOrder::advice() const {
    return (wagesInAll() > priceOfGrain(*this) ? "工钱高于粮价，不如在市上购粮。" : "") +
           std::string("工钱只付整数，每亩每旬") + std::to_string(cutDown(price())) +
           "两，进入当地百姓的存银；收成归国库。";
}

std::string TillageOrder::refusal() const {
    if (!Meeting::held()) return "此事须在朝会上议定。";
    if (!std::ranges::count(officials(), official, &Hero::HeroID)) return "请选择执行人物。";
    if (!std::ranges::count(places(), place, &City::CityID)) return "请选择城市。";
    if (most() <= 0) return "此地没有可以雇耕的官田。";
    return land <= 0 || land > most() ? "请选择雇耕土地面积。" : "";
}
Outcome TillageOrder::carryOut() const {
    if (std::string why = refusal(); !why.empty()) return refused(why);
    const int food = harvest();
    if (!Meeting::held()->commission(Tillage{place, land, food, std::floor(price())}, terms[term].days,
                                     official))
        return refused("此事未能施行。");
    City& city = *getCity(place);
    city.addExtraContent(City::employ_fields, city.getExtraContent(City::employ_fields) + land);
    return done("陛下，已雇耕官田" + std::to_string(land) + "亩，预计每次收成军粮" + std::to_string(food) +
                "石。");
}
