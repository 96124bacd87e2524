#include "model/orders/RewardOrder.h"
#include "data/Lookup.h"
#include "data/StoryInfo.h"
#include "model/city/City.h"
#include "model/hero/Hero.h"
#include "model/influence/Influence.h"
#include "model/city/Treasury.h"
#include <algorithm>

std::span<const RewardOrder::Purse> RewardOrder::purses() {
    static constexpr Purse all[] = {{1000, 3}, {3000, 5}, {10000, 10}};
    return all;
}

/// What speaks against treating these people in the same way, whatever it is.
static std::string refusalOf(CityId city, const std::vector<HeroId>& people,
                             const std::vector<Hero*>& offered, double cost) {
    if (people.empty()) return "请选择人物！";
    for (HeroId id : people)
        if (!std::ranges::count(offered, getHero(id)))
            return (getHero(id) ? getHero(id)->getFullName() : "此人") + "已另有安排。";
    const Influence* power = getCity(city)->getInfluence();
    return power && power->Money < cost ? "金钱不足！" : "";
}
static void please(Hero& hero, int loyalty) {
    hero.setHeroAction(true);
    hero.updateHeroHonor(loyalty);
}

std::vector<Hero*> RewardOrder::offered(const City& city) {
    auto all = story().getHeroLowHonor(city.InfluenceID);
    std::erase_if(all, [](const Hero* hero) { return hero->isInfluenceLeader(); });
    return all;
}
std::string RewardOrder::refusalAt(const City& city) {
    return offered(city).empty() ? "没有未行动而忠诚不足的官员。" : "";
}
RewardOrder RewardOrder::proposal(const City& city) {
    RewardOrder order{city.CityID};
    const Influence* power = city.getInfluence();
    if (!power) return order;
    auto all = offered(city);
    std::ranges::stable_sort(all, {}, [](const Hero* hero) { return hero->Honor; });
    for (const Hero* hero : all)
        if ((hero->Honor < Hero::LOYAL || order.people.empty()) &&
            order.cost() + purses()[0].money <= power->Money / 10)
            order.people.push_back(hero->HeroID);
    while (order.purse + 1 < int(purses().size()) &&
           double(order.people.size()) * purses()[std::size_t(order.purse) + 1].money <= power->Money / 10)
        ++order.purse;
    return order;
}
std::string RewardOrder::refusal() const {
    const City* place = getCity(city);
    if (!place || !place->isOfPlayer()) return "此地不归我方管辖。";
    if (std::string why = refusalAt(*place); !why.empty()) return why;
    return refusalOf(city, people, offered(*place), cost());
}
Outcome RewardOrder::carryOut() const {
    if (std::string why = refusal(); !why.empty()) return refused(why);
    const City& place = *getCity(city);
    Influence& power = *place.getInfluence();
    const City* capital = power.getCapital();
    const Purse& each = purses()[std::size_t(purse)];
    for (HeroId id : people) {
        Hero& hero = *getHero(id);
        const City* home = hero.getPosition(); // who is in the field has it sent to the capital
        if (!home) home = capital ? capital : &place;
        power.setMoney(-each.money);
        hero.addExtraContent(Holding::Money, home->CityID,
                             hero.getExtraContent(Holding::Money, home->CityID) + each.money);
        please(hero, each.loyalty);
    }
    return done("谢陛下厚赐！臣等敢不尽心竭力。");
}

std::vector<Hero*> BanquetOrder::offered(const City& city) {
    auto all = RewardOrder::offered(city);
    std::erase_if(all, [&](const Hero* hero) { return hero->Position != city.CityID; });
    return all;
}
std::string BanquetOrder::refusalAt(const City& city) {
    return offered(city).empty() ? "此地没有未行动而忠诚不足的官员。" : "";
}
BanquetOrder BanquetOrder::proposal(const City& city) {
    BanquetOrder order{city.CityID};
    for (const Hero* hero : offered(city)) order.people.push_back(hero->HeroID);
    return order;
}
int BanquetOrder::loyalty() const {
    const City* place = getCity(city);
    const Influence* power = place ? place->getInfluence() : nullptr;
    const Hero* host = power ? power->Leader() : nullptr;
    return host && host->Position == city ? 6 : 4;
}
std::string BanquetOrder::refusal() const {
    const City* place = getCity(city);
    if (!place || !place->isOfPlayer()) return "此地不归我方管辖。";
    if (std::string why = refusalAt(*place); !why.empty()) return why;
    return refusalOf(city, people, offered(*place), cost());
}
Outcome BanquetOrder::carryOut() const {
    if (std::string why = refusal(); !why.empty()) return refused(why);
    spendOn(*getCity(city), cost());
    for (HeroId id : people) please(*getHero(id), loyalty());
    return done("谢陛下赐宴！今日君臣同乐，不醉不归。");
}
