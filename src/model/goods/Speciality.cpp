#include "model/goods/Speciality.h"
#include "core/Json.h"
#include "core/Numbers.h"
#include "data/Lists.h"
#include "data/Lookup.h"
#include "data/rules/RulesCity.h"
#include <nlohmann/json.hpp>

void Speciality::dealData() {
    City* place = getCity(CityID);
    bool tradePost = place && (place->isMatchCityLook(PlaceKind::LandTradePlace) ||
                               place->isMatchCityLook(PlaceKind::SeaTradePlace));
    Count = std::clamp(Count, 0, tradePost ? 99999999 : City::MAX_SPECIALITY);
    story().changed(*this);
}

std::string Speciality::getSpecialityIcon() const {
    auto* icon = story().getCitySpecialityIconByName(Name);
    return icon ? icon->IconPath : "";
}

/// Grants, mourning, overseers and a focus on single goods, as the court has ordered them.
static double ordersFor(const Speciality& goods, const City& city) {
    static const ActionStyleId grant("R68"), mourning("R103"), overseer("R106"), focus("R112");
    double boost = 1;
    auto share = [](const Action* order) { return std::strtod(order->Target.c_str(), nullptr); };
    for (Action* order : story().getActionByObject(city.CityID.text(), grant)) boost *= 1 + share(order);
    const std::string& power = city.InfluenceID.text();
    if (auto orders = story().getActionByObject(power, mourning); !orders.empty())
        boost *= share(orders.front());
    if (city.isMatchCityLook(PlaceKind::StateWork))
        if (auto orders = story().getActionByObject(city.AreaID.text(), overseer); !orders.empty())
            boost *= 1 - jsonInt(decodeJSON(orders.front()->Target), "hero_total") / 10000.0;
    for (Action* order : story().getActionByObject(power, focus))
        boost *= 1 + jsonReal(decodeJSON(order->Target), goods.Name.c_str());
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
