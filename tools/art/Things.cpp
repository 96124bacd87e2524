#include "Scene.h"
#include <algorithm>
#include <cmath>
#include <stdexcept>

namespace art {

using Painter = std::function<void(Canvas&, const Thing&)>;
const std::map<std::string, Painter>& things() {
    static const Build han;
    static auto jar = [](Canvas& c, double x, Color color) {
        c.shape(curve({{x - 18, 0},
                       {x - 28, -34},
                       {x - 12, -62},
                       {x - 14, -72},
                       {x + 14, -72},
                       {x + 12, -62},
                       {x + 28, -34},
                       {x + 18, 0}},
                      true),
                color, 4);
        c.stroke(curve({{x - 24, -42}, {x, -36}, {x + 24, -42}}), 3, Ink);
    };
    static auto wheels = [](Canvas& c, double x) {
        c.shape(oval({x, -24}, 25, 25), Color(0xa9825a), 5);
        for (int i = 0; i < 4; ++i) {
            double a = i * M_PI / 4;
            c.stroke({{x - std::cos(a) * 25, -24 - std::sin(a) * 25},
                      {x + std::cos(a) * 25, -24 + std::sin(a) * 25}},
                     3, Ink, 0);
        }
    };
    static auto sack = [](Canvas& c, double x, double y) {
        c.shape(curve({{x - 28, y},
                       {x - 34, y - 26},
                       {x - 14, y - 54},
                       {x + 14, y - 54},
                       {x + 34, y - 26},
                       {x + 28, y}},
                      true),
                Color(0xd9c08a), 4);
        c.stroke({{x - 15, y - 46}, {x + 15, y - 46}}, 5, Seal, 0);
    };
    static auto ox = [](Canvas& c, double x) {
        Color coat(0x8f6642);
        for (double d : {-44.0, -28.0, 26.0, 42.0}) c.shape(box(x + d - 7, -38, 14, 38, 4), coat, 3.4);
        c.shape(
            curve({{x - 62, -48}, {x - 44, -88}, {x + 30, -92}, {x + 60, -70}, {x + 52, -34}, {x - 50, -32}},
                  true),
            coat, 4.5);
        c.shape(oval({x + 76, -64}, 23, 19), coat, 4.5);
        c.stroke(oval({x + 78, -92}, 20, 19, 20, 160), 7, Color(0xf0e6cf));
        c.fill(oval({x + 80, -68}, 3.4, 3.4), Ink);
    };
    static const std::map<std::string, Painter> all = {
        {"banner",
         [](Canvas& c, const Thing& t) { banner(c, 0, 0, 220, t.sign == "奠" ? SoftInk : Seal, t.sign); }},
        {"broken-banner",
         [](Canvas& c, const Thing&) {
             c.at(0, 0, 1, 1, 38, [&] { banner(c, 0, 0, 200, Color(0x8c6a5a)); });
         }},
        {"flame", [](Canvas& c, const Thing&) { flame(c, 0, 0, 1.8); }},
        {"smoke", [](Canvas& c, const Thing&) { smoke(c, 0, 0, 1.4); }},
        {"torch",
         [](Canvas& c, const Thing&) {
             c.stroke({{0, 0}, {4, -150}}, 9, Ink, 0);
             c.stroke({{0, 0}, {4, -150}}, 5, Color(0x8f6642), 0);
             flame(c, 4, -144, 0.8);
         }},
        {"candle",
         [](Canvas& c, const Thing&) {
             c.soft({0, -150}, 90, 90, Color(0xf6e0a0, 0.5));
             c.stroke({{0, 0}, {0, -110}}, 8, Ink, 0);
             c.shape(box(-22, -8, 44, 10, 3), Gold, 3.4);
             c.shape(box(-9, -146, 18, 42, 3), Color(0xb5392a), 3.4);
             flame(c, 0, -146, 0.34);
         }},
        {"lamp",
         [](Canvas& c, const Thing&) {
             c.soft({0, -120}, 190, 170, Color(0xf6dc94, 0.55));
             c.stroke({{0, 0}, {0, -90}}, 8, Ink, 0);
             c.shape(curve({{-34, -96}, {34, -96}, {18, -78}, {-18, -78}}, true), Color(0xb78f4c), 4);
             flame(c, 0, -96, 0.6);
         }},
        {"troop",
         [](Canvas& c, const Thing& t) {
             troop(c, 0, 0, t.size > 1.5 ? 1 : 2.2, troopCalled(t.sign), {t.left ? -1 : 1, 1}, 5, {}, 0.5);
         }},
        {"horseman",
         [](Canvas& c, const Thing& t) {
             fighter(c, 0, 0, 3, Troop::Sabre, {t.left ? -1 : 1, 0});
         }},
        {"rider",
         [](Canvas& c, const Thing&) {
             fighter(c, 0, 0, 3, Troop::Horse, {1, 0});
         }},
        {"chariot",
         [](Canvas& c, const Thing&) {
             fighter(c, 0, 0, 1, Troop::Chariot, {1, 0});
         }},
        {"horse",
         [](Canvas& c, const Thing& t) {
             horse(c, 0, 0, 3, {t.left ? -1 : 1, 0}, Color(0x7a5638));
         }},
        {"donkey",
         [](Canvas& c, const Thing&) {
             horse(c, 0, 0, 2.3, {-1, 0}, Color(0x9a948a));
         }},
        {"camel",
         [](Canvas& c, const Thing& t) {
             camel(c, 0, 0, 3, {t.left ? -1 : 1, 0});
             c.shape(box(-34, -112, 68, 38, 6), Color(0xa8553f), 5);
         }},
        {"elephant",
         [](Canvas& c, const Thing&) {
             fighter(c, 0, 0, 2.8, Troop::Elephant, {1, 0});
         }},
        {"ox", [](Canvas& c, const Thing&) { ox(c, 0); }},
        {"boat",
         [](Canvas& c, const Thing& t) {
             static const std::map<std::string, Boat> kinds = {
                 {"Junk", Boat::Junk}, {"Tower", Boat::Tower},       {"War", Boat::War},
                 {"Sail", Boat::Sail}, {"Treasure", Boat::Treasure}, {"Gun", Boat::Gun}};
             auto kind = kinds.find(t.sign);
             if (kind == kinds.end()) throw std::runtime_error("no boat is called " + t.sign);
             boat(c, kind->second, 0, 0, 1.5);
         }},
        {"raft", [](Canvas& c, const Thing&) { boat(c, Boat::Raft, 0, 0, 2.2); }},
        {"cart",
         [](Canvas& c, const Thing&) {
             c.stroke({{-80, -50}, {100, -44}}, 8, Ink, 0);
             c.shape(box(-72, -78, 130, 30, 4), Color(0xa9825a), 4.5);
             wheels(c, -34);
             wheels(c, 28);
             sack(c, -40, -78);
             sack(c, 22, -78);
         }},
        {"oxcart",
         [](Canvas& c, const Thing&) {
             c.stroke({{-20, -44}, {110, -52}}, 8, Ink, 0);
             ox(c, 120);
             c.shape(box(-96, -70, 130, 22, 4), Color(0x8f6642), 4.5);
             for (double x : {-86.0, 24.0}) c.stroke({{x, -70}, {x, -164}}, 6, Ink, 0);
             c.shape(curve({{-112, -156}, {-30, -190}, {50, -156}, {-30, -164}}, true), Color(0x7d3a2a), 4.5);
             wheels(c, -30);
         }},
        {"chest",
         [](Canvas& c, const Thing&) {
             c.shape(box(-42, -44, 84, 44, 4), Color(0x8c2f27), 4.5);
             c.shape(curve({{-46, -44}, {-38, -72}, {38, -72}, {46, -44}}, true), Color(0xa8423a), 4.5);
             c.shape(box(-9, -52, 18, 20, 2), Gold, 3);
             for (int i = -2; i <= 2; ++i) c.fill(oval({i * 13.0, -47}, 6, 4), Color(0xe0b85c));
         }},
        {"coins",
         [](Canvas& c, const Thing&) {
             for (int r = 0; r < 4; ++r)
                 for (int i = 0; i < 5 - r; ++i) {
                     c.shape(oval({(i - (4 - r) / 2.0) * 26, -10 - r * 15.0}, 16, 9), Color(0xd9ad52), 3);
                     c.fill(box((i - (4 - r) / 2.0) * 26 - 4, -12 - r * 15.0, 8, 5), Ink);
                 }
         }},
        {"sacks",
         [](Canvas& c, const Thing&) {
             sack(c, -36, 0);
             sack(c, 34, 0);
             sack(c, 0, -34);
         }},
        {"jars",
         [](Canvas& c, const Thing&) {
             jar(c, -34, Color(0xb5734a));
             jar(c, 28, Color(0x7f9a94));
             jar(c, -2, Color(0xd9c9a4));
         }},
        {"bricks",
         [](Canvas& c, const Thing&) {
             for (int r = 0; r < 4; ++r)
                 for (int i = 0; i < 5 - r % 2; ++i)
                     c.shape(box(-64 + i * 27.0 + r % 2 * 13, -18 - r * 17.0, 25, 15, 1), Color(0x8d9a94),
                             2.8);
         }},
        {"silk",
         [](Canvas& c, const Thing&) {
             static const std::uint32_t dyes[] = {0xa8322a, 0x3f6f63, 0xcf9f3c};
             for (int i = 0; i < 3; ++i) {
                 c.shape(box(-58, -24 - i * 25.0, 116, 23, 11), Color(dyes[i]), 4);
                 c.stroke(oval({50, -12 - i * 25.0}, 6, 7), 2.4, Ink, 0);
             }
         }},
        {"grain",
         [](Canvas& c, const Thing&) {
             for (int i = -5; i <= 5; ++i) {
                 c.stroke(curve({{i * 4.0, 0}, {i * 6.0, -50}, {i * 13.0, -96}}), 3.4, Color(0xb98a35));
                 for (int k = 0; k < 4; ++k)
                     c.shape(oval({i * 13.0 + k % 2 * 5, -92 - k * 7.0}, 4.6, 6), Color(0xe0b04a), 1.6);
             }
             c.stroke({{-26, -44}, {26, -44}}, 9, Seal, 0);
         }},
        {"ore",
         [](Canvas& c, const Thing&) {
             for (auto [x, y] :
                  {std::pair{-40.0, 0.0}, {0.0, 0.0}, {40.0, 0.0}, {-20.0, -26.0}, {22.0, -28.0}}) {
                 c.shape(straight({{x - 24, y}, {x - 20, y - 22}, {x, y - 34}, {x + 21, y - 20}, {x + 24, y}},
                                  true),
                         Color(0x8a8f8a), 4);
                 c.fill(oval({x + 3, y - 16}, 5, 4), Color(0xc97a42));
             }
         }},
        {"edict",
         [](Canvas& c, const Thing&) {
             c.shape(box(-112, -46, 224, 92, 2), Color(0xe9c86a), 5);
             for (int i = 0; i < 8; ++i)
                 c.stroke({{78 - i * 22.0, -34}, {78 - i * 22.0, 30}}, 4, Color(0x5a3d28), 0);
             c.seal("诏", -86, 22, 30);
             for (double x : {-116.0, 116.0}) c.shape(box(x - 8, -58, 16, 116, 6), Color(0x8c2f27), 4);
         }},
        {"map",
         [](Canvas& c, const Thing&) {
             c.shape(straight({{-104, 0}, {-78, -46}, {88, -46}, {112, 0}}, true), Color(0xeadfbe), 4.5);
             c.stroke(curve({{-80, -10}, {-30, -28}, {20, -14}, {92, -30}}), 5, Color(0x7f9fa2));
             for (int i = 0; i < 4; ++i) c.fill(oval({-60 + i * 38.0, -18 - i % 2 * 14.0}, 4, 3), Seal);
         }},
        {"torn-map",
         [](Canvas& c, const Thing&) {
             for (int i = -1; i <= 1; ++i) {
                 c.shape(straight({{i * 130.0 - 58, 10.0 * i},
                                   {i * 126.0 - 44, -110},
                                   {i * 126.0 + 34, -118},
                                   {i * 130.0 + 60, -6}},
                                  true),
                         Color(0xeadfbe), 4.5);
                 c.stroke(curve({{i * 130.0 - 44, -40}, {i * 130.0, -70}, {i * 130.0 + 44, -50}}), 5,
                          Color(0x7f9fa2));
             }
         }},
        {"table",
         [](Canvas& c, const Thing&) {
             c.shape(box(-96, -70, 192, 17, 3), Color(0x8c3a2e), 4.5);
             for (double x : {-82.0, 70.0}) c.shape(box(x, -54, 13, 54), Color(0x6b2a20), 4);
             for (int i = -1; i <= 1; ++i)
                 c.shape(curve({{i * 44.0 - 13, -88},
                                {i * 44.0 + 13, -88},
                                {i * 44.0 + 7, -71},
                                {i * 44.0 - 7, -71}},
                               true),
                         Gold, 3);
         }},
        {"cups",
         [](Canvas& c, const Thing&) {
             for (int i : {-1, 1})
                 c.shape(curve({{i * 20.0 - 15, -178},
                                {i * 20.0 + 15, -178},
                                {i * 20.0 + 8, -156},
                                {i * 20.0 - 8, -156}},
                               true),
                         Gold, 3.4);
             c.stroke({{-20, -164}, {20, -164}}, 3, Seal, 0);
         }},
        {"throne",
         [](Canvas& c, const Thing&) {
             c.shape(box(-116, -26, 232, 26, 3), Color(0x7d211c), 5);
             c.shape(
                 curve({{-74, -30}, {-78, -190}, {-40, -226}, {0, -238}, {40, -226}, {78, -190}, {74, -30}},
                       true),
                 Color(0xb98a3c), 5.5);
             c.shape(curve({{-54, -34}, {-56, -176}, {0, -208}, {56, -176}, {54, -34}}, true),
                     Color(0x8c2f27), 4);
             for (double x : {-92.0, 92.0}) c.shape(box(x - 15, -96, 30, 70, 6), Color(0xb98a3c), 5);
         }},
        {"curtain",
         [](Canvas& c, const Thing&) {
             c.at(0, -PageFoot, 1, [&] {
                 for (int side : {-1, 1})
                     c.shape(curve({{side * 210.0, 44},
                                    {side * 270.0, 60},
                                    {side * 250.0, 210},
                                    {side * 300.0, 350},
                                    {side * 220.0, 350},
                                    {side * 180.0, 190}},
                                   true),
                             Color(0xb5392a), 5);
                 c.seal("囍", 0, 110, 92, Color(0xa8322a));
             });
         }},
        {"altar",
         [](Canvas& c, const Thing&) {
             for (int i = 0; i < 3; ++i)
                 c.shape(box(-120 + i * 24, -22 - i * 22.0, 240 - i * 48, 22), Color(0xd9cfb4), 4.5);
             c.shape(curve({{-30, -104}, {30, -104}, {20, -68}, {-20, -68}}, true), Color(0x6f7f68), 4);
             smoke(c, 0, -106, 0.6);
         }},
        {"incense",
         [](Canvas& c, const Thing&) {
             for (double x : {-17.0, 17.0}) c.shape(box(x - 4, -16, 8, 16), Color(0x8a6a35), 3);
             c.shape(curve({{-32, -58}, {32, -58}, {26, -16}, {-26, -16}}, true), Color(0xb78f4c), 4.5);
             for (int i = -1; i <= 1; ++i)
                 c.stroke({{i * 8.0, -58}, {i * 10.0, -104}}, 3.4, Color(0x8c2f27), 0);
             smoke(c, 0, -104, 0.44);
         }},
        {"tablets",
         [](Canvas& c, const Thing&) {
             for (int i = -1; i <= 1; ++i) {
                 c.shape(box(i * 66.0 - 24, -210 - (i == 0) * 24, 48, 120 + (i == 0) * 24, 9),
                         Color(0x5a2c22), 4.5);
                 c.stroke({{i * 66.0, -190}, {i * 66.0, -112}}, 5, Gold, 0);
             }
             c.shape(box(-130, -90, 260, 18, 3), Color(0x8c3a2e), 4.5);
         }},
        {"seal",
         [](Canvas& c, const Thing&) {
             c.soft({0, -20}, 120, 110, Color(0xf6e0a0, 0.8));
             c.shape(box(-44, -34, 88, 50, 4), Color(0x9fc0a8), 5);
             c.shape(curve({{-30, -34}, {-34, -62}, {0, -84}, {34, -62}, {30, -34}}, true), Color(0x86ab94),
                     5);
             c.fill(box(-44, 8, 88, 9), Seal);
         }},
        {"sun",
         [](Canvas& c, const Thing&) {
             c.soft({0, 0}, 150, 150, Color(0xf2c86a, 0.55));
             c.shape(oval({0, 0}, 46, 46), Color(0xc4452f), 0);
         }},
        {"star",
         [](Canvas& c, const Thing&) {
             c.hair({{0, 0}, {150, -90}}, 20, Color(0xf6ecc8, 0.8));
             c.soft({0, 0}, 60, 60, Color(0xf6ecc8, 0.9));
             for (int i = 0; i < 40; ++i) {
                 Chance k(std::uint64_t(i) + 9);
                 c.fill(oval({k.real(-700, 340), k.real(-130, 130)}, 2, 2), Color(0xf6ecc8));
             }
         }},
        {"arrow",
         [](Canvas& c, const Thing&) {
             c.at(0, 0, 1, 1, 12, [&] {
                 c.stroke({{-90, 0}, {76, 0}}, 7, Ink, 0);
                 c.fill(straight({{104, 0}, {70, -13}, {70, 13}}, true), Ink);
                 for (int i = 0; i < 3; ++i) {
                     c.stroke({{-90 + i * 13.0, 0}, {-108 + i * 13.0, -14}}, 4, Seal, 0);
                     c.stroke({{-90 + i * 13.0, 0}, {-108 + i * 13.0, 14}}, 4, Seal, 0);
                 }
                 for (int i = -1; i <= 1; ++i)
                     c.hair({{-130, i * 16.0}, {-240, i * 20.0}}, 4, Color(0xf2ead6, 0.9));
             });
         }},
        {"ladder",
         [](Canvas& c, const Thing&) {
             c.at(0, 0, 1, 1, 11, [&] {
                 for (double x : {-22.0, 22.0}) {
                     c.stroke({{x, 0}, {x, -260}}, 9, Ink, 0);
                     c.stroke({{x, 0}, {x, -260}}, 5, Color(0xa9825a), 0);
                 }
                 for (int i = 1; i < 9; ++i) c.stroke({{-22, -i * 28.0}, {22, -i * 28.0}}, 6, Ink, 0);
                 person(c, 0, -100, 2.4, Troop::Foot, {0, -1});
                 person(c, 0, -10, 2.4, Troop::Foot, {0, -1});
             });
         }},
        {"scaffold",
         [](Canvas& c, const Thing&) {
             for (double x : {-84.0, 0.0, 84.0}) {
                 c.stroke({{x, 0}, {x, -240}}, 9, Ink, 0);
                 c.stroke({{x, 0}, {x, -240}}, 5, Color(0xa9825a), 0);
             }
             for (int i = 1; i < 4; ++i) c.shape(box(-98, -i * 74.0, 196, 9), Color(0xc29a62), 3.4);
             c.stroke({{-84, -74}, {0, -148}}, 6, Ink, 0);
             person(c, -40, -148, 2.6, Troop::Worker, {1, 1});
         }},
        {"wall-piece", [](Canvas& c, const Thing&) { wall(c, han, -170, 0, 170, 0, 110); }},
        {"city",
         [](Canvas& c, const Thing&) { c.at(-280, -236, 1, [&] { city(c, Culture::Han, 5, false); }); }},
        {"beacon",
         [](Canvas& c, const Thing&) {
             c.shape(straight({{-50, 0}, {-36, -150}, {36, -150}, {50, 0}}, true), han.wall, 5);
             flame(c, 0, -150, 1);
             smoke(c, 0, -200, 1.3);
         }},
        {"rubble",
         [](Canvas& c, const Thing&) {
             for (int i = 0; i < 9; ++i) {
                 double x = -110 + i * 27, h = 22 + (i * 37) % 44;
                 c.shape(straight({{x - 22, 0}, {x - 16, -h}, {x + 9, -h - 9}, {x + 22, 0}}, true),
                         Color(0xb5a684), 4);
             }
         }},
        {"dyke",
         [](Canvas& c, const Thing&) {
             c.shape(straight({{-220, 0}, {-180, -64}, {190, -64}, {230, 0}}, true), Color(0xbfae84), 5);
             for (int r = 0; r < 3; ++r)
                 for (int i = 0; i < 12; ++i)
                     c.stroke({{-190 + i * 32.0 + r % 2 * 14, -12 - r * 17.0},
                               {-170 + i * 32.0 + r % 2 * 14, -12 - r * 17.0}},
                              4, Color(0x7a6a4a), 0);
         }},
        {"weir",
         [](Canvas& c, const Thing&) {
             for (int i = -3; i <= 3; ++i) {
                 c.shape(curve({{i * 58.0 - 28, 0}, {i * 58.0, -66}, {i * 58.0 + 28, 0}}), Color(0xa9825a),
                         4.5);
                 c.stroke({{i * 58.0, -60}, {i * 58.0, 0}}, 4, Ink, 0);
             }
         }},
        {"trench",
         [](Canvas& c, const Thing&) {
             c.shape(curve({{-300, 40}, {-160, -60}, {-70, -150}, {70, -150}, {160, -60}, {300, 40}}, true),
                     Color(0x8a6a46), 5);
             c.fill(curve({{-190, 40}, {-60, -120}, {60, -120}, {190, 40}}, true), Color(0x6b4a30));
         }},
        {"bridge",
         [](Canvas& c, const Thing&) {
             c.shape(joined(curve({{-300, 0}, {0, 26}, {300, 0}}), curve({{300, 16}, {0, 44}, {-300, 16}})),
                     Color(0xa9825a), 4.5);
             for (int i = -7; i <= 7; ++i)
                 c.stroke({{i * 40.0, 22 - i * i * 0.45}, {i * 40.0, -34 - i * i * -0.2}}, 3, Ink, 0);
         }},
        {"waterwheel",
         [](Canvas& c, const Thing&) {
             c.stroke(oval({0, -90}, 88, 88), 11, Ink, 0);
             c.stroke(oval({0, -90}, 88, 88), 6, Color(0xa9825a), 0);
             for (int i = 0; i < 8; ++i) {
                 double a = i * M_PI / 4;
                 c.stroke({{0, -90}, {std::cos(a) * 96, -90 + std::sin(a) * 96}}, 6, Color(0x6b4a30), 0);
             }
         }},
        {"kiln",
         [](Canvas& c, const Thing&) {
             c.shape(curve({{-80, 0}, {-72, -70}, {0, -120}, {72, -70}, {80, 0}}), Color(0xb5734a), 5);
             c.fill(joined(oval({0, -28}, 22, 26, 180, 360), box(-22, -28, 44, 28)), Color(0xe0a041));
             smoke(c, 0, -124, 1);
         }},
        {"cauldron",
         [](Canvas& c, const Thing&) {
             flame(c, 0, 0, 0.8);
             c.shape(curve({{-52, -84}, {52, -84}, {44, -34}, {0, -22}, {-44, -34}}, true), Color(0x4a4f52),
                     5);
             smoke(c, 0, -90, 0.8);
         }},
        {"roof", [](Canvas& c, const Thing&) { roof(c, 0, 0, 130, 80, han.roof); }},
        {"pavilion", [](Canvas& c, const Thing&) { hall(c, han, 0, 0, 90, 1); }},
        {"hut",
         [](Canvas& c, const Thing&) {
             c.shape(box(-80, -96, 160, 96), Color(0xdcc79a), 5);
             c.shape(curve({{-124, -84}, {-50, -170}, {50, -170}, {124, -84}, {0, -92}}, true),
                     Color(0xb58d4e), 5);
             c.fill(box(-24, -74, 48, 74), Ink);
         }},
        {"pagoda", [](Canvas& c, const Thing&) { pagoda(c, han, 0, 0, 62, 6); }},
        {"granary-house",
         [](Canvas& c, const Thing&) {
             c.shape(box(-70, -96, 140, 96), Color(0xe0cfa4), 5);
             c.shape(straight({{-92, -92}, {0, -166}, {92, -92}}, true), Color(0xb58d4e), 5);
         }},
        {"tent", [](Canvas& c, const Thing&) { tent(c, 0, 0, 110, DeepPaper); }},
        {"tents",
         [](Canvas& c, const Thing&) {
             tent(c, -40, -14, 50, DeepPaper);
             tent(c, 40, 0, 54, Color(0xb5655a));
         }},
        {"yurt", [](Canvas& c, const Thing&) { yurt(c, 0, 0, 92, Color(0xeee4cd)); }},
        {"palisade", [](Canvas& c, const Thing&) { palisade(c, -170, 0, 170, 0, 70); }},
        {"terraces",
         [](Canvas& c, const Thing&) {
             for (int i = 0; i < 4; ++i)
                 fields(c, -150 + i * 24, -60 - i * 34.0, 4 - i / 2, 1, 34, std::uint64_t(i));
         }},
        {"mountain", [](Canvas& c, const Thing&) { mountain(c, 0, -100, 130, 190, 9); }},
        {"pine", [](Canvas& c, const Thing&) { pine(c, 0, 0, 6.5); }},
        {"willow", [](Canvas& c, const Thing&) { willow(c, 0, 0, 5); }},
        {"palm",
         [](Canvas& c, const Thing&) {
             c.stroke(curve({{0, 0}, {14, -120}, {4, -220}}), 15, Color(0x7a5638));
             for (int i = 0; i < 7; ++i) {
                 double a = (i * 30 + 180) * M_PI / 180;
                 c.hair(curve({{4, -220},
                               {4 + std::cos(a) * 60, -240 + std::sin(a) * 30},
                               {4 + std::cos(a) * 110, -196 + std::sin(a) * 40}}),
                        22, Color(0x5f7f56));
             }
         }},
        {"plum",
         [](Canvas& c, const Thing&) {
             c.stroke(curve({{0, 0}, {-12, -100}, {-60, -190}}), 15, Color(0x5a4632));
             c.stroke(curve({{-8, -90}, {50, -150}, {70, -210}}), 10, Color(0x5a4632));
             Chance k(3u);
             for (int i = 0; i < 26; ++i)
                 c.shape(oval({k.real(-90, 90), k.real(-220, -110)}, 10, 9), Color(0xc4574c), 2);
         }},
        {"peony",
         [](Canvas& c, const Thing&) {
             for (auto [x, y] : {std::pair{-40.0, -60.0}, {30.0, -90.0}, {60.0, -40.0}}) {
                 c.stroke({{0, 0}, {x, y}}, 6, Wood, 0);
                 for (int i = 0; i < 7; ++i) {
                     double a = i * 0.9;
                     c.shape(oval({x + std::cos(a) * 17, y + std::sin(a) * 15}, 17, 15),
                             Color(i % 2 ? 0xd98a88 : 0xc4574c), 2.6);
                 }
                 c.fill(oval({x, y}, 8, 8), Gold);
             }
         }},
        {"crack",
         [](Canvas& c, const Thing&) {
             Line line = straight({{-330, -70},
                                   {-220, -30},
                                   {-150, -60},
                                   {-60, 0},
                                   {40, -30},
                                   {130, 30},
                                   {260, 0},
                                   {360, 50}});
             c.stroke(line, 36, Ink, 0.3);
             c.stroke(line, 12, Color(0xb5502f), 0.4);
         }},
        {"locusts",
         [](Canvas& c, const Thing&) {
             Chance k(8u);
             for (int i = 0; i < 300; ++i) {
                 Point p{k.real(-480, 480), k.real(-PageFoot, -120)};
                 c.fill(oval(p, 7, 3), Color(0x4a4a26));
                 c.hair({p, p + Point{-8, -7}}, 3.6, Color(0x6f7040));
             }
         }},
        {"dust",
         [](Canvas& c, const Thing&) {
             for (int i = 0; i < 6; ++i)
                 c.soft({i * 60.0 - 100, -30.0 - i % 3 * 16}, 90, 44, Color(0xd9bd84, 0.6));
         }},
        {"mist",
         [](Canvas& c, const Thing&) {
             for (int i = 0; i < 8; ++i)
                 c.soft({i * 130.0 - 460, -60.0 - i % 3 * 40}, 190, 50, Color(0x93a06a, 0.36));
         }},
        {"broken-cage",
         [](Canvas& c, const Thing&) {
             for (int i = 0; i < 7; ++i)
                 if (i != 3 && i != 4) {
                     c.stroke({{-78 + i * 26.0, 0}, {-78 + i * 26.0, -150}}, 11, Ink, 0);
                     c.stroke({{-78 + i * 26.0, 0}, {-78 + i * 26.0, -150}}, 6, Color(0x8f6642), 0);
                 }
             for (double y : {-6.0, -150.0}) c.shape(box(-92, y - 8, 184, 14), Color(0x8f6642), 4);
             c.at(30, -60, 1, 1, 50, [&] { c.stroke({{0, 30}, {0, -50}}, 10, Ink, 0); });
         }},
        {"halberd",
         [](Canvas& c, const Thing&) {
             c.stroke({{0, 0}, {0, -230}}, 10, Ink, 0);
             c.stroke({{0, 0}, {0, -230}}, 5, Color(0x8c2f27), 0);
             c.shape(straight({{-9, -226}, {0, -286}, {9, -226}}, true), Color(0xd5d8d0), 4);
             c.shape(curve({{8, -232}, {40, -246}, {44, -204}, {34, -172}, {30, -206}, {8, -208}}, true),
                     Color(0xd5d8d0), 4);
         }},
        {"well",
         [](Canvas& c, const Thing&) {
             for (double x : {-46.0, 46.0}) {
                 c.stroke({{x, -20}, {x, -150}}, 8, Ink, 0);
                 c.stroke({{x, -20}, {x, -150}}, 4, Color(0xa9825a), 0);
             }
             roof(c, 0, -146, 72, 34, han.roof);
             c.stroke({{0, -140}, {0, -70}}, 3, Ink, 0);
             c.shape(box(-13, -76, 26, 24, 3), Color(0x8f6642), 3.4);
             c.shape(curve({{-60, -44}, {60, -44}, {54, 0}, {-54, 0}}, true), Color(0xb5b1a2), 5);
             c.shape(oval({0, -46}, 60, 13), Ink, 4);
         }},
        {"patient",
         [](Canvas& c, const Thing&) {
             c.shape(box(-150, -22, 300, 22, 4), Color(0x8c3a2e), 5);
             c.shape(box(-136, -56, 70, 34, 12), Color(0xf0e8d4), 4);
             c.shape(oval({-92, -66}, 23, 20), Color(0xe6bf95), 4.5);
             c.shape(curve({{-112, -72}, {-106, -92}, {-84, -92}, {-72, -76}, {-92, -82}}, true),
                     Color(0x2a2623), 3);
             for (double x : {-100.0, -86.0}) c.stroke({{x - 4, -66}, {x + 4, -66}}, 2.6, Ink, 0);
             c.shape(curve({{-70, -24}, {-74, -62}, {-20, -80}, {90, -62}, {140, -54}, {142, -24}}, true),
                     Color(0x5f7f86), 5);
             c.stroke(curve({{-20, -76}, {-10, -50}, {-16, -26}}), 3, Ink.faded(0.6));
         }},
        {"slips",
         [](Canvas& c, const Thing&) {
             for (int r = 0; r < 3; ++r)
                 for (int i = 0; i < 3 - r; ++i) {
                     double x = (i - (2 - r) / 2.0) * 44;
                     c.shape(oval({x, -16 - r * 29.0}, 21, 16), Color(0xd9c08a), 3.6);
                     c.stroke(oval({x, -16 - r * 29.0}, 11, 8), 2.6, Color(0x7a5a30), 0);
                 }
         }},
        {"drum",
         [](Canvas& c, const Thing&) {
             c.shape(box(-60, -126, 120, 92, 18), Color(0xa8322a), 5);
             c.shape(oval({0, -126}, 60, 20), Color(0xf0e6cf), 5);
             for (int i = -2; i <= 2; ++i) c.fill(oval({i * 26.0, -96 + std::abs(i) * -3.0}, 4, 4), Gold);
             for (double x : {-44.0, 44.0}) c.stroke({{x, -36}, {x * 1.2, 0}}, 9, Ink, 0);
         }},
    };
    return all;
}

} // namespace art
