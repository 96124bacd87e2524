#include "core/GlobalConstant.h"
#include "core/Random.h"
#include "data/Lists.h"
#include "data/Lookup.h"
#include "data/SampleGame.h"
#include "data/StoryCatalogue.h"
#include "model/world/World.h"
#include "stage/Files.h"
#include <cstdio>
#include <cstdlib>
#include <ctime>

// load, save: ms of CPU for the first story, rules included. lookup: ns for one by id. route: µs for a way between random
// places. The figures with x10 are for a realm ten times as large.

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

struct Figures {
    double load = 0, save = 0, lookup = 0;
    void print(const char* suffix) const {
        std::printf("load%s %.1f ms\nsave%s %.1f ms\nlookup%s %.1f ns\n", suffix, load, suffix, save, suffix, lookup);
    }
};

static Figures measure(const std::string& source, const std::string& scratch) {
    Figures f;
    std::string error;
    f.load = best(5, [&] {
        if (openGame(source, error)) return;
        std::printf("%s\n", error.c_str());
        std::exit(1);
    });
    f.save = best(5, [&] { story().saveNow(scratch, error); });
    std::vector<HeroId> ids;
    for (Hero& hero : story().tHero) ids.push_back(hero.HeroID);
    ids = randomSort(ids);
    const int lookups = 2000000;
    long sum = 0;
    f.lookup = best(3, [&] {
        for (int i = 0; i < lookups; ++i) sum += getHero(ids[std::size_t(i) % ids.size()])->Control;
    }) * 1e6 / lookups + (sum == 1);
    return f;
}

static double route() {
    Cities cities = story().getAllCity();
    World& world = *GlobalConstant::world;
    const int routes = 2000;
    std::size_t cells = 0;
    double ms = best(1, [&] {
        for (int i = 0; i < routes; ++i) {
            City &from = **randomOf(cities), &to = **randomOf(cities);
            auto cellOf = [&](const City& city) { return world.cellAt(World::getCenterPoint(city)); };
            cells += world.findPath(cellOf(from), cellOf(to), from.InfluenceID).size();
        }
    });
    return ms * 1000 / routes + (cells == 1);
}

int main() {
    const std::string folder = "/tmp/game-bench-data/", program = stage::files::programFolder();
    auto stories = StoryCatalogue(program + "edit/story.sqlite").getNewStoryList();
    if (stories.empty()) {
        std::printf("the stories are not built\n");
        return 1;
    }
    const std::string first = program + stories[0].DatabasePath;
    measure(first, folder + "save.sqlite").print("");
    std::printf("route %.1f µs\n", route());

    // The large realm is generated: ten times the first story's places, persons and armies.
    StoryInfo& s = story();
    auto large = sampleGame({s.tCity.size() * 10, s.tHero.size() * 10, s.tArmy.size() * 10, s.tInfluence.size() * 10});
    large->config().BaseInfoPath = s.config().BaseInfoPath;
    std::string error;
    large->saveNow(folder + "large.sqlite", error);
    measure(folder + "large.sqlite", folder + "save.sqlite").print("_x10");
    closeGame();
    stage::files::remove(folder);
}
