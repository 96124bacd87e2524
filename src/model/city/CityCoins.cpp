#include "core/Distance.h"
#include "core/GlobalConstant.h"
#include "core/Numbers.h"
#include "core/Random.h"
#include "data/Lookup.h"
#include "data/StoryInfo.h"
#include "data/codes/People.h"
#include "model/city/City.h"
#include "model/city/Season.h"
#include "model/hero/Captives.h"
#include "model/influence/Dealings.h"
#include "model/hero/Affinity.h"
#include "model/hero/Hero.h"
#include "model/influence/Announce.h"
#include "model/influence/Influence.h"
#include "model/world/World.h"

/// How the coins of the people move: interest between them and the state, and trade between the player's
/// places. Also who leaves a place on his own: settlers from a crowded city, a prisoner from his cell.

void City::refreshCityDebitAndCredit() {
    Influence* power = getInfluence();
    if (!power) return;
    auto book = [&](const char* key, double amount) {
        if (isOfPlayer() && GlobalConstant::world) GlobalConstant::world->addUseMoney(key, amount);
    };
    auto& extra = ExtraContent;
    if (extra.debit_coin > 0) { // the state owes the place
        double interest = std::ceil(extra.debit_coin * 0.0012);
        if (power->Money < interest) extra.debit_coin = std::ceil(extra.debit_coin * 1.001);
        else {
            power->setMoney(-interest);
            extra.money += interest;
            book("debitrate", interest);
        }
    }
    if (extra.credit_coin > 0) { // the place owes the state
        double interest = std::ceil(extra.credit_coin * 0.0015);
        if (extra.money < interest) extra.credit_coin = std::ceil(extra.credit_coin * 1.001);
        else {
            extra.money -= interest;
            power->setMoney(interest);
            book("creditrate", interest);
        }
    }
}

/// Shares an amount out among places; nothing is created or lost.
static void shareOut(City& giver, const Cities& receivers, double amount) {
    if (receivers.empty() || amount <= 0) return;
    double share = std::ceil(amount / double(receivers.size())), rest = amount;
    for (City* receiver : receivers) {
        double part = std::min(share, rest);
        receiver->ExtraContent.money += part;
        rest -= part;
    }
    giver.ExtraContent.money -= amount;
}
static double tenthOrMore(const City& giver) {
    return std::trunc(giver.ExtraContent.money * (0.1 + 0.1 * randomReal()));
}

/// Own neighbours of a kind that have less than the giver.
static Cities poorerNeighbours(const City& giver, int kind) {
    Cities near = giver.getNearCity2Influence(giver.InfluenceID);
    std::erase_if(near, [&](City* c) {
        return !c->isMatchCityLook(kind) || c->ExtraContent.money >= giver.ExtraContent.money;
    });
    return near;
}

void City::setCityCoin2AreaCity1() {
    if (!isOfPlayer() || !isMatchCityLook(PlaceKind::StateWork)) return;
    Cities cities = story().getAllCityFromArea2Influence(AreaID, InfluenceID);
    std::erase_if(cities, [&](City* c) { return c == this || !c->isMatchCityLook(PlaceKind::AnyCity); });
    shareOut(*this, cities, std::trunc(ExtraContent.money * 0.5));
}
void City::setCityCoin2AreaCity2() {
    if (!isOfPlayer() || !isMatchCityLook(PlaceKind::AnyCity)) return;
    shareOut(*this, poorerNeighbours(*this, PlaceKind::SmallPlace), tenthOrMore(*this));
}
void City::setCityCoin2AreaCity3() {
    if (!isOfPlayer()) return;
    bool market = isMatchCityLook(PlaceKind::Market);
    if (market || isMatchCityLook(PlaceKind::SmallPlace))
        shareOut(*this, poorerNeighbours(*this, PlaceKind::AnyCity), tenthOrMore(*this));
    if (!market && !isMatchCityLook(PlaceKind::PassLook) && !isMatchCityLook(PlaceKind::TrainingLook)) return;
    double amount = std::trunc(ExtraContent.money * 0.8);
    if (amount <= 0) return;
    Cities places = story().getInfluenceCity(InfluenceID, PlaceKind::SettledPlace);
    std::erase(places, this);
    places = randomSort(places);
    if (places.empty()) return;
    City* chosen = places.front();
    for (City* place : places)
        if (getLineDistance(place->nX - nX, place->nY - nY) < 2000) {
            chosen = place;
            break;
        }
    shareOut(*this, {chosen}, amount);
}

double landless(const City& city) {
    return std::max(0.0, double(city.People) + city.NormalSoldier - city.Area);
}
City* newHomeOf(const City& city) {
    if (!city.isOfPlayer() || !city.isAutoBusiness || !city.isMatchCityLook(PlaceKind::AnyCity) ||
        landless(city) <= 0)
        return nullptr;
    City* target = nullptr;
    double most = 0;
    for (City* near : city.getNearCity2Influence(city.InfluenceID)) {
        if (!near->isMatchCityLook(PlaceKind::SettledPlace)) continue; // nobody tills the land of a station
        double land = near->People == 0 ? near->Area : double(near->Area) / near->People;
        if (land > most) most = land, target = near;
    }
    return target;
}
void City::autoImmigrantPeople() {
    City* target = newHomeOf(*this);
    if (!target) return;
    int settlers = std::min(People, cut(landless(*this) * (0.1 + 0.1 * randomReal())));
    People -= settlers;
    dealData();
    target->People = sum(target->People, halfUp(SETTLING * settlers));
    target->Area = sum(target->Area, halfUp((1 - SETTLING) * settlers)); // what they clear
    target->dealData();
}

void City::refreshPrisonerEscape() {
    if (!isOfPlayer() || randomReal() <= 0.5) return;
    Hero* guard = Leader();
    if (!guard) guard = getOfficalByMostTotal();
    if (!guard) return;
    Heroes prisoners = randomSort(getCityPrisoner());
    double watch = guard->getHeroTotal() + ChengFang / 10.0 + ArmyCount / 1000.0;
    for (Hero* man : prisoners) {
        if (watch >= man->getHeroTotal() + 30 * randomReal() + 20.0 * double(prisoners.size())) continue;
        const Influence* home = man->getInfluence();
        const bool isOurs = man->InfluenceID == InfluenceID; // he has no lord to flee to
        const bool refuge = !isOurs && sendHome(*man, *this);
        if (isOurs) man->clearOffical2();
        if (std::abs(guard->Friendly - man->Friendly) > 10) approach(*man, *guard, -randomNumber(1, 10));
        notifyOf(notice::Escape, *man,
                 "从" + Name + "越狱，" + (refuge ? "逃回" + home->InfluenceName : "不知去向"));
        man->setHistory(story().nGameRounds, man->getFullName() + "在" + Name + "越狱逃跑了。");
        return;
    }
}
