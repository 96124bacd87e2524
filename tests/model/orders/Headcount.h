#pragma once
#include "data/Lookup.h"
#include "data/StoryInfo.h"
#include "model/army/Army.h"
#include "model/army/ArmyTasks.h"
#include "model/city/City.h"

/// Everybody whom an order could lose: people, conscripts, soldiers, wounded, and men under way.
inline std::int64_t everybody() {
    std::int64_t all = 0;
    for (const City& one : story().tCity)
        all += std::int64_t(one.People) + one.NormalSoldier + one.ArmyCount + one.HurtSoldier;
    for (const Army* one : story().getAllArmyList()) all += one->getArmyCount();
    for (const Action* order : running<Transfer>()) {
        const auto men = contentOf<Transfer>(*order);
        all += men.soldiers.value_or(0) + men.conscripts.value_or(0);
    }
    for (const Action* order : running<Reinforcement>()) all += contentOf<Reinforcement>(*order).total;
    return all;
}
