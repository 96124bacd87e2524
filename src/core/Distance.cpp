#include "core/Distance.h"
#include "core/Constants.h"
#include "core/Numbers.h"

int getDays4Distance(int x1, int x2, int y1, int y2) {
    return cut(getLineDistance(double(x1) - x2, double(y1) - y2) / DAY_DISTANCE);
}

/// On which side of the line through a and b does c lie: a whole number, 0 on the line.
static int side(stage::Point a, stage::Point b, stage::Point c) {
    return cut(a.x * (c.y - b.y) + b.x * (a.y - c.y) + c.x * (b.y - a.y));
}

bool isLineSegmentCross(stage::Point p1, stage::Point p2, stage::Point p3, stage::Point p4) {
    // A point on the line counts with the positive side, so that of two roads that meet at a corner one is
    // crossed.
    auto together = [](int u, int v) { return (u || v) && (u < 0) == (v < 0); };
    int u = side(p1, p2, p3), v = side(p1, p2, p4), s = side(p3, p4, p1), t = side(p3, p4, p2);
    if (!u && !v && !s && !t) return false;
    return !together(u, v) && !together(s, t);
}

std::optional<stage::Point> getCrossPoint(stage::Point p1, stage::Point p2, stage::Point p3,
                                          stage::Point p4) {
    if (!isLineSegmentCross(p1, p2, p3, p4)) return std::nullopt;
    stage::Point a = p2 - p1, b = p4 - p3, between = p3 - p1;
    double turn = a.x * b.y - a.y * b.x;
    if (turn == 0) return std::nullopt;
    return p1 + a * ((between.x * b.y - between.y * b.x) / turn);
}
