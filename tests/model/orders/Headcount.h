#pragma once
#include "data/Lookup.h"
#include "data/StoryInfo.h"
#include "model/army/Army.h"
#include "model/army/ArmyTasks.h"
#include "model/city/City.h"
#include "model/hero/Hero.h"
#include "model/influence/Influence.h"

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

/// What treasuries, places and people own together: orders move it, none of it may appear or vanish.
inline double everybodysMoney() {
    double sum = 0;
    for (const Influence* one : story().getAllInfluenceList()) sum += one->Money;
    for (const City& one : story().tCity) sum += one.getExtraContent(City::money);
    for (const Hero& one : story().tHero)
        for (auto& [city, owned] : one.ExtraContent.properties) sum += owned.money;
    return sum;
}
