/*
 * Paints the places that scenes are set in, and the light and weather over them. A table links a
 * place name to a painter: open places start from country(), indoor ones from room(), while the
 * sea, the harbour and the cliff lay their own sky. Later strokes cover earlier ones, so a painter
 * works from back to front and the order of its calls decides what stands before what. Scatter
 * comes from fixed seeds. A page takes the ground first, then hour(), then the persons and last
 * weather(); the last two functions read the same set of words.
 */
#include "Scene.h"
#include <cmath>

namespace art {

/// The open country behind everything: sky, far hills, a floor.
static void country(Canvas& c, Color sky, Color floor, double horizon, double hills, std::uint64_t seed,
                    Color rock = Rock) {
    // The sky fills the whole page, not just the part above the horizon, so no gap can show where
    // hills or floor are laid over it.
    c.wash(box(0, 0, PageWide, PageHigh), sky, sky.lighter(0.4));
    // The hills stand 6 below the horizon and the floor is washed afterwards from the horizon
    // down, which hides their feet. A height of 0 leaves them out, as "peak" does to set its own
    // ranges.
    if (hills > 0) range(c, -60, PageWide + 60, horizon + 6, hills, seed, rock);
    c.wash(box(0, horizon, PageWide, PageHigh - horizon), floor.lighter(0.2), floor);
    // One generator serves the three loops below, so changing the count of an earlier loop moves
    // what the later ones scatter. The braces around the points matter too: they fix that x is
    // drawn before y, which plain call arguments would not.
    Chance chance(seed);
    // Broad faint patches break up the floor, odd ones toward Field and even ones toward Straw.
    for (int i = 0; i < 10; ++i)
        c.soft({chance.real(0, PageWide), chance.real(horizon + 20, PageHigh)}, 230, 40,
               floor.mixed(i % 2 ? Field : Straw, 0.6).faded(0.4));
    // Flat pale haze centred 4 below the horizon softens the hard seam between hills and floor, so
    // it has to come after both.
    for (int i = 0; i < 4; ++i)
        c.soft({chance.real(0, PageWide), horizon + 4}, 280, 22, Color(0xf2ead6, 0.7));
    // Tufts of grass: three blades from one root, their tips 9 higher and at -4, 0 and 4 sideways.
    // Starting 30 below the horizon keeps them out of the haze.
    for (int i = 0; i < 30; ++i) {
        Point p{chance.real(0, PageWide), chance.real(horizon + 30, PageHigh)};
        for (int k = -1; k <= 1; ++k) c.hair({p, p + Point{k * 4.0, -9}}, 2.6, floor.darker(0.35));
    }
}

/// A room: a floor of boards, red pillars, a wall with a painted screen.
static void room(Canvas& c, Color wallpaper, bool pillars, bool screen) {
    // The wall reaches down to 360 and the floor begins at 356; the overlap leaves no gap, and the
    // ink line at 357 covers the seam.
    c.wash(box(0, 0, PageWide, 360), wallpaper.darker(0.12), wallpaper);
    if (screen) {
        c.shape(box(270, 60, 420, 260, 4), Color(0xe9dfc4), 6, Color(0x5a3d28));
        // The hills run from 250 to 720, wider than the inner panel of 276 to 684, so they are
        // painted within it and cannot spill over the frame.
        c.within(box(276, 66, 408, 248), [&] {
            range(c, 250, 720, 300, 120, 5);
            c.soft({600, 120}, 26, 26, Color(0xb5392a, 0.9));
            cloud(c, 400, 140, 0.9);
        });
        // Bars at 375, 480 and 585 cut the 420 wide screen into four leaves of 105. They follow
        // the painting, since they must cross it.
        for (int i = 1; i < 4; ++i)
            c.stroke({{270 + i * 105.0, 60}, {270 + i * 105.0, 320}}, 4, Color(0x5a3d28), 0);
    }
    // Rafter ends from 0 to 960. They reach down to 30 and the beam, which starts at 26, is laid
    // over their lower ends.
    for (int i = 0; i < 13; ++i) c.stroke({{i * 80.0, 0}, {i * 80.0, 30}}, 3, wallpaper.darker(0.4), 0);
    c.shape(box(-10, 26, PageWide + 20, 16), Color(0x6b3a2c), 4);
    c.wash(box(0, 356, PageWide, PageHigh - 356), Color(0xb58d62), Color(0x94704c));
    // The joints of the boards spread from 70 apart at the wall to 150 at the lower edge, which
    // gives the floor its depth. The outermost starts at 480 + 8 * 70 = 1040 and ends at 1680,
    // beyond the side, so that the corners get boards too.
    for (int i = -8; i <= 8; ++i)
        c.stroke({{480 + i * 70.0, 358}, {480 + i * 150.0, PageHigh}}, 2.4, Color(0x6b4a30, 0.6), 0);
    c.stroke({{0, 357}, {PageWide, 357}}, 5, Ink, 0);
    if (pillars)
        for (double x : {52.0, 190.0, 770.0, 908.0}) {
            // Pillars come last because they stand in front of beam, wall and floor seam. The
            // shaft ends at 374, below the foot of the wall, and the stone base from 366 covers
            // its end. The four places mirror each other around 480 and leave the screen free.
            c.shape(box(x - 21, -10, 42, 384), Color(0x9c3a2c), 5);
            // A darker strip right of the middle makes the flat shaft look round.
            c.fill(box(x + 6, -10, 12, 384), Color(0x7d2a20));
            c.shape(box(x - 31, 366, 62, 17, 5), Color(0xb5ad98), 4);
            c.stroke({{x - 21, 52}, {x + 21, 52}}, 6, Gold, 0);
        }
}

using Ground = std::function<void(Canvas&)>;
// Static, so the painters below can use both colours without capturing them.
static const Color Sky{0xdfe3da}, Earth{0xd3c396};

// The table is built at the first call and lives until the program ends, so callers may keep the
// reference. It is const: look names up with find or at, as operator[] does not compile, and at
// throws for an unknown name. A key entered twice would leave just one of its painters.
const std::map<std::string, Ground>& grounds() {
    // Static as well, because the painters capture nothing. A painter that wants another roof
    // makes a Build of its own instead of changing this one.
    static const Build han;
    static const std::map<std::string, Ground> all = {
        {"road",
         [](Canvas& c) {
             country(c, Sky, Earth, 270, 130, 3);
             // The road is 50 wide at the horizon and 540 at 560, which makes it come toward the
             // viewer.
             c.fill(curve({{300, 272},
                           {420, 330},
                           {330, 420},
                           {180, 560},
                           {720, 560},
                           {640, 420},
                           {520, 320},
                           {350, 272}},
                          true),
                    Color(0xe6d7b0));
             pine(c, 90, 330, 3);
             pine(c, 880, 340, 3.4);
         }},
        {"mountain",
         [](Canvas& c) {
             country(c, Sky, Earth, 300, 230, 9);
             // The pines keep to the sides and leave the ground between 120 and 830 open.
             for (double x : {60.0, 120.0, 830.0, 900.0}) pine(c, x, 380, 4);
         }},
        {"peak",
         [](Canvas& c) {
             // With hills at 0 country() gives only sky and floor. The two ranges and the clouds
             // then go over that floor, and the last wash, from 412 down, lays a foreground over
             // the feet of the nearer range at 410.
             country(c, Color(0xe6ddc8), Color(0xb9b58e), 400, 0, 9);
             range(c, -60, 1020, 330, 200, 21);
             range(c, -60, 1020, 410, 110, 4);
             cloud(c, 190, 330, 1.8);
             cloud(c, 760, 310, 2);
             cloud(c, 480, 380, 1.5);
             c.wash(box(0, 412, PageWide, 130), Color(0xb9b58e), Color(0x9a9a70));
         }},
        {"snowpeak",
         [](Canvas& c) { country(c, Color(0xcfd9da), Color(0xe9e6da), 320, 250, 12, Color(0x93a3a8)); }},
        {"field",
         [](Canvas& c) {
             country(c, Sky, Color(0xc9c48c), 250, 100, 6);
             fields(c, 110, 290, 9, 3, 46, 5);
             house(c, han, 830, 286, 2.4);
             house(c, han, 760, 276, 2);
         }},
        {"ripe",
         [](Canvas& c) {
             // Horizon, hill height and seed are those of "field", so both names show the same
             // country; the colours and the fields tell them apart.
             country(c, Color(0xf0dfb8), Color(0xdcb65c), 250, 100, 6);
             fields(c, 110, 286, 9, 4, 46, 5, true);
         }},
        {"drought",
         [](Canvas& c) {
             country(c, Color(0xeccf9c), Color(0xcfa468), 260, 90, 8, Color(0xa98a62));
             // A generator apart from the one in country(), so the cracks stay in place when the
             // scatter there changes. A crack is a zigzag 64 wide, built from its left end.
             Chance chance(7u);
             for (int i = 0; i < 26; ++i) {
                 Point p{chance.real(0, PageWide), chance.real(300, PageHigh)};
                 c.stroke(straight({p, p + Point{26, 9}, p + Point{40, -2}, p + Point{64, 12}}), 3,
                          Color(0x6b4a30, 0.8));
             }
             c.stroke(curve({{120, 400}, {126, 330}, {110, 280}}), 11, Color(0x5a4632));
             // Bare boughs leave the trunk at a height of 320. The offset d is where the tip ends,
             // with half of it reached midway: -50 goes from 118 over 93 to 68.
             for (double d : {-50.0, 40.0, -20.0})
                 c.hair(curve({{118, 320}, {118 + d * 0.5, 290}, {118 + d, 270}}), 8, Color(0x5a4632));
         }},
        {"village",
         [](Canvas& c) {
             country(c, Sky, Earth, 250, 120, 14);
             // The rows step down by i % 3: houses stand at 310, 328, 346 and then at 310 again,
             // so the village does not form a straight line.
             for (int i = 0; i < 8; ++i) house(c, han, 70 + i * 120, 310 + i % 3 * 18, 2.6);
             willow(c, 60, 400, 3.4);
         }},
        {"city",
         [](Canvas& c) {
             country(c, Sky, Earth, 240, 110, 17);
             // The city is drawn by the same kind of call as elsewhere, only moved and enlarged
             // 1.78 times to fill the backdrop.
             c.at(-20, -90, 1.78, [&] { city(c, Culture::Han, 9, false); });
         }},
        {"gate",
         [](Canvas& c) {
             country(c, Sky, Earth, 300, 100, 2);
             wall(c, han, -20, 372, 980, 372, 150);
             // The gate stands at 376, 4 lower than the wall, and is painted after it, so it comes
             // forward. The road then starts at its foot and widens from 100 to 440.
             gate(c, han, 480, 376, 150, 172, 2);
             c.fill(curve({{430, 374}, {530, 374}, {700, 560}, {260, 560}}, true), Color(0xe0d0a4));
         }},
        {"wall",
         [](Canvas& c) {
             country(c, Sky, Color(0xb9b482), 330, 220, 31);
             Line crest =
                 curve({{-20, 250}, {150, 210}, {300, 262}, {460, 208}, {640, 250}, {800, 190}, {980, 236}});
             // The wall follows the crest in straight pieces of eight curve points. Writing i + 8
             // < size, and not size - 8, avoids the wrap of an unsigned value on a short line and
             // keeps both ends inside it. Up to seven last points may get no wall.
             for (size_t i = 0; i + 8 < crest.size(); i += 8)
                 wall(c, han, crest[i].x, crest[i].y + 46, crest[i + 8].x, crest[i + 8].y + 46, 38);
             // The towers sit on three of the points that the crest is drawn through. Those at 150
             // and 460 lie near 210, the one at 800 lies at 190, hence its top at 146 and not 164.
             // Move a crest point and its tower must move along.
             for (double x : {150.0, 460.0, 800.0}) {
                 c.shape(box(x - 26, x == 800 ? 146 : 164, 52, 90), han.wall, 4);
                 roof(c, x, x == 800 ? 146 : 164, 36, 22, han.roof);
             }
         }},
        {"river",
         [](Canvas& c) {
             country(c, Sky, Earth, 240, 140, 19);
             // The water runs from -20 to 980, so the short ends of the shape stay beyond the
             // sides and only the two banks show.
             waves(c, curve({{-20, 330},
                             {240, 306},
                             {520, 326},
                             {980, 300},
                             {980, 470},
                             {600, 490},
                             {260, 466},
                             {-20, 486}},
                            true));
         }},
        {"sea",
         [](Canvas& c) {
             c.wash(box(0, 0, PageWide, 300), Color(0xd7e0dc), Color(0xeee8d4));
             cloud(c, 180, 130, 1.5);
             cloud(c, 700, 90, 1.8);
             mountain(c, 820, 292, 130, 70, 4);
             mountain(c, 700, 292, 90, 44, 6);
             // The water starts at 288, above the foot of the sky and of the islands at 292, and
             // so must follow them to give a clean sea line. The beach then covers its lower part.
             waves(c, box(0, 288, PageWide, 260));
             c.wash(curve({{-20, 440}, {300, 456}, {620, 446}, {980, 462}, {980, 560}, {-20, 560}}, true),
                    Color(0xe6d7b0), Color(0xcdb98c));
         }},
        {"harbour",
         [](Canvas& c) {
             c.wash(box(0, 0, PageWide, 300), Color(0xd7e0dc), Color(0xeee8d4));
             range(c, -40, 1000, 280, 90, 13);
             for (int i = 0; i < 7; ++i) house(c, han, 60 + i * 70, 300, 2.3);
             // The water starts where the houses stand, at 300, and the quay is laid over it from
             // 446. The joints of its planks lean 20 to the left on the way down.
             waves(c, box(0, 300, PageWide, 250));
             c.shape(straight({{-20, 446}, {980, 446}, {980, 560}, {-20, 560}}, true), Color(0xb08a58), 5);
             for (int i = 0; i < 17; ++i)
                 c.stroke({{i * 60.0, 448}, {i * 60.0 - 20, 560}}, 3, Color(0x6b4a30), 0);
         }},
        {"steppe",
         [](Canvas& c) {
             country(c, Color(0xd3dfdc), Color(0xbcc07c), 300, 60, 23, Color(0x9aa37a));
             cloud(c, 250, 130, 1.7);
             cloud(c, 720, 100, 2);
             Chance chance(4u);
             for (int i = 0; i < 90; ++i) {
                 Point p{chance.real(0, PageWide), chance.real(320, PageHigh)};
                 // The blades lean 2 to 8 to the right and none to the left, so the grass looks
                 // bent by one wind.
                 c.hair({p, p + Point{chance.real(2, 8), -13}}, 3.4, Color(0x7d8a4a));
             }
         }},
        {"desert",
         [](Canvas& c) {
             country(c, Color(0xeedbb4), Color(0xdcb46c), 290, 70, 25, Color(0xb98a5c));
             for (int i = 0; i < 8; ++i) {
                 // Ripples 28 apart, from 320 to 516. The second and fourth points shift by 30 and
                 // 20 a line, so the crests do not stand in columns.
                 double y = 320 + i * 28;
                 c.stroke(curve({{-20, y},
                                 {200 + i * 30.0, y - 16},
                                 {470, y + 8},
                                 {700 + i * 20.0, y - 12},
                                 {980, y + 6}}),
                          2.6, Color(0x9c7440, 0.6));
             }
         }},
        {"jungle",
         [](Canvas& c) {
             country(c, Color(0xcfdccb), Color(0x93a56a), 300, 170, 27, Color(0x5f7f5c));
             for (int i = 0; i < 9; ++i) willow(c, 40 + i * 112, 330 + i % 2 * 26, 3.6);
         }},
        {"cliff",
         [](Canvas& c) {
             c.wash(box(0, 0, PageWide, PageHigh), Color(0xdfe3da), Color(0xefe9d6));
             range(c, -60, 700, 330, 190, 3);
             c.shape(curve({{980, -20},
                            {560, -20},
                            {620, 90},
                            {520, 190},
                            {560, 330},
                            {470, 460},
                            {500, 560},
                            {980, 560}},
                           true),
                     Color(0x9a9a80), 7);
             // Clouds go over the foot of the rock and hide the ground, which leaves the path
             // hanging above a depth.
             cloud(c, 200, 420, 2.4);
             cloud(c, 420, 510, 1.9);
             // Cracks in the rock step right by 24 and down by 80, starting over after five:
             // number 7 begins at 768, 200.
             for (int i = 0; i < 16; ++i)
                 c.stroke(curve({{600 + i * 24.0, 40.0 + i % 5 * 80},
                                 {590 + i * 24.0, 90.0 + i % 5 * 80},
                                 {606 + i * 24.0, 130.0 + i % 5 * 80}}),
                          4, Ink.faded(0.5));
             // Slanting props first, then the planks: these lie from 458 to 476 and cover the tops
             // of the props at 470.
             for (int i = 0; i < 15; ++i)
                 c.stroke({{120 + i * 50.0, 470}, {150 + i * 50.0, 540}}, 8, Color(0x5a3d28), 0);
             c.shape(box(60, 458, 860, 18), Color(0xa9825a), 5);
         }},
        {"camp",
         [](Canvas& c) {
             country(c, Sky, Earth, 250, 110, 29);
             // Tents 0, 3 and 6 are red, the other six paper coloured; odd ones stand 22 nearer.
             for (int i = 0; i < 9; ++i)
                 tent(c, 50 + i * 108, 330 + i % 2 * 22, 42, i % 3 ? DeepPaper : Color(0xb5655a));
             palisade(c, -10, 290, 970, 290, 26);
         }},
        {"battle",
         [](Canvas& c) {
             country(c, Color(0xe0cfae), Color(0xc9ac78), 270, 120, 33, Color(0x9a8a6a));
             for (double x : {160.0, 430.0, 800.0}) smoke(c, x, 300, 1.1);
             // Spears without bearers, leaning 12 to the right over a height of 68. The banners
             // come after them and stand in front.
             for (int i = 0; i < 14; ++i) c.stroke({{40 + i * 68.0, 330}, {52 + i * 68.0, 262}}, 4, Ink, 0);
             for (int i = 0; i < 5; ++i) banner(c, 90 + i * 200, 330, 92, i % 2 ? Seal : Color(0x36404f));
         }},
        {"siege",
         [](Canvas& c) {
             country(c, Color(0xe0cfae), Color(0xc9ac78), 300, 80, 33);
             wall(c, han, -20, 390, 980, 390, 180);
             gate(c, han, 480, 394, 110, 190, 2);
             // The wall stands at 390 and is 180 high, so its top is at 210 and the archers at 214
             // stand on it. Number 4 would fall on 60 + 4 * 105 = 480, the middle of the gate, and
             // is left out. They are part of the ground, so hour() tints them, unlike persons
             // added later.
             for (int i = 0; i < 9; ++i)
                 if (i != 4) person(c, 60 + i * 105, 214, 1.5, Troop::Bow, {i % 2 ? 1 : -1, 1});
             smoke(c, 180, 210, 1.2);
             smoke(c, 800, 210, 1.2);
         }},
        {"temple",
         [](Canvas& c) {
             country(c, Sky, Earth, 270, 160, 37);
             // The hall goes first and the steps over its foot. A step is 16 shorter at both ends
             // and 9 higher than the one below; being 10 thick, they overlap by 1. The left edge
             // and the width have to change together, 16 and 32, to keep the middle at 480.
             hall(c, han, 480, 356, 170, 2);
             for (int i = 0; i < 4; ++i)
                 c.shape(box(250 + i * 16, 384 - i * 9.0, 460 - i * 32, 10), Color(0xe2d6ba), 3);
             pine(c, 120, 380, 5);
             pine(c, 850, 380, 5);
         }},
        {"palace",
         [](Canvas& c) {
             country(c, Color(0xe9ddc0), Color(0xd6c69c), 260, 90, 39);
             // A Build of its own, so the yellow roofs do not reach the other places that use han.
             // The side halls come before the main one, which may then overlap them.
             Build b;
             b.roof = Color(0xb98a3c);
             hall(c, b, 180, 330, 96, 1);
             hall(c, b, 780, 330, 96, 1);
             hall(c, b, 480, 340, 190, 2);
             for (int i = 0; i < 5; ++i)
                 c.shape(box(210 + i * 20, 388 - i * 11.0, 540 - i * 40, 12), Color(0xeee4cc), 3);
         }},
        {"court",
         [](Canvas& c) {
             room(c, Color(0xd9c096), true, true);
             // The dais covers the floor line at 357 and ends short of the inner pillars, so it
             // reads as standing in the room.
             c.shape(box(240, 350, 480, 26, 3), Color(0x8c3a2e), 4);
         }},
        {"hall", [](Canvas& c) { room(c, Color(0xcfa882), true, true); }},
        {"study",
         [](Canvas& c) {
             room(c, Color(0xd6c6a0), false, false);
             // Two lattice windows, at 90 and 650, with the shelf between them. Bars 37 and 33
             // apart divide the 220 by 200 opening into about six by six panes.
             for (int k : {0, 1}) {
                 double x = 90 + k * 560;
                 c.shape(box(x, 80, 220, 200, 3), Color(0xf0e8d2), 6, Color(0x5a3d28));
                 for (int i = 1; i < 6; ++i) {
                     c.stroke({{x + i * 37.0, 80}, {x + i * 37.0, 280}}, 3.4, Color(0x5a3d28), 0);
                     c.stroke({{x, 80 + i * 33.0}, {x + 220, 80 + i * 33.0}}, 3.4, Color(0x5a3d28), 0);
                 }
             }
             c.shape(box(380, 120, 200, 236), Color(0x8f6642), 5);
             for (int r = 0; r < 4; ++r) {
                 c.stroke({{380, 176 + r * 56.0}, {580, 176 + r * 56.0}}, 4, Ink, 0);
                 // Scrolls seen from the end: centres 12 above their board and a radius of 9 in
                 // height, so they rest just over it. Numbers 0, 3 and 6 are red.
                 for (int i = 0; i < 7; ++i)
                     c.shape(oval({396 + i * 28.0, 164 + r * 56.0}, 11, 9),
                             i % 3 ? Color(0xd9c08a) : Color(0xa8553f), 2.4);
             }
         }},
        {"map-room", [](Canvas& c) { room(c, Color(0xcbb58c), true, false); }},
        {"garden",
         [](Canvas& c) {
             country(c, Color(0xf0e2d2), Color(0xc9cf9c), 280, 110, 41);
             for (int i = 0; i < 4; ++i) {
                 double x = 70 + i * 272;
                 c.stroke(curve({{x, 370}, {x + 8, 300}, {x - 14, 230}}), 15, Color(0x5a4632));
                 // A seed for each tree gives the crowns different blossoms, and a change to one
                 // tree leaves the others as they were.
                 Chance chance(std::uint64_t(i) + 1);
                 for (int k = 0; k < 60; ++k) {
                     Point p{x + chance.real(-100, 90), 220 + chance.real(-80, 60)};
                     // Two blossoms of three take the deeper pink, the third the pale one.
                     c.shape(oval(p, 10, 9), Color(k % 3 ? 0xe2a9a0 : 0xf0cfc6), 1.4, Color(0xb56a66));
                 }
             }
         }},
        {"terrace",
         [](Canvas& c) {
             country(c, Color(0xe9ddc0), Earth, 250, 120, 43);
             Build b;
             b.roof = Color(0x3f6f63);
             // Tiers from the lowest up, with tops at 330, 286 and 242, each 46 high at a distance
             // of 44 so that no gap opens. The hall at 244 stands on the last; another tier would
             // need it moved.
             for (int i = 0; i < 3; ++i)
                 c.shape(box(230 + i * 40, 330 - i * 44.0, 500 - i * 80, 46), Color(0xd9c9a4), 4);
             hall(c, b, 480, 244, 110, 3);
         }},
        {"tomb",
         [](Canvas& c) {
             country(c, Sky, Color(0xb9bd88), 280, 110, 45);
             c.shape(curve({{250, 372}, {330, 250}, {480, 196}, {630, 250}, {710, 372}}), Color(0x9aa36a), 5);
             c.shape(box(446, 270, 68, 104, 5), Color(0xb5b1a2), 5);
             // The writing runs down the stone, which spans 446 to 514 and so has its middle at
             // 480. The literal needs the file to stay in an encoding that holds these characters.
             c.column("之陵", 480, 276, 32, Ink);
         }},
        {"market",
         [](Canvas& c) {
             country(c, Sky, Earth, 250, 80, 47);
             for (int i = 0; i < 6; ++i) house(c, han, 70 + i * 165, 290, 3.4);
             for (int i = 0; i < 5; ++i) {
                 double x = 90 + i * 195;
                 // Posts first, then the awning over their heads and the counter over their feet,
                 // so that the ends at 300 and 376 are hidden.
                 c.stroke({{x - 56, 300}, {x - 56, 376}}, 5, Ink, 0);
                 c.stroke({{x + 56, 300}, {x + 56, 376}}, 5, Ink, 0);
                 c.shape(straight({{x - 72, 312}, {x - 52, 270}, {x + 52, 270}, {x + 72, 312}}, true),
                         i % 2 ? Color(0xa8553f) : Color(0x8fa39a), 4);
                 c.shape(box(x - 62, 346, 124, 32), Color(0xa9825a), 4);
             }
         }},
        {"kilns",
         [](Canvas& c) {
             country(c, Sky, Earth, 260, 110, 49);
             for (int i = 0; i < 4; ++i) {
                 double x = 120 + i * 240;
                 c.shape(curve({{x - 92, 370}, {x - 84, 290}, {x, 236}, {x + 84, 290}, {x + 92, 370}}),
                         Color(0xb5734a), 5);
                 // A half oval and a box of the same width make the arched mouth: angles 180 to
                 // 360 are the upper half, as y grows downward, and the box starts at the centre
                 // of the oval at 340.
                 c.fill(joined(oval({x, 340}, 24, 28, 180, 360), box(x - 24, 340, 48, 30)), Color(0xe0a041));
                 smoke(c, x, 232, 1.2);
             }
         }},
        {"mine",
         [](Canvas& c) {
             country(c, Sky, Earth, 300, 90, 51);
             // The mountain goes first, as the entrance is cut into its foot: the arch reaches
             // from 256 to 382, just past the mountain's base at 380.
             mountain(c, 520, 380, 430, 330, 8, Color(0x8a8268));
             c.shape(joined(oval({520, 330}, 62, 74, 180, 360), box(458, 330, 124, 52)), Ink, 11,
                     Color(0x8f6642));
         }},
        {"granary",
         [](Canvas& c) {
             country(c, Sky, Earth, 260, 90, 53);
             for (int i = 0; i < 4; ++i) {
                 double x = 130 + i * 232;
                 c.shape(box(x - 76, 246, 152, 126), Color(0xe0cfa4), 5);
                 // The roof juts out 22 beyond the walls on both sides and starts 4 below their
                 // top, which closes the joint.
                 c.shape(straight({{x - 98, 250}, {x, 166}, {x + 98, 250}}, true), Color(0xb58d4e), 5);
                 c.fill(box(x - 20, 300, 40, 72), Ink);
             }
         }},
        {"flood",
         [](Canvas& c) {
             country(c, Color(0xb5bfbb), Color(0x9db7b8), 250, 110, 55);
             // The water begins 6 below the horizon and covers the floor down to the page's edge,
             // so little but the hills stands out of it.
             waves(c, box(0, 256, PageWide, 290), Color(0x8fa8a4));
         }},
        {"ruins",
         [](Canvas& c) {
             country(c, Color(0xd9d3c0), Color(0xbfae84), 270, 80, 57);
             for (int i = 0; i < 7; ++i) {
                 // A remainder gives uneven heights without a generator: 60, 113, 76, 129, 92, 145
                 // and 108. The broken top of a wall hangs on h, while its foot stays at 370.
                 double x = 70 + i * 140, h = 60 + (i * 53) % 90;
                 c.shape(straight({{x - 46, 370},
                                   {x - 44, 370 - h},
                                   {x - 18, 352 - h},
                                   {x + 6, 378 - h},
                                   {x + 40, 366 - h * 0.6},
                                   {x + 44, 370}},
                                  true),
                         Color(0xb5a684), 5);
             }
             for (double x : {200.0, 620.0}) c.shape(box(x, 170, 26, 200), Color(0x9c5a48), 5);
         }},
        {"bamboo",
         [](Canvas& c) {
             country(c, Color(0xe3e6dc), Color(0xdfe0d0), 280, 90, 59);
             for (int i = 0; i < 22; ++i) {
                 double x = 18 + i * 44;
                 // Leaves a clearing in the middle: stalks 9 to 15, at 414 to 678, are skipped and
                 // the nearest ones stand at 370 and 722.
                 if (x > 400 && x < 720) continue;
                 // The ink line is 13 wide and the green over it 8, which leaves an outline of 2.5
                 // on both sides.
                 c.stroke({{x, 400}, {x + 7, -10}}, 13, Ink, 0);
                 c.stroke({{x, 400}, {x + 7, -10}}, 8, Color(0x7d9a6a), 0);
                 for (int k = 0; k < 5; ++k) {
                     c.stroke({{x - 5, 340.0 - k * 74}, {x + 11, 340.0 - k * 74}}, 3, Ink, 0);
                     // Leaves change sides up the stalk, odd ones to the right and even ones to
                     // the left, with tips 26 lower than their roots.
                     c.hair({{x, 300.0 - k * 66}, {x + (k % 2 ? 50 : -46), 326.0 - k * 66}}, 11,
                            Color(0x5f7f56));
                 }
             }
         }},
    };
    return all;
}

/// Hour and weather, laid over the whole page when everything stands.
void weather(Canvas& c, const std::set<std::string>& words) {
    // Rain and snow share this generator. With both words the flakes therefore fall in other
    // places than with snow alone. Words not named here do nothing.
    Chance chance(5u);
    if (words.contains("rain") || words.contains("storm"))
        for (int i = 0; i < 260; ++i) {
            // Drops may start 20 above the page, so the upper edge gets streaks that are already
            // falling.
            Point p{chance.real(-40, PageWide), chance.real(-20, PageHigh)};
            c.stroke({p, p + Point{-12, 38}}, 1.8, Color(0xf2f4ee, 0.65), 0);
        }
    if (words.contains("snow"))
        for (int i = 0; i < 230; ++i) {
            // The radius is drawn once and used for both axes, which keeps the flakes round.
            double r = chance.real(2, 5);
            c.fill(oval({chance.real(0, PageWide), chance.real(0, PageHigh)}, r, r), Color(0xffffff, 0.9));
        }
}

// Lays tints over the finished ground. The words add up, in the order of the tests: a snowy night
// is darkened first and then veiled in white. A storm does not bring the grey veil of rain with
// it, though weather() gives it the same streaks. Being indoors only takes away the moon.
void hour(Canvas& c, const std::set<std::string>& words,
          bool indoors) { // before the persons, so that faces stay bright
    if (words.contains("night"))
        c.wash(box(0, 0, PageWide, PageHigh), Color(0x1c2a4a, 0.72), Color(0x1f2b44, 0.5));
    // The moon follows the night wash, or the wash would darken it. Tints of the later words still
    // go over it.
    if (words.contains("night") && !indoors) {
        c.soft({150, 92}, 120, 120, Color(0xf3ecd0, 0.4));
        c.fill(oval({150, 92}, 34, 34), Color(0xf3ecd0));
    }
    if (words.contains("dusk"))
        c.wash(box(0, 0, PageWide, PageHigh), Color(0xc8603a, 0.42), Color(0x7a452c, 0.16));
    if (words.contains("snow")) c.fill(box(0, 0, PageWide, PageHigh), Color(0xeef0ec, 0.45));
    if (words.contains("storm"))
        c.wash(box(0, 0, PageWide, PageHigh), Color(0x3a4448, 0.6), Color(0x3a4448, 0.2));
    if (words.contains("rain")) c.fill(box(0, 0, PageWide, PageHigh), Color(0x5a6468, 0.3));
}

} // namespace art
