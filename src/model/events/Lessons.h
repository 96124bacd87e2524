#pragma once
#include <vector>

struct HeroEventRow;

/// The tutorial teaches one thing after another: the next lesson comes with the ten days that follow once the
/// player has done the last.
struct Lessons {
    int begun = 0; ///< the round in which the tutorial was opened
    int given = 0; ///< how many he has read
    int done = 0;  ///< how many he has carried out
    std::vector<const HeroEventRow*> next() const;
    static Lessons& current(); ///< of the running tutorial
};
