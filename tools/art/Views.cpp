#include "Figures.h"
#include "Pictures.h"
#include <cmath>
#include <map>
#include <utility>

// Views of a place: a landscape 960 x 480 with the place in it, richer with each level. Over a city's view
// stand its fields, markets, workshops and troops, so that its growth can be seen.
namespace art {

static void land(Canvas& c, int kind, std::uint64_t seed) {
    c.wash(box(0, 0, 960, 480), Color(0xe6e2d0), Color(0xd9cda0));
    Chance chance(seed);
    for (int i = 0; i < 12; ++i)
        c.soft({chance.real(0, 960), chance.real(200, 480)}, 220, 60,
               Color(i % 2 ? 0xb9c288 : 0xe0c68a, 0.35));
    range(c, -40, 1000, 232, kind == 2 ? 190 : 130, seed);
    for (int i = 0; i < 4; ++i) c.soft({chance.real(0, 960), 236}, 260, 26, Color(0xf2ead6, 0.85));
    for (int i = 0; i < 26; ++i) pine(c, chance.real(0, 960), chance.real(246, 300), chance.real(0.9, 1.6));
}

static void flock(Canvas& c, double x, double y, bool ox) { // a sheep or an ox that grazes
    Color coat(ox ? 0x8f6642 : 0xf0e6cf);
    double s = ox ? 1.4 : 1;
    for (double d : {-12.0, -6.0, 8.0, 13.0}) c.stroke({{x + d * s, y - 8 * s}, {x + d * s, y}}, 4, Ink, 0);
    c.shape(curve({{x - 19 * s, y - 14 * s},
                   {x - 10 * s, y - 24 * s},
                   {x + 6 * s, y - 24 * s},
                   {x + 17 * s, y - 16 * s},
                   {x + 12 * s, y - 6 * s},
                   {x - 14 * s, y - 6 * s}},
                  true),
            coat, 3);
    c.shape(oval({x + 22 * s, y - 11 * s}, 7 * s, 5.4 * s), ox ? coat : Ink, 2.6);
    if (ox) c.stroke(oval({x + 24 * s, y - 20 * s}, 7, 8, 20, 160), 3.4, Color(0xf0e6cf));
}

/// What people travel to see: a lake with its islands, a holy mountain, an old king's mound.
static void sight(Canvas& c, const std::string& kind, int level) {
    Build b;
    if (kind == "lake") {
        waves(c, curve({{-20, 268}, {300, 252}, {640, 262}, {980, 250}, {980, 500}, {-20, 500}}, true));
        for (auto [x, y, half] : {std::tuple{250.0, 316.0, 118.0}, {700.0, 296.0, 74.0}})
            c.shape(curve({{x - half, y},
                           {x - half * 0.5, y - half * 0.36},
                           {x + half * 0.3, y - half * 0.42},
                           {x + half, y},
                           {x, y + half * 0.14}},
                          true),
                    Color(0xa8b183), 3);
        pagoda(c, b, 226, 288, 24, 3 + level / 4);
        for (double x : {166.0, 286.0, 318.0}) pine(c, x, 304, 1.8);
        for (double x : {670.0, 712.0}) pine(c, x, 282, 1.3);
        boat(c, Boat::Junk, 490, 352, 0.8), boat(c, Boat::Raft, 640, 420, 0.8);
        boat(c, Boat::Junk, 866, 312, 0.4);
        c.shape(curve({{-20, 424}, {110, 404}, {250, 430}, {330, 490}, {-20, 500}}, true), Color(0xb9b47c),
                3);
        hall(c, b, 112, 424, 46, 2), willow(c, 226, 450, 3.2);
    } else if (kind == "peak") {
        range(c, -60, 1020, 330, 170, 17, Color(0x9aaaa6));
        mountain(c, 250, 420, 210, 260, 5), mountain(c, 740, 424, 230, 290, 12);
        mountain(c, 490, 446, 270, 410, 3, Color(0x6f9484));
        for (int i = 0; i < 22; ++i) { // the stairs of the pilgrims
            double x = 470 + std::sin(i * 0.5) * 26, y = 440 - i * 10.0;
            c.stroke({{x - 13 + i * 0.4, y}, {x + 13 - i * 0.4, y - 2}}, 4, Color(0xeee5cc), 0);
        }
        c.at(462, 222, 0.8, [&] { hall(c, b, 0, 0, 40, 2); });
        gate(c, b, 474, 458, 34, 26, 1);
        for (double x : {90.0, 180.0, 330.0, 610.0, 700.0, 860.0}) pine(c, x, 452, 2.6 + level * 0.06);
        cloud(c, 300, 240, 1.3), cloud(c, 640, 190, 1.5), cloud(c, 800, 300, 1.1);
    } else {
        c.shape(curve({{180, 392}, {250, 292}, {380, 232}, {580, 232}, {710, 292}, {780, 392}}),
                Color(0xa8b183), 4);
        c.fill(curve({{560, 236}, {700, 290}, {776, 390}, {600, 390}}, true), Color(0x6f7f68, 0.4));
        for (int i = 0; i < 9; ++i) pine(c, 236 + i * 61, 372 - 92 * std::sin((i + 0.6) / 9.2 * 3.14), 2);
        c.fill(straight({{452, 392}, {508, 392}, {580, 490}, {380, 490}}, true), Color(0xe6d7b0));
        hall(c, b, 480, 396, 62, 1 + level / 6);
        for (int side : {-1, 1})
            for (int i = 0; i < 3; ++i) { // stone guards along the way
                double x = 480 + side * (92 + i * 62.0), y = 420 + i * 22.0;
                c.shape(box(x - 8, y - 40, 16, 36, 5), Color(0xb9b5a6), 3);
                c.shape(oval({x, y - 47}, 8, 9), Color(0xc7c3b4), 3);
                c.shape(box(x - 14, y - 6, 28, 9, 2), Color(0xa9a596), 3);
            }
        for (double x : {70.0, 130.0, 840.0, 900.0}) pine(c, x, 440, 3.2);
    }
}

static void view(Canvas& c, const std::string& kind, int level) {
    Build b;
    std::uint64_t seed = 7 + kind.size();
    Chance chance(seed);
    bool water = kind == "port" || kind == "river" || kind == "fishery" || kind == "navy" || kind == "island";
    land(c, kind == "pass" || kind == "mine" || kind == "temple" ? 2 : 0, seed);
    if (kind == "lake" || kind == "peak" || kind == "tomb") return sight(c, kind, level);
    auto houses = [&](int count, double from, double to, double y) {
        for (int i = 0; i < count; ++i)
            house(c, b, from + (i + 0.5) * (to - from) / count + chance.real(-10, 10),
                  y + chance.real(-10, 16), chance.real(1.7, 2.2));
    };
    if (water)
        waves(c, curve({{-20, 372}, {200, 356}, {480, 376}, {760, 352}, {980, 370}, {980, 500}, {-20, 500}},
                       true));
    if (kind == "city") {
        c.at(60, 1, 1.5, [&] { city(c, Culture::Han, level, false); });
        c.fill(curve({{455, 352}, {505, 352}, {580, 490}, {380, 490}}, true), Color(0xe6d7b0));
        return;
    }
    if (kind == "pass" || kind == "ruin") {
        c.at(200, 110, 3, [&] { pass(c, b, kind == "ruin"); });
        for (int i = 0; i < level / 2; ++i) tent(c, 220 + i * 90, 470, 22, DeepPaper);
        return;
    }
    if (kind == "mine") {
        mountain(c, 600, 400, 250, 280, 11, Color(0x8a8268));
        c.shape(joined(oval({560, 360}, 40, 52, 180, 360), box(520, 360, 80, 46)), Ink, 8, Color(0x8f6642));
        for (int i = 0; i < level; ++i)
            c.shape(oval({400 + i * 17.0, 412 + i % 3 * 9.0}, 12, 9), Color(i % 3 ? 0x8d8a80 : 0xb5734a),
                    2.6);
        houses(2 + level / 3, 120, 380, 400);
        return;
    }
    if (kind == "camp" || kind == "drill" || kind == "navy" || kind == "school") {
        c.at(-82, -56, 2, [&] {
            camp(c,
                 kind == "navy"     ? "L31"
                 : kind == "school" ? "L26"
                 : kind == "drill"  ? "L21"
                                    : "L20",
                 level);
        });
        return;
    }
    if (kind == "temple") {
        for (int i = 0; i < 3; ++i)
            c.shape(box(330 - i * -18, 396 - i * 12.0, 320 - i * 36, 13), Color(0xe2d6ba), 3);
        hall(c, b, 490, 372, 92, level > 5 ? 3 : 2);
        pagoda(c, b, 250, 400, 36, 3 + level / 3);
        for (double x : {150.0, 720.0, 800.0}) pine(c, x, 420, 3.4);
        return;
    }
    if (kind == "works") {
        for (int i = 0; i < 2 + level / 3; ++i) {
            double x = 180 + i * 150;
            c.shape(curve({{x - 52, 400}, {x - 48, 352}, {x, 322}, {x + 48, 352}, {x + 52, 400}}),
                    Color(0xb5734a), 4);
            c.fill(joined(oval({x, 382}, 15, 18, 180, 360), box(x - 15, 382, 30, 18)), Color(0xd98a3a));
            smoke(c, x, 316, 0.8);
        }
        houses(3, 560, 900, 420);
        return;
    }
    if (kind == "pasture") {
        fields(c, 100, 330, 8, 2, 34, 5);
        for (int i = 0; i < 3 + level; ++i)
            flock(c, 90 + i * 820.0 / (3 + level) + chance.real(-20, 20), chance.real(420, 466), i % 3 == 0);
        houses(3, 620, 900, 330);
        return;
    }
    if (kind == "saltern") { // brine dries in its pans, and is raked into heaps
        for (int i = 0; i < 2 + level / 3; ++i) {
            const double x = 590 + i * 92, y = 318 + i % 2 * 14;
            house(c, b, x, y, 1.9), smoke(c, x + 8, y - 44, 0.4);
        }
        for (int row = 0; row < 3; ++row)
            for (int i = 0; i < 8; ++i) {
                const double x = 66 + i * 112 - row * 20, y = 344 + row * 42;
                c.shape(straight({{x, y}, {x + 98, y}, {x + 86, y + 32}, {x - 16, y + 32}}, true),
                        (i + row) % 3 ? Color(0xb9cdca) : Color(0xeef0ea), 3, Bank);
            }
        for (int i = 2 + level; i >= 0; --i) {
            const double x = 86 + i % 8 * 54 + i / 8 * 27, y = 330 - i / 8 * 12;
            c.shape(curve({{x - 26, y}, {x - 10, y - 26}, {x, y - 32}, {x + 10, y - 26}, {x + 26, y}}),
                    Color(0xf6f3ea), 3);
        }
        for (double x : {248.0, 700.0}) person(c, x, 424, 1.1, Troop::Porter, {1, 1});
        return;
    }
    if (kind == "farm") {
        fields(c, 90, 320, 9, 4, 36, 9, level > 5);
        houses(2 + level / 3, 560, 900, 318);
        willow(c, 80, 330, 3);
        return;
    }
    // port, river town, fishery, island, town, market, village
    double ground = water ? 352 : 410;
    if (kind == "town" || kind == "market") wall(c, b, 120, ground - 50, 840, ground - 50, 26);
    houses(3 + level / 2, 130, 840, ground - 36);
    houses(3 + level / 2, 100, 860, ground);
    if (level >= 4) hall(c, b, 480, ground - 8, 58, level >= 8 ? 2 : 1);
    if (kind == "market")
        for (int i = 0; i < 6; ++i) {
            double x = 170 + i * 122;
            c.shape(straight({{x - 34, 432}, {x - 24, 406}, {x + 24, 406}, {x + 34, 432}}, true),
                    i % 2 ? Seal : DeepPaper, 3);
            c.stroke({{x - 28, 432}, {x - 28, 462}}, 4, Ink, 0);
            c.stroke({{x + 28, 432}, {x + 28, 462}}, 4, Ink, 0);
        }
    if (kind == "town") {
        wall(c, b, 90, ground + 36, 400, ground + 36, 32);
        wall(c, b, 560, ground + 36, 870, ground + 36, 32);
        gate(c, b, 480, ground + 38, 62, 44, level > 5 ? 2 : 1);
    }
    if (kind == "village") {
        fields(c, 250, 430, 8, 1, 30, 4);
        willow(c, 110, 430, 2.6);
    }
    if (water)
        for (int i = 0; i < 1 + level / 3; ++i)
            boat(c,
                 i == 1 && level > 7 ? Boat::Tower
                 : kind == "fishery" ? Boat::Raft
                                     : Boat::Junk,
                 200 + i * 240, 430 + i % 2 * 18, 0.9);
}

/// What grows with a city stands over its view: one small picture a kind, set down as often as the figure
/// says.
struct Sign {
    const char* part;    ///< name by which the panel steps it
    const char* picture; ///< shown once less than the frame's number
    int frames;
    double x, y, stepX; ///< of the first one's foot; the next ones beside it
    int row;            ///< how many stand in a row
};
static constexpr Sign signs[] = {
    {"chengFang", "guard", 6, 340, 324, 70, 6}, {"renKou01", "home", 6, 26, 372, 46, 6},
    {"renKou02", "home", 4, 934, 372, -46, 4},  {"renKou03", "home", 2, 310, 376, 46, 2},
    {"nongYe", "plot", 10, 40, 412, 66, 5},     {"gongYe", "kiln", 8, 936, 420, -50, 4},
    {"shangYe01", "stall", 3, 590, 394, 76, 3}, {"shangYe02", "merchant", 5, 570, 424, 36, 5},
    {"shangYe03", "camel", 7, 580, 468, 54, 7}, {"minSheng", "folk", 5, 440, 400, 26, 5},
    {"zhiAn", "riot", 2, 330, 280, 0, 1},       {"che", "chariot", 2, 90, 474, 0, 1},
    {"qibing", "riders", 2, 190, 474, 0, 1},    {"tounu", "thrower", 2, 290, 474, 0, 1},
    {"gongnu", "archers", 2, 380, 474, 0, 1}};

static void sign(Canvas& c, const std::string& name) { // 120 x 100, standing on (60, 88)
    static const Build han;
    double x = 60, y = 88;
    if (name == "home") house(c, han, x, y, 1.5);
    if (name == "guard") person(c, x, y, 0.9, Troop::Spear, {1, 1});
    if (name == "plot") fields(c, 34, 66, 1, 1, 34, 5, true);
    if (name == "folk") actor(c, x, y, 0.5, "woman");
    if (name == "merchant") actor(c, x, y, 0.55, "merchant", Pose::Stand, true);
    if (name == "camel") {
        camel(c, x, y, 0.85, {-1, 0});
        c.shape(box(x - 12, y - 34, 24, 12, 3), Color(0xa8553f), 2);
    }
    if (name == "kiln") {
        c.shape(curve({{x - 24, y}, {x - 22, y - 24}, {x, y - 38}, {x + 22, y - 24}, {x + 24, y}}),
                Color(0xb5734a), 2.6);
        c.fill(joined(oval({x, y - 9}, 7, 8, 180, 360), box(x - 7, y - 9, 14, 9)), Color(0xe0a041));
        smoke(c, x, y - 38, 0.3);
    }
    if (name == "stall") {
        c.shape(box(x - 27, y - 16, 54, 16), Color(0xa9825a), 2.6);
        for (int i = -1; i <= 1; ++i)
            c.shape(oval({x + i * 15.0, y - 19}, 7, 5), Color(i ? 0xd3b375 : 0x8c2f27), 2);
        for (double d : {-25.0, 25.0}) c.stroke({{x + d, y}, {x + d, y - 44}}, 3, Ink, 0);
        c.shape(straight({{x - 34, y - 40}, {x - 24, y - 58}, {x + 24, y - 58}, {x + 34, y - 40}}, true),
                Color(0xa8553f), 2.6);
    }
    if (name == "riot") {
        smoke(c, x, y - 20, 0.7);
        flame(c, x - 22, y, 0.7);
        flame(c, x + 18, y - 4, 0.9);
    }
    if (name == "chariot") fighter(c, x, y, 0.95, Troop::Chariot, {1, 0});
    if (name == "riders") troop(c, x, y, 0.85, Troop::Horse, {1, 0}, 3);
    if (name == "thrower") fighter(c, x + 10, y, 0.95, Troop::Thrower, {1, 0});
    if (name == "archers") troop(c, x, y, 0.9, Troop::Bow, {1, 0}, 3);
}

static void addSigns(Jobs& jobs, MovieText& text) {
    static bool drawn = false;
    bool first = !std::exchange(drawn, true);
    std::map<std::string, bool> done;
    for (const Sign& s : signs) {
        std::string picture = Story + "swfs/city/sign-" + s.picture + ".png";
        text.part(1, std::string("movie #") + s.part + " play=no");
        for (int frame = 1; frame <= s.frames; ++frame) {
            text.part(2, "frame");
            for (int i = 0; i < frame - 1; ++i)
                text.picture(3, picture, s.x + i % s.row * s.stepX - 60, s.y + i / s.row * 34 - 88);
        }
        if (first && !std::exchange(done[picture], true))
            jobs.picture(picture, 120, 100, s.picture,
                         [name = std::string(s.picture)](Canvas& c) { sign(c, name); });
    }
}

void addViews(Jobs& jobs) {
    jobs.drawnBy({"Scenery.cpp", "Figures.cpp", "Views.cpp", "Places.cpp"});
    static const std::map<std::string, std::string> buildings = {
        {"city", "city"},    {"B2", "river"},     {"B4", "port"},     {"B5", "pass"},
        {"B7", "pasture"},   {"B30", "temple"},   {"B52", "temple"},  {"B63", "city"},
        {"B69", "village"},  {"B70", "fishery"},  {"B77", "farm"},    {"B101", "market"},
        {"B106", "saltern"}, {"B107", "camp"},    {"B108", "drill"},  {"B109", "farm"},
        {"B110", "drill"},   {"B111", "pasture"}, {"B112", "works"},  {"B113", "school"},
        {"B114", "temple"},  {"B115", "works"},   {"B116", "temple"}, {"B117", "works"},
        {"B118", "navy"},    {"B121", "temple"},  {"B122", "lake"},   {"B123", "peak"},
        {"B124", "tomb"},    {"B129", "island"},  {"B200", "ruin"},   {"B301", "temple"},
        {"B302", "drill"},   {"B303", "drill"},   {"B400", "town"},   {"B401", "farm"},
        {"B500", "pass"},    {"B998", "port"},    {"B999", "market"}, {"village", "village"},
        {"mine", "mine"}};
    std::map<std::string, std::string> all = buildings;
    for (int i : {1, 2, 3, 4, 6, 7, 8, 9}) {
        all["B20" + std::to_string(i)] = "ruin";
        all["B21" + std::to_string(i)] = "pass";
    }
    std::map<std::string, bool> drawn;
    for (const auto& [code, kind] : all) {
        MovieText text;
        text.part(1, "movie #lv play=no");
        for (int level = 1; level <= 10; ++level) {
            int shown = kind == "city" ? level : (level + 2) / 3 * 3;
            std::string picture = Story + "swfs/city/" + kind + "-" + std::to_string(shown) + ".jpg";
            text.part(2, "frame").picture(3, picture);
            if (!std::exchange(drawn[picture], true))
                jobs.picture(picture, 960, 480, kind + std::to_string(shown),
                             [kind = kind, shown](Canvas& c) { view(c, kind, shown); });
        }
        if (kind == "city") addSigns(jobs, text);
        jobs.text(Story + "swfs/city/" + code + ".movie", text.str());
    }
}

} // namespace art
