#include "core/GlobalConstant.h"
#include "core/Numbers.h"
#include "core/Random.h"
#include "core/Text.h"
#include "data/Lookup.h"
#include "data/PlaceKinds.h"
#include "data/StoryInfo.h"
#include "data/codes/People.h"
#include "data/codes/Places.h"
#include "model/city/City.h"
#include "model/city/HandOver.h"
#include "model/hero/Hero.h"
#include "model/influence/Announce.h"
#include "model/influence/Influence.h"
#include "model/trade/TradeActions.h"
#include "model/world/World.h"
#include <algorithm>

/// A famous ruler has guests: one power that shares a region with him sends them.

static Influence* neighbourOf(const Influence& player, const Cities& cities) {
    std::vector<AreaId> visited;
    for (City* city : cities) {
        if (std::find(visited.begin(), visited.end(), city->AreaID) != visited.end()) continue;
        visited.push_back(city->AreaID);
        for (City* other : story().getAllCityFromArea(city->AreaID))
            if (Influence* owner = other->getInfluence();
                owner && !story().isOneHouse(owner->InfluenceID, player.InfluenceID))
                return owner;
    }
    return nullptr;
}

/// Whoever bears no name of a country bears his ruler's.
static std::string envoyOf(const Influence& guest) {
    const Hero* ruler = guest.Leader();
    const bool isNamed = !ruler || guest.InfluenceName != ruler->getFullName();
    return guest.InfluenceName + (isNamed ? "国使者" : "的使者");
}

static void bringFood(const Influence& guest, const Cities& places) {
    const auto resources = story().getInfluenceResource(guest.InfluenceID);
    for (auto& good : randomSort(City::CITYSPECIALITY_BUSINESS_FOOD)) {
        if (!resources.contains(good)) continue;
        for (City* place : places) {
            if (place->CultureID != culture::Han || !place->isMatchCityLook(PlaceKind::SettledPlace) ||
                place->getCityProduceValue() <= 0) // markets and schools make nothing
                continue;
            place->setNewSpeciality2City(good);
            notify(notice::FriendsComeWithGoods, "陛下，" + envoyOf(guest) + "奉上当地特产" + good +
                                                     "并引进到我国的" + place->Name + "生产。");
            return;
        }
        return;
    }
}
static void giveMine(const Influence& guest, const Influence& player) {
    const Cities places = guest.getCityList();
    if (places.size() <= 1) return;
    for (City* mine : randomSort(places)) {
        if (!mine->isMatchCityLook(PlaceKind::Mine) || !mine->getCityOffical().empty() ||
            !mine->getCityArmyList().empty())
            continue;
        handOver(*mine, player.InfluenceID);
        notify(notice::FriendsTeach,
               "陛下，" + guest.InfluenceName + "将其统治下的" + mine->Name + "赠予我国，以表友好交往之意。");
        return;
    }
}
static void buyMarket(const Influence& guest, const Cities& places) {
    for (City* place : places) {
        const double value = place->getCityStoreValue();
        if (place->CultureID != culture::Han || value <= 1000000 || value >= 5000000) continue;
        double takings = 0;
        for (auto& goods : place->Store.goods) {
            const int left = (goods.count + 9) / 10;
            takings += double(goods.sell) * (goods.count - left);
            goods.count = left;
        }
        place->addExtraContent(City::money, place->getExtraContent(City::money) + takings);
        place->setCityData2UseSpeciality(std::trunc(takings));
        notify(notice::FriendsBuyAll,
               "陛下，" + envoyOf(guest) + "到访，带上大量金钱，在我国" + place->Name + "大量采购。");
        return;
    }
}
static void sendBuyers(const Influence& guest, const Influence& player, const Cities& cities) {
    for (City* city : cities) {
        if (city->CultureID != culture::Han || !running<ForeignBuyers>(city->CityID).empty()) continue;
        if (!file(ForeignBuyers{city->CityID, guest.InfluenceID, player.InfluenceID}, 360)) continue;
        notify(notice::FriendsSendBuyers, "陛下，" + envoyOf(guest) + "带着商队到访，带上大量金钱，想在我国" +
                                              city->Name + "大量采购。");
        return;
    }
}
/// Who isn't a friend yet offers money.
static void offerTribute(const Influence& guest, int friendly) {
    if (!GlobalConstant::world) return;
    int millions = (guest.Money * 3LL + 9999999) / 10000000;
    if (Hero* ruler = guest.Leader())
        millions = std::min({millions, 100 - friendly, ruler->getHeroTotal() / 100, guest.Money / 1000000});
    if (millions <= 0) return; // he gives what he has
    Request tribute;
    tribute.type = request::ForeignTribute;
    tribute.money = product(millions, 1000000), tribute.friendly = millions;
    tribute.influence = guest.InfluenceID;
    tribute.content =
        "陛下，" + envoyOf(guest) + "向我方进贡金钱" + doNumber(tribute.money) + "两，以示交好。";
    GlobalConstant::world->reports<Request>().push_back(tribute);
}

void Influence::refreshChaoGong() {
    if (!isPlayer() || CultureID != culture::Han || Famous <= 1000) return;
    const Cities cities = randomSort(getCityList(PlaceKind::AnyCity)), places = randomSort(getCityList());
    Influence* guest = neighbourOf(*this, cities);
    if (!guest) return;
    const int friendly = getLeagueFriendly(guest->InfluenceID);
    if (friendly <= 50) return offerTribute(*guest, friendly);
    switch (cut(randomReal() * 1000) % 4) {
    case 0: return bringFood(*guest, places);
    case 1: return giveMine(*guest, *this);
    case 2: return buyMarket(*guest, places);
    default: return sendBuyers(*guest, *this, cities);
    }
}
