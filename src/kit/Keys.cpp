#include "kit/Menu.h"
#include "kit/SortedList.h"
#include "kit/Window.h"
#include "stage/Stage.h"
#include "stage/Text.h"
#include <SDL2/SDL_keycode.h>

using namespace stage;

namespace {

/// All that answers a click, as far as it is shown. Sorting a table is reading, and not every row leads on.
void collect(const Container& in, std::vector<DisplayObject*>& into) {
    const bool table = dynamic_cast<const SortedList*>(&in), rows = dynamic_cast<ListView*>(in.parent());
    for (auto& child : in.children()) {
        if (!child->visible || !child->enabled || (table && !dynamic_cast<ListView*>(child.get()))) continue;
        auto* button = dynamic_cast<Button*>(child.get());
        if (child->listensTo(Event::Click) && (!rows || child->buttonMode) &&
            (!button || button->isOn() || button->styleName() == "primary"))
            into.push_back(child.get());
        if (auto* inner = dynamic_cast<Container*>(child.get()); inner && !button) collect(*inner, into);
    }
}

void click(DisplayObject& part) {
    EventInfo info{Event::Click, &part};
    part.emit(info);
}

/// A key reaches what a tap would: nothing that is covered, out of view or deaf for the moment.
bool canBeTapped(const Button& button) {
    const Stage& stage = *Stage::current();
    const Rect place = button.boundsIn(stage);
    return button.isOn() &&
           stage.objectAt({place.x + place.width / 2, place.y + place.height / 2}) == &button;
}

bool isWayOut(const DisplayObject& part) { return part.name == "btnClose" || part.name == "mCancel"; }

/// Answers whether there is more to do than to read, the red button included, which is clicked if it is the
/// only one.
bool clickRed(const Container& in, bool held) {
    std::vector<DisplayObject*> parts;
    collect(in, parts);
    std::vector<Button*> red;
    bool more = false;
    for (DisplayObject* part : parts) {
        auto* button = dynamic_cast<Button*>(part);
        const std::string look = button ? button->styleName() : "";
        if (look == "primary") red.push_back(button);
        more |= !isWayOut(*part) && look != "help" && look != "tab";
    }
    if (red.size() == 1 && canBeTapped(*red[0]) && (!held || isWayOut(*red[0]))) click(*red[0]);
    return more || !red.empty();
}

Window* topOf(std::initializer_list<Container*> layers) {
    for (Container* layer : layers)
        if (layer && layer->visible && layer->childCount())
            return dynamic_cast<Window*>(layer->children().back().get());
    return nullptr;
}

void collectFields(const Container& in, std::vector<TextField*>& into) {
    for (auto& child : in.children()) {
        if (!child->visible || !child->enabled) continue;
        if (auto* field = dynamic_cast<TextField*>(child.get()); field && field->editable)
            into.push_back(field);
        if (auto* inner = dynamic_cast<Container*>(child.get())) collectFields(*inner, into);
    }
}

/// The next field of the window is written in, or the one before; after the last comes the first.
void goToNextField(Stage& stage, const Window& window, bool back) {
    std::vector<TextField*> fields;
    collectFields(window, fields);
    if (fields.empty()) return;
    const int count = int(fields.size()),
              now = int(std::ranges::find(fields, stage.focus()) - fields.begin());
    const int next = now == count ? (back ? count - 1 : 0) : (now + (back ? count - 1 : 1)) % count;
    stage.setFocus(fields[std::size_t(next)]);
    fields[std::size_t(next)]->select(0, int(fields[std::size_t(next)]->text().size()));
}

} // namespace

void Window::clickPart(std::string_view name) { click(part(name)); }

bool Window::press(int key, bool held) {
    if (key != SDLK_RETURN && key != SDLK_KP_ENTER) return false;
    if ((mPanel->visible && clickRed(*mPanel, held)) || !childrenEnabled) return true;
    if (!mustBeAnswered()) back();
    else if (!held) click(*this); // somebody who speaks goes on
    return true;
}

void listenToKeys() {
    using G = GlobalConstant;
    Stage& stage = *Stage::current();
    stage.on(Event::KeyDown, [&stage](EventInfo& event) {
        if (event.control) return;
        const bool enter = event.key == SDLK_RETURN || event.key == SDLK_KP_ENTER;
        if (enter && closeMenu()) return;
        if (enter) stage.setFocus(nullptr); // what was being written is done
        Window* top = topOf({G::infoContainer, G::winContainer, G::openningContainer});
        if (top && top->press(event.key, event.held)) return event.stop();
        if (event.key == SDLK_TAB && top) return goToNextField(stage, *top, event.shift), event.stop();
        // While a goal is chosen on the map, windows step aside.
        if (enter && !top && G::myArmyMoveStatus && G::objContainer)
            if (auto* choosing = G::objContainer->find<Container>("GetPath")) clickRed(*choosing, event.held);
        // While an event is told the back key rests, but Esc closes what its own buttons close.
        if (event.key == SDLK_ESCAPE && !event.held && G::myActionEvent && top && !top->mustBeAnswered())
            return top->leave(), event.stop();
        // Held too long, Esc has closed everything: then it opens no question.
        if (event.key == SDLK_ESCAPE && event.held && !topOf({G::infoContainer, G::winContainer}))
            event.stop();
    });
}
