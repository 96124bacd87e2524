#include "model/trade/StationActions.h"
#include "core/Distance.h"
#include "core/GlobalConstant.h"
#include "core/Numbers.h"
#include "data/Lookup.h"
#include "data/PlaceKinds.h"
#include "data/StoryInfo.h"
#include "data/codes/People.h"
#include "data/rules/RulesArmy.h"
#include "model/army/Army.h"
#include "model/city/City.h"
#include "model/goods/Speciality.h"
#include "model/hero/Hero.h"
#include "model/influence/Announce.h"
#include "model/influence/Shelter.h"
#include "model/world/AskAbove.h"
#include "model/world/World.h"
#include <algorithm>
#include <cmath>

static double distance(const City& place, int x, int y) {
    return getLineDistance(place.nX - x, place.nY - y);
}
std::vector<City*> stationsNear(const Influence& power, int x, int y) {
    auto all = power.getCityList(PlaceKind::Station);
    std::stable_sort(all.begin(), all.end(),
                     [=](City* a, City* b) { return distance(*a, x, y) < distance(*b, x, y); });
    return all;
}
double storedAt(const std::vector<City*>& stations, const std::string& goods) {
    double all = 0;
    for (const City* station : stations)
        if (auto* there = station->Store.find(goods)) all += std::max(0, there->count);
    return all;
}
SupportCost costOf(const StationSupport& support, const Army& army) {
    SupportCost cost;
    for (auto& men : support.men) {
        if (men.count <= 0 || men.slot < 0 || men.slot > 4) continue;
        cost.men += men.count;
        auto* style = story().getArmyStyle(army.ArmyStyle[men.slot]);
        if (!style) continue;
        cost.money += std::ceil(style->Price * men.count);
        for (auto& [goods, each] : style->Resource.goods)
            if (each > 0) cost.goods[goods] += men.count * each;
    }
    return cost;
}

/// Whoever organises a convoy learns from it, and has acted.
static void reward(Hero& officer) {
    officer.updateHeroExperience(Ability::Control,
                                 int(std::ceil((150 - officer.Control) * Action::getRandom() * 0.5)));
    officer.setHeroAction(true);
}
/// Who has gone over to somebody else, or is held by him, sends nothing.
static bool serves(const Hero* officer, const Influence& power) {
    return officer && officer->InfluenceID == power.InfluenceID && isOfficial(officer->IdentityID);
}
static const std::string busy = "执行人本旬已行动"; // in ten days he is free
static void book(const char* key, const City& station, double money) {
    if (!GlobalConstant::world || !station.isOfPlayer()) return;
    GlobalConstant::world->addUseInfo(key, station.CityID.text(), money);
    GlobalConstant::world->addUseMoney("stationuse", money);
}
static void keepMoney(City& place, double money) {
    place.addExtraContent(City::money, place.getExtraContent(City::money) + money);
}

// Men for an army

std::string ArmySupport::dispatch() {
    Army& ours = *getArmy(army);
    Influence* power = ours.getInfluence();
    if (men.empty() || !power) return "条件不足";
    Hero* organiser = getHero(officer);
    if (!serves(organiser, *power)) return "没有执行人";
    if (organiser->isAction) return busy;
    const auto stations = stationsNear(*power, ours.ArmyX, ours.ArmyY);
    if (stations.empty()) return "驿站不足";
    City& nearest = *stations.front();
    if (distance(nearest, ours.ArmyX, ours.ArmyY) > RANGE) return "驿站距离太远";
    const SupportCost cost = costOf(*this, ours);
    if (power->Money < cost.money) return "金钱不足";
    std::int64_t recruits = 0;
    for (const City* station : stations) recruits += station->ArmyCount;
    if (recruits < cost.men) return "兵源不足";
    for (auto& [goods, need] : cost.goods)
        if (storedAt(stations, goods) < need) return "资源不足";

    SupportConvoy convoy;
    static_cast<StationSupport&>(convoy) = *this;
    convoy.army = army, convoy.state.reset(), convoy.from = nearest.CityID;
    if (!file(convoy, getDays4Distance(nearest.nX, ours.ArmyX, nearest.nY, ours.ArmyY))) return "操作失败";
    power->setMoney(-cost.money);
    book("station_support", nearest, cost.money);
    keepMoney(nearest, cost.money);
    reward(*organiser);
    int wanted = cost.men;
    auto needs = cost.goods;
    for (City* station : stations) {
        const int leaving = std::min(wanted, station->ArmyCount);
        station->ArmyCount -= leaving, wanted -= leaving;
        for (auto& [goods, need] : needs)
            if (auto* there = station->Store.find(goods); there && need > 0) {
                const int taken = std::min(there->count, int(std::ceil(need)));
                need -= taken;
                City::removeSpeciality2Store(station->Store, goods, taken);
            }
        station->dealData();
    }
    return "";
}

bool ArmySupport::onDay(Action& action) {
    if (!action.countDown()) return true;
    const Army* ours = getArmy(army);
    if (!ours || !ours->isPlayer()) return false;
    if (!ours->isOut) state = "进城休整";
    else if (running<SupportConvoy>(army).empty()) {
        state = dispatch();
        if (state->empty()) state.reset();
    }
    action.Days += EVERY;
    keep(action, *this);
    return true;
}

/// Back to the nearest station, or to a city when there is none.
static void turnBack(StationSupport load, const Influence* power, int x, int y) {
    if (!power) return;
    const auto stations = stationsNear(*power, x, y);
    const City* place = stations.empty() ? shelterFor(*power, Guest::Goods, x, y) : stations.front();
    if (!place) return;
    SupportReturn way;
    static_cast<StationSupport&>(way) = std::move(load);
    way.place = place->CityID;
    file(way, getDays4Distance(place->nX, x, place->nY, y));
}

/// Nobody waits for it any more.
static void turnBack(const SupportConvoy& convoy) {
    const City* start = convoy.from ? getCity(*convoy.from) : nullptr;
    if (start) turnBack(convoy, getInfluence(GlobalConstant::InfluenceID), start->nX, start->nY);
}
void turnBackConvoys(const Army& gone) {
    for (Action* way : running<SupportConvoy>(gone.ArmyID)) {
        const auto convoy = contentOf<SupportConvoy>(*way);
        way->deleteAction();
        turnBack(convoy);
    }
}

void SupportConvoy::onLastDay() {
    Army* ours = getArmy(army);
    if (!ours || !ours->isPlayer()) return turnBack(*this);
    const City* seat = getCity(ours->Position);
    const int x = seat ? seat->nX : ours->ArmyX, y = seat ? seat->nY : ours->ArmyY;
    const Hero* leader = ours->Leader();
    int room = (leader ? leader->ArmyCount : 0) - ours->getArmyCount() - ours->getHurtSoldier();
    bool loaded = ours->isOut <= 0 || room <= 0;
    if (!loaded) {
        wounded.emplace(5, 0);
        for (Men& some : men) {
            if (some.slot < 0 || some.slot > 4 || some.count <= 0 || some.style != ours->ArmyStyle[some.slot])
                continue;
            const int joining = std::min(some.count, std::max(0, room)),
                      carried = std::min(joining, ours->HurtSoldier[some.slot]);
            ours->ArmyCount[some.slot] += joining, ours->HurtSoldier[some.slot] -= carried;
            some.count -= joining, room -= joining;
            (*wounded)[some.slot] += carried;
            loaded |= carried > 0;
        }
        ours->dealData();
        for (const Men& some : men) loaded |= some.count > 0;
    }
    if (loaded) turnBack(*this, ours->getInfluence(), x, y);
}

void SupportReturn::onLastDay() {
    City* home = getCity(place);
    if (!home || !home->isOfPlayer()) { // it has fallen: on to the next
        if (home) turnBack(*this, getInfluence(GlobalConstant::InfluenceID), home->nX, home->nY);
        return;
    }
    if (wounded)
        for (int hurt : *wounded) home->HurtSoldier = sum(home->HurtSoldier, hurt);
    for (const Men& some : men) {
        if (some.count <= 0) continue;
        home->ArmyCount = sum(home->ArmyCount, some.count);
        if (auto* style = story().getArmyStyle(some.style))
            for (auto& [goods, each] : style->Resource.goods) {
                const Speciality* sample = story().getNewCitySpeciality(goods);
                City::addSpeciality2Store(home->Store, goods, cut(some.count * each),
                                          sample ? sample->Sell : 0);
            }
    }
    home->dealData();
}

// Goods and grain

double StationTransport::cost() const {
    double money = 0;
    for (auto& load : loads)
        if (const Speciality* goods = getSpeciality(load.goods); goods && load.count > 0)
            money += double(goods->Buy) * load.count;
    return money;
}
double StationTransport::price() const {
    const City* source = getCity(from);
    const Influence* power = source ? source->getInfluence() : nullptr;
    const bool isFree = power && power->level() <= 6; // lords of rank have it for nothing
    return !power || isFree || makesNothing(*source) ? 0 : cost();
}
double StationTransport::food() const {
    const City* place = getCity(station);
    const Influence* power = place ? place->getInfluence() : nullptr;
    const Hero* trader = getHero(officer);
    return power && trader ? cost() * trader->getHeroTotal() * 0.001 * power->FoodPrice : 0;
}
/// What reaches a station that has fallen is gone.
static bool isLost(const StationTransport& delivery) {
    const City* place = getCity(delivery.station);
    if (place && place->isOfOurHouse()) return false;
    announce(news::GoodsArrive, (place ? place->Name : "驿站") + "已不归我方管辖，运往那里的货物尽失。",
             GlobalConstant::InfluenceID, delivery.station);
    return true;
}

template <class Delivery> static std::string dispatch(const StationTransport& order, ActionId id) {
    City *source = getCity(order.from), *station = getCity(order.station);
    Influence* power = station->getInfluence();
    if (!source || !power || source->InfluenceID != station->InfluenceID) return "条件不足";
    Hero* trader = getHero(order.officer);
    if (!serves(trader, *power)) return "没有执行人";
    if (trader->isAction) return busy;
    for (auto& load : order.loads)
        if (const Speciality* goods = getSpeciality(load.goods);
            !goods || goods->CityID != order.from || load.count > goods->Count)
            return "物资不足";
    if (const double price = order.price(); price > 0) {
        if (power->Money < price) return "金钱不足";
        power->setMoney(-price);
        keepMoney(*source, price);
        if constexpr (std::is_same_v<Delivery, GoodsDelivery>) book("station_transport", *station, price);
        else bookMoney(*power, "stationuse", price);
    }
    Delivery delivery;
    static_cast<StationTransport&>(delivery) = order;
    delivery.sentBy = id, delivery.state.reset();
    if (!file(delivery, order.journey)) return "操作失败";
    reward(*trader);
    for (auto& load : order.loads)
        if (Speciality* goods = getSpeciality(load.goods); load.count > 0)
            goods->Count -= load.count, goods->dealData();
    return "";
}
template <class Delivery, class Order> static bool cycle(Order& order, Action& action) {
    if (!action.countDown()) return true;
    const City* station = getCity(order.station);
    if (!station || !station->isOfPlayer()) return false;
    const auto under = running<Delivery>(order.station);
    const bool onItsWay = std::any_of(under.begin(), under.end(), [&](const Action* one) {
        return contentOf<Delivery>(*one).sentBy == action.ActionID;
    });
    if (!onItsWay && !order.loads.empty()) {
        order.state = dispatch<Delivery>(order, action.ActionID);
        if (order.state->empty()) order.state.reset();
    }
    action.Days += order.state == busy ? 10 : order.every;
    keep(action, order);
    return true;
}
bool GoodsTransport::onDay(Action& action) { return cycle<GoodsDelivery>(*this, action); }
bool FoodTransport::onDay(Action& action) { return cycle<FoodDelivery>(*this, action); }

void GoodsDelivery::onLastDay() {
    if (isLost(*this)) return;
    City* place = getCity(station);
    for (auto& load : loads)
        if (const Speciality* goods = getSpeciality(load.goods); goods && load.count > 0)
            City::addSpeciality2Store(place->Store, goods->Name, load.count, goods->Sell);
    place->dealData();
}
void FoodDelivery::onLastDay() {
    if (isLost(*this)) return;
    const City* place = getCity(station);
    Influence& power = *place->getInfluence();
    const double grain = food();
    if (!getHero(officer))
        return announce(news::GoodsArrive, "运往" + place->Name + "的货物因押运官员已不在，未能换得军粮。",
                        power.InfluenceID, station);
    power.setFood(grain);
    bookFood(power, "stationtransport", grain);
}

template <class Order> static void addOfficers(std::vector<HeroId>& all) {
    for (const Action* order : running<Order>()) all.push_back(contentOf<Order>(*order).officer);
}
std::vector<HeroId> standingOfficers() {
    std::vector<HeroId> all;
    addOfficers<ArmySupport>(all), addOfficers<GoodsTransport>(all), addOfficers<FoodTransport>(all);
    return all;
}

template <> const bool runs<ArmySupport> = enterKind<ArmySupport>();
template <> const bool runs<SupportConvoy> = enterKind<SupportConvoy>();
template <> const bool runs<SupportReturn> = enterKind<SupportReturn>();
template <> const bool runs<GoodsTransport> = enterKind<GoodsTransport>();
template <> const bool runs<GoodsDelivery> = enterKind<GoodsDelivery>();
template <> const bool runs<FoodTransport> = enterKind<FoodTransport>();
template <> const bool runs<FoodDelivery> = enterKind<FoodDelivery>();
