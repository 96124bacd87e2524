#include "model/trade/CaravanOrder.h"
#include "core/GlobalConstant.h"
#include "core/Json.h"
#include "data/Lookup.h"
#include "data/StoryInfo.h"
#include "model/city/City.h"
#include "model/city/Expedition.h"
#include "model/hero/Hero.h"
#include "model/influence/Influence.h"
#include "model/influence/Kin.h"
#include "model/orders/ArmyOrder.h"
#include "model/orders/Envoys.h"
#include "model/orders/PostOrder.h"
#include <algorithm>
#include <nlohmann/json.hpp>

std::vector<Hero*> CaravanOrder::leaders() const {
    if (const Army* caravan = getArmy(team)) return caravan->officers();
    const City* place = getCity(city);
    auto all = place ? envoysAt(*place) : std::vector<Hero*>();
    std::erase_if(all, [&](const Hero* hero) { return hero->HeroID == place->LeaderID; });
    std::stable_sort(all.begin(), all.end(),
                     [](Hero* a, Hero* b) { return a->getHero2ArmyWeight() > b->getHero2ArmyWeight(); });
    return all;
}

Army CaravanOrder::draft() const {
    const City* place = getCity(city);
    const Army* standing = getArmy(team);
    Army caravan = standing ? *standing : place ? place->makeArmyToBusiness() : Army();
    if (!standing) {
        const Hero* hero = getHero(leader);
        caravan.LeaderID = leader;
        if (hero) caravan.Name = hero->getFullName() + "商队";
    }
    caravan.Intro = encodeJSON({{"fund", caravan.getBusinessFund()},
                                {"mode", endings[ending].mode},
                                {"armycount", escort},
                                {"quick_mode", byPost && hasPostRoad() ? 1 : 0}});
    return caravan;
}
CaravanRun CaravanOrder::loadFor(const City& place) const {
    return loadCaravan(*getCity(city), place, draft());
}

std::vector<City*> CaravanOrder::targets() const {
    const City* place = getCity(city);
    if (!place || !place->getInfluence()) return {};
    std::vector<std::pair<double, City*>> all;
    for (City* other : story().getInfluenceCityBusiness(place->InfluenceID, city)) {
        const CaravanRun run = loadFor(*other);
        all.emplace_back(run.refusal.empty() ? run.merit() : -1e12, other);
    }
    std::stable_sort(all.begin(), all.end(), [](auto& a, auto& b) { return a.first > b.first; });
    std::vector<City*> places;
    for (auto& [merit, other] : all) places.push_back(other);
    return places;
}
void CaravanOrder::choosePlace() {
    const auto all = targets();
    CityId first;
    for (const City* place : all) {
        target = place->CityID;
        if (!run().refusal.empty()) continue;
        if (warning().empty()) return;
        if (!first) first = target; // no way is safe
    }
    target = first ? first : all.empty() ? CityId() : all.front()->CityID;
}

/// Whoever carries most is strong, and often a general: he is worth more before an army. So is an heir at
/// home.
static bool isNeitherGeneralNorHeir(const Hero* hero) {
    const Influence* power = hero->getInfluence();
    return !ArmyOrder::isGeneral(*hero) && power && may(*hero, *power, Fate::RunsErrands);
}
CaravanOrder CaravanOrder::proposal(const City& city, const City* target) {
    CaravanOrder order{city.CityID};
    order.escort = std::min(ESCORT, order.most());
    auto all = order.leaders();
    std::ranges::stable_partition(all, isNeitherGeneralNorHeir);
    if (!all.empty()) order.leader = all.front()->HeroID;
    if (target) order.target = target->CityID;
    else order.choosePlace();
    return order;
}
CaravanOrder CaravanOrder::of(const Army& caravan) {
    CaravanOrder order{caravan.Position, caravan.FromCity, caravan.LeaderID, caravan.getBusinessArmyCount()};
    for (int i = 0; i < int(std::size(endings)); ++i)
        if (endings[i].mode == caravan.getBusinessMode()) order.ending = i;
    order.byPost = caravan.getBusinessQuickMode() > 0;
    order.team = caravan.ArmyID;
    if (!order.run().refusal.empty()) order.choosePlace();
    return order;
}

bool CaravanOrder::hasPostRoad() const {
    const City *start = getCity(city), *end = getCity(target);
    return start && end && PostOrder::stationOf(*start) && PostOrder::stationOf(*end);
}
int CaravanOrder::most() const {
    const City* place = getCity(city);
    const Army* caravan = getArmy(team);
    return (place ? place->ArmyCount : 0) + (caravan ? caravan->getArmyCount() : 0);
}

CaravanRun CaravanOrder::run() const {
    const City *place = getCity(city), *other = getCity(target);
    CaravanRun none;
    none.refusal = place ? "请选择目的地。" : "此地不归我方管辖。";
    return place && other ? planCaravan(*place, *other, draft()) : none;
}

std::string CaravanOrder::refusal() const {
    const City* place = getCity(city);
    if (!place || !place->isOfPlayer()) return "此地不归我方管辖。";
    const Army* caravan = getArmy(team);
    if (team && (!caravan || caravan->isOut || caravan->Position != city)) return "商队已经离开此地。";
    const auto all = leaders();
    if (all.empty()) return place->Name + "没有未行动的官员可以带队。";
    if (std::none_of(all.begin(), all.end(), [this](Hero* hero) { return hero->HeroID == leader; }))
        return "请选择主帅。";
    if (escort <= 0) return "商队需要护卫。";
    if (escort > most()) return "驻军只有" + std::to_string(most()) + "人。";
    const auto places = story().getInfluenceCityBusiness(place->InfluenceID, city);
    if (places.empty()) return "我方没有其他可以通商的据点。";
    if (std::none_of(places.begin(), places.end(), [this](City* one) { return one->CityID == target; }))
        return "请选择目的地。";
    return run().refusal;
}
std::string CaravanOrder::warning() const { return dangersOn(run().path, draft()); }

Outcome CaravanOrder::carryOut() const {
    if (std::string why = refusal(); !why.empty()) return refused(why);
    City &place = *getCity(city), &other = *getCity(target);
    const CaravanRun plan = run();
    Army* caravan = getArmy(team);
    if (caravan) caravan->Intro = draft().Intro, caravan->dealData();
    else caravan = raise(draft(), place.getInfluence());
    if (!caravan) return refused("未能组成商队。");
    Hero& hero = *getHero(leader);
    place.setBusinessTeam(other, hero, *caravan);
    if (!caravan->isOut) {
        if (!team) caravan->removeArmy();
        return refused("商队未能启程。");
    }
    hero.setHeroAction(true);
    return done("遵命，臣即刻启程，约" + std::to_string(plan.days) + "日后抵达" + other.Name + "。");
}
