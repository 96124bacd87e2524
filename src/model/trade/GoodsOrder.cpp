#include "model/trade/GoodsOrder.h"
#include "core/Distance.h"
#include "core/Text.h"
#include "data/Lookup.h"
#include "data/StoryInfo.h"
#include "model/goods/Speciality.h"
#include "model/hero/Hero.h"
#include "model/influence/Influence.h"
#include "model/city/Treasury.h"
#include "model/orders/RecruitOrder.h"
#include "model/trade/Purchases.h"
#include <algorithm>

double wantedByCities(InfluenceId power, const std::string& goods) {
    double wanted = 0;
    for (const City& city : story().tCity)
        if (city.InfluenceID == power && city.risesByGoods())
            for (auto& need : *city.ExtraContent.need)
                if (need.name == goods) wanted += need.count;
    return wanted;
}
static double price(SpecialityId goods, double count) {
    const Speciality* row = getSpeciality(goods);
    return row ? row->Buy * count : 0;
}
bool isIdleIn(const City& market, HeroId officer) {
    const auto idle = story().getCityOfficalNoAction(market.InfluenceID, market.CityID);
    return std::any_of(idle.begin(), idle.end(), [=](Hero* one) { return one->HeroID == officer; });
}
static bool sells(const City& market, SpecialityId goods) {
    const Speciality* row = getSpeciality(goods);
    return row && row->CityID == market.CityID;
}
Hero* bestIdleIn(const City& market, const std::function<double(const Hero&)>& value) {
    Hero* best = nullptr;
    for (Hero* hero : story().getCityOfficalNoAction(market.InfluenceID, market.CityID))
        if (!best || value(*hero) > value(*best)) best = hero;
    return best;
}
/// What our cities lack most, here.
static const Speciality* mostWanted(const City& market) {
    const Speciality* best = nullptr;
    double most = 0;
    for (const Speciality* goods : market.getCitySpeciality()) {
        const double missing = wantedByCities(market.InfluenceID, goods->Name) - goods->Count;
        if (!best || missing > most) best = goods, most = missing;
    }
    return best;
}

// Once

std::string MarketOrder::refusalAt(const City& market) { return RecruitOrder::refusalAt(market); }
MarketOrder MarketOrder::proposal(const City& market) {
    MarketOrder order{market.CityID};
    if (const Hero* hero = bestIdleIn(market, purchaseLimit)) order.officer = hero->HeroID;
    if (const Speciality* goods = mostWanted(market)) {
        order.goods = goods->SpecialityID;
        const double missing = wantedByCities(market.InfluenceID, goods->Name) - goods->Count;
        order.count = int(std::clamp<double>(missing, 0, order.most()));
    }
    return order;
}
int MarketOrder::most() const {
    const City* place = getCity(market);
    const Hero* hero = getHero(officer);
    const Speciality* row = getSpeciality(goods);
    const Influence* power = place ? place->getInfluence() : nullptr;
    if (!hero || !row || !power || row->Buy <= 0) return 0;
    return std::max(
        0, std::min({purchaseLimit(*hero), City::MAX_SPECIALITY - row->Count, power->Money / row->Buy}));
}
double MarketOrder::cost() const { return price(goods, count); }
std::string MarketOrder::refusal() const {
    const City* place = getCity(market);
    if (!place || !place->isOfPlayer()) return "此地不归我方管辖。";
    if (std::string why = refusalAt(*place); !why.empty()) return why;
    if (!isIdleIn(*place, officer)) return "请选择执行人物！";
    if (!sells(*place, goods)) return "请选择交易特产";
    if (count <= 0) return "请选择特产数量";
    if (place->getInfluence()->Money < cost()) return "特产交易费用不足！";
    return count > most() ? "此人至多购入" + std::to_string(most()) + "份。" : "";
}
Outcome MarketOrder::carryOut() const {
    if (std::string why = refusal(); !why.empty()) return refused(why);
    City& place = *getCity(market);
    Speciality& row = *getSpeciality(goods);
    const int paid = int(cost());
    spendOn(place, paid);
    place.getInfluence()->setFoodBusiness(true);
    place.isRecruitSoldier = 1;
    place.dealData();
    row.Count += count;
    row.dealData();
    return done("陛下，已购入特产" + row.Name + std::to_string(count) + "份，共花费" + std::to_string(paid) +
                "金。");
}

// Every ten days

Action* StandingOrder::runningAt(CityId market) {
    const auto all = running<StandingPurchase>(market);
    return all.empty() ? nullptr : all.front();
}
StandingOrder StandingOrder::proposal(const City& market) {
    StandingOrder order{market.CityID};
    if (const Action* running = runningAt(market.CityID)) {
        const auto content = contentOf<StandingPurchase>(*running);
        order.count = content.count;
        if (getSpeciality(content.goods)) order.goods = content.goods;
    } else if (const Speciality* goods = mostWanted(market)) order.goods = goods->SpecialityID;
    return order;
}
double StandingOrder::cost() const { return price(goods, count); }
std::string StandingOrder::refusal() const {
    const City* place = getCity(market);
    if (!place || !place->isOfPlayer()) return "此地不归我方管辖。";
    if (place->getCityOffical().empty()) return "此地没有官员采办，请先派官员前来。";
    if (!sells(*place, goods)) return "请选择交易特产";
    return count <= 0 ? "请选择特产数量" : "";
}
Outcome StandingOrder::carryOut() const {
    if (std::string why = refusal(); !why.empty()) return refused(why);
    const StandingPurchase content{market, goods, count};
    const bool isLater = getCity(market)->isRecruitSoldier > 0; // it has acted in these ten days
    const int days = StandingPurchase::EVERY * (isLater ? 2 : 1);
    if (Action* running = runningAt(market)) {
        if (isLater) running->Days = days;
        keep(*running, content);
    } else if (!file(content, days)) return refused("操作失败。");
    const Speciality& wares = *getSpeciality(goods);
    int atOnce = 0;
    for (const Hero* buyer : getCity(market)->getCityOffical())
        atOnce = std::max(atOnce, purchaseLimit(*buyer));
    const int room = std::max(0, City::MAX_SPECIALITY - wares.Count), first = std::min({count, atOnce, room});
    return done("陛下，已安排每旬自动购入特产" + wares.Name + "，官员一次至多能购" + std::to_string(atOnce) +
                "份，库房尚可存" + std::to_string(room) + "份。" +
                (isLater ? "此地本旬已招兵或购货，隔一旬开始，" : "下一旬") + "预计购入" +
                std::to_string(first) + "份，花费金钱" + std::to_string((long long)price(goods, first)) +
                "两。");
}

// From friends

FriendsOrder FriendsOrder::proposal(const City& market) {
    FriendsOrder order{market.CityID};
    auto load = [](const Hero& hero) { return hero.getHero2ArmyWeight(); };
    if (const Hero* hero = bestIdleIn(market, load)) order.officer = hero->HeroID;
    return order;
}
std::vector<Speciality*> FriendsOrder::offers() const {
    const City* place = getCity(market);
    const Influence* power = place ? place->getInfluence() : nullptr;
    std::vector<Speciality*> all;
    if (!power) return all;
    for (const City& seller : story().tCity)
        if (seller.InfluenceID && seller.InfluenceID != power->InfluenceID &&
            getLineDistance(seller.nX - place->nX, seller.nY - place->nY) <= RANGE &&
            power->isLeagueWithInfluence(seller.InfluenceID))
            for (Speciality* goods : seller.getCitySpeciality())
                if (goods->Count > 0) all.push_back(goods);
    std::stable_sort(all.begin(), all.end(),
                     [](auto* a, auto* b) { return a->SpecialityID.text() < b->SpecialityID.text(); });
    return all;
}
int FriendsOrder::days(const Speciality& goods) const {
    const City *buyer = getCity(market), *seller = getCity(goods.CityID);
    return buyer && seller
               ? std::max(LEAST_DAYS, getDays4Distance(buyer->nX, seller->nX, buyer->nY, seller->nY))
               : LEAST_DAYS;
}
int FriendsOrder::capacity() const {
    const Hero* hero = getHero(officer);
    return hero ? hero->getHero2ArmyWeight() : 0;
}
int FriendsOrder::most(const Speciality& goods) const {
    const City* place = getCity(market);
    if (!place) return 0;
    int room = roomFor(*place, goods.Name);
    for (auto& load : loads) // of the same kind, from somebody else
        if (const Speciality* other = getSpeciality(load.goods);
            other && other != &goods && other->Name == goods.Name)
            room -= load.count;
    return std::max(0, std::min(goods.Count, room));
}
double FriendsOrder::cost() const {
    double all = 0;
    for (auto& load : loads) all += price(load.goods, load.count);
    return all;
}
std::string FriendsOrder::refusal() const {
    const City* place = getCity(market);
    if (!place || !place->isOfPlayer()) return "此地不归我方管辖。";
    if (!isIdleIn(*place, officer)) return "请选择执行人。";
    const auto all = offers();
    if (all.empty()) return "附近没有盟友的货物可以购买。";
    int total = 0;
    for (auto& load : loads) {
        const Speciality* goods = getSpeciality(load.goods);
        if (std::find(all.begin(), all.end(), goods) == all.end() || load.count > most(*goods))
            return "货物已经不足，请重新选择。";
        total += load.count;
    }
    if (total <= 0) return "请选择交易特产。";
    if (total > capacity()) return "此人至多运送" + std::to_string(capacity()) + "份。";
    return place->getInfluence()->Money < cost() ? "交易金钱不足。" : "";
}
Outcome FriendsOrder::carryOut() const {
    if (std::string why = refusal(); !why.empty()) return refused(why);
    getCity(market)->getInfluence()->setMoney(-cost());
    getHero(officer)->setHeroAction(true);
    for (auto& load : loads) {
        if (load.count <= 0) continue;
        Speciality& goods = *getSpeciality(load.goods);
        file(FriendsGoods{market, load.goods, load.count, goods.Buy}, days(goods));
        goods.Count -= load.count;
        goods.dealData();
    }
    return done("陛下，臣立即执行。");
}
