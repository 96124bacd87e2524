#pragma once
#include "core/Id.h"
#include "model/orders/Outcome.h"
#include <string>
#include <vector>

class City;

/// Soldiers of the garrisons go home: they become people of their place and eat no more from the granary.
struct DischargeOrder {
    CityId city;
    int stay = 0;            ///< soldiers who remain in a place
    bool everywhere = false; ///< in each place of the power, not only in this one

    /// As many as the granary feeds until the next harvest; all while it suffices.
    static DischargeOrder proposal(const City& city);
    std::vector<City*> places() const;
    int leaving() const;
    int most() const; ///< soldiers in the largest of these garrisons
    /// How many days the granary feeds all troops of the power, as they are or once these have gone.
    int days(bool after) const;
    std::string refusal() const;
    Outcome carryOut() const;
};
