#include "core/Distance.h"
#include "core/GlobalConstant.h"
#include "core/Numbers.h"
#include "core/Random.h"
#include "data/Lookup.h"
#include "data/StoryInfo.h"
#include "model/trade/TradeActions.h"
#include "model/army/Army.h"
#include "model/city/City.h"
#include "model/hero/Hero.h"
#include "model/goods/Speciality.h"
#include "model/influence/Influence.h"
#include "model/world/World.h"
#include <algorithm>

/// How the player's caravans are loaded and sent on.

struct Offer {
    SpecialityId id;
    std::string name;
    int price, stock, loaded = 0;
    Speciality* own; ///< null: from the market
};

/// What the place can offer and the other end needs, dearest first.
static std::vector<Offer> offersFor(const City& from, const City& to) {
    std::vector<Offer> offers;
    Specialities own = from.getCitySpeciality();
    if (own.empty()) return offers;
    auto& forTroops = GlobalConstant::world->arrArmyResource();
    for (Speciality* goods : own) {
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

void City::setBusinessTeam(City& target, Hero& leader, Army& caravan) {
    World* world = GlobalConstant::world;
    Influence* power = getInfluence();
    if (!world || !power || !isOfPlayer() || &target == this) return;
    auto offers = offersFor(*this, target);
    int room = leader.getHero2ArmyWeight();
    double cost = 0;
    std::string cargo;
    for (auto& offer : offers) {
        int count = std::min(room, offer.stock);
        if (count <= 0) continue;
        double price = double(offer.price) * count;
        if (power->Money < cost + price) break;
        cargo += (cargo.empty() ? "" : "_") + offer.id.text() + "," + std::to_string(count);
        offer.loaded = count;
        cost += price;
        if ((room -= count) <= 0) break;
    }
    const bool anyWorth = isMatchCityLook(PlaceKind::Mine) || isMatchCityLook(PlaceKind::LandTradePlace) ||
                          isMatchCityLook(PlaceKind::SeaTradePlace);
    if (cargo.empty() || (!anyWorth && cost < 20000)) return;
    const std::string path = world->getPath2City(*this, target).path;
    if (path.empty()) return;

    // The escort is brought up to strength from the garrison.
    const int recruits = std::clamp(caravan.getBusinessArmyCount() - caravan.getArmyCount(), 0, ArmyCount);
    Army reinforced = caravan;
    reinforced.ArmyCount[0] += recruits;
    const double escort = reinforced.getArmyPrice() - caravan.getArmyPrice();
    cost = isFree2Speciality() ? std::max(0.0, escort) : cost + escort;
    if (cost < 0 || power->Money < cost) return;

    for (auto& offer : offers) {
        if (offer.loaded == 0) continue;
        if (offer.own) offer.own->Count -= offer.loaded, offer.own->dealData();
        else removeSpeciality2Store(Store, offer.name, offer.loaded);
    }
    ArmyCount -= recruits;
    ExtraContent.money += cost;
    dealData();
    power->setMoney(-cost);
    world->addUseMoney("businessbuy", cost);
    world->addUseInfo2("business_army", {{"name", caravan.Name},
                                         {"id", caravan.ArmyID.text()},
                                         {"from", Name},
                                         {"target", target.Name},
                                         {"money", cost}});
    caravan.ArmyCount[0] += recruits;
    caravan.Business = cargo;
    caravan.TargetCity = target.CityID;
    caravan.saveMovePath(path);
    const bool unseen = caravan.getBusinessQuickMode() > 0; // it travels as an order, not on the map
    if (unseen) {
        int days = getDays4Distance(nX, target.nX, nY, target.nY);
        caravan.setArmyOutside(CityID);
        file(QuickCaravan{caravan.ArmyID}, leader.ShenSu > 0 ? (days + 1) / 2 : days);
        return;
    }
    caravan.setStartPosition();
    caravan.setArmyOutside(CityID);
    world->addArmy(caravan);
}

void City::refreshBusinessTeam() {
    if (!isOfPlayer()) return;
    static constexpr int allowed[] = {0, 1, 1, 2, 2, 3, 3, 100, 150};
    Armies waiting = randomSort(story().getCityBusinessArmyList(CityID));
    waiting.resize(std::min<std::size_t>(waiting.size(), std::size_t(allowed[getValue2Level()])));
    for (Army* caravan : waiting) {
        City* home = getCity(caravan->FromCity);
        Hero* leader = caravan->Leader();
        if (home && leader) setBusinessTeam(*home, *leader, *caravan);
    }
}

int City::getFund4BusinessTeam() const {
    if (!isOfPlayer()) return 0;
    double fund = 0;
    for (Army* caravan : story().getInfluenceBusinessArmyList(InfluenceID, CityID))
        fund += caravan->getBusinessFund();
    return cutDown(fund / 2);
}
