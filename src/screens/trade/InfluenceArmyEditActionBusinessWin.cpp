#include "core/Text.h"
#include "data/Lookup.h"
#include "kit/Portrait.h"
#include "kit/Window.h"
#include "map/view/GameMap.h"
#include "model/army/Army.h"
#include "model/city/City.h"
#include "model/city/Expedition.h"
#include "model/goods/Speciality.h"
#include "model/hero/Hero.h"
#include "model/influence/Influence.h"
#include "model/trade/Caravan.h"
#include "model/trade/TradeActions.h"
#include "screens/trade/Caravans.h"
#include "screens/trade/CityAffairBusinessTeamWin.h"

/// A caravan: what it carries and where to, how long it still takes, and what it can be told.
struct InfluenceArmyEditActionBusinessWin : Window {
    explicit InfluenceArmyEditActionBusinessWin(ArmyId caravan);
    void refresh() override;
    ArmyId caravan;
};
static stage::DisplayObject* sample();
template <>
const bool entered<InfluenceArmyEditActionBusinessWin> =
    enterWindow<InfluenceArmyEditActionBusinessWin, ArmyId>({}, sample);

InfluenceArmyEditActionBusinessWin::InfluenceArmyEditActionBusinessWin(ArmyId id)
    : Window("InfluenceArmyEditActionBusinessWin"), caravan(id) {
    auto leave = whileOpen([this] { close(); });
    onClick("mCallBack", [this, leave] {
        if (const Army* team = getArmy(caravan)) askToCallBack(*team, leave);
    });
    onClick("mEdit", [this] {
        if (const Army* team = getArmy(caravan)) openWindow<CityAffairBusinessTeamWin>(*team);
    });
    onClick("mDisband", [this, leave] {
        if (const Army* team = getArmy(caravan)) askToDisband(*team, leave);
    });
    onClick("mShow", [this] {
        GameMap* map = GlobalConstant::myGameMap;
        const ArmyId id = caravan;
        close();
        if (map) map->centerOn(id);
    });
}

static int daysLeft(const Army& team) {
    if (const auto journey = running<QuickCaravan>(team.ArmyID); !journey.empty())
        return journey.front()->Days;
    return daysOnMap(team, {team.ArmyX, team.ArmyY}, team.getArmyPath().size());
}

void InfluenceArmyEditActionBusinessWin::refresh() {
    const Army* team = getArmy(caravan);
    if (!team) return close();
    const City *market = getCity(team->isOut ? team->TargetCity : team->FromCity),
               *here = getCity(team->Position);
    const Hero* leader = team->Leader();
    std::string cargo;
    for (auto& load : City::cargo(*team))
        if (const Speciality* goods = getSpeciality(load.goods))
            cargo += (cargo.empty() ? "" : "、") + goods->Name + doNumber(load.count);
    setText("mPanel", team->Name);
    part<Portrait>("mHead").show(leader);
    setText("txtLeader", leader ? leader->getFullName() : "－");
    setText("mTarget", market ? market->Name : "－");
    setText("mDays", team->isOut ? std::to_string(std::max(1, daysLeft(*team))) + "日" : "－");
    setText("mEscort", doNumber(team->getArmyCount(), 2, "人"));
    setText("mFund", doNumber(team->getBusinessFund(), 2, "两"));
    setText("mEnding", endingOf(*team));
    setText("txtCargo", cargo.empty() ? "没有载货。" : "货物：" + cargo);
    const City* start = getCity(team->FromCity);
    const bool cutOff =
        team->isPlayer() && !(start && start->isOfPlayer()) && !(market && market->isOfPlayer());
    setText("txtAdvice", here               ? "在" + here->Name + "等候：" + waitsFor(*team)
                         : cutOff           ? "出发地与目的地都已不归我方，请召回商队。"
                         : !team->isRetreat ? ""
                         : cargo.empty()    ? "货物已失，正在返回。"
                                            : "中途折返，正将货物运回。");
    setShown("mCallBack", team->isOut), setShown("mEdit", !team->isOut), setShown("mDisband", !team->isOut);
    allow("mCallBack", refusalToCallBack(*team));
    allow("mEdit", refusalToDisband(*team)), allow("mDisband", refusalToDisband(*team));
    setOn("mShow", GlobalConstant::myGameMap && team->isOut && team->getBusinessQuickMode() <= 0,
          "地图上看不到它。");
}

static stage::DisplayObject* sample() {
    Influence& power = *getInfluence(GlobalConstant::InfluenceID);
    City& seat = *power.Leader()->getPosition();
    Army draft = seat.makeArmyToBusiness();
    draft.LeaderID = power.LeaderID, draft.Name = power.Leader()->getFullName() + "商队";
    draft.ArmyCount[0] = CaravanOrder::ESCORT;
    const Army* team = raise(draft, &power);
    return &openWindow<InfluenceArmyEditActionBusinessWin>(team ? team->ArmyID : ArmyId());
}
