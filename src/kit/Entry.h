#pragma once
#include "kit/Window.h"

/// What the player enters: a number on the keypad, a text on the keyboard. `then` gets it once, after 确认;
/// nothing happens when he cancels.

///     askNumber({.to = power->Money, .value = sum}, whileOpen([this](int number) { sum = number; }));
struct NumberRange {
    int from = 0, to = 0;
    int value = 0; ///< what the keypad opens with, and what 重置 returns to; the first digit begins anew
};
void askNumber(NumberRange range, std::function<void(int)> then);

///     askText({.title = "请输入名字", .text = name, .most = 5}, whileOpen([this](auto text) { … }));
struct TextWish {
    std::string title = "请输入...";
    std::string text;
    int most = 0;        ///< characters; 0: no limit
    std::string allowed; ///< as with `TextField::allowed`
    bool password = false;
    bool lines = false;    ///< a page instead of a line
    bool anyWords = false; ///< no banned words: an address isn't shown to anybody
};
void askText(const TextWish& wish, std::function<void(const std::string&)> then);

class KeyboardWin : public Window {
  public:
    KeyboardWin(NumberRange range, std::function<void(int)> then);
    bool press(int key, bool held) override;

  private:
    void show(const std::string& digits, bool typed = false);
    void type(char digit);
    void confirm();
    stage::Point panelPlace(stage::Point panel, stage::Point screen) const override;
    NumberRange range;
    std::string digits;
    bool isTyped = false; ///< the next digit joins it; after a proposal, 最大 or 重置 it begins anew
    std::function<void(int)> then;
    mutable stage::Point moved; ///< as the player has dragged it
};

class InputKeyboardWin : public Window {
  public:
    InputKeyboardWin(const TextWish& wish, std::function<void(const std::string&)> then);

  private:
    stage::Point panelPlace(stage::Point panel, stage::Point screen) const override {
        return {(screen.x - panel.x) / 2, 20};
    }
};
