#pragma once
#include "model/diplomacy/EnvoyOrder.h"
#include "model/orders/Price.h"

/// We become another power's vassal. Nobody refuses that.
struct SubmissionOrder : EnvoyOrder {
    static SubmissionOrder proposal(const City& city);
    std::string forecast() const;
    Prices prices() const;
    std::string refusal() const { return refusalAmong(Counterparts::HigherRanks); }
    Outcome carryOut();
};
