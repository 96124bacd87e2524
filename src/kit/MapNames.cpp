#include "kit/MapNames.h"
#include <algorithm>
#include <cmath>
#include <numbers>

using namespace stage;

void MapNames::keep(const std::vector<Point>& line) {
    for (std::size_t i = 1; i < line.size(); ++i) lines.push_back({line[i - 1], line[i]});
}

/// How much of the line from `a` to `b` lies in the box.
static double lengthWithin(const Rect& box, Point a, Point b) {
    double from = 0, to = 1;
    auto cut = [&](double start, double way, double low, double high) {
        if (std::abs(way) < 1e-9) return start > low && start < high;
        const double first = (low - start) / way, second = (high - start) / way;
        from = std::max(from, std::min(first, second)), to = std::min(to, std::max(first, second));
        return from < to;
    };
    const Point way = b - a;
    return cut(a.x, way.x, box.x, box.right()) && cut(a.y, way.y, box.y, box.bottom())
               ? (to - from) * std::hypot(way.x, way.y)
               : 0;
}

Rect MapNames::place(Point place, Point name, double gap) {
    constexpr int directions = 16, rings = 5;
    Rect best;
    double least = 1e18;
    for (int ring = 0; ring < rings; ++ring)
        for (int i = 0; i < directions; ++i) {
            const double angle = (0.25 + double(i) / directions) * 2 * std::numbers::pi; // first below
            const double away = gap + ring * name.y * 0.7;
            const Point middle =
                place + Point{std::cos(angle) * (name.x / 2 + away), std::sin(angle) * (name.y / 2 + away)};
            const Rect box{middle.x - name.x / 2, middle.y - name.y / 2, name.x, name.y};
            if (box.x < 0 || box.y < 0 || box.right() > size.x || box.bottom() > size.y ||
                std::ranges::any_of(taken, [&](const Rect& other) { return box.touches(other); }))
                continue;
            double cost = ring * name.y;
            for (auto& [a, b] : lines)
                if (cost < least) cost += 2 * lengthWithin(box, a, b);
            if (cost < least) least = cost, best = box;
        }
    if (!best.empty()) taken.push_back(best);
    return best;
}

Point MapNames::nearest(const Rect& name, Point place) {
    return {std::clamp(place.x, name.x, name.right()), std::clamp(place.y, name.y, name.bottom())};
}
