#pragma once
#include "model/diplomacy/EnvoyOrder.h"

/// An envoy demands that a weaker power gives itself up, or becomes our vassal. No chance is in it: he knows
/// how it would end, but only once he is on his way.
struct ThreatOrder : EnvoyOrder {
    int mode = 0; ///< 0: annexed, 1: a vassal
    static ThreatOrder proposal(const City& city);
    bool succeeds() const;
    std::string forecast() const; ///< what the other would lose, and when he gives in
    std::string consult();        ///< the envoy says how it will end: he has acted then
    std::string refusal() const;
    Outcome carryOut();

  private:
    bool annexed() const, subdued() const;
    bool demandWhatTheyGive(); ///< sets the mode
    HeroId asked;              ///< the envoy who has acted for this very errand
};
