#pragma once
#include "core/Id.h"
#include <string>

class City;
class Influence;

/// Historic deeds: what a ruler's people do once, or once a year, in a place that history remembers.
struct Deed {
    CityId place;
    PowerEventId marker; ///< which the power then bears
    int picture;         ///< of the notice
    enum Leader { Anybody, RulerFirst, RulerWithThem } leader;
    bool (*isTime)(const City& place, const Influence& power);
    std::string (*act)(City& place, Influence& power); ///< answers what the notice says
};
/// The one whose time has come in that place; null for none.
const Deed* deedAt(const City& place);
