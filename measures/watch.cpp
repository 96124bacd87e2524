#include "Options.h"
#include "core/Constants.h"
#include "core/DataFolder.h"
#include "core/GlobalConstant.h"
#include "core/Member.h"
#include "core/Random.h"
#include "core/Screen.h"
#include "core/WindowTable.h"
#include "data/Lookup.h"
#include "data/StoryInfo.h"
#include "model/round/Round.h"
#include "map/view/LandView.h"
#include "map/view/MainGame.h"
#include "model/army/Army.h"
#include "model/world/Game.h"
#include "screens/round/EndActionWin.h"
#include "stage/Driver.h"
#include "stage/Files.h"
#include <algorithm>
#include <chrono>
#include <cstdio>
#include <cstdlib>

using namespace stage;

/// The place on the land from which most armies in the field are in view, and how many they are.
static std::pair<Point, int> crowd(Point view) {
    std::vector<Point> armies;
    for (const Army& army : story().tArmy)
        if (army.isOutside()) armies.push_back({double(army.ArmyX), double(army.ArmyY)});
    std::pair<Point, int> best{{}, 0};
    for (Point left : armies)
        for (Point top :
             armies) { // a view that holds many can be pushed until one stands at each of two edges
            const Rect seen{left.x - 1, top.y - 1, view.x, view.y};
            const int count =
                int(std::count_if(armies.begin(), armies.end(), [&](Point p) { return seen.contains(p); }));
            if (count > best.second) best = {{seen.x + view.x / 2, seen.y + view.y / 2}, count};
        }
    return best;
}

/// ./bench watch [--armies N] [--rounds N] [--seed S] [--speed 1|2|3]: what a player waits for, from the
/// command to the end window. A watched game runs until that many armies stand in one view; then a round is
/// played there as on a screen of 1920 x 1080: by the real clock, saved first, every frame drawn.
/// PICTURES=folder keeps each day's picture, which takes time of its own.
int main(int count, char** words) {
    int wanted = 30, rounds = 3600, seed = 1, speed = 2;
    readOptions(count, words,
                {{"--armies", wanted}, {"--rounds", rounds}, {"--seed", seed}, {"--speed", speed}});
    char home[] = "/tmp/watch-XXXXXX";
    GlobalConstant::myDatabasePath = std::string(mkdtemp(home)) + "/";
    files::setUserFolder(GlobalConstant::myDatabasePath);
    files::makeFolder(datafolder::path("sqlite"));
    Member options;
    options.DoRunning = speed;
    Stage stage(Stage::Output::Offscreen, 1920, 1080);
    openScreen(stage);
    std::string error;
    if (!openGame(files::programFolder() + "data/sqlite/new/E00008.sqlite", error))
        return std::fprintf(stderr, "%s\n", error.c_str()), 1;
    setRandomSeed(std::uint64_t(seed));
    GlobalConstant::InfluenceID = GOD_MODE;
    LandView& land = dynamic_cast<MainGame&>(*windows::open("MainGame")).land();
    for (int i = 0; i < 60; ++i) stage.tick(1000.0 / 60);
    land.zoomTo(LandView::FARTHEST);
    const Rect seen = land.seen();
    std::pair<Point, int> best;
    int played = 0;
    for (; played < rounds && best.second < wanted; ++played)
        Round().finish(), best = crowd({seen.width, seen.height});
    story().saveNow(datafolder::path(datafolder::AUTO_GAMES[0]),
                    error); // as after every round that has been played
    GlobalConstant::myGameMap->refresh();
    land.lookAt(best.first);
    for (int i = 0; i < 60; ++i) stage.tick(1000.0 / 60), stage.draw();
    const Rect view = land.seen();
    int inView = 0;
    for (const Army& army : story().tArmy)
        inView += army.isOutside() && view.contains({double(army.ArmyX), double(army.ArmyY)});

    using Time = std::chrono::steady_clock;
    auto since = [](Time::time_point from) {
        return std::chrono::duration<double, std::milli>(Time::now() - from).count();
    };
    stage.waitsForPictures = false; // as in a window: pictures come when they have been read
    Driver player(stage);
    const auto begun = Time::now();
    auto last = begun;
    std::vector<double> frames;
    windows::open("StartActionWin");
    for (int picture = 0; !findWindow<EndActionWin>() && since(begun) < 60000;) {
        const double passed = since(last);
        last = Time::now();
        stage.tick(std::min(passed, 250.0));
        stage.draw();
        frames.push_back(since(last));
        if (since(begun) > picture * 900) player.picture("watch-" + std::to_string(picture++) + ".png");
    }
    const double all = since(begun) / 1000;
    std::sort(frames.begin(), frames.end());
    std::printf("rounds_before %d count\narmies %d count\narmies_in_view %d count\n", played,
                story().tArmy.size(), inView);
    std::printf("command_to_end %.1f s\nframe_median %.1f ms\nframe_slowest %.1f ms\n", all,
                frames[frames.size() / 2], frames.back());
    files::remove(home);
    return findWindow<EndActionWin>() && inView >= wanted ? 0 : 1;
}
