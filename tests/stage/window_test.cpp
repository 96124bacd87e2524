#include "stage/Shape.h"
#include "stage/Stage.h"
#include "stage/Text.h"
#include <SDL2/SDL.h>
#include <gtest/gtest.h>

using namespace stage;

/// What the system sends arrives on the stage. SDL's driver without a display stands in for one.
TEST(Window, handsOnWhatTheSystemSends) {
    SDL_SetHint(SDL_HINT_VIDEODRIVER, "offscreen");
    Stage stage(Stage::Output::Window, 640, 480, "test");
    Shape& button = stage.add<Shape>().rect({100, 100, 50, 50}, {.fill = 0xffffff});
    auto& field = stage.add<TextField>("", TextFormat{.size = 30}, 200);
    field.editable = true, field.boxHeight = 40;
    std::string log;
    button.onClick([&] { log += "click "; });
    button.on(Event::Wheel, [&](EventInfo& info) { log += "wheel" + std::to_string(info.wheel) + " "; });
    stage.on(Event::KeyDown, [&](EventInfo& info) { log += "key" + std::to_string(info.key) + " "; });
    stage.on(Event::Back, [&](EventInfo&) { log += "back "; });
    stage.on(Event::Resize, [&](EventInfo&) { log += "size" + std::to_string(stage.stageWidth()) + " "; });
    auto send = [&](SDL_EventType type, auto fill) {
        SDL_Event event{};
        event.type = type;
        fill(event);
        SDL_PushEvent(&event);
    };
    auto tap = [&](int x, int y, Uint8 which) {
        for (auto type : {SDL_MOUSEBUTTONDOWN, SDL_MOUSEBUTTONUP})
            send(type, [&](SDL_Event& e) { e.button.button = which, e.button.x = x, e.button.y = y; });
    };
    tap(120, 120, SDL_BUTTON_LEFT);
    tap(120, 120, SDL_BUTTON_RIGHT);
    for (float part : {0.5f, 0.5f, 2.f})
        send(SDL_MOUSEWHEEL,
             [&](SDL_Event& e) { e.wheel.preciseY = part, e.wheel.mouseX = e.wheel.mouseY = 120; });
    send(SDL_KEYDOWN, [](SDL_Event& e) { e.key.keysym.sym = SDLK_F1; });
    tap(10, 10, SDL_BUTTON_LEFT);
    send(SDL_TEXTINPUT, [](SDL_Event& e) { SDL_strlcpy(e.text.text, "许昌", sizeof e.text.text); });
    stage.after(50, [&] { stage.quit(); });
    stage.run();
    EXPECT_EQ(log, "click back wheel1 wheel2 key" + std::to_string(SDLK_F1) + " ");
    EXPECT_EQ(field.text(), "许昌");
    log = "";
    stage.resize(800, 600);
    stage.tick(1);
    EXPECT_EQ(log, "size800 ");
    EXPECT_EQ(stage.capture()->pixel(120, 120), 0xffffffff);
}

/// A quiet window costs a laptop nothing.
TEST(Window, isDrawnWhenSomethingHasChanged) {
    SDL_SetHint(SDL_HINT_VIDEODRIVER, "offscreen");
    Stage stage(Stage::Output::Window, 640, 480, "test");
    Shape& ship = stage.add<Shape>().rect({0, 0, 50, 50}, {.fill = 0xffffff});
    auto& harbour = stage.add<TextField>("广陵", TextFormat{.size = 30}, 200);
    harbour.rotation = 10, harbour.clip = Rect{0, 0, 40, 40}; // takes layers of its own
    auto isDrawnOnce = [&] { return stage.draw() && !stage.draw(); };
    stage.draw(); // letters are made
    EXPECT_FALSE(stage.draw());
    ship.x = 5;
    EXPECT_TRUE(isDrawnOnce());
    harbour.setText("江都");
    stage.draw();
    stage.capture();
    EXPECT_FALSE(stage.draw());
    stage.resize(800, 600);
    EXPECT_TRUE(isDrawnOnce());
}
