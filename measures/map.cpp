// ms a frame while the first story's map scrolls at 1920 x 1080, drawn off screen; the median of many.
#include "core/GlobalConstant.h"
#include "core/Screen.h"
#include "core/WindowTable.h"
#include "data/Lookup.h"
#include "data/StoryInfo.h"
#include "map/view/MainGame.h"
#include "map/view/LandView.h"
#include "model/world/Game.h"
#include "stage/Files.h"
#include "stage/Stage.h"
#include <algorithm>
#include <chrono>
#include <cstdio>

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
    using Time = std::chrono::steady_clock;
    std::vector<double> frames;
    const stage::Point from = game->land().center();
    for (int i = 0; i < 400; ++i) {
        auto start = Time::now();
        game->land().lookAt(from + stage::Point{-9.0 * i, 4.0 * i});
        stage.tick(1000.0 / 60);
        stage.draw();
        frames.push_back(std::chrono::duration<double, std::milli>(Time::now() - start).count());
    }
    std::sort(frames.begin(), frames.end());
    std::printf("scroll %.1f ms\nscroll_slowest_of_20 %.1f ms\n", frames[200], frames[380]);
}
