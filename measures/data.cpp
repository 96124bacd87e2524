#include "data/Lists.h"
#include "data/Lookup.h"
#include "data/SampleGame.h"
#include "core/Random.h"
#include "model/world/World.h"
#include "stage/Files.h"
#include <cstdio>
#include <ctime>

// load, save: ms of CPU for a game of the first story's size, rules included. lookup: ns for one by id. route: µs for a
// way between random places. The figures with x10 are for a realm ten times as large.

static double cpu() { return 1000.0 * double(std::clock()) / CLOCKS_PER_SEC; }
template <class Work> static double best(int times, Work work) {
    double least = 1e9;
    while (times--) {
        double start = cpu();
        work();
        least = std::min(least, cpu() - start);
    }
    return least;
}

static void measure(const SampleSize& size, const char* suffix) {
    const std::string folder = "/tmp/game-bench-" + std::to_string(std::clock()) + "/", path = folder + "game.sqlite";
    stage::files::makeFolder(folder);
    stage::files::setProgramFolder(folder);
    writeSampleRules(folder);
    RunningGame game(sampleGame(size));
    std::string error;
    double save = best(5, [&] {
        if (!game.story->saveNow(path, error)) std::printf("%s\n", error.c_str());
    });
    double load = best(5, [&] {
        if (!StoryInfo::open(path, error)) std::printf("%s\n", error.c_str());
    });
    std::printf("load%s %.1f ms\nsave%s %.1f ms\n", suffix, load, suffix, save);

    std::vector<HeroId> ids;
    for (Hero& hero : game.story->tHero) ids.push_back(hero.HeroID);
    ids = randomSort(ids);
    const int lookups = 2000000;
    long sum = 0;
    double ms = best(3, [&] {
        for (int i = 0; i < lookups; ++i) sum += getHero(ids[std::size_t(i) % ids.size()])->Control;
    });
    std::printf("lookup%s %.1f ns\n", suffix, ms * 1e6 / lookups + (sum == 1));

    if (!*suffix) {
        Cities cities = game.story->getAllCity();
        const int routes = 2000;
        std::size_t cells = 0;
        ms = best(1, [&] {
            for (int i = 0; i < routes; ++i) {
                City &from = **randomOf(cities), &to = **randomOf(cities);
                const Terrain& land = game.world->terrain;
                cells += game.world->findPath({land.columnOf(from.nX), land.rowOf(from.nY)},
                                              {land.columnOf(to.nX), land.rowOf(to.nY)}, from.InfluenceID).size();
            }
        });
        std::printf("route %.1f µs\n", ms * 1000 / routes + (cells == 1));
    }
    stage::files::remove(folder);
}

int main() {
    measure(firstStorySize, "");
    measure(firstStorySize.times(10), "_x10");
}
