#pragma once
#include "model/army/Army.h"

// What an army remembers; it is kept with its other settings (ArmySettings.cpp).

/// What an army of the player was sent to do, once something else holds it up: a pass in its way, or tired
/// men who had to camp. He is told, for it won't go on by itself. It is a place, or an errand in words, which
/// hold when the enemy whom they name is gone.
struct Bound {
    CityId place;
    std::string errand; ///< "前去筑垒"
    bool operator==(const Bound&) const = default;
};
Bound boundFor(const Army& army);
void setBoundFor(Army& army, const Bound& bound);
void holdUp(Army& army, CityId by = {});  ///< now: it gives up what it was after
std::string boundWords(const Army& army); ///< "原定攻打彭泽"; "" when nothing came between

void tellPlayer(const Army& army, const std::string& words); ///< a line after the round that leads to it
void tellOfFriend(const Army& army, const City& goal);       ///< he has it, so the player's army turns back
/// It gives up a task that has lost its point, and its lord reads why.
template <class Id> void giveUp(Army& army, Id ArmyFields::*task, const std::string& why) {
    (army.*task).clear(), army.MovePath.clear();
    army.dealData();
    tellPlayer(army, why);
}
void stopHunting(Army& army, const Army& quarry, const std::string& why);
void callOffHunters(const Army& quarry,
                    const std::string& why); ///< it is gone, and the player's armies hear of it

/// Whose the place was that it has to take. It may change hands meanwhile, or the war may end.
InfluenceId foeOf(const Army& army);
void setFoe(Army& army, InfluenceId foe);

/// The formation that it had before it took up the one for a siege; it takes it again behind walls.
FormationId usualFormation(const Army& army);
void setUsualFormation(Army& army, FormationId formation);
