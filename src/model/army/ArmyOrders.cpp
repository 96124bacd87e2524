#include "core/Constants.h"
#include "core/Distance.h"
#include "core/GlobalConstant.h"
#include "core/Numbers.h"
#include "data/Lookup.h"
#include "data/StoryInfo.h"
#include "data/codes/Armies.h"
#include "data/rules/RulesArmy.h"
#include "model/army/Army.h"
#include "model/army/ArmyTasks.h"
#include "model/army/Bound.h"
#include "model/army/Haven.h"
#include "model/army/MovePath.h"
#include "model/city/City.h"
#include "model/influence/Influence.h"
#include "model/world/World.h"

/// Orders to an army are timed actions that name it. An army does one thing at a time, so a new order to
/// move, build or fight ends the others of that group. What lifts or breaks its spirits ends only its own
/// kind: who has paid for a messenger gets him, whatever others plot meanwhile. Reinforcements add up.

template <class... Kinds> static void end(ArmyId army) { (endAll<Kinds>(army), ...); }

template <class Kind, class Id> static void endAgainst(ArmyId army, Id Kind::*enemy, Id target) {
    for (Action* action : running<Kind>(army))
        if (!target || contentOf<Kind>(*action).*enemy == target) action->deleteAction();
}
void Army::clearMoveAction() {
    end<StrikeArmy, StrikePlace, Exploring, LieInAmbush, LayTrap, BuildTower, BuildFortress, BuildCamp, March,
        Dismissal, CaravanReturn, HoldGround>(ArmyID);
}
void Army::clearMotionAction() { end<Encouragement, Recovery, Confusion>(ArmyID); }
void Army::deleteFightArmyAction(ArmyId target) { endAgainst(ArmyID, &StrikeArmy::enemy, target); }
/// Nothing in the game calls it.
void Army::deleteFightCityAction(CityId target) { endAgainst(ArmyID, &StrikePlace::place, target); }

void Army::addMoveAction(int days) { clearMoveAction(), file(March{ArmyID}, days); }
void Army::addDismissAction(int days) { clearMoveAction(), file(Dismissal{ArmyID}, days); }
void Army::addFightCityAction(int days) { clearMoveAction(), file(StrikePlace{ArmyID, AttackCity}, days); }
void Army::addFightArmyAction(int days) { clearMoveAction(), file(StrikeArmy{ArmyID, AttackArmy}, days); }
void Army::addStayFightAction(int days) { clearMoveAction(), file(HoldGround{ArmyID}, days); }
void Army::addStayExploreAction(int days) { clearMoveAction(), file(Exploring{ArmyID}, days); }
/// Nothing in the game calls it.
void Army::addArmyBusinessReturn(int days) {
    clearMoveAction(), file(CaravanReturn{ArmyID, FromCity}, days);
    dealData();
}

void Army::addEncourageAction(int days, int lasts) {
    end<Encouragement>(ArmyID), file(Encouragement{ArmyID, lasts}, days);
}
void Army::addRecoverAction(int days) { end<Recovery>(ArmyID), file(Recovery{ArmyID}, days); }
void Army::addChaosAction(int days, int lasts, InfluenceId by) {
    endAgainst<Confusion, InfluenceId>(ArmyID, &Confusion::by, by);
    file(Confusion{{ArmyID, by}, lasts}, days);
}

/// The army settles where it stands and becomes what it builds. It is on its way no longer, neither home nor
/// to another work.
template <class Kind> static void settle(Army& army, ArmyTypeId type, int days) {
    army.clearMoveAction();
    endRetreat(army);
    army.Business.clear();
    file(Kind{army.ArmyID}, days);
    army.ArmyType = type;
    army.MovePath.clear(), army.TargetCity.clear(), army.AttackArmy.clear(), army.AttackCity.clear();
    army.dealData();
}
void Army::addArmyStayAction(int days) { settle<BuildCamp>(*this, armyType::Camp, days); }
void Army::addBuildFortressAction(int days) { settle<BuildFortress>(*this, armyType::Fortress, days); }
void Army::addBuildTowerAction(int days) { settle<BuildTower>(*this, armyType::Tower, days); }
void Army::addBuildTrapAction(int days) { settle<LayTrap>(*this, armyType::Trap, days); }
void Army::addArmyAmbushAction(int days) { settle<LieInAmbush>(*this, armyType::Ambush, days); }

struct Work {
    ArmyTypeId type;
    void (Army::*begin)(int);
    const char* name;
};
static const Work works[] = {{armyType::Camp, &Army::addArmyStayAction, "扎营"},
                             {armyType::Fortress, &Army::addBuildFortressAction, "筑垒"},
                             {armyType::Tower, &Army::addBuildTowerAction, "建塔"},
                             {armyType::Trap, &Army::addBuildTrapAction, "设陷阱"},
                             {armyType::Ambush, &Army::addArmyAmbushAction, "设伏"}};
const char* Army::workName(int work) {
    return work < 1 || work > int(std::size(works)) ? nullptr : works[work - 1].name;
}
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

void Army::clearRescueAction() {
    for (Action* action : running<Reinforcement>(ArmyID)) {
        contentOf<Reinforcement>(*action).goHome();
        action->deleteAction();
    }
}
void Army::clearAction() {
    if (story().getActionAbout(ArmyID.text()).empty()) return;
    foilRuses(*this, "已经瓦解");
    clearMoveAction(), clearMotionAction(), clearRescueAction();
}

void Army::buildRound() {
    if (StartDays > 0) {
        --StartDays;
        return dealData();
    }
    if (!isFieldWork()) return;
    end<BuildCamp, BuildTower, BuildFortress, LayTrap, LieInAmbush>(ArmyID);
    if (kind() != Camp) addStayFightAction();
    addGongYiExp();
}

void Army::resetNormalArmy() {
    World* world = GlobalConstant::world;
    if (isPlayer() && kind() == Ambush) setArmyEncourage(); // the men are glad to rise
    ArmyType = armyType::Field;
    dealData();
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
