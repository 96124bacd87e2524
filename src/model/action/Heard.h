#pragma once
#include "model/action/Timed.h"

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
    if (!isHeard(matter)) file(Heard{matter}, days);
}
