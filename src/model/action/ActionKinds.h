#pragma once
#include "core/Id.h"
#include <initializer_list>

class Action;

/// What a kind of order does on each of its days. Most count down and act on the last one; whoever is done
/// deletes the order. Each subject lists its kinds in one table and hands it to `registerActionKinds` in
/// ActionKinds.cpp, or, on a higher floor, when the program starts.
using ActionDay = void (*)(Action&);
struct ActionKindRow {
    const char* kind; ///< "R1" to "R149"
    ActionDay day;
};
void registerActionKinds(std::initializer_list<ActionKindRow> kinds);
ActionDay actionKind(ActionStyleId kind); ///< null for a kind that nobody has written: the order waits

void registerTravelKinds();     // TravelActions.cpp: people and governors on their way
void registerArmyKinds();       // ArmyActions.cpp: what armies are told to do
void registerSettlementKinds(); // SettlementActions.cpp: migrants and settlers
void registerTradeKinds();      // TradeActions.cpp: caravans to foreign countries
