#pragma once
#include "model/diplomacy/EnvoyOrder.h"

/// An envoy offers a princess to a foreign ruler, and with her an alliance.
struct MarriageOrder : TreatyOrder {
    HeroId bride;
    static MarriageOrder proposal(const City& city);
    std::vector<Hero*> brides() const; ///< whom their ruler can marry
    void chooseBride();                ///< the first of them, if the present one can't
    double asked() const;              ///< they agree below 0
    Prices prices() const;             ///< what ends or goes once they agree
    std::string forecast() const;
    std::string refusal() const;
    Outcome carryOut();
};
