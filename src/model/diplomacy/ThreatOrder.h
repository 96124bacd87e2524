#pragma once
#include "model/diplomacy/EnvoyOrder.h"

/// An envoy demands that a weaker power gives itself up, or becomes our vassal. No chance is in it: he knows
/// how it would end, but asking him costs his turn.
struct ThreatOrder : EnvoyOrder {
    int mode = 0; ///< 0: annexed, 1: a vassal
    static ThreatOrder proposal(const City& city);
    bool succeeds() const;
    std::string forecast() const; ///< he has acted then
    std::string refusal() const;
    Outcome carryOut();

  private:
    bool annexed() const, subdued() const;
    bool demandWhatTheyGive(); ///< sets the mode
    mutable HeroId asked;      ///< the envoy who has acted for this very errand
};
