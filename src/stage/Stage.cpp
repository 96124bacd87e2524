#include "stage/Stage.h"
#include "stage/Painter.h"
#include "stage/Text.h"
#include "stage/SystemWindow.h"
#include <SDL2/SDL.h>
#include <cmath>

namespace stage {

using Chain = std::vector<Ref<DisplayObject>>; // an object and all above it, the deepest first

static Stage* theStage = nullptr;

struct Stage::State {
    Output output;
    int width, height;
    std::unique_ptr<SystemWindow> window; // of Output::Window
    bool running = false;
    bool moves = true; // the last picture was a new one
    TimerId frames = 0;
    std::vector<Ref<DisplayObject>> frameWatchers;

    Point pointer{-1, -1};
    bool down = false, dragged = false;
    Chain pressed, under; // what was pressed; what lies under the pointer
    struct Heard {
        Ref<DisplayObject> by; // the window
        double at = -1e9;
        bool isRecent() const { return Clock::main().now() - at < 400; }
    } press, enter;
    Point pressedWhere;
    bool again = false; // it was the second of a double click
    Ref<DisplayObject> focus;
};

Stage::Stage(Output output, int width, int height, const std::string& title)
    : waitsForPictures(output != Output::Window), state(std::make_unique<State>()) {
    theStage = this;
    isOnStage = true;
    state->output = output;
    state->width = width, state->height = height;
    if (output == Output::Window) state->window = std::make_unique<SystemWindow>(width, height, title);
    tick(0);
}

Stage::~Stage() {
    clear();
    Clock::main().cancel(state->frames);
    Clock::main().endTick();
    if (theStage == this) theStage = nullptr;
}

Stage* Stage::current() { return theStage; }
int Stage::stageWidth() const { return state->width; }
int Stage::stageHeight() const { return state->height; }
Rect Stage::bounds() const { return {0, 0, double(state->width), double(state->height)}; }

static void collect(Container& from, Event event, Chain& into) {
    for (auto& child : from.children()) {
        if (child->listensTo(event)) into.emplace_back(*child);
        if (auto* container = dynamic_cast<Container*>(child.get())) collect(*container, event, into);
    }
}

void Stage::resize(int width, int height) {
    if (state->window) state->window->setSize(width, height);
    if (width == state->width && height == state->height) return;
    state->width = width, state->height = height;
    Chain listeners{Ref<DisplayObject>(*this)};
    collect(*this, Event::Resize, listeners);
    for (auto& object : listeners)
        if (object) {
            EventInfo info{Event::Resize, object.get()};
            object->emit(info);
        }
}

void Stage::setFullScreen(bool on) {
    if (!state->window || on == fullScreen()) return;
    state->window->setFullScreen(on);
    Point size = state->window->size();
    resize(int(size.x), int(size.y));
}

bool Stage::fullScreen() const { return state->window && state->window->fullScreen(); }

// Time

void Stage::watchFrames(DisplayObject& object) {
    for (auto& watcher : state->frameWatchers)
        if (watcher.get() == &object) return;
    state->frameWatchers.emplace_back(object);
}

void Stage::startFrame() {
    state->frames = Clock::main().after(1000 / std::clamp(frameRate, 1.0, 1000.0), [this] {
        startFrame(); // before the handlers, which may set another rate or end everything
        tweens::update();
        auto& watchers = state->frameWatchers;
        std::erase_if(watchers, [](auto& o) { return !o || !o->stage() || !o->listensTo(Event::Frame); });
        for (auto& object : Chain(watchers))
            if (object) {
                EventInfo info{Event::Frame, object.get()};
                object->emit(info);
            }
    });
}

void Stage::tick(double ms) {
    if (!Clock::main().running(state->frames)) startFrame();
    if (waitsForPictures) Image::finishLoading();
    Clock::main().advance(ms);
    if (!state->window) return;
    state->moves = draw();
    // Not when the focus changes: a field may get it before it stands on the stage, and leave with it.
    auto* field = dynamic_cast<TextField*>(focus());
    state->window->showKeyboard(field && field->editable ? field : nullptr);
}

void Stage::run() {
    state->running = true;
    double last = SDL_GetTicks64();
    while (state->running) {
        if (state->window) state->window->pump(*this);
        double now = SDL_GetTicks64();
        tick(std::min(now - last, 250.0)); // after a long sleep the game goes on where it was
        last = now;
        // Where no display sets the pace, nothing moves or nobody looks, the machine shall rest.
        double least = state->window && !state->window->shown() ? 50
                       : state->moves                           ? 8
                                                                : 16,
               spent = SDL_GetTicks64() - now;
        if (spent < least) SDL_Delay(Uint32(least - spent));
    }
}

void Stage::quit() { state->running = false; }

void Stage::closeWindow() {
    EventInfo info{Event::Quit, this};
    emit(info);
    if (!info.stopped) quit();
}

// Drawing

bool Stage::draw() {
    if (state->output == Output::None) return false;
    if (state->window) state->window->begin(*this);
    Painter painter(state->width, state->height, state->window.get());
    painter.clear(background);
    Container::draw(painter);
    const bool isNew = painter.finish();
    if (state->window && isNew) state->window->show();
    return isNew;
}

/// Drawing may ask for pictures that come into view; a single picture waits for them.
static ImagePtr drawStill(bool complete, int width, int height, const std::function<void(Painter&)>& draw) {
    while (true) {
        if (complete) Image::finishLoading();
        Painter painter(width, height);
        painter.still = true;
        draw(painter);
        ImagePtr picture = painter.picture();
        if (!complete || !Image::finishLoading()) return picture;
    }
}

ImagePtr Stage::capture() {
    return drawStill(waitsForPictures, state->width, state->height, [this](Painter& painter) {
        painter.clear(background);
        Container::draw(painter);
    });
}

ImagePtr Stage::capture(DisplayObject& object, int width, int height, const Matrix& place) {
    return drawStill(waitsForPictures, width, height, [&](Painter& painter) {
        painter.place(place);
        object.draw(painter);
    });
}

// Pointer

static Chain chainOf(DisplayObject* object, Stage& stage) {
    Chain chain;
    for (; object && object != &stage; object = object->parent()) chain.emplace_back(*object);
    chain.emplace_back(static_cast<DisplayObject&>(stage));
    return chain;
}

static bool hears(const DisplayObject* object) {
    for (; object; object = object->parent())
        if (!object->enabled) return false;
    return true;
}

/// Goes up the chain until somebody stops it; answers whether anybody listened.
static bool send(const Chain& chain, EventInfo& info) {
    bool heard = false;
    info.target = nullptr;
    for (auto& object : chain) {
        if (!object) continue;
        if (!info.target) info.target = object.get();
        // What ends a press or a visit is heard even by an object that was switched off in between.
        bool ends = info.type == Event::ReleaseAnywhere || info.type == Event::RollOut;
        if (!object->listensTo(info.type) || (!ends && !hears(object.get()))) continue;
        heard = true;
        info.local = object->fromStage(info.stage);
        object->emit(info);
        if (info.stopped) break;
    }
    return heard;
}
static bool send(const Chain& chain, EventInfo&& info) { return send(chain, info); }

DisplayObject* Stage::objectAt(Point p) const {
    auto pick = [](auto& self, DisplayObject& object, Point inParent) -> DisplayObject* {
        if (!object.visible || !object.enabled || object.isMask) return nullptr;
        Point local = object.matrix().inverse().apply(inParent);
        if (object.clip && !object.clip->contains(local)) return nullptr;
        if (auto* mask = object.mask(); mask && !mask->hitsShape(mask->fromStage(object.toStage(local))))
            return nullptr;
        if (object.isContainer) {
            auto& container = static_cast<Container&>(object);
            auto& children = container.children();
            for (auto child = children.rbegin(); child != children.rend(); ++child)
                if (auto* found = self(self, **child, local))
                    return container.childrenEnabled ? found : &object;
        }
        return !object.transparentToPointer && object.takesPointer(local) ? &object : nullptr;
    };
    for (auto child = children().rbegin(); child != children().rend(); ++child)
        if (auto* found = pick(pick, **child, p)) return found;
    return nullptr;
}

static bool contains(const Chain& chain, const DisplayObject* object) {
    return std::any_of(chain.begin(), chain.end(), [object](auto& o) { return o.get() == object; });
}

/// Who lies under the pointer now; without an event, since things also come and go under a pointer that
/// rests.
void Stage::pointAt(Point p) {
    state->pointer = p;
    Chain now = chainOf(objectAt(p), *this), before = std::exchange(state->under, now);
    auto tell = [&](const Chain& chain, const Chain& other, Event event) {
        for (auto& object : chain)
            if (object && !contains(other, object.get())) send({object}, {event, nullptr, {}, p});
    };
    tell(before, now, Event::RollOut);
    tell(now, before, Event::RollOver);
    bool hand =
        std::any_of(now.begin(), now.end(), [](auto& object) { return object && object->buttonMode; });
    if (state->window) state->window->showHand(hand);
}

void Stage::pointerMove(Point p) {
    Clock::UnderWay guard;
    pointAt(p);
    if (auto* field = dynamic_cast<TextField*>(focus());
        field && state->down && contains(state->pressed, field))
        field->pressAt(field->fromStage(p), true);
    send(state->down ? state->pressed : state->under, {Event::Move, nullptr, {}, p});
}

bool Stage::isSecondPress(Point p) const {
    const Point way = p - state->pressedWhere;
    const double spot = std::max(12.0, state->width / 100.0); // fingers cover more of a fine screen
    return state->press.isRecent() && std::hypot(way.x, way.y) < spot;
}

void Stage::pointerDown(Point p) {
    Clock::UnderWay guard;
    pointAt(p);
    DisplayObject *target = objectAt(p), *window = target;
    while (window && !window->isWindow) window = window->parent();
    if (!window) window = this; // what lies in none
    state->again = isSecondPress(p);
    state->down = !state->again || state->press.by.get() == window;
    if (!state->down) return;
    state->press = {window, Clock::main().now()}, state->pressedWhere = p;
    state->dragged = false;
    state->pressed = chainOf(target, *this);
    auto* field = dynamic_cast<TextField*>(target);
    if (field && field->editable) {
        setFocus(field);
        field->pressAt(field->fromStage(p), false);
    } else if (focus() && !contains(state->pressed, focus())) {
        setFocus(nullptr);
    }
    send(state->pressed, {Event::Press, nullptr, {}, p});
}

void Stage::cancelClick() { state->dragged = true; }

void Stage::pointerUp(Point p) {
    Clock::UnderWay guard;
    if (p != state->pointer) pointerMove(p);
    if (!state->down) return;
    state->down = false;
    DisplayObject* target = objectAt(p);
    Chain pressed = std::exchange(state->pressed, {}), released = chainOf(target, *this);
    // Pressed on a row's picture and released on its text is a click on the row.
    Ref<DisplayObject> common;
    for (auto& object : released)
        if (object && contains(pressed, object.get())) {
            common = object;
            break;
        }
    bool onNothing = common.get() == this && (target || pressed.size() > 1);
    send(released, {Event::Release, nullptr, {}, p});
    send(pressed, {Event::ReleaseAnywhere, nullptr, {}, p});
    if (!common || onNothing || state->dragged) return;
    Chain chain = chainOf(common.get(), *this);
    EventInfo click{Event::Click, nullptr, {}, p};
    click.again = state->again;
    send(chain, click);
}

void Stage::rightClick(Point p) {
    Clock::UnderWay guard;
    if (!send(chainOf(objectAt(p), *this), {Event::RightClick, nullptr, {}, p})) back();
}

void Stage::wheel(Point p, int notches) {
    Clock::UnderWay guard;
    state->pointer = p;
    send(chainOf(objectAt(p), *this), {Event::Wheel, nullptr, {}, p, notches});
}

Point Stage::pointer() const { return state->pointer; }
bool Stage::pointerIsDown() const { return state->down; }

// Keys

void Stage::setFocus(DisplayObject* object) {
    DisplayObject* before = focus();
    if (before == object) return;
    Clock::UnderWay guard;
    state->focus = object;
    if (before) {
        if (auto* field = dynamic_cast<TextField*>(before)) field->compose("");
        EventInfo info{Event::FocusOut, before};
        before->emit(info);
    }
    if (focus() != object) return; // a handler chose another one
    if (object) {
        EventInfo info{Event::FocusIn, object};
        object->emit(info);
    }
}

DisplayObject* Stage::focus() const {
    DisplayObject* object = state->focus.get();
    return object && object->stage() ? object : nullptr;
}

/// Whom keys are meant for; null while no window is open.
static DisplayObject* topWindow(Container& in) {
    for (auto child = in.children().rbegin(); child != in.children().rend(); ++child) {
        if (!(*child)->visible) continue;
        if ((*child)->isWindow) return child->get();
        if (auto* container = dynamic_cast<Container*>(child->get()))
            if (auto* window = topWindow(*container)) return window;
    }
    return nullptr;
}

void Stage::keyDown(int key, bool control, bool shift, bool held) {
    Clock::UnderWay guard;
    EventInfo info{Event::KeyDown, focus()};
    info.key = key, info.control = control, info.shift = shift, info.held = held;
    auto* field = dynamic_cast<TextField*>(focus());
    if (field && field->editable && field->edit(info)) return;
    if (!held && (key == SDLK_RETURN || key == SDLK_KP_ENTER)) {
        DisplayObject* window = topWindow(*this);
        if (!window) window = this;
        if (state->enter.isRecent() && state->enter.by.get() != window) return;
        state->enter = {window, Clock::main().now()};
    }
    send(chainOf(focus(), *this), info);
    if (!info.stopped && (key == SDLK_ESCAPE || key == SDLK_AC_BACK)) back();
}

void Stage::keyUp(int key) {
    EventInfo info{Event::KeyUp, focus()};
    info.key = key;
    send(chainOf(focus(), *this), info);
}

void Stage::back() {
    EventInfo info{Event::Back, this};
    emit(info);
}

void Stage::typeText(const std::string& utf8) {
    if (auto* field = dynamic_cast<TextField*>(focus()); field && field->editable) field->type(utf8);
}

void Stage::composeText(const std::string& utf8) {
    if (auto* field = dynamic_cast<TextField*>(focus()); field && field->editable) field->compose(utf8);
}

} // namespace stage
