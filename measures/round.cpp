#include "Options.h"
#include "SideBySide.h"
#include "core/GlobalConstant.h"
#include "core/Random.h"
#include "data/Lookup.h"
#include "data/StoryInfo.h"
#include "model/round/Round.h"
#include "model/world/Game.h"
#include "model/world/Soundness.h"
#include "stage/Files.h"
#include <algorithm>
#include <cstdio>
#include <ctime>
#include <fstream>
#include <string>

static double memory() { ///< MB that the program holds now
    std::ifstream pages("/proc/self/statm");
    double all = 0, resident = 0;
    pages >> all >> resident;
    return resident * 4096 / (1 << 20);
}
static int livingRecords() {
    return story().tCity.size() + story().tHero.size() + story().tArmy.size() +
           int(story().getInfluenceList().size());
}

/// ./bench round [--rounds N] [--seed S] [--story CODE] [--scale K] [--save FILE]: a watched game without a
/// display. After each year all records are checked; what is broken is told, and the program fails.
int main(int count, char** words) {
    int rounds = 360, seed = 1, scale = 1;
    std::string code = "E00008", save;
    readOptions(
        count, words,
        {{"--rounds", rounds}, {"--seed", seed}, {"--story", code}, {"--scale", scale}, {"--save", save}});
    scale = std::max(1, scale);
    setRandomSeed(seed);
    std::string error;
    auto game = StoryInfo::open(stage::files::programFolder() + "data/sqlite/new/" + code + ".sqlite", error);
    if (!game) return std::fprintf(stderr, "%s\n", error.c_str()), 1;
    if (scale > 1) placeSideBySide(*game, scale);
    openGame(std::move(game));
    GlobalConstant::InfluenceID = InfluenceId("GOD");
    std::vector<double> times;
    double first = 0, last = 0; // time for each record, in the first year and in the last
    int faults = 0;
    for (int i = 0; i < rounds; ++i) {
        std::clock_t begun = std::clock();
        Round().finish();
        times.push_back(double(std::clock() - begun) * 1000 / CLOCKS_PER_SEC);
        if (i < 36) first += times.back() * 1000 / livingRecords() / std::min(36, rounds);
        if (i >= rounds - 36) last += times.back() * 1000 / livingRecords() / std::min(36, rounds);
        if (i % 36 == 35 || i + 1 == rounds)
            for (auto& fault : findFaults())
                std::fprintf(stderr, "round %d: %s\n", i + 1, fault.c_str()), ++faults;
        if (faults > 60) break;
    }
    std::sort(times.begin(), times.end());
    std::printf("round_median %.2f ms\nround_worst %.2f ms\nmemory %.0f MB\n", times[times.size() / 2],
                times.back(), memory());
    std::printf("record_first_year %.3f us\nrecord_last_year %.3f us\n", first, last);
    std::printf("places %d count\npowers %d count\npersons %d count\narmies %d count\n", story().tCity.size(),
                int(story().getInfluenceList().size()), story().tHero.size(), story().tArmy.size());
    if (!save.empty() && !story().saveNow(save, error)) return std::fprintf(stderr, "%s\n", error.c_str()), 1;
    return faults ? 1 : 0;
}
