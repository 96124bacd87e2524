#include "model/hero/Speciality.h"
#include "data/Lookup.h"
#include "data/StoryInfo.h"
#include "model/city/City.h"
#include <algorithm>

void Speciality::dealData() {
    City* place = getCity(CityID);
    bool tradePost = place && (place->isMatchCityLook(PlaceKind::LandTradePlace) ||
                               place->isMatchCityLook(PlaceKind::SeaTradePlace));
    Count = std::clamp(Count, 0, tradePost ? 99999999 : City::MAX_SPECIALITY);
    story().changed(*this);
}
