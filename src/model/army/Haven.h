#pragma once
#include "model/army/Army.h"

/// Where people go when their army is no more.

City* havenOf(const Army& army);                ///< a place of its power; none when it holds none
City* refugeOf(const Army& army);               ///< where it falls back to: its own or, once that is lost, the nearest town
std::string wayHome(const Army& army, const City& refuge); ///< "" when it stands there, or there is none
void endRetreat(Army& army);                    ///< it avoided everybody only to get home
City* nearestPlace(const Army& army);           ///< whoever holds it
void setFree(Hero& officer, const City* place); ///< a free man, who lives there from now on
