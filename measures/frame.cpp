#include "stage/Picture.h"
#include "stage/Stage.h"
#include "stage/Text.h"
#include <SDL2/SDL_hints.h>
#include <chrono>
#include <cstdio>
#include <random>

using namespace stage;

/// One frame in milliseconds, the median of many: things move, time passes, and a picture is drawn.
static double frame(Stage& stage, const std::function<void(int)>& move) {
    std::vector<double> times;
    for (int i = 0; i < 120; ++i) {
        auto start = std::chrono::steady_clock::now();
        move(i);
        stage.tick(1000.0 / 60); // draws into a window
        if (stage.waitsForPictures) stage.draw();
        times.push_back(
            std::chrono::duration<double, std::milli>(std::chrono::steady_clock::now() - start).count());
    }
    std::nth_element(times.begin(), times.begin() + 60, times.end());
    return times[60];
}

/// Twenty icons of the size that most signs on a map have, with soft edges; 2,000 cover the screen one and a
/// half times.
static std::vector<ImagePtr> icons() {
    std::vector<ImagePtr> all;
    for (int k = 0; k < 20; ++k) {
        auto icon = std::make_shared<Image>(40, 40);
        for (int y = 0; y < 40; ++y)
            for (int x = 0; x < 40; ++x) {
                int far = (x - 20) * (x - 20) + (y - 20) * (y - 20);
                int opacity = std::clamp(400 - far, 0, 200);
                icon->setPixel(x, y, std::uint32_t(opacity) << 24 | std::uint32_t(0x203040 + k * 0x0a0806));
            }
        all.push_back(icon);
    }
    return all;
}

int main() {
    std::mt19937 chance(1);
    auto upTo = [&](double most) { return std::uniform_real_distribution<>(0, most)(chance); };
    auto pictures = icons();
    SDL_SetHint(SDL_HINT_VIDEODRIVER, "offscreen"); // stands in for a window's screen
    for (auto output : {Stage::Output::Offscreen, Stage::Output::Window}) {
        Stage stage(output, 1920, 1080);
        Container& map = stage.add<Container>();
        for (int i = 0; i < 2000; ++i) {
            Picture& picture = map.add<Picture>(pictures[i % pictures.size()]);
            picture.moveTo(upTo(1880), upTo(1040));
            if (i % 3 == 0) picture.color = ColorTransform::solid(0xa8322a);
            if (i % 10 == 0)
                map.add<TextField>("长安 " + std::to_string(i), TextFormat{.size = 26})
                    .moveTo(upTo(1800), upTo(1040));
        }
        if (output == Stage::Output::Window) std::printf("frame_still %.1f ms\n", frame(stage, [](int) {}));
        else std::printf("frame_2000 %.1f ms\n", frame(stage, [&](int i) { map.x = i % 10; }));
    }
    {
        Stage stage(Stage::Output::Offscreen, 1920, 1080);
        Container& map = stage.add<Container>();
        for (int i = 0; i < 20000; ++i) // ten screens side by side
            map.add<Picture>(pictures[i % pictures.size()]).moveTo(upTo(19200), upTo(1040));
        std::printf("frame_20000 %.1f ms\n", frame(stage, [&](int i) { map.x = -8000 - 10 * i; }));
    }
}
