#include "core/Text.h"
#include "data/Lookup.h"
#include "data/PlaceKinds.h"
#include "kit/Alerts.h"
#include "kit/OrderForm.h"
#include "map/view/GameMap.h"
#include "model/city/City.h"
#include "model/orders/MigrationOrder.h"
#include <cmath>

/// "组织移民": people leave a crowded place for another of the same power.
struct CityImmigrantWin : FormOf<MigrationOrder> {
    explicit CityImmigrantWin(CityId city);
    void show() override;
    std::string advice() const override;
    void pickOnMap();
};
template <> const bool entered<CityImmigrantWin> = enterWindow<CityImmigrantWin, CityId>({"组织移民"});

CityImmigrantWin::CityImmigrantWin(CityId city) : FormOf("CityImmigrantWin", city) {
    officer("mHero", order.officer, {.title = "执行人物"}, [this] { order.people = 0; });
    auto& people = amount("mAmount", order.people, [this] { return order.most(); });
    people.refusal = [this] { return order.officer ? "" : "请先选择执行人物！"; };
    onClick("mList", [this] {
        if (order.officer) pickPlace(order.to, {.source = CityWish::Others});
        else showAlert("请先选择目标人物！");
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
    const City* there = getCity(order.to);
    setText("txtTarget", there ? there->Name : "");
    const bool known = order.officer && there;
    setText("mDays", std::to_string(known ? order.days() : 0) + "日");
    setText("mMoney", doNumber(known ? order.money() : 0, 2, "两"));
    setText("mFood", doNumber(known ? std::ceil(order.food()) : 0, 2, "石"));
    setOn("mMap", GlobalConstant::myGameMap, "地图未打开。");
}

std::string CityImmigrantWin::advice() const {
    const City* there = getCity(order.to);
    const bool grow = !there || there->isMatchCityLook(PlaceKind::SettledPlace);
    return "本地人多地少。迁出的百姓到达后，会把本地的技艺也带过去；路途越远，途中折损越多。" +
           (grow ? "" : there->Name + "无田可耕，百姓到后不再繁衍。");
}
