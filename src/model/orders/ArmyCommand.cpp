#include "model/orders/ArmyCommand.h"
#include "data/Lookup.h"
#include "data/StoryInfo.h"
#include "data/rules/RulesArmy.h"
#include "model/army/ArmyTasks.h"
#include "model/army/Bound.h"
#include "model/army/Haven.h"
#include "model/army/Hostility.h"
#include "model/city/City.h"
#include "model/influence/Influence.h"

std::span<const ArmyCommand::What> ArmyCommand::works() {
    static constexpr What all[] = {Camp, Fortress, Tower, Trap, Ambush};
    return all;
}
static int numberOf(ArmyCommand::What work) { return work <= ArmyCommand::Ambush ? work + 1 : 0; }
const char* ArmyCommand::name(What what) {
    const char* work = Army::workName(numberOf(what));
    return work ? work : what == Lift ? "拔营" : what == FallBack ? "撤退" : what == Search ? "探索" : "解散";
}
int ArmyCommand::price() const {
    auto* row = Army::workRow(numberOf(what));
    return row ? row->Price : 0;
}
int ArmyCommand::days() const {
    auto* row = Army::workRow(numberOf(what));
    return row ? row->Days : 0;
}

std::string ArmyCommand::refusal() const {
    const Army* told = getArmy(army);
    if (!told || !told->isPlayer()) return "此军不听我方号令。";
    if (what == Lift) return told->isFieldWork() ? "" : "部队并未扎营。";
    if (what == Dismiss) return "";
    if (!told->isOut) return "部队正驻在城中。";
    if (what == FallBack) {
        if (told->isRetreat) return "部队正在撤退。";
        return refugeOf(*told) ? "" : "无处可退。";
    }
    if (what == Search)
        return told->kind() != Army::Explorers    ? "只有探索队会寻访。"
               : told->isRetreat                  ? "队伍已在返回途中。"
               : running<Exploring>(army).empty() ? ""
                                                  : "队伍正在探索。";
    if (told->isFieldWork()) return "请先拔营。";
    if (told->kind() != Army::Field) return "此队不能修筑工事。";
    if (told->checkWater()) return "水上不能修筑工事。";
    const Influence* power = told->getInfluence();
    return power && power->Money >= price() ? "" : "金钱不足！";
}

/// It strikes and is fired at as long as it stands there.
static std::string besideIt(const Army& told) {
    const City* struck = struckFrom(told);
    return struck ? "近旁的" + struck->Name + "即日起便受我军攻打。" : "";
}

Outcome ArmyCommand::carryOut() const {
    if (std::string why = refusal(); !why.empty()) return refused(why);
    Army& told = *getArmy(army);
    setBoundFor(told, {});
    switch (what) {
    case Lift: {
        told.AttackArmy.clear(); // whom it fought from its walls it doesn't follow
        told.clearMoveAction(), told.resetNormalArmy(), told.StartDays = 0;
        const City* refuge = refugeOf(told);
        return done("全军拔营，听候号令。" + (refuge ? "旬末若无新令，便退回" + refuge->Name + "。" : "") +
                    besideIt(told));
    }
    case FallBack: {
        const City& refuge = *refugeOf(told);
        told.RetreatCity = refuge.CityID;
        told.clearMoveAction(); // it neither builds on nor disbands
        if (told.isFieldWork()) told.resetNormalArmy();
        told.StartDays = 0;
        told.setRetreat();
        return done(told.isRetreat ? "遵命，全军退往" + refuge.Name + "。" : "归路已断，只能另寻去处。");
    }
    case Dismiss:
        if (told.isOut) {
            told.addDismissAction();
            return done("遵命，明日便令将士解甲归田。");
        }
        told.setArmyDismiss();
        return done("将士们解甲归田去了。");
    case Search:
        told.MovePath.clear(), told.dealData();
        told.addStayExploreAction(Exploring::patience);
        return done("遵命，臣等就在此处逐日寻访，直到陛下另有吩咐。");
    default: {
        told.beginWork(numberOf(what));
        return done("遵命，约需" + std::to_string(days()) + "日完成。" + besideIt(told));
    }
    }
}
