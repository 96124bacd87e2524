#include "screens/city/CityImmigrantWin.h"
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
    part<OfficerSlot>("mHero").choose = [this] {
        pickHeroes(
            {.city = order.from, .source = 1, .set = 33, .chosen = {order.officer}, .title = "执行人物"},
            whileOpen([this](std::vector<HeroId> chosen) {
                order.officer = chosen.empty() ? HeroId() : chosen.front();
                part<Amount>("mAmount").set(0);
                refresh();
            }));
    };
    amount("mAmount", [this] { return NumberRange{0, order.most()}; });
    part<Amount>("mAmount").refusal = [this] { return order.officer ? "" : "请先选择执行人物！"; };
    onClick("mList", [this] {
        if (!order.officer) return showAlert("请先选择目标人物！");
        pickCities({.city = order.from, .source = 1, .chosen = {order.to}},
                   whileOpen([this](std::vector<CityId> chosen) {
                       if (!chosen.empty()) order.to = chosen.front();
                       refresh();
                   }));
    });
    onClick("mMap", [this] { pickOnMap(); });
}

void CityImmigrantWin::pickOnMap() {
    if (!order.officer) return showAlert("请先选择目标人物！");
    GameMap* map = GlobalConstant::myGameMap;
    if (!map) return;
    map->pickDestination({.advice = "请选择移民的去处。"},
                         whileOpen([this](const GameMap::Destination* there) {
                             if (!there) return;
                             order.to = CityId(); // what he tapped before no longer counts
                             refresh();
                             const City *here = getCity(order.from), *place = getCity(there->city);
                             if (!here || !place || place == here || place->InfluenceID != here->InfluenceID)
                                 return;
                             showConfirm("陛下，是否选择目的地“ " + place->Name + " ”！",
                                         whileOpen([this, to = place->CityID] {
                                             order.to = to;
                                             refresh();
                                         }));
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
