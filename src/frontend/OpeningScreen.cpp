#include "frontend/OpeningScreen.h"
#include "stage/Picture.h"
#include "stage/Stage.h"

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
           .goals = {{Motion::Alpha, in ? 1.0 : 0.0}},
           .ease = Ease::CircIn,
           .done = std::move(then)});
}
