#pragma once
#include <vector>

struct HeroEventRow;

/// The tutorial teaches one thing after another: the next lesson comes with the ten days that follow once the
/// player has done the last, or hasn't for two months.
struct Lessons {
    int begun = 0;   ///< the round in which the tutorial was opened
    int given = 0;   ///< how many he has read
    int givenIn = 0; ///< the round of the last
    int done = 0;    ///< how many he has carried out, or left
    std::vector<const HeroEventRow*> next() const;
    static Lessons& current(); ///< of the running tutorial
};
