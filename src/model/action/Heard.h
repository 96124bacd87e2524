#pragma once
#include "model/action/Timed.h"
#include <algorithm>

/// What the player has heard lately, so that nobody tells him again too soon: "heir", "theft H12".
struct Heard {
    static constexpr auto kind = "R158";
    static constexpr Ending ending{Then::GoesOn, Then::Ends};
    std::string matter;
    void describe(auto& form) { form.object(matter); }
    void onLastDay() {}
};
inline bool isHeard(const std::string& matter) { return !runningOf(styleOf<Heard>(), matter).empty(); }
inline void setHeard(const std::string& matter, int days) {
    const auto before = runningOf(styleOf<Heard>(), matter);
    if (before.empty()) file(Heard{matter}, days);
    else before.front()->Days = std::max(before.front()->Days, days); // he has heard it again
}
