#pragma once
#include "model/diplomacy/EnvoyOrder.h"

/// An envoy offers an alliance for some years, with gifts.
struct AllianceOrder : TreatyOrder {
    int food = 0;
    AllianceOrder() { wholePower = true; }
    static AllianceOrder proposal(const City& city);
    static double menAgainst(const Influence& power); ///< of all his enemies
    /// Neighbours at peace attack as well. Who has enough enemies already buys off the next ones; who is far
    /// stronger than all of them would only spare his prey.
    static bool isDue(const Influence& power);
    bool isWorthwhile() const; ///< whom we could overrun isn't bought off
    double asked() const;      ///< they agree below 0
    std::string forecast() const { return forecastOf(asked()); }
    std::string refusal() const { return refusalAmong(Counterparts::Unbound); }
    Outcome carryOut();
};
