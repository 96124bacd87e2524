#include "Scene.h"
#include "art/Scenery.h"
#include <algorithm>
#include <cmath>

/// Towns, villages, passes, ports, mines and sights have no figure of their own on the map: they are part of
/// the land. Each is drawn around (0, 0), the middle of its front, inside 240 x 110.
namespace land {

using namespace art;

static const Build han;

static bool sells(const Place& place, std::initializer_list<const char*> goods, size_t first = 2) {
    for (size_t i = 0; i < std::min(first, place.goods.size()); i++)
        if (std::find_if(goods.begin(), goods.end(),
                         [&](const char* good) { return place.goods[i] == good; }) != goods.end())
            return true;
    return false;
}
static bool named(const Place& place, std::initializer_list<const char*> parts) {
    return std::any_of(parts.begin(), parts.end(),
                       [&](const char* part) { return place.name.find(part) != std::string::npos; });
}

static void tree(Canvas& c, double x, double y, double size) {
    c.stroke({{x, y}, {x, y - 9 * size}}, 2 * size, Color(0x5a4632), 0);
    for (auto [dx, dy, r] : {std::tuple{-5.0, -11.0, 6.0}, {5.0, -11.5, 6.0}, {0.0, -17.0, 7.0}})
        c.shape(oval({x + dx * size, y + dy * size}, r * size, r * 0.82 * size), Color(0x879a5e), 1,
                Color(0x4c5a38));
}

/// Houses in loose rows, the farthest first.
static void houses(Canvas& c, Chance& chance, double left, double right, double back, double front, int count,
                   double size = 0.74) {
    int rows = count > 4 ? 3 : 2;
    for (int row = 0; row < rows; row++) {
        int here = (count + row) / rows;
        double y = back + (front - back) * (row + 0.5) / rows, step = (right - left) / std::max(1, here);
        for (int i = 0; i < here; i++) {
            double x = left + step * (i + 0.5 + (row % 2 ? 0.16 : -0.1)) + chance.real(-4, 4);
            if (chance.one(0.14)) tree(c, x, y + 2, 0.9);
            else house(c, han, x, y + chance.real(-2, 2), size * chance.real(0.9, 1.08));
        }
    }
}

static void smallField(Canvas& c, double x, double y, int columns, int rows, uint32_t seed) {
    Farm farm{{x, y}, 0, seed, {}};
    for (int row = 0; row < rows; row++)
        for (int column = 0; column < columns; column++)
            farm.plots.push_back({column * Farm::wide, row * Farm::high});
    drawFarm(c, farm);
}

static void village(Canvas& c, const Place& place, Chance& chance) {
    shadow(c, 0, -18, 104, 34);
    tree(c, -92, -20, 1), tree(c, 94, -34, 0.9);
    houses(c, chance, -84, 84, -66, 4, 5 + place.level + place.people / 40000);
    tree(c, -66, 6, 0.8);
    c.stroke({{30, 8}, {88, 4}}, 1.6, SoftInk, 0);
    for (int i = 0; i < 7; i++)
        c.stroke({{30 + i * 9.6, 10.0 - i * 0.6}, {30 + i * 9.6, 2.0 - i * 0.6}}, 1.5, SoftInk, 0);
}

static void town(Canvas& c, const Place& place, Chance& chance, int towers) {
    double half = 76 + place.level * 5.0, back = -58, high = 15;
    shadow(c, 0, -20, half * 1.25, 40);
    c.fill(straight({{-half * 0.86, back}, {-half, 0}, {half, 0}, {half * 0.86, back}}, true),
           Color(0xd6c294));
    wall(c, han, -half * 0.86, back, half * 0.86, back, high * 0.75);
    hall(c, han, 0, back + 22, 19 + place.level, 1 + (place.level > 4));
    houses(c, chance, -half * 0.8, half * 0.8, back + 8, -12, 6 + place.level, 0.62);
    for (int side : {-1, 1}) wall(c, han, side * half * 0.86, back, side * half, 0, high * 0.85);
    wall(c, han, -half, 0, half, 0, high);
    gate(c, han, 0, 0, 17, high, towers);
}

static void farmstead(Canvas& c, const Place& place, Chance& chance) {
    shadow(c, 0, -24, 110, 36);
    smallField(c, -112, -66, 4, 2, 7), smallField(c, 14, -70, 4, 2, 9), smallField(c, 40, -22, 3, 2, 11),
        smallField(c, -108, -18, 3, 2, 13);
    house(c, han, -22, -14, 1), house(c, han, 16, -6, 0.9), house(c, han, -2, -34, 0.8);
    tree(c, 44, -30, 1);
    bool herd = sells(place, {"牛肉", "羊肉", "猪肉", "战马", "山羊毛", "耕牛"}, 4);
    for (int i = 0; herd && i < 4; i++) {
        double x = -58 + i * 15 + chance.real(-3, 3), y = 6 + i % 2 * 6;
        c.shape(oval({x, y - 5}, 5.5, 3.3), i % 2 ? Color(0xe9dfc8) : Color(0x9a7350), 1.2);
        c.fill(oval({x + 6, y - 7}, 2, 1.8), Ink);
        for (int leg : {-3, 3}) c.stroke({{x + leg, y - 3}, {x + leg, y}}, 1.2, Ink, 0);
    }
}

static void pass(Canvas& c, Chance& chance, bool ruined) {
    shadow(c, 0, -10, 120, 30);
    mountain(c, -92, 2, 52, 92, chance.below(1 << 20), Color(0x7f9c80)),
        mountain(c, 96, 0, 50, 84, chance.below(1 << 20), Color(0xb59c70));
    mountain(c, -64, 8, 30, 46, chance.below(1 << 20), Color(0xa9966f)),
        mountain(c, 70, 8, 28, 42, chance.below(1 << 20), Color(0x7f9c80));
    if (ruined) {
        c.shape(straight({{-58, 0}, {-58, -20}, {-46, -25}, {-38, -16}, {-26, -21}, {-20, 0}}, true),
                Color(0xc9b185), 2);
        c.shape(straight({{20, 0}, {24, -19}, {34, -14}, {44, -24}, {56, -18}, {58, 0}}, true),
                Color(0xc9b185), 2);
    } else {
        wall(c, han, -62, 0, -18, 0, 22), wall(c, han, 18, 0, 62, 0, 22);
    }
    gate(c, han, 0, 2, 25, 24, ruined ? 1 : 2);
    for (int side : {-1, 1}) c.stroke({{side * 12.0, 6}, {side * 20.0, 18}}, 1.4, SoftInk.faded(0.5), 0);
}

static void pool(Canvas& c, double x, double y, double half, double depth) {
    Line shape = curve({{x - half, y},
                        {x - half * 0.6, y - depth * 0.8},
                        {x + half * 0.3, y - depth},
                        {x + half, y - depth * 0.3},
                        {x + half * 0.8, y + depth * 0.7},
                        {x - half * 0.2, y + depth}},
                       true);
    c.shape(shape, Color(0xa9c1bf), 1.8, Bank);
    c.stroke(curve({{x - half * 0.5, y + 2}, {x - half * 0.2, y - 1}, {x + half * 0.1, y + 2}}), 1.3,
             Color(0xe9efe6), 0.3);
}

static void port(Canvas& c, const Place& place, Chance& chance, bool onWater) {
    if (!onWater) pool(c, 52, -8, 76, 30);
    shadow(c, -50, -24, 70, 30);
    houses(c, chance, -104, -2, -70, -6, 5 + place.level / 2, 0.72);
    c.shape(straight({{-20, -18}, {26, -4}, {24, 2}, {-22, -11}}, true), Color(0xb08d60), 1.6);
    for (int i = 0; i < 4; i++)
        c.stroke({{-10 + i * 11.0, -8 + i * 3.4}, {-10 + i * 11.0, -1 + i * 3.4}}, 1.8, Ink, 0);
    boat(c, Boat::Junk, 72, -18, 0.34), boat(c, Boat::Junk, 48, 10, 0.26, Color(0xe9dcc0));
    c.stroke({{-8, -24}, {-8, -52}}, 2, Ink, 0);
    c.shape(box(-16, -52, 16, 9), Color(0xd9c39a), 1.4);
}

static void camp(Canvas& c, Chance& chance) {
    shadow(c, 0, -22, 110, 36);
    c.fill(oval({0, -20}, 92, 27), Color(0xdbc798, 0.8));
    palisade(c, -92, -42, 92, -42, 11);
    for (int i = 0; i < 7; i++)
        tent(c, -72 + i * 24, -26 + (i % 2) * 15, 12, i % 3 ? Color(0xe4d7b8) : Color(0xc9b185));
    palisade(c, -100, 2, -20, 4, 12), palisade(c, 20, 4, 100, 2, 12);
    for (int side : {-1, 1}) {
        c.stroke({{side * 18.0, 4}, {side * 18.0, -24}}, 3, Ink, 0);
        c.shape(box(side * 18.0 - 7, -32, 14, 9), Color(0xb08d60), 1.6);
    }
    c.stroke({{60, -20}, {60, -52}}, 1.8, Ink, 0);
    c.shape(curve({{60, -52}, {74, -50}, {82, -46}, {60, -42}}, true), Color(0xd9bd7c), 1.3);
}

static void market(Canvas& c, Chance& chance) {
    shadow(c, 0, -18, 110, 34);
    house(c, han, -70, -38, 0.9), house(c, han, 72, -40, 0.9), house(c, han, 0, -48, 1);
    for (int i = 0; i < 6; i++) {
        double x = -78 + i * 31, y = -12 + (i % 2) * 13;
        for (int side : {-1, 1}) c.stroke({{x + side * 10.0, y}, {x + side * 10.0, y - 13}}, 1.7, Ink, 0);
        c.shape(straight({{x - 14, y - 12}, {x - 9, y - 20}, {x + 9, y - 20}, {x + 14, y - 12}}, true),
                i % 2 ? Color(0xd3bd7c) : Color(0x93a891), 1.6);
        for (int k = -1; k <= 1; k++)
            c.fill(oval({x + k * 6.0, y - 3}, 2.8, 2.2), k ? Color(0x8f6642) : Color(0xe9dfc8));
    }
}

static void saltWorks(Canvas& c, Chance& chance) {
    for (int row = 0; row < 3; row++)
        for (int i = 0; i < 5; i++) {
            double x = -84 + i * 32 - row * 5, y = -52 + row * 17;
            c.shape(straight({{x, y}, {x + 28, y}, {x + 25, y + 13}, {x - 4, y + 13}}, true),
                    (i + row) % 3 ? Color(0xc4d2cc) : Color(0xeef0ea), 1.4, Bank);
        }
    for (int i = 0; i < 4; i++)
        c.shape(curve({{-72 + i * 20.0, 10}, {-64 + i * 20.0, -4}, {-56 + i * 20.0, 10}}), Color(0xf3f2ec),
                1.4);
    house(c, han, 62, 6, 0.95), house(c, han, 92, -8, 0.8);
    smoke(c, 66, -16, 0.16);
}

static void fishery(Canvas& c, Chance& chance) {
    pool(c, -18, -18, 88, 32);
    boat(c, Boat::Raft, -52, -20, 0.34), boat(c, Boat::Junk, -2, -24, 0.24);
    house(c, han, 66, -26, 0.85), house(c, han, 88, -6, 0.95);
    for (int i = 0; i < 3; i++) c.stroke({{26 + i * 15.0, 8}, {26 + i * 15.0, -16}}, 1.7, Ink, 0);
    c.fill(curve({{26, -15}, {41, -8}, {56, -15}, {56, -3}, {41, 3}, {26, -2}}, true), Color(0x5c5245, 0.28));
    for (int i = 0; i < 6; i++) c.stroke({{28 + i * 5.0, -13}, {30 + i * 5.0, -1}}, 0.7, SoftInk, 0);
}

static void mine(Canvas& c, Chance& chance) {
    shadow(c, 0, -8, 104, 24);
    mountain(c, 38, 0, 60, 92, chance.below(1 << 20), Color(0xa9966f)),
        mountain(c, -30, 4, 62, 78, chance.below(1 << 20), Color(0x8f8a74));
    c.fill(joined(oval({-26, -12}, 11, 13, 180, 360), box(-37, -12, 22, 15)), Ink);
    c.stroke({{-39, 3}, {-37, -20}, {-15, -20}, {-13, 3}}, 3.4, Color(0x9a7350), 0);
    c.stroke({{-22, 4}, {18, 13}}, 1.8, SoftInk, 0), c.stroke({{-30, 6}, {8, 16}}, 1.8, SoftInk, 0);
    c.shape(straight({{0, 0}, {19, 3}, {16, 12}, {2, 9}}, true), Color(0x9a7350), 1.7);
    c.fill(oval({9, 0}, 7, 3), Color(0x6c6a62));
    house(c, han, 72, 8, 0.8), house(c, han, -86, 6, 0.75);
}

static void kilns(Canvas& c, Chance& chance) {
    shadow(c, 0, -16, 106, 30);
    for (int i = 0; i < 3; i++) {
        double x = -66 + i * 46, y = -14 + (i % 2) * 10;
        smoke(c, x, y - 36, 0.17);
        c.shape(curve({{x - 21, y}, {x - 18, y - 22}, {x, y - 36}, {x + 18, y - 22}, {x + 21, y}}),
                Color(0xb98a63), 2);
        c.fill(joined(oval({x, y - 7}, 5.5, 7, 180, 360), box(x - 5.5, y - 7, 11, 7)), Ink);
    }
    house(c, han, 78, 6, 0.95), house(c, han, 82, -24, 0.8);
    for (int i = 0; i < 4; i++) c.shape(box(-20 + i * 14, 2 - (i % 2) * 6, 13, 7), Color(0xa7a595), 1.2);
}

static void lumber(Canvas& c, Chance& chance) {
    for (int i = 0; i < 12; i++) pine(c, -98 + i * 18, -40 + chance.real(-10, 14), 1.15);
    house(c, han, -48, -2, 0.95), house(c, han, 70, 0, 0.85);
    for (int row = 0; row < 3; row++)
        for (int i = 0; i < 4 - row; i++)
            c.shape(oval({-4 + i * 11 + row * 5.5, 6 - row * 9.0}, 5.5, 5), Color(0xc99f6b), 1.6);
}

static void tomb(Canvas& c, const Place& place, Chance& chance) {
    shadow(c, 0, -12, 108, 26);
    c.shape(curve({{-74, 0}, {-58, -28}, {-24, -50}, {22, -50}, {58, -28}, {76, 0}}), Color(0xa8b183), 2.2);
    c.fill(curve({{20, -48}, {58, -28}, {75, -1}, {26, -1}}, true), Color(0x6f7f68, 0.45));
    for (int i = 0; i < 9; i++)
        pine(c, -92 + i * 23 + chance.real(-4, 4),
             (i % 3 ? -34 : -20) + chance.real(-6, 4) + std::abs(i - 4) * 6, 0.95);
    hall(c, han, 0, 6, 21, 1);
    for (int side : {-1, 1})
        c.shape(box(side * 38.0 - 3.5, -11, 7, 17), Color(0xb9b5a6), 1.6),
            c.shape(box(side * 38.0 - 5, 5, 10, 4), Color(0xb9b5a6), 1.4);
}

static void holyMountain(Canvas& c, Chance& chance) {
    shadow(c, 0, -4, 124, 24);
    mountain(c, -56, 0, 48, 84, chance.below(1 << 20), Color(0x6d8f8b)),
        mountain(c, 62, 0, 50, 78, chance.below(1 << 20), Color(0x7f9c80));
    mountain(c, 2, 6, 66, 126, chance.below(1 << 20), Color(0x6f9484));
    for (int i = 0; i < 8; i++)
        c.stroke({{-3 + std::sin(i * 1.1) * 9, 2 - i * 9.0}, {5 + std::sin(i * 1.1) * 9, 0.5 - i * 9.0}}, 1.7,
                 Color(0xe9e0c8), 0);
    hall(c, han, 0, 10, 17, 1);
    c.at(-4, -70, 0.6, [&] { hall(c, han, 0, 0, 14, 1); });
    cloud(c, -52, -58, 0.42, Color(0xf1ead8)), cloud(c, 58, -46, 0.36, Color(0xf1ead8));
    pine(c, -34, 8, 1), pine(c, 38, 8, 1.1), pine(c, 52, 6, 0.8);
}

static void shrine(Canvas& c, Chance& chance, bool tower) {
    shadow(c, 0, -14, 104, 30);
    for (int i = 0; i < 6; i++) pine(c, -86 + i * 34, -30 + chance.real(-8, 6), 1.2);
    if (tower) pagoda(c, han, 54, -8, 17, 5);
    hall(c, han, -8, -6, 34, 2);
    gate(c, han, -8, 14, 13, 8, 1);
    tree(c, -66, 6, 1.1), pine(c, 78, 6, 1.1);
}

static void weir(Canvas& c) {
    Line river = curve({{-120, -64},
                        {-50, -48},
                        {0, -30},
                        {60, -12},
                        {122, 12},
                        {122, 30},
                        {50, 10},
                        {-10, -8},
                        {-60, -28},
                        {-120, -40}},
                       true);
    c.shape(river, Color(0xa9c1bf), 1.8, Bank);
    c.shape(curve({{-40, -34}, {10, -27}, {62, -6}, {8, -15}}, true), Color(0xc9c2a6), 1.8);
    for (int i = 0; i < 8; i++) c.fill(oval({-26 + i * 10.0, -29 + i * 2.6}, 2.6, 2), Color(0x8f8a74));
    hall(c, han, 34, -44, 23, 2), house(c, han, -62, 4, 0.9), tree(c, 84, -34, 1.1), tree(c, -96, 0, 1);
    c.stroke(curve({{-88, -54}, {-88, -72}, {-56, -38}, {-56, -56}}), 1.6, SoftInk, 0);
}

static void plankRoad(Canvas& c, Chance& chance) {
    mountain(c, -60, 6, 58, 118, chance.below(1 << 20), Color(0x6d8f8b)),
        mountain(c, 60, 6, 62, 108, chance.below(1 << 20), Color(0x7f9c80));
    for (int i = 0; i < 15; i++) {
        double x = -94 + i * 13.4, y = -24 + std::sin(i * 0.7) * 7;
        c.stroke({{x, y}, {x + 2, y + 13}}, 1.6, Ink, 0);
        c.shape(straight({{x - 7, y - 3},
                          {x + 8, y - 3 + std::cos(i * 0.7) * 3},
                          {x + 8, y + 2 + std::cos(i * 0.7) * 3},
                          {x - 7, y + 2}},
                         true),
                Color(0xb08d60), 1.3);
    }
    c.at(4, -28, 0.7, [&] { hall(c, han, 0, 0, 17, 1); });
}

static void lakeView(Canvas& c, Chance& chance) {
    pool(c, 0, -8, 116, 32);
    c.shape(curve({{-42, -4}, {-26, -22}, {10, -28}, {40, -16}, {50, -2}, {4, 6}}, true), Color(0xa8b183), 2);
    pagoda(c, han, -10, -14, 17, 3), pine(c, 18, -12, 1.1), tree(c, 34, -6, 0.9);
    boat(c, Boat::Junk, 86, -4, 0.25), boat(c, Boat::Raft, -80, -2, 0.3);
}

static void wallRuin(Canvas& c, Chance& chance) {
    shadow(c, 0, -12, 116, 26);
    for (int i = 0; i < 6; i++) {
        double x = -112 + i * 38, high = chance.real(9, 25);
        if (i == 2 || i == 4) high *= 0.5;
        c.shape(rough(straight({{x, 0},
                                {x + 1, -high},
                                {x + 13, -high - chance.real(0, 7)},
                                {x + 25, -high * 0.7},
                                {x + 34, 0}},
                               true),
                      1.4, chance),
                Color(0xc9b185), 1.9);
    }
    c.shape(straight({{-16, 2}, {-12, -42}, {12, -40}, {17, 2}}, true), Color(0xd1ba8c), 2.2);
    c.stroke({{-13, -22}, {14, -21}}, 1.2, SoftInk, 0);
    house(c, han, 64, 12, 0.78), house(c, han, -70, 12, 0.72);
}

static void terrace(Canvas& c) {
    shadow(c, 0, -12, 108, 30);
    for (int i = 0; i < 3; i++)
        c.shape(box(-80 + i * 12, -10 - i * 10.0, 160 - i * 24, 14), Color(0xd8c8a2), 2);
    hall(c, han, 0, -30, 40, 3);
    for (int side : {-1, 1}) hall(c, han, side * 66.0, -8, 17, 2);
}

static void stud(Canvas& c, Chance& chance) {
    shadow(c, 0, -16, 106, 28);
    c.stroke(oval({0, -18}, 90, 26), 2.2, Color(0x8f6f4a), 0);
    for (int i = 0; i < 22; i++) {
        double a = i * M_PI / 11;
        c.stroke({{std::cos(a) * 90, -18 + std::sin(a) * 26}, {std::cos(a) * 90, -26 + std::sin(a) * 26}},
                 1.8, Color(0x6f5636), 0);
    }
    for (int i = 0; i < 6; i++) {
        double x = -56 + i * 22, y = -10 + (i % 2) * 10 - (i % 3) * 6;
        Color coat = i % 3 == 0 ? Color(0x6f5138) : i % 3 == 1 ? Color(0xb08a5e) : Color(0xe6dcc4);
        c.shape(oval({x, y - 8}, 8, 4.2), coat, 1.2);
        c.stroke({{x + 6, y - 10}, {x + 11, y - 17}, {x + 15, y - 15}}, 3.2, coat.darker(0.2), 0);
        for (int leg : {-5, -2, 3, 6}) c.stroke({{x + leg, y - 6}, {x + leg, y}}, 1.3, Ink, 0);
    }
    house(c, han, -86, -38, 0.85), house(c, han, 88, -36, 0.8);
}

void drawSettlement(Canvas& c, const Place& place, bool onWater) {
    Chance chance(place.name);
    const LookId look = place.look;
    const std::string& works = place.building;
    if (look == "L13") {
        if (named(place, {"栈道"})) return plankRoad(c, chance);
        if (named(place, {"都江堰", "邗沟"})) return weir(c);
        if (named(place, {"陵", "墓", "冢"})) return tomb(c, place, chance);
        if (named(place, {"洞庭", "甬东", "成山"})) return lakeView(c, chance);
        if (named(place, {"寺", "祠", "故里", "虎丘"})) return shrine(c, chance, !named(place, {"祠"}));
        if (named(place, {"山"}) && !named(place, {"居"})) return holyMountain(c, chance);
        return shrine(c, chance, false);
    }
    if (look == "L8") return port(c, place, chance, onWater);
    if (look == "L11") return pass(c, chance, works == "B200");
    if (works == "B200") return wallRuin(c, chance);
    if (look == "L12")
        return sells(place, {"战马"}, 1) && named(place, {"马场", "牧场"}) ? stud(c, chance)
                                                                           : camp(c, chance);
    if (look == "L32") return market(c, chance);
    if (look == "L38" || works == "B113") return shrine(c, chance, true);
    if (works == "B52") return shrine(c, chance, true);
    if (works == "B301") return terrace(c);
    if (works == "B302" || works == "B303" || works == "B110") return camp(c, chance);
    if (works == "B7" || works == "B111" || works == "B401" || works == "B109" || works == "B77")
        return farmstead(c, place, chance);
    if (works == "B106") return named(place, {"牧"}) ? stud(c, chance) : saltWorks(c, chance);
    if (works == "B70" || works == "B129") return fishery(c, chance);
    if (works == "B69") return lumber(c, chance);
    if (works == "B115" || works == "B117" || named(place, {"砖"})) return kilns(c, chance);
    if (look == "L14" || (works == "B112" && named(place, {"矿", "场"}))) return mine(c, chance);
    if (look == "L9") return town(c, place, chance, place.level > 4 ? 2 : 1);
    village(c, place, chance);
}

} // namespace land
