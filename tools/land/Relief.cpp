/*
 * Draws mountains, hills and tilled fields as washes of colour with ink over them. Each drawing
 * starts its own Chance from the seed stored in the thing, so the same thing comes out alike
 * whenever it is drawn. That holds only while the draws keep their order: a new draw in the middle
 * changes all that follow it. Outlines are built first as lines, filled with a wash that fades
 * towards the foot, and then inked on top.
 */
#include "Noise.h"
#include "Scene.h"
#include <algorithm>
#include <cmath>

namespace land {

using art::Canvas;
using art::Chance;
using art::Color;

// Fills the shape with a gradient that runs from top to bottom of the given range, not of the
// shape: full colour at top, 92% of its alpha at the share `holds`, nothing at bottom. Destroying
// the pattern at the end drops only this function's reference, since cairo keeps its own while the
// pattern is the source.
static void runOut(Canvas& canvas, const Line& shape, double top, double bottom, Color color, double holds) {
    cairo_t* pen = canvas.cairo();
    cairo_pattern_t* fade = cairo_pattern_create_linear(0, top, 0, bottom);
    cairo_pattern_add_color_stop_rgba(fade, 0, color.r, color.g, color.b, color.a);
    cairo_pattern_add_color_stop_rgba(fade, holds, color.r, color.g, color.b, color.a * 0.92);
    cairo_pattern_add_color_stop_rgba(fade, 1, color.r, color.g, color.b, 0);
    cairo_new_path(pen);
    for (Point point : shape) cairo_line_to(pen, point.x, point.y);
    cairo_close_path(pen);
    cairo_set_source(pen, fade);
    cairo_fill(pen);
    cairo_pattern_destroy(fade);
}

/// One slope from the foot to the top, with the steps and overhangs of rock.
static Line slope(Point foot, Point top, double size, Chance& chance) {
    std::vector<Point> corners{foot};
    int steps = 4 + chance.below(3);
    double hollow = chance.real(0.03, 0.12);
    for (int i = 1; i < steps; i++) {
        // The jitter of 0.2 of a step either way is less than half a step, so t still rises from
        // corner to corner.
        double t = (i + chance.real(-0.2, 0.2)) / steps,
               bend = std::sin(t * M_PI) * hollow; // hollow below, steep above
        // Halfway up, with a hollow of 0.1, the bend is 0.1: the point has gone 55% of the way
        // sideways but only 40% of the way up.
        Point at{foot.x + (top.x - foot.x) * (t + bend * 0.5), foot.y + (top.y - foot.y) * (t - bend)};
        corners.push_back(at + Point{chance.real(-0.03, 0.03), chance.real(-0.034, 0.034)} * size);
    }
    corners.push_back(top);
    return art::curve(corners);
}

// Paints from back to front: a pale ground that covers what stands behind, the wash, the shaded
// flank, brush strokes, the ridge line and last the pines. The foot lies at y and the top one size
// above it, which Thing::reach relies on for its box.
void drawPeak(Canvas& canvas, const Thing& peak, const Ground& ground) {
    Chance chance(peak.seed);
    double size = peak.size, x = peak.x, y = peak.y;
    double left = size * chance.real(0.56, 0.86), right = size * chance.real(0.56, 0.86),
           lean = size * chance.real(-0.12, 0.12);
    Point top{x + lean, y - size};
    Line up = slope({x - left, y + chance.real(-2, 5)}, top, size, chance);
    Line down = slope({x + right, y + chance.real(-2, 5)}, top, size, chance);
    // Both slopes are made from foot to top; turning the right one round lets the ridge run from
    // the left foot over the top to the right foot.
    std::reverse(down.begin(), down.end());
    Line ridge = art::joined(up, down);

    // South grows from 0 at y 5200 to 1 at y 10200. At y 7700 on ground that is not dry, green
    // gets 0.42 + 0.17 = 0.59 against the earth colours.
    double south = std::clamp((y - 5200) / 5000, 0.0, 1.0), cold = ground.snow.at(x, y),
           dry = std::max(ground.desert.at(x, y), ground.steppe.at(x, y) * 0.6);
    static const Color greens[] = {Color(0x6f9484), Color(0x7f9c80), Color(0x6d8f8b), Color(0x8ba173)};
    static const Color earths[] = {Color(0xb59c70), Color(0xa9966f), Color(0xbfa678), Color(0xa79c78)};
    Color wash =
        chance.one(0.42 + 0.34 * south - 0.3 * dry) ? greens[chance.below(4)] : earths[chance.below(4)];
    if (cold > 0.25) wash = wash.mixed(Color(0xe9ecea), std::min(0.72, cold));

    runOut(canvas, ridge, y - size, y + 3, Color(0xe6dcc0), 0.72); // what stands behind ends here
    runOut(canvas, ridge, y - size, y - size * 0.03, wash.faded(0.94), 0.3);

    // the flank away from the light, its edge a ridge that comes down from the top
    Line spine{top};
    // Five steps of 0.165 bring the spine 0.825 of the size down, so it ends above the foot, where
    // the wash is already thin.
    Point at = top;
    double way = chance.real(0.02, 0.16);
    for (int i = 1; i <= 5; i++) {
        at = at + Point{size * (way * 0.4 + chance.real(-0.055, 0.075)), size * 0.165};
        spine.push_back(at);
    }
    Line flank = art::curve(spine);
    Line shade = flank;
    // Walks the right slope from its foot back up to the top, leaving out what lies well below the
    // end of the spine. Together with the flank this closes the shaded side. Testing before the
    // decrement keeps the unsigned index from wrapping at 0.
    for (size_t i = down.size(); i-- > 0;)
        if (down[i].y < at.y + size * 0.05) shade.push_back(down[i]);
    runOut(canvas, shade, y - size, y - size * 0.08, wash.mixed(Color(0x33413f), 0.5).faded(0.62), 0.38);

    // The line grows with the peak between sizes of about 71 and 187 and keeps one width beyond
    // them.
    double pen = std::clamp(size * 0.0155, 1.1, 2.9);
    canvas.stroke(flank, pen * 0.85, art::Ink.faded(0.62), 0.6);
    // strokes of the brush down the slopes
    int strokes = 4 + int(size / 24);
    for (int i = 0; i < strokes; i++) {
        double t = chance.real(0.16, 0.8), side = chance.one(0.5) ? 1 : -1;
        const Line& edge = side < 0 ? up : down;
        // t counts from the top down, but `up` begins at the foot and `down` at the top, hence 1 -
        // t for the left side.
        Point from = edge[size_t(side < 0 ? (1 - t) * (edge.size() - 1) : t * (edge.size() - 1))];
        from = from + (Point{top.x + (flank.back().x - top.x) * t, from.y} - from) * chance.real(0.12, 0.72);
        double length = size * chance.real(0.07, 0.17), drift = side * length * chance.real(0.1, 0.5);
        canvas.stroke({from, from + Point{drift * 0.35, length * 0.5}, from + Point{drift, length}},
                      pen * 0.62, art::Ink.faded(0.46), 0.6);
    }
    canvas.stroke(ridge, pen * 1.32, art::Ink.faded(0.93), 0.3);
    // Only large peaks on ground neither snowy nor dry get pines. The count is drawn once, as the
    // loop starts, and may be 0.
    if (size > 96 && cold < 0.3 && dry < 0.4) // pines that cling to the rock
        for (int i = chance.below(4); i > 0; i--) {
            const Line& edge = chance.one(0.5) ? up : down;
            Point foot = edge[size_t(chance.real(0.25, 0.8) * (edge.size() - 1))];
            for (int k = 0; k < 3; k++)
                canvas.fill(art::oval(foot + Point{(k - 1) * 4.0, -5.0 - (k == 1 ? 3.5 : 0)}, 4.6, 2.6),
                            Color(0x4f6144, 0.95));
            canvas.stroke({foot + Point{0, 1}, foot + Point{0, -5}}, 1.3, art::Ink.faded(0.8), 0);
        }
}

// The half width is at most 2.1 times the size, which stays inside the 2.4 that Thing::reach
// allows on each side. North of y 4500 the green is mixed nine tenths towards ochre.
void drawHill(Canvas& canvas, const Thing& hill, const Ground& ground) {
    Chance chance(hill.seed);
    double size = hill.size, half = size * chance.real(1.5, 2.1), x = hill.x, y = hill.y;
    Line back = art::curve({{x - half, y},
                            {x - half * 0.55, y - size * 0.62},
                            {x + half * chance.real(-0.12, 0.12), y - size},
                            {x + half * 0.55, y - size * 0.6},
                            {x + half, y}});
    static const Color greens[] = {Color(0xa3b381), Color(0x97ad8b), Color(0xb3b583)};
    Color wash = greens[chance.below(3)].mixed(Color(0xd0b07a), y < 4500 ? 0.9 : 0.0);
    runOut(canvas, back, y - size, y + 1, wash.faded(0.85), 0.3);
    canvas.stroke(back, 1.5, art::Ink.faded(0.55), 0.45);
    for (int i = 0; i < 3; i++) {
        double from = chance.real(-0.5, 0.4) * half;
        canvas.stroke({{x + from, y - size * 0.62}, {x + from + 5, y - size * 0.42}}, 1, art::Ink.faded(0.35),
                      0.6);
    }
}

void drawFarm(Canvas& canvas, const Farm& farm) {
    Chance chance(farm.seed);
    static const Color crops[] = {Color(0xc3c384), Color(0xb4bd7c), Color(0xd3bd7c), Color(0xdac98e),
                                  Color(0xbcc590)};
    // Plots are stored relative to the middle of the farm and unturned, so the canvas is moved and
    // turned instead. The turn is kept in radians and handed over in degrees.
    canvas.at(farm.middle.x, farm.middle.y, 1, 1, farm.turn * 180 / M_PI, [&] {
        for (size_t i = 0; i < farm.plots.size(); i++) {
            double x = farm.plots[i].x, y = farm.plots[i].y, w = Farm::wide, h = Farm::high;
            auto off = [&] { return chance.real(-0.9, 0.9); };
            // Each corner is drawn in by 1 and strays by at most 0.9, so neighbouring plots keep
            // at least a narrow gap and never overlap.
            Line plot{{x + 1 + off(), y + 1 + off()},
                      {x + w - 1 + off(), y + 1 + off()},
                      {x + w - 1 + off(), y + h - 1 + off()},
                      {x + 1 + off(), y + h - 1 + off()}};
            canvas.fill(plot, crops[chance.below(5)].faded(0.92));
            canvas.stroke({plot[0], plot[1], plot[2], plot[3], plot[0]}, 1.1, Color(0x837c4c, 0.7), 0);
            if (chance.one(0.75))
                for (int k = 1; k < 4; k++)
                    canvas.stroke({{x + 3, y + k * h / 4 + 0.4}, {x + w - 3, y + k * h / 4}}, 0.7,
                                  Color(0x7c8148, 0.45), 0);
        }
    });
}

} // namespace land
