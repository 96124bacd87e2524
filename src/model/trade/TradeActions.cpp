#include "model/trade/TradeActions.h"
#include "core/Distance.h"
#include "core/GlobalConstant.h"
#include "core/Random.h"
#include "data/Lookup.h"
#include "data/StoryInfo.h"
#include "model/army/Army.h"
#include "model/city/City.h"
#include "model/goods/Speciality.h"
#include "model/influence/Announce.h"
#include "model/influence/Influence.h"
#include "model/trade/TradeCountry.h"
#include "model/world/World.h"

void Export::onLastDay() {
    TradeCountry* target = getTradeCountry(country);
    if (!target) return;
    const bool bySea = way == int(TradeWay::Sea);
    target->isLandTrade = target->isWaterTrade = 0; // a country has one such caravan, whatever is left of it
    target->dealData();
    if (!power) return; // what it carried can't be read
    const double earned = double(cost) + gain;
    if (Influence* owner = getInfluence(power)) {
        owner->setMoney(earned);
        bookMoney(*owner, "tradesell", earned);
        bookMoney(*owner, "tradegain", gain);
    }
    announce(bySea ? news::SoldBySea : news::SoldByLand,
             "已完成与" + target->Name + "的外贸交易，获得金钱" + std::to_string(cut(earned)) + "两，纯利" +
                 std::to_string(gain) + "两。",
             power);
    if (GlobalConstant::world)
        GlobalConstant::world->addUseInfo2(
            "trade_gain", {{"country", target->Name}, {"total", double(cost)}, {"gain", double(gain)}});
}

void Aid::onLastDay() {
    if (TradeCountry* target = getTradeCountry(country))
        announce(news::AidArrives, "援助" + target->Name + "的资源已经送达，双方友好度有所提升。");
}

void Import::onLastDay() {
    TradeCountry* seller = getTradeCountry(country);
    const Influence* owner = getInfluence(power);
    if (!seller || !owner) return;
    City* place = getCity(hub);
    const bool lost = !place || !story().isOneHouse(place->InfluenceID, power);
    std::string delivered;
    for (const Load& load : cargo) {
        if (!lost) {
            Speciality* goods = place->getCitySpecialityByName(load.name);
            if (!goods) continue;
            goods->Count = sum(goods->Count, load.count);
            goods->dealData();
        }
        delivered += (delivered.empty() ? "" : "、") + load.name + "(" + std::to_string(load.count) + ")";
    }
    const std::string bought = "从" + seller->Name + "购买的商品" + delivered;
    announce(news::GoodsArrive, lost ? from + "已经失守，" + bought + "尽数丢失。" : bought + "已经送达。",
             power, hub);
}

bool ForeignBuyers::onDay(Action& visit) {
    City* market = getCity(place);
    if (visit.Days <= 0 || !market || market->InfluenceID != seller || !getInfluence(seller) ||
        !getInfluence(buyer))
        return true;
    double takings = 0;
    for (Speciality* goods : market->getCitySpeciality()) {
        const int sold = std::min(goods->Count, cutDown(goods->Count * randomReal() * 0.2 + 0.1));
        if (sold <= 0) continue;
        goods->Count -= sold;
        goods->dealData();
        takings += double(sold) * goods->Sell;
    }
    market->addExtraContent(City::money, market->getExtraContent(City::money) + takings);
    return true;
}

std::string ForeignBuyers::line() const {
    const City* market = getCity(place);
    const Influence* guest = getInfluence(buyer);
    return market && guest && market->InfluenceID == seller && market->isOfPlayer()
               ? guest->InfluenceName + "国正在大量购买我国“" + market->Name + "”城物资。"
               : "";
}

bool QuickCaravan::onDay(Action&) { return getArmy(caravan); }
/// A place that was lost meanwhile buys nothing: it comes back with its goods.
void QuickCaravan::onLastDay() {
    Army& team = *getArmy(caravan);
    const City* market = getCity(team.TargetCity);
    if (market && market->InfluenceID == team.InfluenceID) return team.setArmyInside(market->CityID);
    const City* home = team.getTargetCity(team.FromCity);
    if (!home) return team.setArmyDismiss();
    const std::string name = market ? market->Name : "目的地";
    announce(news::GoodsFromAbroad, team.Name + "抵达时" + name + "已经失守，正载货返回" + home->Name + "。",
             team.InfluenceID, home->CityID);
    if (market) team.FromCity = market->CityID;
    team.TargetCity = home->CityID;
    team.isRetreat = 1;
    team.dealData();
    file(QuickCaravan{caravan}, market ? getDays4Distance(market->nX, home->nX, market->nY, home->nY) : 1);
}

template <> const bool runs<QuickCaravan> = enterKind<QuickCaravan>();
template <> const bool runs<Export> = enterKind<Export>();
template <> const bool runs<Import> = enterKind<Import>();
template <> const bool runs<Aid> = enterKind<Aid>();
template <> const bool runs<ForeignBuyers> = enterKind<ForeignBuyers>();
