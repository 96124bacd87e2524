#pragma once
#include "core/Id.h"
#include "model/orders/Outcome.h"
#include <string>
#include <utility>
#include <vector>

class City;

/// Soldiers of the garrisons go home: they become people of their place and eat no more from the granary.
struct DischargeOrder {
    CityId city;
    int men = 0;             ///< who go
    bool everywhere = false; ///< from all places of the power, first where most are idle; else from this one

    /// Whom the granary doesn't feed until the harvest, nor what markets sell for half of the treasury: a
    /// fifth of them every ten days while the food lasts, for much can change until then.
    static DischargeOrder proposal(const City& city);
    std::vector<std::pair<City*, int>> leaving() const; ///< how many from where
    int garrisons() const;                              ///< soldiers there, before
    int most() const; ///< here all may go, elsewhere nobody who is needed on the walls
    /// How many days the granary feeds all troops of the power, as they are or once these have gone.
    int days(bool after) const;
    std::string refusal() const;
    Outcome carryOut() const;
};
