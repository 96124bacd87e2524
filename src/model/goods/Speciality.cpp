#include "model/goods/Speciality.h"
#include "core/Numbers.h"
#include "data/StoryInfo.h"
#include "model/action/Action.h"
#include "model/city/City.h"
#include "data/Lookup.h"
#include "data/PlaceKinds.h"
#include "data/rules/RulesCity.h"
#include "model/world/AskAbove.h"
#include <algorithm>

int Speciality::most() const {
    const City* place = getCity(CityID);
    const bool tradePost = place && (place->isMatchCityLook(PlaceKind::LandTradePlace) ||
                                     place->isMatchCityLook(PlaceKind::SeaTradePlace));
    return tradePost ? 99999999 : City::MAX_SPECIALITY;
}
void Speciality::dealData() {
    Count = std::clamp(Count, 0, most());
    story().changed(*this);
}

std::string Speciality::getSpecialityIcon() const {
    auto* icon = story().getCitySpecialityIconByName(Name);
    return icon ? icon->IconPath : "";
}

static int madeBy(const Speciality& goods, double harder) {
    const City* city = getCity(goods.CityID);
    if (!city || goods.Capacity <= 0) return 0;
    return std::max(0,
                    cut(city->getCityProduceValue() *
                        (city->isOfOurHouse() ? orderedProduce(*city, goods) : 1) * harder / goods.Capacity));
}
int Speciality::getSpecialityAdd(double harder) const { return isDugOut() ? 0 : madeBy(*this, harder); }
int Speciality::landFor(int made) const {
    const City* mine = getCity(CityID);
    const int per = Name == "金矿" ? 2 : Name == "铜矿" ? 10 : Name == "铁矿" ? 20 : 0;
    return per && made >= per && mine && mine->isMatchCityLook(PlaceKind::Mine) ? (made + per - 1) / per : 0;
}
bool Speciality::isDugOut() const {
    const City* mine = getCity(CityID);
    return mine && mine->Area < landFor(madeBy(*this, 1));
}
int Speciality::getSpecialityAdd2Pure() const {
    City* city = getCity(CityID);
    return city && Capacity > 0 ? std::max(0, cut(city->getCityProduceValue() / Capacity)) : 0;
}

/// What so many in each store are worth where a price is paid.
static int countedAs(const std::string& goods, InfluenceId power, auto countOf) {
    int all = 0;
    for (const Speciality* stock : story().getCitySpecialityByName(power, goods)) {
        const int count = countOf(*stock);
        all = sum(all, count + (count >= stock->most()));
    }
    return all;
}
int payable(const std::string& goods, InfluenceId power) {
    return countedAs(goods, power, [](const Speciality& stock) { return stock.Count; });
}
int mostPayable(const std::string& goods, InfluenceId power) {
    return countedAs(goods, power, [](const Speciality& stock) { return stock.most(); });
}

void takeGoods(City& place, const std::string& name, int count, int price) {
    if (count <= 0) return;
    if (Speciality* same = place.getCitySpecialityByName(name)) {
        const int stored = std::clamp(same->most() - same->Count, 0, count);
        same->Count += stored, count -= stored, same->dealData();
    }
    City::addSpeciality2Store(place.Store, name, count, price);
    place.dealData();
}
