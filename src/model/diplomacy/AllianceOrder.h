#pragma once
#include "model/diplomacy/EnvoyOrder.h"

/// An envoy offers an alliance for some years, with gifts.
struct AllianceOrder : TreatyOrder {
    int food = 0;
    AllianceOrder() { wholePower = true; }
    static AllianceOrder proposal(const City& city);
    double asked() const; ///< they agree below 0
    std::string forecast() const { return forecastOf(asked()); }
    std::string refusal() const { return refusalAmong(Counterparts::Unbound); }
    Outcome carryOut();
};
