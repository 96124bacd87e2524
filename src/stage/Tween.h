#pragma once
#include <functional>
#include <vector>

namespace stage {

enum class Ease { Linear, SineIn, SineOut, SineInOut, QuadIn, QuadOut, QuadInOut, CubicIn, CubicOut, CubicInOut,
                  BackIn, BackOut, ElasticOut, BounceOut, ExpoOut };
double eased(Ease curve, double t); ///< both from 0 to 1

enum class Property { X, Y, ScaleX, ScaleY, Rotation, Alpha, Width, Height };
struct Goal {
    Property property;
    double value;
};

/// What `DisplayObject::tween` takes. A newer tween of the same property replaces the older one.
struct Tween {
    double seconds = 0.2;
    std::vector<Goal> goals;
    Ease ease = Ease::QuadOut;
    double delay = 0;
    std::function<void()> done = nullptr;
    std::function<void()> step = nullptr; ///< after every change
};

} // namespace stage
