#include "model/trade/TradeOrders.h"
#include "core/Numbers.h"
#include "data/Lookup.h"
#include "data/StoryInfo.h"
#include "model/city/City.h"
#include "model/goods/Speciality.h"
#include "model/hero/Hero.h"
#include "model/influence/Influence.h"
#include "model/orders/GovernorOrder.h"
#include "model/trade/GoodsOrder.h"
#include "model/trade/TradeActions.h"
#include <algorithm>
#include <cmath>

static double loadWith(const Hero& leader, double more) {
    return double(leader.Power) * leader.Power *
           (1 + leader.Intelligence / 40.0 + leader.Control / 60.0 + more);
}
int loadOf(const Hero& leader) { return cut(loadWith(leader, 0)); }
int loadOfHead(const Hero& head) { return cut(loadWith(head, head.ShuiKe > 0 ? 0.2 : 0)); }
HeroId bestHeadFor(const City& office) {
    const Hero* best = nullptr;
    for (const Hero* one : GovernorOrder::candidates(office))
        if (!one->isInfluenceLeader() && (!best || loadOfHead(*one) > loadOfHead(*best))) best = one;
    return best ? best->HeroID : HeroId();
}

/// Room for a good beside the others.
static int roomFor(const GoodsCount& load, const std::vector<GoodsCount>& loads, int capacity) {
    double room = double(capacity) + load.count;
    for (const GoodsCount& other : loads) room -= other.count;
    return int(std::max(0.0, room));
}
static double countOf(const std::vector<GoodsCount>& loads) {
    double count = 0;
    for (const GoodsCount& load : loads) count += load.count;
    return count;
}
static std::string notOurs(CityId office) {
    const City* place = getCity(office);
    return place && place->isOfPlayer() ? "" : "此地不归我方管辖。";
}
static int merit(double spent) { return cut(std::cbrt(spent) * 0.1); }

// Relations

std::string RelationOrder::refusal() const {
    const TradeCountry* partner = getTradeCountry(country);
    if (!partner) return "数据出错。";
    if (std::string why = notOurs(office); !why.empty()) return why;
    if (partner->isFriendly > 0) return "陛下，我方已与该国建立贸易关系。";
    const std::string closed = partner->closed();
    return closed.empty() ? "" : "陛下，我方因条件不足，不能与该国建立贸易关系。" + closed + "。";
}
Outcome RelationOrder::carryOut() const {
    if (std::string why = refusal(); !why.empty()) return refused(why);
    TradeCountry& partner = *getTradeCountry(country);
    partner.isFriendly = 1;
    partner.dealData();
    partner.addSpeciality2Trade(*getCity(office));
    return done("陛下，我方已与" + partner.Name + "建立贸易关系。");
}

// Exports

/// Caravans that leave in a season, when one leaves as soon as the last has arrived.
static double tripsInSeason(int days) { return 9 / std::max(1.0, std::ceil(days / 10.0)); }

/// A third more than a season's demand, which will grow and which other orders leave less for; but no more
/// than there is and can be carried.
static void fill(ExportOrder& order, const TradeCountry& buyer, const City& office) {
    struct Offer {
        GoodsCount* load;
        int stock = 0;
        double cost = 0, value = 0;
        double profit() const { return (value - cost) / stock; }
    };
    std::vector<Offer> offers;
    for (GoodsCount& load : order.loads) {
        Offer offer{&load};
        for (const Speciality* goods : story().getCitySpecialityByName(office.InfluenceID, load.name))
            if (goods->Count > 0 && goods->Buy > 0) {
                offer.stock += goods->Count;
                offer.cost += double(goods->Buy) * goods->Count;
                offer.value += double(goods->Sell) * goods->Count;
            }
        if (offer.value > offer.cost) offers.push_back(offer);
    }
    std::ranges::sort(offers, std::greater(), &Offer::profit);
    const double trips = std::floor(tripsInSeason(buyer.daysBy(wayOf(office))));
    double missing = 1.3 * buyer.getMaxExportValue() / std::max(1.0, trips);
    for (const Offer& offer : offers) {
        const double price = offer.cost / offer.stock;
        const int room = std::min(offer.stock, order.most(*offer.load));
        offer.load->count = int(std::min<double>(room, std::ceil(missing / price)));
        missing = std::max(0.0, missing - offer.load->count * price);
    }
}

ExportOrder ExportOrder::proposal(const City& office, const TradeCountry& country) {
    ExportOrder order{office.CityID, country.CountryID, {}};
    const auto standing = country.exports(wayOf(office));
    for (const std::string& name : country.wanted()) {
        const auto known = std::ranges::find(standing, name, &GoodsCount::name);
        order.loads.push_back({name, known == standing.end() ? 0 : known->count});
    }
    if (countOf(order.loads) <= 0) fill(order, country, office);
    return order;
}
int ExportOrder::capacity() const {
    const City* place = getCity(office);
    const Hero* head = place ? place->Leader() : nullptr;
    return head ? loadOfHead(*head) : 0;
}
int ExportOrder::most(const GoodsCount& load) const { return roomFor(load, loads, capacity()); }

int ExportOrder::priceOf(const GoodsCount& load) const {
    const City* place = getCity(office);
    const Influence* power = place ? place->getInfluence() : nullptr;
    if (!power || load.count <= 0) return 0;
    double value = 0;
    for (const GoodsShare& share : sharesOf(*power, load)) value += double(share.goods->Sell) * share.count;
    const Hero* head = place->Leader();
    return cut(value / load.count * (head && head->ShangCai > 0 ? 1.2 : 1));
}
double ExportOrder::value() const {
    double all = 0;
    for (const GoodsCount& load : loads) all += double(priceOf(load)) * load.count;
    return all;
}
ExportPlan ExportOrder::plan() const {
    const TradeCountry* buyer = getTradeCountry(country);
    const City* place = getCity(office);
    if (!buyer || !place) return {"数据出错。"};
    TradeCountry draft = *buyer;
    draft.setExports(wayOf(*place), loads);
    return draft.planExport(wayOf(*place));
}
ExportOrder::Season ExportOrder::season() const {
    const TradeCountry* buyer = getTradeCountry(country);
    const City* place = getCity(office);
    if (!buyer || !place) return {0, 0};
    const double trips = tripsInSeason(buyer->daysBy(wayOf(*place))), least = std::floor(trips);
    const double one = plan().worth / buyer->getMaxExportValue();
    const double year = 4 * ((1 - (trips - least)) * TradeCountry::friendshipFor(one * least) +
                             (trips - least) * TradeCountry::friendshipFor(one * (least + 1)));
    return {one * trips, int(std::lround(year))};
}

std::string ExportOrder::refusalFor(const City& office, const TradeCountry& country) {
    const TradeWay way = wayOf(office);
    if (!office.isOfPlayer()) return "此地不归我方管辖。";
    if (way == TradeWay::None) return "贸易线路不存在，不能进行交易。";
    if (const Hero* coming = office.Leader() ? nullptr : GovernorOrder::onHisWay(office))
        return coming->getFullName() + "正在赴任途中，到任后便可率商队出发。";
    if (!office.Leader())
        return way == TradeWay::Land ? "陛下，请先安排人员担任都护府的节度使。"
                                     : "陛下，请先安排人员担任船舶司的提举使。";
    return country.isFriendly > 0 ? "" : "请先与该国建立贸易关系。";
}
std::string ExportOrder::refusal() const {
    const TradeCountry* buyer = getTradeCountry(country);
    const City* place = getCity(office);
    return buyer && place ? refusalFor(*place, *buyer) : "数据出错";
}
Outcome ExportOrder::carryOut() const {
    if (std::string why = refusal(); !why.empty()) return refused(why);
    getTradeCountry(country)->setExports(wayOf(*getCity(office)), loads);
    return done("陛下，臣立即安排。");
}

// Imports

ImportOrder ImportOrder::proposal(const City& office, const TradeCountry& country) {
    ImportOrder order{office.CityID, country.CountryID, {}, {}};
    if (const Hero* hero = bestIdleIn(office, [](const Hero& one) { return one.getHero2ArmyWeight(); }))
        order.officer = hero->HeroID;
    const auto goods = country.sold().value_or(std::vector<ForeignGood>());
    for (const ForeignGood& good : goods) order.loads.push_back({good.name, good.ordered});
    if (countOf(order.loads) > 0) return order;
    const Influence* power = office.getInfluence();
    for (std::size_t i = 0; power && i < goods.size(); ++i) {
        double lacking = wantedByCities(power->InfluenceID, goods[i].name);
        for (const Speciality* own : story().getCitySpecialityByName(power->InfluenceID, goods[i].name))
            lacking -= own->Count;
        const double payable = goods[i].buy > 0 ? (power->Money - order.cost()) / goods[i].buy : lacking;
        order.loads[i].count = int(std::max(
            0.0, std::min({lacking, payable, double(goods[i].count), double(order.most(order.loads[i]))})));
    }
    return order;
}
int ImportOrder::capacity() const {
    const Hero* hero = getHero(officer);
    return hero ? hero->getHero2ArmyWeight() : 0;
}
int ImportOrder::most(const GoodsCount& load) const {
    return std::min(MOST, roomFor(load, loads, capacity()));
}
static double sumOf(const ImportOrder& order, int ForeignGood::*price) {
    const TradeCountry* seller = getTradeCountry(order.country);
    const auto goods = seller ? seller->sold() : std::nullopt;
    double all = 0;
    for (const ForeignGood& good : goods.value_or(std::vector<ForeignGood>()))
        for (const GoodsCount& load : order.loads)
            if (load.name == good.name) all += double(good.*price) * load.count;
    return all;
}
double ImportOrder::cost() const { return sumOf(*this, &ForeignGood::buy); }
double ImportOrder::value() const { return sumOf(*this, &ForeignGood::sell); }
int ImportOrder::days() const {
    const City* place = getCity(office);
    const Influence* power = place ? place->getInfluence() : nullptr;
    const TradeCountry* seller = getTradeCountry(country);
    return power && seller ? seller->daysBy(seller->fasterWay(*power)) : 0;
}
std::string ImportOrder::refusal() const {
    const City* place = getCity(office);
    const TradeCountry* seller = getTradeCountry(country);
    if (std::string why = notOurs(office); !why.empty()) return why;
    if (!seller) return "游戏异常，不能执行。";
    if (seller->fasterWay(*place->getInfluence()) == TradeWay::None) return "贸易线路不存在，不能进行交易。";
    if (seller->isFriendly <= 0) return "请先与该国建立贸易关系。";
    if (!seller->sold()) return "该国的货单无法辨认，不能订货。";
    if (!isIdleIn(*place, officer)) return "请先选择执行人！";
    if (countOf(loads) > capacity()) return "此人至多运送" + std::to_string(capacity()) + "份。";
    const bool endsOne = std::ranges::any_of(*seller->sold(), [](auto& good) { return good.ordered > 0; });
    if (countOf(loads) <= 0 && !endsOne) return "请选择购买数量。";
    return place->getInfluence()->Money < cost() ? "金钱不足！" : "";
}
Outcome ImportOrder::carryOut() const {
    if (std::string why = refusal(); !why.empty()) return refused(why);
    TradeCountry& seller = *getTradeCountry(country);
    Hero& hero = *getHero(officer);
    hero.setCredit(merit(cost()));
    hero.setHeroAction(true);
    seller.addSpeciality2Trade(*getCity(office));
    auto goods = *seller.sold();
    for (ForeignGood& good : goods)
        for (const GoodsCount& load : loads)
            if (load.name == good.name) good.ordered = load.count;
    seller.keepSold(goods);
    return done("陛下，臣立即执行。");
}

// Aid

AidOrder AidOrder::proposal(const City& office, const TradeCountry& country) {
    AidOrder order{office.CityID, country.CountryID, {}, {}};
    auto persuasion = [](const Hero& one) { return TradeCountry::worthOfAid(0, 0, 1000, 1, one); };
    if (const Hero* hero = bestIdleIn(office, persuasion)) order.officer = hero->HeroID;
    for (const std::string& name : country.wanted()) order.loads.push_back({name, 0});
    return order;
}
int AidOrder::capacity() const {
    const Hero* hero = getHero(officer);
    return hero ? loadOf(*hero) : 0;
}
static const Influence* payer(const AidOrder& order) {
    const City* place = getCity(order.office);
    return place ? place->getInfluence() : nullptr;
}
int AidOrder::most(const GoodsCount& load) const {
    const Influence* power = payer(*this);
    if (!power) return 0;
    int stock = 0;
    for (const GoodsShare& share : sharesOf(*power, {load.name, roomFor(load, loads, capacity())}))
        stock += share.count;
    return stock;
}
double AidOrder::goodsValue() const {
    const Influence* power = payer(*this);
    double all = 0;
    for (const GoodsCount& load : loads) {
        if (!power || load.count <= 0) continue;
        double price = 0;
        for (const GoodsShare& share : sharesOf(*power, load)) price += share.worth();
        all += std::floor(price / load.count) * load.count; // whole coins for each
    }
    return all;
}
double AidOrder::cost() const {
    const Influence* power = payer(*this);
    double all = money;
    for (const GoodsCount& load : loads)
        if (power && load.count > 0)
            for (const GoodsShare& share : sharesOf(*power, load)) all += share.cost();
    return all;
}
int AidOrder::friendship() const {
    const TradeCountry* partner = getTradeCountry(country);
    const Influence* power = payer(*this);
    const Hero* envoy = getHero(officer);
    return partner && power && envoy ? partner->thanksFor(TradeCountry::worthOfAid(
                                           cut(goodsValue()), money, food, power->FoodPrice, *envoy))
                                     : 0;
}
int AidOrder::days() const {
    const City* place = getCity(office);
    const TradeCountry* partner = getTradeCountry(country);
    return place && partner ? partner->daysBy(wayOf(*place)) : 0;
}
std::string AidOrder::refusal() const {
    const City* place = getCity(office);
    const TradeCountry* partner = getTradeCountry(country);
    if (std::string why = notOurs(office); !why.empty()) return why;
    if (!partner) return "游戏异常，不能执行。";
    if (partner->isFriendly <= 0) return "请先与该国建立贸易关系。";
    if (!isIdleIn(*place, officer)) return "请先选择执行人！";
    if (countOf(loads) + money + food <= 0) return "请选择赠予特产或金钱粮食。";
    for (const GoodsCount& load : loads)
        if (load.count > most(load)) return "我方现有的" + load.name + "不足。";
    const Influence& power = *place->getInfluence();
    if (power.Money < cost()) return "金钱不足！";
    return power.Food < food ? "粮食不足！" : "";
}
/// It thanks us as soon as the envoy has answered; the goods are still on their way then.
Outcome AidOrder::carryOut() const {
    if (std::string why = refusal(); !why.empty()) return refused(why);
    const City& place = *getCity(office);
    Influence& power = *place.getInfluence();
    Hero& envoy = *getHero(officer);
    const int goods = cut(goodsValue()), total = sum(money, goods);
    if (!file(Aid{country, total, food, int(wayOf(place)), officer, power.InfluenceID}, days()))
        return refused("游戏异常，不能执行。");
    envoy.setCredit(merit(total));
    envoy.setHeroAction(true);
    power.setMoney(-money), power.setFood(-food);
    for (const GoodsCount& load : loads)
        for (const GoodsShare& share : sharesOf(power, load)) share.hand();
    auto thank = [*this, goods, price = power.getFoodPrice()] {
        TradeCountry* partner = getTradeCountry(country);
        const Hero* hero = getHero(officer);
        if (partner && hero) partner->addFriendly2Support(goods, money, food, price, *hero);
    };
    return done("陛下，臣立即执行，预计" + std::to_string(days()) + "天后可送达。", "", thank);
}
