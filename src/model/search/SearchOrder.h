#pragma once
#include "core/Id.h"
#include "model/orders/OrderChance.h"
#include "model/orders/Outcome.h"
#include "model/search/ExploreInsideAction.h"
#include "model/works/PlaceRules.h"
#include <optional>
#include <vector>

/// Officers of a place search it for treasures, for money, or for people and whatever may happen.
struct SearchOrder {
    CityId city;
    std::vector<HeroId> officers;
    int aim = 0; ///< 0 treasures, 1 money, 2 people and events

    static SearchOrder proposal(const City& city, int aim); ///< through whoever has the best chance
    static SearchOrder proposal(const City& city);          ///< for treasures, unless history waits there
    const OrderChance& odds() const;
    int percent() const;       ///< that at least one of them does well; a place may still hide nothing
    PlaceRule waiting() const; ///< what can be done there in history's place
    bool isCertain() const;    ///< that waits for these officers, so that luck has no part in it
    std::string refusal() const;
    /// Who has no luck says so in the words; `run` is what the others found. Where history waits for those
    /// who look for people, it answers instead, and nobody else has acted; after a no they can search again.
    Outcome carryOut();
    std::optional<ExploreInsideAction> run;
    Encounter history;
};
