#include "model/goods/Speciality.h"
#include "core/Numbers.h"
#include "data/StoryInfo.h"
#include "model/action/Action.h"
#include "model/city/City.h"
#include "data/Lookup.h"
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

int Speciality::getSpecialityAdd(double harder) const {
    City* city = getCity(CityID);
    if (!city || Capacity <= 0) return 0;
    return std::max(0, cut(city->getCityProduceValue() *
                           (city->isOfPlayer() ? orderedProduce(*city, Name) : 1) * harder / Capacity));
}
int Speciality::getSpecialityAdd2Pure() const {
    City* city = getCity(CityID);
    return city && Capacity > 0 ? std::max(0, cut(city->getCityProduceValue() / Capacity)) : 0;
}
