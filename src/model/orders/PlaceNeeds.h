#pragma once
#include "core/Text.h"
#include "data/PlaceKinds.h"
#include "model/city/City.h"
#include "model/influence/Influence.h"
#include "model/orders/Counsel.h"

/// Nothing speaks against an order there, neither in the menus nor as its form opens.
template <class Order> bool canBeGiven(const City& city) {
    if constexpr (requires { Order::refusalAt(city); })
        if (!Order::refusalAt(city).empty()) return false;
    return Order::proposal(city).refusal().empty();
}
/// Words alone where it can't be given.
template <class Order> Counsel advise(const std::string& words, Matter matter, const City& city) {
    if (!canBeGiven<Order>(city)) return {words};
    return {words, matter, city.CityID};
}

/// What a place of ours needs. Each function adds what there is to say of its matter, if there is anything;
/// Counsel.cpp asks them one after another, the most urgent first.
struct PlaceNeeds {
    const City& city;
    const Influence* power = city.getInfluence();
    const std::string men = doNumber(city.getArmyCount());
    const bool hasArmies = !city.getCityFightArmyList().empty(),
               isCity = city.isMatchCityLook(PlaceKind::AnyCity), // other places grow by themselves
        isHungry = power && power->isFoodShort;
    std::vector<Counsel> all = {};

    template <class Order> void suggest(const std::string& words, Matter matter) {
        all.push_back(advise<Order>(words, matter, city));
    }
    bool isSeat() const; ///< what concerns the whole realm is said there alone

    // CounselOnWar.cpp
    void holdOut(const Army* enemy);
    void rescueNeighbour(), makeFriends(), findLeader(), fillUp(), raise(), callGeneral(), march();
    // CounselOnMen.cpp
    void garrison(), recruitMore();
    // CounselOnPeople.cpp
    void keepLoyal(), appoint(), employ(), honour(), findPeople();
    // CounselOnGoods.cpp
    void buyGoods(), setTaxes(), fetchGoods(), govern(), research();

  private:
    void meet(const std::string& text, const Threat& threat);
    bool canMarch(HeroId coming = {}) const;
};

Counsel counselToTake(const City& city);                ///< one that isn't ours
Counsel feed(const City& city, const Influence& power); ///< its men
std::string whyFoodWaits(const City& city); ///< for the next ten days; "" when it can be bought today
int recruits(const City& city);             ///< men whom an official can still call to arms there, this round
