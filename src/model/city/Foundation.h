#pragma once
#include "core/Id.h"
#include "model/army/Army.h"

/// Where a new place can stand, what it takes, and what settlers do once they are there.

struct Supplies;
struct Foundation {
    double money;
    Army::Goods goods;
    bool buysMissing; ///< goods that the power doesn't have
    int days;
};
const Foundation& foundationOf(LookId look);

/// The spots around a place where settlers can go and found one of that look, the nearest first: at least 300
/// from every other, and from where others are going to build.
std::vector<MapPoint> foundingSites(const City& home, LookId look);
bool isBarrier(const City& place, const City& home); ///< a pass or port of others lets no settlers through

/// A party that stands where it was sent begins to build, or goes home when it can't.
void settleDown(Army& settlers);
void callBack(Army& settlers); ///< home, with all people; what they have built with is lost
/// Money and goods are kept for a party on its way, or they would be used up by then.
void setAside(Army& settlers, const Supplies& price);
Supplies setAsideFor(const Army& settlers); ///< nothing once it builds
void giveBack(Army& settlers);              ///< to the stores, however a party ends that hasn't built with it
/// What the player called it: a name, or the id of a station.
std::string plannedName(const Army& settlers);
void setPlannedName(Army& settlers, const std::string& name);
std::string whereabouts(MapPoint site, const City& from); ///< "弘农以东"
