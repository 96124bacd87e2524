#pragma once
#include <functional>
#include <vector>

namespace stage {

class DisplayObject;

enum class Ease {
    Linear,
    SineIn,
    SineOut,
    SineInOut,
    QuadIn,
    QuadOut,
    QuadInOut,
    CubicIn,
    CubicOut,
    CubicInOut,
    CircIn,
    CircOut,
    CircInOut,
    BackIn,
    BackOut,
    ElasticOut,
    BounceOut,
    ExpoOut
};
double eased(Ease curve, double t); ///< `t` from 0 to 1; the curves begin at 0 and end at 1

enum class Motion { X, Y, ScaleX, ScaleY, Rotation, Alpha, Width, Height };
struct Goal {
    Motion property;
    double value;
};

/// What `DisplayObject::tween` takes. A newer tween of the same property replaces the older one, which goes
/// on with its other properties; when none is left it ends without calling `done`.
struct Tween {
    double seconds = 0.2;
    std::vector<Goal> goals;
    Ease ease = Ease::QuadOut;
    double delay = 0;
    std::function<void()> done = nullptr;
    std::function<void()> step = nullptr; ///< after every change
};

/// All tweens under way. They follow the display: values change at every tick and before every frame event,
/// and reach their goals at exactly the right time of the clock.
namespace tweens {
void start(DisplayObject& object, Tween tween);
void stop(DisplayObject& object);
void update();
} // namespace tweens

} // namespace stage
