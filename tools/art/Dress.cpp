#include "Skull.h"
#include <cmath>
#include <map>

namespace art {

static void drawNeck(Canvas& c, const Looks& l) {
    Color skin = skinOf(l);
    double w = l.woman || l.age < 15                      ? 27
               : l.build == "fat"                         ? 52
               : l.build == "broad" || l.build == "stout" ? 44
                                                          : 36;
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

static void scales(Canvas& c, const Line& area, double x, double y, double w, double h, double step,
                   Color metal) {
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
static void fur(Canvas& c, const std::vector<Point>& line, double width, Color color, Chance& chance) {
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

/// One person's dress on the way to paper.
struct Dress {
    Canvas& c;
    const Looks& l;
    Chance chance{l.seed + "/dress"};
    Cloth cloth = clothOf(l);
    Color skin = skinOf(l), dark = cloth.main.darker(0.45);
    double d = l.culture == 2 || l.culture == 6 || l.culture == 8 ? -1 : 1; ///< which lapel lies on top
    double low = l.woman ? 388 : 372;                                       ///< where they meet
    double wide = l.age < 15           ? 0.72
                  : l.woman            ? 0.84
                  : l.build == "fat"   ? 1.16
                  : l.build == "broad" ? 1.1
                  : l.build == "stout" ? 1.08
                  : l.build == "thin"  ? 0.92
                                       : 1;
    double X(double x) const { return Middle + x * wide; }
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

    void bareShoulder(); ///< a cloth thrown over one shoulder
    void armour();
    void robe();
    void roundCollar(); ///< closed down the middle
    void plainCollar(); ///< round, and closed at the shoulder
    void lapel(double side, double depth, double far, Color color,
               double width); ///< from the neck's side over the chest
    void lapels();
    void coat();  ///< without sleeves, open over the robe
    void scarf(); ///< of gauze, over both arms
    void cloak();
};

void Dress::bareShoulder() {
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
            c.shape(oval({Middle + std::cos(a) * 66, 286 + std::sin(a) * 84}, 7.5, 7.5), Color(0x6b3d22), 3);
        }
}

void Dress::armour() {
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
}

void Dress::roundCollar() {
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
    Line collar = joined(curve({{X(-50), 250}, {X(-44), 296}, {Middle, 322}, {X(44), 296}, {X(50), 250}}),
                         curve({{X(76), 268}, {X(64), 322}, {Middle, 354}, {X(-64), 322}, {X(-76), 268}}));
    c.shape(collar, cloth.trim, 4.8);
}

void Dress::plainCollar() {
    c.fill(curve({{X(-42), 254}, {X(42), 254}, {X(34), 300}, {Middle, 312}, {X(-34), 300}}, true),
           skin.darker(0.08));
    auto ring = [&](double more, Color color, double pen) {
        c.shape(joined(curve({{X(-52), 250}, {X(-46), 290}, {Middle, 314}, {X(46), 290}, {X(52), 250}}),
                       curve({{X(56 + more), 262},
                              {X(48 + more), 302 + more * 0.4},
                              {Middle, 322 + more},
                              {X(-48 - more), 302 + more * 0.4},
                              {X(-56 - more), 262}})),
                color, pen);
    };
    ring(22, cloth.main.lighter(0.14), 4.6);
    ring(4, Color(0xf1e9d6), 3);
    c.stroke(curve({{X(d * 66), 318}, {X(d * 84), 380}, {X(d * 92), 560}}), 4, dark);
    c.shape(oval({X(d * 68), 322}, 5.5, 5.5), GoldLight, 2.6);
}

void Dress::lapel(double side, double depth, double far, Color color, double width) {
    Line inner = curve({{X(side * 42), 252},
                        {X(side * 38), 284},
                        {X(side * 2 - side * depth * 0.2), low - 46 + depth * 0.2},
                        {X(-side * far), low + depth * 1.6}});
    Line outer = curve({{X(-side * far + side * width * 0.6), low + depth * 1.6 + width * 1.1},
                        {X(side * (8 + width)), low - 46 + depth * 0.2 + width * 0.7},
                        {X(side * (42 + width)), 290},
                        {X(side * (44 + width * 0.8)), 256}});
    c.shape(joined(inner, outer), color, 4.6);
}

void Dress::lapels() {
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
}

void Dress::coat() {
    Color color = cloth.trim.mixed(cloth.main, 0.2);
    for (int side : {-1, 1}) {
        Line panel = joined(
            curve({{X(side * 84), 290}, {X(side * 112), 350}, {X(side * 104), 440}, {X(side * 112), 560}}),
            curve({{X(side * 190), 560}, {X(side * 178), 440}, {X(side * 172), 352}, {X(side * 122), 300}}));
        c.shape(panel, color, 4.8);
        c.stroke(curve({{X(side * 140), 350}, {X(side * 142), 430}, {X(side * 148), 540}}), 4,
                 color.darker(0.4));
    }
}

void Dress::scarf() {
    Color gauze = cloth.trim.lighter(0.35).faded(0.85);
    for (int side : {-1, 1})
        c.shape(
            joined(
                curve(
                    {{X(side * 118), 300}, {X(side * 176), 350}, {X(side * 190), 430}, {X(side * 150), 520}}),
                curve({{X(side * 186), 520},
                       {X(side * 224), 430},
                       {X(side * 206), 340},
                       {X(side * 140), 296}})),
            gauze, 4);
}

void Dress::cloak() {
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
        Color coat = chance.one(0.4) ? Color(0xd9cdb4) : chance.one(0.5) ? Color(0x8a6a48) : Color(0x5b4a3b);
        fur(c, {{X(-62), 262}, {X(-84), 310}, {X(-70), 380}, {X(-92), 520}}, 50, coat, chance);
        fur(c, {{X(62), 262}, {X(84), 310}, {X(70), 380}, {X(92), 520}}, 50, coat, chance);
    } else {
        c.stroke(curve({{X(-84), 312}, {Middle, 340}, {X(84), 312}}), 8, Ink, 0);
        c.stroke(curve({{X(-84), 312}, {Middle, 340}, {X(84), 312}}), 4, GoldLight, 0);
        for (int side : {-1, 1}) c.shape(oval({X(side * 84), 312}, 12, 12), GoldLight, 4);
    }
}

void Dress::robe() {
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
    if (l.dress == "round-collar") return plainCollar();
    if (l.culture == 5 || l.culture == 7 || l.culture == 10) roundCollar();
    else lapels();
    if (!l.woman && l.dress == "robe" && l.culture == 1 && chance.one(0.3)) coat();
    if (l.woman && l.dress == "robe") scarf();
    if (l.dress == "cloak" || l.dress == "fur-cloak") cloak();
}

void drawDress(Canvas& c, const Looks& l) {
    Dress dress{c, l};
    drawNeck(c, l);
    if (l.dress == "bare-shoulder") dress.bareShoulder();
    else if (l.dress == "armour") dress.armour();
    else dress.robe();
}

void drawBehind(Canvas& c, const Looks& l) {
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

void drawHeld(Canvas& c, const Looks& l) {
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
    if (l.hand == "tablet") { // of ivory, held before the breast at court
        c.at(150, 400, 1, 1, 7, [&] {
            c.shape(
                curve({{-17, 62}, {-20, -20}, {-15, -92}, {0, -98}, {15, -92}, {20, -20}, {17, 62}}, true),
                Color(0xf3ead2), 5);
            c.stroke({{8, -76}, {11, 40}}, 4, Color(0xd3c4a0), 0);
        });
        sleeve(150, 452);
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

} // namespace art
