#pragma once
#include "stage/Stage.h"

namespace stage {

/// Plays the program as a person would, without a display: finds parts by name or by what is written on them, taps,
/// drags, types, waits, and writes any moment to a picture. Every step lets the clock run as it would for a player.
class Driver {
  public:
    explicit Driver(Stage& stage) : stage(stage) {}

    /// A part that a player can see: shown, not covered by a removed or hidden parent. "list/row3/mName" walks down.
    DisplayObject* find(const std::string& name) const;
    DisplayObject* findText(const std::string& shown) const; ///< the topmost part on which this text stands
    bool sees(const std::string& nameOrText) const;

    /// These stop the test with a message and a picture when the part isn't there, is covered or is off.
    void tap(const std::string& nameOrText);
    void tap(Point p);
    void rightClick(Point p);
    void drag(Point from, Point to, double seconds = 0.3);
    void scroll(const std::string& name, int notches);
    void type(const std::string& text);
    void key(int code);
    void back();
    void wait(double seconds);
    bool waitFor(const std::string& nameOrText, double seconds = 10); ///< false when it didn't come
    bool waitUntil(const std::function<bool()>& condition, double seconds = 10);
    void picture(const std::string& path); ///< PNG, relative to the folder of the environment variable PICTURES

    /// Text fields whose text is cut, or that leave the stage: what a look at the picture would find first.
    std::vector<std::string> textFaults() const;

  private:
    Stage& stage;
};

} // namespace stage
