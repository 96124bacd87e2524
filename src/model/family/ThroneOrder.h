#pragma once
#include "core/Id.h"
#include "model/orders/Outcome.h"
#include "model/orders/Price.h"

/// A king who has all that an emperor needs is begged by his court to take the throne.
struct ThroneOrder {
    InfluenceId power;
    std::string refusal() const;
    Prices prices() const;
    Outcome carryOut() const;
};
