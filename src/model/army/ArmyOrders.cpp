#include "core/Constants.h"
#include "core/Distance.h"
#include "core/GlobalConstant.h"
#include "core/Numbers.h"
#include "core/Text.h"
#include "data/Lookup.h"
#include "data/StoryInfo.h"
#include "data/rules/RulesArmy.h"
#include "model/action/Action.h"
#include "model/army/Army.h"
#include "model/army/MovePath.h"
#include "model/city/City.h"
#include "model/influence/Influence.h"
#include "model/world/World.h"

/// Orders to an army are timed actions that name it. An army does one thing at a time, so a new order to
/// move, build or fight ends the others of that group, and so does one that lifts or breaks its spirits.
/// Reinforcements add up.

static constexpr const char* moving[] = {"R17", "R16", "R15", "R8", "R7",  "R6",
                                         "R5",  "R4",  "R2",  "R3", "R14", "R19"};
static constexpr const char* moods[] = {"R9", "R10", "R11"};

static void order(const Army& army, const char* kind, int days, const std::string& target = "") {
    Action action;
    action.Style = ActionStyleId(kind);
    action.ObjectID = army.ArmyID.text();
    action.Days = days;
    action.Target = target;
    action.addAction();
}
void Army::deleteOrder(const char* kind, const std::string& target) {
    for (Action* action : story().getActionByObject(ArmyID.text(), ActionStyleId(kind)))
        if (target.empty() || action->Target == target) action->deleteAction();
}
void Army::clearMoveAction() {
    for (auto* kind : moving) deleteOrder(kind);
}
void Army::clearMotionAction() {
    for (auto* kind : moods) deleteOrder(kind);
}
void Army::deleteFightArmyAction(ArmyId target) { deleteOrder("R17", target.text()); }
void Army::deleteFightCityAction(CityId target) { deleteOrder("R16", target.text()); }

void Army::addMoveAction(int days) { clearMoveAction(), order(*this, "R2", days); }
void Army::addDismissAction(int days) { clearMoveAction(), order(*this, "R3", days); }
void Army::addFightCityAction(int days) { clearMoveAction(), order(*this, "R16", days, AttackCity.text()); }
void Army::addFightArmyAction(int days) { clearMoveAction(), order(*this, "R17", days, AttackArmy.text()); }
void Army::addStayFightAction(int days) { clearMoveAction(), order(*this, "R19", days); }
void Army::addStayExploreAction(int days) { clearMoveAction(), order(*this, "R15", days); }
void Army::addArmyBusinessReturn(int days) {
    clearMoveAction(), order(*this, "R14", days, FromCity.text());
    dealData();
}
void Army::addBuildingAction(int days, const std::string& target) {
    clearMoveAction(), order(*this, "R21", days, target);
}

void Army::addEncourageAction(int days, const std::string& recovery) {
    clearMotionAction(), order(*this, "R9", days, recovery);
}
void Army::addRecoverAction(int days) { clearMotionAction(), order(*this, "R10", days); }
void Army::addChaosAction(int days, const std::string& recovery) {
    clearMotionAction(), order(*this, "R11", days, recovery);
}
void Army::addRescueAction(int days, const std::string& men) { order(*this, "R12", days, men); }
void Army::addFakeOrderAction(int days) { order(*this, "R13", days); }

/// The army settles where it stands and becomes what it builds.
static void settle(Army& army, const char* kind, const char* type, int days) {
    army.clearMoveAction();
    order(army, kind, days);
    army.ArmyType = ArmyTypeId(type);
    army.MovePath.clear(), army.TargetCity.clear(), army.AttackArmy.clear(), army.AttackCity.clear();
    army.dealData();
}
void Army::addArmyStayAction(int days) { settle(*this, "R4", "T5", days); }
void Army::addBuildFortressAction(int days) { settle(*this, "R5", "T7", days); }
void Army::addBuildTowerAction(int days) { settle(*this, "R6", "T6", days); }
void Army::addBuildTrapAction(int days) { settle(*this, "R7", "T8", days); }
void Army::addArmyAmbushAction(int days) { settle(*this, "R8", "T9", days); }

struct Work {
    ArmyTypeId type;
    void (Army::*begin)(int);
};
static const Work works[] = {{ArmyTypeId("T5"), &Army::addArmyStayAction},
                             {ArmyTypeId("T7"), &Army::addBuildFortressAction},
                             {ArmyTypeId("T6"), &Army::addBuildTowerAction},
                             {ArmyTypeId("T8"), &Army::addBuildTrapAction},
                             {ArmyTypeId("T9"), &Army::addArmyAmbushAction}};
const ArmyTypeRow* Army::workRow(int work) {
    return work < 1 || work > int(std::size(works)) ? nullptr : story().getArmyLook(works[work - 1].type);
}
bool Army::beginWork(int work) {
    auto* row = workRow(work);
    Influence* power = getInfluence();
    if (!row || !power || power->Money < row->Price) return false;
    spend(row->Price, "armyuse");
    StartDays = row->Days;
    (this->*works[work - 1].begin)(0);
    return true;
}

/// Reinforcements under way turn back to the place that sent them, while it is still ours. Their order reads
/// "lifts morale_men by slot_men in all_place".
void Army::clearRescueAction() {
    for (Action* action : story().getActionByObject(ArmyID.text(), ActionStyleId("R12"))) {
        const auto parts = split(action->Target, '_');
        City* sender = parts.size() > 3 ? getCity(CityId(parts[3])) : nullptr;
        if (sender && sender->InfluenceID == InfluenceID) {
            sender->ArmyCount = sum(sender->ArmyCount, std::atoi(parts[2].c_str()));
            sender->dealData();
        }
        action->deleteAction();
    }
}
void Army::clearAction() {
    if (story().getActionAbout(ArmyID.text()).empty()) return;
    clearMoveAction(), clearMotionAction(), clearRescueAction();
}

void Army::buildRound() {
    if (StartDays > 0) {
        --StartDays;
        return dealData();
    }
    static constexpr const char* works[] = {"R4", "R6", "R5", "R7", "R8"}; // from the camp to the ambush
    if (!isFieldWork()) return;
    deleteOrder(works[kind() - Camp]);
    if (kind() != Camp) addStayFightAction();
    addGongYiExp();
}

void Army::resetNormalArmy() {
    World* world = GlobalConstant::world;
    const bool wasAmbush = kind() == Ambush;
    ArmyType = ArmyTypeId("T1");
    dealData();
    if (isPlayer() && wasAmbush) setArmyEncourage(); // the men are glad to rise
    if (isPlayer() || !world) return;
    auto within = [&](int x, int y) { return getLineDistance(ArmyX - x, ArmyY - y) < ATTACK_STANDARD_RANGE; };
    if (AttackArmy) {
        Army* enemy = getArmy(AttackArmy);
        if (!enemy || !world->isOnMap(AttackArmy) || enemy->InfluenceID == InfluenceID) AttackArmy.clear();
        else if (whenFollowEnemy(enemy->getArmyCount()) && within(enemy->ArmyX, enemy->ArmyY) &&
                 saveMovePath(world->getPath(*this, *enemy, 1).path) && !MovePath.empty())
            return;
        return setRetreat();
    }
    City* city = getCity(AttackCity);
    if (!city) {
        AttackCity.clear();
        return setRetreat();
    }
    if (MovePath.empty()) MovePath = world->getPath(*this, *city, 1).path;
    const bool isOurs = city->InfluenceID == InfluenceID;
    TargetCity = isOurs ? city->CityID : CityId();
    if (isOurs) AttackCity.clear();
    dealData();
}
