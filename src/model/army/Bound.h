#pragma once
#include "model/army/Army.h"

// What an army remembers; it is kept with its other settings (ArmySettings.cpp).

/// Where an army of the player was sent, once something else holds it up: a pass in its way, or tired men who
/// had to camp. He is told, for it won't go on by itself.
CityId boundFor(const Army& army);
void setBoundFor(Army& army, CityId place);
void holdUp(Army& army, CityId by = {});  ///< now: it gives up what it was after
std::string boundWords(const Army& army); ///< "原定攻打彭泽"; "" when nothing came between
void tellPlayer(const Army& army, const std::string& words); ///< a line after the round that leads to it
void tellOfFriend(const Army& army, const City& goal);       ///< he has it, so the player's army turns back

/// Its ambush is known: only the first day of fighting surprises anybody.
bool hasSprung(const Army& army);
void setSprung(Army& army, bool sprung);

/// The formation that it had before it took up the one for a siege; it takes it again behind walls.
FormationId usualFormation(const Army& army);
void setUsualFormation(Army& army, FormationId formation);
