#include "model/trade/Purchases.h"
#include "core/GlobalConstant.h"
#include "core/Random.h"
#include "data/Lookup.h"
#include "data/PlaceKinds.h"
#include "data/StoryInfo.h"
#include "model/city/City.h"
#include "model/goods/Speciality.h"
#include "model/hero/Hero.h"
#include "model/influence/Announce.h"
#include "model/city/Treasury.h"
#include "model/world/AskAbove.h"
#include <algorithm>
#include <cmath>

bool makesNothing(const City& place) {
    return place.isMatchCityLook(PlaceKind::Market) || place.isMatchCityLook(PlaceKind::LandTradePlace) ||
           place.isMatchCityLook(PlaceKind::SeaTradePlace);
}
int purchaseLimit(const Hero& buyer) {
    return int(std::ceil(double(buyer.Knowledge) * buyer.Knowledge * (buyer.ShangCai > 0 ? 10 : 6) / 10));
}

static std::vector<Speciality*> rowsOf(const City& market, const std::string& name) {
    auto rows = market.getCitySpeciality();
    std::erase_if(rows, [&](const Speciality* row) { return row->Name != name; });
    return rows;
}
int roomFor(const City& market, const std::string& name) {
    const auto rows = rowsOf(market, name);
    int room = rows.empty() ? City::MAX_SPECIALITY : 0;
    for (const Speciality* row : rows) room += City::MAX_SPECIALITY - row->Count;
    for (const Action* action : running<FriendsGoods>(market.CityID)) {
        const auto order = contentOf<FriendsGoods>(*action);
        if (const Speciality* goods = getSpeciality(order.goods); goods && goods->Name == name)
            room -= order.count;
    }
    return std::max(0, room);
}

/// Of the market's own goods; what finds no room is paid back.
void FriendsGoods::deliver(City& market) const {
    const Speciality* sold = getSpeciality(goods);
    if (!sold || count <= 0) return;
    const auto rows = rowsOf(market, sold->Name);
    int left = count;
    for (Speciality* row : rows) {
        const int taken = std::min(left, std::max(0, City::MAX_SPECIALITY - row->Count));
        row->Count += taken, left -= taken;
        row->dealData();
    }
    if (rows.empty()) {
        Speciality row = *sold;
        row.SpecialityID.clear(); // the seller keeps his own
        row.CityID = market.CityID, row.Count = std::min(left, int(City::MAX_SPECIALITY));
        row.Upgrade = std::min(row.Upgrade, market.GongYe); // or it couldn't be seen there
        left -= row.Count;
        story().addSpeciality(row);
    }
    if (Influence* player = getInfluence(GlobalConstant::InfluenceID); player && left > 0)
        player->setMoney(double(left) * price);
}
/// Whoever holds the market by then.
void FriendsGoods::onLastDay() {
    City* market = getCity(buyer);
    const Speciality* sold = getSpeciality(goods);
    if (!market || !sold || count <= 0) return;
    deliver(*market);
    announce(news::GoodsFromAbroad,
             "购买的特产" + sold->Name + std::to_string(count) + "份已经运达" + market->Name +
                 (market->isOfOurHouse() ? "" : "，那里已经失守，货物归了他人。"),
             GlobalConstant::InfluenceID, buyer);
}

void StandingPurchase::buy() const {
    Speciality* wanted = getSpeciality(goods);
    City& place = *getCity(market);
    const auto idle = story().getCityHeroNoAction(place.InfluenceID, market);
    Hero* const* buyer = randomOf(idle);
    Influence* power = place.getInfluence();
    if (!wanted || !buyer || !power) return;
    const int units = std::min({City::MAX_SPECIALITY - wanted->Count, purchaseLimit(**buyer), count});
    const double cost = double(wanted->Buy) * units;
    if (units <= 0 || power->Money <= cost) return;
    spendOn(place, cost);
    (*buyer)->setHeroAction(true);
    place.isRecruitSoldier = 1;
    place.dealData();
    wanted->Count += units;
    wanted->dealData();
    if (wanted->Count >= City::MAX_SPECIALITY)
        announceOf(news::GoodsArrive, place, "的" + wanted->Name + "已存满，自动购入等有余地再继续。");
}
bool StandingPurchase::onDay(Action& action) {
    const City* place = getCity(market);
    if (!place || !place->isOfPlayer()) return false;
    if (place->isRecruitSoldier && action.Days <= EVERY) return false; // one that begins later knew of it
    if (!action.countDown()) return true;
    action.Days = EVERY;
    buy();
    action.saveAction();
    return true;
}

template <> const bool runs<FriendsGoods> = enterKind<FriendsGoods>();
template <> const bool runs<StandingPurchase> = enterKind<StandingPurchase>();
