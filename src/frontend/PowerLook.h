#pragma once
#include <functional>
#include <string>
#include <vector>

class Influence;
namespace stage {
class Box;
}

/// By what a power is known on the map.
struct PowerLook {
    std::string name, flag, color, letter; ///< `letter`: its colour
    PowerLook() = default;
    explicit PowerLook(const Influence& power);
    void applyTo(Influence& power) const;
    std::string refusal() const;
    static constexpr int longestName = 6;
    static const std::vector<std::string> dyes; ///< what flags are coloured with
};
/// Its name, flag and colours to choose from, in a row of the layout; `then` gets each change.
void showPowerLook(stage::Box& place, const PowerLook& look, std::function<void(const PowerLook&)> then);
