#pragma once
#include "core/Id.h"
#include "model/orders/Outcome.h"
#include <string>
#include <vector>

class City;
class Hero;

/// Who governs a place, and by which plan. One who is elsewhere travels first and takes the seat when he
/// arrives.
struct GovernorOrder {
    CityId city;
    HeroId governor;
    DevelopmentId plan;

    static GovernorOrder
    proposal(const City& city); ///< as it is; where nobody governs the best man, one on the spot first
    /// As it is, unless he could call the men whom the player calls every ten days, or arms for no war, or
    /// calls those for whom works wait.
    static DevelopmentId planFor(const City& city);
    static std::vector<Hero*> candidates(const City& city); ///< the best first
    static Hero* onHisWay(const City& city);                ///< a governor who hasn't arrived yet
    int days() const;                                       ///< until he is there; 0 when he is
    std::string refusal() const;
    Outcome carryOut() const;
};
