/*
 * Paints a person's portrait from a Looks record. drawPortrait lays down a ground, then calls the
 * painters for what is behind, the dress, the head and the held object; drawHead builds the face
 * feature by feature. Skull supplies the head's measurements and Temper the expression, and both
 * are handed down so that brows, eyes and mouth agree. Later strokes cover earlier ones, so the
 * order of calls is part of the picture. Y grows downward, and the near side is the one with
 * greater x until drawHead mirrors the head. Separate Chance objects built from l.seed keep extra
 * draws for one feature from shifting another's numbers.
 */
#include "Skull.h"
#include <algorithm>
#include <cmath>
#include <map>
#include <memory>

namespace art {

Color skinOf(const Looks& l) {
    static const std::map<std::string, std::uint32_t> tones = {
        {"pale", 0xf3dcc0}, {"tanned", 0xd9ab7c}, {"dark", 0xab7850}, {"red-face", 0xc4694a}};
    // A skin name outside the table is allowed: it falls through to a default tone chosen by
    // l.woman.
    auto tone = tones.find(l.skin);
    return Color(tone != tones.end() ? tone->second : l.woman ? 0xf5ddc4 : 0xeac69e);
}

// Looks up the cloth and trim for l.color, then varies both. Unlike skinOf there is no fallback:
// at() throws std::out_of_range for a colour missing from the table, so a new robe name needs a
// row here.
Cloth clothOf(const Looks& l) {
    static const std::map<std::string, std::pair<std::uint32_t, std::uint32_t>> cloths = {
        {"red-robe", {0xa23a2e, 0x3a2622}},    {"crimson-robe", {0x7c2a2a, 0xc39a4a}},
        {"green-robe", {0x4d6b3f, 0xcfb26a}},  {"jade-robe", {0x4f8072, 0xe9dcb8}},
        {"blue-robe", {0x3f617f, 0xdccfa8}},   {"night-robe", {0x36404f, 0xa9863f}},
        {"purple-robe", {0x66486e, 0xd2b277}}, {"white-robe", {0xe9e2d0, 0x51666b}},
        {"silver-robe", {0xa9b0aa, 0x3e4a52}}, {"black-robe", {0x35302d, 0x9c3127}},
        {"brown-robe", {0x7a5638, 0x372b22}},  {"ochre-robe", {0xbd8c42, 0x5d3d25}},
        {"gold-robe", {0xcf9f3c, 0x8c2f27}},   {"pink-robe", {0xd49a90, 0x8f3f45}}};
    static const std::vector<std::uint32_t> dyes = {0xb5654a, 0x4f6b72, 0x8a7a3a, 0x6b5a7a,
                                                    0x5f7f56, 0x8c4a5a, 0x3a4a5a, 0xc9a468};
    static const std::vector<std::uint32_t> trims = {0xe9dcb8, 0x35302d, 0x8c2f27, 0xc39a4a,
                                                     0x3f617f, 0x4f6b4a, 0xd9cdb4};
    auto [main, trim] = cloths.at(l.color);
    Chance chance(l.seed + "/cloth"); // no two bolts are dyed alike, and hems differ
    // The mixing amount stops at 0.24. A drawn hem is only a candidate here; the contrast test
    // below may still reject it.
    Color cloth = Color(main).mixed(Color(chance.of(dyes)), chance.real(0, 0.24)),
          hem(chance.one(0.45) ? chance.of(trims) : trim);
    // Sums the three channel differences. Differences of 0.1, 0.2 and 0.1 give 0.4, which is not
    // above 0.45, so the hem would be lost against the cloth and the table's trim is used. That
    // trim is not tested itself.
    double apart = std::abs(hem.r - cloth.r) + std::abs(hem.g - cloth.g) + std::abs(hem.b - cloth.b);
    return {cloth, apart > 0.45 ? hem : Color(trim)};
}

namespace {

// Builds the closed outline of the face: down the near side, round the chin, up the far side and
// over the crown. The points must stay in this order or the curve crosses itself. drawHead uses
// the result as fill, clip and outline.
Line faceLine(const Skull& s) {
    // The chin moves towards the far side as turn grows. lower lies halfway between EyeLine + 50
    // and the chin: with the chin at EyeLine + 90 it is EyeLine + 70. A chin above EyeLine + 50
    // would put it below the chin and fold the outline.
    double f = Middle - 8 * s.turn, w = s.wide * s.chinWide, lower = (EyeLine + 50 + s.chin) / 2;
    // Blends jaw and chin for the points between them. With wide 100, jaw 0.8 and chinWide 0.4,
    // half is 61.6, between 80 at the jaw and 40 at the chin.
    double half = s.wide * (s.jaw * 0.52 + s.chinWide * 0.5);
    return curve({{s.near(0.93), EyeLine - 62},
                  {s.near(1), EyeLine - 18},
                  {s.near(0.985), EyeLine + 16},
                  {s.near(s.jaw) + s.cheek * 0.4, EyeLine + 46},
                  {f + half + 6, lower},
                  {f + w * 0.75, s.chin - 3},
                  {f, s.chin},
                  {f - w * 0.8, s.chin - 4},
                  {f - half, lower},
                  {s.far(s.jaw + 0.03) - s.cheek * 0.5, EyeLine + 42},
                  {s.far(0.99) - s.cheek * 0.4, EyeLine + 18},
                  {s.far(0.955), EyeLine - 3},
                  {s.far(0.99), EyeLine - 24},
                  {s.far(0.93), EyeLine - 62},
                  {Middle, EyeLine - 84}},
                 true);
}

struct Eye {
    // x and y are the centre, wide is the full distance between the corners, open scales the lids'
    // height and tilt lifts the outer corner. drawHead fills these by position, so keep their
    // order.
    double x, y, wide, open, tilt;
    int side;
}; // side -1: the far eye

// Paints one eye for either side: multiplying x offsets by side keeps inner next to the nose and
// outer towards the temple. The white comes first, then the iris clipped to it, and last the lids,
// which cover the clipped edge.
void drawEye(Canvas& c, const Looks& l, const Eye& e) {
    double s = e.side, w = e.wide / 2;
    // With tilt 4.5 the inner corner sits 3.85 below the centre and the outer corner 4.5 above it.
    Point inner{e.x - s * w, e.y + 2.5 + e.tilt * 0.3}, outer{e.x + s * w, e.y - e.tilt};
    Line upper = curve({inner,
                        {e.x - s * w * 0.45, e.y - e.open * 0.75},
                        {e.x + s * w * 0.25, e.y - e.open * 0.85 - e.tilt * 0.5},
                        outer});
    // Runs from outer back to inner, so that joining it to upper gives one loop.
    Line lower = curve({outer,
                        {e.x + s * w * 0.35, e.y + e.open * 0.45 - e.tilt * 0.2},
                        {e.x - s * w * 0.4, e.y + e.open * 0.5},
                        inner});
    Line whole = joined(upper, lower);
    c.fill(whole, Color(0xfbf5e6));
    c.within(whole, [&] {
        // The floor of 5.6 applies while open is below about 9. A weary sleepy eye has open near
        // 4.3, which would give a radius of only 2.7; instead the iris keeps its size and the clip
        // cuts off its top and bottom.
        double r = std::max(5.6, e.open * 0.62);
        // The shift of -2.5 is not multiplied by side, so both eyes look the same way.
        Point iris{e.x - 2.5, e.y - e.open * 0.18 - e.tilt * 0.3};
        bool light = l.culture == 7 || l.culture == 10;
        c.fill(oval(iris, r, r * 1.04), light ? Color(0x51707a) : Color(0x43291c));
        c.fill(oval(iris, r * 0.55, r * 0.58), Color(0x17120f));
        c.fill(oval(iris + Point{r * 0.35, -r * 0.4}, r * 0.24, r * 0.24), Color(0xffffff));
        // A shadow under the upper lid, drawn inside the clip so that it cannot spill onto the
        // skin.
        c.stroke(moved(upper, 0, 2.4), 4.5, Color(0x3b2a20, 0.28), 0);
    });
    // The lid stroke runs one point past the outer corner. The extension goes on a copy, after the
    // white and the clip were made from upper, so it doesn't alter the eye's shape.
    Line lid = upper;
    lid.push_back(outer + Point{s * (l.woman ? 7.0 : 4.0), l.woman ? -4.0 : -1.0 - e.tilt * 0.3});
    c.stroke(lid, l.woman ? 6.4 : 5.4, Ink, 0.35);
    c.stroke(lower, 1.9, SoftInk, 0.3);
    // The crease above the lid is left out only for women of thirty or younger.
    if (!l.woman || l.age > 30)
        c.stroke(curve({inner + Point{s * 4, -e.open - 1},
                        {e.x, e.y - e.open * 1.35 - 3},
                        outer + Point{-s, -e.open * 0.7 - 2}}),
                 2, Color(0x6a4630, 0.75));
}

// inner, outer, eyeTilt and mouth are offsets, while eyeOpen and mouthWide are factors where 1
// changes nothing. frown is only compared with 0.4 in drawHead, so 0.5 draws the frown lines and
// 0.3 does not. The table below fills the fields by position.
struct Temper {
    double inner, outer, eyeOpen, eyeTilt, mouth, mouthWide, frown;
};
Temper temperOf(const Looks& l) { // heights of the brows' ends (up is minus); mouth: corners up is plus
    static const std::map<std::string, Temper> tempers = {{"calm", {0, 0, 1, 0, 1, 1, 0}},
                                                          {"stern", {5, -3, 0.9, 1, -3, 0.95, 0.7}},
                                                          {"fierce", {9, -10, 1.25, 2.5, -6, 1.15, 1}},
                                                          {"proud", {-1, -7, 0.85, 2, -1, 0.9, 0.2}},
                                                          {"sly", {4, -6, 0.72, 2.5, 4, 1, 0.3}},
                                                          {"gentle", {-3, 2, 0.95, -1, 3, 0.9, 0}},
                                                          {"merry", {-5, 0, 0.75, 0, 8, 1.15, 0}},
                                                          {"sad", {-6, 5, 0.85, -2.5, -3, 0.85, 0.2}},
                                                          {"weary", {-2, 4, 0.65, -2, -2, 0.95, 0.1}},
                                                          {"bold", {4, -7, 1.1, 1.5, 3, 1.1, 0.5}}};
    // An unknown temper throws std::out_of_range; "calm" is not used as a default.
    return tempers.at(l.temper);
}

// Draws one brow over the eye centred at x. As in drawEye, side mirrors it, so t.inner always
// moves the end by the nose. The style in l.brows sets thickness, rise and arch, and adds hairs
// for some styles.
void drawBrow(Canvas& c, const Looks& l, double x, double wide, int side, const Temper& t) {
    double s = side, y = EyeLine - (l.woman ? 23 : 25), w = wide / 2 * (l.brows == "thick-brows" ? 1.2 : 1.1);
    Color color = l.hair == "white-hair" ? Color(0xd8d1c2) : hairOf(l);
    double thick = l.brows == "thick-brows"      ? 12
                   : l.brows == "silkworm-brows" ? 11.5
                   : l.brows == "sword-brows"    ? 9
                   : l.brows == "long-brows"     ? 8
                   : l.woman                     ? 4.2
                                                 : 6;
    if (l.age < 15) thick *= 0.7;
    // rise is added to the temper's outer offset: a fierce sword brow ends 10 + 7 = 17 above its
    // base line, while a willow brow drops by 2.
    double rise = l.brows == "sword-brows"    ? -7
                  : l.brows == "willow-brows" ? 2
                                              : 0,
           arch = l.brows == "silkworm-brows" ? 7
                  : l.woman                   ? 6
                                              : 4;
    Point inner{x - s * w, y + t.inner}, outer{x + s * w, y + t.outer + rise};
    Line line = curve({inner,
                       {x - s * w * 0.25, y + t.inner * 0.4 - arch},
                       {x + s * w * 0.45, y + (t.outer + rise) * 0.7 - arch * 0.9},
                       outer});
    bool pale = l.hair == "white-hair";
    // The wider, darker stroke must come first: it leaves a rim around the white brow, which would
    // otherwise fade into light skin.
    if (pale) c.stroke(line, thick + 3.5, Color(0x6d6256), 0.4);
    c.stroke(line, thick, color, l.brows == "thick-brows" ? 0.28 : 0.5);
    if (l.brows == "silkworm-brows")
        c.hair(curve({{x + s * w * 0.2, y - arch - 1}, outer + Point{s * 4, -6}}), 5, color);
    // Five upright tufts step from the nose outwards, at 0.9, 0.48, 0.06, -0.36 and -0.78 of w
    // before the centre. Their height follows t.inner less and less, roughly as the brow line
    // does.
    if (l.brows == "thick-brows")
        for (int i = 0; i < 5; ++i)
            c.hair(curve({{x - s * (w * 0.9 - i * w * 0.42), y + t.inner * (0.9 - i * 0.3) - 2},
                          {x - s * (w * 0.75 - i * w * 0.42), y + t.inner * (0.9 - i * 0.3) - 10}}),
                   3.4, color);
    if (l.brows == "long-brows")
        for (int i = 0; i < 3; ++i) {
            // Each later tail starts further in and ends higher: the first drops 30, the third 18.
            // The literal 30.0 keeps the sum a double, since braces reject narrowing from a
            // variable int.
            Line tail = curve({outer + Point{-s * i * 5, 0}, outer + Point{s * (7 - i * 2), 8},
                               outer + Point{s * (8 - i * 2), 30.0 - i * 6}});
            // Dark under light again, tail by tail, so that the three hairs stay apart where they
            // overlap.
            c.hair(tail, 7, Color(0x6d6256));
            c.hair(tail, 4.5, color);
        }
}

void drawNose(Canvas& c, const Looks& l, const Skull& s, Color skin) {
    Chance chance(l.seed + "/nose");
    // Numbers are drawn only where no fixed value applies: a woman or child takes 0.72 without a
    // draw, so hook then gets the first number. Adding or moving a draw changes the noses of
    // existing seeds.
    double f = s.feature, big = l.woman || l.age < 15 ? 0.72 : chance.real(0.88, 1.18),
           hook = l.culture == 5 || l.culture == 7 || l.culture == 4 ? 5 : chance.real(-1, 2.5);
    // Men and boys get a tip 32 to 37 below EyeLine; for women the spread shrinks to between 33.4
    // and 34.9.
    double tip = EyeLine + 34 + chance.real(-2, 3) * (l.woman ? 0.3 : 1);
    Color shade = skin.mixed(Color(0x7a4527), 0.75);
    c.fill(curve({{f + 6, EyeLine - 4},
                  {f + 3 + 8 * big, tip - 7},
                  {f + 3 + 13 * big, tip + 3},
                  {f, tip + 5},
                  {f - 2, EyeLine + 8}},
                 true),
           skin.mixed(Color(0xa0623c), 0.2));
    Line bridge = curve({{f - 7, EyeLine - 6},
                         {f - 6 - hook, EyeLine + 12},
                         {f - 11 * s.turn - hook, tip - 6},
                         {f - 12 * s.turn * big - 1, tip + 1},
                         {f - 5, tip + 6}});
    // Men from fifteen up get the whole bridge in a dark line. For women and children the first 55
    // per cent of the points are skipped: of 40 points, the last 18 are drawn, leaving only the
    // lower part by the tip.
    if (!l.woman && l.age > 14) c.stroke(bridge, 3.6, Ink.mixed(shade, 0.35), 0.5);
    else c.stroke(Line(bridge.begin() + long(bridge.size() * 0.55), bridge.end()), 2.8, shade, 0.5);
    c.stroke(curve({{f - 5, tip + 6}, {f + 1, tip + 4}, {f + 6 * big, tip + 6}}), 2.6, Ink.mixed(shade, 0.4));
    if (!l.woman)
        c.stroke(curve({{f + 10 * big, tip - 6}, {f + 14 * big, tip}, {f + 9 * big, tip + 5}}), 2.8,
                 Ink.mixed(shade, 0.4));
}

// Draws either an open mouth with teeth or closed lips. Both share the upper line from left to
// right, and each lower line runs back from right to left to close the shape.
void drawMouth(Canvas& c, const Looks& l, const Skull& s, const Temper& t) {
    bool child = l.age < 15;
    double m = s.feature + 0.5, y = EyeLine + (child ? 48 : 54), up = t.mouth,
           w = t.mouthWide * (child     ? 13
                              : l.woman ? 14.5
                                        : 20);
    Color lip = l.woman ? Color(0xb23a34) : skinOf(l).mixed(Color(0x9c3c30), 0.5);
    bool open = l.temper == "merry" || l.temper == "fierce" || (l.temper == "bold" && !l.woman);
    // Half of up goes to the corners: a merry mouth with 8 lifts them by 4, a fierce one with -6
    // drops them by 3. The near half is a little wider, to suit the turned head.
    Point left{m - w * 0.92, y - up * 0.5}, right{m + w * 1.05, y - up * 0.5};
    Line upper = curve({left, {m - 6, y - 4.5}, {m, y - 2.8}, {m + 6, y - 4.5}, right});
    double depth = l.woman ? 8 : 7;
    // A merry or fierce woman falls through to the closed lips, although open is true for her.
    if (open && !l.woman) {
        // The absolute value opens the mouth further for strong tempers of either sign: 9 + 4 = 13
        // below y for merry, 9 + 3 = 12 for fierce.
        Line hole = joined(upper, curve({right,
                                         {m + w * 0.5, y + 9 + std::abs(up) * 0.5},
                                         {m - w * 0.5, y + 9 + std::abs(up) * 0.5},
                                         left}));
        c.shape(hole, Color(0x5c211c), 3.2);
        // The teeth are a plain box cut to the mouth by the clip. Starting at y - 8, they reach y
        // + 3 for fierce and y + 1 otherwise, so the dark hole shows beneath.
        c.within(hole,
                 [&] { c.fill(box(m - w, y - 8, 2 * w, l.temper == "fierce" ? 11 : 9), Color(0xf7efdd)); });
        return;
    }
    c.fill(joined(upper, curve({right,
                                {m + w * 0.4, y + depth * 0.9 + up * 0.2},
                                {m - w * 0.4, y + depth * 0.9 + up * 0.2},
                                left})),
           lip);
    // Drawn after the lip colour, or the fill would hide the line between the lips.
    Line between = curve({left,
                          {m - w * 0.4, y + 0.4 + up * 0.12},
                          {m, y - 0.2 + up * 0.2},
                          {m + w * 0.5, y + 0.4 + up * 0.12},
                          right});
    c.stroke(between, l.woman ? 2.4 : 3.6, l.woman ? Color(0x64201c) : Ink, 0.35);
    if (!l.woman)
        c.stroke(curve({{m - 9, y + 13}, {m + 1, y + 15}, {m + 10, y + 13}}), 2.4, Color(0x7a4527, 0.7));
}

// Adds the marks that lie on the skin. The eye patch is handled in drawHead instead, because it
// must cover the brow.
void drawMarks(Canvas& c, const Looks& l, const Skull& s, Color skin) {
    double f = s.feature;
    auto has = [&](const char* mark) { return l.marks.contains(mark); };
    Color line = Color(0x6b3d22, 0.75);
    // Forehead lines are for men only, with a third one above age 62; the folds beside the mouth
    // and under the eyes appear for women too.
    if (has("wrinkles")) {
        for (int i = 0; i < (l.age > 62 ? 3 : 2); ++i)
            if (!l.woman)
                c.stroke(curve({{f - 24, EyeLine - 40.0 - i * 8},
                                {f + 4, EyeLine - 43.0 - i * 8},
                                {f + 34, EyeLine - 39.0 - i * 8}}),
                         2.2, line);
        c.stroke(curve({{f + 21, EyeLine + 32}, {f + 31, EyeLine + 45}, {f + 31, EyeLine + 58}}), 2.6, line);
        c.stroke(curve({{f - 20, EyeLine + 32}, {f - 28, EyeLine + 45}, {f - 27, EyeLine + 57}}), 2.6, line);
        for (double x : {f - 33, f + 35})
            c.stroke(curve({{x - 10, EyeLine + 15}, {x, EyeLine + 18}, {x + 11, EyeLine + 15}}), 2, line);
    }
    if (has("scar")) {
        c.stroke(
            curve({{s.near(0.5), EyeLine - 34}, {s.near(0.56), EyeLine + 6}, {s.near(0.44), EyeLine + 38}}),
            6, Color(0x8e3d2c), 0.4);
        // The lighter stroke is narrower and two units shorter at each end, so the dark one
        // beneath remains as the scar's edge.
        c.stroke(
            curve({{s.near(0.5), EyeLine - 32}, {s.near(0.56), EyeLine + 6}, {s.near(0.44), EyeLine + 36}}),
            2.4, skin.lighter(0.4), 0.4);
    }
    if (has("mole")) c.fill(oval({f + 30, EyeLine + 42}, 3.6, 3.6), Color(0x3b241a));
    if (has("pocked")) {
        Chance chance(l.seed);
        // Inside braces the operands are evaluated left to right, so x takes its number before y
        // on any compiler. The range reaches further to the near side, where more cheek is
        // visible.
        for (int i = 0; i < 22; ++i)
            c.fill(oval({f + chance.real(-46, 56), EyeLine + chance.real(10, 52)}, 2.1, 1.8),
                   Color(0x8a4a2c, 0.5));
    }
    if (has("paint"))
        for (int side : {-1, 1})
            for (int i = 0; i < 2; ++i)
                c.stroke(curve({{f + side * 24, EyeLine + 18.0 + i * 13},
                                {f + side * 40, EyeLine + 20.0 + i * 13},
                                {f + side * 58, EyeLine + 14.0 + i * 13}}),
                         7, i ? Color(0xe9e2d0) : Color(0xa8322a));
}

} // namespace

// Paints a whole 500 by 500 ground. number must not be negative, since the remainder would then
// index before the table.
void drawGround(Canvas& c, int number) {
    static const std::uint32_t tones[] = {0xdccfab, 0xbcc09a, 0xd8b586, 0xa9bab4, 0xc9ac9c,
                                          0xb3a684, 0x9fb2ba, 0xe3d9c0, 0xc59c7c, 0xa3ae92};
    Color tone(tones[number % 10]);
    c.wash(box(0, 0, 500, 500), tone.lighter(0.2), tone.darker(0.1));
    // Seeded by number alone, not by a person, which is what lets drawPortrait reuse one ground
    // for many portraits.
    Chance chance(std::uint64_t(number) + 77);
    // Even patches are darkened and odd ones lightened, five against four, all faint so that the
    // wash shows through.
    for (int i = 0; i < 9; ++i)
        c.soft({chance.real(0, 500), chance.real(0, 500)}, 160, 90,
               tone.lighter(i % 2 ? 0.6 : 0).darker(i % 2 ? 0 : 0.3).faded(0.14));
}

// Measures the head once, then paints it from back to front through the draw lambda, which is run
// at the end under the mirroring transform. Ages below 15 count as a child here and in the brow,
// nose and mouth painters, so change that limit everywhere together.
void drawHead(Canvas& c, const Looks& l) {
    Skull s(l);
    Color skin = skinOf(l), shade = skin.mixed(Color(0x9a5c38), 0.3);
    Temper t = temperOf(l);
    auto draw = [&] {
        // The ear goes first so that the face covers its inner edge.
        c.shape(curve({{s.near(0.95), EyeLine - 14},
                       {s.near(1.12), EyeLine - 18},
                       {s.near(1.19), EyeLine + 2},
                       {s.near(1.1), EyeLine + 26},
                       {s.near(0.96), EyeLine + 30}},
                      true),
                skin, 4.5);
        c.stroke(
            curve({{s.near(1.02), EyeLine - 6}, {s.near(1.1), EyeLine - 2}, {s.near(1.04), EyeLine + 16}}),
            2.6, shade.darker(0.4));
        if (l.woman && l.age > 14) c.shape(oval({s.near(1.1), EyeLine + 38}, 5, 7), Jade.lighter(0.3), 3);
        Line face = faceLine(s);
        c.shape(face, skin, 5.2);
        c.within(face, [&] {
            c.fill(curve({{s.near(1.1), EyeLine - 70},
                          {s.near(0.82), EyeLine - 20},
                          {s.near(0.86), EyeLine + 22},
                          {s.near(0.62), EyeLine + 52},
                          {s.feature + 14, s.chin - 4},
                          {s.near(0.4), s.chin + 20},
                          {s.near(1.3), EyeLine + 40}},
                         true),
                   shade.faded(0.75));
            double blush = l.woman ? 0.28 : l.skin == "red-face" ? 0.35 : 0.17;
            for (double x : {s.feature - 37, s.feature + 42})
                c.soft({x, EyeLine + 27}, 25, 18, Color(0xc4503c, blush));
        });
        // The outline is stroked again because the shading and blush inside the clip have painted
        // over its inner part.
        c.stroke(face, 4.6, Ink, 0);
        double e = s.wide * 0.47, size = l.eyes == "round-eyes" || l.eyes == "big-eyes" ? 1.08 : 1;
        // Style, sex and temper multiply: phoenix eyes on a sly woman give 8.2 * 0.98 * 0.72,
        // about 5.8.
        double open = (l.eyes == "round-eyes"     ? 12.5
                       : l.eyes == "big-eyes"     ? 11.5
                       : l.eyes == "phoenix-eyes" ? 8.2
                       : l.eyes == "sleepy-eyes"  ? 6.6
                                                  : 7) *
                      (l.woman ? 0.98 : 1) * t.eyeOpen;
        double tilt = (l.eyes == "phoenix-eyes" ? 4.5
                       : l.woman                ? 2.2
                                                : 0.5) +
                      t.eyeTilt,
               wide = (l.eyes == "phoenix-eyes" ? 35 : 31) * size;
        // Applied after the temper, so a child's eyes never open less than 9.5: a calm 7 becomes
        // 8.75 and is raised to 9.5.
        if (l.age < 15) open = std::max(open * 1.25, 9.5);
        // The far eye sits closer to the nose and narrows with the turn; at turn 0.5 it loses 8
        // per cent of its width.
        Eye far{s.feature - e * 0.92 + 1, EyeLine, wide * (1 - 0.16 * s.turn), open, tilt, -1},
            near{s.feature + e, EyeLine, wide, open, tilt, 1};
        drawEye(c, l, far);
        // near is still needed when its eye is not drawn: the brow and the patch take their place
        // from it.
        if (!l.marks.contains("patch")) drawEye(c, l, near);
        drawNose(c, l, s, skin);
        drawMouth(c, l, s, t);
        if (t.frown > 0.4 && !l.woman)
            for (int side : {-1, 1})
                c.stroke(
                    curve({{s.feature + side * 5.0, EyeLine - 32}, {s.feature + side * 4.0, EyeLine - 19}}),
                    2.8, shade.darker(0.45));
        drawMarks(c, l, s, skin);
        drawBrow(c, l, far.x, far.wide + 5, -1, t);
        drawBrow(c, l, near.x, near.wide + 6, 1, t);
        // Follows the brows so that the strap crosses over them, and precedes the headgear, which
        // can then cover the strap.
        if (l.marks.contains("patch")) {
            c.stroke(curve({{s.far(0.9), 112}, {near.x, EyeLine - 12}, {s.near(1.02), EyeLine + 10}}), 5, Ink,
                     0);
            c.shape(curve({{near.x - 20, EyeLine - 14},
                           {near.x + 20, EyeLine - 13},
                           {near.x + 15, EyeLine + 14},
                           {near.x - 4, EyeLine + 19},
                           {near.x - 19, EyeLine + 8}},
                          true),
                    Color(0x2b2620), 3.4);
        }
        if (l.woman &&
            (l.office == "consort" || l.office == "dancer" || l.office == "empress")) // a petal on the brow
            for (int i = -1; i <= 1; ++i)
                c.fill(oval({s.feature + i * 5.0, EyeLine - 36 + std::abs(i) * 2.0}, 2.8, 5),
                       Color(0xb23a34));
        drawBeard(c, l, s);
        drawHeadgear(c, l, s);
    };
    // Mirroring maps x to 2 * Middle - x, so a point at Middle + 30 lands on Middle - 30.
    // Everything in draw flips together, including scars, beard and headgear, but not the dress,
    // which is drawn outside it.
    bool mirror = Chance(l.seed + "/turn").one(0.5);
    double low = l.age < 15 ? 14 : 0; // children have short necks
    c.at(mirror ? 2 * Middle : 0, low, mirror ? -1 : 1, 1, 0, draw);
}

// Paints the complete picture. The cache is per thread, so it needs no lock, and its canvases live
// until the thread ends.
void drawPortrait(Canvas& c, const Looks& l) {
    // The grounds are few and their soft colours costly: each hand paints them once.
    thread_local std::map<int, std::unique_ptr<Canvas>> grounds;
    int number = Chance(l.seed + "/ground").below(10);
    // The lookup inserts an empty pointer for a new number. ground must stay a reference, so that
    // the new canvas is stored in the map and found by the draw below.
    if (auto& ground = grounds[number]; !ground) {
        ground = std::make_unique<Canvas>(500, 500);
        drawGround(*ground, number);
    }
    c.draw(*grounds[number], 0, 0);
    double zoom = 1.2; // a picture of its own is always shown whole, so the face may fill it
    // The x offset keeps the middle in place while zooming: -0.2 * Middle + 1.2 * Middle is Middle
    // again. Pheasant plumes push the figure 6 lower to leave them room.
    c.at(Middle * (1 - zoom), l.headgear == "pheasant-plumes" ? 4 : -2, zoom, [&] {
        drawBehind(c, l);
        drawDress(c, l);
        drawHead(c, l);
        // Held things come last, so that they lie in front of both dress and head.
        c.at(10, -62, 1, [&] { drawHeld(c, l); });
    });
}

} // namespace art
