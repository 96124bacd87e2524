#pragma once
#include "stage/Widgets.h"

/// `stepper hint=选择年龄` in a layout: a value between two arrows. The arrows go on by one, a tap on the
/// value opens the keypad or the list, whatever the window gives. With `caption` it says what the value is;
/// with `arrows=no` there is only the value to tap.
///     part<Stepper>("mAge").step = [this](int by) { age += by, refresh(); };
class Stepper : public stage::Box {
  public:
    Stepper(const std::string& caption, const std::string& hint, bool arrows);
    void set(const std::string& text); ///< "" for none
    std::function<void(int by)> step;  ///< -1 or 1
    std::function<void()> choose;

  private:
    void addArrow(const std::string& name, const std::string& sign, int by);
    std::string hint;
    stage::Placed<stage::TextField>*caption, *value;
};
