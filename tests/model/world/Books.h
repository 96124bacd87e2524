#pragma once
#include "data/Lookup.h"
#include "data/StoryInfo.h"
#include "model/army/Army.h"
#include "model/army/ArmyTasks.h"
#include "model/city/City.h"
#include "model/city/Foundation.h"
#include "model/city/Settlers.h"
#include "model/city/Supplies.h"
#include "model/court/ForeignGoods.h"
#include "model/court/Forging.h"
#include "model/court/Resettlement.h"
#include "model/court/Tombs.h"
#include "model/goods/Item.h"
#include "model/goods/Speciality.h"
#include "model/hero/Hero.h"
#include "model/influence/Influence.h"
#include "model/trade/Purchases.h"
#include "model/trade/StationActions.h"
#include <numeric>

/// What all powers, places, armies and people have together. Orders move it: none of it may come from nothing
/// or vanish.

template <class Kind, class Count> double underWay(Count count) {
    double all = 0;
    for (const Action* order : running<Kind>()) all += count(contentOf<Kind>(*order));
    return all;
}

/// People, conscripts, soldiers, wounded and captives, and all whom an order has sent somewhere.
inline std::int64_t everybody() {
    double all = 0;
    for (const City& one : story().tCity)
        all += double(one.People) + one.NormalSoldier + one.ArmyCount + one.HurtSoldier;
    for (const Army& one : story().tArmy) all += one.getArmyCount() + one.getHurtSoldier() + one.Captive;
    auto convoy = [](const StationSupport& sent) {
        double men = 0;
        for (auto& part : sent.men) men += part.count;
        for (int wounded : sent.wounded.value_or(std::vector<int>())) men += wounded;
        return men;
    };
    all += underWay<Transfer>(
        [](auto sent) { return double(sent.soldiers.value_or(0)) + sent.conscripts.value_or(0); });
    all += underWay<Reinforcement>([](auto sent) { return sent.total; });
    all += underWay<SupportConvoy>(convoy) + underWay<SupportReturn>(convoy);
    all += underWay<Migration>([](auto sent) { return sent.people; });
    all += underWay<Resettlement>([](auto sent) { return sent.people; });
    all += underWay<Forging>([](auto armed) { return armed.army.getArmyCount(); });
    all += underWay<TombDig>([](auto dig) { return dig.men; });
    return std::int64_t(all + underWay<Plunder>([](auto raid) { return raid.soldiers; }));
}

/// In treasuries, places, caravans and purses, and what settlers will build with.
inline double everybodysMoney() {
    double all = 0;
    for (const Influence& one : story().tInfluence) all += one.Money;
    for (const City& one : story().tCity) all += one.getExtraContent(City::money);
    for (const Army& one : story().tArmy)
        if (one.kind() == Army::Caravan) all += one.getBusinessFund();
        else if (one.kind() == Army::Settlers) all += setAsideFor(one).money;
    for (const Hero& one : story().tHero)
        for (auto& [city, owned] : one.ExtraContent.properties) all += owned.money;
    return all;
}

inline double everybodysGrain() {
    double all = 0;
    for (const Influence& one : story().tInfluence) all += one.Food;
    return all;
}

/// In stores, markets and caravans, with settlers, and what is bought and on its way.
inline double everybodysGoods() {
    double all = 0;
    for (const City& one : story().tCity)
        for (auto& goods : one.Store.goods) all += goods.count;
    for (const Speciality& one : story().tCitySpeciality) all += one.Count;
    auto count = [](double sum, auto& load) { return sum + load.count; };
    for (const Army& one : story().tArmy)
        if (one.kind() == Army::Caravan) {
            const auto loads = City::cargo(one);
            all = std::accumulate(loads.begin(), loads.end(), all, count);
        } else if (one.kind() == Army::Settlers)
            for (auto& [goods, kept] : setAsideFor(one).used) all += kept;
    all += underWay<GoodsDelivery>(
        [&](auto sent) { return std::accumulate(sent.loads.begin(), sent.loads.end(), 0.0, count); });
    return all + underWay<FriendsGoods>([](auto bought) { return bought.count; });
}

/// That somebody has, or that lie hidden and can be found: there go those of a fallen ruler.
inline double everybodysTreasures() {
    double all = 0;
    for (const Item& one : story().tItem) all += one.isShow > 0 || (one.isShow == 0 && one.DiscoverType == 1);
    return all;
}
