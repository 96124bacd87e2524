// ms a frame while the first story's map scrolls at 1920 x 1080, drawn off screen; the median of many. The
// same for the map of powers, and how long it takes to open.
#include "core/GlobalConstant.h"
#include "core/Screen.h"
#include "core/WindowTable.h"
#include "data/Lookup.h"
#include "data/StoryInfo.h"
#include "kit/RealmMap.h"
#include "kit/Window.h"
#include "map/view/MainGame.h"
#include "map/view/LandView.h"
#include "model/world/Game.h"
#include "stage/Files.h"
#include "stage/Stage.h"
#include <algorithm>
#include <chrono>
#include <cstdio>

using Time = std::chrono::steady_clock;
static double since(Time::time_point start) {
    return std::chrono::duration<double, std::milli>(Time::now() - start).count();
}
/// 400 of them, the fastest first.
static std::vector<double> framesOf(stage::Stage& stage, const std::function<void(int)>& move) {
    std::vector<double> frames;
    for (int i = 0; i < 400; ++i) {
        const auto start = Time::now();
        move(i);
        stage.tick(1000.0 / 60);
        stage.draw();
        frames.push_back(since(start));
    }
    std::sort(frames.begin(), frames.end());
    return frames;
}

int main() {
    stage::Stage stage(stage::Stage::Output::Offscreen, 1920, 1080);
    openScreen(stage);
    std::string error;
    if (!openGame(stage::files::programFolder() + "data/sqlite/new/E00008.sqlite", error)) {
        std::fprintf(stderr, "%s\n", error.c_str());
        return 1;
    }
    auto* game = dynamic_cast<MainGame*>(windows::open("MainGame"));
    for (int i = 0; i < 60; ++i) stage.tick(1000.0 / 60);
    stage.waitsForPictures = false; // as in a window: tiles come when they have been read
    const stage::Point from = game->land().center();
    const auto land = framesOf(stage, [&](int i) {
        game->land().lookAt(from + stage::Point{-9.0 * i, 4.0 * i});
    });
    std::printf("scroll %.1f ms\nscroll_slowest_of_20 %.1f ms\n", land[200], land[380]);

    const auto opened = Time::now();
    auto* window = dynamic_cast<Window*>(windows::open("InfluenceMapWin"));
    auto* map = window->find<RealmMap>("mMap");
    while (!map->isLoaded()) stage.tick(1000.0 / 60);
    stage.draw();
    std::printf("powers_open %.0f ms\n", since(opened));
    const stage::Point middle = map->pictureSize() * 0.5;
    const auto powers = framesOf(stage, [&](int i) {
        map->show(RealmMap::View::Covering, 1.5, middle + stage::Point{i - 200.0, i / 2.0 - 100});
    });
    std::printf("powers_frame %.1f ms\n", powers[200]);
}
