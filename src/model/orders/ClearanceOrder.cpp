#include "model/orders/ClearanceOrder.h"
#include "core/Text.h"
#include "data/Lookup.h"
#include "data/PlaceKinds.h"
#include "data/StoryInfo.h"
#include "data/codes/Powers.h"
#include "model/city/City.h"
#include "model/goods/Speciality.h"
#include "model/influence/Influence.h"
#include "model/city/Treasury.h"

ClearanceOrder ClearanceOrder::proposal(const City& mine) {
    ClearanceOrder order{mine.CityID, {}};
    double richest = -1;
    for (const City* place : story().getAllCityFromArea2Influence(mine.AreaID, mine.InfluenceID))
        if (place != &mine &&
            (place->isMatchCityLook(PlaceKind::AnyCity) || place->isMatchCityLook(PlaceKind::SmallPlace)) &&
            place->getExtraContent(City::money) > richest)
            richest = place->getExtraContent(City::money), order.to = place->CityID;
    return order;
}

double ClearanceOrder::cost() const {
    const City* place = getCity(mine);
    double pieces = 0;
    if (place) {
        for (const Speciality* goods : place->getCitySpeciality()) pieces += goods->Count;
        for (auto& goods : place->Store.goods) pieces += goods.count;
    }
    return pieces;
}

std::string ClearanceOrder::refusalAt(const City& mine) {
    const Influence* power = mine.getInfluence();
    if (!power) return "此地无主。";
    if (power->level() > Influence::getInfluenceLevel(rank::RegionalGovernor))
        return "我方名位须至“" + power->titleOf(rank::RegionalGovernor) + "”，才能调运全矿的特产。";
    return proposal(mine).refusal();
}
std::string ClearanceOrder::refusal() const {
    const City *from = getCity(mine), *target = getCity(to);
    const Influence* power = from ? from->getInfluence() : nullptr;
    if (!power || !power->isPlayer()) return "操作出错。";
    if (!target || target->InfluenceID != from->InfluenceID) return "陛下，暂无合适地点可转移本地的特产。";
    return power->Money < cost() ? "陛下，金钱不足以支付本次转移的运输费。" : "";
}

Outcome ClearanceOrder::carryOut() const {
    if (std::string why = refusal(); !why.empty()) return refused(why);
    City &from = *getCity(mine), &target = *getCity(to);
    const double fee = cost();
    for (Speciality* goods : from.getCitySpeciality()) {
        City::addSpeciality2Store(target.Store, goods->Name, goods->Count, goods->Sell);
        goods->Count = 0;
        goods->dealData();
    }
    for (auto& goods : from.Store.goods) // without a price it is worth nothing, and moves all the same
        City::addSpeciality2Store(target.Store, goods.name, goods.count, goods.sell);
    from.Store.goods.clear();
    target.dealData();
    from.dealData();
    spendOn(from, fee);
    return done("陛下，臣已转移本矿所有资源到" + target.Name + "，共计消耗金钱" + doNumber(fee) + "两。");
}
