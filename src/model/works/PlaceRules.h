#pragma once
#include "core/Id.h"
#include "model/world/Reports.h"
#include <string>
#include <vector>

class City;

/// What those who look for people and events ("寻访为主") meet in some places instead of what chance brings:
/// a deed that is done at once, or a great work that waits to be begun.
struct PlaceRule {
    enum Kind { Nothing, Deed, Work } kind = Nothing;
    std::string name; ///< "黄陵之祭", "襄阳城"
    HeroId leader;    ///< the ruler, where only he can do it: he comes first in the party. Empty: anybody
    std::string waitsFor = {}; ///< why a work can't be begun now; the search goes on as everywhere
};
/// What waits there now. Nothing where a deed's time hasn't come, and where a work is under way or done.
PlaceRule placeRuleAt(const City& place);

/// What becomes of it when a party asks. The first of them speaks.
struct Encounter {
    enum Kind {
        Nothing, ///< chance decides, as everywhere
        Done,    ///< a deed, of which `notice` tells; the speaker has acted, the others stay free
        Question ///< whether to begin a great work: yes carries out a `WorkOrder`, no puts it off
    } kind = Nothing;
    std::string words;
    Notice notice;
};
Encounter meetAt(CityId place, const std::vector<HeroId>& party);
