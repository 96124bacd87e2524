/*
 * Paints the land into square JPEG tiles and repaints only those whose content has changed.
 * paintTiles lists the pictures, each a tile with the great works it shows, and works on them in
 * parallel: digestOf boils down what a picture depends on to one number, and where that differs
 * from the number kept in the folder, paintMap paints it anew. paintMap lays its layers in a fixed
 * order, from soil through farms, roads, river banks, sea and river water to the standing things.
 * Soil and sea are worked out pixel by pixel, the rest is drawn with cairo in map coordinates.
 * paintMap and digestOf must choose the same things, farms, waters and roads, or a change would go
 * unnoticed.
 */
#include "Tiles.h"
#include "Noise.h"
#include "InParallel.h"
#include "art/Scenery.h"
#include <algorithm>
#include <atomic>
#include <cmath>
#include <cstring>
#include <filesystem>
#include <fstream>
#include <mutex>

namespace land {

using art::Canvas;
using art::Chance;
using art::Color;

static bool has(const std::vector<std::string>& endings, const std::string& work) {
    return std::find(endings.begin(), endings.end(), work) != endings.end();
}

// Direct access to the pixels of a canvas, in picture coordinates whatever the pen's scale and
// shift. Cairo wants a flush before its memory is touched and a mark afterwards, so constructor
// and destructor frame the access; draw nothing with the pen while one of these lives.
struct Pixels {
    explicit Pixels(Canvas& canvas) : surface(cairo_get_target(canvas.cairo())) {
        cairo_surface_flush(surface);
        data = cairo_image_surface_get_data(surface), stride = cairo_image_surface_get_stride(surface);
    }
    ~Pixels() { cairo_surface_mark_dirty(surface); }
    void set(int x, int y, Color color) const {
        // Adding 0.5 rounds to the nearest step, and the clamp catches parts pushed outside 0 to
        // 1, as the flecks of the soil may do.
        auto byte = [](double part) { return uint32_t(std::clamp(part * 255 + 0.5, 0.0, 255.0)); };
        reinterpret_cast<uint32_t*>(data + size_t(y) * stride)[x] =
            0xff000000u | byte(color.r) << 16 | byte(color.g) << 8 | byte(color.b);
    }
    Color get(int x, int y) const {
        // The mask drops the opacity byte, leaving the three colour bytes that Color takes.
        return Color(reinterpret_cast<uint32_t*>(data + size_t(y) * stride)[x] & 0xffffff);
    }
    cairo_surface_t* surface;
    unsigned char* data;
    int stride;
};

/// The colour of bare ground: paper with large soft clouds, green in the wet south, ochre in the dry north.
static Color soil(const Ground& ground, double x, double y) {
    // The south sets in at y 2500 and is complete at 11000, so y 6750 gives 0.5.
    double south = std::clamp((y - 2500) / 8500, 0.0, 1.0), wide = clouds(x / 1100, y / 900, 11),
           near = clouds(x / 330, y / 270, 13, 3);
    Color color(0xe5dabb);
    // In the far south the green starts from 0.40, in the north from 0.10; the clouds shift it
    // either way, and the cap of 0.62 keeps the paper showing through.
    color = color.mixed(Color(0xb9c38d),
                        std::clamp(0.10 + 0.30 * south + (wide - 0.5) * 1.5 + (near - 0.5) * 0.7, 0.0, 0.62));
    color = color.mixed(Color(0xdcbc80), std::clamp((clouds(x / 700, y / 560, 17) - 0.52) * 2.6, 0.0, 0.42) *
                                             (1 - 0.5 * south));
    // Each mix lies over those before it, so the order counts: snow comes last and pales whatever
    // ground is under it.
    color = color.mixed(Color(0xcfc78c), 0.5 * ground.steppe.at(x, y));
    color = color.mixed(Color(0xe3c485), 0.8 * ground.desert.at(x, y));
    color =
        color.mixed(Color(0xaebf9e), 0.45 * ground.swamp.at(x, y) * std::clamp((near - 0.3) * 3, 0.0, 1.0));
    color = color.mixed(Color(0xa9b48a), 0.30 * ground.wood.at(x, y));
    color = color.mixed(Color(0xb4b08a), 0.34 * ground.mountains.at(x, y));
    return color.mixed(Color(0xf2eee2), 0.8 * ground.snow.at(x, y));
}

/// Colours are worked out on every eighth point and run into one another between them.
static void paintSoil(Canvas& canvas, const Ground& ground, const Box& part, double scale) {
    constexpr int step = 8;
    // Each pixel needs the point to its right and below as well. At a width of 1004 the last
    // pixel, 1003, lies in column 125 and reads column 126, which takes 127 points: 1004 / 8 + 2.
    int across = canvas.width() / step + 2, down = canvas.height() / step + 2;
    std::vector<Color> points(size_t(across) * down);
    for (int row = 0; row < down; row++)
        for (int column = 0; column < across; column++)
            points[size_t(row) * across + column] =
                soil(ground, part.left + column * step / scale, part.top + row * step / scale);
    // Made only after all points are known, since the pixels merely blend them.
    Pixels pixels(canvas);
    for (int y = 0; y < canvas.height(); y++)
        for (int x = 0; x < canvas.width(); x++) {
            const Color* corner = &points[size_t(y / step) * across + x / step];
            // The weights of the four corners: pixel 20 lies in column 2 with u = 4 / 8, halfway
            // to column 3.
            double u = x % step / double(step), v = y % step / double(step);
            Color color = corner[0].mixed(corner[1], u).mixed(corner[across].mixed(corner[across + 1], u), v);
            // The grain is taken at the pixel's place on the whole sheet, not within the tile, so
            // it runs on across the seams. All three parts get the same fleck, which changes the
            // lightness and not the hue.
            double fleck = 0.008 * grain(int(part.left * scale) + x, int(part.top * scale) + y);
            color.r += fleck, color.g += fleck, color.b += fleck;
            pixels.set(x, y, color);
        }
}

// Works from the shore field, which is positive on land and negative in the water. It mixes into
// the pixels already there, so whatever was painted before it vanishes under the sea.
static void paintSea(Canvas& canvas, const Ground& ground, const Box& part, double scale) {
    constexpr double beach = 15;
    // A part that lies wholly inland of the beach needs no look at its pixels.
    if (ground.shore.isAbove(beach, part)) return;
    Pixels pixels(canvas);
    const Color shallow(0xa9c1bf), deep(0x93b1b6), sand(0xeadfc0), light(0xd3e0d8);
    for (int y = 0; y < canvas.height(); y++)
        for (int x = 0; x < canvas.width(); x++) {
            double mapX = part.left + x / scale, mapY = part.top + y / scale,
                   depth = ground.shore.at(mapX, mapY);
            if (depth > beach) continue;
            Color color = pixels.get(x, y);
            // Sand thins out inland: 5 from the water it has a strength of 0.75 * (1 - 5 / 15) =
            // 0.5, at 15 none.
            if (depth > 0) color = color.mixed(sand, 0.75 * (1 - depth / beach));
            double away = -depth;
            if (away > -1) {
                // The water reaches its deep colour 420 from the shore; the light patches mixed in
                // next begin at 60 and have full strength from 180, which keeps them off the shore
                // lines.
                Color water = shallow.mixed(deep, std::clamp(away / 420, 0.0, 1.0));
                water = water.mixed(
                    light, std::clamp((clouds(mapX / 420, mapY / 130, 71, 3) - 0.5) * 1.1, 0.0, 0.3) *
                               std::clamp((away - 60) / 120, 0.0, 1.0));
                // lines that follow the shore, broken as a brush breaks them
                for (auto [line, strength] : {std::pair{13.0, 0.75}, {30.0, 0.5}, {52.0, 0.3}}) {
                    // The noise moves each line a little nearer or farther, so that it follows the
                    // shore without copying it exactly.
                    double off = std::abs(away - line - 5 * (noise(mapX / 60, mapY / 60, 73) - 0.5));
                    if (off < 1.8)
                        water = water.mixed(
                            light, strength * (1 - off / 1.8) *
                                       std::clamp(noise(mapX / 40, mapY / 40, 79) * 2.4 - 0.5, 0.0, 1.0));
                }
                // The water fades in over one unit, from half a unit inland to half a unit out,
                // which gives a smooth edge.
                color = color.mixed(water, std::clamp(away + 0.5, 0.0, 1.0));
            }
            // From here on in pixels, so that the pen line keeps its width at every scale. Beyond
            // 9 pixels no line can fall, and the four further lookups of the field are spared.
            double edge = std::abs(depth) * scale;
            if (edge > 9) {
                pixels.set(x, y, color);
                continue;
            }
            // where the field is flat a line of equal value would run wide
            double steep = std::hypot(ground.shore.at(mapX + 4, mapY) - ground.shore.at(mapX - 4, mapY),
                                      ground.shore.at(mapX, mapY + 4) - ground.shore.at(mapX, mapY - 4)) /
                           8;
            // Dividing by the slope turns a difference in value into a distance: where the field
            // rises by 0.5 per unit, a value of 1 lies 2 away. The lower bound keeps nearly level
            // stretches from dividing by almost nothing.
            edge /= std::clamp(steep, 0.25, 1.5);
            double pen = 0.9 + 0.8 * noise(mapX / 50, mapY / 50, 83);
            if (edge < pen + 0.8)
                color = color.mixed(art::Bank.darker(0.25), 0.85 * std::clamp(pen + 0.8 - edge, 0.0, 1.0));
            pixels.set(x, y, color);
        }
}

/// How far from a place the pictures of that ending stop, up to 300: what only they show must end before.
static double roomFor(const Texts& texts, Point at, const std::string& ending) {
    // Points beyond the sheet count as shown, since no neighbouring picture there could reveal a
    // cut.
    auto shown = [&](Point p) {
        if (p.x < west || p.y < north || p.x >= east || p.y >= south) return true;
        return texts.shows(tileAt(p), ending);
    };
    // Feels outward in eight directions, in steps of 20, and gives the first distance at which one
    // of them leaves the pictures. With their edge 150 away, 140 still passes and the answer is
    // 160; a point that is not shown itself gives 0.
    for (double away = 0; away < 300; away += 20)
        for (Point way :
             {Point{1, 0}, {-1, 0}, {0, 1}, {0, -1}, {0.7, 0.7}, {0.7, -0.7}, {-0.7, 0.7}, {-0.7, -0.7}})
            if (!shown(at + way * away)) return away;
    return 300;
}

/// The two sides of a course, `more` outside its water.
static Line band(const River& river, double more, const std::function<double(Point)>& share = {}) {
    // Walks down one side and back up the other, so the points form one closed outline to fill.
    // `share` scales `more` point by point; without it the full width applies.
    Line left, right;
    for (size_t i = 0; i < river.course.size(); i++) {
        // The direction comes from the neighbours on both sides, at the ends from the one there
        // is. Where they coincide, the lower bound on the length prevents a division by zero and
        // the outline shrinks to the course itself.
        Point along = river.course[std::min(i + 1, river.course.size() - 1)] - river.course[i ? i - 1 : 0];
        double size = std::max(1e-6, art::length(along)),
               half = river.widthAt(i) / 2 + more * (share ? share(river.course[i]) : 1);
        // The wobble depends only on the index and the river's width, so all bands of one river
        // swell and narrow together and a wider one stays outside a narrower one.
        half *= 1 + 0.12 * (noise(i / 9.0, river.width, 91) - 0.5);
        Point side = Point{-along.y, along.x} * (half / size);
        left.push_back(river.course[i] + side), right.push_back(river.course[i] - side);
    }
    left.insert(left.end(), right.rbegin(), right.rend());
    return left;
}

// Only the points of the course are tested, not the stretches between them; callers widen the part
// by what is painted beside the course.
static bool touches(const Line& course, const Box& part) {
    return std::any_of(course.begin(), course.end(), [&](Point p) {
        return p.x > part.left && p.x < part.right && p.y > part.top && p.y < part.bottom;
    });
}

static std::vector<River> watersOf(const Scene& scene, const Box& part,
                                   const std::vector<std::string>& endings) {
    std::vector<River> waters;
    for (const River& river : scene.ground.rivers)
        if (touches(river.course, part.grown(120))) waters.push_back(river);
    // Canals are taken only for pictures that show their work, and then wherever they lie, without
    // a test against the part.
    for (const Feature* canal : scene.ground.texts.all("canal"))
        if (has(endings, canal->word("work")))
            waters.push_back({canal->name, art::curve(canal->points), canal->number("width", 24)});
    return waters;
}

static void paintRoads(Canvas& canvas, const Ground& ground, const Box& part,
                       const std::vector<std::string>& endings) {
    // A road without a work belongs to every picture, any other only to those that show its work.
    for (const auto& [road, work] : ground.roads)
        if ((work.empty() || has(endings, work)) && touches(road, part.grown(60))) {
            Line course = art::curve(road);
            canvas.stroke(course, 6, Color(0xeadcb6, 0.5), 0);
            cairo_t* pen = canvas.cairo();
            double dashes[] = {9, 7};
            cairo_set_dash(pen, dashes, 2, 0);
            canvas.stroke(course, 1.8, Color(0x8a7350, 0.5), 0);
            // The dashes stay set on the pen, so they must be cleared or the next strokes would be
            // broken too.
            cairo_set_dash(pen, nullptr, 0, 0);
        }
}

// Paints what lies beside the water; paintWater fills the water itself later, after the sea. Only
// rivers wider than 30 are flooded or get dykes.
static void paintRivers(Canvas& canvas, const Texts& texts, const std::vector<River>& waters, bool dykes,
                        bool flood) {
    if (flood)
        for (const River& river : waters)
            if (river.width > 30) {
                // The flood must end before the pictures that show it do. With 110 of room or less
                // there is none, with 205 half, with 300 the whole, each varied by noise along the
                // course.
                auto share = [&](Point at) {
                    return std::max(0.0, roomFor(texts, at, "zai") - 110) / 190 *
                           (0.75 + 0.5 * noise(at.x / 130, at.y / 130, 99));
                };
                // Three bands from wide and faint to narrow and dense lie over one another, so the
                // flood thins out towards its edge.
                canvas.fill(band(river, 105, share), Color(0xa9c1bf, 0.45));
                canvas.fill(band(river, 78, share), Color(0xa3bcbb, 0.6));
                canvas.fill(band(river, 46, share), Color(0x9db7b8, 0.75));
            }
    for (const River& river : waters) {
        bool walled = river.name == "大运河" || (dykes && river.width > 30);
        canvas.fill(band(river, walled ? 11 : 8), walled ? Color(0xcfc19a) : Color(0xe6dab6, 0.7));
        if (walled) canvas.stroke(band(river, 11), 1.2, art::SoftInk.faded(0.7), 0);
    }
    // A second round over all rivers, so that no embankment covers the bank of a river it joins.
    // The dark band is 1.7 wider than the water on each side, and that rim is what remains once
    // the water is filled in.
    for (const River& river : waters) canvas.fill(band(river, 1.7), art::Bank.darker(0.2));
}

static void paintWater(Canvas& canvas, const std::vector<River>& waters) {
    // All waters are filled after all banks, which opens the mouths where rivers meet and where
    // they enter the sea.
    for (const River& river : waters) canvas.fill(band(river, 0), Color(0xa9c1bf));
    for (const River& river : waters) {
        if (river.width < 13) continue;
        cairo_t* pen = canvas.cairo();
        cairo_save(pen);
        double wide = river.width;
        for (double lane : {-0.2, 0.16}) { // threads of light along the stream
            Line thread;
            for (size_t i = 0; i < river.course.size(); i++) {
                Point along =
                    river.course[std::min(i + 1, river.course.size() - 1)] - river.course[i ? i - 1 : 0];
                double size = std::max(1e-6, art::length(along));
                thread.push_back(river.course[i] +
                                 Point{-along.y, along.x} * (river.widthAt(i) * lane / size));
                // A thread ends after a varying number of points, or with the course. Cut at point
                // 20, the next begins at 26: five are skipped here and the loop takes its own
                // step. Without the test for the last point the rest of the thread would be lost.
                if (thread.size() > size_t(16 + 14 * noise(i / 30.0, wide, lane > 0 ? 7 : 8)) ||
                    i + 1 == river.course.size()) {
                    canvas.stroke(thread, std::max(1.2, river.widthAt(i) * 0.07), Color(0xd5e2da, 0.75), 0.4);
                    thread.clear();
                    i += 5;
                }
            }
        }
        cairo_restore(pen);
    }
}

// x and y are the foot of most things, which rise towards smaller y. Everything random comes from
// the thing's seed, so one that reaches over a seam looks the same in both tiles; an extra draw
// from `chance` alters all that follow it.
void draw(Canvas& canvas, const Thing& thing, const Scene& scene) {
    double x = thing.x, y = thing.y, size = thing.size;
    Chance chance(thing.seed);
    switch (thing.kind) {
    case Thing::Peak: return drawPeak(canvas, thing, scene.ground);
    case Thing::Hill: return drawHill(canvas, thing, scene.ground);
    case Thing::Pine: {
        canvas.stroke({{x, y}, {x + chance.real(-1, 1), y - 15 * size}}, 1.9 * size, Color(0x4a3a2a), 0);
        static const Color greens[] = {Color(0x5a6e46), Color(0x50653f), Color(0x64774c)};
        Color green = greens[chance.below(3)];
        // Three tiers from the bottom up, each narrower: half widths 9.5, 7.2 and 4.9 at heights
        // 8, 14.2 and 20.4, times the size.
        for (int i = 0; i < 3; i++) {
            double half = (9.5 - i * 2.3) * size, at = y - (8 + i * 6.2) * size,
                   off = chance.real(-1.6, 1.6) * size;
            canvas.fill(art::oval({x + off, at}, half, 3.5 * size), green);
            canvas.stroke(art::oval({x + off, at}, half, 3.5 * size, 8, 172), 0.9, Color(0x2e3a26, 0.75),
                          0.3);
        }
        return;
    }
    case Thing::Leaf: {
        static const Color greens[] = {Color(0x8ea066), Color(0x7d9260), Color(0x9aa76b)};
        Color green = greens[chance.below(3)];
        canvas.stroke({{x, y}, {x, y - 8 * size}}, 2 * size, Color(0x5a4632), 0);
        Line crown = art::oval({x, y - 14 * size}, 9 * size, 7.8 * size);
        canvas.shape(crown, green, 1, Color(0x47553a, 0.85));
        canvas.fill(art::oval({x - 2.6 * size, y - 16.5 * size}, 3.8 * size, 2.6 * size), green.lighter(0.3));
        return;
    }
    case Thing::Reed:
        for (int i = 0; i < 6; i++) {
            double from = x + (i - 3) * 3.2, lean = chance.real(-3, 3);
            canvas.stroke(
                art::curve({{from, y}, {from + lean * 0.4, y - 7}, {from + lean, y - chance.real(11, 17)}}),
                1.1, Color(0x6b7c50, 0.85), 0.5);
        }
        canvas.stroke({{x - 15, y + 2}, {x + 15, y + 2}}, 1.6, Color(0x9db7b8, 0.9), 0.4);
        return;
    case Thing::Dune: { // sand in ochre, snow in thin ink
        Color ripple = scene.ground.snow.at(x, y) > 0.4 ? Color(0x8f9a99, 0.5) : Color(0xa8814a, 0.62);
        // Three ripples one below the other, with half widths of 34, 27 and 20 times the size.
        for (int i = 0; i < 3; i++) {
            double half = (34 - i * 7) * size, at = y + i * 7 * size;
            canvas.stroke(art::curve({{x - half, at},
                                      {x - half * 0.3, at - 6 * size},
                                      {x + half * 0.25, at - 3 * size},
                                      {x + half, at - 7 * size}}),
                          1.5, ripple, 0.45);
        }
        return;
    }
    case Thing::Tuft:
        // The blades stand 3 apart at the foot and 4.6 at the tip, so they fan out.
        for (int i = 0; i < 4; i++)
            canvas.stroke({{x + (i - 1.5) * 3, y}, {x + (i - 1.5) * 4.6, y - chance.real(5, 9)}}, 1.1,
                          Color(0x84874c, 0.75), 0.5);
        return;
    case Thing::Wave:
        for (int i = 0; i < 2; i++) {
            double at = y + i * 9 * size, from = x + i * 13 * size;
            canvas.stroke(art::curve({{from - 24 * size, at},
                                      {from - 13 * size, at - 5 * size},
                                      {from, at},
                                      {from + 12 * size, at - 5 * size},
                                      {from + 25 * size, at}}),
                          1.7, i ? Color(0xdfe9df, 0.75) : Color(0x5f7f86, 0.6), 0.45);
        }
        return;
    case Thing::Bridge: {
        Point from{x, y}, to{thing.toX, thing.toY};
        // The middle is raised by 5 to arch the bridge. The lighter stroke on the darker leaves a
        // rim of 1.5 on both sides.
        Point middle = (from + to) * 0.5 - Point{0, 5};
        canvas.stroke(art::curve({from, middle, to}), 11, art::Ink.faded(0.85), 0);
        canvas.stroke(art::curve({from, middle, to}), 8, Color(0xd2bd92), 0);
        return;
    }
    case Thing::Wall: {
        art::Build stone;
        art::wall(canvas, stone, x, y, thing.toX, thing.toY, 15);
        if (thing.seed % 1 == 0) {
            canvas.shape(
                art::straight({{x - 9, y + 2}, {x - 7, y - 24}, {x + 7, y - 24}, {x + 9, y + 2}}, true),
                stone.wall.lighter(0.1), 2);
            for (int i = -1; i <= 1; i++)
                canvas.shape(art::box(x + i * 5 - 2, y - 29, 4, 5), stone.wall, 1.2);
        }
        return;
    }
    case Thing::Junk: return art::boat(canvas, art::Boat::Junk, x, y, size);
    case Thing::Settlement: {
        const Texts& texts = scene.ground.texts;
        // The index serves two lists: from 0 up it means `places`, from -2 down `founded`, so -2
        // is its first and -3 its second. A settlement must not carry -1, which belongs to
        // neither.
        const Place& place =
            thing.place >= 0 ? texts.places[thing.place] : texts.founded[size_t(-2 - thing.place)];
        // Both points to the right of the foot must be water, the farther one level with it and
        // the nearer one a little higher.
        bool onWater =
            scene.ground.mask.at(x + 70, y) & Water && scene.ground.mask.at(x + 40, y - 14) & Water;
        // drawSettlement is given no position; it draws around the origin that is moved here.
        canvas.at(x, y, 1, [&] { drawSettlement(canvas, place, onWater); });
        return;
    }
    }
}

// Width alone sets the scale, so `part` must have the proportions of the canvas. The soil goes
// first, in pixels, and covers everything; banks come before the sea, which ends them at the
// coast, and river water after it.
void paintMap(Canvas& canvas, const Scene& scene, const Box& part, const std::vector<std::string>& endings) {
    const Ground& ground = scene.ground;
    double scale = canvas.width() / (part.right - part.left);
    paintSoil(canvas, ground, part, scale);
    cairo_t* pen = canvas.cairo();
    cairo_save(pen);
    cairo_scale(pen, scale, scale);
    // With both in force a map point lands at its distance from the part's corner times the scale:
    // at 0.5 and a left edge of 2000, x 2400 comes to 200.
    cairo_translate(pen, -part.left, -part.top);
    for (const Place& place : ground.texts.places)
        if (place.isCity() && !place.from && place.box.grown(80).meets(part))
            canvas.soft(place.box.middle() + Point{0, 34}, 300, 130, Color(0xd3bd8a, 0.5));
    for (const Farm& farm : scene.farms)
        if (farm.reach().meets(part)) drawFarm(canvas, farm);
    paintRoads(canvas, ground, part, endings);
    std::vector<River> waters = watersOf(scene, part, endings);
    paintRivers(canvas, ground.texts, waters, has(endings, "zhi"), has(endings, "zai"));
    paintSea(canvas, ground, part, scale);
    paintWater(canvas, waters);

    std::vector<const Thing*> things;
    // Things already stand in order of y, on which the overlap rests: what is farther south is
    // drawn later and covers what is behind it.
    for (const Thing& thing : scene.things)
        if (thing.reach().meets(part)) things.push_back(&thing);
    bool more = false;
    for (const auto& [work, added] : scene.works)
        if (has(endings, work))
            for (const Thing& thing : added)
                if (thing.reach().meets(part)) things.push_back(&thing), more = true;
    // Only things added by a work disturb that order. A stable sort leaves those of equal y as
    // they were, so neighbouring tiles overlap them alike.
    if (more) std::stable_sort(things.begin(), things.end(), [](auto* a, auto* b) { return a->y < b->y; });
    for (const Thing* thing : things) draw(canvas, *thing, scene);
    cairo_restore(pen);
}

namespace {
// A running 64-bit FNV-1a hash. The order of the additions counts, and the template takes the raw
// bytes of a value, so it suits plain numbers and points but nothing that holds pointers or
// padding.
struct Digest {
    uint64_t value = 0xcbf29ce484222325u;
    void add(const void* data, size_t size) {
        for (size_t i = 0; i < size; i++)
            value = (value ^ static_cast<const unsigned char*>(data)[i]) * 0x100000001b3u;
    }
    template <class T> void add(const T& number) { add(&number, sizeof number); }
    void add(const std::string& text) { add(text.data(), text.size()); }
};
} // namespace

/// All that a tile shows, as one number: when it is as it was, the picture stays.
static std::string digestOf(const Scene& scene, const Box& part, const std::vector<std::string>& endings,
                            const std::string& brush) {
    const Ground& ground = scene.ground;
    Digest digest;
    // The digest sees the data, not the drawing code, so a changed way of painting shows only
    // through a different `brush`.
    digest.add(brush);
    // The fields are sampled, not read in full: for a tile of 1000 the shore at 51 by 51 points,
    // the six others at 11 by 11.
    for (double y = part.top; y <= part.bottom; y += 20)
        for (double x = part.left; x <= part.right; x += 20) {
            digest.add(float(ground.shore.at(x, y)));
            if (int(x) % 100 == 0 && int(y) % 100 == 0)
                for (const Field* field : {&ground.mountains, &ground.wood, &ground.desert, &ground.steppe,
                                           &ground.snow, &ground.swamp})
                    digest.add(float(field->at(x, y)));
        }
    auto addThing = [&](const Thing& thing) {
        if (!thing.reach().meets(part)) return;
        digest.add(thing.kind), digest.add(thing.x), digest.add(thing.y), digest.add(thing.size),
            digest.add(thing.seed);
        digest.add(thing.toX), digest.add(thing.toY);
        // A settlement's look also depends on its place, so that goes in too. The index is left
        // out: a place that merely moves within its list causes no repainting.
        if (thing.kind != Thing::Settlement) return;
        const Place& place = thing.place >= 0 ? ground.texts.places[thing.place]
                                              : ground.texts.founded[size_t(-2 - thing.place)];
        digest.add(place.name), digest.add(place.look.text()), digest.add(place.building),
            digest.add(place.level), digest.add(place.people);
        for (const std::string& good : place.goods) digest.add(good);
    };
    for (const Thing& thing : scene.things) addThing(thing);
    for (const auto& [work, added] : scene.works)
        if (has(endings, work))
            for (const Thing& thing : added) addThing(thing);
    for (const Farm& farm : scene.farms)
        if (farm.reach().meets(part))
            digest.add(farm.middle), digest.add(farm.turn), digest.add(farm.seed),
                digest.add(farm.plots.data(), farm.plots.size() * sizeof(Point));
    for (const River& river : watersOf(scene, part, endings))
        digest.add(river.width), digest.add(river.course.data(), river.course.size() * sizeof(Point));
    for (const auto& [road, work] : ground.roads)
        if ((work.empty() || has(endings, work)) && touches(road, part.grown(60)))
            digest.add(road.data(), road.size() * sizeof(Point));
    for (const Place& place : ground.texts.places)
        if (place.isCity() && !place.from && place.box.grown(80).meets(part)) digest.add(place.box);
    return std::to_string(digest.value);
}

// Gives the number of pictures painted anew. The file of remembered digests has a name and a
// number on each line, parted by a space; if it is absent, every picture is painted.
int paintTiles(const Scene& scene, const std::string& folder, const std::string& brush) {
    namespace fs = std::filesystem;
    fs::create_directories(folder);
    std::string memory = folder + "/.drawn";
    std::map<std::string, std::string> drawn;
    if (std::ifstream text(memory); text)
        for (std::string name, digest; text >> name >> digest;) drawn[name] = digest;

    struct Picture {
        Box part;
        std::string name;
        std::vector<std::string> endings;
    };
    std::vector<Picture> pictures;
    for (double top = north; top < south; top += tile)
        for (double left = west; left < east; left += tile) {
            Box part{left, top, left + tile, top + tile};
            std::string name = tileAt({left, top});
            // The plain picture has no endings and so shows no great work. An entry such as
            // "yunhe.beijing" adds a second one of the same tile that shows both works.
            pictures.push_back({part, name + ".jpg", {}});
            auto more = scene.ground.texts.drawn.find(name);
            if (more != scene.ground.texts.drawn.end())
                for (const std::string& ending : more->second)
                    pictures.push_back({part, name + "." + ending + ".jpg", split(ending, '.')});
        }
    std::mutex guard;
    std::map<std::string, std::string> now;
    std::atomic<int> changed = 0;
    inParallel(pictures.size(), [&](int index) {
        const Picture& picture = pictures[index];
        std::string digest = digestOf(scene, picture.part, picture.endings, brush),
                    path = folder + "/" + picture.name;
        // A picture that was deleted is painted again even though its digest still fits.
        if (drawn[picture.name] != digest || !fs::exists(path)) {
            Canvas canvas(tile, tile);
            paintMap(canvas, scene, picture.part, picture.endings);
            // Written under another name and then renamed, so that a run that breaks off leaves no
            // half-written picture under the real name.
            canvas.saveJpeg(path + ".new", 84);
            fs::rename(path + ".new", path);
            changed++;
        }
        // The lock covers only the entry in `now`; painting happens outside it, or the threads
        // would wait for one another.
        std::lock_guard lock(guard);
        now[picture.name] = digest;
    });
    // Only pictures remembered from an earlier run and no longer wanted are removed; other files
    // in the folder stay.
    for (const auto& [name, digest] : drawn)
        if (!now.count(name)) fs::remove(folder + "/" + name);
    // Written last, when all pictures are in place. If a run breaks off earlier, the old digests
    // remain and the changed pictures are painted again next time.
    std::ofstream text(memory);
    for (const auto& [name, digest] : now) text << name << ' ' << digest << '\n';
    return changed;
}

} // namespace land
