#include "core/GlobalConstant.h"
#include "data/Lookup.h"
#include "data/StoryInfo.h"
#include "data/codes/Armies.h"
#include "model/round/Round.h"
#include "model/action/Action.h"
#include "model/army/Army.h"
#include "model/army/PlaceFire.h"
#include "model/hero/Hero.h"
#include "model/influence/Influence.h"
#include "model/world/World.h"

/// What a day costs an army. In a place only field armies and caravans go on; every other party has done its
/// work.
static void endDay(Army& army) {
    if (!army.isOutside()) {
        GlobalConstant::world->removeArmyItem(army);
        if ((army.ArmyType != armyType::Field && army.ArmyType != armyType::Caravan) ||
            !getCity(army.Position))
            army.removeArmy();
        else army.refreshMoralePerTurn();
        return;
    }
    if (army.isFighting())
        for (Hero* officer : army.officers()) officer->setHistory2BattleDays(1);
    const ArmyId id = army.ArmyID;
    army.refreshMoralePerTurn();
    if (getArmy(id) == &army) army.useMoneyPerTurnForNavy();
}

void playDay() {
    World& world = *GlobalConstant::world;
    --world.nActionDays;
    world.happenings.clear();

    // An order given or dropped during the day counts from the next one on.
    std::vector<ActionId> orders;
    for (Action& order : story().tRoundAction) orders.push_back(order.ActionID);
    for (ActionId id : orders)
        if (Action* order = getAction(id)) order->doAction();

    const std::vector<ArmyId> marching = world.armiesOnMap();
    for (ArmyId id : marching)
        if (Army* army = getArmy(id); army && world.isOnMap(id))
            army->isFieldWork() ? army->actionStayAttack() : army->moveRound();
    firePlaces();

    std::vector<ArmyId> armies;
    for (Army& army : story().tArmy) armies.push_back(army.ArmyID);
    for (ArmyId id : armies)
        if (Army* army = getArmy(id)) endDay(*army);
    for (Influence* power : story().getInfluenceList()) power->useFood();
}
