#include "model/court/FieldSale.h"
#include "core/Numbers.h"
#include "core/Text.h"
#include "data/Lookup.h"
#include "model/city/City.h"
#include "model/court/Agenda.h"
#include "model/court/Meeting.h"
#include "model/hero/Hero.h"
#include "model/influence/Influence.h"
#include <algorithm>
#include <cmath>

std::vector<Hero*> FieldSale::officials() {
    return Meeting::held() ? Meeting::held()->free() : std::vector<Hero*>();
}
std::vector<City*> FieldSale::places() {
    const Influence* power = courtPower();
    return power ? power->getCityList() : std::vector<City*>();
}
std::vector<City*> FieldSale::asked() const {
    if (everywhere) return places();
    City* one = getCity(place);
    return one ? std::vector{one} : std::vector<City*>();
}

FieldSale FieldSale::proposal() {
    FieldSale sale;
    if (const Hero* seller = bestForErrand(officials(), [](const Hero& hero) {
            return FieldSale{hero.HeroID, places().empty() ? CityId() : places()[0]->CityID}.most();
        }))
        sale.official = seller->HeroID;
    auto value = [&](const City& city) {
        const double price = city.getFieldPrice();
        return std::min(price * FieldSale{sale.official, city.CityID}.most(),
                        city.getExtraContent(City::money));
    };
    if (const City* best = bestOf(places(), value)) sale.place = best->CityID;
    return sale;
}

int FieldSale::most() const {
    const City* city = getCity(place);
    const Hero* hero = getHero(official);
    const Influence* power = city ? city->getInfluence() : nullptr;
    if (!power || !hero) return 0;
    const double owned = city->getOfficalField(),
                 trust = power->Famous * 2 + city->MinZhong * 1.3 + city->ZhiAn * 1.5 +
                         city->getExtraContent(City::household) * 3,
                 wits = hero->Intelligence + hero->Knowledge * 0.5 + (hero->ShangCai > 0 ? 60 : 0) +
                        (hero->GongXin > 0 ? 40 : 0);
    return std::min({city->getOfficalField(), cutDown(owned * (trust + owned) / (1 + trust + city->Area)),
                     cutDown(power->Famous * 2 + wits * wits)});
}
double FieldSale::price() const {
    const City* city = getCity(place);
    return city ? city->getFieldPrice() : 0;
}

static int landFrom(const City& city, int land) { return std::clamp(city.getOfficalField(), 0, land); }
/// What a place pays for it; 0 when its people can't.
static double paidBy(const City& city, int land) {
    const double price = std::floor(city.getFieldPrice() * landFrom(city, land));
    return city.getExtraContent(City::money) >= price ? price : 0;
}
double FieldSale::estimate() const {
    double all = 0;
    for (const City* city : asked()) all += std::ceil(city->getFieldPrice() * landFrom(*city, land));
    return all;
}
double FieldSale::income() const {
    double all = 0;
    for (const City* city : asked()) all += paidBy(*city, land);
    return all;
}

Prospects FieldSale::prospects() const {
    const City* city = getCity(place);
    auto number = [city](auto value) { return city ? doNumber(value(*city)) : std::string("0"); };
    return {{"耕地面积", number([](const City& c) { return c.Area; })},
            {"私田面积", number([](const City& c) { return c.getExtraContent(City::private_fields); })},
            {"官田面积", number([](const City& c) { return c.getOfficalField(); })},
            {"农民数量", number([](const City& c) { return c.getCityFarmer(); })},
            {"农户数量", number([](const City& c) { return c.getExtraContent(City::household); })},
            {"往年亩产", number([](const City& c) { return c.getCityPerFoodWithoutTax(); })},
            {"土地质量", number([](const City& c) { return c.getExtraContent(City::earth); })},
            {"年熟次数", number([](const City& c) { return c.getCityRipe(); })},
            {"当前粮价",
             number([](const City& c) { return c.getInfluence() ? c.getInfluence()->FoodPrice : 0; })},
            {"每亩单价", doNumber(price())},
            {"合共收入", doNumber(estimate(), 2, "两")}};
}
std::string FieldSale::advice() const {
    const double paid = income();
    return paid < estimate() - double(asked().size())
               ? "这是估价。买田的钱出自当地百姓，眼下他们只拿得出" + doNumber(paid, 2, "两") + "。"
               : "买田的钱出自当地百姓。售出的官田从此是私田。";
}

std::string FieldSale::refusal() const {
    const Meeting* court = Meeting::held();
    if (!court) return "朝会已经结束。";
    for (auto barred : {agendaItem(18).off, agendaItem(18).refusal})
        if (std::string why = barred(*court); !why.empty()) return why;
    if (!std::ranges::count(officials(), getHero(official))) return "请选择执行人物。";
    if (!std::ranges::count(places(), getCity(place))) return "请选择城市。";
    if (most() <= 0) return "此地没有可以出售的官田。";
    return land <= 0 || land > most() ? "请选择官田出售面积。" : "";
}
Outcome FieldSale::carryOut() const {
    if (std::string why = refusal(); !why.empty()) return refused(why);
    Meeting& court = *Meeting::held();
    double sold = 0, money = 0;
    for (City* city : asked()) {
        const int area = landFrom(*city, land);
        const double price = std::floor(city->getFieldPrice() * area);
        if (area <= 0 || city->getExtraContent(City::money) < price) continue;
        city->addExtraContent(City::money, city->getExtraContent(City::money) - price);
        city->addExtraContent(City::private_fields, city->getExtraContent(City::private_fields) + area);
        sold += area, money += price;
    }
    court.getPower()->setMoney(money);
    court.settle(official);
    return done("陛下，已出售官田" + std::to_string(cut(sold)) + "亩，共收入金钱" +
                std::to_string(cut(money)) + "两。");
}
