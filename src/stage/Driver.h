#pragma once
#include "stage/Stage.h"
#include <stdexcept>

namespace stage {

/// Plays the program as a person would, without a display: finds parts by name or by what is written on them,
/// taps, drags, types, waits, and writes any moment to a picture. Every step lets the clock run as it would
/// for a player.
class Driver {
  public:
    explicit Driver(Stage& stage) : stage(stage) {}

    /// What stops a test: a step that a player couldn't take, in words.
    struct Stuck : std::runtime_error {
        using runtime_error::runtime_error;
    };

    /// A part that a player can see: shown, and in view. The topmost one of that name; "mList/row3/mName"
    /// walks down.
    DisplayObject* find(const std::string& name) const;
    DisplayObject*
    findText(const std::string& shown) const; ///< the topmost part on which this text stands, or stands in
    bool sees(const std::string& nameOrText) const;

    /// These stop the test with a message and a picture when the part isn't there, is covered or is off.
    void tap(const std::string& nameOrText);
    void tap(Point p); ///< in pixels of the stage; two on one spot are slow ones
    void doubleTap(const std::string& nameOrText);
    void doubleTap(Point p);
    void rightClick(Point p);
    void drag(Point from, Point to, double seconds = 0.3);
    void scroll(const std::string& name, int notches); ///< up is positive
    void type(const std::string& text);
    void back();
    void wait(double seconds);
    bool waitFor(const std::string& nameOrText, double seconds = 10); ///< false when it didn't come
    bool waitUntil(const std::function<bool()>& condition, double seconds = 10);
    void picture(const std::string&
                     path); ///< PNG, below the folder in the variable PICTURES; without it none is drawn

    /// What a look at the picture would find first: texts that are cut, run into one another, are half
    /// covered or leave the stage. Empty when all is well. `within` looks only at one part, such as a window
    /// above a crowded map.
    std::vector<std::string> textFaults(const std::string& within = "") const;

    /// A point in which a tap reaches the object, if there is one: others may lie over its middle, and a
    /// group has gaps.
    std::optional<Point> reach(const DisplayObject& object) const;

  private:
    Stage& stage;
    DisplayObject& need(const std::string& nameOrText);
    [[noreturn]] void stuck(const std::string& why);
    void click(Point p);
    Point placeToTap(DisplayObject& object, const std::string& name);
};

} // namespace stage
