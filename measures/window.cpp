// What it costs to open a window of 300 parts, and to arrange it again when a text has changed.
#include "stage/Layout.h"
#include "stage/Stage.h"
#include <chrono>
#include <cstdio>

using namespace stage;

// The text is parsed once, outside the clock; building and arranging are then timed apart, fifty
// times each.
int main() {
    Stage stage(Stage::Output::None, 2048, 1152);
    std::string text = "panel title=户部 close=yes\n  row gap=20\n";
    // Five columns of 19 rows with three parts each make 285; with the columns, the outer row and
    // the panel there are 292.
    for (int column = 0; column < 5; ++column) {
        text += "    column grow=1 gap=4\n";
        for (int row = 0; row < 19; ++row)
            text += "      row gap=10\n        text text=第" + std::to_string(row) +
                    "县\n"
                    "        value caption=人口 text=126.4万 change=+0.8万 grow=1\n";
    }
    Node layout = parseLayout(text, "window");
    using Time = std::chrono::steady_clock;
    auto since = [](Time::time_point from) {
        return std::chrono::duration<double, std::milli>(Time::now() - from).count();
    };
    // The least of all runs is kept, as other work on the machine can only lengthen a run.
    double open = 1e9, arrange = 1e9;
    for (int i = 0; i < 50; ++i) {
        auto start = Time::now();
        auto& window = dynamic_cast<Box&>(buildLayout(stage, layout, "window"));
        open = std::min(open, since(start));
        start = Time::now();
        window.arrange();
        arrange = std::min(arrange, since(start));
        window.remove();
        // The stage moves on after the window is removed, outside both timings.
        stage.tick(16);
    }
    std::printf("window_open %.2f ms\nwindow_arrange %.2f ms\n", open, arrange);
}
