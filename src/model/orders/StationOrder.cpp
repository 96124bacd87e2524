#include "model/orders/StationOrder.h"
#include "core/Distance.h"
#include "core/GlobalConstant.h"
#include "data/Lookup.h"
#include "data/StoryInfo.h"
#include "data/codes/People.h"
#include "model/army/Army.h"
#include "model/city/City.h"
#include "model/goods/Speciality.h"
#include "model/hero/Hero.h"
#include "model/influence/Influence.h"
#include "model/orders/Envoys.h"
#include "model/world/World.h"
#include <algorithm>
#include <cmath>
#include <tuple>

std::string noMessenger(const City& station) { return station.Leader() ? "" : "请先任命驿使。"; }

static std::string refusalAt(const City* station) {
    return !station || !station->isOfPlayer() ? "此地不归我方管辖。" : noMessenger(*station);
}
template <class List, class Id, class One> static bool isAmong(const List& all, Id id, const One& one) {
    return std::any_of(all.begin(), all.end(), [&](auto* record) { return record->*id == one; });
}

/// Each can see to one convoy a round, so whoever has no standing order yet comes first.
static auto withoutOrder() {
    const auto busy = standingOfficers();
    return [busy](const Hero* hero) { return std::ranges::count(busy, hero->HeroID) == 0; };
}
static void freeFirst(std::vector<Hero*>& all) {
    std::stable_partition(all.begin(), all.end(), withoutOrder());
}

// Men for an army

std::vector<Army*> SupportOrder::armies() const {
    const City* place = getCity(station);
    auto all = place ? story().getInfluenceArmyOutList(place->InfluenceID) : std::vector<Army*>();
    std::erase_if(all, [](const Army* one) {
        return !one->isFighting() || !running<ArmySupport>(one->ArmyID).empty();
    });
    return all;
}
std::vector<Hero*> SupportOrder::officers() const {
    const City* place = getCity(station);
    auto all = place ? story().getOfficalListWithoutLeader(place->InfluenceID) : std::vector<Hero*>();
    std::erase_if(all, [](const Hero* hero) {
        return hero->IdentityID == identity::Consort || !hero->getPosition() || hero->isArmyJob();
    });
    std::stable_sort(all.begin(), all.end(), [](Hero* a, Hero* b) { return a->Control > b->Control; });
    freeFirst(all);
    return all;
}
void SupportOrder::setArmy(ArmyId id) {
    army = id, men = {};
    const Army* ours = getArmy(army);
    const int now = ours ? ours->getArmyCount() : 0;
    for (int i = 0; now > 0 && i < 5; ++i) // a fifth of what it has, rounded
        men[i] = int(std::ceil(ours->ArmyCount[i] / 500.0)) * 100;
}
SupportOrder SupportOrder::proposal(const City& station) {
    SupportOrder order{station.CityID};
    if (const auto all = order.armies(); !all.empty()) order.setArmy(all.front()->ArmyID);
    if (const auto all = order.officers(); !all.empty()) {
        order.officer = all.front()->HeroID;
        const auto busy = standingOfficers(); // the messenger, if he has nothing else to do
        if (isAmong(all, &Hero::HeroID, station.LeaderID) && !std::ranges::count(busy, station.LeaderID))
            order.officer = station.LeaderID;
    }
    return order;
}
StationSupport SupportOrder::content() const {
    StationSupport support;
    support.officer = officer;
    if (const Army* ours = getArmy(army))
        for (int i = 0; i < 5; ++i)
            if (men[i] > 0) support.men.push_back({i, ours->ArmyStyle[i], men[i]});
    return support;
}
SupportCost SupportOrder::cost() const {
    const Army* ours = getArmy(army);
    return ours ? costOf(content(), *ours) : SupportCost();
}
std::string SupportOrder::refusal() const {
    const City* place = getCity(station);
    if (std::string why = refusalAt(place); !why.empty()) return why;
    const auto all = armies();
    if (all.empty()) return "没有需要支援的在外部队。";
    if (!isAmong(all, &Army::ArmyID, army)) return "请选择部队！";
    if (!isAmong(officers(), &Hero::HeroID, officer)) return "请选择执行人物！";
    return content().men.empty() ? "请选择兵力。" : "";
}
Outcome SupportOrder::carryOut() const {
    if (std::string why = refusal(); !why.empty()) return refused(why);
    ArmySupport support;
    static_cast<StationSupport&>(support) = content();
    support.army = army;
    if (!file(support, 0)) return refused("操作失败。");
    return done("遵命，驿站从明日起为" + getArmy(army)->Name + "补充兵员。");
}

// Goods and grain

std::vector<City*> TransportOrder::places() const {
    const City* place = getCity(station);
    auto all = place && place->getInfluence() ? place->getInfluence()->getCityList() : std::vector<City*>();
    std::erase_if(all, [&](const City* one) { return one == place || one->getCitySpeciality().empty(); });
    return all;
}
std::vector<Hero*> TransportOrder::officers() const {
    const City* place = getCity(from);
    auto all = place ? officialsAt(*place) : std::vector<Hero*>();
    std::stable_sort(all.begin(), all.end(),
                     [](Hero* a, Hero* b) { return a->getHeroTotal() > b->getHeroTotal(); });
    freeFirst(all);
    return all;
}
double TransportOrder::stored(const Speciality& goods) const {
    return grain ? 0 : storedAt({getCity(station)}, goods.Name);
}
const Speciality* TransportOrder::bestOf(const City& place) const {
    const auto& forTroops = GlobalConstant::world->arrArmyResource();
    const Speciality* best = nullptr;
    auto merit = [&](const Speciality& goods) { return std::pair(-stored(goods), goods.Count); };
    for (const Speciality* goods : place.getCitySpeciality())
        if (goods->Count > 1 && (grain || std::ranges::count(forTroops, goods->Name)) &&
            (!best || merit(*goods) > merit(*best)))
            best = goods;
    return best;
}
void TransportOrder::setFrom(CityId id) {
    from = id, officer.clear(), loads.clear();
    const City* place = getCity(from);
    if (!place) return;
    if (const auto all = officers(); !all.empty()) officer = all.front()->HeroID;
    if (const Speciality* best = bestOf(*place)) loads.push_back({best->SpecialityID, best->Count / 2});
}
TransportOrder TransportOrder::proposal(const City& station, bool grain) {
    TransportOrder order{station.CityID, {}, grain};
    City* nearest = nullptr;
    const auto isFree = withoutOrder();
    auto merit = [&](City* one) {
        const Speciality* best = order.bestOf(*one);
        const auto officials = officialsAt(*one);
        return std::tuple(!officials.empty(), best != nullptr, std::ranges::any_of(officials, isFree),
                          best ? -order.stored(*best) : 0,
                          -getLineDistance(one->nX - station.nX, one->nY - station.nY));
    };
    for (City* one : order.places())
        if (!nearest || merit(one) > merit(nearest)) nearest = one;
    if (nearest) order.setFrom(nearest->CityID);
    return order;
}
int TransportOrder::journey() const {
    const City *here = getCity(from), *there = getCity(station);
    return here && there ? int(std::ceil(getLineDistance(here->nX - there->nX, here->nY - there->nY) / 100))
                         : 0;
}
StationTransport TransportOrder::content() const {
    StationTransport content;
    content.station = station, content.from = from, content.officer = officer;
    content.loads = loads, content.every = every, content.journey = journey();
    return content;
}
std::string TransportOrder::refusal() const {
    if (std::string why = refusalAt(getCity(station)); !why.empty()) return why;
    const auto all = places();
    if (all.empty()) return "我方没有出产货物的据点。";
    if (!isAmong(all, &City::CityID, from)) return "请选择出发地。";
    if (officers().empty()) return "那里没有可以押运的官员。";
    if (!isAmong(officers(), &Hero::HeroID, officer)) return "请选择执行人物！";
    if (loads.empty()) return "请选择货物。";
    for (auto& load : loads)
        if (const Speciality* goods = getSpeciality(load.goods);
            !goods || goods->CityID != from || load.count <= 0)
            return "请选择货物。";
    return every < SOONEST || every > LATEST ? "周期须在十日到九十日之间。" : "";
}
Outcome TransportOrder::carryOut() const {
    if (std::string why = refusal(); !why.empty()) return refused(why);
    auto begin = [&](auto order) {
        static_cast<StationTransport&>(order) = content();
        return bool(file(order, 0));
    };
    if (!(grain ? begin(FoodTransport()) : begin(GoodsTransport()))) return refused("操作失败。");
    return done("遵命，臣每" + std::to_string(every) + "日往" + getCity(station)->Name + "发运一次。");
}
