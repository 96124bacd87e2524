#pragma once
#include "core/Id.h"
#include "model/orders/Outcome.h"
#include <vector>

class City;
class Influence;

/// What the granaries can't hold at the year's end is thrown away. Before that it can do some good.
struct SurplusFoodOrder {
    enum Use { Front, Relief, Farming, Sale }; ///< "支前" "赈灾" "劝耕" "出售"
    Use use = Front;
    InfluenceId power;
    std::vector<CityId> places; ///< who gets it; of the besieged the player chooses one
    double food = 0;
    std::string goods; ///< the grain that is sold, and how much of it comes to each place
    int count = 0;

    static SurplusFoodOrder proposal(Use use, const Influence& power);
    std::string refusal() const;
    std::string question() const; ///< what the player is asked before; empty for the front
    Outcome carryOut() const;
    int notice = 0; ///< the page with a picture that tells of it; 0: the counsellor does
};
