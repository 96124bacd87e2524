#include "screens/city/PlaceAffairWin.h"
#include "core/Text.h"
#include "data/Lookup.h"
#include "model/city/City.h"
#include "model/influence/Influence.h"
#include "model/orders/TaxOrder.h"
#include "screens/city/CityMenus.h"
#include "stage/Layout.h"
#include <algorithm>

struct PlacePanel {
    const char *window, *orders;
};
static const PlacePanel panels[] = {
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
    {"OreAffairWin", "基建拨款 矿区探索 商队管理 派遣人才 传召人才 军事战略 周边"},
    {"ViewAffairWin", "捐赠修葺 搜索名胜 传召人才 能力修炼 派遣人才 军事战略 周边"},
    {"StationAffairWin", "任命驿使 基建拨款 作战支援 物资管理 军粮转运 建设驿站 人事任命 军事战略"},
    {"BusinessAffairWin", "基建拨款 商队管理 人事任命 军事战略"},
    {"LandTradeAffairWin", "基建拨款 商队管理 人事任命 军事战略"},
    {"WaterTradeAffairWin", "基建拨款 商队管理 人事任命 军事战略"}};

static std::string taxRefusal(const City& city) { return TaxOrder{city.CityID, city.Tax, {}}.refusal(); }
static std::string tradeRefusal(const City& city) {
    const Influence* owner = city.getInfluence();
    return owner && owner->isFoodBusiness > 0 ? "每回合只能交易一次！" : "";
}

/// What each order opens, and what can speak against it beside the place being somebody else's.
struct PlaceOrder {
    const char *caption, *window;
    std::string (*refusal)(const City&) = nullptr;
};
static const PlaceOrder placeOrders[] = {{"基建拨款", "CityAffairBuildSpendWin"},
                                         {"捐赠修葺", "CityAffairBuildSpendWin"},
                                         {"调整税率", "CityTaxModifyWin", taxRefusal},
                                         {"买入军粮", "CityAffairBuyFoodWin", tradeRefusal},
                                         {"卖出军粮", "CityAffairSellFoodWin", tradeRefusal},
                                         {"组织移民", "CityImmigrantWin"},
                                         {"村内探索", "CityAffairExploreInsideWin"},
                                         {"城内探索", "CityAffairExploreInsideWin"},
                                         {"港内探索", "CityAffairExploreInsideWin"},
                                         {"关内探索", "CityAffairExploreInsideWin"},
                                         {"场内探索", "CityAffairExploreInsideWin"},
                                         {"矿区探索", "CityAffairExploreInsideWin"},
                                         {"搜索名胜", "CityAffairExploreInsideWin"},
                                         {"组建探索", "CityAffairExploreWin"},
                                         {"能力修炼", "CityAffairTrainingWin"},
                                         {"招募学员", "InfluenceArmyRecruitWin"},
                                         {"商队管理", "InfluenceBusinessArmyListWin"},
                                         {"派遣人才", "CityHRMoveHeroWin"},
                                         {"传召人才", "CityHRCallHeroWin"},
                                         {"任命驿使", "SetTradeLeaderWin"},
                                         {"作战支援", "SupportArmy2StationWin"},
                                         {"物资管理", "Transport2StationWin"},
                                         {"军粮转运", "TransportFood2StationWin"},
                                         {"建设驿站", "CityAffairBuildStationWin"}};

[[maybe_unused]] static const bool entered = [] {
    for (const PlacePanel& panel : panels)
        windows::enter(panel.window, typeid(void(CityId)), [&panel](const void* const* arguments) {
            return &openWindow<PlaceAffairWin>(panel, *static_cast<const CityId*>(arguments[0]));
        });
    return true;
}();

PlaceAffairWin::PlaceAffairWin(const PlacePanel& kind, CityId id) : PlaceWindow(id) {
    for (const std::string& caption : split(kind.orders, ' ')) {
        if (caption == "人事任命") addMenu(caption, personnelMenu);
        else if (caption == "军事战略") addMenu(caption, militaryMenu);
        else if (caption == "周边") addOrder(caption, "NearCityWin");
        else {
            auto order = std::find_if(std::begin(placeOrders), std::end(placeOrders),
                                      [&](auto& one) { return caption == one.caption; });
            if (order == std::end(placeOrders)) stage::stopProgram("no place has the order " + caption);
            addOrder(caption, order->window, [this, refusal = order->refusal]() -> std::string {
                std::string foreign = notOurs();
                return !foreign.empty() || !refusal ? foreign : refusal(*place());
            });
        }
    }
}
