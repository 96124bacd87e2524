#pragma once
#include "model/action/Timed.h"

/// For an empress who died early: what the places still make meanwhile. Only the player's power mourns.
struct Mourning {
    static constexpr auto kind = "R103";
    static constexpr Ending ending{Then::GoesOn, Then::GoesOn};
    InfluenceId power;
    double share = 1;
    void describe(auto& form) { form.object(power), form.target(share); }
    bool onDay(Action& order);
    void onLastDay() {}
    std::string line() const;
};
