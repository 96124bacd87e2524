#pragma once
#include "model/action/Timed.h"
#include <algorithm>

/// What the player has lately heard or done, so that nobody comes with it too soon: "heir", "theft H12".
struct Remembered {
    static constexpr auto kind = "R158";
    static constexpr Ending ending{Then::GoesOn, Then::Ends};
    std::string matter;
    void describe(auto& form) { form.object(matter); }
    void onLastDay() {}
};
inline bool isRemembered(const std::string& matter) {
    return !runningOf(styleOf<Remembered>(), matter).empty();
}
inline void remember(const std::string& matter, int days) {
    const auto before = runningOf(styleOf<Remembered>(), matter);
    if (before.empty()) file(Remembered{matter}, days);
    else before.front()->Days = std::max(before.front()->Days, days); // once more
}
