#include "model/orders/PostOrder.h"
#include "core/Distance.h"
#include "data/Lookup.h"
#include "data/StoryInfo.h"
#include "data/codes/People.h"
#include "data/rules/RulesCity.h"
#include "model/army/Army.h"
#include "model/city/City.h"
#include "model/hero/Hero.h"
#include "model/influence/Influence.h"
#include "model/orders/Envoys.h"
#include "model/orders/MarchOrder.h"
#include <algorithm>
#include <cmath>

City* PostOrder::cityOf(const City& station) {
    const CityStationRow* row = story().getCityStation(station.CityID);
    City* city = row ? getCity(row->CityID) : nullptr;
    return city && city->InfluenceID == station.InfluenceID ? city : nullptr;
}
City* PostOrder::stationOf(const City& city) {
    for (auto* row : story().getCityStationList())
        if (row->CityID == city.CityID)
            if (City* station = getCity(row->ID); station && station->InfluenceID == city.InfluenceID)
                return station;
    return nullptr;
}
std::vector<City*> PostOrder::starts() const {
    City* here = getCity(station);
    if (!here) return {};
    City* city = cityOf(*here);
    return city ? std::vector{city, here} : std::vector{here};
}
std::vector<City*> PostOrder::goals() const {
    const City* here = getCity(station);
    const Influence* power = here ? here->getInfluence() : nullptr;
    std::vector<City*> all;
    if (power)
        for (City* city : power->getCityList())
            if (city->CityID != from && city != cityOf(*here) && stationOf(*city)) all.push_back(city);
    return all;
}

std::vector<Hero*> PostOrder::travellers() const {
    const City* start = getCity(from);
    auto all = start ? envoysAt(*start) : std::vector<Hero*>();
    if (load == Officials) std::erase_if(all, [&](Hero* hero) { return start->LeaderID == hero->HeroID; });
    return all;
}
std::vector<Army*> PostOrder::armies() const {
    const City* start = getCity(from);
    return start ? start->getCityFightArmyList() : std::vector<Army*>();
}
SoldierOrder PostOrder::convoy() const {
    SoldierOrder order{from, to, leader};
    (load == Conscripts ? order.conscripts : order.soldiers) = men;
    order.byPost = true;
    return order;
}
int PostOrder::most() const {
    return load == Conscripts ? convoy().mostConscripts() : load == Soldiers ? convoy().mostSoldiers() : 0;
}

PostOrder PostOrder::proposal(const City& station, Load load) {
    PostOrder order{station.CityID, load};
    const auto starts = order.starts();
    if (!starts.empty()) order.from = starts.front()->CityID;
    const City* place = getCity(order.from);
    if (!place) return order;
    const auto goals = order.goals();
    const auto weakest = std::min_element(
        goals.begin(), goals.end(), [](City* a, City* b) { return a->getArmyCount() < b->getArmyCount(); });
    if (weakest != goals.end()) order.to = (*weakest)->CityID;
    if (load == Troop) {
        if (const auto armies = order.armies(); !armies.empty()) order.army = armies.front()->ArmyID;
    } else if (load != Officials) {
        order.leader = bestEnvoy(*place, &Hero::ArmyCount, true);
        order.men = order.most() / 2 / 100 * 100;
    }
    return order;
}

/// The way of a rider, who doesn't rest.
static int ride(const Hero& hero, const City& from, const City& to) {
    const int days =
        int(std::ceil(getDays4Distance(to.nX, from.nX, to.nY, from.nY) * (1 - hero.Control * 0.004)));
    return std::max(1, hero.ShenSu > 0 ? (days + 1) / 2 : days);
}
static MarchOrder march(const PostOrder& order) {
    MarchOrder march;
    march.army = order.army, march.city = march.retreat = order.to;
    march.reactions.fill(MarchOrder::Never); // it looks neither left nor right
    return march;
}
int PostOrder::days() const {
    const City *here = getCity(from), *there = getCity(to);
    if (!here || !there) return 0;
    if (load == Troop) return getArmy(army) ? (march(*this).way().days + 1) / 2 : 0;
    if (load != Officials) return convoy().days();
    int longest = 0;
    for (HeroId id : officials)
        if (const Hero* hero = getHero(id)) longest = std::max(longest, ride(*hero, *here, *there));
    return longest;
}

std::string PostOrder::refusal() const {
    const City* here = getCity(station);
    if (!here || !here->isOfPlayer()) return "此地不归我方管辖。";
    const auto starts = this->starts(), goals = this->goals();
    auto isIn = [](const std::vector<City*>& places, CityId id) {
        return std::any_of(places.begin(), places.end(), [=](City* one) { return one->CityID == id; });
    };
    if (goals.empty()) return "我方没有其他设有驿站的城市。";
    if (!isIn(starts, from)) return "请选择出发地。";
    if (!isIn(goals, to)) return "请选择目的地。";
    if (load == Soldiers || load == Conscripts) return convoy().refusal();
    if (load == Troop) {
        const auto all = armies();
        if (all.empty()) return "此地没有可以出发的部队。";
        if (std::none_of(all.begin(), all.end(), [&](Army* one) { return one->ArmyID == army; }))
            return "请选择部队！";
        const std::string why = march(*this).refusal();
        return why.empty() && march(*this).way().dissolves ? "路途太远，部队未到便会离散。" : why;
    }
    const auto all = travellers();
    if (all.empty()) return "此地没有可以派遣的官员。";
    if (officials.empty()) return "请选择要派遣的人物。";
    for (HeroId id : officials)
        if (std::none_of(all.begin(), all.end(), [=](Hero* one) { return one->HeroID == id; }))
            return (getHero(id) ? getHero(id)->getFullName() : "此人") + "已另有任用。";
    return "";
}

Outcome PostOrder::carryOut() const {
    if (std::string why = refusal(); !why.empty()) return refused(why);
    if (load == Soldiers || load == Conscripts) return convoy().carryOut();
    const City &here = *getCity(from), &there = *getCity(to);
    const int journey = days();
    if (load == Troop) {
        if (const Outcome outcome = march(*this).carryOut(); !outcome.done) return outcome;
        getArmy(army)->setMarchByPost(true);
        return done("全军沿驿道疾行，约" + std::to_string(journey) + "日抵达" + there.Name + "。");
    }
    for (HeroId id : officials) {
        Hero& hero = *getHero(id);
        hero.setHeroAction(true);
        hero.moveCity2(to, ride(hero, here, there));
    }
    return done("臣等换马不换人，约" + std::to_string(journey) + "日抵达" + there.Name + "。");
}
