#include "core/Text.h"
#include "data/Lookup.h"
#include "kit/Alerts.h"
#include "kit/Portrait.h"
#include "kit/Window.h"
#include "map/view/GameMap.h"
#include "model/army/Army.h"
#include "model/army/ArmyTasks.h"
#include "model/city/City.h"
#include "model/hero/Hero.h"
#include "model/orders/ArmyCommand.h"
#include "model/orders/OrderChance.h"
#include "model/search/ExploreOrder.h"
#include "screens/army/InfluenceArmyEditActionWin.h"

/// An exploring party on the map: it searches where it stands, goes elsewhere, comes home or disbands.
struct InfluenceArmyEditActionExploreWin : Window {
    explicit InfluenceArmyEditActionExploreWin(ArmyId party);
    void refresh() override;

  private:
    void goElsewhere();
    void command(ArmyCommand::What what);
    void tell(const std::string& words); ///< its leader says so, and the map shows it
    ArmyId party;
};
template <>
const bool
    entered<InfluenceArmyEditActionExploreWin> = enterWindow<InfluenceArmyEditActionExploreWin, ArmyId>();

InfluenceArmyEditActionExploreWin::InfluenceArmyEditActionExploreWin(ArmyId id)
    : Window("InfluenceArmyEditActionExploreWin"), party(id) {
    onClick("mExplore", [this] { command(ArmyCommand::Search); }); // until it hears otherwise
    onClick("mElsewhere", [this] { goElsewhere(); });
    onClick("mFallBack", [this] { command(ArmyCommand::FallBack); });
    onClick("mDismiss", [this] {
        showConfirm("解散之后，护卫解甲归田，不再为兵。真要解散吗？",
                    whileOpen([this] { command(ArmyCommand::Dismiss); }));
    });
}

void InfluenceArmyEditActionExploreWin::tell(const std::string& words) {
    const Army* told = getArmy(party);
    const Hero* leader = told ? told->Leader() : nullptr;
    if (GameMap* map = GlobalConstant::myGameMap) map->refresh();
    close();
    showAlert(words, leader);
}
void InfluenceArmyEditActionExploreWin::command(ArmyCommand::What what) {
    tell(ArmyCommand{party, what}.carryOut().words);
}
void InfluenceArmyEditActionExploreWin::goElsewhere() {
    GameMap* map = GlobalConstant::myGameMap;
    if (!map) return;
    map->pickDestination({.army = party, .advice = "请点选探索之地。"},
                         whileOpen([this](const GameMap::Destination* there) {
                             const Army* told = getArmy(party);
                             if (!there || !told) return;
                             ExploreOrder order = ExploreOrder::elsewhere(*told);
                             const City* place = getCity(there->city);
                             if (place && place->isOfPlayer()) order.target = there->city;
                             order.spot = there->point;
                             tell(order.carryOut().words);
                         }));
}

void InfluenceArmyEditActionExploreWin::refresh() {
    const Army* told = getArmy(party);
    if (!told) return close();
    const Hero* leader = told->Leader();
    setText("mPanel", told->Name);
    part<Portrait>("mHead").show(leader);
    setText("txtLeader", leader ? leader->getFullName() : "－");
    setText("mMen", doNumber(told->getArmyCount(), 2, "人"));
    setText("mChance", leader ? std::to_string(wholePercent(exploringChance(*leader))) + "%" : "－");
    setText("txtAdvice", taskOf(*told));
    allow("mExplore", ArmyCommand{party, ArmyCommand::Search}.refusal());
    allow("mElsewhere", !told->isPlayer()           ? "此队不听我方号令。"
                        : GlobalConstant::myGameMap ? ""
                                                    : "地图未打开。");
    allow("mFallBack", ArmyCommand{party, ArmyCommand::FallBack}.refusal());
    allow("mDismiss", ArmyCommand{party, ArmyCommand::Dismiss}.refusal());
}
