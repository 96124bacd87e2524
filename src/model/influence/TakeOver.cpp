#include "model/influence/TakeOver.h"
#include "core/GlobalConstant.h"
#include "data/Lookup.h"
#include "data/StoryInfo.h"
#include "model/action/Timed.h"
#include "model/army/Army.h"
#include "model/influence/Influence.h"
#include "model/world/World.h"

/// Each kind of order says what becomes of it.
static void leave(const Influence& old) {
    std::vector<ActionId> orders;
    for (const Action& order : story().tRoundAction) orders.push_back(order.ActionID);
    for (ActionId id : orders)
        if (Action* order = getAction(id))
            if (auto* kind = actionKind(order->Style); kind && kind->leave) kind->leave(*order);
    for (Army* caravan : old.getArmyList())
        if (caravan->kind() == Army::Caravan) caravan->setArmyDismiss();
}

void takeOver(Influence& power) {
    StoryInfo& game = story();
    if (const Influence* old = getInfluence(GlobalConstant::InfluenceID)) leave(*old);
    GlobalConstant::InfluenceID = power.InfluenceID;
    game.setInfluenceID(power.InfluenceID);
    game.tPlayerAchievement.clear(), game.tTradeCountryRecord.clear();
    World& world = *GlobalConstant::world;
    world.beginRound(); // its books and reports were the old power's
    world.uncover(power);
}
