#include "screens/orders/CityImmigrantWin.h"
#include "core/Text.h"
#include "data/Lookup.h"
#include "kit/Alerts.h"
#include "kit/Dialogue.h"
#include "kit/Pickers.h"
#include "map/view/GameMap.h"
#include "model/city/City.h"
#include "model/hero/Hero.h"
#include <cmath>

using namespace stage;

static const WindowEntry<CityImmigrantWin, CityId> entry("CityImmigrantWin");

CityImmigrantWin::CityImmigrantWin(CityId city) : OrderForm("CityImmigrantWin"), order{city, {}, {}} {
    if (const City* here = getCity(city)) {
        MigrationOrder trial = order;
        for (const Hero* one : heroesOffered(1, *here)) {
            trial.officer = one->HeroID;
            if (!order.officer || trial.most() > order.most()) order.officer = one->HeroID;
        }
        setOfficer(order.officer);
        // The nearest place that has land to spare.
        auto crowded = [](const City* one) { return one->People + one->NormalSoldier >= one->Area; };
        for (const City* place : citiesOffered(1, *here)) {
            trial.to = place->CityID;
            const City* best = getCity(order.to);
            if (!best || std::pair(crowded(place), trial.days()) < std::pair(crowded(best), order.days()))
                order.to = place->CityID;
        }
    }
    part<OfficerSlot>("mHero").choose = [this] {
        pickHeroes(
            {.city = order.from, .source = 1, .set = 33, .chosen = {order.officer}, .title = "执行人物"},
            whileOpen([this](std::vector<HeroId> chosen) {
                setOfficer(chosen.empty() ? HeroId() : chosen.front());
                refresh();
            }));
    };
    amount("mAmount", [this] { return NumberRange{0, order.most()}; });
    onClick("mList", [this] {
        pickCities({.city = order.from, .source = 1, .chosen = {order.to}},
                   whileOpen([this](std::vector<CityId> chosen) {
                       if (!chosen.empty()) order.to = chosen.front();
                       refresh();
                   }));
    });
    onClick("mMap", [this] { pickOnMap(); });
}

void CityImmigrantWin::setOfficer(HeroId officer) {
    order.officer = officer;
    part<Amount>("mAmount").set(order.most());
}

void CityImmigrantWin::pickOnMap() {
    GameMap* map = GlobalConstant::myGameMap;
    if (!map) return;
    map->pickDestination({.advice = "请选择移民的去处。", .armies = false, .ground = false},
                         whileOpen([this](const GameMap::Destination* there) {
                             const City *here = getCity(order.from),
                                        *place = there ? getCity(there->city) : nullptr;
                             if (!here || !place || place == here || place->InfluenceID != here->InfluenceID)
                                 return;
                             order.to = place->CityID;
                             refresh();
                         }));
}

void CityImmigrantWin::show() {
    const City *here = getCity(order.from), *there = getCity(order.to);
    if (!here) return close();
    order.people = amount("mAmount");
    setText("mPanel", here->Name + " · 组织移民");
    part<OfficerSlot>("mHero").set(order.officer ? std::vector{order.officer} : std::vector<HeroId>());
    setText("txtTarget", there ? there->Name : "");
    const bool known = order.officer && there;
    setText("mDays", std::to_string(known ? order.days() : 0));
    setText("mMoney", doNumber(known ? order.money() : 0, 2, "两"));
    setText("mFood", doNumber(known ? std::ceil(order.food()) : 0, 2, "石"));
    setOn("mMap", GlobalConstant::myGameMap, "地图未打开。");
}

std::string CityImmigrantWin::advice() const {
    return "本地人多地少。迁出的百姓到达后，会把本地的技艺也带过去；路途越远，途中折损越多。";
}

void CityImmigrantWin::carryOut() {
    const HeroId officer = order.officer;
    const std::string fallback = "遵命，臣即刻安排民众前往" + getCity(order.to)->Name + "。";
    const std::string why = order.carryOut();
    if (!why.empty()) return showAlert(why);
    windows::refresh();
    getHeroFeedback(getHero(officer), "S94", fallback);
    close();
}
