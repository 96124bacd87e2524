#include "stage/DisplayObject.h"
#include "stage/Painter.h"
#include "stage/Stage.h"
#include <cmath>
#include <numbers>

namespace stage {

struct Listener {
    ListenerId id;
    Event event;
    Handler handler;
    bool off = false;
};

struct DisplayObject::Extras {
    std::vector<std::shared_ptr<Listener>> listeners;
    std::vector<TimerId> timers;
    Ref<DisplayObject> mask;
};

DisplayObject::DisplayObject() = default;

DisplayObject::~DisplayObject() {
    if (alive) *alive = false;
    if (extras)
        for (TimerId timer : extras->timers) Clock::main().cancel(timer);
}

DisplayObject::Extras& DisplayObject::more() {
    if (!extras) extras = std::make_unique<Extras>();
    return *extras;
}

std::shared_ptr<bool> DisplayObject::aliveFlag() {
    if (!alive) alive = std::make_shared<bool>(!isRemoved);
    return alive;
}

// Place

double DisplayObject::width() const { return matrix().apply(bounds()).width; }
double DisplayObject::height() const { return matrix().apply(bounds()).height; }

void DisplayObject::setWidth(double value) {
    if (scaleX == 0) scaleX = 1;
    if (double now = width(); now > 0) scaleX *= value / now;
}

void DisplayObject::setHeight(double value) {
    if (scaleY == 0) scaleY = 1;
    if (double now = height(); now > 0) scaleY *= value / now;
}

Matrix DisplayObject::matrix() const {
    if (rotation == 0) return {scaleX, 0, 0, scaleY, x, y};
    double angle = rotation * std::numbers::pi / 180, cosine = std::cos(angle), sine = std::sin(angle);
    if (std::fmod(rotation, 90) == 0) cosine = std::round(cosine), sine = std::round(sine);
    return {cosine * scaleX, sine * scaleX, -sine * scaleY, cosine * scaleY, x, y};
}

Matrix DisplayObject::matrixToStage() const {
    Matrix all = matrix();
    for (auto* above = myParent; above; above = above->myParent) all = all.then(above->matrix());
    return all;
}

Point DisplayObject::toStage(Point local) const { return matrixToStage().apply(local); }
Point DisplayObject::fromStage(Point stage) const { return matrixToStage().inverse().apply(stage); }

static Rect common(const Rect& a, const Rect& b) {
    double left = std::max(a.x, b.x), top = std::max(a.y, b.y);
    return {left, top, std::max(0.0, std::min(a.right(), b.right()) - left),
            std::max(0.0, std::min(a.bottom(), b.bottom()) - top)};
}

Rect DisplayObject::boundsInParent() const {
    return matrix().apply(clip ? common(*clip, bounds()) : bounds());
}

Rect DisplayObject::boundsIn(const DisplayObject& other) const {
    return matrixToStage().then(other.matrixToStage().inverse()).apply(bounds());
}

bool DisplayObject::hits(const DisplayObject& other) const {
    return matrixToStage().apply(bounds()).touches(other.matrixToStage().apply(other.bounds()));
}

bool DisplayObject::hits(Point onStage, bool shape) const {
    Point local = fromStage(onStage);
    return shape ? hitsShape(local) : bounds().contains(local);
}

void DisplayObject::setMask(DisplayObject* mask) {
    if (DisplayObject* old = this->mask()) old->isMask = false;
    if (mask || extras) more().mask = mask;
    if (mask) mask->isMask = true;
}

DisplayObject* DisplayObject::mask() const { return extras ? extras->mask.get() : nullptr; }

// The tree

Stage* DisplayObject::stage() const { return isOnStage ? Stage::current() : nullptr; }

bool DisplayObject::isInside(const DisplayObject& ancestor) const {
    for (const DisplayObject* o = this; o; o = o->myParent)
        if (o == &ancestor) return true;
    return false;
}

void DisplayObject::bringToFront() {
    if (myParent) myParent->setChildIndex(*this, myParent->childCount() - 1);
}

static std::vector<Ref<DisplayObject>> refs(const std::vector<std::unique_ptr<DisplayObject>>& children) {
    std::vector<Ref<DisplayObject>> all;
    all.reserve(children.size());
    for (auto& child : children) all.emplace_back(*child);
    return all;
}

// Both walks go over a copy and ask again before each step: handlers may add and remove what they like.
void DisplayObject::enterStage() {
    if (isOnStage || isRemoved) return;
    isOnStage = true;
    if (listensTo(Event::Frame)) Stage::current()->watchFrames(*this);
    onAdded();
    if (listensTo(Event::Added)) {
        EventInfo info{Event::Added, this};
        emit(info);
    }
    if (isContainer)
        for (auto& child : refs(static_cast<Container*>(this)->myChildren))
            if (isOnStage && child && child->myParent == this) child->enterStage();
}

void DisplayObject::leaveStage() {
    if (!isOnStage) return;
    onRemoved();
    if (listensTo(Event::Removed)) {
        EventInfo info{Event::Removed, this};
        emit(info);
    }
    isOnStage = false;
    if (isContainer)
        for (auto& child : refs(static_cast<Container*>(this)->myChildren))
            if (child && child->myParent == this) child->leaveStage();
}

void DisplayObject::endAll() {
    isRemoved = true;
    if (alive) *alive = false;
    if (extras) {
        for (TimerId timer : std::exchange(extras->timers, {})) Clock::main().cancel(timer);
        for (auto& listener : extras->listeners) listener->off = true;
    }
    if (isContainer)
        for (auto& child : static_cast<Container*>(this)->myChildren) child->endAll();
}

void DisplayObject::remove() {
    if (isRemoved || isLeaving || !myParent) return;
    isLeaving = true;
    leaveStage();
    endAll();
    // A handler above may have removed the parent as well; the object is still its child then.
    auto& siblings = myParent->myChildren;
    auto self =
        std::find_if(siblings.rbegin(), siblings.rend(), [this](auto& child) { return child.get() == this; });
    std::shared_ptr<DisplayObject> body(std::move(*self));
    siblings.erase(std::next(self).base());
    myParent = nullptr;
    Clock::main().atEndOfTick([body = std::move(body)] {});
}

// Input

ListenerId DisplayObject::on(Event event, Handler handler) {
    static ListenerId last = 0;
    if (isRemoved) return 0;
    more().listeners.push_back(std::make_shared<Listener>(Listener{++last, event, std::move(handler)}));
    if (event == Event::Frame && isOnStage) Stage::current()->watchFrames(*this);
    return last;
}

ListenerId DisplayObject::onClick(std::function<void()> action) {
    return on(Event::Click, [action = std::move(action)](EventInfo&) { action(); });
}

ListenerId DisplayObject::onFrame(std::function<void()> action) {
    return on(Event::Frame, [action = std::move(action)](EventInfo&) { action(); });
}

void DisplayObject::off(ListenerId id) {
    if (extras)
        std::erase_if(extras->listeners,
                      [id](auto& listener) { return listener->id == id && (listener->off = true); });
}

void DisplayObject::off(Event event) {
    if (extras)
        std::erase_if(extras->listeners,
                      [event](auto& listener) { return listener->event == event && (listener->off = true); });
}

bool DisplayObject::listensTo(Event event) const {
    if (extras)
        for (auto& listener : extras->listeners)
            if (listener->event == event && !listener->off) return true;
    return false;
}

void DisplayObject::emit(EventInfo& info) {
    if (!listensTo(info.type)) return;
    Clock::UnderWay guard;
    for (auto& listener : std::vector(extras->listeners))
        if (listener->event == info.type && !listener->off) listener->handler(info);
}

// Time

TimerId DisplayObject::after(double ms, std::function<void()> action) {
    if (isRemoved) return 0;
    auto& timers = more().timers;
    std::erase_if(timers, [](TimerId timer) { return !Clock::main().running(timer); });
    timers.push_back(Clock::main().after(ms, std::move(action)));
    return timers.back();
}

TimerId DisplayObject::every(double ms, std::function<void()> action) {
    if (isRemoved) return 0;
    more().timers.push_back(Clock::main().every(ms, std::move(action)));
    return extras->timers.back();
}

void DisplayObject::cancel(TimerId timer) {
    if (extras && std::erase(extras->timers, timer)) Clock::main().cancel(timer);
}

void DisplayObject::tween(Tween tween) {
    if (!isRemoved) tweens::start(*this, std::move(tween));
}
void DisplayObject::stopTweens() { tweens::stop(*this); }

// Containers

Container::Container() { isContainer = true; }
Container::~Container() = default;

DisplayObject& Container::adopt(std::unique_ptr<DisplayObject> object, int index) {
    DisplayObject& child = *object;
    child.myParent = this;
    auto place = index < 0 || index > childCount() ? myChildren.end() : myChildren.begin() + index;
    myChildren.insert(place, std::move(object));
    if (isRemoved) child.endAll();
    else if (isOnStage) child.enterStage();
    return child;
}

std::unique_ptr<DisplayObject> Container::take(DisplayObject& child) {
    if (child.myParent != this || child.isLeaving) return nullptr;
    child.leaveStage();
    auto found =
        std::find_if(myChildren.begin(), myChildren.end(), [&](auto& c) { return c.get() == &child; });
    if (found == myChildren.end()) return nullptr; // its own handler removed it
    auto object = std::move(*found);
    myChildren.erase(found);
    object->myParent = nullptr;
    return object;
}

void Container::setChildIndex(DisplayObject& child, int index) {
    auto from =
        std::find_if(myChildren.begin(), myChildren.end(), [&](auto& c) { return c.get() == &child; });
    if (from == myChildren.end()) return;
    auto to = myChildren.begin() + std::clamp(index, 0, childCount() - 1);
    if (from < to) std::rotate(from, from + 1, to + 1);
    else std::rotate(to, from, from + 1);
}

void Container::clear() {
    auto all = refs(myChildren); // from the end, where removing costs nothing
    for (auto child = all.rbegin(); child != all.rend(); ++child)
        if (*child) (*child)->remove();
}

DisplayObject* Container::find(std::string_view name) const {
    for (auto& child : myChildren)
        if (child->name == name) return child.get();
    for (auto& child : myChildren)
        if (child->isContainer)
            if (auto* found = static_cast<Container*>(child.get())->find(name)) return found;
    return nullptr;
}

Rect Container::bounds() const {
    Rect all;
    for (auto& child : myChildren)
        if (child->visible && !child->isMask) all = all.around(child->boundsInParent());
    return all;
}

bool Container::hitsShape(Point local) const {
    for (auto& child : myChildren) {
        if (!child->visible || child->isMask) continue;
        Point inside = child->matrix().inverse().apply(local);
        if ((!child->clip || child->clip->contains(inside)) && child->hitsShape(inside)) return true;
    }
    return false;
}

void Container::draw(Painter& painter) const {
    for (auto& child : myChildren) painter.child(*child);
}

} // namespace stage
