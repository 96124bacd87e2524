#pragma once
#include "stage/Geometry.h"
#include <functional>
#include <string>

namespace stage {

class DisplayObject;

enum class Event {
    Press,
    Release,         // where the pointer is
    ReleaseAnywhere, // goes to the object that was pressed, wherever the pointer is by now
    Move,            // while the pointer is down it goes to the object that was pressed: that makes a drag
    Click,           // pressed and released on the same object, unless `Stage::cancelClick` made it a drag
    RightClick,
    Wheel,
    RollOver,
    RollOut, // every object on its own; these don't go up
    KeyDown,
    KeyUp,  // go to the focused object and from there up to the stage
    Back,   // the back key or Esc that nobody stopped, or a right click that nobody took; goes to the stage
    Quit,   // the player closes the window; goes to the stage, and whoever stops it keeps the program running
    Change, // a text, a switch, a scroll position or a choice changed by the player
    FocusIn,
    FocusOut,
    Added,
    Removed, // on the stage, off the stage
    Resize,  // the stage got another size; goes to every object that listens
    Frame,   // at the stage's frame rate, while the object is on the stage
};

/// What happened, as its handler sees it. Pointer events go to the deepest object under the pointer and from
/// there up through its parents until somebody calls `stop`.
struct EventInfo {
    Event type;
    DisplayObject* target = nullptr; ///< where it happened; the handler's own object may be a parent of it
    Point local;                     ///< in the coordinates of the handler's object
    Point stage;                     ///< in pixels of the stage
    int wheel = 0;                   ///< notches, up is positive
    int key = 0;                     ///< SDL key code
    bool control = false, shift = false;
    bool held = false; ///< the key is still down from before
    bool again = false; ///< of a click: the second of a double click
    bool stopped = false;
    void stop() { stopped = true; }
};

using Handler = std::function<void(EventInfo&)>;
using ListenerId = std::uint64_t;

} // namespace stage
