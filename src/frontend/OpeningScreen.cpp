#include "frontend/OpeningScreen.h"
#include "stage/Picture.h"
#include "stage/Stage.h"
#include <SDL2/SDL_keycode.h>

using namespace stage;

OpeningScreen::OpeningScreen(const std::string& layout) : Window(layout) {
    setSkin("");
    alpha = 0;
}

void OpeningScreen::setSize(Point size) {
    mySize = size;
    if (Stage* stage = Stage::current()) setScale(stage->stageWidth() / canvasWidth);
    panel().setSize(size);
    auto* cover = find<Picture>("mCover");
    if (!cover || !cover->shown()) return;
    Point own(cover->shown()->width(), cover->shown()->height());
    cover->size = own * std::max(size.x / own.x, size.y / own.y);
    Point excess = cover->size - size;
    cover->moveTo(-excess.x * 0.2, -excess.y * 0.5); // what is written on it stands on the left
}

void OpeningScreen::fade(bool in, double seconds, std::function<void()> then) {
    tween({.seconds = seconds,
           .goals = {{Property::Alpha, in ? 1.0 : 0.0}},
           .ease = Ease::CircIn,
           .done = std::move(then)});
}

void OpeningScreen::onTouch(std::function<void()> action) {
    onClick("mPanel", action);
    key = Stage::current()->on(Event::KeyDown, [this, action](EventInfo& event) {
        if (event.key != SDLK_ESCAPE && !event.stopped && GlobalConstant::infoContainer->childCount() == 0) action();
    });
}

void OpeningScreen::onRemoved() {
    if (key && Stage::current()) Stage::current()->off(key);
    Window::onRemoved();
}
