/*
 * Turns rectangles, ellipses, lines and polygons into triangle meshes with soft edges, and tests
 * points against the same pieces. `add` gives a piece made of points its box, which bounds, hit
 * tests and colour runs then use. `draw` makes an `Outline` from a piece, and `Builder` turns that
 * into rings of corners and joins them with triangles. The mesh stays with its piece until the
 * scale changes or, for an upright rectangle, its place on the screen.
 */
#include "stage/Shape.h"
#include <cmath>
#include <numbers>
#include <numeric>

namespace stage {

/// A point of an outline, and where one unit of widening moves it.
struct Rim {
    // `out` can be longer than 1: at a sharp corner or a bend it reaches far enough that both
    // sides next to the point move by one unit.
    Point at, out;
};
using Outline = std::vector<Rim>;

/// Collects triangles. Edges run out over one pixel, which makes them smooth without help from the graphics
/// card.
struct Builder {
    Mesh& mesh;
    const Shape::Style& style;
    Rect box;     // the colour runs from its top to its bottom
    double pixel; // in the mesh's coordinates

    int corner(Point p, bool line, double alpha) {
        Color color = line ? *style.line : *style.fill,
              below = line ? color : style.fillBottom.value_or(color);
        double t = box.height > 0 ? std::clamp((p.y - box.y) / box.height, 0.0, 1.0) : 0;
        auto part = [&](int shift) {
            return float(((color >> shift & 255) * (1 - t) + (below >> shift & 255) * t) / 255);
        };
        mesh.corners.push_back({float(p.x), float(p.y), part(16), part(8), part(0),
                                float(alpha * (line ? style.lineAlpha : style.fillAlpha))});
        return int(mesh.corners.size()) - 1;
    }
    void triangle(int a, int b, int c) {
        for (int i : {a, b, c}) mesh.triangles.push_back(std::uint16_t(i));
    }
    void band(const std::vector<int>& a, const std::vector<int>& b, bool closed) {
        for (std::size_t i = 0; i + (closed ? 0 : 1) < a.size(); ++i) {
            std::size_t next = (i + 1) % a.size();
            triangle(a[i], b[i], a[next]);
            triangle(a[next], b[i], b[next]);
        }
    }
    std::vector<int> ring(const Outline& outline, double wider, bool line, double alpha) {
        std::vector<int> corners;
        for (auto& rim : outline) corners.push_back(corner(rim.at + rim.out * wider, line, alpha));
        return corners;
    }

    // The solid part ends half a pixel inside the outline, and a band fades to nothing half a
    // pixel outside. On whole pixels that ramp runs from one pixel's middle to the next, so the
    // edge stays sharp. The fan from the first corner needs a convex outline.
    void fill(const Outline& outline, bool convex) {
        auto inner = ring(outline, -pixel / 2, false, 1);
        if (convex)
            for (std::size_t i = 2; i < inner.size(); ++i) triangle(inner[0], inner[i - 1], inner[i]);
        else cutEars(outline, inner);
        band(inner, ring(outline, pixel / 2, false, 0), true);
    }
    /// Between two outlines of as many points; a line is the band between its own sides.
    void stroke(const Outline& outer, const Outline& inner, double outside, double inside, bool closed,
                double alpha) {
        // Four rings from the outside in, with alpha 0, `alpha`, `alpha`, 0. For a width of 3 and
        // a pixel of 1 they lie at 2, 1, -1 and -2; at a width of 1 the middle two coincide.
        auto a = ring(outer, outside + pixel / 2, true, 0), b = ring(outer, outside - pixel / 2, true, alpha);
        auto c = ring(inner, inside + pixel / 2, true, alpha), d = ring(inner, inside - pixel / 2, true, 0);
        band(a, b, closed), band(b, c, closed), band(c, d, closed);
    }
    void cutEars(const Outline& outline, const std::vector<int>& corners);
};

static double cross(Point a, Point b) { return a.x * b.y - a.y * b.x; }

/// Fills an outline with bays, by cutting off one convex corner after another.
void Builder::cutEars(const Outline& outline, const std::vector<int>& corners) {
    // Points not yet cut off. `corners` must match `outline` one for one: tests use the true
    // points, triangles the corners drawn inward.
    std::vector<std::size_t> left(outline.size());
    std::iota(left.begin(), left.end(), 0);
    double area = 0;
    for (std::size_t i = 0; i < left.size(); ++i)
        area += cross(outline[i].at, outline[(i + 1) % left.size()].at);
    // The sign of the area tells which way round the points go; with it a convex turn is positive
    // either way.
    double side = area < 0 ? -1 : 1;
    auto isEar = [&](Point a, Point b, Point c) {
        double turn = side * cross(b - a, c - b);
        if (turn <= 0) return turn == 0; // lies on a line, or doubles its neighbour
        for (std::size_t other : left) {
            Point p = outline[other].at;
            // Rounded turns put several rims on one point, and such twins mustn't block the cut.
            if (p == a || p == b || p == c) continue;
            if (side * cross(b - a, p - a) >= 0 && side * cross(c - b, p - b) >= 0 &&
                side * cross(a - c, p - c) >= 0)
                return false;
        }
        return true;
    };
    while (left.size() > 2) {
        std::size_t count = left.size(), ear = 0;
        auto neighbour = [&](std::size_t i, std::size_t way) { return left[(i + way) % count]; };
        while (ear < count && !isEar(outline[neighbour(ear, count - 1)].at, outline[left[ear]].at,
                                     outline[neighbour(ear, 1)].at))
            ++ear;
        if (ear == count) ear = 0; // the outline crosses itself: any cut is as good
        triangle(corners[neighbour(ear, count - 1)], corners[left[ear]], corners[neighbour(ear, 1)]);
        left.erase(left.begin() + std::ptrdiff_t(ear));
    }
}

/// How many pieces make a quarter of a circle look round.
static int quarterSteps(double radius, double pixel) {
    // The steps grow with the root of the radius in pixels: 16 pixels give ceil(4 * 1.1) = 5.
    return std::clamp(int(std::ceil(std::sqrt(radius / pixel) * 1.1)), 2, 40);
}

// Runs from the top right corner down and round to the top left, with `steps` + 1 points at each.
// Equal `steps` give outlines of equal length, which `stroke` needs.
static Outline roundRect(const Rect& r, double radius, int steps) {
    Outline outline;
    radius = std::clamp(radius, 0.0, std::min(r.width, r.height) / 2);
    const Point middles[4] = {{r.right() - radius, r.y + radius},
                              {r.right() - radius, r.bottom() - radius},
                              {r.x + radius, r.bottom() - radius},
                              {r.x + radius, r.y + radius}};
    for (int corner = 0; corner < 4; ++corner)
        for (int i = 0; i <= steps; ++i) {
            double angle = (corner - 1 + double(i) / std::max(steps, 1)) * std::numbers::pi / 2;
            Point out{std::cos(angle), std::sin(angle)};
            Point sharp{corner < 2 ? 1.0 : -1.0, corner == 1 || corner == 2 ? 1.0 : -1.0};
            outline.push_back({middles[corner] + out * radius, radius > 0 ? out : sharp});
        }
    return outline;
}

static Outline ellipse(const Rect& r, double pixel) {
    Outline outline;
    double across = r.width / 2, down = r.height / 2;
    int steps = 4 * quarterSteps(std::max(across, down), pixel);
    for (int i = 0; i < steps; ++i) {
        double angle = 2 * std::numbers::pi * i / steps, x = std::cos(angle), y = std::sin(angle);
        // This is square to the curve, not the way from the middle: with 20 across and 10 down,
        // the point at 45 degrees leads out along (10, 20).
        Point out{x * down, y * across};
        double length = std::max(std::hypot(out.x, out.y), 1e-9);
        outline.push_back({{r.x + across * (1 + x), r.y + down * (1 + y)}, out * (1 / length)});
    }
    return outline;
}

static Outline through(const std::vector<Point>& given, bool closed) {
    std::vector<Point> points;
    // Neighbouring doubles have to go, because `normal` divides by the distance between two
    // points.
    for (Point p : given)
        if (points.empty() || p != points.back()) points.push_back(p);
    if (closed && points.size() > 1 && points.front() == points.back()) points.pop_back();
    std::size_t count = points.size();
    if (count < 2) return {};
    double area = 0;
    for (std::size_t i = 0; closed && i < count; ++i) area += cross(points[i], points[(i + 1) % count]);
    double side = area < 0 ? -1 : 1; // so that `out` leads outward
    auto normal = [&](std::size_t from, std::size_t to) {
        Point way = points[to] - points[from];
        double length = std::hypot(way.x, way.y);
        return Point{way.y / length * side, -way.x / length * side};
    };
    Outline outline;
    for (std::size_t i = 0; i < count; ++i) {
        bool first = !closed && i == 0, last = !closed && i + 1 == count;
        Point before = first ? normal(0, 1) : normal((i + count - 1) % count, i);
        Point after = last ? before : normal(i, (i + 1) % count);
        Point sum = before + after;
        // The square is 4 on a straight run, 2 at a right angle and 0 when the path turns back.
        // Multiplying the sum by 2 / square makes it reach one unit along both normals; on a
        // straight run that halves a vector of length 2.
        double square = sum.x * sum.x + sum.y * sum.y;
        if (square > 2) {
            outline.push_back({points[i], sum * (2 / square)});
            continue;
        }
        // A sharp turn would shoot out far; it is rounded instead.
        outline.push_back({points[i], before});
        // When the path nearly turns back, the sum is too short to give a direction.
        if (square > 0.01) outline.push_back({points[i], sum * (1 / std::sqrt(square))});
        outline.push_back({points[i], after});
    }
    return outline;
}

Shape& Shape::add(Piece piece) {
    if (!piece.points.empty()) {
        Point low = piece.points[0], high = low;
        for (Point p : piece.points) {
            low = {std::min(low.x, p.x), std::min(low.y, p.y)};
            high = {std::max(high.x, p.x), std::max(high.y, p.y)};
        }
        // A line's box includes its width; a polygon's keeps to its points, even with an outline.
        double more = piece.kind == Piece::Line ? piece.style.lineWidth / 2 : 0;
        piece.box = {low.x - more, low.y - more, high.x - low.x + 2 * more, high.y - low.y + 2 * more};
    }
    pieces.push_back(std::move(piece));
    return *this;
}

Shape& Shape::rect(const Rect& r, const Style& style, double corner) {
    return add({Piece::Rectangle, r, {}, style, corner});
}
Shape& Shape::ellipse(const Rect& r, const Style& style) { return add({Piece::Ellipse, r, {}, style}); }
Shape& Shape::line(std::vector<Point> points, const Style& style) {
    return add({Piece::Line, {}, std::move(points), style});
}
Shape& Shape::polygon(std::vector<Point> points, const Style& style) {
    return add({Piece::Polygon, {}, std::move(points), style});
}
void Shape::clear() { pieces.clear(); }

std::optional<Rect> Shape::plainRect() const {
    if (pieces.size() != 1 || pieces[0].kind != Piece::Rectangle || pieces[0].corner > 0) return {};
    return pieces[0].box;
}

Rect Shape::bounds() const {
    Rect all;
    for (auto& piece : pieces) all = all.around(piece.box);
    return all;
}

bool Shape::Piece::hits(Point p) const {
    if (kind == Line) {
        double reach = std::max(style.lineWidth / 2, 1.0);
        for (std::size_t i = 1; i < points.size(); ++i) {
            Point way = points[i] - points[i - 1], to = p - points[i - 1];
            double square = way.x * way.x + way.y * way.y;
            double t = square > 0 ? std::clamp((to.x * way.x + to.y * way.y) / square, 0.0, 1.0) : 0;
            Point miss = to - way * t;
            if (std::hypot(miss.x, miss.y) <= reach) return true;
        }
        return false;
    }
    if (!box.contains(p)) return false;
    if (kind == Polygon) {
        bool inside = false;
        // Counts the sides to the right of the point; an odd number means inside. Level sides fail
        // the first comparison, so the divisor can't be 0.
        for (std::size_t i = 0, j = points.size() - 1; i < points.size(); j = i++)
            if ((points[i].y > p.y) != (points[j].y > p.y) &&
                p.x < (points[j].x - points[i].x) * (p.y - points[i].y) / (points[j].y - points[i].y) +
                          points[i].x)
                inside = !inside;
        return inside;
    }
    // An ellipse counts as four corners that fill the box. With a corner of 8, a point 2 from the
    // left and the top has x = y = (8 - 2) / 8 = 0.75, and the squares add up to 1.125: a miss.
    double across = kind == Ellipse ? box.width / 2 : std::min(corner, box.width / 2);
    double down = kind == Ellipse ? box.height / 2 : std::min(corner, box.height / 2);
    // How far the point lies in a corner, in parts of its radius.
    double x = std::max({box.x + across - p.x, p.x - box.right() + across, 0.0}) / std::max(across, 1e-9);
    double y = std::max({box.y + down - p.y, p.y - box.bottom() + down, 0.0}) / std::max(down, 1e-9);
    return x * x + y * y <= 1;
}

bool Shape::hitsShape(Point local) const {
    for (auto& piece : pieces)
        if (piece.hits(local)) return true;
    return false;
}

void Shape::draw(Painter& painter) const {
    const Matrix& m = painter.matrix();
    double scale = painter.scale();
    if (scale <= 0) return;
    for (auto& piece : pieces) {
        const Style& style = piece.style;
        bool snapped = piece.kind == Piece::Rectangle && m.b == 0 && m.c == 0;
        // What the mesh depends on: the scale alone, or the rounded place of an upright rectangle.
        // The height keeps the two apart, being 0 here and at least 1 there.
        Rect place = {0, 0, scale, 0};
        if (snapped) {
            Rect r = m.apply(piece.box);
            place = {std::round(r.x), std::round(r.y), 0, 0};
            // Rounds both edges, not the width, so that neighbours meet: 10.4 to 20.6 becomes 10
            // to 21.
            place.width = std::max(std::round(r.right()) - place.x, 1.0);
            place.height = std::max(std::round(r.bottom()) - place.y, 1.0);
        }
        if (piece.mesh.corners.empty() || piece.madeFor != place) {
            piece.madeFor = place;
            piece.mesh = {};
            double pixel = snapped ? 1 : 1 / scale, width = style.lineWidth, thin = 1;
            if (snapped) width *= scale;
            // A line of 0.7 pixels is drawn one pixel wide at 0.7 of its alpha; the factor doesn't
            // fall below 0.5.
            if (width < pixel) thin = std::max(width / pixel, 0.5), width = pixel; // faint rather than gone
            Builder builder{piece.mesh, style, snapped ? place : piece.box, pixel};
            if (piece.kind == Piece::Rectangle) {
                double radius = snapped ? piece.corner * scale : piece.corner,
                       line = snapped ? std::round(width) : width;
                // Taken once from the edge's own radius, so that both sides of the line get as
                // many points.
                int steps = radius > 0 ? quarterSteps(radius, pixel) : 0;
                const Rect& r = builder.box;
                auto outline = [&](double wider) {
                    Rect wide{r.x - wider, r.y - wider, r.width + 2 * wider, r.height + 2 * wider};
                    return roundRect(wide, steps ? std::max(radius + wider, 1e-3) : 0, steps);
                };
                if (style.fill) builder.fill(outline(0), true);
                // Whole pixels on either side: a line of 3 has 1 outside the edge and 2 inside, a
                // line of 1 lies wholly inside.
                double outside = snapped ? std::floor(line / 2) : line / 2;
                if (style.line) builder.stroke(outline(outside), outline(outside - line), 0, 0, true, thin);
            } else {
                bool closed = piece.kind != Piece::Line;
                Outline outline = piece.kind == Piece::Ellipse ? stage::ellipse(piece.box, pixel)
                                                               : through(piece.points, closed);
                if (outline.size() < 2) continue;
                if (style.fill && closed) builder.fill(outline, piece.kind == Piece::Ellipse);
                if (style.line) builder.stroke(outline, outline, width / 2, -width / 2, closed, thin);
            }
        }
        // A snapped mesh has already been through the matrix, the others have not; the flag tells
        // them apart.
        painter.mesh(piece.mesh, snapped);
    }
}

} // namespace stage
