#include "model/events/Lessons.h"
#include "data/Lookup.h"
#include "data/StoryInfo.h"

Lessons& Lessons::current() {
    static Lessons lessons;
    return lessons;
}

std::vector<const HeroEventRow*> Lessons::next() const {
    if (done < given) return {};
    for (int round = begun, before = 0; round <= story().nGameRounds; ++round)
        if (auto rows = story().heroEventsOf(round); !rows.empty() && before++ == given) return rows;
    return {};
}
