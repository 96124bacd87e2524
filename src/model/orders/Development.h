#pragma once
#include "core/Id.h"
#include <span>

class City;
class Hero;

/// The works of government: what raises the seven values by which a place is run, and the plans that
/// governors follow. The same formula serves a governor's plan and an order of the player.
struct GovernmentWork {
    int City::*value;
    const char* name;
    int Hero::*ability[2]; ///< the better of the two counts
    int Hero::*skill[2];   ///< who has them does it better, by 4 and 3 in 100
};
std::span<const GovernmentWork> governmentWorks();

/// How much one value grows. `effort` is 1, 0.5 or 0.25 by what is spent, `luck` 0.5 to 1.5, `help` what many
/// officials add.
int workGain(const GovernmentWork& work, const Hero& leader, double effort, double luck, int help);

struct DevelopmentPlan {
    const char* code; ///< "D1" to "D5"
    const char* name;
    const char* advice; ///< what the player should know before he chooses it
};
std::span<const DevelopmentPlan> developmentPlans();

/// A governor follows a plan there, as long as somebody has time. Only cities have one at work.
bool growsByPlan(const City& city);

/// A round's work of the governors, before the days begin.
void developByPlan(City& city);       ///< a city of the player: costs money and needs idle officials
void growSecondaryPlace(City& place); ///< the player's villages, ports and passes, each season
void growComputerPlace(City& place);  ///< each month
