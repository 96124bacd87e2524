/*
 * Paints buildings, cities, land, plants, fire and boats onto a Canvas. Most shapes stand on a
 * foot point and grow upwards, which means towards smaller y, and later strokes cover earlier
 * ones, so the order of calls decides what is in front. buildOf gives the colours of a culture,
 * and house, hall, wall and gate choose their form by the culture kept in that Build. city puts
 * these together from the back wall to the main gate. Where chance plays a part its seed comes
 * from the caller, the place or the kind of city, so the same call draws the same numbers again.
 */
#include "Scenery.h"
#include <algorithm>
#include <cmath>

namespace art {

// Pen widths: the thin one for small parts and houses, the other for the outlines of larger
// buildings.
static constexpr double Thin = 2, Outline = 2.6;

// A culture without a case, such as Han, keeps the colours that Build starts with. The culture
// itself is stored before the switch, since the painting functions choose the form of a building
// by it.
Build buildOf(Culture culture) {
    Build b;
    b.culture = culture;
    switch (culture) {
    case Culture::Nomad:
        b.wall = Color(0x9c7a52);
        b.plaster = Color(0xeee4cd);
        b.roof = Color(0xd8c9a6);
        b.timber = Color(0xa8553f);
        break;
    case Culture::Japan:
        b.wall = Color(0x8f9490);
        b.plaster = Color(0xf0e8d4);
        b.roof = Color(0x3c4a55);
        b.timber = Color(0x6b4a38);
        break;
    case Culture::India:
        b.wall = Color(0xc98f62);
        b.plaster = Color(0xe0b88a);
        b.roof = Color(0xa9623f);
        b.timber = Color(0xc27c4e);
        break;
    case Culture::West:
        b.wall = Color(0xd8b47c);
        b.plaster = Color(0xe6cb98);
        b.roof = Color(0x5c9089);
        b.timber = Color(0xb98550);
        break;
    case Culture::Manchu:
        b.wall = Color(0xa9aa9c);
        b.plaster = Color(0xd9cdb0);
        b.roof = Color(0x6d7c46);
        b.timber = Color(0x8a4a36);
        break;
    case Culture::Europe:
        b.wall = Color(0xb5b0a2);
        b.plaster = Color(0xcdc6b4);
        b.roof = Color(0x8c4a3a);
        b.timber = Color(0x7a6a58);
        break;
    case Culture::South:
        b.wall = Color(0xa98a5a);
        b.plaster = Color(0xd9b47a);
        b.roof = Color(0xa87a3c);
        b.timber = Color(0x7a5638);
        break;
    case Culture::Slav:
        b.wall = Color(0x96774f);
        b.plaster = Color(0xc9ab7c);
        b.roof = Color(0x5a7a6c);
        b.timber = Color(0x7a5a3c);
        break;
    case Culture::Tibet:
        b.wall = Color(0xe6dcc4);
        b.plaster = Color(0xf0e8d4);
        b.roof = Color(0x8c2f27);
        b.timber = Color(0x8c3a2e);
        break;
    default: break;
    }
    return b;
}

// Has to be called before the thing that casts it, or it would darken its foot.
void shadow(Canvas& c, double x, double y, double half, double depth) {
    c.soft({x, y}, half, depth, Color(0x2b2620, 0.34));
}

/// A hipped roof with eaves that turn up at their ends.
void roof(Canvas& c, double x, double y, double half, double height, Color color, double lift) {
    // The ridge is half as long as the eaves. Lift sets how far the tips turn up: a height of 20
    // with lift 1 raises them by 5.6, and lift 0 leaves them level with the foot.
    double ridge = half * 0.5, up = height * 0.28 * lift;
    Line shape = joined(
        curve({{x - half, y - up}, {x - half * 0.8, y - up * 0.3 - height * 0.16}, {x - ridge, y - height}}),
        curve({{x + ridge, y - height}, {x + half * 0.8, y - up * 0.3 - height * 0.16}, {x + half, y - up}}));
    // The first half ran from the left tip over the ridge to the right tip; this one comes back
    // along the eaves, sagging slightly below y, and closes the outline.
    shape = joined(shape, curve({{x + half, y - up},
                                 {x + half * 0.72, y + 1},
                                 {x, y + 2},
                                 {x - half * 0.72, y + 1},
                                 {x - half, y - up}}));
    c.shape(shape, color, Outline);
    // Shade and tile lines are drawn larger than the roof and cut off at its outline.
    c.within(shape, [&] {
        c.fill(curve({{x + ridge * 0.4, y - height},
                      {x + half, y - height},
                      {x + half, y + 3},
                      {x + half * 0.35, y + 3}},
                     true),
               color.darker(0.25).faded(0.5));
        // About one tile line for every 6 of half the width to either side, and never fewer than
        // 2. Half a width of 60 gives 10, hence 19 lines from -9 to 9, close at the ridge and
        // wider at the eaves.
        int lines = std::max(2, int(half / 6));
        for (int i = -lines + 1; i < lines; ++i)
            c.stroke(curve({{x + i * ridge / lines, y - height},
                            {x + i * half * 0.85 / lines, y - height * 0.35},
                            {x + i * half * 0.95 / lines, y}}),
                     1, color.darker(0.55).faded(0.7), 0);
    });
    // Outside the clipping, because the ridge beam reaches 3 beyond the roof on both sides.
    c.stroke(curve({{x - ridge - 3, y - height - 2.5}, {x, y - height}, {x + ridge + 3, y - height - 2.5}}),
             3.6, Ink, 0);
}

// The point (x, y) is the middle of the foot, and s scales the whole. Every case returns by
// itself; cultures not named, such as Han, Japan, India and Manchu, share the walls with a tiled
// roof at the end.
void house(Canvas& c, const Build& b, double x, double y, double s) {
    double w = 17 * s, h = 10 * s;
    switch (b.culture) {
    case Culture::Nomad: return yurt(c, x, y, 15 * s, b.plaster);
    case Culture::West:
    case Culture::Tibet:
        c.shape(box(x - w * 0.8, y - h * 1.7, w * 1.6, h * 1.7), b.plaster, Thin);
        c.fill(box(x + w * 0.3, y - h * 1.6, w * 0.46, h * 1.5), b.plaster.darker(0.18));
        // The flat roof is no more than a thick line, wider than the walls; its colour is what
        // sets a Tibetan house apart from a western one.
        c.stroke({{x - w * 0.85, y - h * 1.7}, {x + w * 0.85, y - h * 1.7}}, 3 * s,
                 b.culture == Culture::Tibet ? b.roof : Ink, 0);
        c.fill(box(x - w * 0.3, y - h, w * 0.35, h), Ink);
        return;
    case Culture::Europe:
    case Culture::Slav:
        c.shape(box(x - w * 0.7, y - h * 1.1, w * 1.4, h * 1.1), b.plaster, Thin);
        // The ridge lies a little left of the middle, so the right slope is the longer one.
        c.shape(straight({{x - w, y - h}, {x - w * 0.1, y - h * 2.5}, {x + w, y - h}}, true), b.roof, Thin);
        c.fill(box(x - 3 * s, y - h * 0.8, 6 * s, h * 0.8), Ink);
        return;
    case Culture::South:
        // The posts reach up to 0.9 of h while the floor lies at 0.7, so the box painted next
        // hides their upper ends and the house stands clear of the ground.
        for (double d : {-0.6, 0.0, 0.6}) c.stroke({{x + d * w, y}, {x + d * w, y - h * 0.9}}, 2.4, Ink, 0);
        c.shape(box(x - w * 0.7, y - h * 1.5, w * 1.4, h * 0.8), b.plaster, Thin);
        // A saddle roof: both ends rise to 2.9 of h, the middle only to 2.4.
        c.shape(curve({{x - w * 1.1, y - h * 1.3},
                       {x - w * 0.8, y - h * 2.9},
                       {x, y - h * 2.4},
                       {x + w * 0.8, y - h * 2.9},
                       {x + w * 1.1, y - h * 1.3},
                       {x, y - h * 1.5}},
                      true),
                b.roof, Thin);
        return;
    default:
        c.shape(box(x - w * 0.68, y - h, w * 1.36, h), b.plaster, Thin);
        c.fill(box(x - 3 * s, y - h * 0.8, 6 * s, h * 0.8), Ink);
        // Set a little below the top of the walls, so that the roof covers their upper edge.
        roof(c, x, y - h * 0.92, w, 10 * s, b.roof, 0.5);
    }
}

// The height y is where the dome begins, and r its greatest half width. An onion swells to r at
// 0.8 of r above its foot and comes to a point at 2.5; the plain one is half an oval, 1.05 of r
// high.
static void dome(Canvas& c, double x, double y, double r, Color color, bool onion) {
    // Angles from 180 to 360 give the upper half of an oval, as y grows downwards. The arches of
    // doors and gates below rely on the same.
    Line shape = onion ? curve({{x - r * 0.6, y},
                                {x - r, y - r * 0.8},
                                {x - r * 0.5, y - r * 1.6},
                                {x, y - r * 2.5},
                                {x + r * 0.5, y - r * 1.6},
                                {x + r, y - r * 0.8},
                                {x + r * 0.6, y}},
                               true)
                       : joined(oval({x, y}, r, r * 1.05, 180, 360), {{x + r, y}});
    c.shape(shape, color, Outline);
    c.within(shape, [&] {
        c.fill(box(x + r * 0.2, y - r * 3, r, r * 3), color.darker(0.22));
        for (int i : {-1, 1})
            c.stroke(
                curve(
                    {{x + i * r * 0.4, y}, {x + i * r * 0.55, y - r * 0.8}, {x, y - r * (onion ? 2.2 : 1)}}),
                1, color.darker(0.5), 0);
    });
    // The rod starts at 2.4 of r, just inside the tip of an onion, so that no gap shows between
    // them.
    c.stroke({{x, y - r * (onion ? 2.4 : 1)}, {x, y - r * (onion ? 2.4 : 1) - 8}}, 2.4, Ink, 0);
    c.fill(oval({x, y - r * (onion ? 2.4 : 1) - 8}, 2.4, 2.4), Gold);
}

// Half is half the width, and what tiers does depends on the culture: a board above the yurt or
// slim towers at the sides from 2 on, a higher tower for India, Europe and the Slavs, more steps
// or roofs for Tibet and the South. Each of these cases returns. Only the cultures left over, such
// as Han, Japan and Manchu, reach the loop below, where tiers counts the storeys.
void hall(Canvas& c, const Build& b, double x, double y, double half, int tiers) {
    switch (b.culture) {
    case Culture::Nomad:
        yurt(c, x, y, half * 0.9, b.plaster);
        if (tiers > 1) c.shape(box(x - half * 0.34, y - half * 1.12, half * 0.68, half * 0.2), Seal, Thin);
        return;
    case Culture::West:
        c.shape(box(x - half * 0.8, y - half * 0.7, half * 1.6, half * 0.7), b.plaster, Outline);
        for (int i = -1; i <= 1; ++i)
            c.fill(joined(oval({x + i * half * 0.48, y - half * 0.32}, half * 0.13, half * 0.16, 180, 360),
                          box(x + i * half * 0.48 - half * 0.13, y - half * 0.32, half * 0.26, half * 0.32)),
                   Ink);
        dome(c, x, y - half * 0.7, half * 0.48, b.roof, false);
        // The slim side towers are 10 wide whatever the size of the hall; only their height
        // follows it. They are painted after the main dome and stand in front of it.
        for (int i : {-1, 1})
            if (tiers > 1) {
                c.shape(box(x + i * half * 0.84 - 5, y - half * 1.5, 10, half * 1.5), b.plaster, Thin);
                dome(c, x + i * half * 0.84, y - half * 1.5, 6.5, b.roof, false);
            }
        return;
    case Culture::India:
        // The two lower spires come first, because the broad tower in the middle has to overlap
        // their inner sides.
        for (int i : {-1, 1})
            c.shape(curve({{x + i * half * 0.62 - half * 0.3, y},
                           {x + i * half * 0.62 - half * 0.22, y - half * 0.9},
                           {x + i * half * 0.62, y - half * 1.2},
                           {x + i * half * 0.62 + half * 0.22, y - half * 0.9},
                           {x + i * half * 0.62 + half * 0.3, y}}),
                    b.plaster, Outline);
        {
            // Each tier adds 0.15 of half to the height: with 2 tiers the tower ends at 1.8 of
            // half, and the gold cap below uses the same sum to sit on its top.
            Line tower = curve({{x - half * 0.5, y},
                                {x - half * 0.46, y - half * 0.9},
                                {x - half * 0.2, y - half * (1.5 + tiers * 0.15)},
                                {x + half * 0.2, y - half * (1.5 + tiers * 0.15)},
                                {x + half * 0.46, y - half * 0.9},
                                {x + half * 0.5, y}});
            c.shape(tower, b.timber, Outline);
            // The bands are drawn straight across and wider than the tower; clipping fits them to
            // its curved sides.
            c.within(tower, [&] {
                for (int k = 1; k < 9; ++k)
                    c.stroke({{x - half, y - half * k * 0.19}, {x + half, y - half * k * 0.19}}, 1.6,
                             Color(0x2b2620, 0.6), 0);
            });
            c.shape(oval({x, y - half * (1.56 + tiers * 0.15)}, half * 0.2, half * 0.1), Gold, Thin);
        }
        c.fill(box(x - half * 0.13, y - half * 0.4, half * 0.26, half * 0.4), Ink);
        return;
    case Culture::Europe:
        c.shape(box(x - half * 0.6, y - half * 0.9, half * 1.2, half * 0.9), b.plaster, Outline);
        for (int i : {-1, 1}) {
            // The towers grow by 0.2 of half for each tier, so 2 tiers give 1.5 of half, with a
            // pointed roof of 0.6 on top.
            double h = half * (1.1 + tiers * 0.2);
            c.shape(box(x + i * half * 0.66 - half * 0.2, y - h, half * 0.4, h), b.wall, Outline);
            c.shape(straight({{x + i * half * 0.66 - half * 0.27, y - h},
                              {x + i * half * 0.66, y - h - half * 0.6},
                              {x + i * half * 0.66 + half * 0.27, y - h}},
                             true),
                    b.roof, Outline);
            c.fill(box(x + i * half * 0.66 - 2, y - h * 0.8, 4, 8), Ink);
        }
        c.shape(
            straight(
                {{x - half * 0.5, y - half * 0.88}, {x, y - half * 1.3}, {x + half * 0.5, y - half * 0.88}},
                true),
            b.roof, Outline);
        c.fill(joined(oval({x, y - half * 0.3}, half * 0.15, half * 0.18, 180, 360),
                      box(x - half * 0.15, y - half * 0.3, half * 0.3, half * 0.3)),
               Ink);
        return;
    case Culture::Slav:
        c.shape(box(x - half * 0.7, y - half * 0.8, half * 1.4, half * 0.8), b.plaster, Outline);
        for (int k = 1; k < 5; ++k)
            c.stroke({{x - half * 0.7, y - half * 0.16 * k}, {x + half * 0.7, y - half * 0.16 * k}}, 1.4,
                     b.timber, 0);
        // The middle comes last and so stands in front. It is also the value 0, which the tests of
        // i below use to give it the taller drum and the larger, golden dome.
        for (double i : {-0.5, 0.5, 0.0}) {
            double h = i ? 0.8 : 0.95 + tiers * 0.15;
            c.shape(box(x + i * half - half * 0.14, y - half * (h + 0.25), half * 0.28, half * 0.3),
                    b.plaster, Thin);
            dome(c, x + i * half, y - half * (h + 0.22), half * (i ? 0.17 : 0.24),
                 i ? b.roof : Color(0xb98c3c), true);
        }
        c.fill(box(x - half * 0.1, y - half * 0.36, half * 0.2, half * 0.36), Ink);
        return;
    case Culture::Tibet:
        // All blocks stand on the same foot. The narrowest and tallest is painted first and each
        // wider, lower one covers its base, which leaves steps. With half 100 and 2 tiers the
        // first is 56 to each side and 139 high, the last 100 and 55. The width stays above zero
        // up to 4 tiers.
        for (int k = tiers; k >= 0; --k) {
            double w = half * (1 - k * 0.22), h = half * (0.55 + k * 0.42);
            c.shape(straight({{x - w, y}, {x - w * 0.92, y - h}, {x + w * 0.92, y - h}, {x + w, y}}, true),
                    k == tiers ? b.roof.lighter(0.1) : b.plaster, Outline);
            for (int i = -2; i <= 2; ++i) c.fill(box(x + i * w * 0.36 - 2.5, y - h + 7, 5, 7), Ink);
        }
        return;
    case Culture::South:
        c.shape(box(x - half * 0.7, y - half * 0.4, half * 1.4, half * 0.4), b.plaster, Outline);
        // Goes upwards, one roof more than there are tiers, each narrower by 0.27 of half and
        // higher by 0.42, in turn in roof colour and gold. The width stays above zero up to 3
        // tiers.
        for (int k = 0; k <= tiers; ++k) {
            double w = half * (1.05 - k * 0.27), base = y - half * (0.34 + k * 0.42);
            c.shape(curve({{x - w, base},
                           {x - w * 0.62, base - half * 0.28},
                           {x - w * 0.2, base - half * 0.62},
                           {x + w * 0.2, base - half * 0.62},
                           {x + w * 0.62, base - half * 0.28},
                           {x + w, base},
                           {x, base + 3}},
                          true),
                    k % 2 ? Gold : b.roof, Outline);
        }
        // Begins slightly below the top of the highest roof, so that the spire grows out of it.
        c.stroke({{x, y - half * (0.9 + tiers * 0.42)}, {x, y - half * (1.3 + tiers * 0.42)}}, 3, Gold, 0);
        return;
    default: break;
    }
    // Reached only by cultures that have no case above. From here base is the foot of the storey
    // being painted and w half its width; both move on at the end of each turn.
    double base = y, w = half;
    bool japan = b.culture == Culture::Japan;
    for (int t = 0; t < tiers; ++t) {
        // The ground floor is the tallest; those above it have a little over half its height.
        double h = half * (t ? 0.26 : 0.42) + 4;
        c.shape(box(x - w * 0.74, base - h, w * 1.48, h), japan ? b.plaster : b.timber, Outline);
        if (!japan)
            for (int i = -3; i <= 3; ++i)
                c.stroke({{x + i * w * 0.21, base}, {x + i * w * 0.21, base - h}}, 1.8, b.timber.darker(0.5),
                         0);
        else
            for (int i = -2; i <= 2; ++i) c.fill(box(x + i * w * 0.26 - 2, base - h * 0.7, 4, h * 0.4), Ink);
        // Only the ground floor has a door.
        if (!t) c.fill(box(x - w * 0.12, base - h * 0.75, w * 0.24, h * 0.75), Ink);
        double rise = half * 0.34 + 3;
        roof(c, x, base - h + 2, w, rise, b.roof, japan ? 0.7 : 1);
        // The next storey starts at 0.7 of the roof's rise, below its ridge, and hides the middle
        // of it. With half 40 a ground floor of 20.8 and a rise of 16.6 lift the base by about
        // 32.4.
        base -= h + rise * 0.7;
        w *= 0.74;
    }
    // After the loop base and w already describe the storey that would come next, so the ornament
    // sits by the topmost ridge.
    if (japan) c.stroke(curve({{x - w * 0.5, base - 5}, {x - w * 0.62, base - 11}}), 3, Gold);
}

// Storeys of equal height, 16 apart, each 0.9 as wide as the one below. Walls of 11 and a roof of
// 8 overlap by 2, and the next storey begins 1 below the ridge. Four tiers raise the base by 64
// and leave about 0.66 of the width.
void pagoda(Canvas& c, const Build& b, double x, double y, double half, int tiers) {
    double base = y, w = half;
    for (int t = 0; t < tiers; ++t) {
        c.shape(box(x - w * 0.6, base - 11, w * 1.2, 11), b.plaster, Thin);
        c.fill(box(x - 2.5, base - 9, 5, 8), Ink);
        roof(c, x, base - 9, w, 8, b.roof, 1.3);
        base -= 16;
        w *= 0.9;
    }
    // The mast starts 3 below the last base, inside the top roof, so it does not float above it.
    c.stroke({{x, base + 3}, {x, base - 13}}, 3, Ink, 0);
    c.fill(oval({x, base - 4}, 3.4, 2.4), Gold);
    c.fill(oval({x, base - 12}, 2.2, 3), Gold);
}

/// A stretch of wall between two feet, with battlements; stones are hinted at, not drawn one by one.
void wall(Canvas& c, const Build& b, double x1, double y1, double x2, double y2, double h) {
    // These cultures build in timber; the feet and the height mean the same for a palisade.
    if (b.culture == Culture::Nomad || b.culture == Culture::South || b.culture == Culture::Slav)
        return palisade(c, x1, y1, x2, y2, h);
    // Top and foot run parallel, so a wall between feet of different height climbs with them.
    Line face = straight({{x1, y1}, {x1, y1 - h}, {x2, y2 - h}, {x2, y2}}, true);
    // One battlement for about every 11 of length. The least of 2 also keeps a very short wall
    // from dividing by zero.
    int teeth = std::max(2, int(std::hypot(x2 - x1, y2 - y1) / 11));
    for (int i = 0; i < teeth; ++i) {
        // Each battlement takes 0.56 of its share and starts at 0.22, which leaves 0.22 behind it
        // too: the row is even and ends alike on both sides.
        double t = (i + 0.22) / teeth, x = x1 + (x2 - x1) * t, y = y1 + (y2 - y1) * t,
               w = (x2 - x1) / teeth * 0.56;
        // The upper and lower edges follow the slope of the wall over the width of one battlement.
        c.shape(straight({{x, y - h},
                          {x, y - h - 6},
                          {x + w, y - h - 6 + (y2 - y1) / teeth * 0.56},
                          {x + w, y - h + (y2 - y1) / teeth * 0.56}},
                         true),
                b.wall, Thin);
    }
    // Painted after the battlements, so that the edge of the wall covers their feet.
    c.shape(face, b.wall, Outline);
    c.within(face, [&] {
        c.fill(straight({{x1, y1 - h * 0.3}, {x2, y2 - h * 0.3}, {x2, y2}, {x1, y1}}, true),
               b.wall.darker(0.18));
        // Seeded by the first foot: a wall keeps its stones when it is painted again, and walls in
        // other places mostly get others.
        Chance chance(std::uint64_t(x1 * 7 + y1));
        for (int i = 0; i < teeth; ++i) {
            double t = chance.real(), y = chance.real(0.2, 0.9);
            Point p{x1 + (x2 - x1) * t, y1 + (y2 - y1) * t - h * y};
            // The mark is 9 long and tilted like the wall. The least of 1.0 keeps a wall that runs
            // straight up the picture from dividing by zero.
            c.stroke({p, p + Point{9, (y2 - y1) * 9 / std::max(1.0, std::abs(x2 - x1))}}, 1.2,
                     b.wall.darker(0.5), 0);
        }
    });
}

// Stands on the foot line of a wall of height h and has to be painted after it. Each style returns
// once done; only Han, Japan, Manchu and Tibet get as far as the hall on top, which is the one
// place where tiers counts.
void gate(Canvas& c, const Build& b, double x, double y, double half, double h, int tiers) {
    if (b.culture == Culture::Nomad || b.culture == Culture::South) {
        for (int i : {-1, 1}) {
            // The wide dark stroke lies under the narrow one and leaves a rim of 1.5 on each side
            // as an outline.
            c.stroke({{x + i * half * 0.6, y + 2}, {x + i * half * 0.6, y - h * 1.7}}, 6, Ink, 0);
            c.stroke({{x + i * half * 0.6, y + 1}, {x + i * half * 0.6, y - h * 1.7}}, 3, b.timber, 0);
        }
        c.fill(box(x - half * 0.55, y - h * 1.15, half * 1.1, h * 1.15), Color(0x2b2620, 0.75));
        roof(c, x, y - h * 1.4, half * 0.9, 9, b.roof, 1);
        return;
    }
    // Rises 5 above the wall and reaches 1 below its foot, so that the line of the wall does not
    // run through the gate.
    c.shape(straight({{x - half, y + 1},
                      {x - half * 0.92, y - h - 5},
                      {x + half * 0.92, y - h - 5},
                      {x + half, y + 1}},
                     true),
            b.wall.lighter(0.2), Outline);
    double w = half * 0.36;
    // The opening is half an oval on a box; both meet at 0.45 of h and have the same width, or a
    // notch would show.
    c.fill(joined(oval({x, y - h * 0.45}, w, w, 180, 360), box(x - w, y - h * 0.45, 2 * w, h * 0.45 + 1)),
           Ink);
    c.stroke(oval({x, y - h * 0.45}, w + 2, w + 2, 180, 360), 1.6, b.wall.darker(0.6), 0);
    if (b.culture == Culture::Europe) {
        // Two towers stand over the edges of the gate, almost twice as high as the wall.
        for (int i : {-1, 1}) {
            c.shape(box(x + i * half - 8, y - h * 1.9, 16, h * 1.9 + 1), b.wall, Outline);
            c.shape(straight({{x + i * half - 11, y - h * 1.9},
                              {x + i * half, y - h * 1.9 - 18},
                              {x + i * half + 11, y - h * 1.9}},
                             true),
                    b.roof, Outline);
        }
        return;
    }
    if (b.culture == Culture::West || b.culture == Culture::India) {
        for (int i : {-1, 1}) {
            c.shape(box(x + i * half - 7, y - h * 1.7, 14, h * 1.7 + 1), b.wall, Outline);
            // India gets onion domes in the timber colour, the west round ones in that of its
            // roofs.
            dome(c, x + i * half, y - h * 1.7, 8, b.culture == Culture::West ? b.roof : b.timber,
                 b.culture == Culture::India);
        }
        return;
    }
    if (b.culture == Culture::Slav) {
        // The upper room starts at the height of the wall and is as high again; its roof begins
        // slightly lower, to cover the top edge.
        c.shape(box(x - half * 0.6, y - h * 2, half * 1.2, h), b.plaster, Outline);
        c.shape(
            straight({{x - half * 0.8, y - h * 1.95}, {x, y - h * 3}, {x + half * 0.8, y - h * 1.95}}, true),
            b.roof, Outline);
        return;
    }
    // The hall begins 4 above the wall, within the extra 5 of the gate, so no gap opens between
    // them.
    hall(c, b, x, y - h - 4, half * 1.02, tiers);
}

// Here r is half the width; the top lies at 1.12 of r. The foot bulges 0.12 of r below y, which
// makes the yurt look round.
void yurt(Canvas& c, double x, double y, double r, Color felt) {
    Line shape = curve({{x - r, y},
                        {x - r * 1.02, y - r * 0.55},
                        {x - r * 0.6, y - r * 0.92},
                        {x, y - r * 1.12},
                        {x + r * 0.6, y - r * 0.92},
                        {x + r * 1.02, y - r * 0.55},
                        {x + r, y},
                        {x, y + r * 0.12}},
                       true);
    c.shape(shape, felt, Outline);
    c.within(shape, [&] { c.fill(box(x + r * 0.35, y - r * 2, r, r * 3), felt.darker(0.16)); });
    c.stroke(curve({{x - r * 1.02, y - r * 0.55}, {x, y - r * 0.42}, {x + r * 1.02, y - r * 0.55}}), 3,
             Color(0xa8553f), 0);
    // The door reaches 0.08 of r below y, to follow the bulging foot.
    c.fill(box(x - r * 0.17, y - r * 0.42, r * 0.34, r * 0.5), Color(0x7d3a2a));
}

void tent(Canvas& c, double x, double y, double r, Color cloth) {
    Line shape = straight({{x - r, y},
                           {x - r * 0.78, y - r * 0.5},
                           {x - r * 0.1, y - r * 1.25},
                           {x + r * 0.1, y - r * 1.25},
                           {x + r * 0.78, y - r * 0.5},
                           {x + r, y}},
                          true);
    // The pole comes first; the cloth hides all of it but the part above 1.25 of r.
    c.stroke({{x, y - r}, {x, y - r * 1.6}}, 2, Ink, 0);
    c.shape(shape, cloth, Outline);
    c.within(shape, [&] {
        // Shade for the right side. It is cut off at the cloth, so its outline may run beyond it.
        c.fill(straight({{x, y - r * 1.3}, {x + r * 1.1, y - r * 1.3}, {x + r * 1.1, y}, {x + r * 0.34, y}},
                        true),
               cloth.darker(0.22));
    });
    c.stroke({{x - r * 0.78, y - r * 0.5}, {x + r * 0.78, y - r * 0.5}}, 1.6, cloth.darker(0.5), 0);
    c.fill(straight({{x - r * 0.26, y}, {x, y - r * 0.62}, {x + r * 0.26, y}}, true), Ink);
}

// One post for about every 7 of length and one more at the end, so both feet are filled: a length
// of 70 gives 11. A post is 6.8 wide, and they nearly touch.
void palisade(Canvas& c, double x1, double y1, double x2, double y2, double h) {
    int posts = std::max(2, int(std::hypot(x2 - x1, y2 - y1) / 7));
    for (int i = 0; i <= posts; ++i) {
        double t = double(i) / posts, x = x1 + (x2 - x1) * t, y = y1 + (y2 - y1) * t;
        c.shape(
            straight({{x - 3.4, y}, {x - 3.4, y - h}, {x, y - h - 6}, {x + 3.4, y - h}, {x + 3.4, y}}, true),
            Color(i % 2 ? 0x9c7a52 : 0x8a6a46), 1.7);
    }
    // The rail is painted last and lies across all the posts.
    c.stroke({{x1, y1 - h * 0.6}, {x2, y2 - h * 0.6}}, 2.4, Color(0x5a4430), 0);
}

// The place is fixed, with the middle at x 280 and the front at y 234; a caller moves and scales
// it through the canvas. The order runs from the shadow and the water over the back wall, the
// houses and the side walls to the front wall and its gates, each hiding what lies behind. The
// level widens, deepens and raises the city: level 10 gives half a width of 239, a depth of 92 and
// front walls of 37.
void city(Canvas& c, Culture culture, int level, bool harbour) {
    Build b = buildOf(culture);
    // Culture and level make up the seed, so a city looks the same each time. The factor of 100
    // keeps the cultures apart as long as levels stay below 100.
    Chance chance(std::uint64_t(culture) * 100 + level);
    const double x = 280, front = 234, W = 104 + level * 13.5, deep = 42 + level * 5, back = front - deep,
                 h = 20 + level * 1.7;
    shadow(c, x, front - deep * 0.25, W * 1.24, deep * 0.8 + 14);
    if (level >= 7 && culture != Culture::Nomad) { // a moat
        // Larger than the city on every side; the ground painted further down covers its middle
        // and leaves a ring of water.
        Line moat = straight({{x - W * 0.86 - 12, back - 2},
                              {x - W - 16, front + 15},
                              {x + W + 16, front + 15},
                              {x + W * 0.86 + 12, back - 2}},
                             true);
        c.shape(moat, Water, Thin, Bank);
        // The bridge crosses the moat at x, in line with the main gate.
        c.shape(box(x - 13, front - 2, 26, 18), Color(0xcdb98c), Thin);
    }
    if (harbour) {
        // The basin reaches under the right front corner. The walls come later and cover that
        // part, so the water seems to lie against them.
        c.shape(curve({{x + W * 0.5, front + 6},
                       {x + W + 10, front - 12},
                       {x + W + 62, front - 6},
                       {x + W + 58, front + 30},
                       {x + W * 0.8, front + 40},
                       {x + W * 0.45, front + 28}},
                      true),
                Water, Thin, Bank);
        boat(c, Boat::Junk, x + W + 26, front + 18, 0.42);
        // The dark stroke under the lighter one gives the pier its outline.
        c.stroke({{x + W * 0.7, front + 6}, {x + W * 0.82, front + 24}}, 7, Ink, 0);
        c.stroke({{x + W * 0.7, front + 6}, {x + W * 0.82, front + 24}}, 4, Color(0xa9825a), 0);
    }
    c.fill(straight({{x - W * 0.86, back}, {x - W, front}, {x + W, front}, {x + W * 0.86, back}}, true),
           Color(0xd6c294));
    // Walls get higher towards the viewer: 0.72 of h at the back, 0.85 at the sides, the full h in
    // front.
    wall(c, b, x - W * 0.86, back, x + W * 0.86, back, h * 0.72);
    if (level >= 5)
        for (int i : {-1, 1}) hall(c, b, x + i * W * 0.86, back - h * 0.5, 13 + level * 0.5, 1);
    // the city inside, from the back to the front
    int rows = 1 + level / 3;
    // The rows run from 12 in front of the back wall to 6 behind the front wall and widen a little
    // on the way. Both ends count: level 10 has rows of 4 and so paints five.
    for (int row = 0; row <= rows; ++row) {
        double y = back + 12 + (deep - 18) * row / std::max(1, rows),
               half = W * (0.78 + 0.1 * row / std::max(1, rows));
        // The great hall belongs to the back row from level 3 on; the houses before it then
        // overlap its foot.
        if (row == 0 && level >= 3)
            hall(c, b, x, y + 6, 22 + level * 2.6, level >= 8 ? 3 : level >= 5 ? 2 : 1);
        int houses = 2 + int(half / 31);
        for (int i = 0; i < houses; ++i) {
            double px = x - half + (i + 0.5) * 2 * half / houses + chance.real(-3, 3);
            // Keeps the middle free: beside the great hall in the back row, 30 behind the main
            // gate, and 12 between them as a street. At level 10 the hall takes 58 to each side.
            if (std::abs(px - x) < (row == 0 && level >= 3 ? 32 + level * 2.6 : row == rows ? 30 : 12))
                continue;
            // About one place in six holds a pine instead of a house.
            if (chance.one(0.16)) pine(c, px, y, 0.8);
            else house(c, b, px, y + chance.real(-2, 2), chance.real(0.84, 1.06));
        }
    }
    if (level >= 6 && (culture == Culture::Han || culture == Culture::Japan || culture == Culture::Manchu))
        pagoda(c, b, x - W * 0.56, back + 24, 14, level >= 9 ? 6 : 4);
    // The side walls follow the houses, so that they hide whatever reaches too far out.
    for (int i : {-1, 1}) wall(c, b, x + i * W * 0.86, back, x + i * W, front, h * 0.85);
    wall(c, b, x - W, front, x + W, front, h);
    if (level >= 4)
        for (int i : {-1, 1}) { // corner towers
            // The base covers the corner where the side and front walls meet. Nomads have none;
            // their hall, a yurt, stands on the ground instead of above the wall.
            if (culture != Culture::Nomad)
                c.shape(straight({{x + i * W - 13, front + 2},
                                  {x + i * W - 11, front - h - 6},
                                  {x + i * W + 11, front - h - 6},
                                  {x + i * W + 13, front + 2}},
                                 true),
                        b.wall, Outline);
            hall(c, b, x + i * W, front - (culture == Culture::Nomad ? 0 : h + 5), 16 + level * 0.6,
                 level >= 9 ? 2 : 1);
        }
    // Two smaller gates, halfway between the middle and the corners.
    if (level >= 9)
        for (int i : {-1, 1}) gate(c, b, x + i * W * 0.5, front, 17, h, 1);
    // Last of all, because the main gate stands before the front wall and the houses. Its upper
    // storeys follow the level: one below 4, two up to 7, three from 8.
    gate(c, b, x, front, 27 + level * 1.5, h, level >= 8 ? 3 : level >= 4 ? 2 : 1);
}

// The foot is at (x, y), and s scales all, to a height of about 26 at s 1.
void pine(Canvas& c, double x, double y, double s) {
    c.stroke(curve({{x, y}, {x + 1 * s, y - 9 * s}, {x - 1 * s, y - 20 * s}}), 2.6 * s, Color(0x4a3a2a));
    // Offsets and half widths of three tufts, the top one last, so that it lies over the two below
    // it.
    for (auto [dx, dy, r] : {std::tuple{-4.0, -12.0, 7.0}, {5.0, -16.0, 7.0}, {0.0, -22.0, 6.5}}) {
        c.fill(curve({{x + (dx - r) * s, y + dy * s},
                      {x + dx * s, y + (dy - r * 0.62) * s},
                      {x + (dx + r) * s, y + dy * s},
                      {x + dx * s, y + (dy + 1.5) * s}},
                     true),
               Wood);
        c.stroke(curve({{x + (dx - r) * s, y + dy * s},
                        {x + dx * s, y + (dy + 1.5) * s},
                        {x + (dx + r) * s, y + dy * s}}),
                 1.2 * s, Wood.darker(0.6));
    }
}

// Seventeen strands start at the top of the trunk and fall to both sides; i - 8 makes the ninth
// the middle one.
void willow(Canvas& c, double x, double y, double s) {
    c.stroke(curve({{x, y}, {x + 2 * s, y - 16 * s}, {x - 2 * s, y - 30 * s}}), 5 * s, Color(0x5a4632));
    Chance chance(std::uint64_t(x * 3 + y));
    for (int i = 0; i < 17; ++i) {
        double dx = (i - 8) * 2.7 * s;
        // The strands arch higher in the middle and end 8 to 16 above the foot, before scaling, so
        // they never touch the ground.
        c.stroke(curve({{x - 2 * s, y - 30 * s},
                        {x + dx * 0.7, y - (38 - std::abs(i - 8) * 0.7) * s},
                        {x + dx * 1.25, y - (16 - chance.real(0, 8)) * s}}),
                 2 * s, Color(i % 2 ? 0x7f955c : 0x63794a));
    }
}

// Two rough flanks meet at the peak; washes fill them, shade and cracks are clipped inside, and
// the pen goes round last. Every uneven value comes from one chance in a fixed order, so one draw
// more, or one moved, changes each mountain painted from the same seed.
void mountain(Canvas& c, double x, double y, double half, double height, std::uint64_t seed, Color color) {
    Chance chance(seed);
    // Moves the peak sideways by at most 0.16 of half the width.
    double lean = chance.real(-0.16, 0.16) * half;
    Line left = rough(curve({{x - half, y},
                             {x - half * 0.62, y - height * chance.real(0.24, 0.36)},
                             {x - half * 0.3 + lean * 0.5, y - height * chance.real(0.62, 0.78)},
                             {x + lean, y - height}}),
                      half * 0.035, chance);
    // Runs from the peak down to the right foot, carrying on where the left flank ended, so that
    // the two join without a jump.
    Line right = rough(curve({{x + lean, y - height},
                              {x + half * 0.26 + lean * 0.5, y - height * chance.real(0.68, 0.8)},
                              {x + half * 0.58, y - height * chance.real(0.26, 0.4)},
                              {x + half, y}}),
                       half * 0.035, chance);
    Line shape = joined(left, right);
    shape.push_back({x + half, y + 2});
    shape.push_back({x - half, y + 2});
    // A tone close to paper goes under the colour and covers what lies behind. Both washes thin
    // out towards the foot, so the mountain has no hard lower edge.
    c.wash(shape, Paper.mixed(color, 0.2), Paper.mixed(color, 0.2).faded(0), 0.72);
    c.wash(shape, color.faded(0.95), color.lighter(0.5).faded(0));
    c.within(shape, [&] {
        // The shadow lies between the right flank and a line from the foot back up towards the
        // peak.
        c.wash(joined(right, {{x + half * 0.3, y}, {x + lean + half * 0.06, y - height * 0.4}}),
               color.darker(0.45).faded(0.6), color.faded(0));
        for (int i = 0; i < 7; ++i) {
            // With t near 0 a crack starts near the peak and the middle, with t near 1 low and far
            // out, as the body widens in the same way. The strokes lean away from the middle line.
            double t = chance.real(0.12, 0.85), px = x + lean + (chance.real(-0.7, 0.75)) * half * t,
                   py = y - height * (1 - t);
            c.stroke(curve({{px, py},
                            {px + half * 0.05 * (px > x ? 1 : -1), py + height * 0.09},
                            {px + half * 0.1 * (px > x ? 1 : -1), py + height * chance.real(0.14, 0.26)}}),
                     std::max(1.2, half * 0.016), Ink.faded(0.6));
        }
    });
    // The pen grows with the mountain but stays between 2 and 9: half a width of 260 would ask for
    // 11.7 and gets 9.
    double pen = std::clamp(half * 0.045, 2.0, 9.0);
    // Only the flanks are drawn; a line along the foot would undo the fading.
    c.stroke(joined(left, right), pen, Ink, 0.3);
}

// Two rows, the second 0.6 as high, set lower and painted in front. The height must be above zero,
// since the step from one peak to the next is a share of it and the loop would otherwise never
// reach the end.
void range(Canvas& c, double from, double to, double y, double height, std::uint64_t seed, Color color) {
    Chance chance(seed);
    for (int row = 0; row < 2; ++row)
        for (double x = from + chance.real(0, height * 0.3); x < to; x += height * chance.real(0.4, 0.75)) {
            double h = height * chance.real(0.55, 1) * (row ? 0.6 : 1);
            // Each mountain gets a seed of its own from its x, so neighbours differ although they
            // share the seed of the range. About four in ten take the paler rock.
            mountain(c, x, y + row * height * 0.16, h * chance.real(0.55, 0.75), h,
                     seed * 31 + std::uint64_t(x),
                     chance.one(0.6) ? color : PaleRock.mixed(Color(0xb59a6a), 0.5));
        }
}

// About 142 wide at size 1, with (x, y) near the lower edge. The pen has a fixed share of 0.6,
// which keeps the line of a small cloud visible.
void cloud(Canvas& c, double x, double y, double s, Color color) {
    Line shape = curve({{x - 70 * s, y},
                        {x - 60 * s, y - 16 * s},
                        {x - 34 * s, y - 14 * s},
                        {x - 20 * s, y - 32 * s},
                        {x + 12 * s, y - 30 * s},
                        {x + 24 * s, y - 14 * s},
                        {x + 52 * s, y - 16 * s},
                        {x + 72 * s, y},
                        {x + 20 * s, y + 7 * s},
                        {x - 30 * s, y + 7 * s}},
                       true);
    c.shape(shape, color.faded(0.92), 2.4 * s + 0.6, SoftInk);
    // From 150 to 470 is 320 degrees, so the curl stays open; the one below it spans 290.
    c.stroke(oval({x - 2 * s, y - 12 * s}, 11 * s, 9 * s, 150, 470), 2 * s + 0.5, SoftInk);
    c.stroke(oval({x + 44 * s, y - 5 * s}, 8 * s, 6 * s, 150, 440), 2 * s + 0.5, SoftInk);
}

// The area must have points: the outermost ones are found as iterators into it and read at once.
// The wash fills the area first, then the waves are clipped to it.
void waves(Canvas& c, const Line& area, Color color) {
    auto [left, right] =
        std::minmax_element(area.begin(), area.end(), [](Point a, Point b) { return a.x < b.x; });
    auto [top, bottom] =
        std::minmax_element(area.begin(), area.end(), [](Point a, Point b) { return a.y < b.y; });
    c.wash(area, color.lighter(0.25), color.darker(0.12));
    c.within(area, [&] {
        // A ninth of the height of the area, but at least 14, so that narrow water is not crowded
        // with lines.
        double step = std::max(14.0, (bottom->y - top->y) / 9);
        int row = 0;
        // A wave is 2 steps long and the next begins 3.3 steps on. Odd rows start 1.6 steps
        // further left, about half of that, so the crests do not stand in columns. Every third row
        // is light.
        for (double y = top->y + step * 0.6; y < bottom->y; y += step, ++row)
            for (double x = left->x - (row % 2) * step * 1.6; x < right->x; x += step * 3.3)
                c.stroke(curve({{x, y},
                                {x + step * 0.5, y - step * 0.26},
                                {x + step, y},
                                {x + step * 1.5, y - step * 0.22},
                                {x + step * 2, y}}),
                         std::max(1.6, step * 0.07), row % 3 ? Bank.faded(0.75) : Color(0xf3efe0, 0.9));
    });
}

// The point (x, y) is the upper left corner of the first plot; rows go down from there.
void fields(Canvas& c, double x, double y, int columns, int rows, double size, std::uint64_t seed,
            bool ripe) {
    Chance chance(seed);
    for (int r = 0; r < rows; ++r)
        for (int i = 0; i < columns; ++i) {
            Color color =
                ripe ? Color(0xd9ab4a).mixed(Straw, chance.real()) : Field.mixed(Straw, chance.real(0, 0.9));
            // Each row starts half a size further left, and each plot leans by the same amount, so
            // the edges run on from row to row. A size of 40 gives plots 64 wide with a lean of
            // 20.
            double w = size * 1.6, skew = size * 0.5, px = x + i * w + r * skew * -1, py = y + r * size;
            Line plot = straight({{px, py},
                                  {px + w - 3, py + 1},
                                  {px + w - 3 - skew, py + size - 2},
                                  {px - skew, py + size - 3}},
                                 true);
            c.shape(plot, color, 1.6, Color(0x7d7a4a));
            // Three furrows at the quarters of the plot, shifted along with its slanting sides.
            for (int k = 1; k < 4; ++k)
                c.stroke({{px - skew * k / 4 + 3, py + size * k / 4},
                          {px + w - 7 - skew * k / 4, py + size * k / 4}},
                         1.2, Color(0x6c6f3c, 0.6), 0);
        }
}

// A glow, then red, orange and pale tongues, each smaller and laid on the last. All stand on y,
// and only the red one has an outline.
void flame(Canvas& c, double x, double y, double s) {
    c.soft({x, y - 22 * s}, 46 * s, 50 * s, Color(0xd9803a, 0.4));
    c.shape(curve({{x - 20 * s, y},
                   {x - 25 * s, y - 24 * s},
                   {x - 12 * s, y - 40 * s},
                   {x - 8 * s, y - 64 * s},
                   {x + 4 * s, y - 44 * s},
                   {x + 14 * s, y - 54 * s},
                   {x + 24 * s, y - 24 * s},
                   {x + 18 * s, y}},
                  true),
            Color(0xb5392a), 2.6 * s);
    c.fill(curve({{x - 12 * s, y},
                  {x - 14 * s, y - 20 * s},
                  {x - 2 * s, y - 42 * s},
                  {x + 12 * s, y - 22 * s},
                  {x + 10 * s, y}},
                 true),
           Color(0xe0a041));
    c.fill(curve({{x - 6 * s, y},
                  {x - 6 * s, y - 12 * s},
                  {x, y - 24 * s},
                  {x + 6 * s, y - 10 * s},
                  {x + 5 * s, y}},
                 true),
           Color(0xf6e6b4));
}

void smoke(Canvas& c, double x, double y, double s) {
    // Seven puffs, each 20 higher and larger than the one before. They sway with the sine, drift
    // to the right and fade from 0.5 to 0.2.
    for (int i = 0; i < 7; ++i)
        c.soft({x + std::sin(i * 1.3) * 9 * s + i * 5 * s, y - i * 20 * s}, (16 + i * 6) * s,
               (13 + i * 4) * s, Color(0x4a4238, 0.5 - i * 0.05));
}

// The pole stands on (x, y) and the cloth flies to the right. Every measure is a share of h; the
// pen alone has a lower limit, of 1.6, for small banners.
void banner(Canvas& c, double x, double y, double h, Color color, std::string_view sign) {
    double w = h * 0.42, top = y - h, pen = std::max(1.6, h * 0.022);
    c.stroke({{x, y}, {x, top - h * 0.05}}, pen * 2, Ink, 0);
    // The upper edge runs away from the pole and the second curve comes back to it. The dip at
    // 0.82 of the width makes the free end flutter.
    Line cloth = joined(curve({{x, top}, {x + w * 0.5, top + h * 0.025}, {x + w, top - h * 0.01}}),
                        curve({{x + w * 0.82, top + h * 0.2},
                               {x + w, top + h * 0.4},
                               {x + w * 0.5, top + h * 0.38},
                               {x, top + h * 0.4}}));
    c.shape(cloth, color, pen);
    if (!sign.empty()) c.text(sign, x + w * 0.46, top + h * 0.2, h * 0.27, Color(0xf3e8cd), true);
    c.fill(oval({x, top - h * 0.06}, pen * 1.6, pen * 2.2), Gold);
}

// Painted around (0, 0) and then moved and scaled. Masts, decks and cabins come before the hull,
// which hides their lower ends, and the foam comes last. L is half the length and depends on the
// kind.
void boat(Canvas& c, Boat kind, double x, double y, double size, Color sail) {
    c.at(x, y, size, [&] {
        double L = kind == Boat::Treasure ? 118
                   : kind == Boat::Tower  ? 96
                   : kind == Boat::Sail   ? 92
                   : kind == Boat::Raft   ? 60
                                          : 84;
        Color hull = kind == Boat::Gun || kind == Boat::War ? Color(0x7a4a34) : Color(0x8f6642);
        c.soft({0, 8}, L * 1.15, 15, Color(0x2b2620, 0.3));
        // Raises a mast at px with its sail. It uses the canvas and the sail colour by reference,
        // which holds because it is only called within this drawing. Five battens divide the sail
        // and are clipped to its edge.
        auto mast = [&](double px, double high, double wide) {
            c.stroke({{px, -12}, {px, -high - 8}}, 4, Ink, 0);
            Line cloth = curve({{px - wide * 0.35, -high},
                                {px + wide * 0.5, -high + 7},
                                {px + wide * 0.72, -high * 0.5},
                                {px + wide * 0.62, -18},
                                {px - wide * 0.42, -22},
                                {px - wide * 0.3, -high * 0.55}},
                               true);
            c.shape(cloth, sail, 3);
            c.within(cloth, [&] {
                for (int k = 1; k < 6; ++k)
                    c.stroke({{px - wide, -high + k * (high - 18) / 6 - 2},
                              {px + wide, -high + k * (high - 18) / 6 + 5}},
                             2, SoftInk, 0);
            });
        };
        if (kind == Boat::Junk) mast(4, 82, 46);
        if (kind == Boat::Sail) {
            mast(-34, 84, 40);
            mast(24, 100, 50);
        }
        if (kind == Boat::Treasure) {
            // The two masts in the middle are higher than those at bow and stern.
            mast(-68, 84, 36);
            mast(-22, 112, 46);
            mast(30, 118, 48);
            mast(78, 80, 32);
        }
        if (kind == Boat::Gun) mast(20, 84, 44);
        if (kind == Boat::Tower) {
            // Three decks, 24 apart, with half widths of 0.62, 0.47 and 0.32 of L. The roof starts
            // slightly below the top of the last one and covers its edge.
            for (int k = 0; k < 3; ++k) {
                double w = L * (0.62 - k * 0.15);
                c.shape(box(-w, -34 - k * 24, 2 * w, 22), k % 2 ? Color(0xb5734a) : Color(0xd9c39a), 2.8);
                for (int i = -3; i <= 3; ++i) c.fill(box(i * w * 0.27 - 3, -28 - k * 24, 6, 9), Ink);
            }
            roof(c, 0, -78, L * 0.42, 20, Color(0x4b5a5d));
        }
        if (kind == Boat::War) {
            c.shape(box(-46, -36, 92, 24, 4), Color(0x9a5a3c), 2.8);
            for (int i = -3; i <= 3; ++i) {
                c.shape(oval({i * 13.0, -25}, 6, 6.5), i % 2 ? Seal : Color(0xd9c39a), 2);
            }
            mast(0, 78, 34);
        }
        // The deck line runs from left to right, the keel back again to the point where it began,
        // so the outline is closed.
        Line body = joined(curve({{-L, -28}, {-L * 0.7, -14}, {0, -10}, {L * 0.7, -15}, {L, -34}}),
                           curve({{L * 0.8, 2}, {L * 0.5, 13}, {-L * 0.5, 13}, {-L * 0.82, 2}, {-L, -28}}));
        // A raft swaps the hull for a flat outline, but goes through the same painting below.
        if (kind == Boat::Raft)
            body = curve({{-L, -10}, {0, -4}, {L, -12}, {L * 0.8, 5}, {0, 9}, {-L * 0.8, 5}}, true);
        c.shape(body, hull, 3.2);
        c.within(body, [&] {
            c.stroke(curve({{-L, -16}, {0, 0}, {L, -20}}), 2.4, hull.darker(0.5), 0);
            c.fill(box(-L, 6, 2 * L, 10), hull.darker(0.3));
        });
        // The ports have to wait until the hull is painted, which would cover them.
        if (kind == Boat::Gun)
            for (int i = -2; i <= 2; ++i) c.fill(oval({i * 22.0, 0}, 5, 4.4), Ink);
        c.stroke(curve({{-L * 1.1, 12}, {-L * 0.6, 17}, {-L * 0.2, 12}}), 2.2, Color(0xf3efe0));
        c.stroke(curve({{L * 0.2, 14}, {L * 0.6, 18}, {L * 1.1, 12}}), 2.2, Color(0xf3efe0));
    });
}

} // namespace art
