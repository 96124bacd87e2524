#pragma once
#include <cstdint>
#include <functional>
#include <memory>

namespace stage {

using TimerId = std::uint64_t;

/// The one clock of the program. Timers, frames and tweens run on it, so a test or a measurement that moves
/// it by hand lets ten days of animation pass in milliseconds. Everything runs on one thread.
class Clock {
  public:
    static Clock& main();

    double now() const; ///< milliseconds since the start or the last `reset`

    /// Calls `action` once, `ms` from now; `every` again and again. At least a millisecond passes, so that a
    /// chain of timers never stops the time. What belongs to an object on the stage is better started through
    /// `DisplayObject::after` and `every`, which end with the object.
    TimerId after(double ms, std::function<void()> action);
    TimerId every(double ms, std::function<void()> action);
    /// Calls `action` at the end of every tick, when its timers have fired: for what follows the display
    /// instead of the clock, and for what other threads hand over.
    TimerId everyTick(std::function<void()> action);
    void cancel(TimerId timer); ///< safe at any moment, also inside the timer's own action
    bool running(TimerId timer) const;

    /// Lets time pass: every timer due fires in the order of its time, and sees `now()` at exactly that time.
    void advance(double ms);
    /// Runs `action` at the end of this tick, after everything that is under way: the place where removed
    /// things die.
    void atEndOfTick(std::function<void()> action);
    /// While one of these lives, a tick that ends inside it leaves the removed things alone.
    struct UnderWay {
        UnderWay();
        ~UnderWay();
    };
    void endTick(); ///< what `advance` does last; for whoever ends outside a tick
    void reset();   ///< forgets all timers and begins at 0; for tests

  private:
    Clock();
    ~Clock();
    struct State;
    std::unique_ptr<State> state;
};

} // namespace stage
