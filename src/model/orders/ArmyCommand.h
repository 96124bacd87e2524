#pragma once
#include "core/Id.h"
#include "model/orders/Outcome.h"
#include <span>
#include <string>

class Army;

/// What an army of the player can be told besides marching.
struct ArmyCommand {
    enum What { Camp, Fortress, Tower, Trap, Ambush, Lift, FallBack, Dismiss, Search };
    static std::span<const What> works(); ///< what it can build where it stands

    ArmyId army;
    What what;

    static const char* name(What what);
    int price() const, days() const; ///< of a work
    std::string refusal() const;
    Outcome carryOut() const;
};
