#include "model/orders/TransferOrder.h"
#include "core/Distance.h"
#include "data/Lookup.h"
#include "data/PlaceKinds.h"
#include "data/StoryInfo.h"
#include "data/codes/People.h"
#include "model/action/Remembered.h"
#include "model/army/Army.h"
#include "model/city/City.h"
#include "model/city/Expedition.h"
#include "model/court/Loans.h"
#include "model/hero/Hero.h"
#include "model/hero/Journeys.h"
#include "model/orders/Whereabouts.h"
#include "model/influence/Influence.h"
#include "model/influence/Mutiny.h"
#include "model/influence/Throne.h"
#include "model/orders/ArmyOrder.h"
#include "model/orders/Envoys.h"
#include "model/orders/GovernorOrder.h"
#include <algorithm>
#include <tuple>

std::vector<Hero*> TransferOrder::offered(const City& city) {
    return story().getArmyOtherHero(city.InfluenceID, city.CityID);
}
std::string TransferOrder::refusalAt(const City& city) {
    return offered(city).empty() ? "此地没有可以派遣的官员。" : "";
}

/// Where he lives or will soon, be it a town; while he is in the field, his capital.
static const City* homeOfRuler(const Influence& power) {
    const City* home = power.Leader() ? getCity(whereIs(*power.Leader()).city) : nullptr;
    return home && home->InfluenceID == power.InfluenceID ? home : seatOf(power);
}

TransferOrder TransferOrder::proposal(const City& city) {
    TransferOrder order{city.CityID, {}, {}};
    const City* home = city.getInfluence() ? homeOfRuler(*city.getInfluence()) : nullptr;
    for (const Hero* hero : home ? mutineersIn(city) : std::vector<Hero*>()) // under their ruler's eyes
        if (Loan::binds(*hero).empty()) order.to = home->CityID, order.officers.push_back(hero->HeroID);
    if (!order.officers.empty()) return order;
    auto isGoverned = [](const City& one) { return one.Leader() || GovernorOrder::onHisWay(one); };
    auto need = [&](const City* one) {
        const bool isCity = one->isMatchCityLook(PlaceKind::AnyCity);
        return std::tuple(isCity && !isGoverned(*one), isCity, -int(one->getCityOffical().size()),
                          one->People);
    };
    const City* there = nullptr;
    if (city.getInfluence())
        for (const City* place : story().getInfluenceCityWithout(city.InfluenceID, city.CityID))
            if (!there || need(place) > need(there)) there = place;
    if (!there) return order;
    order.to = there->CityID;
    if (isGoverned(*there)) return order;
    const Hero* best = nullptr;
    for (const Hero* hero : offered(city))
        if (hero->isOffical() && hero->IdentityID != identity::Consort && !hero->isCityLeader() &&
            (!best || hero->getHeroTotal() > best->getHeroTotal()) && isToSpare(*hero) &&
            !mightRiseIn(*there, *hero))
            best = hero;
    if (best) order.officers = {best->HeroID};
    return order;
}

int TransferOrder::days() const {
    int days = 0;
    for (HeroId id : officers)
        if (const Hero* hero = getHero(id))
            days = std::max(days, hero->getMoveDays(getCity(to), getCity(from)));
    return days;
}

std::string TransferOrder::refusal() const {
    const City *here = getCity(from), *there = getCity(to);
    if (!here || !here->isOfPlayer()) return "此地不归我方管辖。";
    if (std::string why = refusalAt(*here); !why.empty()) return why;
    if (officers.empty()) return "请选择要派遣的人物。";
    const auto all = offered(*here);
    for (HeroId id : officers) {
        if (std::none_of(all.begin(), all.end(), [=](Hero* one) { return one->HeroID == id; }))
            return (getHero(id) ? getHero(id)->getFullName() : "此人") + "已另有任用。";
        if (std::string why = Loan::binds(*getHero(id)); !why.empty()) return why;
    }
    if (!there) return "请选择目标据点！";
    return there == here || there->InfluenceID != here->InfluenceID ? "只能派往我方的其他据点。" : "";
}

Outcome TransferOrder::carryOut() const {
    if (std::string why = refusal(); !why.empty()) return refused(why);
    const int journey = days();
    for (HeroId id : officers) {
        Hero& hero = *getHero(id);
        leaveSeats(hero);
        hero.setHeroAction(true);
        hero.moveCity(to);
        letSettle(hero);
    }
    return done("遵命，一行人即刻前往" + getCity(to)->Name + "，约" + std::to_string(journey) + "日抵达。");
}

// "传召人才"

std::vector<Hero*> SummonsOrder::offered(const City& city) {
    auto all = officialsOf(city.InfluenceID);
    std::erase_if(all, [&](const Hero* hero) {
        if (hero->isArmyJob() || hero->Position == city.CityID) return true;
        if (hero->getPosition()) return story().isLeaving(hero->HeroID);
        for (const Action* way : running<Journey>(hero->HeroID))
            if (contentOf<Journey>(*way).to == city.CityID) return true; // he is coming already
        const bool travels =
            !running<Journey>(hero->HeroID).empty() || !running<TakingOffice>(hero->HeroID).empty();
        return !travels && whereIs(*hero).known; // an envoy, or on the way with troops
    });
    return all;
}
std::string SummonsOrder::refusalAt(const City& city) {
    return offered(city).empty() ? "别处没有可以传召的官员。" : "";
}
static std::string postOf(const Hero& official) { return "post " + official.HeroID.text(); }
void letSettle(const Hero& official) { remember(postOf(official), 60); }
bool isToSpare(const Hero& official) {
    const City* seat = official.getPosition();
    return !isRemembered(postOf(official)) && !(seat && ArmyOrder::isOnlyGeneral(*seat, official));
}

/// The nearest who can be spared and has time, leaves no post and no place empty, and won't rise here.
static const Hero* nearestFor(const City& city, bool (*fits)(const Hero&)) {
    const Hero* best = nullptr;
    auto merit = [&](const Hero& hero) {
        const City& seat = *hero.getPosition();
        return std::tuple(hero.isAction <= 0, -getLineDistance(seat.nX - city.nX, seat.nY - city.nY),
                          -hero.getHeroTotal()); // of those who live together, whoever is missed least
    };
    for (const Hero* hero : forErrands(SummonsOrder::offered(city)))
        if (const City* seat = hero->getPosition();
            seat && !story().isGovernor(hero->HeroID) && Loan::binds(*hero).empty() &&
            officialsAt(*seat).size() > 1 && fits(*hero) && (!best || merit(*hero) > merit(*best)) &&
            isToSpare(*hero) && !mightRiseIn(city, *hero))
            best = hero;
    return best;
}
/// He can be trusted with men.
static bool isLoyalGeneral(const Hero& hero) {
    return ArmyOrder::isGeneral(hero) && hero.Honor >= Hero::LOYAL;
}
static bool wantsGeneral(const City& city) {
    return std::ranges::any_of(
               city.getCityFightArmyList(),
               [](const Army* army) { return army->awaitsLeader() && !ArmyOrder::filledUp(*army).leader; }) ||
           (ArmyOrder::hasMenFor(city) && !ArmyOrder::hasGeneral(city));
}
const Hero* SummonsOrder::generalFor(const City& city) {
    return wantsGeneral(city) ? nearestFor(city, isLoyalGeneral) : nullptr;
}
SummonsOrder SummonsOrder::proposal(const City& city) {
    const Hero* best = generalFor(city);
    if (!best) best = nearestFor(city, [](const Hero&) { return true; });
    return {city.CityID, best ? std::vector{best->HeroID} : std::vector<HeroId>()};
}
int SummonsOrder::days(const Hero& officer) const {
    return officer.getMoveDays(getCity(to), officer.getPosition());
}
int SummonsOrder::days() const {
    int last = 0;
    for (HeroId id : officers)
        if (const Hero* hero = getHero(id)) last = std::max(last, days(*hero));
    return last;
}
std::string SummonsOrder::refusal() const {
    const City* place = getCity(to);
    if (!place || !place->isOfPlayer()) return "此地不归我方管辖。";
    if (std::string why = refusalAt(*place); !why.empty()) return why;
    if (officers.empty()) return "请选择要传召的人物。";
    const auto all = offered(*place);
    for (HeroId id : officers) {
        if (!std::ranges::count(all, getHero(id)))
            return (getHero(id) ? getHero(id)->getFullName() : "此人") + "已另有任用。";
        if (std::string why = Loan::binds(*getHero(id)); !why.empty()) return why;
    }
    return "";
}
Outcome SummonsOrder::carryOut() const {
    if (std::string why = refusal(); !why.empty()) return refused(why);
    const int journey = days();
    for (HeroId id : officers) {
        Hero& hero = *getHero(id);
        const int his = days(hero);
        leaveSeats(hero);
        hero.setHeroAction(true);
        hero.moveCity2(to, his);
        letSettle(hero);
    }
    return done("遵旨，臣等即刻动身，约" + std::to_string(journey) + "日抵达" + getCity(to)->Name + "。");
}
