#include "Face.h"
#include <algorithm>
#include <cmath>
#include <map>

// All measures are those of a sheet of 500 x 500. The head faces a little to the left; every second person is
// turned the other way by mirroring the head, never the dress: whose lapel lies on top tells the Han from
// their neighbours.
namespace art {

Color skinOf(const Looks& l) {
    static const std::map<std::string, std::uint32_t> tones = {
        {"pale", 0xf3dcc0}, {"tanned", 0xd9ab7c}, {"dark", 0xab7850}, {"red-face", 0xc4694a}};
    auto tone = tones.find(l.skin);
    return Color(tone != tones.end() ? tone->second : l.woman ? 0xf5ddc4 : 0xeac69e);
}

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
    Color cloth = Color(main).mixed(Color(chance.of(dyes)), chance.real(0, 0.24)),
          hem(chance.one(0.45) ? chance.of(trims) : trim);
    double apart = std::abs(hem.r - cloth.r) + std::abs(hem.g - cloth.g) + std::abs(hem.b - cloth.b);
    return {cloth, apart > 0.45 ? hem : Color(trim)};
}

namespace {

constexpr double Middle = 250, EyeLine = 168;

Color hairOf(const Looks& l) {
    static const std::map<std::string, std::uint32_t> tones = {
        {"black-hair", 0x2a2623},  {"brown-hair", 0x5a3d28}, {"red-hair", 0x8a4626},
        {"yellow-hair", 0xb58f4e}, {"grey-hair", 0x8a8379},  {"white-hair", 0xe6e0d2}};
    return Color(tones.at(l.hair));
}

/// The measures of one skull.
struct Skull {
    double wide = 76, jaw = 0.8, chin = 246, chinWide = 0.36, cheek = 0;
    double turn = 1;         // 0: from the front, 1: as far as faces turn here
    double feature = Middle; // the line on which nose and mouth lie
    explicit Skull(const Looks& l) {
        Chance chance(l.seed + "/skull");
        if (l.shape == "long-face") {
            wide -= 5;
            chin += 5;
            jaw = 0.78;
        }
        if (l.shape == "round-face") {
            wide += 4;
            jaw = 0.88;
            chin -= 4;
            chinWide = 0.42;
        }
        if (l.shape == "square-face") {
            wide += 1;
            jaw = 0.93;
            chinWide = 0.5;
        }
        if (l.shape == "narrow-face") {
            wide -= 3;
            jaw = 0.72;
            chinWide = 0.3;
        }
        if (l.build == "thin") {
            wide -= 6;
            jaw -= 0.05;
            cheek = -3;
        }
        if (l.build == "stout") {
            wide += 6;
            jaw += 0.05;
            cheek = 3;
        }
        if (l.build == "fat") {
            wide += 13;
            jaw = 0.99;
            chinWide = 0.6;
            cheek = 5;
            chin += 2;
        }
        if (l.build == "broad") {
            wide += 4;
            jaw += 0.06;
            chinWide += 0.06;
        }
        if (l.build == "handsome") {
            jaw = std::min(jaw, 0.8);
            chinWide = 0.34;
        }
        if (l.woman) {
            wide -= 6;
            jaw = std::clamp(jaw + 0.06, 0.83, 0.9);
            chinWide = 0.2;
            chin -= 1;
            cheek = 0;
        }
        if (l.age < 15) {
            wide += 2;
            chin -= 14;
            jaw = 0.86;
            chinWide = 0.35;
        }
        wide += chance.real(-2, 2);
        chin += chance.real(-3, 3);
        turn = chance.real(0.45, 1);
        feature = Middle - 13 * turn;
    }
    double near(double share) const { return Middle + wide * share; }
    double far(double share) const { return Middle - (wide - 5 * turn) * share; }
};

Line faceLine(const Skull& s) {
    double f = Middle - 8 * s.turn, w = s.wide * s.chinWide, lower = (EyeLine + 50 + s.chin) / 2;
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

void drawNeck(Canvas& c, const Looks& l) {
    Color skin = skinOf(l);
    double w = l.woman ? 27 : l.build == "fat" ? 52 : l.build == "broad" || l.build == "stout" ? 44 : 36;
    c.shape(curve({{Middle - w, 205},
                   {Middle - w, 250},
                   {Middle - w - 14, 290},
                   {Middle, 345},
                   {Middle + w + 14, 290},
                   {Middle + w, 250},
                   {Middle + w, 205}}),
            skin, 4.5);
    c.fill(curve({{Middle - w + 1, 225},
                  {Middle - w + 2, 262},
                  {Middle, 282},
                  {Middle + w - 2, 256},
                  {Middle + w - 1, 225}}),
           skin.mixed(Color(0x8a5a3a), 0.38));
}

struct Eye {
    double x, y, wide, open, tilt;
    int side;
}; // side -1: the far eye

void drawEye(Canvas& c, const Looks& l, const Eye& e) {
    double s = e.side, w = e.wide / 2;
    Point inner{e.x - s * w, e.y + 2.5 + e.tilt * 0.3}, outer{e.x + s * w, e.y - e.tilt};
    Line upper = curve({inner,
                        {e.x - s * w * 0.45, e.y - e.open * 0.75},
                        {e.x + s * w * 0.25, e.y - e.open * 0.85 - e.tilt * 0.5},
                        outer});
    Line lower = curve({outer,
                        {e.x + s * w * 0.35, e.y + e.open * 0.45 - e.tilt * 0.2},
                        {e.x - s * w * 0.4, e.y + e.open * 0.5},
                        inner});
    Line whole = joined(upper, lower);
    c.fill(whole, Color(0xfbf5e6));
    c.within(whole, [&] {
        double r = std::max(5.6, e.open * 0.62);
        Point iris{e.x - 2.5, e.y - e.open * 0.18 - e.tilt * 0.3};
        bool light = l.culture == 7 || l.culture == 10;
        c.fill(oval(iris, r, r * 1.04), light ? Color(0x51707a) : Color(0x43291c));
        c.fill(oval(iris, r * 0.55, r * 0.58), Color(0x17120f));
        c.fill(oval(iris + Point{r * 0.35, -r * 0.4}, r * 0.24, r * 0.24), Color(0xffffff));
        c.stroke(moved(upper, 0, 2.4), 4.5, Color(0x3b2a20, 0.28), 0);
    });
    Line lid = upper;
    lid.push_back(outer + Point{s * (l.woman ? 7.0 : 4.0), l.woman ? -4.0 : -1.0 - e.tilt * 0.3});
    c.stroke(lid, l.woman ? 6.4 : 5.4, Ink, 0.35);
    c.stroke(lower, 1.9, SoftInk, 0.3);
    if (!l.woman || l.age > 30)
        c.stroke(curve({inner + Point{s * 4, -e.open - 1},
                        {e.x, e.y - e.open * 1.35 - 3},
                        outer + Point{-s, -e.open * 0.7 - 2}}),
                 2, Color(0x6a4630, 0.75));
}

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
    return tempers.at(l.temper);
}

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
    if (pale) c.stroke(line, thick + 3.5, Color(0x6d6256), 0.4);
    c.stroke(line, thick, color, l.brows == "thick-brows" ? 0.28 : 0.5);
    if (l.brows == "silkworm-brows")
        c.hair(curve({{x + s * w * 0.2, y - arch - 1}, outer + Point{s * 4, -6}}), 5, color);
    if (l.brows == "thick-brows")
        for (int i = 0; i < 5; ++i)
            c.hair(curve({{x - s * (w * 0.9 - i * w * 0.42), y + t.inner * (0.9 - i * 0.3) - 2},
                          {x - s * (w * 0.75 - i * w * 0.42), y + t.inner * (0.9 - i * 0.3) - 10}}),
                   3.4, color);
    if (l.brows == "long-brows")
        for (int i = 0; i < 3; ++i) {
            Line tail = curve({outer + Point{-s * i * 5, 0}, outer + Point{s * (7 - i * 2), 8},
                               outer + Point{s * (8 - i * 2), 30.0 - i * 6}});
            c.hair(tail, 7, Color(0x6d6256));
            c.hair(tail, 4.5, color);
        }
}

void drawNose(Canvas& c, const Looks& l, const Skull& s, Color skin) {
    Chance chance(l.seed + "/nose");
    double f = s.feature, big = l.woman ? 0.72 : chance.real(0.88, 1.18),
           hook = l.culture == 5 || l.culture == 7 || l.culture == 4 ? 5 : chance.real(-1, 2.5);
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
    if (!l.woman) c.stroke(bridge, 3.6, Ink.mixed(shade, 0.35), 0.5);
    else c.stroke(Line(bridge.begin() + long(bridge.size() * 0.55), bridge.end()), 2.8, shade, 0.5);
    c.stroke(curve({{f - 5, tip + 6}, {f + 1, tip + 4}, {f + 6 * big, tip + 6}}), 2.6, Ink.mixed(shade, 0.4));
    if (!l.woman)
        c.stroke(curve({{f + 10 * big, tip - 6}, {f + 14 * big, tip}, {f + 9 * big, tip + 5}}), 2.8,
                 Ink.mixed(shade, 0.4));
}

void drawMouth(Canvas& c, const Looks& l, const Skull& s, const Temper& t) {
    double m = s.feature + 0.5, y = EyeLine + (l.age < 15 ? 48 : 54), w = (l.woman ? 14.5 : 20) * t.mouthWide,
           up = t.mouth;
    Color lip = l.woman ? Color(0xb23a34) : skinOf(l).mixed(Color(0x9c3c30), 0.5);
    bool open = l.temper == "merry" || l.temper == "fierce" || (l.temper == "bold" && !l.woman);
    Point left{m - w * 0.92, y - up * 0.5}, right{m + w * 1.05, y - up * 0.5};
    Line upper = curve({left, {m - 6, y - 4.5}, {m, y - 2.8}, {m + 6, y - 4.5}, right});
    double depth = l.woman ? 8 : 7;
    if (open && !l.woman) {
        Line hole = joined(upper, curve({right,
                                         {m + w * 0.5, y + 9 + std::abs(up) * 0.5},
                                         {m - w * 0.5, y + 9 + std::abs(up) * 0.5},
                                         left}));
        c.shape(hole, Color(0x5c211c), 3.2);
        c.within(hole,
                 [&] { c.fill(box(m - w, y - 8, 2 * w, l.temper == "fierce" ? 11 : 9), Color(0xf7efdd)); });
        return;
    }
    c.fill(joined(upper, curve({right,
                                {m + w * 0.4, y + depth * 0.9 + up * 0.2},
                                {m - w * 0.4, y + depth * 0.9 + up * 0.2},
                                left})),
           lip);
    Line between = curve({left,
                          {m - w * 0.4, y + 0.4 + up * 0.12},
                          {m, y - 0.2 + up * 0.2},
                          {m + w * 0.5, y + 0.4 + up * 0.12},
                          right});
    c.stroke(between, l.woman ? 2.4 : 3.6, l.woman ? Color(0x64201c) : Ink, 0.35);
    if (!l.woman)
        c.stroke(curve({{m - 9, y + 13}, {m + 1, y + 15}, {m + 10, y + 13}}), 2.4, Color(0x7a4527, 0.7));
}

/// Hair that hangs: an outline in ink below, the strands above, lighter lines to show the flow.
void lock(Canvas& c, const std::vector<Point>& line, double width, Color color) {
    c.hair(curve(line), width + 4.5, color.r > 0.45 ? Color(0x5f554a) : Color(0x171412));
    c.hair(curve(line), width, color);
}

void drawBeard(Canvas& c, const Looks& l, const Skull& s) {
    if (l.beard == "no-beard") return;
    Chance chance(l.seed + "/beard");
    Color hair = hairOf(l), edge = hair.r > 0.45 ? Color(0x5f554a) : Color(0x171412),
          light = hair.r > 0.6 ? Color(0xa89e8e) : hair.mixed(Color(0xd8c8a8), 0.32);
    double f = s.feature, y = EyeLine + 54, chin = s.chin;
    const std::string& b = l.beard;
    auto moustache = [&](double spread, double drop, double thick) {
        for (int side : {-1, 1}) {
            double k = side < 0 ? 0.9 : 1.08;
            lock(c,
                 {{f + side * 2, y - 10},
                  {f + side * spread * 0.5 * k, y - 8},
                  {f + side * spread * k, y + drop * 0.4},
                  {f + side * (spread + 4) * k, y + drop}},
                 thick, hair);
        }
    };
    // A mass along the jaw that runs out downward at `tip`; the cheeks and the mouth stay free.
    auto mass = [&](double tip, double wide, double high, bool curls) {
        double drift = chance.real(-8, 8);
        std::vector<Point> outer{{s.near(0.985), EyeLine + high},
                                 {s.near(s.jaw + 0.05) + wide * 0.2, EyeLine + 54},
                                 {f + s.wide * 0.62 + wide * 0.3, chin + 6},
                                 {f + s.wide * 0.34 + wide * 0.2, (chin + tip) / 2 + 8},
                                 {f + 5 + drift, tip},
                                 {f - s.wide * 0.34 - wide * 0.1, (chin + tip) / 2 + 6},
                                 {f - s.wide * 0.62 - wide * 0.2, chin},
                                 {s.far(s.jaw + 0.08) - wide * 0.1, EyeLine + 50},
                                 {s.far(0.99), EyeLine + high}};
        std::vector<Point> inner{{s.far(0.86), EyeLine + 34},
                                 {f - 29, y - 5},
                                 {f - 12, y - 12},
                                 {f, y - 11},
                                 {f + 13, y - 12},
                                 {f + 33, y - 5},
                                 {s.near(0.86), EyeLine + 34}};
        std::vector<Point> all = outer;
        all.insert(all.end(), inner.begin(), inner.end());
        Line shape = curve(all, true);
        if (curls) {
            Line bumps;
            for (size_t i = 0; i < shape.size(); ++i)
                bumps.push_back(shape[i] + Point{std::sin(i * 0.55) * 4, std::cos(i * 0.5) * 4});
            shape = bumps;
        }
        c.shape(shape, hair, 4.5, edge);
        c.within(shape, [&] {
            for (int i = -5; i <= 5; ++i) {
                double x = f + i * s.wide * 0.17;
                if (curls)
                    for (int k = 0; k < 5; ++k)
                        c.stroke(oval({x + k % 2 * 6, y + 12 + k * 15.0}, 6, 6, 20, 250), 2.4, light);
                else
                    c.stroke(curve({{x * 1.02 - f * 0.02, y + 6 + std::abs(i) * -5},
                                    {x, chin + 2},
                                    {f + (x - f) * 0.55 + drift * 0.5, (chin + tip) / 2 + 8},
                                    {f + (x - f) * 0.2 + drift, tip}}),
                             2.2, light);
            }
        });
        double m = f;
        c.fill(oval({m, y + 2}, 15, 7), skinOf(l).mixed(Color(0x9c3c30), 0.5));
        c.stroke(curve({{m - 14, y + 1}, {m, y + 1}, {m + 15, y + 1}}), 3.4);
    };
    if (b == "moustache") moustache(24, chance.one(0.5) ? -4 : 14, 8);
    if (b == "goatee") {
        moustache(22, chance.real(6, 14), 6);
        lock(c, {{f, chin - 14}, {f - 1, chin + 6}, {f + chance.real(-8, 2), chin + 32}}, 17, hair);
    }
    if (b == "three-beard") {
        double more = l.age > 45 ? 24 : 0;
        for (int side : {-1, 1})
            lock(c,
                 {{side < 0 ? s.far(0.97) : s.near(0.98), EyeLine + 20},
                  {side < 0 ? s.far(0.9) : s.near(0.93), EyeLine + 60},
                  {f + side * 52, chin + 54 + more}},
                 9, hair);
        lock(c, {{f - 3, chin - 14}, {f - 3, chin + 24}, {f - 10, chin + 62 + more}}, 16, hair);
        lock(c, {{f + 4, chin - 14}, {f + 5, chin + 24}, {f + 2, chin + 74 + more}}, 15, hair);
        moustache(25, 42, 7);
    }
    if (b == "full-beard") {
        mass(chin + 44, 8, 6, false);
        moustache(30, 16, 10);
    }
    if (b == "curly-beard") {
        mass(chin + 26, 14, 4, true);
        moustache(27, 4, 11);
    }
    if (b == "long-beard") {
        mass(chin + 104, 4, 10, false);
        moustache(28, 38, 9);
    }
    if (b == "flowing-beard") {
        for (int i = -3; i <= 3; ++i) {
            double sway = -14 + std::sin(i * 1.7) * 7;
            lock(c,
                 {{f + i * s.wide * 0.17, chin - 8 - std::abs(i) * 4},
                  {f + i * s.wide * 0.2, chin + 50},
                  {f + i * 12 + sway * 0.3, chin + 130},
                  {f + i * 8 + sway, chin + 208 - std::abs(i) * 14}},
                 24, hair);
        }
        mass(chin + 96, 4, 12, false);
        for (int i = -3; i <= 3; ++i)
            c.stroke(curve({{f + i * 15, chin + 2}, {f + i * 14, chin + 80}, {f + i * 8 - 8, chin + 170}}),
                     2.2, light);
        moustache(30, 64, 10);
    }
    if (b == "tiger-beard") {
        for (int i = 0; i <= 22; ++i) {
            double a = (-8 + i * 196.0 / 22) * M_PI / 180, r1 = s.wide * 0.84,
                   r2 = s.wide * (1.24 + (i % 2) * 0.14);
            Point from{f + 7 + std::cos(a) * r1, EyeLine + 30 + std::sin(a) * 58},
                to{f + 7 + std::cos(a) * r2, EyeLine + 30 + std::sin(a) * (96 + (i % 2) * 12)};
            lock(c, {from, (from + to) * 0.5 + Point{2, 3}, to}, 21, hair);
        }
        mass(chin + 22, 4, 0, false);
        for (int side : {-1, 1})
            for (int i = 0; i < 3; ++i)
                lock(c,
                     {{f + side * (4 + i * 6), y - 10},
                      {f + side * (22 + i * 4), y - 14 + i * 5},
                      {f + side * (44 - i * 4), y - 22 + i * 14}},
                     9, hair);
    }
}

/// The hair that lies on the head, without what is done with it on top.
void drawCap(Canvas& c, const Looks& l, const Skull& s, double hairline, bool sideburns = true) {
    Color hair = hairOf(l), light = hair.r > 0.6 ? Color(0xaaa193) : hair.mixed(Color(0xd8c8a8), 0.22);
    double low = sideburns ? EyeLine + 16 : EyeLine - 24, f = s.feature;
    Line outer = curve({{s.near(1.03), low},
                        {s.near(1.09), EyeLine - 34},
                        {s.near(0.86), 86},
                        {Middle + 4, 68},
                        {s.far(0.84), 84},
                        {s.far(1.07), EyeLine - 36},
                        {s.far(1.01), low - 20}});
    Line inner = curve({{s.far(0.95), low - 24},
                        {s.far(0.88), hairline + 16},
                        {f - 24, hairline + 2},
                        {f, hairline},
                        {f + 28, hairline + 1},
                        {s.near(0.82), hairline + 17},
                        {s.near(0.93), EyeLine - 16},
                        {s.near(0.965), low}});
    Line shape = joined(outer, inner);
    c.shape(shape, hair, 4.5);
    c.within(shape, [&] {
        for (int i = -4; i <= 5; ++i)
            c.stroke(
                curve({{f + i * 16, hairline + 8}, {Middle + i * 11, hairline - 14}, {Middle + i * 5, 62}}),
                2, light);
    });
}

void bun(Canvas& c, const Looks& l, double x, double y, double rx, double ry) {
    Color hair = hairOf(l), light = hair.r > 0.6 ? Color(0xaaa193) : hair.mixed(Color(0xd8c8a8), 0.22);
    c.shape(oval({x, y}, rx, ry), hair, 4.5);
    for (int i = -1; i <= 1; ++i)
        c.stroke(curve({{x + i * rx * 0.5, y + ry * 0.75},
                        {x + i * rx * 0.62, y},
                        {x + i * rx * 0.3, y - ry * 0.8}}),
                 2.2, light);
}

void pin(Canvas& c, double x, double y, double half, Color color) {
    c.stroke({{x - half, y + 3}, {x + half, y - 3}}, 8.5, Ink, 0);
    c.stroke({{x - half, y + 3}, {x + half, y - 3}}, 4.5, color, 0);
}

const Color GoldLight{0xd9ad52}, Iron{0x8b918d}, IronDark{0x565d5c};

/// A band around the brow, in the curve of the head.
Line band(const Skull& s, double top, double bottom, double bulge = 10, double wider = 1.06) {
    return joined(curve({{s.far(wider), top},
                         {s.far(0.5), top + bulge * 0.8},
                         {s.feature + 14, top + bulge},
                         {s.near(0.6), top + bulge * 0.75},
                         {s.near(wider), top}}),
                  curve({{s.near(wider), bottom},
                         {s.near(0.6), bottom + bulge * 0.75},
                         {s.feature + 14, bottom + bulge},
                         {s.far(0.5), bottom + bulge * 0.8},
                         {s.far(wider), bottom}}));
}

void drawHeadgear(Canvas& c, const Looks& l, const Skull& s) {
    Chance chance(l.seed + "/hat");
    const std::string& h = l.headgear;
    Cloth cloth = clothOf(l);
    Color hair = hairOf(l), black(0x34302e), blackLight(0x5d5750);
    double f = s.feature, m = Middle + 2, line = l.woman ? 112 : 110;
    auto tail = [&](double x, double y, double dx, Color color) {
        c.shape(joined(curve({{x, y}, {x + dx * 0.6, y + 40}, {x + dx, y + 96}}),
                       curve({{x + dx + 18, y + 92}, {x + dx * 0.6 + 20, y + 36}, {x + 14, y - 4}})),
                color, 4);
    };

    if (h == "bald") {
        Line dome = curve({{s.near(1.0), EyeLine - 20},
                           {s.near(0.9), 104},
                           {m, 76},
                           {s.far(0.9), 104},
                           {s.far(0.98), EyeLine - 20}});
        Color skin = skinOf(l);
        c.fill(dome, skin);
        c.stroke(dome, 4.5, Ink, 0);
        c.fill(curve({{s.near(0.95), EyeLine - 30},
                      {s.near(0.85), 108},
                      {m + 10, 84},
                      {m + 30, 100},
                      {s.near(0.7), EyeLine - 40}},
                     true),
               skin.mixed(Color(0x7b8a80), 0.22));
        if (l.office == "monk")
            for (int i = -1; i <= 1; ++i)
                for (int k = 0; k < 2; ++k)
                    c.fill(oval({f + 6 + i * 13.0, 96.0 + k * 11}, 2.6, 2.6), Color(0x8a5a3a));
        return;
    }
    if (h == "topknot" || h == "headband" || h == "hair-crown" || h == "gold-crown" || h == "taoist-crown" ||
        h == "pheasant-plumes") {
        if (h == "pheasant-plumes")
            for (int side : {-1, 1}) {
                Line plume =
                    side < 0
                        ? curve({{m - 14, 62}, {m - 60, -8}, {m - 150, 8}, {m - 200, 90}, {m - 214, 170}})
                        : curve({{m + 14, 62}, {m + 56, -10}, {m + 146, 0}, {m + 196, 76}, {m + 216, 160}});
                c.hair(plume, 21, Ink);
                c.hair(plume, 13, Color(0xb98a45));
                for (size_t i = 6; i + 3 < plume.size(); i += 7)
                    c.stroke({plume[i] + Point{-5, -2}, plume[i] + Point{5, 2}}, 3.4, Color(0x5a2c1f), 0);
            }
        bun(c, l, m, 56, 25, 23);
        drawCap(c, l, s, line);
        if (h == "topknot") {
            c.shape(box(m - 21, 68, 42, 13, 5), cloth.trim.mixed(cloth.main, chance.one(0.5) ? 0 : 0.9), 4);
            if (chance.one(0.5)) pin(c, m, 60, 38, Gold);
        }
        if (h == "headband") {
            Color color = chance.one(0.4) ? Color(0xa23a2e) : chance.one(0.5) ? Color(0xe6dcc4) : cloth.main;
            tail(s.near(1.02), 128, 22, color.darker(0.15));
            c.shape(band(s, 104, 122), color, 4.5);
            if (chance.one(0.4)) c.shape(oval({f + 12, 123}, 9, 9), l.woman ? Jade : GoldLight, 3.5);
        }
        if (h == "hair-crown") {
            Color metal = chance.one(0.6) ? GoldLight : Iron;
            c.shape(curve({{m - 28, 78},
                           {m - 33, 50},
                           {m - 18, 30},
                           {m, 40},
                           {m + 18, 30},
                           {m + 33, 50},
                           {m + 28, 78}},
                          true),
                    metal, 4.5);
            c.stroke(curve({{m - 14, 74}, {m - 10, 52}, {m, 44}, {m + 10, 52}, {m + 14, 74}}), 2.6,
                     metal.darker(0.5));
            pin(c, m, 62, 50, metal);
        }
        if (h == "gold-crown" || h == "pheasant-plumes") {
            c.shape(band(s, 88, 102, 8, 0.84), GoldLight, 4.5);
            Line crown = straight({{m - 46, 90},
                                   {m - 56, 44},
                                   {m - 34, 60},
                                   {m - 22, 26},
                                   {m, 46},
                                   {m + 22, 26},
                                   {m + 34, 60},
                                   {m + 56, 44},
                                   {m + 46, 90}},
                                  true);
            c.shape(crown, GoldLight, 4.8);
            c.stroke(curve({{m - 40, 80}, {m, 88}, {m + 40, 80}}), 3, Color(0x8a5f1e));
            c.shape(oval({m, 68}, 10, 12), Color(0xa8322a), 3.6);
            c.fill(oval({m - 28, 76}, 4.5, 4.5), Jade);
            c.fill(oval({m + 28, 76}, 4.5, 4.5), Jade);
        }
        if (h == "taoist-crown") {
            for (int i : {-2, 2, -1, 1, 0})
                c.shape(curve({{m + i * 9.0, 82},
                               {m + i * 20.0 - 10, 54},
                               {m + i * 22.0, 22 + std::abs(i) * 8.0},
                               {m + i * 20.0 + 10, 54}},
                              true),
                        Color(0xc9a562).mixed(Color(0x6f8b7a), std::abs(i) * 0.25), 4);
            pin(c, m, 72, 50, Jade);
        }
        return;
    }
    if (h == "minister-cap") { // a tall cap with beams over a band; the more beams, the higher the rank
        drawCap(c, l, s, line + 8);
        double lean = 12, top = chance.real(12, 36);
        bool arched = chance.one(0.4); // the court's tall cap, bent back over the head
        Line tall =
            arched ? curve({{m - 48, 98},
                            {m - 50, 56},
                            {m - 26, top + 4},
                            {m + 22, top - 6},
                            {m + 56, 34},
                            {m + 60, 96}})
                   : straight({{m - 46, 98}, {m - 40 + lean, top + 10}, {m + 46 + lean, top}, {m + 58, 96}},
                              true);
        c.shape(tall, black, 4.8);
        c.within(tall, [&] {
            c.fill(
                straight({{m - 36, 92}, {m - 31 + lean, top + 17}, {m - 14 + lean, top + 15}, {m - 16, 94}},
                         true),
                blackLight);
        });
        int beams = l.office == "minister" || l.office == "warlord" ? 3 : 1 + chance.below(2);
        for (int i = 0; i < beams; ++i) {
            double x = m + 6 + (i - (beams - 1) / 2.0) * 18;
            c.stroke({{x, 94}, {x + lean - 2, top + 8}}, 5, GoldLight, 0);
        }
        c.shape(band(s, 90, 112, 8, 1.03),
                l.office == "minister" ? Color(0x7c2a2a)
                : chance.one(0.5)      ? cloth.main.darker(0.3)
                                       : black,
                4.8);
        if (!arched) pin(c, m + 4, 72, 76, GoldLight);
        return;
    }
    if (h == "gauze-cap") { // a stiff cap of black gauze whose flaps cover the ears
        drawCap(c, l, s, line + 10);
        bool plumes = l.dress == "armour" && chance.one(0.6); // the pheasant's feathers of the guards
        if (plumes)
            for (int side : {-1, 1}) {
                c.hair(curve({{m + side * 40.0, 60}, {m + side * 62.0, 20}, {m + side * 92.0, -6}}), 19, Ink);
                c.hair(curve({{m + side * 40.0, 60}, {m + side * 62.0, 20}, {m + side * 90.0, -4}}), 12,
                       Color(0xb98a45));
            }
        if (!plumes && chance.one(0.55))
            for (int side : {-1, 1}) {
                double x = side < 0 ? s.far(1.03) : s.near(1.05);
                c.shape(curve({{x - 10, 100}, {x - 13, 190}, {x, 204}, {x + 13, 190}, {x + 10, 100}}, true),
                        black, 4.2);
            }
        Line top = curve({{s.far(1.0), 110},
                          {s.far(0.98), 56},
                          {s.far(0.66), 30},
                          {m, 24},
                          {s.near(0.72), 30},
                          {s.near(1.02), 56},
                          {s.near(1.04), 110}});
        c.shape(joined(top, curve({{s.near(1.04), 112}, {m, 122}, {s.far(1.0), 112}})), black, 4.8);
        c.within(top, [&] {
            for (int i = -6; i < 14; ++i) {
                c.stroke({{m - 100 + i * 16.0, 20}, {m - 60 + i * 16.0, 120}}, 1.5, blackLight, 0);
                c.stroke({{m + 100 - i * 16.0, 20}, {m + 60 - i * 16.0, 120}}, 1.5, blackLight, 0);
            }
        });
        c.stroke(curve({{s.far(1.0), 104}, {m, 114}, {s.near(1.04), 104}}), 5,
                 l.office == "eunuch" || chance.one(0.3) ? GoldLight
                 : chance.one(0.5)                       ? cloth.main.lighter(0.2)
                                                         : Color(0x8c3a2e),
                 0);
        return;
    }
    if (h == "kerchief") { // folded cloth, two tails behind
        Color color =
            l.color == "white-robe" || l.color == "silver-robe" ? Color(0x4c626b) : cloth.main.darker(0.12);
        tail(s.near(0.96), 96, 34, color.darker(0.2));
        drawCap(c, l, s, line + 10);
        int fold = l.office == "strategist" ? 0 : chance.below(3);
        Line top = fold == 0   ? curve({{s.far(1.04), 116},
                                        {s.far(1.0), 62},
                                        {m - 40, 24},
                                        {m + 10, 30},
                                        {m + 46, 16},
                                        {s.near(1.0), 56},
                                        {s.near(1.07), 114}})
                   : fold == 1 ? curve({{s.far(1.04), 116},
                                        {s.far(1.02), 82},
                                        {m - 34, 56},
                                        {m + 10, 50},
                                        {m + 50, 58},
                                        {s.near(1.04), 84},
                                        {s.near(1.07), 114}})
                               : curve({{s.far(1.04), 116},
                                        {s.far(0.98), 70},
                                        {m - 30, 44},
                                        {m - 8, 14},
                                        {m + 22, 10},
                                        {m + 36, 42},
                                        {s.near(1.0), 72},
                                        {s.near(1.07), 114}});
        if (fold == 1)
            c.shape(oval({m + 8, 48}, 25, 19), color.darker(0.12), 4.5); // the knot of hair beneath the cloth
        c.shape(joined(top, curve({{s.near(1.07), 116}, {f + 14, 126}, {s.far(1.04), 116}})), color, 4.8);
        c.within(top, [&] {
            c.stroke(curve({{m - 30, 100}, {m - 22, 60}, {m + 8, 32}}), 3.4, color.darker(0.5));
            c.stroke(curve({{m + 34, 100}, {m + 34, 62}, {m + 44, 26}}), 3.4, color.darker(0.5));
            c.stroke(curve({{m - 62, 92}, {m - 52, 62}, {m - 36, 40}}), 2.8, color.darker(0.4));
        });
        c.shape(band(s, 94, 113, 10, 1.06), color.lighter(0.22), 4.5);
        c.shape(oval({f + 14, 114}, 9, 10), Color(0xe9e2d0), 3.4);
        return;
    }
    if (h == "scholar-cap") {
        drawCap(c, l, s, line + 8);
        Color color = chance.one(0.55) ? black : cloth.main.darker(0.35);
        c.shape(
            straight(
                {{s.far(1.0), 108}, {s.far(0.86), 38}, {m + 4, 22}, {s.near(0.92), 40}, {s.near(1.03), 108}},
                true),
            color, 4.8);
        c.stroke({{m + 4, 24}, {f + 14, 114}}, 3, color.lighter(0.3), 0);
        c.shape(joined(straight({{s.far(1.05), 114},
                                 {s.far(0.98), 70},
                                 {f + 12, 84},
                                 {s.near(1.0), 70},
                                 {s.near(1.08), 114}}),
                       curve({{s.near(1.06), 116}, {f + 14, 124}, {s.far(1.04), 116}})),
                color.lighter(0.1), 4.5);
        return;
    }
    if (h == "bead-crown") {
        drawCap(c, l, s, line + 8);
        c.shape(box(m - 58, 52, 118, 54, 12), black, 4.8);
        c.shape(band(s, 88, 110, 8, 1.02), GoldLight, 4.5);
        pin(c, m, 78, 82, GoldLight);
        c.shape(straight({{m - 104, 52}, {m - 78, 26}, {m + 92, 26}, {m + 108, 52}}, true), black, 4.8);
        c.shape(box(m - 106, 50, 216, 11, 3), Color(0x8c2f27), 4);
        static const std::uint32_t beads[] = {0xf2ead6, 0xa8322a, 0x3f6f63, 0xf2ead6, 0xd9ad52, 0xa8322a};
        for (int i = 0; i < 9; ++i) {
            double x = m - 92 + i * 23.3;
            int rows = i < 2 || i > 6 ? 10 : 6;
            c.stroke({{x, 62}, {x, 62 + rows * 9.5}}, 1.8, SoftInk, 0);
            for (int k = 0; k < rows; ++k)
                c.shape(oval({x, 68 + k * 9.5}, 4, 4), Color(beads[(k + i) % 6]), 1.5);
        }
        return;
    }
    if (h == "helmet" || h == "plumed-helmet") {
        bool west = l.culture == 7 || l.culture == 10, plume = h == "plumed-helmet",
             gilt = chance.one(plume ? 0.45 : 0.15);
        Color metal = gilt              ? Color(0xc59a4c)
                      : chance.one(0.3) ? Color(0x6d7478)
                                        : Iron,
              dark = metal.darker(0.45);
        // the guard for neck and cheeks
        for (int side : {-1, 1}) {
            double x = side < 0 ? s.far(1) : s.near(1), d = side;
            Line flap = curve({{x - d * 8, 104},
                               {x + d * 19, 130},
                               {x + d * 24, 200},
                               {x + d * 8, 222},
                               {x - d * 11, 196},
                               {x - d * 4, 150}},
                              true);
            c.shape(flap, west ? metal : cloth.main.darker(0.2), 4.5);
            if (!west)
                c.within(flap, [&] {
                    for (int k = 0; k < 7; ++k) {
                        c.stroke(
                            curve({{x - 30, 120.0 + k * 16}, {x, 125.0 + k * 16}, {x + 34, 120.0 + k * 16}}),
                            2.4, Ink, 0);
                    }
                    for (int k = -2; k < 4; ++k)
                        c.stroke({{x + k * 11.0, 110}, {x + k * 11.0, 226}}, 1.5, Color(0x2b2620, 0.7), 0);
                });
        }
        if (plume) {
            Color feather = chance.one(0.7)   ? Color(0xa8322a)
                            : chance.one(0.5) ? Color(0xe6dcc4)
                                              : Color(0x36404f);
            int kind = chance.below(3);
            if (kind == 0) // a tuft that falls to all sides
                for (int i = -4; i <= 4; ++i)
                    lock(c,
                         {{m + 2, 30},
                          {m + i * 9.0, 8.0 + std::abs(i) * 3},
                          {m + i * 15.0, 34.0 + std::abs(i) * 5}},
                         15, feather);
            else // a tail of horse hair, blown to the near side
                for (int i = 0; i < 6; ++i)
                    lock(c,
                         {{m + 2, 30},
                          {m + 14, 2.0 + i * 2},
                          {m + 56, 4.0 + i * 7},
                          {m + 96 - i * 4, 30.0 + i * 14}},
                         15, feather.darker(i * 0.05));
        }
        Line bowl = curve({{s.far(1.07), 122},
                           {s.far(1.04), 78},
                           {m - 34, 42},
                           {m + 2, 32},
                           {m + 40, 42},
                           {s.near(1.05), 78},
                           {s.near(1.1), 122}});
        c.shape(joined(bowl, curve({{s.near(1.1), 122}, {f + 14, 130}, {s.far(1.07), 122}})), metal, 5);
        c.within(bowl, [&] {
            c.fill(curve({{m + 26, 30},
                          {s.near(0.6), 80},
                          {s.near(0.7), 134},
                          {s.near(1.3), 134},
                          {s.near(1.2), 30}},
                         true),
                   dark.faded(0.55));
            for (int i : {-2, -1, 1, 2})
                c.stroke(curve({{m + 2, 34}, {m + i * 23.0, 64}, {m + i * 33.0, 126}}), 2.8, dark, 0);
        });
        Line brow = joined(curve({{s.far(1.12), 112},
                                  {s.far(0.5), 104},
                                  {f + 12, 96},
                                  {s.near(0.6), 104},
                                  {s.near(1.14), 112}}),
                           curve({{s.near(1.14), 130},
                                  {s.near(0.6), 134},
                                  {f + 12, 142},
                                  {s.far(0.5), 134},
                                  {s.far(1.12), 130}}));
        c.shape(brow, gilt ? metal.lighter(0.2) : chance.one(0.5) ? GoldLight : metal.lighter(0.2), 4.5);
        if (!west)
            c.shape(straight({{f + 12, 88}, {f + 25, 110}, {f + 12, 134}, {f - 1, 110}}, true),
                    gilt ? Color(0xa8322a) : cloth.main, 4);
        c.shape(oval({m + 2, 30}, 9, 9), GoldLight, 4);
        if (l.culture == 3)
            for (int side : {-1, 1})
                c.shape(curve({{m + side * 8.0, 92},
                               {m + side * 52.0, 70},
                               {m + side * 66.0, 14},
                               {m + side * 38.0, 62},
                               {m + side * 8.0, 76}},
                              true),
                        GoldLight, 4);
        return;
    }
    if (h == "yellow-turban" || h == "turban") {
        Color color = h == "yellow-turban"      ? Color(0xd9ab3c)
                      : l.color == "white-robe" ? cloth.trim
                      : chance.one(0.5)         ? Color(0xe9e2d0)
                                                : cloth.main.lighter(0.15);
        if (h == "turban" && !l.woman) drawCap(c, l, s, line + 16);
        else drawCap(c, l, s, line + 8);
        tail(s.near(0.98), 100, 26, color.darker(0.18));
        double high = h == "turban" ? 30 : 46;
        c.shape(curve({{s.far(1.1), 112},
                       {s.far(1.12), 72},
                       {m - 46, high + 6},
                       {m, high},
                       {m + 48, high + 4},
                       {s.near(1.13), 72},
                       {s.near(1.12), 112},
                       {f + 14, 124}},
                      true),
                color, 4.8);
        for (int i = 0; i < 4; ++i) {
            c.stroke(curve({{s.far(1.1 - i * 0.07), 98.0 - i * 16},
                            {m - 12, 112.0 - i * 20},
                            {s.near(0.9), 66.0 - i * 8}}),
                     3, color.darker(0.45));
            if (i < 3)
                c.stroke(curve({{m + 2, 116.0 - i * 9},
                                {s.near(0.6), 108.0 - i * 13},
                                {s.near(1.1), 96.0 - i * 16}}),
                         3, color.darker(0.45));
        }
        if (h == "turban" && l.culture == 4) {
            c.shape(oval({f + 14, 92}, 9, 12), Color(0xa8322a), 4);
            lock(c, {{f + 14, 78}, {f + 12, 40}, {f + 28, 14}}, 14, Color(0xe9e2d0));
        }
        return;
    }
    if (h == "fur-hat") {
        if (!l.woman)
            for (int side : {-1, 1}) { // braids before the ears
                double x = side < 0 ? s.far(1.04) : s.near(1.05);
                for (int k = 0; k < 6; ++k) c.shape(oval({x + (k % 2) * 3, 160.0 + k * 16}, 9, 10), hair, 3);
            }
        drawCap(c, l, s, line + 12);
        Color felt = cloth.main.darker(0.1), fur = chance.one(0.5)   ? Color(0x8a6a48)
                                                   : chance.one(0.5) ? Color(0x5b4a3b)
                                                                     : Color(0xd9cdb4);
        double peak = chance.real(18, 44);
        c.shape(
            curve({{s.far(0.95), 96}, {m - 44, 56}, {m + 4, peak}, {m + 52, 56}, {s.near(0.98), 96}}, true),
            felt, 4.8);
        c.stroke(curve({{m + 4, peak + 4}, {m - 10, 60}, {m - 12, 92}}), 3, felt.darker(0.5));
        c.shape(oval({m + 4, peak}, 8, 8), Color(0xa8322a), 3.6);
        Line rim = band(s, 80, 118, 8, 1.14);
        Line bristly;
        for (size_t i = 0; i < rim.size(); ++i)
            bristly.push_back(rim[i] + Point{0, i % 3 ? 0.0 : (i < rim.size() / 2 ? -7.0 : 7.0)});
        c.shape(bristly, fur, 4.2);
        for (int i = -8; i <= 8; ++i)
            c.hair({{f + 10 + i * 9.5, 96}, {f + 8 + i * 10.3, 114}}, 4, fur.darker(0.4));
        return;
    }
    if (h == "felt-hat") {
        drawCap(c, l, s, line + 12);
        Color felt = chance.one(0.5) ? Color(0xd9cdb4) : cloth.main.lighter(0.1);
        c.shape(curve({{s.far(1.02), 108},
                       {s.far(0.8), 58},
                       {m - 10, 14},
                       {m + 30, 8},
                       {m + 38, 34},
                       {s.near(0.88), 62},
                       {s.near(1.04), 108}},
                      true),
                felt, 4.8);
        c.shape(band(s, 92, 114, 9, 1.12), cloth.trim, 4.5);
        for (int i = -3; i <= 3; ++i)
            c.fill(oval({f + 12 + i * 21.0, 111 - std::abs(i) * 1.4}, 4, 4), GoldLight);
        return;
    }
    if (h == "straw-hat") {
        drawCap(c, l, s, line + 8);
        c.shape(curve({{m - 158, 112},
                       {m - 80, 62},
                       {m, 10},
                       {m + 84, 62},
                       {m + 160, 112},
                       {m + 80, 126},
                       {m, 130},
                       {m - 80, 126}},
                      true),
                Color(0xd0ae68), 4.8);
        for (int i = -6; i <= 6; ++i)
            c.stroke(curve({{m, 14}, {m + i * 14.0, 70}, {m + i * 24.5, 116}}), 2, Color(0x8a6a35), 0);
        for (int k = 0; k < 3; ++k)
            c.stroke(curve({{m - 46 - k * 38.0, 56 + k * 20.0},
                            {m, 66 + k * 22.0},
                            {m + 46 + k * 38.0, 56 + k * 20.0}}),
                     2, Color(0x8a6a35), 0);
        return;
    }
    if (h == "hood") {
        drawCap(c, l, s, line + 4);
        Color color = l.office == "nun" ? Color(0x566066)
                      : l.woman         ? cloth.trim.lighter(0.15)
                                        : cloth.main.darker(0.2);
        Line hood = joined(curve({{s.near(0.98), 262},
                                  {s.near(1.34), 236},
                                  {s.near(1.28), 120},
                                  {s.near(0.8), 54},
                                  {m, 38},
                                  {s.far(0.82), 54},
                                  {s.far(1.26), 120},
                                  {s.far(1.3), 236},
                                  {s.far(0.98), 262}}),
                           curve({{s.far(1.02), 200},
                                  {s.far(0.97), 130},
                                  {f - 20, 100},
                                  {f + 30, 100},
                                  {s.near(0.97), 128},
                                  {s.near(1.04), 200}}));
        c.shape(hood, color, 4.8);
        c.stroke(curve({{s.near(1.16), 220}, {s.near(1.14), 130}, {s.near(0.72), 72}}), 3.2,
                 color.darker(0.4));
        c.stroke(curve({{s.far(1.14), 220}, {s.far(1.1), 130}}), 3.2, color.darker(0.4));
        return;
    }
    if (h == "feathers") {
        static const std::uint32_t colors[] = {0xa8322a, 0xe6dcc4, 0x3f6f63, 0xd9ad52, 0x36404f};
        for (int i : {-4, 4, -3, 3, -2, 2, -1, 1, 0}) {
            Line feather = curve({{m + i * 15.0, 104},
                                  {m + i * 23.0 - 9, 50},
                                  {m + i * 29.0, 8 + std::abs(i) * 9.0},
                                  {m + i * 25.0 + 10, 54}},
                                 true);
            c.shape(feather, Color(colors[(i + 10 + chance.below(2) * 0) % 5]), 4);
            c.stroke({{m + i * 15.0, 100}, {m + i * 27.0, 24 + std::abs(i) * 9.0}}, 2, Ink);
        }
        drawCap(c, l, s, line + 6);
        c.shape(band(s, 96, 118, 9, 1.08), Color(0x7a5638), 4.5);
        for (int i = -4; i <= 4; ++i)
            c.shape(
                straight(
                    {{f + 12 + i * 17.0 - 6, 104}, {f + 12 + i * 17.0, 120}, {f + 12 + i * 17.0 + 6, 104}},
                    true),
                Color(0xf0e6cf), 2.4);
        return;
    }
    if (h == "loose-hair" && !l.woman) {
        bool cropped = l.culture == 7;
        if (!cropped)
            for (int i = 0; i < 5; ++i)
                for (int side : {-1, 1})
                    lock(c,
                         {{m + side * (s.wide - 6), 110},
                          {m + side * (s.wide + 12), 190},
                          {m + side * (s.wide + 4 + i * 7), 262.0 + i * 8}},
                         22, hair);
        drawCap(c, l, s, line);
        for (int i = -3; i <= 4; ++i)
            lock(c, {{m + i * 6, 70}, {f + i * 20, 96}, {f + i * 23 - 6, 122.0 + (i % 2 ? 8 : 0)}}, 16, hair);
        return;
    }
    // Women.
    auto ornament = [&](double x, double y, bool dangles) {
        for (int i = 0; i < 5; ++i) {
            double a = i * 72 * M_PI / 180;
            c.shape(oval({x + std::cos(a) * 8, y + std::sin(a) * 8}, 6.5, 6.5),
                    chance.one(0.5) ? Color(0xd9ad52) : Color(0xc4574c), 2.6);
        }
        c.fill(oval({x, y}, 4.5, 4.5), Color(0xf5e8c0));
        if (dangles)
            for (int i = -1; i <= 1; ++i) {
                c.stroke({{x + i * 8.0, y + 10}, {x + i * 9.0, y + 44}}, 2, Gold, 0);
                c.shape(oval({x + i * 9.0, y + 46}, 3.6, 4.6), Color(0xe9d9ae), 1.8);
            }
    };
    if (h == "high-bun" || h == "phoenix-crown") {
        bun(c, l, m + 4, 46, 34, 36);
        bun(c, l, m + 30, 66, 22, 20);
    }
    if (h == "cloud-bun") {
        bun(c, l, m - 36, 60, 28, 25);
        bun(c, l, m + 42, 58, 28, 26);
        bun(c, l, m + 4, 40, 33, 27);
    }
    if (h == "twin-buns") {
        bun(c, l, m - 52, 66, 25, 27);
        bun(c, l, m + 58, 66, 25, 27);
    }
    if (h == "flower-bun") {
        bun(c, l, m + 44, 62, 36, 31);
        bun(c, l, m + 2, 54, 32, 25);
    }
    drawCap(c, l, s, line + 2, true);
    for (int side : {-1, 1}) { // a lock before each ear
        double x = side < 0 ? s.far(0.98) : s.near(1.0);
        lock(c,
             {{x, EyeLine - 30},
              {x + side * 6.0, EyeLine + 34},
              {x - side * 2.0, EyeLine + (h == "long-hair" || h == "loose-hair" ? 130 : 84)}},
             h == "long-hair" ? 19 : 12, hair);
    }
    if (l.age > 14 && chance.one(0.5)) { // hair parted in the middle, lying over the brow
        lock(c, {{f + 6, 96}, {f - 26, 112}, {s.far(0.95), EyeLine - 18}}, 17, hair);
        lock(c, {{f + 8, 96}, {f + 44, 112}, {s.near(0.97), EyeLine - 16}}, 17, hair);
    }
    if (h == "phoenix-crown") {
        Line crown = curve({{m - 62, 98},
                            {m - 74, 62},
                            {m - 40, 50},
                            {m - 24, 18},
                            {m + 4, 4},
                            {m + 32, 18},
                            {m + 48, 50},
                            {m + 80, 62},
                            {m + 68, 98},
                            {m + 4, 108}},
                           true);
        c.shape(crown, GoldLight, 4.6);
        for (int i = -2; i <= 2; ++i) {
            c.shape(oval({m + 4 + i * 24.0, 78 - std::abs(i) * -4.0}, 8, 9), i % 2 ? Jade : Color(0xa8322a),
                    3);
        }
        c.shape(oval({m + 4, 38}, 10, 14), Color(0xa8322a), 3.4);
        ornament(s.far(0.98), 108, true);
        ornament(s.near(1.02), 108, true);
    } else if (l.age > 14) {
        if (h == "high-bun") pin(c, m + 6, 62, 56, chance.one(0.5) ? GoldLight : Color(0x8fb7a6));
        int style = chance.below(3);
        if (h == "twin-buns")
            for (int x : {-52, 58}) c.shape(box(m + x - 16, 80, 32, 9, 4), Color(0xb8423a), 3.2);
        else if (style < 2 || h == "flower-bun") ornament(s.near(0.72), 88, style == 0);
        if (style == 2)
            for (int i = -2; i <= 2; ++i)
                c.shape(oval({m + i * 15.0, 76 + std::abs(i) * 3.0}, 5.5, 5.5), Color(0xf2ead6), 2.6);
    }
}

void drawMarks(Canvas& c, const Looks& l, const Skull& s, Color skin) {
    double f = s.feature;
    auto has = [&](const char* mark) { return l.marks.contains(mark); };
    Color line = Color(0x6b3d22, 0.75);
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
        c.stroke(
            curve({{s.near(0.5), EyeLine - 32}, {s.near(0.56), EyeLine + 6}, {s.near(0.44), EyeLine + 36}}),
            2.4, skin.lighter(0.4), 0.4);
    }
    if (has("mole")) c.fill(oval({f + 30, EyeLine + 42}, 3.6, 3.6), Color(0x3b241a));
    if (has("pocked")) {
        Chance chance(l.seed);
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

void scales(Canvas& c, const Line& area, double x, double y, double w, double h, double step, Color metal) {
    c.within(area, [&] {
        for (int row = 0; row * step * 1.15 < h + step; ++row)
            for (int col = -1; col * step < w + step; ++col) {
                double px = x + col * step + (row % 2) * step / 2, py = y + row * step * 1.15;
                c.shape(joined(straight({{px, py - step * 0.4}, {px, py + step * 0.55}}),
                               curve({{px, py + step * 0.55},
                                      {px + step / 2, py + step * 1.05},
                                      {px + step, py + step * 0.55},
                                      {px + step, py - step * 0.4}})),
                        metal.mixed(Color(0x2b2620), 0.08 * (row % 3)), 2.4);
            }
    });
}

/// Fur: a band with a bristly edge.
void fur(Canvas& c, const std::vector<Point>& line, double width, Color color, Chance& chance) {
    Line path = curve(line), left, right;
    for (size_t i = 0; i < path.size(); i += 3) {
        double r = width / 2 * (i % 2 ? 1.12 : 0.86) * chance.real(0.94, 1.08);
        left.push_back(path[i] + Point{-r, i % 2 ? 5.0 : 0});
        right.push_back(path[i] + Point{r, i % 2 ? 5.0 : 0});
    }
    std::reverse(right.begin(), right.end());
    Line shape = joined(left, right);
    c.shape(shape, color, 4.6);
    c.within(shape, [&] {
        for (size_t i = 0; i < path.size(); i += 2)
            for (int k = 0; k < 3; ++k) {
                Point root = path[i] + Point{chance.real(-width, width) / 2, 0};
                c.hair({root, root + Point{(root.x - path[i].x) * 0.25, 13}}, 4,
                       k % 2 ? color.lighter(0.35) : color.darker(0.35));
            }
    });
}

} // namespace

void drawGround(Canvas& c, int number) {
    static const std::uint32_t tones[] = {0xdccfab, 0xbcc09a, 0xd8b586, 0xa9bab4, 0xc9ac9c,
                                          0xb3a684, 0x9fb2ba, 0xe3d9c0, 0xc59c7c, 0xa3ae92};
    Color tone(tones[number % 10]);
    c.wash(box(0, 0, 500, 500), tone.lighter(0.2), tone.darker(0.1));
    Chance chance(std::uint64_t(number) + 77);
    for (int i = 0; i < 9; ++i)
        c.soft({chance.real(0, 500), chance.real(0, 500)}, 160, 90,
               tone.lighter(i % 2 ? 0.6 : 0).darker(i % 2 ? 0 : 0.3).faded(0.14));
}

void drawDress(Canvas& c, const Looks& l) {
    Chance chance(l.seed + "/dress");
    Cloth cloth = clothOf(l);
    Color skin = skinOf(l), dark = cloth.main.darker(0.45);
    bool left = l.culture == 2 || l.culture == 6 || l.culture == 8; // which lapel lies on top
    double wide = l.woman              ? 0.84
                  : l.build == "fat"   ? 1.16
                  : l.build == "broad" ? 1.1
                  : l.build == "stout" ? 1.08
                  : l.build == "thin"  ? 0.92
                                       : 1;
    auto X = [&](double x) { return Middle + x * wide; };
    Line body = curve({{X(-40), 258},
                       {X(-92), 290},
                       {X(-158), 322},
                       {X(-196), 380},
                       {X(-214), 450},
                       {X(-224), 520},
                       {X(0), 560},
                       {X(224), 520},
                       {X(214), 450},
                       {X(196), 380},
                       {X(158), 322},
                       {X(92), 290},
                       {X(40), 258}});
    drawNeck(c, l);
    if (l.dress == "bare-shoulder") { // a cloth thrown over one shoulder
        Line chest = curve({{X(-36), 262},
                            {X(-96), 294},
                            {X(-164), 330},
                            {X(-196), 400},
                            {X(-206), 520},
                            {X(206), 520},
                            {X(196), 400},
                            {X(164), 330},
                            {X(96), 294},
                            {X(36), 262},
                            {Middle, 292}},
                           true);
        c.shape(chest, skin, 5.5);
        c.stroke(curve({{X(-70), 330}, {X(-30), 322}, {X(-6), 334}}), 3.4, skin.darker(0.5));
        c.stroke(curve({{X(70), 330}, {X(30), 322}, {X(8), 334}}), 3.4, skin.darker(0.5));
        if (l.woman)
            c.shape(joined(curve({{X(-120), 352}, {X(-60), 338}, {X(0), 356}, {X(60), 338}, {X(120), 352}}),
                           straight({{X(190), 520}, {X(-190), 520}})),
                    cloth.trim.darker(0.1), 5);
        Line drape = curve({{X(60), 262},
                            {X(140), 300},
                            {X(206), 370},
                            {X(224), 520},
                            {X(-140), 540},
                            {X(-176), 470},
                            {X(-60), 420},
                            {X(20), 340}},
                           true);
        c.shape(drape, cloth.main, 5.5);
        c.within(drape, [&] {
            for (int i = 0; i < 6; ++i)
                c.stroke(curve({{X(64 + i * 22), 272 + i * 12.0},
                                {X(30 + i * 26), 370 + i * 10.0},
                                {X(-120 + i * 36), 480 + i * 14.0}}),
                         4, dark);
        });
        c.stroke(curve({{X(60), 264}, {X(20), 340}, {X(-60), 420}, {X(-176), 470}}), 13, cloth.trim, 0);
        c.stroke(curve({{X(52), 264}, {X(12), 336}, {X(-66), 412}, {X(-178), 460}}), 3.4, Ink, 0);
        if (l.office == "monk")
            for (int i = 0; i < 17; ++i) {
                double a = (10 + i * 10) * M_PI / 180;
                c.shape(oval({Middle + std::cos(a) * 66, 286 + std::sin(a) * 84}, 7.5, 7.5), Color(0x6b3d22),
                        3);
            }
        return;
    }
    if (l.dress == "armour") {
        bool west = l.culture == 7 || l.culture == 10;
        Color metal = chance.one(0.3)   ? Color(0xb78f4c)
                      : chance.one(0.4) ? Color(0x6a6f70)
                      : chance.one(0.5) ? Iron
                                        : cloth.main;
        Line chest = curve({{X(-46), 262},
                            {X(-110), 296},
                            {X(-140), 360},
                            {X(-150), 540},
                            {X(150), 540},
                            {X(140), 360},
                            {X(110), 296},
                            {X(46), 262},
                            {Middle, 300}},
                           true);
        c.shape(body, cloth.main.darker(0.12), 5.5);
        c.shape(chest, metal, 5.5);
        if (west) c.stroke(curve({{Middle, 300}, {Middle + 6, 400}, {Middle, 520}}), 4, metal.darker(0.5));
        else scales(c, chest, X(-160), 300, 330 * wide, 230, 24, metal);
        if (!west && !l.woman && chance.one(0.4)) { // a polished plate over the heart
            c.shape(oval({Middle, 392}, 44, 42), metal.lighter(0.3), 5);
            c.stroke(oval({Middle, 392}, 33, 31), 3, metal.darker(0.45), 0);
            c.stroke(oval({Middle, 392}, 24, 23, 190, 300), 4, Color(0xffffff, 0.7));
        }
        for (int side : {-1, 1}) { // shoulder guards
            Line guard = curve({{X(side * 74), 280},
                                {X(side * 140), 290},
                                {X(side * 196), 336},
                                {X(side * 222), 420},
                                {X(side * 210), 470},
                                {X(side * 150), 440},
                                {X(side * 116), 370}},
                               true);
            c.shape(guard, metal.darker(0.1), 5.5);
            c.within(guard, [&] {
                for (int k = 0; k < 5; ++k) {
                    c.stroke(curve({{X(side * 60), 338.0 + k * 28},
                                    {X(side * 150), 326.0 + k * 30},
                                    {X(side * 230), 372.0 + k * 28}}),
                             4, Ink, 0);
                    c.stroke(curve({{X(side * 60), 344.0 + k * 28},
                                    {X(side * 150), 332.0 + k * 30},
                                    {X(side * 230), 378.0 + k * 28}}),
                             2.5, cloth.trim.lighter(0.1), 0);
                }
            });
            if (l.office == "general" || l.office == "warlord") { // a beast's head on each
                Point boss{X(side * 140), 320};
                c.shape(oval(boss, 27, 25), GoldLight, 4.8);
                for (int i = 0; i < 8; ++i)
                    c.stroke({boss + Point{std::cos(i * M_PI / 4) * 11, std::sin(i * M_PI / 4) * 10},
                              boss + Point{std::cos(i * M_PI / 4) * 21, std::sin(i * M_PI / 4) * 19}},
                             3.2, Color(0x8a5f1e), 0);
                c.shape(oval(boss, 9, 8.5), Color(0xa8322a), 3.2);
            }
        }
        Color scarf = chance.one(0.5)   ? cloth.main.lighter(0.05)
                      : chance.one(0.5) ? Color(0xa23a2e)
                                        : Color(0xe2d6ba); // a cloth around the neck
        c.shape(curve({{X(-52), 250},
                       {X(-84), 290},
                       {X(-30), 326},
                       {X(10), 332},
                       {X(60), 316},
                       {X(84), 284},
                       {X(52), 250},
                       {X(30), 284},
                       {Middle, 296},
                       {X(-30), 284}},
                      true),
                scarf, 5);
        c.stroke(curve({{X(-58), 284}, {X(-10), 312}, {X(56), 294}}), 3.2, scarf.darker(0.45));
        return;
    }
    c.shape(body, cloth.main, 5.5);
    c.within(body, [&] {
        c.fill(curve({{X(110), 250}, {X(120), 360}, {X(150), 560}, {X(280), 560}, {X(260), 260}}, true),
               cloth.main.darker(0.22).faded(0.6));
        if (chance.one(l.dress == "robe" ? 0.45 : 0.1)) { // woven clouds or coins
            bool coins = chance.one(0.4);
            for (int row = 0; row < 5; ++row)
                for (int col = -4; col <= 4; ++col) {
                    double px = X(col * 52 + (row % 2) * 26), py = 330.0 + row * 42;
                    Color thread = cloth.trim.faded(0.5);
                    if (coins) c.stroke(oval({px, py}, 10, 10), 2.6, thread, 0);
                    else {
                        c.stroke(oval({px - 6, py}, 7, 6, 0, 300), 2.6, thread, 0);
                        c.stroke(curve({{px, py + 3}, {px + 12, py - 4}, {px + 20, py + 4}}), 2.6, thread);
                    }
                }
        }
        for (int side : {-1, 1}) { // folds
            c.stroke(curve({{X(side * 126), 330}, {X(side * 128), 400}, {X(side * 112), 500}}), 5, dark);
            c.stroke(curve({{X(side * 158), 360}, {X(side * 168), 430}, {X(side * 158), 510}}), 4, dark);
            c.stroke(curve({{X(side * 100), 306}, {X(side * 132), 316}, {X(side * 160), 342}}), 3.4, dark);
        }
    });
    if (l.culture == 5 || l.culture == 7 || l.culture == 10) { // a round collar, closed down the middle
        c.fill(curve({{X(-42), 254}, {X(42), 254}, {X(34), 300}, {Middle, 312}, {X(-34), 300}}, true),
               skin.darker(0.08));
        if (l.culture != 7 || l.woman) {
            c.shape(joined(curve({{X(-12), 306}, {X(-14), 420}, {X(-12), 560}}),
                           curve({{X(26), 560}, {X(28), 420}, {X(26), 304}})),
                    cloth.trim, 4.6);
            for (int i = 0; i < 5; ++i) c.shape(oval({X(7), 344 + i * 36.0}, 6, 6), GoldLight, 2.6);
        } else
            for (int i = 0; i < 3; ++i) {
                c.stroke({{X(-15), 330 + i * 22.0}, {X(17), 342 + i * 22.0}}, 4, Ink, 0);
                c.stroke({{X(17), 330 + i * 22.0}, {X(-15), 342 + i * 22.0}}, 4, Ink, 0);
            }
        Line collar =
            joined(curve({{X(-50), 250}, {X(-44), 296}, {Middle, 322}, {X(44), 296}, {X(50), 250}}),
                   curve({{X(76), 268}, {X(64), 322}, {Middle, 354}, {X(-64), 322}, {X(-76), 268}}));
        c.shape(collar, cloth.trim, 4.8);
    }
    double d = left ? -1 : 1;
    double low = l.woman ? 388 : 372;
    auto lapel = [&](double side, double depth, double far, Color color,
                     double width) { // from the neck's side over the chest
        Line inner = curve({{X(side * 42), 252},
                            {X(side * 38), 284},
                            {X(side * 2 - side * depth * 0.2), low - 46 + depth * 0.2},
                            {X(-side * far), low + depth * 1.6}});
        Line outer = curve({{X(-side * far + side * width * 0.6), low + depth * 1.6 + width * 1.1},
                            {X(side * (8 + width)), low - 46 + depth * 0.2 + width * 0.7},
                            {X(side * (42 + width)), 290},
                            {X(side * (44 + width * 0.8)), 256}});
        c.shape(joined(inner, outer), color, 4.6);
    };
    auto lapels = [&] {
        c.fill(curve({{X(-40), 256}, {X(40), 256}, {X(24), 320}, {Middle, low - 30}, {X(-24), 320}}, true),
               skin.darker(0.08));
        if (l.woman)
            c.fill(curve({{X(-36), 320}, {X(40), 318}, {X(30), 400}, {X(-20), 400}}, true),
                   cloth.trim.lighter(0.3));
        lapel(-d, 20, 10, Color(0xf1e9d6), 12);
        lapel(-d, 20, 6, cloth.trim, 30);
        lapel(d, 40, 70, Color(0xf1e9d6), 13);
        double band = l.dress == "plain-dress" ? 22 : 32;
        Line inner = curve({{X(d * 54), 252},
                            {X(d * 50), 288},
                            {X(d * 8), low - 20},
                            {X(-d * 74), low + 84},
                            {X(-d * 120), 560}});
        Line outer = curve({{X(-d * 74), 560},
                            {X(-d * 42), low + 92},
                            {X(d * (12 + band)), low + 4},
                            {X(d * (58 + band)), 294},
                            {X(d * (56 + band * 0.8)), 258}});
        c.shape(joined(inner, outer), cloth.trim, 4.8);
        if (l.dress == "robe" && chance.one(0.6)) { // a line of stitches on the band
            Line middle = curve({{X(d * (56 + band * 0.45)), 262},
                                 {X(d * (54 + band * 0.5)), 292},
                                 {X(d * (10 + band * 0.5)), low - 8},
                                 {X(-d * 58), low + 88},
                                 {X(-d * 96), 560}});
            for (size_t i = 4; i + 3 < middle.size(); i += 6)
                c.stroke({middle[i], middle[i + 3]}, 3, cloth.trim.r > 0.5 ? cloth.main : Color(0xd9ad52), 0);
        }
    };
    if (l.culture != 5 && l.culture != 7 && l.culture != 10) lapels();
    if (l.woman && l.dress == "robe") { // a scarf of gauze over both arms
        Color gauze = cloth.trim.lighter(0.35).faded(0.85);
        for (int side : {-1, 1})
            c.shape(joined(curve({{X(side * 118), 300},
                                  {X(side * 176), 350},
                                  {X(side * 190), 430},
                                  {X(side * 150), 520}}),
                           curve({{X(side * 186), 520},
                                  {X(side * 224), 430},
                                  {X(side * 206), 340},
                                  {X(side * 140), 296}})),
                    gauze, 4);
    }
    if (l.dress == "cloak" || l.dress == "fur-cloak") {
        Color cloak = l.dress == "cloak" ? cloth.trim.mixed(cloth.main, 0.35) : cloth.main.darker(0.2);
        for (int side : {-1, 1})
            c.shape(curve({{X(side * 60), 262},
                           {X(side * 130), 290},
                           {X(side * 206), 344},
                           {X(side * 236), 440},
                           {X(side * 244), 560},
                           {X(side * 130), 560},
                           {X(side * 120), 420},
                           {X(side * 86), 320}},
                          true),
                    cloak, 5.5);
        if (l.dress == "fur-cloak") {
            Color coat = chance.one(0.4)   ? Color(0xd9cdb4)
                         : chance.one(0.5) ? Color(0x8a6a48)
                                           : Color(0x5b4a3b);
            fur(c, {{X(-62), 262}, {X(-84), 310}, {X(-70), 380}, {X(-92), 520}}, 50, coat, chance);
            fur(c, {{X(62), 262}, {X(84), 310}, {X(70), 380}, {X(92), 520}}, 50, coat, chance);
        } else {
            c.stroke(curve({{X(-84), 312}, {Middle, 340}, {X(84), 312}}), 8, Ink, 0);
            c.stroke(curve({{X(-84), 312}, {Middle, 340}, {X(84), 312}}), 4, GoldLight, 0);
            for (int side : {-1, 1}) c.shape(oval({X(side * 84), 312}, 12, 12), GoldLight, 4);
        }
    }
}

void drawHead(Canvas& c, const Looks& l) {
    Skull s(l);
    Color skin = skinOf(l), shade = skin.mixed(Color(0x9a5c38), 0.3);
    Temper t = temperOf(l);
    auto draw = [&] {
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
        c.stroke(face, 4.6, Ink, 0);
        double e = s.wide * 0.47, size = l.eyes == "round-eyes" || l.eyes == "big-eyes" ? 1.08 : 1;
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
        if (l.age < 15) open *= 1.15;
        Eye far{s.feature - e * 0.92 + 1, EyeLine, wide * (1 - 0.16 * s.turn), open, tilt, -1},
            near{s.feature + e, EyeLine, wide, open, tilt, 1};
        drawEye(c, l, far);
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
    bool mirror = Chance(l.seed + "/turn").one(0.5);
    c.at(mirror ? 2 * Middle : 0, 0, mirror ? -1 : 1, 1, 0, draw);
}

static void drawBehind(Canvas& c, const Looks& l) {
    if (l.hand == "spear" || l.hand == "staff") {
        c.stroke({{410, 520}, {440, 20}}, 15, Ink, 0);
        c.stroke({{410, 520}, {440, 20}}, 8, Color(0x7a4a2c), 0);
        if (l.hand == "spear") {
            for (int i = 0; i < 5; ++i)
                lock(c, {{438, 96}, {424.0 + i * 8, 118}, {418.0 + i * 10, 148}}, 11, Color(0xa8322a));
            c.shape(curve({{439, 96}, {424, 62}, {442, -6}, {456, 64}}, true), Color(0xc7cbc4), 4.8);
        } else c.shape(oval({441, 30}, 20, 20), Color(0x7a4a2c), 5);
    }
    if (l.hand == "sword") {
        c.at(420, 250, 1, 1, 14, [&] {
            c.shape(box(-9, -120, 18, 60, 5), Color(0x5a3d28), 4.8);
            c.shape(box(-30, -62, 60, 14, 5), GoldLight, 4.8);
            c.shape(oval({0, -126}, 13, 12), GoldLight, 4.8);
            c.shape(box(-14, -48, 28, 400, 3), Color(0x3a332c), 4.8);
        });
    }
    if (l.hand == "bow") {
        Line b = curve({{396, 60}, {452, 130}, {444, 250}, {460, 380}, {410, 480}});
        c.stroke(b, 17, Ink);
        c.stroke(b, 10, Color(0x7a4a2c));
        c.stroke({{396, 62}, {410, 478}}, 2.4, SoftInk, 0);
    }
}

static void drawHeld(Canvas& c, const Looks& l) {
    Color skin = skinOf(l);
    Cloth cloth = clothOf(l);
    auto sleeve = [&](double x, double y) {
        c.shape(
            curve({{x - 66, y + 120}, {x - 50, y + 26}, {x - 6, y + 6}, {x + 44, y + 22}, {x + 76, y + 120}},
                  true),
            cloth.main, 5);
        c.stroke(curve({{x - 50, y + 30}, {x - 4, y + 14}, {x + 46, y + 28}}), 9, cloth.trim, 0);
        c.shape(
            curve({{x - 24, y + 16}, {x - 24, y - 12}, {x, y - 20}, {x + 22, y - 8}, {x + 22, y + 16}}, true),
            skin, 4.5);
        for (int i = 0; i < 3; ++i)
            c.stroke(curve({{x - 22.0, y - 8.0 + i * 8}, {x - 4.0, y - 6.0 + i * 8}}), 2.8);
    };
    if (l.hand == "fan") { // crane's feathers
        for (int i : {-4, 4, -3, 3, -2, 2, -1, 1, 0}) {
            double a = (i * 15 - 12) * M_PI / 180;
            Point root{128, 418}, tip = root + Point{std::sin(a) * 138, -std::cos(a) * 138},
                                  side{std::cos(a) * 17, std::sin(a) * 17};
            c.shape(curve({root, root + (tip - root) * 0.6 - side, tip - side * 0.5, tip + side * 0.5,
                           root + (tip - root) * 0.6 + side},
                          true),
                    Color(0xf4eedf), 4);
            c.fill(curve({tip - side * 0.45, tip + side * 0.45, root + (tip - root) * 0.82}, true),
                   Color(0x4a4f52));
            c.stroke({root, tip}, 2, SoftInk);
        }
        c.stroke({{128, 418}, {136, 470}}, 13, Ink, 0);
        c.stroke({{128, 418}, {136, 470}}, 7, Color(0x7a4a2c), 0);
        sleeve(136, 452);
    }
    if (l.hand == "round-fan") {
        c.stroke({{120, 400}, {136, 470}}, 12, Ink, 0);
        c.shape(oval({110, 350}, 58, 62), Color(0xf1e6cd), 5);
        c.stroke(curve({{80, 380}, {104, 342}, {140, 330}}), 4, Jade);
        c.fill(oval({106, 344}, 9, 9), Color(0xc4574c));
        c.fill(oval({134, 332}, 7, 7), Color(0xc4574c));
        sleeve(138, 456);
    }
    if (l.hand == "scroll") {
        c.at(126, 440, 1, 1, -24, [&] {
            c.shape(box(-70, -22, 140, 44, 4), Color(0xd9c08a), 5);
            for (int i = 0; i < 9; ++i)
                c.stroke({{-62.0 + i * 15.5, -20}, {-62.0 + i * 15.5, 20}}, 2.6, Color(0x7a5a30), 0);
            c.stroke({{-72, -8}, {72, -8}}, 4, Color(0x8c2f27), 0);
        });
        sleeve(140, 462);
    }
    if (l.hand == "cup") {
        c.shape(curve({{96, 396}, {172, 396}, {160, 430}, {134, 440}, {108, 430}}, true), Color(0xb78f4c), 5);
        c.shape(oval({134, 396}, 38, 9), Color(0x7d211c), 4);
        sleeve(136, 452);
    }
    if (l.hand == "flute") {
        c.stroke({{60, 452}, {226, 396}}, 17, Ink, 0);
        c.stroke({{60, 452}, {226, 396}}, 10, Color(0x7d9a55), 0);
        for (int i = 0; i < 5; ++i) c.fill(oval({90.0 + i * 24, 442.0 - i * 8}, 3, 3), Ink);
        sleeve(136, 456);
    }
}

void drawPortrait(Canvas& c, const Looks& l) {
    drawGround(c, Chance(l.seed + "/ground").below(10));
    double zoom = 1.2; // a picture of its own is always shown whole, so the face may fill it
    c.at(Middle * (1 - zoom), l.headgear == "pheasant-plumes" ? 4 : -2, zoom, [&] {
        drawBehind(c, l);
        drawDress(c, l);
        drawHead(c, l);
        c.at(10, -62, 1, [&] { drawHeld(c, l); });
    });
}

} // namespace art
