#include "core/Text.h"
#include "data/Lookup.h"
#include "kit/Alerts.h"
#include "model/city/City.h"
#include "model/hero/Hero.h"
#include "model/influence/Influence.h"
#include "model/orders/ClearanceOrder.h"
#include "model/orders/TaxOrder.h"
#include "model/works/TreasureVoyage.h"
#include "screens/city/PlaceOrders.h"
#include "screens/city/PlaceWindow.h"
#include "stage/Layout.h"
#include <algorithm>

struct PlacePanel;

/// The panels of villages, ports, passes, mines and the other places that are no cities: one window, and a
/// table of what can be ordered in each.
class PlaceAffairWin : public PlaceWindow {
  public:
    PlaceAffairWin(const PlacePanel& kind, CityId city);
};

struct PlacePanel {
    const char* window;
    windows::Captions orders;
};
static const PlacePanel placePanels[] = {
    {"CountryAffairWin",
     "基建拨款 调整税率 买入军粮 卖出军粮 组织移民 村内探索 商队管理 人事任命 军事战略 周边"},
    {"FortressAffairWin",
     "基建拨款 调整税率 买入军粮 卖出军粮 组织移民 城内探索 商队管理 人事任命 军事战略 周边"},
    {"PortAffairWin",
     "基建拨款 调整税率 买入军粮 卖出军粮 组织移民 港内探索 商队管理 人事任命 军事战略 周边"},
    {"PassAffairWin",
     "基建拨款 调整税率 买入军粮 卖出军粮 商队管理 关内探索 能力修炼 人事任命 军事战略 周边"},
    {"TrainingAffairWin",
     "基建拨款 招募学员 买入军粮 卖出军粮 组建探索 场内探索 能力修炼 人事任命 军事战略 周边"},
    {"OreAffairWin", "基建拨款 矿区探索 商队管理 派遣人才 传召人才 沽清 军事战略 周边"},
    {"ViewAffairWin", "捐赠修葺 搜索名胜 传召人才 能力修炼 派遣人才 军事战略 周边"},
    {"BusinessAffairWin", "特产交易 自动交易 友邦贸易 商队管理 基建拨款 人事任命 军事战略 周边"}};
/// Where treasure ships are built.
static const windows::Captions ofShipyard = "船队出海";

/// "沽清": asked once, then a mine is empty.
static void clearMine(CityId mine) {
    const City* place = getCity(mine);
    if (!place) return;
    const ClearanceOrder order = ClearanceOrder::proposal(*place);
    const City* to = getCity(order.to);
    if (!to) return;
    showConfirm("本地的所有特产，将转移到附近最富有的" + to->Name + "。运输费用为" + doNumber(order.cost()) +
                    "两（每1件特产算一两，入矿的库），是否执行？",
                [order] { showAlert(order.carryOut().words, [] { windows::refresh(); }); });
}

template <>
const bool entered<PlaceAffairWin> = [] {
    windows::offer({"沽清", ClearanceOrder::refusalAt, windows::Places::Ours, clearMine});
    for (const PlacePanel& panel : placePanels)
        windows::enter(panel.window, {{typeid(CityId)}, [&panel](const void* const* arguments) {
                                          return &openWindow<PlaceAffairWin>(
                                              panel, *static_cast<const CityId*>(arguments[0]));
                                      }});
    return true;
}();

PlaceAffairWin::PlaceAffairWin(const PlacePanel& kind, CityId id) : PlaceWindow(id) {
    for (const std::string& caption : kind.orders)
        if (caption == "人事任命" || caption == "军事战略") addMenu(caption);
        else addOrder(caption);
    // Where a ruler without a city lives he has his court, and envoys set out.
    if (const City* here = place(); here && here->isOfPlayer())
        if (const Influence* power = here->getInfluence();
            power && power->Leader() && power->Leader()->Position == id)
            addMenu("外交贸易"), addMenu("宫廷内务");
    if (const City* here = place(); here && VoyageOrder::isYard(*here))
        for (const std::string& caption : ofShipyard) addOrder(caption);
}
