#include "kit/Keys.h"
#include "kit/Alerts.h"
#include "stage/Stage.h"
#include <SDL2/SDL_keycode.h>
#include <algorithm>

using namespace stage;

static void collect(const Container& within, std::vector<Button*>& buttons) {
    for (auto& child : within.children()) {
        if (!child->visible) continue;
        if (auto* button = dynamic_cast<Button*>(child.get())) buttons.push_back(button);
        else if (auto* inner = dynamic_cast<Container*>(child.get())) collect(*inner, buttons);
    }
}

/// The red one, or the only one: a page that is just to be read.
static Button* likeliest(const Window& window) {
    std::vector<Button*> buttons;
    collect(window, buttons);
    auto red = std::find_if(buttons.begin(), buttons.end(), [](Button* button) { return button->isPrimary(); });
    return red != buttons.end() ? *red : buttons.size() == 1 ? buttons[0] : nullptr;
}

static void press(DisplayObject* object) {
    if (auto* button = dynamic_cast<Button*>(object); button && !button->isOn()) return;
    EventInfo click{Event::Click, object};
    object->emit(click);
}

/// True when a window stands there: whether or not it knows the key, nothing behind it hears of it.
static bool answer(int key) {
    const bool yes = key != SDLK_ESCAPE;
    for (Container* layer : {GlobalConstant::infoContainer, GlobalConstant::winContainer}) {
        if (!layer || layer->childCount() == 0) continue;
        DisplayObject& top = *layer->children().back();
        if (auto* question = dynamic_cast<ConfirmWin*>(&top)) {
            if (key != SDLK_SPACE) press(question->find(yes ? "mConfirm" : "mRefuse"));
        } else if (!yes) return false; // the back key's business
        else if (dynamic_cast<AlertWin*>(&top)) press(&top);
        else if (auto* window = dynamic_cast<Window*>(&top))
            if (Button* button = likeliest(*window)) press(button);
        return true;
    }
    return false;
}

void startKeys() {
    Stage& stage = *Stage::current();
    auto isYes = [](int key) { return key == SDLK_RETURN || key == SDLK_KP_ENTER || key == SDLK_SPACE; };
    auto held = std::make_shared<bool>(false); // a key that is held answers one question, not all that follow
    stage.on(Event::KeyDown, [=](EventInfo& event) {
        const bool yes = isYes(event.key);
        if ((!yes && event.key != SDLK_ESCAPE) || Stage::current()->focus()) return;
        if ((yes && std::exchange(*held, true)) || answer(event.key)) event.stop();
    });
    stage.on(Event::KeyUp, [=](EventInfo& event) {
        if (isYes(event.key)) *held = false;
    });
}
