#include "stage/DisplayObject.h"
#include <cmath>
#include <numbers>

namespace stage {

// Amounts run from -100 to 100, 0 leaves everything as it is.

static constexpr float light[3] = {0.3086f, 0.6094f, 0.0820f}; // how bright red, green and blue look

/// The same factor and offset for every colour.
static ColorMatrix alike(float factor, float offset) {
    return {{factor, 0, 0, 0, offset, 0, factor, 0, 0, offset, 0, 0, factor, 0, offset, 0, 0, 0, 1, 0}};
}

ColorMatrix ColorMatrix::brightness(int amount) {
    return alike(1, float(std::clamp(amount, -100, 100)) * 2.55f);
}

ColorMatrix ColorMatrix::contrast(int amount) {
    float part = float(std::clamp(amount, -100, 100)) / 100;
    float factor = part > 0 ? 1 + 3 * part : 1 + part;
    return alike(factor, 127.5f * (1 - factor)); // middle grey stays
}

ColorMatrix ColorMatrix::saturation(int amount) {
    float part = float(std::clamp(amount, -100, 100)) / 100, keep = part > 0 ? 1 + 2 * part : 1 + part;
    ColorMatrix m = alike(0, 0);
    for (int row = 0; row < 3; ++row)
        for (int from = 0; from < 3; ++from)
            m.value[row * 5 + from] = (1 - keep) * light[from] + (row == from ? keep : 0);
    return m;
}

/// Turns the colours around the grey axis, so that greys stay and everything stays about as bright.
ColorMatrix ColorMatrix::hue(int degrees) {
    double angle = degrees * std::numbers::pi / 180, c = std::cos(angle), s = std::sin(angle) / std::sqrt(3);
    ColorMatrix m = alike(0, 0);
    for (int row = 0; row < 3; ++row)
        for (int from = 0; from < 3; ++from) {
            double turn = from == row ? 0 : from == (row + 1) % 3 ? -s : s;
            m.value[row * 5 + from] = float((1 - c) / 3 + (from == row ? c : 0) + turn);
        }
    return m;
}

} // namespace stage
