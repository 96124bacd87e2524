/*
 * Scrolls a box that is larger than the area showing it, by finger, bar, wheel or call, and builds
 * long lists on top of that. Input only picks a motion and its starting values; step() then
 * carries it on with the clock's ticks, and shift() is where the place changes, the box moves and
 * Event::Change goes out. ListView computes the full height from its row count but keeps row
 * objects only for what is in view, making and dropping them in moved().
 */
#include "stage/Skin.h"
#include "stage/Stage.h"
#include "stage/Theme.h"
#include "stage/Widgets.h"
#include <cmath>

namespace stage {

namespace {
constexpr double tapWay = 20, tapTime = 400; // what goes farther or lasts longer is no tap
// The strip that takes presses, barRoom, is wider than the bar drawn in it, so the bar is easier
// to hit.
constexpr double notch = 120, barWidth = 10, barRoom = 30, shortestBar = 80;
constexpr int manyRows = 8; // as high as a list wants to be, if nobody says otherwise
} // namespace

ScrollArea::ScrollArea() : inner(&add<Box>()) {
    inner->flow = Flow::Column;
    grow = 1;
    on(Event::Press, [this](EventInfo& info) {
        if (furthest() <= 0) return;
        pressedAt = last = along(info.local), pressedPlace = place, lastTime = Clock::main().now();
        pressedTime = lastTime, speed = 0;
        double side = horizontal ? mySize.y - info.local.y : mySize.x - info.local.x;
        if (side <= barRoom) {
            stage()->cancelClick();
            Rect bar = barAt();
            double from = horizontal ? bar.x : bar.y, size = horizontal ? bar.width : bar.height;
            // A press on the bar keeps its distance from the bar's start; a press beside it grips
            // the middle, so the bar jumps there.
            grip = pressedAt >= from && pressedAt < from + size ? pressedAt - from : size / 2;
            follow(Motion::Bar);
            dragBar(pressedAt);
        } else {
            follow(Motion::Waiting);
        }
    });
    on(Event::Move, [this](EventInfo& info) {
        double now = along(info.local);
        if (motion == Motion::Waiting && std::abs(now - pressedAt) > tapWay) {
            stage()->cancelClick();
            motion = Motion::Dragging;
            pressedAt = now; // without a jump
        }
        if (motion == Motion::Dragging) {
            double wanted = pressedPlace + pressedAt - now, end = furthest(), most = canvasHeight() / 6;
            // Past either end the content follows at half the way, up to a sixth of the canvas
            // height: with 600, a wanted -80 becomes -40 and -300 stops at -100.
            if (wanted < 0) wanted = std::max(wanted / 2, -most);
            if (wanted > end) wanted = std::min(end + (wanted - end) / 2, end + most);
            shift(wanted);
        }
        if (motion == Motion::Bar) dragBar(now);
    });
    on(Event::ReleaseAnywhere, [this](EventInfo&) {
        if (motion == Motion::Waiting || motion == Motion::Dragging || motion == Motion::Bar) {
            // Held too long without moving, the press is no click any more.
            if (motion == Motion::Waiting && Clock::main().now() - pressedTime > tapTime)
                stage()->cancelClick();
            follow(motion == Motion::Dragging ? Motion::Gliding : Motion::None);
        }
    });
    on(Event::Wheel, [this](EventInfo& info) {
        if (furthest() <= 0) return;
        info.stop();
        // While sliding, a notch adds to the goal and not to the place, so quick turns add up: two
        // notches down from 0 aim at 240, however far the first one has come.
        goal = std::clamp((motion == Motion::Sliding ? goal : place) - info.wheel * notch, 0.0, furthest());
        follow(Motion::Sliding);
    });
}

double ScrollArea::furthest() const { return std::max(0.0, std::ceil(length - room())); }

/// Goes on with every tick until the motion is over.
void ScrollArea::follow(Motion way) {
    // One tick callback serves all motions: `following` is its id, or 0 when there is none, so a
    // change of motion never starts a second.
    motion = way;
    lastTime = Clock::main().now(), last = place;
    if (way == Motion::None) {
        Clock::main().cancel(following);
        following = 0;
    } else if (!following) {
        following = Clock::main().everyTick([self = Ref<ScrollArea>(this)] {
            if (self) self->step();
        });
    }
}

void ScrollArea::onRemoved() { follow(Motion::None); }

void ScrollArea::step() {
    double now = Clock::main().now(), passed = now - lastTime, end = furthest();
    // Speed is divided by this time, so it must not be 0.
    if (passed <= 0) return;
    if (motion == Motion::Dragging) { // a finger that rests before it lifts throws nothing
        double share = std::min(1.0, passed / 50);
        // Speed is in units per millisecond and smoothed over about 50 of them: a 16 ms tick takes
        // 0.32 of the new value, and a resting finger lets it fade.
        speed += ((place - last) / passed - speed) * share;
    } else if (motion == Motion::Gliding) {
        bool outside = place < 0 || place > end;
        double slower = std::exp(-passed / (outside ? 40 : 325));
        // The exact way under this slowing, so the length of the ticks hardly matters: a speed of
        // 2 inside the ends would carry 650 in all. Outside, 40 in place of 325 brakes much
        // harder.
        double next = place + speed * (1 - slower) * (outside ? 40 : 325);
        speed *= slower;
        shift(next);
        if (std::abs(speed) < 0.02 || place < -canvasHeight() / 6 || place > end + canvasHeight() / 6) {
            goal = std::clamp(place, 0.0, end);
            // Set directly, as the tick is already running. The slide brings an overshot place
            // back to the nearer end.
            motion = Motion::Sliding;
        }
    } else if (motion == Motion::Sliding) {
        double next = place + (goal - place) * (1 - std::exp(-passed / 45));
        bool there = std::abs(goal - next) < 0.7;
        shift(there ? goal : next);
        // Without this snap the slide would only creep ever closer to its goal and the tick would
        // go on.
        if (there) return follow(Motion::None);
    }
    last = place, lastTime = now;
}

void ScrollArea::shift(double position) {
    if (position == place) return;
    // The place stays exact, only the box is set to quarter units: 10.3 puts it at -10.25.
    place = position;
    (horizontal ? inner->x : inner->y) = -std::round(place * 4) / 4;
    moved();
    EventInfo info{Event::Change, this};
    emit(info);
}

void ScrollArea::scrollTo(double position, bool smoothly) {
    goal = std::clamp(position, 0.0, furthest());
    if (smoothly && stage()) return follow(Motion::Sliding);
    // The running motion ends first, or its next step would move the place away again.
    follow(Motion::None);
    shift(goal);
}

Rect ScrollArea::barAt() const {
    // The bar is to its track as the room is to the content, but not below shortestBar. With room
    // 600 and length 1200 the track is 592 and the bar 296; at place 300 it begins at 152.
    double way = room() - 8, size = std::max(shortestBar, way * room() / std::max(1.0, length));
    double at = 4 + (way - size) * std::clamp(place / std::max(1.0, furthest()), 0.0, 1.0);
    double side = (horizontal ? mySize.y : mySize.x) - barWidth - 4;
    return horizontal ? Rect{at, side, size, barWidth} : Rect{side, at, barWidth, size};
}

void ScrollArea::dragBar(double at) {
    Rect bar = barAt();
    double way = room() - 8 - (horizontal ? bar.width : bar.height);
    // The reverse of barAt(): there, a grip of 10 held at 162 gives (162 - 10 - 4) / 296 = 0.5 and
    // so place 300.
    if (way > 0) shift(std::clamp((at - grip - 4) / way, 0.0, 1.0) * furthest());
}

Point ScrollArea::naturalSize(double availableWidth) const {
    Point size = measure(*inner, horizontal ? 1e6 : availableWidth - barRoom);
    if (horizontal) return {std::min(size.x, availableWidth), size.y + barRoom};
    return {size.x + barRoom, std::min(size.y, manyRows * Theme::current().size("row"))};
}

void ScrollArea::setSize(Point size) {
    mySize = size;
    clip = Rect{0, 0, size.x, size.y};
    // The bar takes room only where there is one.
    Point wanted = measure(*inner, horizontal ? 1e6 : size.x);
    bool longer = (horizontal ? wanted.x : wanted.y) > room();
    if (horizontal) {
        length = contentHeight > 0 ? contentHeight : wanted.x;
        inner->setSize({std::max(length, size.x), size.y - (longer ? barRoom : 0)});
    } else {
        double width = size.x - (longer || contentHeight > size.y ? barRoom : 0);
        // The narrower width can break lines anew and make the content taller, so it is measured
        // again. A contentHeight above 0 replaces measuring.
        length = contentHeight > 0 ? contentHeight : longer ? measure(*inner, width).y : wanted.y;
        inner->setSize({width, std::max(length, size.y)});
    }
    if (motion == Motion::None) shift(std::clamp(place, 0.0, furthest()));
}

void ScrollArea::draw(Painter& painter) const {
    Box::draw(painter);
    if (furthest() > 0)
        Skin::named(motion == Motion::Bar ? "scroll.pressed" : "scroll").draw(painter, barAt());
}

ListView::ListView() {
    rowHeight = Theme::current().size("row");
    content().independent = true;
    content().flow = Flow::Stack;
}

Point ListView::naturalSize(double availableWidth) const {
    // An empty list still asks for one row, a list of 20 for eight.
    return {std::min(availableWidth, 600.0), std::clamp(rowCount, 1, manyRows) * rowHeight};
}

void ListView::setSize(Point size) {
    double before = content().size().x;
    // Must be set before ScrollArea::setSize(), which would otherwise measure a box holding only
    // the rows in view. It stays above 0 because 0 means to measure.
    contentHeight = std::max(1.0, rowCount * rowHeight);
    ScrollArea::setSize(size);
    // Rows have a fixed width, so a new one means building them again.
    if (content().size().x != before) refresh();
    else moved();
}

void ListView::setCount(int count) {
    rowCount = std::max(0, count);
    if (chosenRow >= rowCount) chosenRow = -1;
    dropRows();
    setSize(size());
}

void ListView::dropRows() {
    for (auto& [index, row] : rows) row->remove();
    rows.clear();
}

void ListView::refresh() {
    dropRows();
    moved();
}

void ListView::moved() {
    double top = std::max(0.0, position());
    // With rows of 60, position 130 and height 300 this gives 2 and 8: rows 2 to 7, including
    // those partly seen.
    int from = int(top / rowHeight), to = std::min(rowCount, int(std::ceil((top + size().y) / rowHeight)));
    for (auto it = rows.begin(); it != rows.end();)
        if (it->first < from || it->first >= to) {
            it->second->remove();
            it = rows.erase(it);
        } else {
            ++it;
        }
    if (size().x <= 0) return;
    for (int index = from; index < to; ++index) {
        if (rows.contains(index)) continue;
        Box& row = content().add<Box>();
        // Entered before makeRow runs, so row(index) already finds it there.
        rows[index] = &row;
        row.independent = row.byHand = true;
        row.padLeft = row.padRight = Theme::current().size("rowPad");
        row.moveTo(0, index * rowHeight);
        row.fixedWidth = content().size().x, row.fixedHeight = rowHeight;
        row.setSize({row.fixedWidth, rowHeight});
        dress(row, index);
        row.on(Event::Click, [this, index](EventInfo& click) {
            if (!rowClicked || click.again) return; // a double click doesn't take back what the first chose
            if (Button::clickSound) Button::clickSound();
            rowClicked(index);
        });
        if (makeRow) makeRow(row, index);
        // makeRow may have dropped this row, for example through refresh(). Otherwise it is laid
        // out again with what was put into it.
        if (!row.removed()) row.setSize(row.size());
    }
}

void ListView::dress(Box& row, int index) {
    row.setSkin(index == chosenRow ? "row.chosen" : index % 2 ? "row.deep" : "row");
    row.buttonMode = bool(rowClicked);
}

void ListView::setChosen(int index) {
    int before = std::exchange(chosenRow, index);
    // Rows out of view aren't found and need nothing: they get their skin when moved() builds
    // them. The same goes for -1, no choice.
    for (int changed : {before, index})
        if (Box* shown = row(changed)) dress(*shown, changed);
}

void ListView::showRow(int index) {
    double top = index * rowHeight;
    if (top < position()) scrollTo(top);
    else if (top + rowHeight > position() + size().y) scrollTo(top + rowHeight - size().y);
}

Box* ListView::row(int index) const {
    auto found = rows.find(index);
    return found == rows.end() ? nullptr : found->second;
}

} // namespace stage
