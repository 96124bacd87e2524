#include "core/GlobalConstant.h"
#include "core/Random.h"
#include "data/Lookup.h"
#include "data/SampleGame.h"
#include "map/round/Round.h"
#include "model/world/Game.h"
#include "model/world/World.h"
#include "stage/Files.h"
#include <algorithm>
#include <cstdio>
#include <ctime>
#include <fstream>
#include <string>

/// ./bench round [--rounds N] [--seed S] [--story CODE] [--scale K] [--save FILE]: a watched game without a display.
int main(int count, char** words) {
    int rounds = 360, seed = 1;
    std::string code = "E00008";
    for (int i = 1; i + 1 < count; i += 2) {
        std::string option = words[i], value = words[i + 1];
        if (option == "--rounds") rounds = std::stoi(value);
        if (option == "--seed") seed = std::stoi(value);
        if (option == "--story") code = value;
    }
    setRandomSeed(seed);
    std::string error;
    if (!openGame(stage::files::programFolder() + "data/sqlite/new/" + code + ".sqlite", error)) return std::fprintf(stderr, "%s\n", error.c_str()), 1;
    GlobalConstant::InfluenceID = InfluenceId("GOD");
    std::vector<double> times;
    for (int i = 0; i < rounds; ++i) {
        std::clock_t begun = std::clock();
        Round().finish();
        times.push_back(double(std::clock() - begun) * 1000 / CLOCKS_PER_SEC);
    }
    std::sort(times.begin(), times.end());
    std::printf("round_median %.2f ms\nround_worst %.2f ms\n", times[times.size() / 2], times.back());
    std::printf("places %d count\npowers %d count\npersons %d count\narmies %d count\n", story().tCity.size(), int(story().getInfluenceList().size()), story().tHero.size(), story().tArmy.size());
}
