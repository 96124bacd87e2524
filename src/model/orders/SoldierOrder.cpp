#include "model/orders/SoldierOrder.h"
#include "core/Distance.h"
#include "core/GlobalConstant.h"
#include "core/Numbers.h"
#include "core/Text.h"
#include "data/Lookup.h"
#include "data/PlaceKinds.h"
#include "data/StoryInfo.h"
#include "model/city/City.h"
#include "model/city/Expedition.h"
#include "model/court/Loans.h"
#include "model/hero/Hero.h"
#include "model/influence/Announce.h"
#include "model/influence/Kin.h"
#include "model/orders/ArmyOrder.h"
#include "model/orders/Envoys.h"
#include "model/orders/Rescue.h"
#include <algorithm>
#include <climits>
#include <cmath>
#include <tuple>

/// The place that can send men to a foreign one.
static const City* senderFor(const City& target) {
    const Influence* player = getInfluence(GlobalConstant::InfluenceID);
    const City* nearest = nullptr;
    auto merit = [&](const City& place) {
        return std::pair(place.ArmyCount + place.NormalSoldier > 0 && !envoysAt(place).empty(),
                         -getLineDistance(place.nX - target.nX, place.nY - target.nY));
    };
    if (player)
        for (const City* place : player->getCityList())
            if (!nearest || merit(*place) > merit(*nearest)) nearest = place;
    return nearest;
}

/// So many men, under whoever is missed least: else a general who has been called to raise an army here would
/// lead them.
static void entrust(SoldierOrder& order, const City& from, int men, bool hurries) {
    const int wanted = men > 0 ? men : INT_MAX;
    auto merit = [&](const Hero& one) {
        return std::tuple(!ArmyOrder::isOnlyGeneral(from, one), one.HeroID != from.LeaderID,
                          hurries && one.ShenSu > 0, std::min(one.ArmyCount, wanted), -one.getHeroTotal());
    };
    const Hero* best = nullptr;
    for (const Hero* one : forErrands(envoysAt(from)))
        if (!best || merit(*one) > merit(*best)) best = one;
    order.officer = best ? best->HeroID : HeroId();
    order.soldiers = std::max(0, std::min(men, order.mostSoldiers()));
}

/// Where a neighbour is in greater danger than his men can meet, and how many this place can spare for him.
static std::pair<CityId, double> neediestBeside(const City& city) {
    const Influence* power = city.getInfluence();
    std::pair<CityId, double> neediest;
    double spare = 0;
    for (const auto& one : power ? power->getInfluenceDangerousCity() : std::vector<Influence::Danger>())
        if (one.city == &city) // it stays as strong as whoever threatens it
            spare = std::max(0.0, std::min(one.surplus, city.getArmyCount() - one.danger));
        else if (city.NearCity.has(one.city->CityID) && -one.surplus > neediest.second)
            neediest = {one.city->CityID, -one.surplus};
    neediest.second = std::min(neediest.second, spare);
    return neediest;
}

SoldierOrder SoldierOrder::proposal(const City& city) {
    SoldierOrder order;
    const City* from = &city;
    double wanted = 0;
    if (city.isOfPlayer()) {
        std::tie(order.to, wanted) = neediestBeside(city);
        if (const auto near = city.getNearCity2Influence(city.InfluenceID); !order.to && !near.empty())
            order.to = (*std::ranges::min_element(near, {}, &City::ArmyCount))->CityID;
    } else {
        order.to = city.CityID, order.comesHome = false, from = senderFor(city);
        wanted = from ? from->ArmyCount / 3 : 0; // who is to hold a place that has yet to be taken
    }
    if (!from) return order;
    order.from = from->CityID;
    const int spare = std::min(from->ArmyCount / 3 * 2, from->getArmyCount() - menToHold(*from));
    entrust(order, *from, std::min(spare, int(wanted)) / 100 * 100, false);
    return order;
}

int SoldierOrder::wantedIn(const City& city) {
    return city.isMatchCityLook(PlaceKind::SettledPlace) ? city.People / 30 : 0;
}
int SoldierOrder::spareIn(const City& city) {
    return std::max(0, std::min(city.ArmyCount - wantedIn(city), city.getArmyCount() - menToHold(city)));
}
SoldierOrder SoldierOrder::proposal(const City& city, const City& goal) {
    SoldierOrder order{city.CityID, goal.CityID};
    const Threat threat = Threat::to(goal);
    const int wanted = std::max({wantedIn(goal), cut(threat.men), menToHold(goal)});
    const int lacking = (wanted - goal.getArmyCount() + 99) / 100 * 100;
    entrust(order, city, std::min(lacking, spareIn(city)), !threat.armies.empty());
    return order;
}

std::string SoldierOrder::refusalAt(const City& city) {
    const Influence* player = getInfluence(GlobalConstant::InfluenceID);
    if (!player || !senderFor(city)) return "我方没有可以出兵的据点。";
    return city.InfluenceID && player->isLeagueWithInfluence(city.InfluenceID) ? "此地属于我方盟友。" : "";
}

int SoldierOrder::led() const {
    const Hero* hero = getHero(officer);
    return hero ? hero->ArmyCount : 0;
}
int SoldierOrder::mostSoldiers() const {
    const City* place = getCity(from);
    return place ? std::max(0, std::min(place->ArmyCount, led() - conscripts)) : 0;
}
int SoldierOrder::mostConscripts() const {
    const City* place = getCity(from);
    return place ? std::max(0, std::min(place->NormalSoldier, led() - soldiers)) : 0;
}
int SoldierOrder::tooMany() const {
    const City* there = getCity(to);
    if (!there || !there->isOfPlayer()) return 0;
    const int serving = std::max(0, soldiers - roomForSoldiers(*there)) + conscripts;
    return std::max(0, there->NormalSoldier + serving - City::MAX_NORMALSOLDIER);
}
int SoldierOrder::days() const {
    const City *here = getCity(from), *there = getCity(to);
    const int march = here && there ? marchingDays(*here, *there, getHero(officer)) : 0;
    return byPost ? (march + 2) / 3 : march;
}
double SoldierOrder::food() const { return std::ceil(double(soldiers + conscripts) * days() / 50); }

std::string SoldierOrder::refusal() const {
    const City *here = getCity(from), *there = getCity(to);
    if (!here || !here->isOfPlayer()) return "此地不归我方管辖。";
    if (here->ArmyCount + here->NormalSoldier <= 0) return here->Name + "既无驻军，也无兵役。";
    if (std::string why = envoyRefusal(*here, officer); !why.empty()) return why;
    if (std::string why = comesHome ? "" : Loan::binds(*getHero(officer)); !why.empty()) return why;
    if (!there || there == here) return "请选择目标据点！";
    if (!there->isOfPlayer())
        if (std::string why = refusalAt(*there); !why.empty()) return why;
    if (soldiers < 0 || conscripts < 0 || soldiers + conscripts <= 0) return "请选择兵力。";
    if (soldiers > here->ArmyCount || conscripts > here->NormalSoldier) return "此地没有这么多兵力。";
    if (soldiers + conscripts > led()) return "此人至多能带" + std::to_string(led()) + "人。";
    if (days() <= 0) return "没有通往" + there->Name + "的道路。";
    return here->getInfluence()->Food < food() ? "粮食不足！" : "";
}

Outcome SoldierOrder::carryOut() const {
    if (std::string why = refusal(); !why.empty()) return refused(why);
    City &here = *getCity(from), &there = *getCity(to);
    Hero& leader = *getHero(officer);
    const int journey = days();
    const double eaten = food();
    if (!comesHome) leaveSeats(leader);
    if (!send(here, there, {soldiers, conscripts, &leader, comesHome}, journey))
        return refused("部队未能出发。");
    Influence& power = *here.getInfluence();
    power.setFood(-eaten);
    bookFood(power, "armyuse", eaten);
    return done("遵命，臣即刻率" + doNumber(soldiers + conscripts) + "人前往" + there.Name + "，约" +
                std::to_string(journey) + "日抵达。");
}
