#include "model/goods/Speciality.h"
#include "core/Numbers.h"
#include "data/StoryInfo.h"
#include "model/action/Action.h"
#include "model/city/City.h"
#include "data/Lookup.h"
#include "model/court/CourtActions.h"
#include "model/court/Focus.h"
#include "model/court/Overseers.h"
#include "model/court/Mourning.h"
#include "data/rules/RulesCity.h"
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

/// Grants, mourning, overseers and a focus on single goods, as the court has ordered them.
static double ordersFor(const Speciality& goods, const City& city) {
    double boost = 1;
    for (Action* order : running<Boost>(city.CityID)) boost *= 1 + contentOf<Boost>(*order).share;
    if (auto mourning = current<Mourning>(city.InfluenceID)) boost *= mourning->share;
    if (auto overseer = overseerOf(city)) boost *= overseer->more();
    for (Action* order : running<Focus>(city.InfluenceID))
        boost *= 1 + contentOf<Focus>(*order).of(goods.Name);
    return boost;
}
int Speciality::getSpecialityAdd() const {
    City* city = getCity(CityID);
    if (!city || Capacity <= 0) return 0;
    return std::max(
        0, cut(city->getCityProduceValue() * (city->isOfPlayer() ? ordersFor(*this, *city) : 1) / Capacity));
}
int Speciality::getSpecialityAdd2Pure() const {
    City* city = getCity(CityID);
    return city && Capacity > 0 ? std::max(0, cut(city->getCityProduceValue() / Capacity)) : 0;
}
