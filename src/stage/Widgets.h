#pragma once
#include "stage/Layout.h"
#include "stage/Text.h"

namespace stage {

/// The parts that screens are made of, all drawn from the theme. Each is also a kind of part in layouts.

/// `button`: rests, is under the pointer, is pressed, is off. `reason` says why it is off, when the pointer rests on it.
class Button : public Box {
  public:
    Button();
    explicit Button(const std::string& text, const std::string& style = "");
    void setText(const std::string& text);
    const std::string& text() const;
    void setStyle(const std::string& style); ///< "", "primary", "close", "tab", "icon"
    void setOn(bool on, const std::string& reason = "");
    bool isOn() const;
    void setChosen(bool chosen); ///< a tab or a filter that is open
    bool chosen() const;
    void setBadge(const std::string& text); ///< a small seal at the corner; empty takes it away
    static std::function<void()> clickSound; ///< heard at every click of any button

    Point naturalSize(double availableWidth) const override;
    void setSize(Point size) override;

  private:
    struct State;
    std::shared_ptr<State> state;
    void refresh();
};

/// `switch`: on or off; emits Change.
class Switch : public Box {
  public:
    Switch();
    bool on = false;
    void set(bool value);
    Point naturalSize(double availableWidth) const override;
};

/// `slider`: a value between two ends; emits Change.
class Slider : public Box {
  public:
    Slider();
    double value = 0, from = 0, to = 1, step = 0;
    void set(double newValue);
    Point naturalSize(double availableWidth) const override;
};

/// `bar`: how full something is, with a colour that says whether that is good.
class Bar : public Box {
  public:
    double value = 0, full = 1;
    std::string style; ///< "", "good", "bad"
    void set(double newValue, double newFull);
    Point naturalSize(double availableWidth) const override;
    void draw(Painter& painter) const override;
};

/// `value`: caption, figure, and a small change with its sign beside it.
class Value : public Box {
  public:
    Value();
    void set(const std::string& text, const std::string& change = "", bool good = true);
    void setCaption(const std::string& text);
    TextField& figure();
};

/// `scroll`: a window on something larger. Drag, swipe, wheel and the bar at its side move it; a swipe runs out.
class ScrollArea : public Box {
  public:
    ScrollArea();
    Container& content();
    double position() const;
    void scrollTo(double position, bool smoothly = false);
    double contentHeight = 0; ///< 0: as high as the content's bounds
    bool horizontal = false;
    void setSize(Point size) override;

  private:
    struct State;
    std::shared_ptr<State> state;
};

/// `list`: any number of rows of which only those in view exist. `makeRow` fills a container of the row's size each time
/// a row comes into view; what it makes goes when the row leaves.
class ListView : public ScrollArea {
  public:
    ListView();
    double rowHeight = 84;
    std::function<void(Container& row, int index)> makeRow;
    std::function<void(int index)> rowClicked;
    void setCount(int count); ///< also redraws; the position stays where it can
    int count() const;
    void refresh();
    void setChosen(int index); ///< edged in red; -1: none
    int chosen() const;
    void showRow(int index);   ///< scrolls just far enough
    Container* row(int index) const; ///< null while it is out of view
    void setSize(Point size) override;

  private:
    struct State;
    std::shared_ptr<State> rows;
};

} // namespace stage
