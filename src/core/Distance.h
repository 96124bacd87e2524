#pragma once
#include "stage/Geometry.h"
#include <cmath>
#include <optional>

/// Of the map in its pixels, or of the cells that ways are found over.
struct MapPoint {
    int x = 0, y = 0;
};

/// Distances in map pixels; 500 make a day's travel.
inline double getMathSQRT(double v) { return v > 0 ? std::sqrt(v) : 0; }
inline double getLineDistance(double dx, double dy) { return std::sqrt(dx * dx + dy * dy); }
inline bool isHit(double x1, double y1, double x2, double y2, double range) {
    return getLineDistance(x1 - x2, y1 - y2) <= range;
}
int getDays4Distance(int x1, int x2, int y1, int y2); ///< both x first, then both y

/// Segments that lie on one line do not cross.
bool isLineSegmentCross(stage::Point p1, stage::Point p2, stage::Point p3, stage::Point p4);
std::optional<stage::Point> getCrossPoint(stage::Point p1, stage::Point p2, stage::Point p3, stage::Point p4);
