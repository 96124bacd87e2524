#pragma once
#include "Scenery.h"
#include <string>
#include <vector>

/// The map of the old world from Rome to the eastern sea, as wide and high as this.
namespace art {

inline constexpr Point OldWorld{1800, 830};
Point placeOf(const std::string& text); ///< where longitude and latitude, written "109,34.3", lie on it
std::vector<Point> pointsOf(const std::string& text);
void drawOldWorld(Canvas& c, const std::string& coasts);

} // namespace art
