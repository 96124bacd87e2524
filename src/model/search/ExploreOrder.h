#pragma once
#include "core/Id.h"
#include "model/army/Army.h"
#include "model/orders/MarchOrder.h"
#include "model/orders/Outcome.h"
#include <optional>

/// A party leaves a place to look for what lies in the land; or one that is out already goes elsewhere.
struct ExploreOrder {
    CityId city; ///< from where
    HeroId leader;
    int escort = 0;
    std::optional<MapPoint> spot; ///< where it goes,
    CityId target;                ///< or which place of ours it enters
    ArmyId party;                 ///< the one that is out

    static ExploreOrder proposal(const City& city); ///< under whoever has the best chance; where to is open
    static ExploreOrder elsewhere(const Army& party) { return {.party = party.ArmyID}; }

    Army draft() const; ///< as it sets out
    int most() const;   ///< of the escort
    int price() const;
    MarchOrder::Way way() const; ///< with the place that it has to fight on its way, if there is one
    std::string warning() const; ///< whoever leads it will hardly find anything; else ""
    std::string refusal() const;
    Outcome carryOut() const;
};
