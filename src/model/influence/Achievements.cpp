#include "model/influence/Achievements.h"
#include "model/influence/Influence.h"

bool isAchieved(const Influence& power, PowerEventId event) {
    static const std::pair<PowerEventId, PowerEventId> walls[] = {{PowerEventId("E14"), PowerEventId("E17")},
                                                                  {PowerEventId("E15"), PowerEventId("E18")},
                                                                  {PowerEventId("E16"), PowerEventId("E19")}};
    if (power.isEvent(event)) return true;
    for (auto& [begun, done] : walls)
        if (event == begun) return power.isEvent(done);
    return false;
}
