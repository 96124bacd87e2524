#pragma once
#include "stage/Layout.h"
#include "stage/Text.h"

namespace stage {

/// The parts that screens are made of, all drawn from the theme. Each is also a kind of part in layouts.

/// `panel`: a window's ground. With a `title` it has a dark band, on whose left a seal may stand and on whose
/// right, with `close`, the round button named "btnClose" that closes the window.
class Panel : public Box {
  public:
    Panel();
    void setTitle(const std::string& text);
    TextField& title();
    void setSeal(const std::string& letter); ///< of the power whose matter it is; "" takes it away
    class Button& closeButton();             ///< made when first asked for
    void setSize(Point size) override;

  private:
    Box* band = nullptr; // what stands in it: the seal's place, the title, the button's place
    Placed<TextField>* heading = nullptr;
    Box *left = nullptr, *right = nullptr;
    Button* close = nullptr;
    void makeBand();
};

/// `plate`: a short text on a ground of its own. Styles: "plate" (a name on the map), "seal", "badge",
/// "card", "hint".
class Plate : public Box {
  public:
    explicit Plate(const std::string& text = "", const std::string& style = "plate");
    void setStyle(const std::string& style);
    TextField& text() { return *field; }

  private:
    Placed<TextField>* field;
};

/// `heading`: a text with a hairline to its right; without a text only the line.
class Heading : public Box {
  public:
    explicit Heading(const std::string& text = "");
    TextField& text() { return *field; }
    Point naturalSize(double availableWidth) const override;
    void draw(Painter& painter) const override;

  private:
    TextField* field;
};

/// `button`: rests, is under the pointer, is pressed, is off. `reason` says why it is off, when the pointer
/// rests on it.
class Button : public Box {
  public:
    Button();
    explicit Button(const std::string& text, const std::string& style = "");
    void setText(const std::string& text);
    const std::string& text() const;
    void setIcon(const std::string& path);   ///< left of the text
    void setStyle(const std::string& style); ///< "", "primary", "close", "tab", "choice", "icon"
    void setOn(bool on, const std::string& reason = "");
    bool isOn() const { return active; }
    const std::string& styleName() const { return style; }
    void setChosen(bool chosen); ///< a tab or a filter that is open
    bool chosen() const { return isChosen; }
    void setBadge(const std::string& text);  ///< a small seal at the corner; empty takes it away
    static std::function<void()> clickSound; ///< heard at every click of any button

    Point naturalSize(double availableWidth) const override;
    void setSize(Point size) override;
    void draw(Painter& painter) const override;
    bool hasGround() const override { return true; }

  protected:
    bool takesPointer(Point local) const override { return bounds().contains(local); }

  private:
    TextField* label;
    DisplayObject* icon = nullptr;
    Plate* badge = nullptr;
    Ref<Plate> hint;
    std::string style, reason;
    const Node* look = nullptr;
    const Skin* skins[5] = {}; // at rest, under the pointer, pressed, off, chosen
    bool active = true, isChosen = false, over = false, pressed = false;
    void refresh();
    void showHint();
};

/// `pages`: as large as the largest of its children, of which it shows one.
class Pages : public Box {
  public:
    void show(int index); ///< counted from 0
    void show(const std::string& name);
    int current() const { return page; }
    Point naturalSize(double availableWidth) const override;
    void setSize(Point size) override;

  private:
    int page = 0;
};

/// `tabs`: buttons of which one is chosen, by the player or by `choose`; emits Change. `pages=NAME` turns the
/// pages of that name in the same layout.
class Tabs : public Box {
  public:
    Tabs();
    std::string pages;
    Button& addTab(const std::string& text, const std::string& name = "");
    void choose(int index); ///< counted from 0; emits nothing
    int chosen() const;
    std::string chosenName() const;
    void draw(Painter& painter) const override;

  private:
    std::vector<Button*> buttons() const;
    void turnPage();
};

/// `switch`: on or off; emits Change.
class Switch : public Box {
  public:
    Switch();
    bool isOn = false;
    void set(bool on);
    Point naturalSize(double availableWidth) const override;
    void draw(Painter& painter) const override;

  protected:
    bool takesPointer(Point local) const override { return bounds().contains(local); }
};

/// `slider`: a value between two ends; emits Change.
class Slider : public Box {
  public:
    Slider();
    double value = 0, from = 0, to = 1, step = 0;
    void set(double newValue);
    Point naturalSize(double availableWidth) const override;
    void draw(Painter& painter) const override;

  protected:
    bool takesPointer(Point local) const override { return bounds().contains(local); }

  private:
    void follow(double x);
};

/// `bar`: how full something is, with a colour that says whether that is good.
class Bar : public Box {
  public:
    Bar();
    double value = 0, full = 1;
    std::string style = "good"; ///< "good", "bad", "plain"
    void set(double newValue, double newFull);
    Point naturalSize(double availableWidth) const override;
    void draw(Painter& painter) const override;
};

/// `value`: caption, figure, and a small change with its sign beside it; below them a dotted line, or with
/// `full` a bar.
class ValueField : public Box {
  public:
    ValueField();
    void set(const std::string& text, const std::string& change = "", bool good = true);
    void setCaption(const std::string& text);
    void setBar(double value, double full, bool good = true);
    TextField& figure() { return *amount; }
    Point naturalSize(double availableWidth) const override;
    void setSize(Point size) override;
    void draw(Painter& painter) const override;
    bool roomForChange = false; ///< keeps it also while there is no change, so that figures line up

  private:
    TextField *caption, *amount, *difference;
    Bar* bar = nullptr;
};

/// `input`: a line, or with a height a page, that the player writes. Emits Change.
class Input : public Box {
  public:
    Input();
    TextField& field() { return *typed; }
    void setText(const std::string& text);
    const std::string& text() const;
    void setHint(const std::string& text); ///< shown while it is empty
    Point naturalSize(double availableWidth) const override;
    void setSize(Point size) override;
    void draw(Painter& painter) const override;
    bool hasGround() const override { return true; }

  protected:
    bool takesPointer(Point local) const override { return bounds().contains(local); }

  private:
    TextField *typed, *hint;
    bool hasFocus = false;
};

/// `scroll`: a window on something larger. Drag, swipe, wheel and the bar at its side move it; a swipe runs
/// out. What is pulled past an end springs back. A press that moves or lasts is no tap for what lies in it.
/// Emits Change.
class ScrollArea : public Box {
  public:
    ScrollArea();
    Box& content() { return *inner; }
    Container& inside() override { return *inner; }
    double position() const { return place; } ///< how much of the content lies before the window
    void scrollTo(double position, bool smoothly = false);
    double contentHeight = 0; ///< 0: as high as the content asks for; sideways its width
    bool horizontal = false;
    double furthest() const; ///< 0 when all of it is in view
    Point naturalSize(double availableWidth) const override;
    void setSize(Point size) override;
    void draw(Painter& painter) const override;

  protected:
    virtual void moved() {} ///< the position has changed
    bool takesPointer(Point local) const override { return bounds().contains(local); }
    void onRemoved() override;
    double room() const { return horizontal ? mySize.x : mySize.y; } ///< of the window, along its way

  private:
    Box* inner;
    double length = 0, place = 0, speed = 0;
    enum class Motion { None, Waiting, Dragging, Bar, Gliding, Sliding } motion = Motion::None;
    double pressedAt = 0, pressedPlace = 0, pressedTime = 0, grip = 0, last = 0, lastTime = 0, goal = 0;
    TimerId following = 0;
    Rect barAt() const;
    double along(Point p) const { return horizontal ? p.x : p.y; }
    void shift(double position);
    void dragBar(double at);
    void follow(Motion way);
    void step();
};

/// `list`: any number of rows of which only those in view exist. `makeRow` fills a box of the row's size each
/// time a row comes into view; what it makes goes when the row leaves.
class ListView : public ScrollArea {
  public:
    ListView();
    double rowHeight = 84;
    std::function<void(Box& row, int index)> makeRow;
    std::function<void(int index)> rowClicked;
    void setCount(int count); ///< also redraws; the position stays where it can
    int count() const { return rowCount; }
    void refresh();
    void setChosen(int index); ///< edged in red; -1: none
    int chosen() const { return chosenRow; }
    void showRow(int index);   ///< scrolls just far enough
    Box* row(int index) const; ///< null while it is out of view
    Point naturalSize(double availableWidth) const override;
    void setSize(Point size) override;

  protected:
    void moved() override;

  private:
    int rowCount = 0, chosenRow = -1;
    std::map<int, Box*> rows;
    void dress(Box& row, int index);
    void dropRows();
};

} // namespace stage
