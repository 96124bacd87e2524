#pragma once
#include "Figures.h"
#include <functional>
#include <map>
#include <set>
#include <string>

/// Pages of 960 x 540: a ground, the hour and the weather, and what stands there on its feet.
namespace art {

inline constexpr double PageWide = 960, PageHigh = 540, PageFoot = 462;

/// The grounds by name (grounds.cpp paints them): "river", "hall", "steppe" …
const std::map<std::string, std::function<void(Canvas&)>>& grounds();
void hour(Canvas& c, const std::set<std::string>& words,
          bool indoors); ///< before the persons, so that faces stay bright
void weather(Canvas& c, const std::set<std::string>& words); ///< over everything

/// One word of a scene: `banner:汉@420,430,1.5`.
struct Thing {
    std::string kind, sign;
    double x, y, size;
    bool left;
    Pose pose;
};

/// What can stand in a scene beside persons, on the point (0, 0), some 100 to 200 high.
const std::map<std::string, std::function<void(Canvas&, const Thing&)>>& things();

} // namespace art
