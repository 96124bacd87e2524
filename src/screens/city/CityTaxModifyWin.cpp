#include "screens/city/CityTaxModifyWin.h"
#include "core/Text.h"
#include "data/Lookup.h"
#include "data/PlaceKinds.h"
#include "kit/Alerts.h"
#include "model/city/City.h"
#include <cmath>

static const WindowEntry<CityTaxModifyWin, CityId> entry("CityTaxModifyWin");

/// The switches by which other places of the power get the same rate.
static const std::pair<const char*, int> spreads[] = {
    {"mToCity", 2}, {"mToPort", 51}, {"mToTown", 32}, {"mToCountry", 31}, {"mToPass", 50}};

CityTaxModifyWin::CityTaxModifyWin(CityId id) : OrderForm("CityTaxModifyWin"), city(id) {
    if (const City* place = getCity(city)) part<Amount>("mNewTax").set(place->Tax);
    amount("mNewTax", [this] {
        const City* place = getCity(city);
        return NumberRange{0, place ? TaxOrder::most(*place) : 100};
    });
    part<Amount>("mNewTax").anew = true;
    for (auto& [name, kind] : spreads) {
        auto& button = part<stage::Button>(name);
        button.onClick([this, &button] { button.setChosen(!button.chosen()), refresh(); });
    }
}

TaxOrder CityTaxModifyWin::order() const {
    TaxOrder order{city, amount("mNewTax"), {}};
    for (auto& [name, kind] : spreads)
        if (part<stage::Button>(name).chosen()) order.kinds.push_back(kind);
    return order;
}

void CityTaxModifyWin::show() {
    const City* place = getCity(city);
    if (!place) return close();
    setText("mPanel", place->Name + " · 调整税率");
    part<stage::Value>("mNowTax").set(std::to_string(place->Tax) + "%");
    const TaxOrder order = this->order();
    const std::size_t places = order.places().size();
    setText("mYield", places > 1 ? "所得变化　共" + std::to_string(places) + "处" : "所得变化");
    const TaxOrder::Yield now = order.yield(false), then = order.yield(true);
    auto change = [&](const char* value, double before, double after) {
        const double by = std::trunc(after) - std::trunc(before);
        part<stage::Value>(value).set(doNumber(std::trunc(after)),
                                      by ? (by > 0 ? "+" : "-") + doNumber(std::abs(by)) : "", by > 0);
    };
    change("mMoney", now.money, then.money);
    change("mFood", now.food, then.food);
    change("mPeople", now.people, then.people);
}

std::string CityTaxModifyWin::advice() const {
    return "本地税率一年只能设定一次。税率调整每月的库金收入和每年的军粮收入，但会负面影响人口与兵役的增长。";
}

void CityTaxModifyWin::carryOut() {
    showAlert(order().carryOut());
    close();
}
