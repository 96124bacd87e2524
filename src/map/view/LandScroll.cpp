#include "core/Constants.h"
#include "core/GlobalConstant.h"
#include "data/Lookup.h"
#include "data/StoryInfo.h"
#include "kit/Window.h"
#include "map/view/ArmyItem.h"
#include "map/view/CityItem.h"
#include "map/view/LandView.h"
#include "stage/Stage.h"
#include "stage/Widgets.h"
#include <SDL2/SDL_keycode.h>
#include <cmath>

using namespace stage;

/// The stage in units of the canvas.
static Point screenSize() {
    return {GlobalConstant::myStageWidth / GlobalConstant::myScale,
            GlobalConstant::myStageHeight / GlobalConstant::myScale};
}

Point LandView::center() const { return (screenSize() * 0.5 - Point{ground->x, ground->y}) * (1 / zoom()); }

Rect LandView::seen(double margin) const {
    Point screen = screenSize() * (1 / zoom()), middle = center();
    double width = screen.x * (1 + 2 * margin), height = screen.y * (1 + 2 * margin);
    return {middle.x - width / 2, middle.y - height / 2, width, height};
}

void LandView::moveView(Point offset) {
    Point screen = screenSize(), land = mapSize * zoom();
    auto held = [](double at, double room, double length) {
        return length <= room ? (room - length) / 2 : std::clamp(at, room - length, 0.0);
    };
    // On whole pixels of the screen, or the land shimmers while it moves.
    double pixel = GlobalConstant::myScale;
    ground->moveTo(std::round(held(offset.x, screen.x, land.x) * pixel) / pixel,
                   std::round(held(offset.y, screen.y, land.y) * pixel) / pixel);
    Point middle = center();
    ConfigRow& header = story().config();
    header.MapX = int(middle.x), header.MapY = int(middle.y);
    showItems();
    if (onView) onView();
}

void LandView::lookAt(Point point, bool smoothly) {
    ground->stopTweens();
    Point goal = screenSize() * 0.5 - point * zoom();
    if (!smoothly) return moveView(goal);
    ground->tween({.seconds = 0.35,
                   .goals = {{stage::Motion::X, goal.x}, {stage::Motion::Y, goal.y}},
                   .ease = Ease::CubicInOut,
                   .step = [this] {
                       moveView({ground->x, ground->y});
                   }});
}

void LandView::zoomTo(double scale) {
    if (!(scale > 0)) return;
    const Point middle = center();
    ground->stopTweens();
    ground->setScale(std::clamp(scale, FARTHEST, NEAREST));
    moveView(screenSize() * 0.5 - middle * zoom());
}

bool LandView::isTap() const {
    if (GlobalConstant::myArmyMoveStatus) return true; // a goal may be chosen calmly
    return !GlobalConstant::myActionStatus && Clock::main().now() - pressedTime <= CLICK_TIME;
}

void LandView::listen() {
    on(Event::Press, [this](EventInfo& event) {
        if (DisplayObject* flock = startled.get())
            flock->tween(
                {.seconds = 0.4, .goals = {{stage::Motion::Alpha, 0}}, .done = [flock] { flock->remove(); }});
        ground->stopTweens();
        pressed = true, dragging = false;
        pressedAt = event.stage, pressedView = {ground->x, ground->y};
        pressedTime = Clock::main().now();
    });
    on(Event::Move, [this](EventInfo& event) {
        if (!pressed) return;
        Point way = event.stage - pressedAt;
        const double still = CLICK_MOVE_POSITION * (GlobalConstant::myArmyMoveStatus ? 1 : 0.5);
        if (!dragging && std::max(std::abs(way.x), std::abs(way.y)) <= still) return;
        if (!std::exchange(dragging, true)) Stage::current()->cancelClick();
        moveView(pressedView + way * (1 / GlobalConstant::myScale));
    });
    on(Event::ReleaseAnywhere, [this](EventInfo&) { pressed = false; });
    on(Event::Click, [this](EventInfo& event) {
        if (landTapped && isTap()) landTapped(toMap(event.stage));
    });
    on(Event::Wheel, [this](EventInfo& event) {
        if (!GlobalConstant::myActionStatus) zoomTo(std::max(FARTHEST, zoom() + 0.1 * event.wheel));
        event.stop();
    });
}

void LandView::press(int key, bool down) {
    int across = key == SDLK_LEFT || key == SDLK_a ? 1 : key == SDLK_RIGHT || key == SDLK_d ? -1 : 0;
    int along = key == SDLK_UP || key == SDLK_w ? 1 : key == SDLK_DOWN || key == SDLK_s ? -1 : 0;
    if (across) keyX = down ? across : keyX == across ? 0 : keyX;
    if (along) keyY = down ? along : keyY == along ? 0 : keyY;
}

Point LandView::pushedBy(Point pointer) const {
    const Stage& stage = *Stage::current();
    const double width = stage.stageWidth(), height = stage.stageHeight();
    constexpr double band = 100, inBar = 40, edge = 2;
    auto isLand = [&](Point at) {
        const DisplayObject* there = stage.objectAt(at);
        return there && there->isInside(*this);
    };
    const double above = isLand({pointer.x, inBar}) ? band : edge,
                 below = isLand({pointer.x, height - inBar}) ? band : edge;
    Point way;
    if (isLand(pointer)) way.x = pointer.x < band ? 1 : pointer.x > width - band ? -1 : 0;
    way.y = pointer.y < above ? 1 : pointer.y >= height - below ? -1 : 0;
    return way;
}

/// So slowly that ten pictures a second are enough.
void LandView::wave() {
    if (isCovered()) return;
    for (auto& [id, item] : cityItems)
        if (item->visible) item->wave(Clock::main().now() / 1000);
}

/// The screen's edge moves the view on a full screen only: a window's edge is where the pointer leaves it.
void LandView::step() {
    Stage* stage = Stage::current();
    for (auto& [id, item] : armyItems)
        if (item->visible) item->takePlate();
    if (holdArmies && Clock::main().now() - namesPlaced > 120) placeNames();
    double x = keyX, y = keyY;
    bool free = GlobalConstant::winContainer->childCount() + GlobalConstant::infoContainer->childCount() == 0;
    // Where the pointer lay when the last window closed or the round ended, it only lies.
    const Point pointer = stage->pointer();
    if (!free || GlobalConstant::myActionStatus) leftAt = pointer;
    else if (leftAt && *leftAt != pointer) leftAt.reset();
    const Point push = free && !leftAt && stage->fullScreen() && !pressed ? pushedBy(pointer) : Point();
    const double now = Clock::main().now();
    if (push == Point()) edgeSince = now;
    else if (now - edgeSince > 1000) x += push.x, y += push.y;
    if (x == 0 && y == 0) return;
    ground->stopTweens();
    moveView(Point{ground->x, ground->y} + Point{x, y} * 26);
}
