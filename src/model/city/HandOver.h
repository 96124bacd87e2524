#pragma once
#include "core/Id.h"
#include <vector>

class City;

/// A place gets another lord, whatever the reason: it has fallen or was given up, is a gift, a ransom or a
/// fief, goes to a corps or comes home with one. All who change the lord of a place come here, so that nobody
/// is lost on the way.
///
/// Who finds no room in its garrison under the new lord marches to the nearest place that the old one keeps;
/// without such a place he waits here until he is called again. What the player or his corps get from others
/// follows no plan of its last lord's. The officials of the place are the caller's matter.
void handOver(const std::vector<City*>& places, InfluenceId owner);
inline void handOver(City& place, InfluenceId owner) { handOver(std::vector{&place}, owner); }

/// How many would have to leave if anybody but the player had the place, so that forms can say it.
int menWithoutRoom(const City& place);
