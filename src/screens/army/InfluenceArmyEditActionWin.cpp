#include "screens/army/InfluenceArmyEditActionWin.h"
#include "core/Text.h"
#include "data/Lookup.h"
#include "data/codes/Armies.h"
#include "data/codes/Places.h"
#include "kit/Alerts.h"
#include "kit/Dialogue.h"
#include "kit/LookAtMap.h"
#include "kit/Menu.h"
#include "kit/Portrait.h"
#include "map/view/GameMap.h"
#include "model/army/Army.h"
#include "model/army/Conduct.h"
#include "model/army/ArmyTasks.h"
#include "model/army/Bound.h"
#include "model/army/Haven.h"
#include "model/city/City.h"
#include "model/city/Settlers.h"
#include "model/hero/Hero.h"
#include "model/influence/Influence.h"
#include "model/world/World.h"
#include "screens/army/InfluenceArmyPlanWin.h"
#include <cmath>

using namespace stage;

template <>
const bool entered<InfluenceArmyEditActionWin> = enterWindow<InfluenceArmyEditActionWin, ArmyId>();

InfluenceArmyEditActionWin::InfluenceArmyEditActionWin(ArmyId id)
    : Window("InfluenceArmyEditActionWin"), army(id) {
    onClick("mMarch", [this] {
        const ArmyId id = army;
        close();
        startMarch(id);
    });
    onClick("mBuild", [this] {
        std::vector<MenuEntry> entries;
        for (auto what : ArmyCommand::works()) {
            const ArmyCommand work{army, what};
            entries.push_back({std::string(ArmyCommand::name(what)) + "　" + std::to_string(work.price()) +
                                   "两　" + std::to_string(work.days()) + "日",
                               [this, what] { command(what); }, work.refusal()});
        }
        openMenu(part("mBuild"), entries);
    });
    onClick("mLift", [this] { command(ArmyCommand::Lift); });
    onClick("mFallBack", [this] { command(ArmyCommand::FallBack); });
    onClick("mDismiss", [this] {
        const Army* told = getArmy(army);
        if (!told) return;
        showConfirm("解散之后，" + std::to_string(told->getArmyCount()) +
                        "名将士解甲归田，不再为兵。真要解散" + told->Name + "吗？",
                    whileOpen([this] { command(ArmyCommand::Dismiss); }), nullptr,
                    whoAnswers(told->LeaderID));
    });
    onClick("mGetPosition", [this] {
        if (Army* told = getArmy(army)) told->setGetPosition(!told->isGetPosition());
        refresh();
    });
    onClick("mShow", [this] {
        GameMap* map = GlobalConstant::myGameMap;
        const ArmyId id = army;
        close();
        if (map) map->centerOn(id);
        if (!Window::open().empty()) lookAtMap(); // the lists from which he came
    });
}

void InfluenceArmyEditActionWin::command(ArmyCommand::What what) {
    const Army* told = getArmy(army);
    const HeroId leader = told ? told->LeaderID : HeroId();
    const std::string words = ArmyCommand{army, what}.carryOut().words;
    if (GameMap* map = GlobalConstant::myGameMap) map->refresh();
    windows::refresh();
    showAlert(words, whoAnswers(leader));
}

std::string taskOf(const Army& army) {
    const City *seat = getCity(army.Position), *attacked = getCity(army.AttackCity),
               *target = getCity(army.TargetCity);
    const Army* enemy = getArmy(army.AttackArmy);
    if (!army.isOut) return seat ? "驻扎在" + seat->Name + "。" : "";
    if (const std::string bound = boundWords(army); army.kind() == Army::Camp && !bound.empty())
        return army.Morale < Army::MAX_MORALE_PROPERTY ? "将士疲惫，已扎营休整，" + bound + "。"
                                                       : "休整已毕，等候号令，" + bound + "。";
    if (army.StartDays > 0)
        return (army.isFieldWork() ? army.getArmyType() + "尚未完工" : "正在整备") + "，还需" +
               std::to_string(army.StartDays) + "日。";
    if (army.Status == spirits::Chaos) {
        const int days = recoversIn(army);
        return "中计混乱，" + (days > 0 ? "还需" + std::to_string(days) + "日" : "") + "方能" +
               (army.MovePath.empty() ? "再战。" : "前行。");
    }
    if ((army.kind() == Army::Trap || army.kind() == Army::Ambush) && army.Morale <= 20)
        return "久伏疲惫，士气仅余" + std::to_string(army.Morale) + "，将士行将离散，请速拔营。";
    if (army.isFieldWork()) return army.getArmyType() + "已成，正在坚守。";
    if (army.isRetreat) return "正退往" + (target ? target->Name : "后方") + "。";
    if (auto site = running<Founding>(army.ArmyID); !site.empty())
        return "正在施工，还需" + std::to_string(site.front()->Days) + "日。";
    if (attacked && isUnarmed(army))
        return "去路被" + attacked->Name + "的敌军阻断，不宜久留。"; // a few guards storm no walls
    if (attacked) {
        // Before the walls some way may be left: who strikes a place stands where his arms reach it.
        const MapPoint gate = World::getCenterPoint(*attacked);
        const bool there =
            army.MovePath.empty() ||
            (attacked->EventID == state::War && std::hypot(gate.x - army.ArmyX, gate.y - army.ArmyY) <=
                                                    attacked->getHitRange() + army.getAttackTotalRange());
        return there ? "正在围攻" + attacked->Name + "，守军还有" +
                           doNumber(attacked->getArmyCount(), 2, "人") + "。"
                     : "正开往" + attacked->Name + "，准备攻城。";
    }
    if (enemy) return "正在追击" + enemy->Name + "。";
    if (target) return "正开往" + target->Name + "。";
    if (army.kind() == Army::Explorers && army.MovePath.empty()) {
        const auto search = running<Exploring>(army.ArmyID);
        return search.empty()                         ? "已经到达，可令其就地探索。"
               : Exploring::isInVain(*search.front()) ? "遍寻附近，一无所获，多半没有宝物，可令其改道。"
                                                      : "正在就地探索，寻得宝物自会来报。";
    }
    if (!army.MovePath.empty()) return "行军途中。";
    const City* refuge = army.isPlayer() && army.kind() == Army::Field ? refugeOf(army) : nullptr;
    return refuge ? "原地待命，旬末若无新令，便退回" + refuge->Name + "。" : "原地待命。";
}

void InfluenceArmyEditActionWin::refresh() {
    const Army* told = getArmy(army);
    if (!told) return close();
    const Influence* power = told->getInfluence();
    const Hero* leader = told->Leader();
    auto nameOf = [](const Hero* hero) { return hero ? hero->getFullName() : "－"; };
    setText("mPanel", told->Name);
    part<Panel>("mPanel").setSeal(power ? power->FlagName : "");
    part<Portrait>("mHead").show(leader);
    setText("txtLeader", nameOf(leader));
    setText("txtPower", power ? power->InfluenceName : "无主之兵");
    setText("mMen", doNumber(told->getArmyCount(), 2, "人"));
    setText("mHurt", doNumber(told->getHurtSoldier(), 2, "人"));
    auto& morale = part<stage::ValueField>("mMorale");
    morale.set(std::to_string(told->Morale));
    morale.setBar(told->Morale, Army::MAX_MORALE_PROPERTY, told->Morale >= 40);
    setText("mExperience", std::to_string(told->Experience));
    setText("mLieutenant", nameOf(told->Lieutenant()));
    setText("mCounsellor", nameOf(told->Counsellor()));
    setText("mFormation", told->getArmyFormationName());
    setText("mStatus", told->getArmyStatus());
    setText("mFood", doNumber(told->useFoodPerTurn(), 2, "石"));
    setText("mMonths", told->getMonths() < 3 ? "不足一月" : lengthOfTime(told->getMonths()));
    std::string troops;
    for (int i = 0; i < 5; ++i)
        if (told->ArmyCount[i] > 0)
            troops += (troops.empty() ? "" : "　") + told->getArmyStyleName(told->ArmyStyle[i]) +
                      doNumber(told->ArmyCount[i]);
    setText("txtTroops", troops);

    const bool ours = told->isPlayer();
    const std::string foreign = ours ? "" : "此军不听我方号令。";
    setText("txtAdvice", taskOf(*told) + (ours && told->isOut && !told->AttackCity && !told->StartDays &&
                                                  told->MovePath.empty()
                                              ? "可以另派去处。"
                                              : ""));
    auto refusal = [&](ArmyCommand::What what) { return ArmyCommand{army, what}.refusal(); };
    const bool fights = told->kind() == Army::Field || told->isFieldWork();
    allow("mMarch", !ours ? foreign : fights ? "" : "此队另有任务。");
    setShown("mBuild", !told->isFieldWork());
    setShown("mLift", told->isFieldWork());
    allow("mBuild", !ours ? foreign : told->isOut ? "" : "部队出城之后才能扎营。");
    allow("mLift", refusal(ArmyCommand::Lift));
    allow("mFallBack", refusal(ArmyCommand::FallBack));
    allow("mDismiss", refusal(ArmyCommand::Dismiss));
    setOn("mShow", GlobalConstant::myGameMap, "地图未打开。");
    part<Button>("mGetPosition").setChosen(told->isGetPosition());
}
