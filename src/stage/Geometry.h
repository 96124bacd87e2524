#pragma once
#include <algorithm>
#include <cstdint>

namespace stage {

struct Point {
    double x = 0, y = 0;
    friend Point operator+(Point a, Point b) { return {a.x + b.x, a.y + b.y}; }
    friend Point operator-(Point a, Point b) { return {a.x - b.x, a.y - b.y}; }
    friend Point operator*(Point a, double k) { return {a.x * k, a.y * k}; }
    friend bool operator==(Point, Point) = default;
};

struct Rect {
    double x = 0, y = 0, width = 0, height = 0;
    double right() const { return x + width; }
    double bottom() const { return y + height; }
    bool empty() const { return width <= 0 || height <= 0; }
    bool contains(Point p) const { return p.x >= x && p.y >= y && p.x < right() && p.y < bottom(); }
    bool touches(const Rect& r) const {
        return x < r.right() && r.x < right() && y < r.bottom() && r.y < bottom();
    }
    /// The smallest rectangle around both; an empty one counts for nothing.
    Rect around(const Rect& r) const {
        if (empty()) return r;
        if (r.empty()) return *this;
        double left = std::min(x, r.x), top = std::min(y, r.y);
        return {left, top, std::max(right(), r.right()) - left, std::max(bottom(), r.bottom()) - top};
    }
    friend bool operator==(const Rect&, const Rect&) = default;
};

/// Maps (x, y) to (a x + c y + tx, b x + d y + ty).
struct Matrix {
    double a = 1, b = 0, c = 0, d = 1, tx = 0, ty = 0;
    Point apply(Point p) const { return {a * p.x + c * p.y + tx, b * p.x + d * p.y + ty}; }
    Rect apply(const Rect& r) const;
    Matrix inverse() const;
    /// This one first, then `outer`.
    Matrix then(const Matrix& outer) const;
};

/// 0xRRGGBB, as everywhere in layouts and tables; opacity is always a separate number from 0 to 1.
using Color = std::uint32_t;

} // namespace stage
