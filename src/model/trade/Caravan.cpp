#include "model/trade/Caravan.h"
#include "core/Distance.h"
#include "core/GlobalConstant.h"
#include "core/Numbers.h"
#include "core/Random.h"
#include "core/Text.h"
#include "data/Lookup.h"
#include "data/StoryInfo.h"
#include "model/army/Army.h"
#include "model/army/Haven.h"
#include "model/army/Hostility.h"
#include "model/army/MovePath.h"
#include "model/city/City.h"
#include "model/city/Expedition.h"
#include "model/goods/Speciality.h"
#include "model/hero/Hero.h"
#include "model/influence/Announce.h"
#include "model/influence/Influence.h"
#include "model/influence/Shelter.h"
#include "model/orders/MarchOrder.h"
#include "model/trade/CaravanOrder.h"
#include "model/trade/GoodsOrder.h"
#include "model/trade/Purchases.h"
#include "model/trade/StationActions.h"
#include "model/trade/TradeActions.h"
#include "model/world/World.h"
#include "model/world/AskAbove.h"
#include <algorithm>
#include <cmath>

/// What the place can offer and the other end needs, dearest first.
static std::vector<CaravanRun::Load> offersFor(const City& from, const City& to) {
    std::vector<CaravanRun::Load> offers;
    auto& forTroops = GlobalConstant::world->arrArmyResource();
    for (Speciality* goods : from.getCitySpeciality()) {
        bool kept = goods->Count < City::MAX_SPECIALITY &&
                    std::find(forTroops.begin(), forTroops.end(), goods->Name) != forTroops.end();
        if (!kept && to.isNeedBusiness(goods->Name))
            offers.push_back({goods->SpecialityID, goods->Name, goods->Buy, goods->Count, 0, goods});
    }
    for (auto& stored : from.Store.goods) {
        if (stored.count <= 0 || stored.sell <= 0 || to.isHaveSpeciality2Store(stored.name) ||
            from.getSpecialitySellPriceByStore(stored.name) <= 10 || to.isHaveSpecialityByName(stored.name))
            continue;
        if (Speciality* pattern = story().getNewCitySpeciality(stored.name))
            offers.push_back(
                {pattern->SpecialityID, stored.name, stored.sell, (stored.count - 1) / 10 + 1, 0, nullptr});
    }
    std::stable_sort(offers.begin(), offers.end(), [](auto& a, auto& b) { return a.price > b.price; });
    return offers;
}
static std::string textOf(const std::vector<CaravanRun::Load>& loads) {
    std::string cargo;
    for (auto& load : loads)
        (cargo += cargo.empty() ? "" : "_") += load.goods.text() + "," + std::to_string(load.count);
    return cargo;
}

template <class Delivery> static void passOn(SpecialityId from, SpecialityId to) {
    for (Action* action : running<Delivery>()) {
        auto delivery = contentOf<Delivery>(*action);
        for (auto& load : delivery.loads)
            if (load.goods == from) load.goods = to, keep(*action, delivery);
    }
}
void passOnLoads(const Speciality& gone) {
    const Speciality* general = story().getNewCitySpeciality(gone.Name);
    if (!general) return;
    const SpecialityId from = gone.SpecialityID, to = general->SpecialityID;
    for (Army& caravan : story().tArmy) {
        if (caravan.kind() != Army::Caravan || caravan.Business.find(from.text()) == std::string::npos)
            continue;
        std::vector<CaravanRun::Load> loads;
        for (auto& load : City::cargo(caravan))
            loads.push_back({.goods = load.goods == from ? to : load.goods, .count = load.count});
        caravan.Business = textOf(loads), caravan.dealData();
    }
    for (Action* action : running<FriendsGoods>())
        if (auto order = contentOf<FriendsGoods>(*action); order.goods == from)
            order.goods = to, keep(*action, order);
    passOn<GoodsDelivery>(from, to), passOn<FoodDelivery>(from, to);
}

/// As much as the people there buy at its full price, or lack for their next level. More would lie there for
/// years, and whoever brought it would wait as long.
static int takenBy(const City& market, const Speciality& goods) {
    double wanted = market.roomInStore(goods);
    if (market.risesByGoods())
        for (auto& need : *market.ExtraContent.need)
            if (need.name == goods.Name) wanted = std::max(wanted, need.count);
    return cut(wanted);
}

/// What the people there will pay for it, and what the place gains from it.
static void foresee(CaravanRun& run, const City& from, const City& to, Army caravan) {
    caravan.Business = textOf(run.loads), caravan.FromCity = from.CityID;
    const Hero* leader = caravan.Leader();
    run.prosperity =
        cut(expectedSale(caravan, to) * (1 - (leader ? leader->getHeroCorruptedValue() * 0.001 : 0)) / 1000);
    const double spent = std::max(1.0, to.useStoreUseValue() / 2); // in ten days, on each good
    for (auto& load : run.loads)
        if (const Speciality* goods = getSpeciality(load.goods)) {
            run.income += to.worthInStore(*goods, load.count);
            run.rounds = std::max(run.rounds, cut(std::ceil(double(goods->Sell) * load.count / spent)));
        }
    if (to.risesByGoods())
        for (auto& need : *to.ExtraContent.need)
            for (auto& load : run.loads)
                if (need.name == load.name && need.count >= 1)
                    run.needs.push_back({need.name, std::min<double>(need.count, load.count)});
}

static constexpr double LEAST = 20000; ///< worth of a load for which a caravan sets out

CaravanRun loadCaravan(const City& from, const City& to, const Army& caravan) {
    CaravanRun run;
    const Influence* power = from.getInfluence();
    const Hero* leader = caravan.Leader();
    auto refuse = [&](std::string why) { return run.refusal = std::move(why), run; };
    if (!GlobalConstant::world || !power || !from.isOfPlayer()) return refuse("此地不归我方管辖。");
    if (&to == &from) return refuse("请选择目的地。");
    // Whatever it brought to others it would lose at their gate.
    if (!to.isOfPlayer()) return refuse(to.Name + "已不归我方管辖，请另选目的地。");
    if (!leader) return refuse("商队没有主帅。");
    if (from.getCitySpeciality().empty()) return refuse(from.Name + "没有自产的货物。");
    int room = leader->getHero2ArmyWeight(), space = room;
    bool poor = false;
    double price = 0, offered = 0; // to be paid; worth of all that it could carry
    for (CaravanRun::Load& offer : offersFor(from, to)) {
        const int carried = std::min(space, offer.stock);
        offered += double(offer.price) * carried, space -= carried;
        const Speciality* goods = getSpeciality(offer.goods);
        offer.count = std::min({room, offer.stock, goods ? takenBy(to, *goods) : 0});
        if (offer.count <= 0) continue;
        const double value = double(offer.price) * offer.count;
        const double due = offer.own && makesNothing(from) ? 0 : value;
        if ((poor = power->Money < price + due)) break;
        run.value += value, price += due;
        room -= offer.count;
        run.loads.push_back(offer);
        if (room <= 0) break;
    }
    foresee(run, from, to, caravan);
    const bool anyWorth = from.isMatchCityLook(PlaceKind::Mine) ||
                          from.isMatchCityLook(PlaceKind::LandTradePlace) ||
                          from.isMatchCityLook(PlaceKind::SeaTradePlace);
    if (run.loads.empty() && !poor) return refuse(to.Name + "眼下不缺" + from.Name + "的货物。");
    if (poor && (run.loads.empty() || run.value < LEAST)) return refuse("金钱不足，无力购货。");
    if (!anyWorth && offered < LEAST)
        return refuse(from.Name + "可运的货物只值" + doNumber(offered) + "两，满两万两才启程。");

    // The escort is brought up to strength from the garrison.
    run.recruits = std::clamp(caravan.getBusinessArmyCount() - caravan.getArmyCount(), 0, from.ArmyCount);
    Army reinforced = caravan;
    reinforced.ArmyCount[0] += run.recruits;
    const double escort = reinforced.getArmyPrice() - caravan.getArmyPrice();
    run.cost = from.isFree2Speciality() ? std::max(0.0, escort) : price + escort;
    return run.cost < 0 || power->Money < run.cost ? refuse("金钱不足，无力护送。") : run;
}

CaravanRun planCaravan(const City& from, const City& to, const Army& caravan) {
    CaravanRun run = loadCaravan(from, to, caravan);
    if (!run.refusal.empty()) return run;
    const Route& way = GlobalConstant::world->getPath2City(from, to);
    if ((run.path = way.path).empty()) return run.refusal = "没有通往" + to.Name + "的道路。", run;
    const Hero& leader = *caravan.Leader();
    const int straight = getDays4Distance(from.nX, to.nX, from.nY, to.nY);
    run.days = caravan.getBusinessQuickMode() > 0
                   ? (leader.ShenSu > 0 ? (straight + 1) / 2 : straight)
                   : daysOnMap(caravan, World::getCenterPoint(from), way.grid.size());
    return run;
}

/// Armies and robbers who stand beside the way now, and would strike it.
static std::vector<std::string> enemiesOn(const std::string& path, const Army& caravan) {
    std::vector<std::string> names;
    for (const ArmyId id : GlobalConstant::world->armiesOnMap())
        if (const Army* other = getArmy(id);
            other && aimAt(*other, caravan) != Aim::None && eachCell(path, [&](MapPoint cell) {
                const MapPoint at = cornerOf(cell);
                return isHit(at.x, at.y, other->ArmyX, other->ArmyY, other->getAttackTotalRange());
            }))
            names.push_back(withOwner(other->InfluenceID, other->Name));
    return names;
}
/// Foreign gates bar its way; places beside the road matter only where it comes near them on one of its
/// days.
std::string dangersOn(const std::string& path, const Army& caravan) {
    if (caravan.getBusinessQuickMode() > 0) return "";
    Army scout = caravan;
    scout.MovePath = path;
    const MarchOrder::Way way = MarchOrder::along(caravan, path, {});
    if (way.closed) return getCity(way.barrier)->Name + "不许我方商队通行，商队只能折返。";
    std::string names;
    for (const City& place : story().tCity)
        if (place.getArmyCount() > 0 && (isBarredBy(scout, place) || place.CityID == way.worst))
            names += (names.empty() ? "" : "、") + place.Name;
    if (!names.empty()) names = "途经" + names + "，";
    if (const auto enemies = enemiesOn(path, caravan); !enemies.empty())
        names += "途中有" + someOf(enemies, "支部队") + "，";
    return names.empty() ? "" : names + "商队会在那里遭遇战斗。";
}

double CaravanRun::merit() const {
    double worth = income * std::min(1.0, 36.0 / std::max(1, rounds)) - value; // what a year brings back
    for (auto& need : needs)
        for (auto& load : loads)
            if (load.name == need.name) worth += load.price * need.count; // a city that rises gives it back
    return worth;
}

void City::setBusinessTeam(City& target, Hero& leader, Army& caravan) {
    const CaravanRun run = planCaravan(*this, target, caravan);
    if (!run.refusal.empty()) return;
    Influence& power = *getInfluence();
    World& world = *GlobalConstant::world;
    for (auto& load : run.loads)
        if (load.own) load.own->Count -= load.count, load.own->dealData();
        else removeSpeciality2Store(Store, load.name, load.count);
    ArmyCount -= run.recruits;
    ExtraContent.money += run.cost;
    dealData();
    power.setMoney(-run.cost);
    world.addUseMoney("businessbuy", run.cost);
    world.addUseInfo2("business_army", {{"name", caravan.Name},
                                        {"id", caravan.ArmyID.text()},
                                        {"from", Name},
                                        {"target", target.Name},
                                        {"money", run.cost}});
    caravan.ArmyCount[0] += run.recruits;
    caravan.Business = textOf(run.loads);
    caravan.TargetCity = target.CityID;
    caravan.saveMovePath(run.path);
    if (caravan.getBusinessQuickMode() > 0) { // it travels as an order, not on the map
        caravan.setArmyOutside(CityID);
        file(QuickCaravan{caravan.ArmyID}, run.days);
        return;
    }
    caravan.setStartPosition();
    caravan.setArmyOutside(CityID);
    world.addArmy(caravan);
}

/// What lies in a market of the goods that this place makes.
static double sumUnsold(const City& maker, const City& market, auto priceOf) {
    double sum = 0;
    for (auto& goods : market.Store.goods)
        if (maker.isHaveSpecialityByName(goods.name))
            sum += std::ceil(double(goods.count) * goods.sell * priceOf(goods.name));
    return sum;
}
/// At its full price: the more, the longer it lies there.
static double unsoldWorth(const City& maker, const City& market) {
    return sumUnsold(maker, market, [](auto&) { return 1; });
}
/// What the people will pay us for it: nothing where another rules.
static double unsoldIncome(const City& maker, const City& market) {
    return market.isOfPlayer()
               ? sumUnsold(maker, market, [&](auto& name) { return market.useStoreValue(name); })
               : 0;
}
double unsoldOf(const Army& caravan) {
    if (caravan.isOut && !caravan.getBusinessFund()) return 0; // what lies there came with others
    const City *home = getCity(caravan.FromCity),
               *other = getCity(caravan.isOut ? caravan.TargetCity : caravan.Position);
    return home && other && home != other ? unsoldIncome(*home, *other) + unsoldIncome(*other, *home) : 0;
}

/// What keeps it from going there by itself.
static std::string obstacleTo(const City& from, const City& to, const Army& caravan) {
    const CaravanRun run = planCaravan(from, to, caravan);
    if (!run.refusal.empty()) return run.refusal;
    if (run.value < LEAST && run.needs.empty()) return to.Name + "买不下多少货，不值得跑一趟。";
    // Bought again and again, it would only pile up there.
    if (unsoldWorth(from, to) > run.value / 2)
        return to.Name + "还有" + doNumber(unsoldIncome(from, to), 2, "两") + "的旧货未卖完。";
    return dangersOn(run.path, caravan);
}
void tradeOn(City& place, Army& caravan) {
    City* home = getCity(caravan.FromCity);
    Hero* leader = caravan.Leader();
    if (home && leader && obstacleTo(place, *home, caravan).empty())
        place.setBusinessTeam(*home, *leader, caravan);
}

/// How many of the waiting caravans a place looks after in ten days, by its level.
static int attendedIn(const City& place) {
    static constexpr int allowed[] = {0, 1, 1, 2, 2, 3, 3, 100, 150};
    return allowed[place.getValue2Level()];
}
void City::refreshBusinessTeam() {
    if (!isOfPlayer()) return;
    Armies waiting = randomSort(story().getCityBusinessArmyList(CityID));
    waiting.resize(std::min<std::size_t>(waiting.size(), std::size_t(attendedIn(*this))));
    for (Army* caravan : waiting) tradeOn(*this, *caravan);
}

int City::getFund4BusinessTeam() const {
    if (!isOfPlayer()) return 0;
    double fund = 0;
    for (Army* caravan : story().getInfluenceBusinessArmyList(InfluenceID, CityID))
        fund += caravan->getBusinessFund();
    return cutDown(fund / 2);
}

/// Caravans load the dearest goods first, so what is cheap often stays behind.
static bool sends(const City& from, const City& to, const std::string& goods) {
    const CaravanOrder order = CaravanOrder::proposal(from, &to);
    const CaravanRun run = order.loadFor(to);
    return run.refusal.empty() &&
           std::ranges::any_of(run.loads, [&](auto& load) { return load.name == goods; }) &&
           order.warning().empty();
}
/// A market of ours sells the goods, or friends near it do.
static bool getsIt(const City& market, const std::string& goods) {
    return market.isHaveSpecialityByName(goods) ||
           std::ranges::any_of(FriendsOrder{market.CityID}.offers(),
                               [&](const Speciality* offer) { return offer->Name == goods; });
}
static void findAbroad(const City& city, Shortage& missing) {
    const auto markets = city.getInfluence()->getCityList(PlaceKind::Market);
    const auto found = std::ranges::find_if(markets, [&](City* one) { return getsIt(*one, missing.goods); });
    if (found != markets.end()) missing.market = *found;
    auto distance = [&](const City& one) { return getLineDistance(one.nX - city.nX, one.nY - city.nY); };
    for (const City* one : story().getCity2SpecialityByName(missing.goods))
        if (one->isHaveSpecialityByName(missing.goods) && one->getCityProduceValue() > 0 &&
            (!missing.maker || distance(*one) < distance(*missing.maker)))
            missing.maker = one;
}
/// What caravans are bringing there already.
static int comingTo(const City& city, const std::string& goods) {
    int all = 0;
    for (const Army* caravan : story().getInfluenceBusinessArmyList(city.InfluenceID))
        if (caravan->isOut && caravan->TargetCity == city.CityID)
            for (auto& load : City::cargo(*caravan))
                if (const Speciality* one = getSpeciality(load.goods); one && one->Name == goods)
                    all = sum(all, load.count);
    return all;
}
std::optional<Shortage> shortageOf(const City& city) {
    if (!city.risesByGoods()) return {};
    std::vector<std::pair<double, Shortage>> all; // by what it is worth
    for (auto& need : *city.ExtraContent.need) {
        const double lacking = need.count - comingTo(city, need.name);
        if (lacking < 1 || city.isHaveSpecialityByName(need.name)) continue; // it will soon have made enough
        const Speciality* pattern = story().getNewCitySpeciality(need.name);
        all.push_back({lacking * (pattern ? pattern->Buy : 1), {need.name, lacking}});
    }
    if (all.empty()) return {};
    std::ranges::stable_sort(all, std::greater(), [](auto& one) { return one.first; });
    for (auto& [worth, missing] : all) {
        int largest = 0;
        for (const Speciality* goods : story().getCitySpecialityByName(city.InfluenceID, missing.goods)) {
            City* place = getCity(goods->CityID);
            if (!place || place == &city) continue;
            missing.stock = sum(missing.stock, goods->Count);
            if (goods->Count > largest && sends(*place, city, missing.goods))
                missing.source = place, largest = goods->Count;
        }
        if (missing.source) return missing; // what can be had at once comes first
    }
    Shortage most = all.front().second;
    if (most.stock <= 0) findAbroad(city, most);
    return most;
}

std::string waitsFor(const Army& caravan) {
    const City *here = getCity(caravan.Position), *home = getCity(caravan.FromCity);
    if (caravan.isOut || !here) return "";
    if (!home || home == here) return "等待陛下指定目的地。";
    const std::string why = obstacleTo(*here, *home, caravan);
    return !why.empty()        ? why
           : attendedIn(*here) ? "即将启程前往" + home->Name + "。"
                               : here->Name + "尚无人操办，请陛下下令启程。";
}

City* homeOf(const Army& caravan) {
    City* start = getCity(caravan.FromCity);
    if (start && start->InfluenceID == caravan.InfluenceID) return start;
    const Influence* power = caravan.getInfluence();
    return power ? shelterFor(*power, Guest::Goods, caravan.ArmyX, caravan.ArmyY) : nullptr;
}
std::string refusalToCallBack(const Army& caravan) {
    return !caravan.isPlayer()                  ? "此队不听我方号令。"
           : !caravan.isOut                     ? "商队不在途中。"
           : caravan.getBusinessQuickMode() > 0 ? "走驿路的商队无法召回。"
           : caravan.isRetreat || caravan.TargetCity == caravan.RetreatCity ? "商队已在返回途中。"
           : !homeOf(caravan)                                               ? "我方已无处可归。"
                                                                            : "";
}
void callBackCaravan(Army& caravan) {
    if (!refusalToCallBack(caravan).empty()) return;
    City& home = *homeOf(caravan);
    const std::string way = wayHome(caravan, home);
    caravan.setBusinessMode(0); // it is over: at home its men join the garrison
    caravan.FromCity = caravan.TargetCity;
    caravan.TargetCity = caravan.RetreatCity = home.CityID;
    caravan.isRetreat = 1; // it brings its load back, and has sold nothing
    caravan.AttackArmy.clear(), caravan.AttackCity.clear();
    if (way.empty()) return caravan.setArmyInside(home.CityID); // it stands at the gate
    caravan.MovePath = way;
    caravan.dealData();
}
void disbandCaravan(Army& caravan) {
    City* place = getCity(caravan.Position);
    if (caravan.isOut || !place) return;
    place->ArmyCount = sum(place->ArmyCount, caravan.getArmyCount());
    place->HurtSoldier = sum(place->HurtSoldier, sum(caravan.Captive, caravan.getHurtSoldier()));
    place->dealData();
    caravan.removeArmy();
}
