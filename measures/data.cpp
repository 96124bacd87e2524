#include "core/Constants.h"
#include "core/GlobalConstant.h"
#include "core/Random.h"
#include "data/Lists.h"
#include "data/Lookup.h"
#include "data/SampleGame.h"
#include "data/StoryCatalogue.h"
#include "model/round/Round.h"
#include "model/world/World.h"
#include "stage/Clock.h"
#include "stage/Files.h"
#include "stage/Stage.h"
#include <chrono>
#include <cstdio>
#include <cstdlib>
#include <ctime>
#include <thread>

// load, save: ms of CPU for the first story, rules included. lookup: ns for one by id. route: µs for a way
// between random places. The figures with x10 are for a realm ten times as large.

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
        std::printf("load%s %.1f ms\nsave%s %.1f ms\nlookup%s %.1f ns\n", suffix, load, suffix, save, suffix,
                    lookup);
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
    f.lookup = best(3,
                    [&] {
                        for (int i = 0; i < lookups; ++i)
                            sum += getHero(ids[std::size_t(i) % ids.size()])->Control;
                    }) *
                   1e6 / lookups +
               (sum == 1);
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

/// What a player waits for when the round after a loaded one is saved: in all, and at most without a new
/// picture.
static void watchSave(const std::string& scratch) {
    using Time = std::chrono::steady_clock;
    auto since = [](Time::time_point from) {
        return std::chrono::duration<double, std::milli>(Time::now() - from).count();
    };
    stage::Stage stage(stage::Stage::Output::None, 1600, 900);
    stage.waitsForPictures = false;
    for (int i = 0; i < 3; ++i) {
        Round().finish();
        bool over = false;
        double longest = 0;
        const double cpuBefore = cpu();
        const auto begun = Time::now();
        auto last = begun;
        story().saveData(
            scratch, [&] { over = true; }, [&](auto&) { over = true; });
        const double first = since(begun);
        while (!over) {
            longest = std::max(longest, since(last));
            std::this_thread::sleep_for(std::chrono::milliseconds(5));
            const double passed = since(last);
            last = Time::now();
            stage::Clock::main().advance(passed);
        }
        longest = std::max(longest, since(last));
        std::printf("save_watched %.0f ms\nsave_begin %.0f ms\nsave_longest_step %.0f ms\nsave_cpu %.0f ms\n",
                    since(begun), first, longest, cpu() - cpuBefore);
    }
}

/// ./bench data [SAVE]: with a save, how that one opens and how it is written.
int main(int count, char** words) {
    const std::string folder = "/tmp/game-bench-data/", program = stage::files::programFolder();
    if (count > 1) {
        measure(words[1], folder + "save.sqlite").print("");
        GlobalConstant::InfluenceID = GOD_MODE;
        watchSave(folder + "save.sqlite");
        closeGame();
        stage::files::remove(folder);
        return 0;
    }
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
    auto large =
        sampleGame({s.tCity.size() * 10, s.tHero.size() * 10, s.tArmy.size() * 10, s.tInfluence.size() * 10});
    large->config().BaseInfoPath = s.config().BaseInfoPath;
    std::string error;
    large->saveNow(folder + "large.sqlite", error);
    measure(folder + "large.sqlite", folder + "save.sqlite").print("_x10");
    closeGame();
    stage::files::remove(folder);
}
