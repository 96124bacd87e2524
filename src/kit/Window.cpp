#include "kit/Window.h"
#include "kit/Menu.h"
#include "stage/Stage.h"
#include "stage/Text.h"
#include <algorithm>
#include <cmath>

using namespace stage;

namespace {

std::vector<Window*>& openWindows() {
    static std::vector<Window*> all;
    return all;
}

void refreshAll() {
    static bool waiting = false;
    if (std::exchange(waiting, true)) return;
    Clock::main().atEndOfTick([] {
        waiting = false;
        std::vector<Ref<Window>> all(openWindows().begin(), openWindows().end());
        for (auto& window : all) {
            if (window) window->refresh();
            if (window) window->arrange(); // the tick draws it, but no longer arranges
        }
    });
}

/// Does something in the box take what height is left over?
bool hasGrowing(const Box& box) {
    return std::any_of(box.children().begin(), box.children().end(), [](auto& child) {
        auto* part = dynamic_cast<const Placement*>(child.get());
        return part && child->visible && part->grow > 0;
    });
}

/// How much higher a box had to be for its contents: for what neither breaks into lines nor scrolls.
double excess(const Box& box) {
    double top = box.padTop, foot = 0, inside = 0;
    for (auto& child : box.children()) {
        auto* part = dynamic_cast<const Placement*>(child.get());
        if (!child->visible || (part && part->byHand)) continue;
        top = std::min(top, child->y), foot = std::max(foot, child->y + child->height());
        auto* inner = dynamic_cast<Box*>(child.get());
        const bool follows =
            inner && !inner->clip && !inner->independent && !dynamic_cast<ScrollArea*>(inner);
        const double more = follows ? excess(*inner) : 0;
        inside = box.flow == Box::Flow::Column ? inside + more : std::max(inside, more);
    }
    return box.padTop - top + std::max(0.0, foot + box.padBottom - box.size().y) + inside;
}

} // namespace

const std::vector<Window*>& Window::open() { return openWindows(); }

bool isCovered() {
    return std::ranges::any_of(Window::open(), [](const Window* one) {
        return one->hasGround() && one->parent() && one->parent()->visible;
    });
}

Window::Window(const std::string& layout) {
    isWindow = true;
    flow = Flow::Stack;
    name = layout;
    setSkin("shade");
    registerKitParts();
    mPanel = dynamic_cast<Box*>(&buildLayout(*this, layout));
    if (!mPanel) stopProgram("the outermost part of " + layout + " is no panel");
    panelHeight = mPanel->fixedHeight;
    for (const char* way : {"btnClose", "mCancel"})
        if (auto* button = find<Button>(way)) button->onClick([this] { leave(); });
    on(Event::Resize, [this](EventInfo&) { arrange(); });
}

void Window::onClosed(std::function<void()> then) {
    on(Event::Removed, [then = std::move(then)](EventInfo&) { then(); });
}

void Window::closeOnBackdrop() {
    on(Event::Click, [this](EventInfo& info) {
        if (info.target != this) return;
        if (Button::clickSound) Button::clickSound();
        close();
    });
}

void Window::onAdded() {
    windows::whenRefreshed(refreshAll);
    openWindows().push_back(this);
    refresh();
    arrange();
}

void Window::onRemoved() {
    std::erase(openWindows(), this);
    if (!openWindows().empty()) refreshAll();
}

Point Window::naturalSize(double) const { return {canvasWidth, canvasHeight()}; }

void Window::setSize(Point size) {
    mySize = size;
    if (Stage* stage = Stage::current()) setScale(stage->stageWidth() / canvasWidth);
    if (!mPanel) return;
    // Lists give way first. Only what can't is shown smaller, as a whole.
    mPanel->fixedHeight = panelHeight;
    Point wanted = measure(*mPanel, size.x * fit);
    if (panelHeight <= 0) wanted.y = std::min(wanted.y, std::floor(size.y * fit));
    // A list that gets shorter must not pull the buttons away from under the pointer.
    if (size.y != tallestOn) tallest = 0, tallestOn = size.y;
    if (panelHeight <= 0 && hasGrowing(*mPanel)) wanted.y = tallest = std::max(tallest, wanted.y);
    mPanel->setSize(wanted);
    if (double more = excess(*mPanel); more > 0.5)
        mPanel->setSize(wanted = {wanted.x, wanted.y + std::ceil(more)});
    double scale = 1;
    if (wanted.x > size.x || wanted.y > size.y)
        scale = std::min(size.x * fit / wanted.x, size.y * fit / wanted.y);
    mPanel->setScale(scale);
    Point place = panelPlace(wanted * scale, size);
    mPanel->moveTo(std::round(place.x), std::round(place.y));
}

Point Window::underHand(std::string_view button, Point size, Point screen) const {
    constexpr Point fromCorner{290, 74}; // of the menu's "执行"
    constexpr double margin = 8;
    const Rect there = part(button).boundsIn(panel());
    const Point middle{there.x + there.width / 2, there.y + there.height / 2};
    const Point wanted = screen - fromCorner - middle * panel().scaleX;
    auto within = [](double at, double room) { return std::clamp(at, 0.0, std::max(0.0, room - margin)); };
    return {within(wanted.x, screen.x - size.x), within(wanted.y, screen.y - size.y)};
}

void Window::rest(double ms) {
    childrenEnabled = false;
    after(ms, [this] { childrenEnabled = true; });
}

void Window::onClick(std::string_view name, std::function<void()> action) {
    part(name).onClick(std::move(action));
}

void Window::setText(std::string_view name, const std::string& text) {
    DisplayObject& object = part(name);
    if (auto* field = dynamic_cast<TextField*>(&object)) field->setText(text);
    else if (auto* value = dynamic_cast<ValueField*>(&object)) value->set(text);
    else if (auto* button = dynamic_cast<Button*>(&object)) button->setText(text);
    else if (auto* plate = dynamic_cast<Plate*>(&object)) plate->text().setText(text);
    else if (auto* heading = dynamic_cast<Heading*>(&object)) heading->text().setText(text);
    else if (auto* input = dynamic_cast<Input*>(&object)) input->setText(text);
    else if (auto* panel = dynamic_cast<Panel*>(&object)) panel->setTitle(text);
    else missingPart(*this, name, typeid(TextField).name());
}

void Window::setMarkup(std::string_view name, const std::string& markup) {
    part<TextField>(name).setMarkup(markup);
}

void Window::setShown(std::string_view name, bool shown) { part(name).visible = shown; }

void Window::setOn(std::string_view name, bool on, const std::string& reason) {
    part<Button>(name).setOn(on, reason);
}

bool goBack() {
    using G = GlobalConstant;
    if (closeMenu()) return true;
    if (G::myActionStatus || G::myArmyMoveStatus || G::myActionEvent) return true;
    if (G::isNewGame && !G::myGameMap) return true; // the new game is still being opened
    for (Container* layer : {G::infoContainer, G::winContainer}) {
        if (!layer || layer->childCount() == 0) continue;
        DisplayObject& top = *layer->children().back();
        if (auto* window = dynamic_cast<Window*>(&top)) window->back();
        else top.remove();
        return true;
    }
    return G::isNewGame; // its first page is about to open
}
