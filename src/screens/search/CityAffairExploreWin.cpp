#include "core/Text.h"
#include "data/Lookup.h"
#include "kit/OrderForm.h"
#include "map/view/GameMap.h"
#include "model/city/City.h"
#include "model/city/Foundation.h"
#include "model/hero/Hero.h"
#include "model/orders/OrderChance.h"
#include "model/search/ExploreOrder.h"

/// "组派探索": a party goes out to look for what lies in the land.
struct CityAffairExploreWin : FormOf<ExploreOrder> {
    explicit CityAffairExploreWin(CityId city);
    void show() override;
    std::string advice() const override;
    void answer(const std::string& words) override;

  private:
    void chooseGoal();
    std::string ambush; ///< what the way leads past
};
template <>
const bool entered<CityAffairExploreWin> = enterWindow<CityAffairExploreWin, CityId>({"组派探索 组建探索"});

CityAffairExploreWin::CityAffairExploreWin(CityId city) : FormOf("CityAffairExploreWin", city) {
    officer("mHero", order.leader, {.source = Offer::Movable},
            [this] { order.escort = std::min(order.escort, order.most()); });
    auto& escort = amount("mArmyCount", order.escort, [this] { return order.most(); });
    escort.refusal = [this] { return order.leader ? "" : "请先选择执行人物！"; };
    onClick("mPlace", [this] { chooseGoal(); });
}

void CityAffairExploreWin::chooseGoal() {
    GameMap* map = GlobalConstant::myGameMap;
    if (!map) return;
    map->pickDestination({.advice = "请点选探索之地。宝物名录中的传闻会提到地名，多在其东南郊外。",
                          .draft = std::make_shared<Army>(order.draft())},
                         whileOpen([this](const GameMap::Destination* there) {
                             if (there) {
                                 const City* place = getCity(there->city);
                                 const bool ours = place && place->isOfPlayer();
                                 order.target = ours ? there->city : CityId();
                                 order.spot = there->point;
                             }
                             refresh();
                         }));
}

void CityAffairExploreWin::show() {
    const City* home = getCity(city);
    const Hero* leader = getHero(order.leader);
    allow("mPlace", !order.leader ? "请选择执行人物！" : !GlobalConstant::myGameMap ? "地图未打开。" : "");
    const City* target = getCity(order.target);
    setText("mPlace", target ? target->Name : order.spot ? whereabouts(*order.spot, *home) : "选择");
    const MarchOrder::Way way = order.way();
    setText("mDays", way.days ? std::to_string(way.days) + "日" : "－");
    setText("mCost", doNumber(order.price(), 2, "两"));
    setText("mChance", leader ? std::to_string(wholePercent(exploringChance(*leader))) + "%" : "－");
    const City* enemy = getCity(way.worst);
    ambush = enemy ? "去路经过" + enemy->Name + "，不免一战，约折损" + std::to_string(way.lost) +
                         "人。可另选去处，或多带护卫。"
                   : "";
}

std::string CityAffairExploreWin::advice() const {
    if (!ambush.empty()) return ambush;
    const std::string warning = order.warning();
    return warning.empty() ? "到达之后，点地图上的队伍，令其就地探索。" : warning;
}

void CityAffairExploreWin::answer(const std::string& words) {
    if (GameMap* map = GlobalConstant::myGameMap) map->refresh();
    finish(words);
}
