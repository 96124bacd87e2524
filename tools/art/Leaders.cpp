#include "Face.h"
#include "Figures.h"
#include "Pictures.h"
#include <algorithm>
#include <cmath>

// A leader on foot, 300 x 350: the head of the portraits on a small body, with what he fights with.
namespace art {

static void blade(Canvas& c, const std::string& weapon, const Looks& looks) { // held at (0, 0), upright
    Color steel(0xd5d8d0), wood(0x7a4a2c), gold(0xd9ad52);
    auto shaft = [&](double from, double to) {
        c.stroke({{0, from}, {0, to}}, 11, Ink, 0);
        c.stroke({{0, from}, {0, to}}, 6, wood, 0);
    };
    auto tuft = [&](double y) {
        for (int i = -2; i <= 2; ++i) c.hair({{i * 2.0, y}, {i * 5.0, y + 22}}, 8, Seal);
    };
    if (weapon == "sword") {
        c.shape(straight({{-6, -14}, {-5, -118}, {0, -134}, {5, -118}, {6, -14}}, true), steel, 3.6);
        c.stroke({{0, -20}, {0, -120}}, 2, SoftInk, 0);
        c.shape(box(-16, -16, 32, 8, 3), gold, 3.4);
        c.shape(box(-5, -8, 10, 26, 3), wood, 3);
    } else if (weapon == "blade") {
        c.shape(curve({{-5, -14}, {-4, -76}, {10, -136}, {24, -122}, {14, -70}, {9, -14}}, true), steel, 3.8);
        c.shape(oval({2, -12}, 15, 6), gold, 3.4);
        c.shape(box(-5, -8, 11, 27, 3), wood, 3);
    } else if (weapon == "spear") {
        shaft(110, -150);
        tuft(-152);
        c.shape(curve({{0, -146}, {-10, -172}, {0, -212}, {10, -172}}, true), steel, 3.8);
    } else if (weapon == "halberd") {
        shaft(110, -150);
        tuft(-146);
        c.shape(curve({{0, -146}, {-8, -172}, {0, -208}, {8, -172}}, true), steel, 3.8);
        c.shape(curve({{5, -150}, {32, -172}, {40, -146}, {30, -112}, {24, -136}, {5, -134}}, true), steel,
                3.8);
    } else if (weapon == "trident") {
        shaft(110, -140);
        for (int i : {-1, 0, 1})
            c.shape(
                curve({{i * 15.0 - 4, -140}, {i * 17.0, -196 - (i == 0) * 14.0}, {i * 15.0 + 4, -140}}, true),
                steel, 3.4);
        c.shape(box(-22, -146, 44, 9, 3), steel, 3.4);
    } else if (weapon == "axe") {
        shaft(80, -110);
        c.shape(curve({{4, -112}, {36, -138}, {54, -92}, {36, -48}, {4, -72}}, true), steel, 4);
        c.shape(curve({{-4, -108}, {-22, -120}, {-24, -64}, {-4, -76}}, true), steel, 3.6);
    } else if (weapon == "mace") {
        shaft(60, -80);
        for (int i = 0; i < 8; ++i) {
            double a = i * M_PI / 4;
            c.shape(straight({{std::cos(a - 0.25) * 22, -98 + std::sin(a - 0.25) * 22},
                              {std::cos(a) * 38, -98 + std::sin(a) * 38},
                              {std::cos(a + 0.25) * 22, -98 + std::sin(a + 0.25) * 22}},
                             true),
                    steel, 2.6);
        }
        c.shape(oval({0, -98}, 25, 25), Color(0x6d7478), 4);
    } else if (weapon == "staff") {
        shaft(110, -150);
        c.shape(oval({0, -156}, 15, 15), gold, 4);
    } else if (weapon == "bow") {
        Line b = curve({{-22, -96}, {16, -50}, {12, 0}, {16, 50}, {-22, 96}});
        c.stroke(b, 12, Ink);
        c.stroke(b, 7, wood);
        c.stroke({{-22, -95}, {-22, 95}}, 2, SoftInk, 0);
        c.stroke({{-40, 0}, {60, 0}}, 3.4, Ink, 0);
        c.fill(straight({{70, 0}, {56, -6}, {56, 6}}, true), Ink);
    } else if (weapon == "crossbow") {
        c.shape(box(-34, -7, 82, 13, 3), wood, 3.6);
        c.stroke(oval({26, 0}, 14, 54, -85, 85), 8, Ink, 0);
        c.stroke({{28, -54}, {28, 54}}, 2, SoftInk, 0);
    } else if (weapon == "fan") {
        for (int i = -3; i <= 3; ++i) {
            double a = i * 0.3;
            Point tip{std::sin(a) * 72, -std::cos(a) * 72}, side{std::cos(a) * 9, std::sin(a) * 9};
            c.shape(curve({{0, 0}, tip * 0.6 - side, tip, tip * 0.6 + side}, true), Color(0xf4eedf), 3);
            c.fill(curve({tip, tip * 0.8 - side * 0.6, tip * 0.8 + side * 0.6}, true), Color(0x4a4f52));
        }
    } else if (weapon == "fan2") {
        c.stroke({{0, 8}, {0, -20}}, 8, Ink, 0);
        c.shape(oval({0, -52}, 33, 35), Color(0xf1e6cd), 4);
        c.fill(oval({-7, -54}, 6, 6), Color(0xc4574c));
        c.fill(oval({9, -46}, 5, 5), Color(0xc4574c));
        c.stroke(curve({{-16, -34}, {2, -52}, {18, -66}}), 3, Jade);
    } else if (weapon == "flute")
        c.at(0, 0, 1, 1, -64, [&] {
            c.shape(box(-7, -70, 12, 130, 5), Color(0x8fae62), 3.4);
            for (int i = 0; i < 5; ++i) c.fill(oval({-1, -40.0 + i * 18}, 2.4, 2.4), Ink);
        });
    else if (weapon == "pipa")
        c.at(-24, 18, 1, 1, 40, [&] {
            c.shape(curve({{-7, -56}, {-26, -6}, {-20, 34}, {0, 44}, {20, 34}, {26, -6}, {7, -56}}, true),
                    Color(0xb5734a), 4);
            c.shape(box(-6, -104, 12, 50, 3), wood, 3.4);
            for (int i = -1; i <= 1; ++i) c.stroke({{i * 4.0, -90}, {i * 6.0, 30}}, 1.6, Ink, 0);
        });
    else if (weapon == "double") {
        for (int i : {-1, 1}) c.at(0, 0, 1, 1, i * 17, [&] { blade(c, "sword", looks); });
    } else if (weapon == "knives")
        for (int i = -1; i <= 1; ++i)
            c.at(0, 0, 1, 1, i * 32, [&] {
                c.shape(straight({{-5, -10}, {0, -64}, {5, -10}}, true), steel, 3);
            });
    else if (weapon == "seal") {
        c.shape(box(-20, -30, 40, 26, 3), Color(0x9fc0a8), 4);
        c.shape(curve({{-13, -30}, {0, -54}, {13, -30}}), Color(0x86ab94), 4);
    }
}

static void leader(Canvas& c, const Looks& l, const std::string& weapon) {
    Cloth cloth = clothOf(l);
    Color skin = skinOf(l), boots(0x3a2f28), metal = cloth.main.mixed(Color(0x8b918d), 0.55);
    bool armour = l.dress == "armour", bare = l.dress == "bare-shoulder",
         caped =
             l.dress == "cloak" || l.dress == "fur-cloak" || l.office == "general" || l.office == "warlord";
    c.soft({150, 330}, 96, 15, Color(0x2b2620, 0.4));
    if (caped)
        c.shape(curve({{112, 176},
                       {76, 230},
                       {56, 318},
                       {110, 306},
                       {150, 320},
                       {194, 306},
                       {244, 320},
                       {224, 230},
                       {188, 176}},
                      true),
                l.dress == "cloak" ? cloth.trim.mixed(cloth.main, 0.35) : Color(0x8c2f27), 5);
    for (int i : {-1, 1}) { // legs
        double x = 150 + i * 23;
        c.shape(box(x - 15, 264, 30, 48, 5), l.woman ? cloth.main.lighter(0.3) : Color(0x5a4a3c), 4.4);
        c.shape(curve({{x - 16, 302}, {x + 15, 302}, {x + 17 + i * 5, 330}, {x - 17 + i * 5, 330}}, true),
                boots, 4.4);
    }
    auto arm = [&](Point shoulder, Point elbow, Point hand) {
        Line line = curve({shoulder, elbow, hand});
        c.stroke(line, 35, Ink, 0);
        c.stroke(line, 26, bare ? skin : armour ? metal.darker(0.1) : cloth.main, 0);
        if (!bare) {
            c.stroke({elbow * 0.35 + hand * 0.65, hand}, 28, Ink, 0);
            c.stroke({elbow * 0.35 + hand * 0.65, hand}, 20, cloth.trim, 0);
        }
    };
    arm({184, 190}, {218, 208}, {232, 226});
    bool long_ = !armour && !bare; // a robe falls lower than a tunic
    Line body = curve({{118, 172},
                       {108, 216},
                       {long_ ? 92.0 : 100.0, long_ ? 306.0 : 282.0},
                       {150, long_ ? 314.0 : 290.0},
                       {long_ ? 208.0 : 200.0, long_ ? 306.0 : 282.0},
                       {192, 216},
                       {182, 172}},
                      true);
    c.shape(body, bare ? skin : armour ? metal : cloth.main, 5);
    c.within(body, [&] {
        if (armour)
            for (int r = 0; r < 9; ++r) {
                c.stroke({{90, 182 + r * 13.0}, {210, 182 + r * 13.0}}, 2.6, Ink, 0);
                for (int i = 0; i < 10; ++i)
                    c.stroke({{96 + i * 13.0 + r % 2 * 6, 182 + r * 13.0},
                              {96 + i * 13.0 + r % 2 * 6, 195 + r * 13.0}},
                             1.8, Ink, 0);
            }
        if (bare) {
            c.fill(curve({{150, 172}, {200, 176}, {214, 310}, {90, 310}, {92, 236}}, true), cloth.main);
            c.stroke(curve({{154, 170}, {132, 206}, {92, 236}}), 7, cloth.trim, 0);
        }
        if (long_) {
            c.stroke(curve({{182, 168}, {150, 208}, {112, 238}}), 17, Ink, 0);
            c.stroke(curve({{182, 168}, {150, 208}, {112, 238}}), 12, cloth.trim, 0);
            c.stroke(curve({{120, 168}, {146, 202}}), 10, Color(0xf1e9d6), 0);
            for (double x : {128.0, 170.0})
                c.stroke(curve({{x, 250}, {x - 4, 280}, {x - 8, 312}}), 3.4, cloth.main.darker(0.5));
        }
    });
    c.stroke(joined(body, {body.front()}), 5, Ink, 0);
    c.shape(box(100, 234, 100, 13, 4), cloth.trim.darker(0.2), 4);
    c.shape(box(141, 231, 20, 19, 4), Color(0xd9ad52), 3.6);
    arm({116, 190}, {84, 214}, {100, 236});
    c.shape(oval({104, 238}, 12, 11), skin, 4);
    c.at(150 - 250 * 0.6, 30, 0.6, [&] { drawHead(c, l); });
    if (weapon != "none")
        c.at(238, 226, 1, 1,
             weapon == "sword" || weapon == "blade" || weapon == "double" || weapon == "mace" ? 14 : 5,
             [&] { blade(c, weapon, l); });
    c.shape(oval({237, 228}, 13, 12), skin, 4);
    c.stroke({{230, 224}, {243, 222}}, 2.6, skin.darker(0.5), 0);
    c.stroke({{230, 231}, {243, 229}}, 2.6, skin.darker(0.5), 0);
}

/// A ram whose log ends in a tiger's head, with a gate's beam between its teeth.
static void tigerRam(Canvas& c) {
    Color wood(0xa9825a), fur(0xd08a3a);
    for (double x : {64.0, 196.0}) {
        c.stroke({{x, 288}, {130, 150}}, 17, Ink, 0);
        c.stroke({{x, 288}, {130, 150}}, 10, wood, 0);
    }
    c.stroke({{40, 282}, {222, 282}}, 19, Ink, 0);
    c.stroke({{40, 282}, {222, 282}}, 12, wood.darker(0.1), 0);
    for (double x : {74.0, 190.0}) {
        c.shape(oval({x, 298}, 25, 25), Color(0x8f6642), 5);
        c.stroke({{x - 17, 298}, {x + 17, 298}}, 4, Ink, 0), c.stroke({{x, 281}, {x, 315}}, 4, Ink, 0);
    }
    for (double x : {104.0, 156.0}) c.stroke({{130, 158}, {x, 216}}, 5, Ink, 0);
    c.stroke({{22, 220}, {226, 220}}, 40, Ink, 0);
    c.stroke({{22, 220}, {226, 220}}, 31, Color(0x8f6642), 0);
    for (double x : {56.0, 104.0, 156.0}) c.stroke({{x, 203}, {x, 237}}, 8, Color(0x6d7478), 0);
    // the head
    for (double x : {206.0, 244.0}) {
        c.shape(oval({x, 172}, 13, 13), fur, 4.4);
        c.fill(oval({x, 173}, 6, 6), Color(0x8c2f27));
    }
    c.shape(oval({226, 212}, 42, 43), fur, 5);
    c.fill(oval({240, 232}, 27, 19), Color(0xf3ecd8));
    for (double y : {178.0, 188.0, 198.0}) c.stroke(curve({{212, y}, {226, y + 5}, {240, y}}), 4.6);
    for (double y : {206.0, 220.0, 234.0}) c.stroke(curve({{187, y}, {198, y + 2}, {207, y - 2}}), 4.6);
    for (double x : {214.0, 246.0}) {
        c.shape(oval({x, 207}, 7.5, 6.5), Color(0xf6e3a0), 3);
        c.fill(oval({x + 1.5, 207.5}, 2.8, 3.6), Ink);
    }
    c.fill(curve({{225, 216}, {241, 216}, {233, 225}}, true), Ink);
    c.shape(box(206, 233, 78, 16, 3), Color(0xb98a52), 4);
    for (double x : {218.0, 250.0})
        c.shape(straight({{x - 5, 229}, {x + 5, 229}, {x, 243}}, true), Color(0xfbf7ea), 2.4);
}

/// The same drawing, brought inside its picture: plumes, axes and tusks reach far out.
static std::function<void(Canvas&)> fitted(std::function<void(Canvas&)> draw) {
    return [draw = std::move(draw)](Canvas& c) {
        constexpr int wide = 300, high = 350, around = 200, edge = 5;
        Canvas sheet(wide + 2 * around, high + 2 * around);
        sheet.at(around, around, 1, [&] { draw(sheet); });
        cairo_surface_t* surface = cairo_get_target(sheet.cairo());
        cairo_surface_flush(surface);
        const unsigned char* pixels = cairo_image_surface_get_data(surface);
        const int stride = cairo_image_surface_get_stride(surface);
        double left = wide, top = high, right = 0, bottom = 0;
        for (int y = 0; y < sheet.height(); ++y)
            for (int x = 0; x < sheet.width(); ++x)
                if (pixels[y * stride + x * 4 + 3] > 120) { // ink, not the soft shadow
                    left = std::min<double>(left, x - around), right = std::max<double>(right, x - around);
                    top = std::min<double>(top, y - around), bottom = std::max<double>(bottom, y - around);
                }
        const double scale =
            std::min({1.0, (wide - 2.0 * edge) / (right - left), (high - 2.0 * edge) / (bottom - top)});
        auto shift = [&](double from, double to, double size) { // no farther than needed
            return std::max(edge - from * scale, std::min(size - edge - to * scale, (1 - scale) * size / 2));
        };
        c.at(shift(left, right, wide), shift(top, bottom, high), scale, [&] { draw(c); });
    };
}

void addLeaders(Jobs& jobs, const std::string& content) {
    jobs.drawnBy(
        {"Face.cpp", "Hair.cpp", "Headgear.cpp", "Dress.cpp", "Looks.cpp", "Figures.cpp", "Leaders.cpp"});
    for (Table table(content + "/art/leaders.tsv"); const Row& row : table.rows) {
        std::string id = row.get("ID"), words = row.get("face"), weapon = row.get("weapon");
        std::function<void(Canvas&)> draw;
        if (words == "engine") {
            Troop kind = weapon == "elephant"  ? Troop::Elephant
                         : weapon == "thrower" ? Troop::Thrower
                                               : Troop::Ram;
            draw = [=](Canvas& c) {
                c.soft({150, 300}, 120, 18, Color(0x2b2620, 0.35));
                if (weapon == "tiger-ram") tigerRam(c);
                else fighter(c, 160, 300, 2.9, kind, {1, 0});
            };
        } else {
            Looks looks = looksFrom(words, row.get("Sex") == "女", 1, 34, true, id);
            draw = [=](Canvas& c) { leader(c, looks, weapon); };
        }
        draw = fitted(std::move(draw));
        jobs.picture(Story + "images/army/" + id + ".png", 300, 350, words + weapon, draw);
        // On the map the same figure, small, to the right and to the left.
        MovieText text;
        for (int h = 0; h < 8; ++h) {
            bool left = headings[h].dx < 0;
            text.part(1, "frame")
                .picture(2, "asset/figures/army/" + id + (left ? "-left.png" : "-right.png"), -54, -114);
        }
        for (bool left : {false, true})
            jobs.picture(
                "asset/figures/army/" + id + (left ? "-left.png" : "-right.png"), 108, 126, words + weapon,
                [=](Canvas& c) { c.at(left ? 108 : 0, 0, left ? -0.36 : 0.36, 0.36, 0, [&] { draw(c); }); });
        jobs.text("asset/figures/army/" + id + ".movie", text.str());
    }
}

} // namespace art
