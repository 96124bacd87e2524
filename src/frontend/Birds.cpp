#include "frontend/Birds.h"
#include "kit/Window.h"
#include "stage/Clock.h"
#include "stage/Shape.h"
#include "stage/Theme.h"
#include <cmath>

using namespace stage;

static constexpr int count = 9;
static constexpr double crossing = 46, rest = 6; // seconds

Birds::Birds() {
    byHand = true;
    enabled = false;
    for (int i = 0; i < count; ++i)
        add<Shape>().line({{-17, -7}, {-8, -5}, {0, 2}, {8, -5}, {17, -7}},
                          {.line = Theme::current().color("ink"), .lineWidth = 3.2, .lineAlpha = 0.8});
    onFrame([this] {
        if (!isCovered()) fly();
    });
    fly();
}

void Birds::fly() {
    moveTo(0, 0); // wherever the box around it has put it
    double time = Clock::main().now() / 1000, way = std::fmod(time, crossing + rest) / crossing;
    double size = 0.5 + 0.7 * way; // they come out of the mountains beside the title, and pass before the sun
    alpha = std::min(1.0, way * 6);
    for (int i = 0; i < count; ++i) {
        int row = (i + 1) / 2, side = i % 2 ? 1 : -1;
        DisplayObject& bird = *children()[std::size_t(i)];
        bird.moveTo(1020 + way * 1350 - row * 46 * size,
                    430 - way * 330 + row * side * 21 * size + 6 * std::sin(time * 0.8 + i));
        bird.scaleX = size;
        bird.scaleY = size * (0.3 + 0.9 * std::sin(time * 4.5 + i * 0.7)); // a stroke of the wings
    }
}
