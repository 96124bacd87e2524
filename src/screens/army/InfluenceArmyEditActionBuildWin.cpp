#include "core/Text.h"
#include "data/Lookup.h"
#include "data/StoryInfo.h"
#include "data/rules/RulesCity.h"
#include "kit/Alerts.h"
#include "kit/Portrait.h"
#include "kit/Window.h"
#include "map/view/GameMap.h"
#include "model/army/Army.h"
#include "model/city/City.h"
#include "model/city/Foundation.h"
#include "model/city/Settlers.h"
#include "model/hero/Hero.h"

/// Settlers on their way or at work: what they found, where, and how long it takes. They can be called back.
struct InfluenceArmyEditActionBuildWin : Window {
    explicit InfluenceArmyEditActionBuildWin(ArmyId party);
    void refresh() override;
    ArmyId party;
};
template <>
const bool entered<InfluenceArmyEditActionBuildWin> = enterWindow<InfluenceArmyEditActionBuildWin, ArmyId>();

InfluenceArmyEditActionBuildWin::InfluenceArmyEditActionBuildWin(ArmyId id)
    : Window("InfluenceArmyEditActionBuildWin"), party(id) {
    onClick("mCallBack", [this] {
        const Army* settlers = getArmy(party);
        if (!settlers) return;
        const bool paid = !running<Founding>(party).empty();
        showConfirm(std::string("当真要召回") + settlers->Name + "吗？" +
                        (paid ? "已经支付的金钱和物资不再退还。" : "百姓将随队返回，拨出的金钱和物资归库。"),
                    whileOpen([this] {
                        if (Army* settlers = getArmy(party)) callBack(*settlers);
                        if (GameMap* map = GlobalConstant::myGameMap) map->refresh();
                        close();
                    }),
                    nullptr, settlers->Leader());
    });
    onClick("mShow", [this] {
        GameMap* map = GlobalConstant::myGameMap;
        const ArmyId id = party;
        close();
        if (map) map->centerOn(id);
    });
}

void InfluenceArmyEditActionBuildWin::refresh() {
    const Army* settlers = getArmy(party);
    if (!settlers) return close();
    const City *home = getCity(settlers->FromCity), *refuge = getCity(settlers->TargetCity);
    const Hero* leader = settlers->Leader();
    const LookId look(settlers->Business);
    const CityLookRow* row = story().getCityLook(look);
    const CityStationRow* station = story().getCityStation(CityId(plannedName(*settlers)));
    const auto works = running<Founding>(party);
    setText("mPanel", settlers->Name);
    part<Portrait>("mHead").show(leader);
    setText("txtLeader", leader ? leader->getFullName() : "－");
    setText("mLook", row ? row->Level : "－");
    setText("mName", station ? station->Name : plannedName(*settlers));
    setText("mPeople", doNumber(settlers->getArmyCount(), 2, "人"));
    const auto way = settlers->getArmyPath();
    const MapPoint site = way.empty() ? MapPoint{settlers->ArmyX, settlers->ArmyY} : way.back();
    setText("mWhere", home ? whereabouts(site, *home) : "－");
    setText("mDays", std::to_string(works.empty() ? foundationOf(look).days : works.front()->Days) + "日");
    setText("txtAdvice", settlers->isRetreat ? "正返回" + (refuge ? refuge->Name : "后方") + "。"
                         : works.empty()     ? "正前往选定之地，抵达后开工。"
                                             : "正在施工。");
    allow("mCallBack", !settlers->isPlayer() ? "此队不听我方号令。"
                       : settlers->isRetreat ? "队伍已在返回途中。"
                                             : "");
    setOn("mShow", GlobalConstant::myGameMap, "地图未打开。");
}
