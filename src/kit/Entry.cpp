#include "kit/Entry.h"
#include "core/Numbers.h"
#include "core/Text.h"
#include "kit/Alerts.h"
#include "kit/TextFilter.h"
#include "stage/Stage.h"
#include "stage/Utf8.h"
#include <SDL2/SDL_keycode.h>

using namespace stage;

void askNumber(NumberRange range, std::function<void(int)> then) {
    openWindow<KeyboardWin>(range, std::move(then));
}

KeyboardWin::KeyboardWin(NumberRange wanted, std::function<void(int)> then)
    : Window("KeyboardWin"), range{std::max(0, wanted.from), std::max(0, wanted.to),
                                   std::max(0, wanted.value)},
      then(std::move(then)) {
    for (char digit = '0'; digit <= '9'; ++digit)
        onClick(std::string("mKey") + digit, [this, digit] { type(digit); });
    onClick("mKeyMin", [this] { show(std::to_string(range.from)); });
    onClick("mKeyMax", [this] { show(std::to_string(range.to)); });
    onClick("mKeyReset", [this] { show(std::to_string(range.value)); });
    onClick("mKeyClear", [this] { show("0"); });
    onClick("mKeyBack",
            [this] { show(digits.size() > 1 ? digits.substr(0, digits.size() - 1) : "0", true); });
    onClick("mConfirm", [this] { confirm(); });
    setText("txtRange", std::to_string(range.from) + " 至 " + std::to_string(range.to));
    // The panel moves with its handle, so that the player can read what lies below it.
    auto grip = std::make_shared<Point>();
    part("mControl").on(Event::Press, [this, grip](EventInfo& info) {
        *grip = fromStage(info.stage) - moved;
    });
    part("mControl").on(Event::Move, [this, grip](EventInfo& info) {
        Stage* stage = this->stage();
        if (!stage || !stage->pointerIsDown()) return;
        moved = fromStage(info.stage) - *grip;
        arrange();
    });
    show(std::to_string(range.value));
}

void KeyboardWin::show(const std::string& text, bool typed) {
    digits = text, isTyped = typed;
    setText("txtContent", digits);
    setText("txtWords", digits.size() > 5 ? doNumber(std::stod(digits)) : "");
}

bool KeyboardWin::press(int key, bool held) {
    const bool pad = key >= SDLK_KP_1 && key <= SDLK_KP_9;
    const bool digit = pad || key == SDLK_KP_0 || (key >= SDLK_0 && key <= SDLK_9);
    if (digit)
        clickPart(std::string("mKey") + (pad                ? char('1' + key - SDLK_KP_1)
                                         : key == SDLK_KP_0 ? '0'
                                                            : char(key)));
    else if (key == SDLK_BACKSPACE) clickPart("mKeyBack");
    else return Window::press(key, held);
    return true;
}

void KeyboardWin::type(char digit) {
    const std::string next = isTyped && digits != "0" ? digits + digit : std::string(1, digit);
    show(std::stod(next) <= range.to ? next : std::to_string(range.to), true); // who types more wants all
}

void KeyboardWin::confirm() {
    int value = cut(std::stod(digits));
    if (value < range.from) return showAlert("选择数值小于最小值" + std::to_string(range.from));
    if (value > range.to) return showAlert("选择数值大于最大值" + std::to_string(range.to));
    auto next = then;
    close();
    if (next) next(value);
}

/// In the lower right corner, or where it was dragged to; never beyond the edges.
Point KeyboardWin::panelPlace(Point panel, Point screen) const {
    Point room = screen - panel, corner = room - Point{24, 24};
    const Point place{std::clamp(corner.x + moved.x, 0.0, std::max(0.0, room.x)),
                      std::clamp(corner.y + moved.y, 0.0, std::max(0.0, room.y))};
    moved = place - corner; // what went past the edge isn't owed by the next drag
    return place;
}

void askText(const TextWish& wish, std::function<void(const std::string&)> then) {
    openWindow<InputKeyboardWin>(wish, std::move(then));
}

InputKeyboardWin::InputKeyboardWin(const TextWish& wish, std::function<void(const std::string&)> then)
    : Window(wish.lines ? "InputKeyboard2MultiWin" : "InputKeyboardWin") {
    fit = 0.6;
    setText("mInputKeyboardWin", wish.title);
    auto& input = part<Input>("txtContent");
    input.field().maxChars = wish.most;
    input.field().allowed = wish.allowed;
    input.field().password = wish.password;
    input.setText(wish.text);
    input.on(Event::Change, [&input, free = wish.anyWords](EventInfo&) {
        if (free) return;
        if (fromUtf8(input.text()).size() < 2) return;
        std::string clean = useTextFilter(input.text());
        if (clean != input.text()) input.setText(clean);
    });
    onClick("mConfirm", [this, &input, then = std::move(then)] {
        auto next = then;
        std::string text = input.text();
        close();
        if (next) next(text);
    });
    Stage::current()->setFocus(&input.field()); // whoever asked for it types at once
    if (!wish.lines) input.field().select(0, int(wish.text.size()));
}
