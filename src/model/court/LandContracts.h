#pragma once
#include "model/orders/Outcome.h"
#include "core/Id.h"
#include <string>
#include <vector>

/// "实施细则": a lease of state land, or a tillage by hired hands, that runs and can be ended early.
struct LandContract {
    ActionId id;
    std::string type, place;
    double land = 0;
    double money = 0;        ///< a month's, below 0 what is paid
    double food = 0;         ///< of one harvest
    double compensation = 0; ///< in grain, for ending it now
    int days = 0;

    static std::vector<LandContract> running();
    std::string refusal() const;
    Outcome carryOut() const; ///< ends it
};
