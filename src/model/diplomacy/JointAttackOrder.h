#pragma once
#include "model/diplomacy/EnvoyOrder.h"

/// An envoy calls friends into a war against a neighbour, the target.
struct JointAttackOrder : TreatyOrder {
    static constexpr int mostMerit = 1800; ///< for the ruler who calls the war
    std::vector<InfluenceId> allies;
    static JointAttackOrder proposal(const City& city);
    std::vector<Influence*> partners() const;    ///< who can be asked
    void callWilling();                          ///< those who would join
    int reluctance(const Influence& ally) const; ///< he joins below 0
    int marching() const;                        ///< places from which those allies who would join set out
    std::string outlook() const;                 ///< who will march, for how long, and what is at stake
    Prices prices() const;                       ///< the war, and treaties that end for the new ones
    std::string forecast() const;
    std::string refusal() const;
    Outcome carryOut();

  private:
    std::vector<Influence*> willing() const; ///< of the allies
    void march(const std::vector<Influence*>& joined);
};
