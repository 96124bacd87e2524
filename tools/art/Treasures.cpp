#include "Figures.h"
#include "Icons.h"
#include "Pictures.h"
#include <cmath>
#include <filesystem>
#include <map>
#include <memory>
#include <stdexcept>

// Treasures, each as it lies in the treasury: 336 x 278, drawn around (0, 0) some 240 wide.
namespace art {

namespace {

const Color Steel{0xd5d8d0}, Timber{0x7a4a2c}, Brass{0xd9ad52};

/// A long weapon lies aslant; its head points up to the right.
void aslant(Canvas& c, const std::function<void()>& draw) { c.at(0, 0, 1.16, 1.16, 52, draw); }

void shaft(Canvas& c, double from, double to) {
    c.stroke({{0, from}, {0, to}}, 12, Ink, 0);
    c.stroke({{0, from}, {0, to}}, 7, Timber, 0);
}

void sword(Canvas& c, Color color, double wide = 9, double tall = 118) {
    c.shape(
        straight(
            {{-wide, 34}, {-wide * 0.85, 34 - tall}, {0, 14 - tall}, {wide * 0.85, 34 - tall}, {wide, 34}},
            true),
        Steel, 4);
    c.stroke({{0, 30}, {0, 28 - tall}}, 2.4, SoftInk, 0);
    c.shape(box(-24, 34, 48, 11, 4), Brass, 4);
    c.shape(box(-7, 45, 14, 44, 3), color, 4);
    for (int i = 1; i < 4; ++i) c.stroke({{-7, 45 + i * 11.0}, {7, 41 + i * 11.0}}, 2.4, Ink, 0);
    c.shape(oval({0, 95}, 11, 9), Brass, 4);
    for (int i = -1; i <= 1; ++i)
        c.hair(curve({{0, 102}, {i * 8.0 + 6, 118}, {i * 12.0 + 10, 132}}), 6, color);
}

void blade(Canvas& c, Color color) {
    c.shape(curve({{-8, 34}, {-8, -40}, {6, -112}, {26, -98}, {17, -30}, {11, 34}}, true), Steel, 4);
    c.shape(oval({2, 38}, 21, 8), Brass, 4);
    c.shape(box(-6, 45, 15, 46, 4), color, 4);
    c.stroke(oval({2, 100}, 12, 12), 9, Ink, 0);
    c.stroke(oval({2, 100}, 12, 12), 4.6, Brass, 0);
}

void halberd(Canvas& c, Color tuft, int sides) {
    shaft(c, 130, -86);
    for (int i = -2; i <= 2; ++i) c.hair({{i * 2.0, -78}, {i * 6.0, -50}}, 8, tuft);
    c.shape(curve({{0, -82}, {-10, -104}, {0, -142}, {10, -104}}, true), Steel, 4);
    for (int side = 1; side >= (sides > 1 ? -1 : 1); side -= 2)
        c.shape(curve({{side * 6.0, -90},
                       {side * 34.0, -112},
                       {side * 46.0, -84},
                       {side * 36.0, -48},
                       {side * 28.0, -74},
                       {side * 6.0, -74}},
                      true),
                Steel, 4);
}

void slips(Canvas& c, Color color, const std::string& name) { // a book of bamboo, partly rolled up
    for (int i = 0; i < 10; ++i) {
        double x = -104 + i * 18;
        c.shape(box(x, -68, 16, 132, 2), color.mixed(Ink, i % 3 * 0.05), 3);
        if (i > 3)
            for (int k = 0; k < 6; ++k)
                c.stroke({{x + 8, -44 + k * 16.0}, {x + 8, -35 + k * 16.0}}, 3, Ink.faded(0.75), 0);
    }
    for (double y : {-48.0, 44.0}) c.stroke({{-108, y}, {80, y}}, 4, Color(0x8c2f27), 0);
    c.shape(oval({96, -2}, 22, 70), color.darker(0.18), 4.5);
    c.stroke(oval({96, -2}, 11, 46), 3, Ink, 0);
    c.shape(box(-102, -60, 46, 116, 2), Color(0xf3ecd8), 3.4);
    size_t letters = std::min<size_t>(5, name.size() / 3);
    double size = std::min(32.0, 100.0 / double(letters));
    c.column(name.substr(0, letters * 3), -79, -2 - size * 1.08 * double(letters + 1) / 2, size, Ink);
}

void scroll(Canvas& c, Color color, const std::string& name) { // silk on two rollers
    c.shape(box(-100, -54, 200, 108), Color(0xf3ecd8), 4);
    c.shape(box(-100, -54, 200, 16), color, 3.4);
    c.shape(box(-100, 38, 200, 16), color, 3.4);
    for (double x : {-108.0, 108.0}) {
        c.shape(box(x - 12, -66, 24, 132, 8), color.darker(0.15), 4.5);
        for (double y : {-74.0, 74.0}) c.shape(box(x - 7, y - 9, 14, 18, 4), Timber, 4);
    }
    c.text(name, 0, 0, std::min(50.0, 184.0 / double(name.size() / 3)), Ink, true);
}

void horse(Canvas& c, Color coat) { // head and neck, bridled
    bool pale = coat.r > 0.85 && coat.b > 0.7;
    Color mane = pale ? Color(0xcfc6b4) : coat.darker(0.55);
    c.shape(curve({{-96, 122},
                   {-70, 30},
                   {-34, -44},
                   {-6, -78},
                   {30, -84},
                   {62, -50},
                   {92, -8},
                   {98, 18},
                   {80, 34},
                   {54, 24},
                   {28, 4},
                   {22, 40},
                   {44, 122}}),
            coat, 5);
    for (int i = 0; i < 8; ++i)
        c.hair(curve({{-8 - i * 9.0, -74 + i * 21.0},
                      {-34 - i * 9.0, -66 + i * 21.0},
                      {-50 - i * 8.0, -34 + i * 21.0}}),
               25, Ink);
    for (int i = 0; i < 8; ++i)
        c.hair(curve({{-8 - i * 9.0, -74 + i * 21.0},
                      {-32 - i * 9.0, -66 + i * 21.0},
                      {-47 - i * 8.0, -37 + i * 21.0}}),
               18, mane);
    for (double x : {6.0, 26.0})
        c.shape(straight({{x - 11, -76}, {x - 2, -110}, {x + 10, -80}}, true), coat, 4.4);
    c.fill(oval({36, -48}, 6, 7), Ink);
    c.fill(oval({38, -50}, 2, 2), Color(0xffffff));
    c.fill(oval({86, 8}, 4, 5), Ink);
    c.stroke(curve({{70, 24}, {82, 20}, {94, 22}}), 3);
    Color strap = pale ? Color(0xa8322a) : Brass;
    for (auto line : {curve({{62, -48}, {54, -14}, {50, 22}}), curve({{18, -78}, {22, -34}, {28, 4}}),
                      curve({{28, -26}, {54, -14}, {78, -24}}), curve({{50, 20}, {10, 60}, {-40, 88}})}) {
        c.stroke(line, 9, Ink, 0);
        c.stroke(line, 5, strap, 0);
    }
    c.shape(oval({54, -14}, 7, 7), strap, 3);
    if (coat.r > 0.9 && !pale) return;
    if (pale) c.hair({{40, -74}, {58, -40}}, 9, coat.darker(0.3)); // the mark on the brow
}

void layHorse(Canvas& c, Color k, const std::string&) { horse(c, k); }

void laySword(Canvas& c, Color k, const std::string&) {
    aslant(c, [&] { sword(c, k); });
}

void layBroad(Canvas& c, Color k, const std::string&) {
    aslant(c, [&] { sword(c, k, 17, 124); });
}

void layDagger(Canvas& c, Color k, const std::string&) {
    aslant(c, [&] { sword(c, k, 8, 70); });
}

void layTwin(Canvas& c, Color k, const std::string&) {
    for (int i : {-1, 1}) c.at(0, 10, 1, 1, i * 38, [&] { sword(c, i < 0 ? k : k.lighter(0.25)); });
}

void layBlade(Canvas& c, Color k, const std::string&) {
    aslant(c, [&] { blade(c, k); });
}

void layHalberd(Canvas& c, Color k, const std::string&) {
    aslant(c, [&] { halberd(c, k, 2); });
}

void layHalberds(Canvas& c, Color k, const std::string&) {
    for (int i : {-1, 1}) c.at(0, 14, 0.9, 0.9, i * 42, [&] { halberd(c, k, 1); });
}

void laySpear(Canvas& c, Color k, const std::string&) {
    aslant(c, [&] {
        shaft(c, 130, -50);
        c.shape(curve({{-9, -48}, {-17, -92}, {0, -146}, {17, -92}, {9, -48}}, true), k, 4);
        for (int i = 0; i < 5; ++i)
            c.stroke({{-10, -60 - i * 13.0}, {10, -68 - i * 13.0}}, 2.2, Ink.faded(0.6), 0);
    });
}

void laySerpent(Canvas& c, Color k, const std::string&) {
    aslant(c, [&] {
        shaft(c, 130, -46);
        for (int i = -2; i <= 2; ++i) c.hair({{i * 2.0, -44}, {i * 7.0, -14}}, 8, Seal);
        c.shape(curve({{-8, -46},
                       {-18, -70},
                       {2, -92},
                       {-12, -114},
                       {2, -148},
                       {16, -116},
                       {6, -96},
                       {20, -72},
                       {8, -46}},
                      true),
                k.lighter(0.5), 4);
    });
}

void layGlaive(Canvas& c, Color k, const std::string&) {
    aslant(c, [&] {
        shaft(c, 132, -30);
        c.shape(curve({{-8, -34}, {-12, -84}, {6, -140}, {38, -128}, {46, -92}, {28, -62}, {22, -34}}, true),
                Steel, 4.4);
        c.stroke(curve({{6, -44}, {8, -86}, {24, -122}}), 5, k);
        c.shape(oval({4, -30}, 17, 9), Brass, 4);
        for (int i = -1; i <= 1; ++i) c.hair({{8, -24}, {14 + i * 8.0, 6}}, 8, Seal);
    });
}

void layAxe(Canvas& c, Color, const std::string&) {
    aslant(c, [&] {
        shaft(c, 126, -110);
        for (int i : {-1, 1})
            c.shape(
                curve({{i * 6.0, -98}, {i * 44.0, -124}, {i * 66.0, -72}, {i * 44.0, -20}, {i * 6.0, -46}},
                      true),
                Steel, 4.4);
    });
}

void layBow(Canvas& c, Color k, const std::string&) {
    Line b = curve({{-118, 20}, {-74, -34}, {-24, -46}, {0, -36}, {24, -46}, {74, -34}, {118, 20}});
    c.stroke(b, 19, Ink, 0.2);
    c.stroke(b, 12, k, 0.2);
    c.stroke({{-116, 20}, {116, 20}}, 3, SoftInk, 0);
    c.shape(box(-17, -52, 34, 19, 6), Brass, 4);
    c.stroke({{0, 66}, {0, -92}}, 5, Ink, 0);
    c.fill(straight({{0, -112}, {-9, -88}, {9, -88}}, true), Ink);
    for (int i = 0; i < 3; ++i)
        for (int s : {-1, 1}) c.stroke({{0, 58 - i * 9.0}, {s * 12.0, 68 - i * 9.0}}, 3.4, Seal, 0);
}

void layCrossbow(Canvas& c, Color k, const std::string&) {
    c.shape(box(-11, -70, 22, 164, 5), Timber, 4.4);
    Line b = curve({{-112, -8}, {-58, -46}, {0, -58}, {58, -46}, {112, -8}});
    c.stroke(b, 18, Ink, 0.2);
    c.stroke(b, 11, k, 0.2);
    c.stroke({{-110, -8}, {0, 22}, {110, -8}}, 3, SoftInk, 0);
    c.shape(box(-17, 14, 34, 24, 4), Brass, 4);
    c.shape(curve({{10, 40}, {34, 58}, {20, 72}}), Brass, 4);
    c.stroke({{0, 20}, {0, -92}}, 5, Ink, 0);
    c.fill(straight({{0, -112}, {-8, -88}, {8, -88}}, true), Ink);
}

void laySeal(Canvas& c, Color k, const std::string&) {
    c.soft({0, 0}, 150, 120, Color(0xf8eecb, 0.9));
    c.shape(straight({{-78, 14}, {-62, -8}, {82, -8}, {78, 14}}, true), k.lighter(0.25), 4.6);
    c.shape(box(-78, 12, 156, 66, 4), k, 5);
    c.shape(
        curve({{-46, -6}, {-58, -44}, {-24, -70}, {8, -62}, {34, -84}, {62, -62}, {48, -40}, {56, -6}}, true),
        k.darker(0.08), 5);
    c.stroke(oval({-4, -30}, 17, 14, 20, 300), 4, Ink);
    c.fill(oval({44, -62}, 4, 4), Ink);
    c.hair({{34, -80}, {20, -104}}, 9, Brass);
    c.fill(straight({{52, 46}, {78, 40}, {78, 78}, {44, 78}}, true), Brass);
    c.shape(box(-78, 74, 156, 11, 2), Seal, 4);
    c.text("受命于天", -10, 44, 28, k.darker(0.7));
}

void layTripod(Canvas& c, Color k, const std::string&) {
    for (double x : {-52.0, 52.0})
        c.shape(curve({{x - 16, 34}, {x - 9, 96}, {x + 9, 96}, {x + 16, 34}}), k.darker(0.15), 5);
    c.shape(curve({{-13, 44}, {-8, 104}, {8, 104}, {13, 44}}), k, 5);
    for (double x : {-62.0, 62.0}) {
        c.shape(joined(box(x - 17, -92, 34, 42, 5), {}), k, 5);
        c.fill(box(x - 7, -80, 14, 26, 2), Color(0xe4d7b8));
    }
    c.shape(curve({{-94, -50}, {94, -50}, {88, 20}, {46, 58}, {-46, 58}, {-88, 20}}, true), k, 5.4);
    c.shape(box(-100, -62, 200, 17, 4), k.lighter(0.2), 5);
    for (double x : {-34.0, 34.0}) {
        c.stroke(oval({x, 0}, 15, 12), 5, Ink, 0);
        c.fill(oval({x, 0}, 5, 5), Ink);
    }
    for (double x : {-70.0, 0.0, 70.0})
        c.stroke(curve({{x - 10, -26}, {x, -16}, {x + 10, -26}, {x, -32}}), 4);
}

void layVessel(Canvas& c, Color k, const std::string&) {
    for (int i : {-1, 1}) {
        c.stroke(oval({i * 88.0, 0}, 25, 34), 17, Ink, 0);
        c.stroke(oval({i * 88.0, 0}, 25, 34), 9, k.darker(0.1), 0);
    }
    c.shape(box(-66, 44, 132, 44, 5), k.darker(0.12), 5);
    c.shape(curve({{-84, -40}, {84, -40}, {88, 12}, {56, 50}, {-56, 50}, {-88, 12}}, true), k, 5.4);
    c.shape(curve({{-80, -42}, {-50, -80}, {50, -80}, {80, -42}}, true), k.lighter(0.15), 5);
    c.shape(oval({0, -88}, 17, 10), k, 5);
    for (int i = -3; i <= 3; ++i) c.stroke({{i * 21.0, -30}, {i * 20.0, 30}}, 4, Ink.faded(0.7), 0);
}

void layBells(Canvas& c, Color k, const std::string&) {
    c.shape(box(-126, -92, 252, 19, 4), Color(0x8c2f27), 5);
    for (double x : {-120.0, 102.0}) c.shape(box(x, -74, 18, 166, 3), Color(0x7d211c), 4.6);
    for (int i = 0; i < 4; ++i) {
        double x = -72 + i * 48, s = 1 - i * 0.13;
        c.stroke({{x, -74}, {x, -50}}, 7, Ink, 0);
        c.shape(joined(curve({{x - 14 * s, -52}, {x - 21 * s, 44 * s}}),
                       curve({{x - 21 * s, 44 * s}, {x, 34 * s}, {x + 21 * s, 44 * s}, {x + 14 * s, -52}})),
                k, 4.6);
        for (double y : {-34.0, -16.0, 2.0})
            c.stroke({{x - 15 * s, y * s - 6}, {x + 15 * s, y * s - 6}}, 3, k.darker(0.6), 0);
        for (double y : {-25.0, -7.0})
            for (int q = -1; q <= 1; ++q) c.fill(oval({x + q * 9.0 * s, y * s - 6}, 2.6, 2.6), k.darker(0.6));
        c.fill(oval({x, 22 * s}, 6 * s, 6 * s), k.lighter(0.35));
    }
}

void laySunbird(Canvas& c, Color k, const std::string&) {
    c.shape(oval({0, 0}, 104, 104), k, 5);
    c.fill(oval({0, 0}, 42, 42), Color(0xece0c2));
    c.stroke(oval({0, 0}, 42, 42), 4, Ink, 0);
    for (int i = 0; i < 12; ++i) {
        double a = i * M_PI / 6;
        c.hair(curve({{std::cos(a) * 44, std::sin(a) * 44},
                      {std::cos(a + 0.25) * 62, std::sin(a + 0.25) * 62},
                      {std::cos(a + 0.6) * 66, std::sin(a + 0.6) * 66}}),
               13, Color(0xece0c2));
    }
    for (int i = 0; i < 4; ++i) {
        double a = i * M_PI / 2 + 0.3;
        c.hair(curve({{std::cos(a) * 88, std::sin(a) * 88},
                      {std::cos(a + 0.4) * 90, std::sin(a + 0.4) * 90},
                      {std::cos(a + 0.9) * 84, std::sin(a + 0.9) * 84}}),
               16, Color(0xece0c2));
    }
}

void layHook(Canvas& c, Color k, const std::string&) {
    Line l = curve({{-110, 14}, {-50, -16}, {20, -22}, {88, 4}, {112, -22}, {92, -40}});
    c.stroke(l, 36, Ink, 0.2);
    c.stroke(l, 26, k, 0.2);
    for (int i = 0; i < 4; ++i) c.shape(oval({-66 + i * 36.0, -8 - i * 4.0}, 8, 8), i % 2 ? Jade : Seal, 3);
}

void layGalloping(Canvas& c, Color k, const std::string&) {
    art::horse(c, -4, 68, 3.5, {1, 0}, k, 1.1);
    c.shape(curve({{-56, 88}, {-20, 72}, {10, 80}, {40, 66}, {30, 92}, {-4, 102}}, true), k.darker(0.2), 4.4);
    c.fill(oval({28, 78}, 3, 3), Ink);
}

void layZither(Canvas& c, Color k, const std::string&) {
    c.at(0, 0, 1, 1, -14, [&] {
        c.shape(
            curve(
                {{-130, -24}, {-60, -32}, {60, -30}, {128, -22}, {130, 24}, {60, 32}, {-60, 34}, {-130, 26}},
                true),
            k, 5);
        c.fill(box(92, -24, 36, 50, 6), Color(0x241a16));
        for (int i = 0; i < 7; ++i)
            c.stroke({{-122, -18 + i * 6.0}, {124, -17 + i * 6.0}}, 1.7, Color(0xe9dcb8), 0);
        for (int i = 0; i < 13; ++i) c.fill(oval({-104 + i * 15.0, 29}, 3, 3), Color(0xf3ecd8));
    });
}

void layLute(Canvas& c, Color k, const std::string&) {
    c.at(-10, 16, 1, 1, 34, [&] {
        c.shape(curve({{-11, -36}, {-44, 20}, {-38, 66}, {0, 86}, {38, 66}, {44, 20}, {11, -36}}, true), k,
                5);
        c.shape(box(-9, -112, 18, 80, 4), Timber, 4.4);
        for (int i = 0; i < 3; ++i) c.shape(box(i % 2 ? 8 : -26, -108 + i * 14.0, 18, 6, 2), Brass, 3);
        for (int i = 0; i < 4; ++i)
            c.stroke({{-5 + i * 3.4, -106}, {-8 + i * 5.4, 60}}, 1.7, Color(0xf3ecd8), 0);
        c.shape(box(-20, 56, 40, 9, 3), Ink, 2);
    });
}

void layCompass(Canvas& c, Color k, const std::string&) {
    c.shape(straight({{-112, 50}, {-70, -50}, {70, -50}, {112, 50}}, true), k, 5);
    c.shape(oval({0, 0}, 64, 34), k.lighter(0.3), 4);
    for (int i = 0; i < 16; ++i) {
        double a = i * M_PI / 8;
        c.stroke({{std::cos(a) * 66, std::sin(a) * 36}, {std::cos(a) * 76, std::sin(a) * 42}}, 3, Ink, 0);
    }
    c.shape(
        curve({{-30, 2}, {-22, -18}, {6, -20}, {18, -6}, {70, -16}, {74, -4}, {18, 8}, {2, 16}, {-22, 14}},
              true),
        Color(0x4a4a4c), 4.6);
    c.fill(oval({-8, -4}, 12, 7), Color(0x77777a));
}

void laySeismograph(Canvas& c, Color k, const std::string&) {
    c.shape(
        curve({{-48, 76}, {-72, 6}, {-50, -54}, {-22, -84}, {22, -84}, {50, -54}, {72, 6}, {48, 76}}, true),
        k, 5);
    c.shape(oval({0, -86}, 26, 12), k.lighter(0.2), 5);
    for (int i : {-1, 0, 1}) {
        double x = i * 56.0;
        c.stroke(curve({{x * 0.8, -40}, {x * 1.25, -20}, {x * 1.35, 14}}), 13, Ink);
        c.stroke(curve({{x * 0.8, -40}, {x * 1.25, -20}, {x * 1.35, 14}}), 7, Brass);
        c.shape(oval({x * 1.35, 24}, 6, 6), Brass, 3);
        c.shape(curve({{x * 1.4 - 19, 90},
                       {x * 1.4 - 14, 70},
                       {x * 1.4, 62},
                       {x * 1.4 + 14, 70},
                       {x * 1.4 + 19, 90}},
                      true),
                k.darker(0.25), 4);
    }
}

void laySphere(Canvas& c, Color k, const std::string&) {
    auto ring = [&](double rx, double ry, double turn) {
        c.at(0, -12, 1, 1, turn, [&] {
            c.stroke(oval({0, 0}, rx, ry), 12, Ink, 0);
            c.stroke(oval({0, 0}, rx, ry), 6.4, k, 0);
        });
    };
    ring(84, 84, 0);
    ring(84, 26, 0);
    ring(84, 30, 56);
    ring(30, 84, 18);
    c.shape(oval({0, -12}, 12, 12), Jade, 4);
    c.stroke({{-70, 40}, {-56, 96}}, 12, Ink, 0);
    c.stroke({{70, 40}, {56, 96}}, 12, Ink, 0);
    c.shape(box(-80, 90, 160, 13, 4), k.darker(0.2), 4.6);
}

void layPaper(Canvas& c, Color k, const std::string&) {
    for (int i = 0; i < 7; ++i)
        c.shape(straight({{-104 + i * 3.0, 56 - i * 13.0},
                          {-60 + i * 3.0, 6 - i * 13.0},
                          {104 - i * 2.0, 10 - i * 13.0},
                          {66 - i * 2.0, 62 - i * 13.0}},
                         true),
                k.darker(i % 2 * 0.06), 3.6);
    c.stroke(curve({{-34, 40}, {-10, -10}, {20, -60}}), 9, Seal, 0);
}

void layCenser(Canvas& c, Color k, const std::string&) {
    for (int i = 0; i < 5; ++i)
        c.shape(straight({{-58 + i * 22.0, 4},
                          {-40 + i * 20.0, -44 - (i == 2) * 40.0 - (i % 2) * 16.0},
                          {-16 + i * 22.0, 4}},
                         true),
                k.mixed(Rock, i % 2 * 0.3), 4.4);
    c.shape(curve({{-66, 2}, {66, 2}, {46, 46}, {-46, 46}}, true), k, 5);
    c.shape(box(-9, 46, 18, 32), k, 4.6);
    c.shape(oval({0, 86}, 56, 15), k.darker(0.15), 5);
    for (int i = -1; i <= 1; ++i)
        c.stroke(curve({{i * 14.0, -80}, {i * 26.0 + 10, -104}, {i * 22.0 - 8, -128}}), 5,
                 Color(0x8a8379, 0.6));
}

void layDisc(Canvas& c, Color k, const std::string&) {
    c.soft({0, 0}, 150, 130, k.lighter(0.6).faded(0.9));
    c.shape(oval({0, 0}, 96, 96), k, 5.4);
    c.shape(oval({0, 0}, 33, 33), Color(0xece0c2), 5);
    for (int r = 0; r < 3; ++r)
        for (int i = 0; i < 14 + r * 5; ++i) {
            double a = i * 2 * M_PI / (14 + r * 5), d = 47 + r * 17;
            c.stroke(oval({std::cos(a) * d, std::sin(a) * d}, 4, 4, 0, 270), 2.4, k.darker(0.55), 0);
        }
}

void layTube(Canvas& c, Color k, const std::string&) {
    c.shape(box(-54, -76, 108, 158, 4), k, 5.4);
    c.fill(box(10, -70, 38, 146), k.darker(0.15));
    c.shape(oval({0, -80}, 44, 14), k.lighter(0.25), 5);
    c.fill(oval({0, -80}, 26, 7), Ink);
    for (int i = 0; i < 4; ++i) {
        double y = -46 + i * 36;
        c.stroke({{-50, y}, {50, y}}, 4, k.darker(0.6), 0);
        for (int s : {-1, 1}) c.stroke(oval({s * 24.0, y + 16}, 7, 6), 3.4, Ink, 0);
    }
}

void layPendant(Canvas& c, Color k, const std::string&) {
    c.stroke(curve({{-70, -100}, {-30, -70}, {0, -62}, {30, -70}, {70, -100}}), 6, Seal, 0);
    c.shape(curve({{-66, -56}, {0, -72}, {66, -56}, {52, -36}, {0, -48}, {-52, -36}}, true), k, 4.6);
    c.shape(oval({0, 0}, 36, 36), k, 5);
    c.shape(oval({0, 0}, 12, 12), Color(0xece0c2), 4);
    for (int i : {-1, 1}) {
        c.stroke({{i * 50.0, -38}, {i * 52.0, 20}}, 3, Seal, 0);
        c.shape(
            curve({{i * 52.0 - 10, 20}, {i * 52.0 + 10, 20}, {i * 52.0 + 6, 62}, {i * 52.0 - 6, 62}}, true),
            k, 4);
    }
    for (int i = -2; i <= 2; ++i) c.hair({{i * 3.0, 38}, {i * 8.0, 92}}, 8, Seal);
}

void laySuit(Canvas& c, Color k, const std::string&) {
    Line s = curve({{-20, -92},
                    {20, -92},
                    {28, -66},
                    {80, -48},
                    {96, 30},
                    {72, 34},
                    {56, -10},
                    {50, 96},
                    {6, 96},
                    {0, 40},
                    {-6, 96},
                    {-50, 96},
                    {-56, -10},
                    {-72, 34},
                    {-96, 30},
                    {-80, -48},
                    {-28, -66}},
                   true);
    c.shape(s, k, 5);
    c.within(s, [&] {
        for (int i = -8; i < 9; ++i) {
            c.stroke({{i * 13.0, -100}, {i * 13.0, 100}}, 2, Gold, 0);
            c.stroke({{-110, i * 13.0}, {110, i * 13.0}}, 2, Gold, 0);
        }
    });
    c.stroke(joined(s, {s.front()}), 5, Ink, 0);
}

void layTally(Canvas& c, Color k, const std::string&) {
    c.shape(curve({{-106, 30},
                   {-92, -20},
                   {-40, -34},
                   {30, -26},
                   {58, -54},
                   {100, -44},
                   {108, -8},
                   {80, 8},
                   {72, 50},
                   {40, 52},
                   {34, 26},
                   {-44, 26},
                   {-54, 54},
                   {-88, 52}},
                  true),
            k, 5.4);
    for (int i = 0; i < 6; ++i)
        c.stroke(curve({{-80 + i * 21.0, -22}, {-74 + i * 21.0, 0}, {-80 + i * 21.0, 18}}), 5);
    c.fill(oval({84, -28}, 4.6, 4.6), Ink);
    c.stroke(curve({{-104, 20}, {-126, -20}, {-112, -50}}), 14, Ink);
    c.stroke(curve({{-104, 20}, {-126, -20}, {-112, -50}}), 7, k);
    c.stroke({{-60, -4}, {40, -2}}, 3, Brass.lighter(0.5), 0);
}

void layPearl(Canvas& c, Color k, const std::string&) {
    c.soft({0, -6}, 170, 150, k.lighter(0.5).faded(0.95));
    c.shape(oval({0, -10}, 62, 62), k, 5);
    c.fill(oval({-20, -34}, 18, 12), Color(0xffffff, 0.9));
    c.shape(curve({{-74, 50}, {-40, 34}, {0, 44}, {40, 34}, {74, 50}, {56, 84}, {-56, 84}}, true),
            Color(0x8c2f27), 5);
}

void layCloak(Canvas& c, Color k, const std::string&) {
    c.shape(curve({{-28, -86},
                   {28, -86},
                   {72, -50},
                   {110, 86},
                   {40, 96},
                   {0, 84},
                   {-40, 96},
                   {-110, 86},
                   {-72, -50}},
                  true),
            k, 5.4);
    for (int r = 0; r < 5; ++r)
        for (int i = -4 - r; i <= 4 + r; ++i)
            c.stroke(oval({i * 12.5, -40 + r * 27.0}, 8, 13, 0, 180), 2.8, r > 3 ? Ink : SoftInk.faded(0.6),
                     0);
    c.stroke({{0, -84}, {0, 84}}, 4, Ink, 0);
    c.shape(oval({0, -74}, 9, 9), Brass, 4);
}

void layCloth(Canvas& c, Color k, const std::string&) {
    c.shape(curve({{-100, 40},
                   {-88, -40},
                   {0, -54},
                   {90, -38},
                   {102, 44},
                   {60, 34},
                   {20, 54},
                   {-30, 38},
                   {-70, 56}},
                  true),
            k, 5);
    for (int i = -2; i <= 2; ++i)
        c.stroke(curve({{i * 34.0, -42}, {i * 36.0 + 6, 0}, {i * 34.0 - 4, 38}}), 4, k.darker(0.4));
    flame(c, -46, 98, 0.8);
    flame(c, 40, 98, 0.9);
}

void layGirdle(Canvas& c, Color k, const std::string&) {
    c.stroke(oval({0, -4}, 94, 50), 40, Ink, 0);
    c.stroke(oval({0, -4}, 94, 50), 30, k, 0);
    for (int i = 0; i < 5; ++i) {
        double a = (34 + i * 28) * M_PI / 180;
        c.shape(box(std::cos(a) * 94 - 11, std::sin(a) * 50 - 15, 22, 22, 4),
                i == 2 ? Brass : Color(0xa9c8b0), 3.6);
    }
    c.hair(curve({{0, 56}, {14, 84}, {0, 116}}), 17, k.lighter(0.2));
}

void layMirror(Canvas& c, Color k, const std::string&) {
    c.shape(oval({0, 0}, 98, 98), k, 5.4);
    c.stroke(oval({0, 0}, 80, 80), 4, Ink, 0);
    c.stroke(oval({0, 0}, 44, 44), 4, Ink, 0);
    c.shape(oval({0, 0}, 15, 15), k.lighter(0.3), 4.4);
    for (int i = 0; i < 8; ++i) {
        double a = i * M_PI / 4;
        c.stroke(curve({{std::cos(a) * 50, std::sin(a) * 50},
                        {std::cos(a + 0.2) * 62, std::sin(a + 0.2) * 62},
                        {std::cos(a - 0.1) * 74, std::sin(a - 0.1) * 74}}),
                 5);
    }
    c.text("五", -30, 2, 22, Ink);
    c.text("铢", 30, 2, 22, Ink);
}

void layArmour(Canvas& c, Color k, const std::string&) {
    Line s = curve({{-40, -88},
                    {-16, -70},
                    {16, -70},
                    {40, -88},
                    {82, -62},
                    {64, -10},
                    {62, 70},
                    {0, 92},
                    {-62, 70},
                    {-64, -10},
                    {-82, -62}},
                   true);
    c.shape(s, k, 5.4);
    c.within(s, [&] {
        for (int r = 0; r < 10; ++r)
            for (int i = -7; i < 8; ++i)
                c.shape(box(i * 16.0 + r % 2 * 8, -90 + r * 19.0, 15, 18, 4),
                        k.lighter(0.18 + (r + i) % 2 * 0.08), 2);
    });
    c.stroke(joined(s, {s.front()}), 5.4, Ink, 0);
    c.shape(oval({0, -8}, 30, 30), Brass, 5);
    c.stroke(oval({0, -8}, 18, 18), 4, Ink, 0);
}

void layCasket(Canvas& c, Color k, const std::string&) {
    c.shape(box(-88, -20, 176, 88, 5), k, 5.4);
    c.shape(curve({{-96, -20}, {-76, -66}, {76, -66}, {96, -20}}, true), k.lighter(0.2), 5.4);
    c.shape(box(-17, -34, 34, 40, 5), Color(0x8c2f27), 4.4);
    for (int i : {-1, 1})
        c.stroke(curve({{i * 36.0, 20}, {i * 60.0, 10}, {i * 64.0, 36}, {i * 42.0, 44}}), 5);
}

void layInkstone(Canvas& c, Color k, const std::string&) {
    c.shape(curve({{-104, 44}, {-94, -28}, {-40, -52}, {50, -52}, {98, -26}, {106, 44}, {60, 66}, {-60, 66}},
                  true),
            k, 5.4);
    c.shape(oval({4, 6}, 66, 34), k.darker(0.35), 4.4);
    c.fill(oval({-20, 8}, 34, 17), Ink);
    c.stroke({{30, 0}, {70, -92}}, 25, Ink, 0);
    c.stroke({{32, -6}, {69, -88}}, 17, Color(0x3a332c), 0);
    c.stroke({{56, -60}, {68, -86}}, 8, Gold, 0);
}

void layMap(Canvas& c, Color k, const std::string&) {
    c.shape(curve({{-112, -60},
                   {-50, -74},
                   {20, -60},
                   {104, -72},
                   {112, 0},
                   {100, 66},
                   {30, 56},
                   {-30, 74},
                   {-106, 60},
                   {-98, 0}},
                  true),
            k, 5);
    c.stroke(curve({{-92, 20}, {-40, -10}, {20, 10}, {96, -26}}), 7, Color(0x6f9a9c));
    for (double x : {-60.0, -34.0, 54.0})
        c.stroke(straight({{x - 14, -20}, {x, -46}, {x + 14, -20}}), 5, Ink, 0);
    c.stroke(straight({{-70, 40}, {-20, 30}, {24, 38}, {70, 14}}), 4, Seal, 0);
    for (double x : {-70.0, 24.0, 70.0})
        c.fill(oval({x, x == -70 ? 40.0 : x == 24 ? 38.0 : 14.0}, 7, 7), Seal);
}

void layVase(Canvas& c, Color k, const std::string&) {
    c.shape(curve({{-19, -100},
                   {19, -100},
                   {13, -66},
                   {22, -40},
                   {58, 0},
                   {52, 66},
                   {28, 92},
                   {-28, 92},
                   {-52, 66},
                   {-58, 0},
                   {-22, -40},
                   {-13, -66}},
                  true),
            k.faded(0.85), 5);
    c.stroke(curve({{-30, 60}, {-40, 14}, {-12, -30}}), 9, Color(0xffffff, 0.7));
    for (int i = 0; i < 3; ++i)
        c.stroke(curve({{-52, 8 + i * 20.0}, {0, 20 + i * 20.0}, {52, 8 + i * 20.0}}), 4, Gold);
}

void layPlate(Canvas& c, Color k, const std::string&) {
    c.shape(oval({0, 0}, 112, 78), k, 5.4);
    c.shape(oval({0, -2}, 78, 50), k.lighter(0.4), 4.4);
    for (int i = 0; i < 20; ++i) {
        double a = i * M_PI / 10;
        c.fill(oval({std::cos(a) * 95, std::sin(a) * 64}, 6, 4.4), Gold);
    }
    c.stroke(curve({{-40, 14}, {-10, -20}, {16, 4}, {40, -18}}), 7, SoftInk);
}

void layCoral(Canvas& c, Color k, const std::string&) {
    std::function<void(Point, double, double, int)> branch = [&](Point p, double a, double l, int n) {
        Point q = p + Point{std::cos(a) * l, std::sin(a) * l};
        c.stroke({p, q}, 7.0 + n * 5, Ink, 0);
        c.stroke({p, q}, 2.5 + n * 4.4, k, 0);
        if (n)
            for (int i : {-1, 1}) branch(q, a + i * (0.5 + n * 0.05), l * 0.74, n - 1);
    };
    branch({0, 70}, -M_PI / 2, 56, 4);
    c.shape(curve({{-60, 96}, {-40, 68}, {40, 68}, {60, 96}}, true), Rock, 5);
}

void layHorncup(Canvas& c, Color k, const std::string&) {
    c.shape(curve({{-76, -62}, {44, -86}, {62, -40}, {30, 30}, {-40, 84}, {-66, 88}, {-40, 40}, {-60, -10}},
                  true),
            k, 5.4);
    c.shape(oval({-14, -76}, 62, 15), k.lighter(0.3), 5);
    c.stroke(curve({{-50, -20}, {0, -30}, {50, -30}}), 11, Gold, 0);
}

void layGoad(Canvas& c, Color k, const std::string&) {
    aslant(c, [&] {
        shaft(c, 120, -60);
        c.shape(curve({{-7, -60}, {-4, -120}, {4, -120}, {7, -60}}, true), k, 4.4);
        Line h = curve({{4, -66}, {40, -74}, {46, -40}, {26, -22}});
        c.stroke(h, 17, Ink, 0.3);
        c.stroke(h, 10, k, 0.3);
    });
}

void layDrum(Canvas& c, Color k, const std::string&) {
    c.shape(curve({{-84, -50}, {-60, 0}, {-76, 78}, {76, 78}, {60, 0}, {84, -50}}, true), k, 5.4);
    c.shape(oval({0, -54}, 86, 27), k.lighter(0.25), 5.4);
    c.stroke(oval({0, -54}, 52, 16), 4, Ink, 0);
    for (int i = 0; i < 8; ++i) {
        double a = i * M_PI / 4;
        c.stroke({{0, -54}, {std::cos(a) * 26, -54 + std::sin(a) * 8}}, 4, Ink, 0);
    }
    c.stroke(straight({{30, -40}, {44, -10}, {34, 12}, {52, 40}}), 5);
}

void layTablet(Canvas& c, Color k, const std::string&) {
    for (int i = -2; i <= 2; ++i)
        c.shape(box(i * 40.0 - 17, -84 + std::abs(i) * 5.0, 34, 168, 3), k.darker(std::abs(i) * 0.04), 4.6);
    c.column("封泰山禅梁父", 0, -84, 24, Color(0x8c2f27));
    for (double y : {-52.0, 52.0}) c.stroke({{-98, y}, {98, y}}, 4, Gold, 0);
}

void layStone(Canvas& c, Color k, const std::string&) {
    c.soft({0, 10}, 140, 90, Color(0xd9803a, 0.35));
    c.shape(
        curve({{-92, 40}, {-78, -20}, {-34, -58}, {26, -62}, {80, -24}, {96, 30}, {50, 72}, {-40, 74}}, true),
        k, 5.4);
    Chance r(4u);
    for (int i = 0; i < 16; ++i)
        c.stroke(oval({r.real(-64, 64), r.real(-36, 48)}, r.real(5, 12), r.real(4, 9), 150, 380), 4,
                 k.lighter(0.35));
}

void layRoot(Canvas& c, Color k, const std::string&) {
    for (auto l : {curve({{0, -20}, {-46, 40}, {-70, 96}}), curve({{6, -10}, {40, 50}, {58, 100}}),
                   curve({{-20, -40}, {-70, -30}, {-104, 10}}), curve({{22, -44}, {70, -34}, {104, 4}}),
                   curve({{0, 10}, {-6, 60}, {6, 106}})}) {
        c.hair(l, 34, Ink);
        c.hair(l, 24, k);
    }
    c.shape(curve({{-25, -74}, {25, -74}, {36, -20}, {16, 34}, {-16, 34}, {-36, -20}}, true), k, 4.6);
    for (int i = 0; i < 5; ++i)
        c.stroke(curve({{-20, -56 + i * 15.0}, {0, -52 + i * 15.0}, {18, -57 + i * 15.0}}), 3, k.darker(0.5));
    for (int i = -2; i <= 2; ++i)
        c.hair(curve({{0, -72}, {i * 14.0, -96}, {i * 30.0, -104 + std::abs(i) * 8.0}}), 13, Wood);
    c.stroke({{-30, -6}, {30, -10}}, 7, Seal, 0);
}

void layStaff(Canvas& c, Color k, const std::string&) {
    aslant(c, [&] {
        Line s = curve({{0, 128}, {3, 40}, {-3, -50}, {2, -110}, {24, -130}});
        c.stroke(s, 21, Ink, 0);
        c.stroke(s, 14, k, 0);
        for (int i = 0; i < 6; ++i) c.stroke({{-10, 96 - i * 38.0}, {10, 96 - i * 38.0}}, 5, Ink, 0);
        c.hair(curve({{6, -40}, {34, -52}, {56, -40}}), 13, Wood);
    });
}

void layMask(Canvas& c, Color k, const std::string&) {
    for (int i : {-1, 1})
        c.shape(curve({{i * 66.0, -34}, {i * 116.0, -60}, {i * 122.0, 0}, {i * 70.0, 18}}, true),
                k.darker(0.1), 5);
    c.shape(curve({{-72, -70}, {72, -70}, {78, 10}, {44, 76}, {-44, 76}, {-78, 10}}, true), k, 5.4);
    for (int i : {-1, 1}) {
        c.shape(oval({i * 34.0, -22}, 24, 14), k.lighter(0.3), 4.6);
        c.shape(box(i * 34.0 - 9, -32, 18, 20, 6), Gold, 4);
        c.stroke(curve({{i * 8.0, -46}, {i * 36.0, -58}, {i * 64.0, -44}}), 9);
    }
    c.shape(curve({{-11, -16}, {0, -24}, {11, -16}, {17, 18}, {-17, 18}}, true), k.lighter(0.15), 4.6);
    c.stroke(curve({{-52, 38}, {0, 50}, {52, 38}}), 8, Ink, 0);
}

void layBoat(Canvas& c, Color, const std::string&) {
    c.at(0, 60, 1.25, [&] { boat(c, Boat::Tower, 0, 0, 0.8); });
}

void layBag(Canvas& c, Color k, const std::string&) {
    c.shape(curve({{-30, -50}, {-84, 10}, {-72, 78}, {0, 94}, {72, 78}, {84, 10}, {30, -50}}, true), k, 5.4);
    c.shape(curve({{-32, -50}, {-46, -84}, {-16, -74}, {0, -90}, {16, -74}, {46, -84}, {32, -50}}, true),
            k.lighter(0.2), 5);
    c.stroke({{-36, -48}, {36, -48}}, 11, Brass, 0);
    for (int i = 0; i < 3; ++i) {
        c.shape(oval({-30 + i * 30.0, 30 - i % 2 * 12.0}, 11, 11), Color(0xe2a9a0), 3);
        c.fill(oval({-30 + i * 30.0, 30 - i % 2 * 12.0}, 4, 4), Gold);
    }
    c.hair(curve({{30, -44}, {60, -20}, {64, 20}}), 8, Seal);
}

void layResin(Canvas& c, Color k, const std::string&) {
    c.shape(curve({{-104, 30}, {104, 30}, {70, 84}, {-70, 84}}, true), Color(0x7d9a94), 5);
    Chance r(6u);
    for (int i = 0; i < 13; ++i)
        c.shape(oval({r.real(-74, 74), r.real(-22, 26)}, r.real(15, 25), r.real(12, 19)),
                k.lighter(r.real(0, 0.4)), 4);
    for (int i = -1; i <= 1; ++i)
        c.stroke(curve({{i * 24.0, -42}, {i * 30.0 + 10, -72}, {i * 26.0 - 6, -104}}), 6,
                 Color(0x8a8379, 0.55));
}

void layLeaves(Canvas& c, Color k, const std::string&) {
    for (int i = 0; i < 6; ++i) {
        double y = 52 - i * 21;
        c.shape(box(-116 + i * 3, y, 232 - i * 2, 19, 3), k.lighter(0.2 + i % 2 * 0.12), 3.8);
        for (int q = 0; q < 14; ++q)
            c.stroke(curve({{-96 + q * 14.0, y + 12}, {-91 + q * 14.0, y + 6}, {-87 + q * 14.0, y + 13}}),
                     2.4);
    }
    for (double x : {-50.0, 50.0}) c.stroke({{x, -60}, {x, 76}}, 5, Seal, 0);
}

using Painter = void (*)(Canvas&, Color, const std::string& name);
const std::map<std::string, Painter>& kinds() {
    static const std::map<std::string, Painter> all = {{"slips", slips},
                                                       {"scroll", scroll},
                                                       {"horse", layHorse},
                                                       {"sword", laySword},
                                                       {"broad", layBroad},
                                                       {"dagger", layDagger},
                                                       {"twin", layTwin},
                                                       {"blade", layBlade},
                                                       {"halberd", layHalberd},
                                                       {"halberds", layHalberds},
                                                       {"spear", laySpear},
                                                       {"serpent", laySerpent},
                                                       {"glaive", layGlaive},
                                                       {"axe", layAxe},
                                                       {"bow", layBow},
                                                       {"crossbow", layCrossbow},
                                                       {"seal", laySeal},
                                                       {"tripod", layTripod},
                                                       {"vessel", layVessel},
                                                       {"bells", layBells},
                                                       {"sunbird", laySunbird},
                                                       {"hook", layHook},
                                                       {"galloping", layGalloping},
                                                       {"zither", layZither},
                                                       {"lute", layLute},
                                                       {"compass", layCompass},
                                                       {"seismograph", laySeismograph},
                                                       {"sphere", laySphere},
                                                       {"paper", layPaper},
                                                       {"censer", layCenser},
                                                       {"disc", layDisc},
                                                       {"tube", layTube},
                                                       {"pendant", layPendant},
                                                       {"suit", laySuit},
                                                       {"tally", layTally},
                                                       {"pearl", layPearl},
                                                       {"cloak", layCloak},
                                                       {"cloth", layCloth},
                                                       {"girdle", layGirdle},
                                                       {"mirror", layMirror},
                                                       {"armour", layArmour},
                                                       {"casket", layCasket},
                                                       {"inkstone", layInkstone},
                                                       {"map", layMap},
                                                       {"vase", layVase},
                                                       {"plate", layPlate},
                                                       {"coral", layCoral},
                                                       {"horncup", layHorncup},
                                                       {"goad", layGoad},
                                                       {"drum", layDrum},
                                                       {"tablet", layTablet},
                                                       {"stone", layStone},
                                                       {"root", layRoot},
                                                       {"staff", layStaff},
                                                       {"mask", layMask},
                                                       {"boat", layBoat},
                                                       {"bag", layBag},
                                                       {"resin", layResin},
                                                       {"leaves", layLeaves}};
    return all;
}

} // namespace

void addTreasures(Jobs& jobs, const std::string& content) {
    jobs.drawnBy({"Scenery.cpp", "Figures.cpp", "Icons.cpp", "Treasures.cpp"});
    const std::string known = content + "/people/treasures.tsv";
    if (!std::filesystem::exists(known)) return;
    auto icons = std::make_shared<Icons>(content + "/art");
    std::map<std::string, std::pair<std::string, std::string>> looks;
    for (Table table(content + "/art/treasures.tsv"); const Row& row : table.rows) {
        if (!kinds().contains(row.get("kind")))
            throw std::runtime_error("no treasure looks like \"" + row.get("kind") + "\"");
        looks[row.get("ID")] = {row.get("kind"), row.get("color")};
    }
    for (Table table(known); const Row& row : table.rows) {
        std::string id = row.get("ID"), name = row.get("Name"), icon = row.get("Icon");
        auto [kind, color] = looks[id];
        if (kind.empty() && !icons->has(icon)) icon = "open-treasure-chest";
        jobs.picture(
            Story + "images/item/" + id + ".jpg", 336, 278, kind + color + icon + name,
            [=, kind = kind, color = color](Canvas& c) {
                c.wash(box(0, 0, 336, 278), Color(0xeadfc4), Color(0xd3c29a));
                c.soft({168, 128}, 190, 140, Color(0xf8eed6, 0.95));
                c.wash(curve({{-4, 226}, {90, 212}, {240, 214}, {340, 224}, {340, 290}, {-4, 290}}, true),
                       Color(0x7d2a24), Color(0x5c1c18)); // silk
                c.soft({168, 226}, 120, 17, Color(0x1c0f0c, 0.5));
                if (kind.empty()) icons->draw(c, icon, 83, 44, 170, Color(0x3a2c22));
                else c.at(168, 134, 1, [&] { kinds().at(kind)(c, colorOf(color), name); });
                Line frame = box(5, 5, 326, 268, 5);
                c.stroke(joined(frame, {frame.front()}), 3, Gold, 0);
            });
    }
}

} // namespace art
