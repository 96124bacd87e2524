#include "Figures.h"
#include "Pictures.h"
#include <map>
#include <utility>

namespace art {

/// What befell a city, drawn over it; the order is that of the city's events E2 to E14.
static void state(Canvas& c, int event) {
    Chance chance(std::uint64_t(event) * 977);
    switch (event) {
    case 3:
        for (double x : {170.0, 300.0, 392.0}) {
            flame(c, x, 205 - chance.real(0, 24), 0.5);
            smoke(c, x, 170, 0.5);
        }
        break;
    case 4:
        fields(c, 120, 250, 5, 2, 15, 4, true);
        fields(c, 330, 250, 5, 2, 15, 9, true);
        break;
    case 5:
        waves(c,
              curve({{70, 236},
                     {180, 222},
                     {300, 230},
                     {420, 220},
                     {495, 240},
                     {470, 284},
                     {300, 296},
                     {110, 286}},
                    true),
              Color(0x8fb0b4, 0.9));
        break;
    case 6:
        for (double x : {150.0, 280.0, 400.0}) {
            Line crack = straight({{x, 196}, {x + 16, 214}, {x - 2, 228}, {x + 22, 246}, {x + 6, 270}});
            c.stroke(crack, 7, Ink);
            c.stroke(crack, 2, Color(0xb06a3a));
        }
        break;
    case 7:
        for (int i = 0; i < 90; ++i) {
            Point p{chance.real(90, 470), chance.real(110, 230)};
            c.fill(oval(p, 3.4, 1.5), Color(0x4a4a26));
            c.stroke({p, p + Point{-4, -3}}, 1, Color(0x4a4a26), 0);
        }
        break;
    case 8:
        for (int i = 0; i < 5; ++i)
            c.stroke(curve({{110, 90.0 + i * 24},
                            {220, 76.0 + i * 24},
                            {330, 96.0 + i * 24},
                            {420 + i * 8.0, 78.0 + i * 24},
                            {400 + i * 8.0, 62.0 + i * 24}}),
                     4, Color(0x51605f, 0.8));
        cloud(c, 210, 92, 1, Color(0xa9b0aa));
        cloud(c, 350, 84, 1.1, Color(0x9aa39f));
        break;
    case 9:
        for (int i = 0; i < 9; ++i)
            c.soft({chance.real(120, 440), chance.real(150, 240)}, 62, 24, Color(0x7c8a52, 0.4));
        for (double x : {180.0, 380.0}) banner(c, x, 240, 50, Color(0xe9e2d0), "疫");
        break;
    case 10:
        for (int i = 0; i < 5; ++i) {
            double x = 150 + i * 62;
            c.stroke({{x, 262}, {x + 3, 232}}, 3, Ink, 0);
            flame(c, x + 3, 236, 0.22);
        }
        smoke(c, 260, 190, 0.7);
        break;
    case 11:
        for (int row = 0; row < 3; ++row) // a heap beside the gate: the city's name stands before it
            for (int i = 0; i < 3 - row; ++i) {
                double x = 96 + i * 30 + row * 15, y = 262 - row * 20;
                c.shape(
                    curve({{x - 10, y}, {x - 14, y - 18}, {x, y - 28}, {x + 14, y - 18}, {x + 10, y}}, true),
                    Color(0xd3b375), 2.4);
                c.stroke({{x - 7, y - 22}, {x + 7, y - 22}}, 2, Seal, 0);
            }
        break;
    case 12:
        for (double x : {190.0, 372.0}) banner(c, x, 262, 60, Jade, "学");
        break;
    case 13:
        mountain(c, 452, 264, 44, 62, 5, Color(0x9a8a5a));
        c.fill(joined(oval({452, 250}, 10, 12, 180, 360), box(442, 250, 20, 13)), Ink);
        for (int i = 0; i < 6; ++i) c.shape(oval({430 + i * 9.0, 268 - i % 2 * 5.0}, 5, 4), Gold, 1.6);
        break;
    case 14:
        pagoda(c, buildOf(Culture::Han), 152, 268, 22, 4); // the flag flies at the right
        smoke(c, 184, 262, 0.24);
        break;
    }
}

static void relay(Canvas& c) { // a post station: a house, a horse trough, a flag
    Build b;
    shadow(c, 113, 118, 70, 16);
    palisade(c, 50, 100, 176, 100, 10);
    hall(c, b, 113, 112, 32, 1);
    house(c, b, 66, 116);
    house(c, b, 164, 116);
    c.shape(box(94, 124, 40, 8, 2), Color(0x8f6642), 2);
    banner(c, 182, 124, 54, Color(0xb98a52), "驿");
}

/// The nine works that a state runs: what they make lies before the hall.
static void stateWorks(Canvas& c, const std::string& look,
                       const std::function<void(double, double, bool)>& kiln) {
    Build b;
    double y = 110;
    hall(c, b, 88, y - 6, 32, 1);
    if (look == "L43") // tea in rows along the slope
        for (int row = 2; row >= 0; --row)
            for (int i = 0; i < 8 - row; ++i) {
                Color leaf(i % 3 ? 0x6f8a4c : 0x7f9a58);
                c.shape(oval({138 + i * 13.0 + row * 6, y + 4 - row * 12.0}, 7, 5.6), leaf, 1.8);
            }
    if (look == "L44") { // beds of herbs and a rack on which they dry
        fields(c, 140, y - 14, 4, 2, 13, 7);
        for (int i = 0; i < 9; ++i)
            c.hair({{140 + i * 9.0, y - 40}, {137 + i * 9.0, y - 26}}, 5, Color(i % 2 ? 0x7d9a55 : 0x9c6a7a));
        c.stroke({{132, y - 41}, {220, y - 41}}, 2.6, Ink, 0);
        for (double x : {134.0, 218.0}) c.stroke({{x, y - 41}, {x, y - 16}}, 2.6, Ink, 0);
    }
    if (look == "L45") { // heaps of salt behind the pans of brine
        for (double x : {150.0, 178.0, 206.0})
            c.shape(straight({{x - 13, y - 16}, {x, y - 38}, {x + 13, y - 16}}, true), Color(0xf6f3ea), 2);
        for (int i = 0; i < 4; ++i) {
            double x = 136 + i * 24;
            c.shape(straight({{x, y - 12}, {x + 20, y - 12}, {x + 15, y + 5}, {x - 6, y + 5}}, true), Water,
                    2);
        }
    }
    if (look == "L46" || look == "L47") { // a furnace, ore and what comes of it
        Color metal(look == "L46" ? 0x6d7478 : 0xb87a48);
        kiln(150, 1.15, true);
        for (int i = 0; i < 3; ++i) c.shape(box(188, y - 22 - i * 7.0, 32, 6), metal.lighter(0.25), 1.7);
        for (int i = 0; i < 5; ++i) c.shape(oval({186 + i * 9.0, y - 3 - i % 2 * 6.0}, 6, 5), metal, 1.8);
    }
    if (look == "L48") { // horses behind a fence
        for (int i = 0; i < 3; ++i)
            horse(c, 150 + i * 29, y - 6 + i % 2 * 6, 0.66, {i % 2 ? -1 : 1, 0},
                  Color(i == 1 ? 0xb9a88a : 0x7a4a34));
        for (double d : {0.0, 8.0}) c.stroke({{126, y + d}, {232, y + d}}, 2.4, Color(0x6b4a30), 0);
        for (int i = 0; i < 8; ++i)
            c.stroke({{129 + i * 14.0, y - 5}, {129 + i * 14.0, y + 12}}, 2.6, Ink, 0);
    }
    if (look == "L49") { // standing and felled timber
        for (int i = 0; i < 6; ++i) pine(c, 138 + i * 17, y - 16 + i % 2 * 6, 1.3);
        for (double x : {148.0, 190.0})
            for (auto [dx, dy] : {std::pair{0.0, 0.0}, {13.0, 0.0}, {26.0, 0.0}, {6.5, -11.0}, {19.5, -11.0}})
                c.shape(oval({x + dx, y - 2 + dy}, 6.5, 6.5), Color(0xc29a62), 2);
    }
    if (look == "L50") { // a pond, and nets hung up beside it
        waves(c, oval({180, y - 2}, 50, 17));
        c.stroke(oval({180, y - 2}, 50, 17), 2.2, Bank, 0);
        boat(c, Boat::Raft, 174, y - 3, 0.38);
        c.stroke({{196, y - 44}, {230, y - 44}}, 2.6, Ink, 0);
        for (int i = 0; i < 6; ++i)
            c.stroke(curve({{199 + i * 5.6, y - 44}, {197 + i * 5.6, y - 32}, {202 + i * 5.6, y - 22}}), 1.8,
                     SoftInk);
    }
    if (look == "L51") { // a vat of pulp, sheets drying on their boards
        c.shape(box(132, y - 15, 38, 17, 2), Color(0x8f6642), 2.2);
        c.fill(box(136, y - 13, 30, 5), Color(0xf1ead8));
        for (int i = 0; i < 4; ++i) c.shape(box(178 + i * 13.0, y - 32, 11, 30), Color(0xf6f1e2), 1.8);
    }
}

static void works(Canvas& c,
                  const std::string& look) { // kilns, looms, barracks: a yard with what is made in it
    Build b;
    double x = 143, y = 110;
    shadow(c, x, y + 2, 96, 20);
    auto kiln = [&](double px, double s, bool burns) {
        c.shape(curve({{px - 26 * s, y},
                       {px - 24 * s, y - 22 * s},
                       {px, y - 36 * s},
                       {px + 24 * s, y - 22 * s},
                       {px + 26 * s, y}}),
                Color(0xb5734a), 2.6);
        c.fill(
            joined(oval({px, y - 8 * s}, 8 * s, 9 * s, 180, 360), box(px - 8 * s, y - 8 * s, 16 * s, 8 * s)),
            burns ? Color(0xd98a3a) : Ink);
        smoke(c, px, y - 38 * s, 0.32 * s);
    };
    if (look == "L28") {
        kiln(100, 1, true);
        kiln(166, 1.1, true);
        for (int r = 0; r < 3; ++r)
            for (int i = 0; i < 5 - r; ++i)
                c.shape(box(194 + i * 11.0 + r * 5.5, y - 7 - r * 7.0, 10, 6.5), Color(0x8d9a94), 1.6);
    } else if (look == "L30") {
        kiln(110, 1.1, true);
        house(c, b, 170, y);
        for (int i = 0; i < 4; ++i)
            c.shape(curve({{192 + i * 15.0, y},
                           {188 + i * 15.0, y - 8},
                           {194 + i * 15.0, y - 15},
                           {200 + i * 15.0, y - 15},
                           {206 + i * 15.0, y - 8},
                           {202 + i * 15.0, y}},
                          true),
                    Color(0xb5734a), 2);
    } else if (look == "L25") {
        hall(c, b, 130, y - 4, 40, 1);
        house(c, b, 76, y);
        for (int i = 0; i < 4; ++i) {
            double px = 186 + i * 15;
            c.stroke({{px, y}, {px, y - 34}}, 2, Ink, 0);
            c.shape(curve({{px, y - 34}, {px + 13, y - 30}, {px + 11, y - 8}, {px, y - 6}}, true),
                    i % 2 ? Seal : Jade, 1.8);
        }
    } else stateWorks(c, look, kiln);
}

/// The offices of far trade: a hall of the state, and before it what brings the goods.
static void tradeOffice(Canvas& c, bool sea) {
    Build b;
    b.roof = sea ? Color(0x4b6f6c) : Color(0x8a5a3c);
    double y = 112;
    shadow(c, 143, y + 2, 128, 24);
    wall(c, b, 44, y - 34, 178, y - 34, 12);
    hall(c, b, 112, y - 12, 44, 2);
    house(c, b, 50, y - 2, 1.1);
    banner(c, 172, y - 2, 74, sea ? Color(0x3f6f63) : Color(0xa8322a), "市");
    if (sea) {
        Line dock = oval({206, y - 2}, 62, 22);
        waves(c, dock);
        c.stroke(joined(dock, {dock.front()}), 2.2, Bank, 0);
        c.shape(straight({{136, y - 6}, {190, y - 6}, {186, y + 5}, {138, y + 5}}, true), Color(0xb08a58),
                2.4);
        boat(c, Boat::Junk, 218, y + 4, 0.52);
    } else
        for (int i = 0; i < 3; ++i) camel(c, 196 + i * 27.0, y - 8 + i % 2 * 10, 0.72, {-1, 0});
    for (int i = 0; i < 4; ++i)
        c.shape(box(86 + i * 13.0, y - 5 - i % 2 * 3, 12, 10 + i % 2 * 3, 2),
                Color(i % 2 ? 0xc29a62 : 0xa8553f), 2);
}

void camp(Canvas& c, const std::string& look, int level) { // tents, racks, a drilling ground
    double front = 238;
    shadow(c, 280, front - 20, 210, 52);
    c.fill(straight({{110, 160}, {84, front}, {476, front}, {450, 160}}, true), Color(0xd3bd8a));
    palisade(c, 110, 162, 450, 162, 15);
    Color cloth(look == "L31" ? 0x8fb0b4 : look == "L22" ? 0xd3bd7c : look == "L20" ? 0xb5655a : 0xe0d2ac);
    for (int row = 0; row < 3; ++row)
        for (int i = 0; i < 4 + level / 3; ++i) {
            double x = 130 + (i + 0.5) * 300 / (4 + level / 3) + row * 3;
            if (std::abs(x - 280) < 44 && row < 2) continue;
            tent(c, x, 186 + row * 21.0, 15, i % 3 ? cloth : cloth.darker(0.15));
        }
    if (look == "L22" || look == "L24") fields(c, 230, 180, 4, 2, 15, 3, look == "L22");
    else hall(c, buildOf(Culture::Han), 280, 202, 34, level > 5 ? 2 : 1);
    if (look == "L31") {
        waves(c, curve({{60, front + 6},
                        {200, front - 2},
                        {380, front + 2},
                        {500, front + 8},
                        {470, front + 44},
                        {120, front + 44}},
                       true));
        boat(c, Boat::War, 180, front + 26, 0.5);
        boat(c, Boat::Tower, 380, front + 26, 0.42);
    }
    for (double x : {110.0, 450.0}) {
        c.stroke({{x, 170}, {x, 120}}, 7, Ink, 0);
        c.shape(box(x - 13, 108, 26, 14), Color(0x9a7a52), 2.4);
        roof(c, x, 108, 18, 11, Color(0x4b5a5d));
    }
    if (look != "L31") {
        palisade(c, 84, front, 240, front, 17);
        palisade(c, 320, front, 476, front, 17);
    }
    for (double x : {244.0, 316.0})
        banner(c, x, front, 62, look == "L26" ? Jade : Color(0x8c2f27),
               look == "L26"                    ? "学"
               : look == "L24" || look == "L22" ? "农"
                                                : "军");
}

void pass(Canvas& c, const Build& b, bool ruined) {
    mountain(c, 22, 126, 66, 120, 3);
    mountain(c, 168, 126, 66, 112, 8);
    shadow(c, 93, 124, 70, 12);
    wall(c, b, 32, 122, 154, 122, ruined ? 16 : 26);
    gate(c, b, 93, 124, 26, ruined ? 20 : 28, ruined ? 1 : 2);
}

static void port(Canvas& c) {
    Build b;
    waves(c, curve({{0, 92}, {70, 84}, {150, 90}, {210, 84}, {230, 118}, {180, 142}, {50, 142}, {4, 122}},
                   true));
    for (int i = 0; i < 5; ++i) c.stroke({{60 + i * 16.0, 90}, {60 + i * 16.0, 112}}, 3, Ink, 0);
    c.shape(straight({{48, 88}, {140, 88}, {132, 102}, {52, 102}}, true), Color(0xb08a58), 2.4);
    hall(c, b, 80, 90, 28, 1);
    house(c, b, 122, 90);
    house(c, b, 40, 90);
    boat(c, Boat::Junk, 172, 116, 0.44);
}

static const std::map<std::string, Culture> cityLooks = {
    {"L1", Culture::Han},    {"L2", Culture::Han},     {"L3", Culture::Han},    {"L4", Culture::Han},
    {"L5", Culture::Han},    {"L6", Culture::Han},     {"L61", Culture::Han},   {"L62", Culture::Han},
    {"L63", Culture::Han},   {"L64", Culture::Han},    {"L65", Culture::Han},   {"L66", Culture::Tibet},
    {"L15", Culture::Japan}, {"L16", Culture::Manchu}, {"L17", Culture::Nomad}, {"L18", Culture::West},
    {"L19", Culture::India}, {"L33", Culture::Europe}, {"L34", Culture::South}, {"L35", Culture::Slav}};

static bool hasHarbour(const std::string& look) { return look == "L1" || look == "L4"; }

static void addFigures(Jobs& jobs) {
    const std::string folder = "asset/figures/place/";
    for (int event = 3; event <= 14; ++event)
        jobs.picture(folder + "state-E" + std::to_string(event) + ".png", 560, 330, std::to_string(event),
                     [=](Canvas& c) { state(c, event); });
    // A movie shows what a place looks like at each level, and over it what has befallen it.
    // It stands at the place's position, with the drawing's ground on the point from which the map measures.
    auto movie = [&](const std::string& look, const std::vector<std::string>& levels, bool states, Point at) {
        MovieText text;
        text.part(1, "movie #cityWaiGuan play=no");
        for (const std::string& picture : levels)
            text.part(2, "frame").picture(3, folder + picture, at.x, at.y);
        text.part(1, "movie #cityZhuangTai play=no").part(2, "frame #E2");
        for (int event = 3; event <= 14 && states; ++event)
            text.part(2, "frame #E" + std::to_string(event))
                .picture(3, folder + "state-E" + std::to_string(event) + ".png", at.x, at.y);
        jobs.text(folder + look + ".movie", text.str());
    };
    for (const auto& [look, culture] : cityLooks) { // looks that are drawn alike share their pictures
        std::string kind = std::to_string(int(culture)) + (hasHarbour(look) ? "-harbour" : "");
        std::vector<std::string> levels;
        for (int level = 1; level <= 10; ++level) {
            levels.push_back("city-" + kind + "-" + std::to_string(level) + ".png");
            bool first = look == "L1" || look == "L2" || (culture != Culture::Han);
            if (first)
                jobs.picture(
                    folder + levels.back(), 560, 330, kind + std::to_string(level),
                    [=, culture = culture](Canvas& c) { city(c, culture, level, hasHarbour(look)); });
        }
        movie(look, levels, true, {0, -45});
    }
    for (std::string look : {"L20", "L21", "L22", "L23", "L24", "L26", "L31"}) {
        std::vector<std::string> levels;
        for (int level = 1; level <= 10; ++level) {
            levels.push_back("camp-" + look + "-" + std::to_string((level + 2) / 3) + ".png");
            if (level % 3 == 1)
                jobs.picture(folder + levels.back(), 560, 330, look,
                             [=](Canvas& c) { camp(c, look, level + 2); });
        }
        movie(look, levels, true, {0, -45});
    }
    auto single = [&](const std::string& look, int width, int height, Point at,
                      std::function<void(Canvas&)> draw) {
        jobs.picture(folder + look + ".png", width, height, look, std::move(draw));
        movie(look, std::vector<std::string>(10, look + ".png"), false, at);
    };
    for (std::string look :
         {"L25", "L28", "L30", "L43", "L44", "L45", "L46", "L47", "L48", "L49", "L50", "L51"})
        single(look, 286, 160, look < "L4" ? Point{143, 75} : Point{-30, 7},
               [=](Canvas& c) { works(c, look); });
    for (std::string look : {"L36", "L37"})
        single(look, 286, 160, {143, 75}, [=](Canvas& c) { tradeOffice(c, look == "L37"); });
    single("L39", 286, 160, {-22, -28}, port);
    single("L40", 286, 160, {0, 0}, relay);
    single("L42", 286, 160, {0, -45}, [](Canvas& c) { pass(c, {}, false); });
    single("L27", 286, 180, {0, -40}, [](Canvas& c) {
        Build b;
        shadow(c, 143, 150, 90, 20);
        hall(c, b, 143, 148, 54, 2);
        pine(c, 60, 150, 1.6);
        pine(c, 226, 150, 1.6);
    });
    single("L29", 286, 180, {0, -40}, [](Canvas& c) {
        Build b;
        b.roof = Color(0xb98a3c);
        shadow(c, 143, 156, 110, 22);
        for (int i = 0; i < 3; ++i)
            c.shape(box(50 + i * 16, 148 - i * 8.0, 186 - i * 32, 9), Color(0xe2d6ba), 2.2);
        hall(c, b, 143, 132, 56, 3);
    });
}

/// The emblem of a look: the place itself, small, on a round of paper.
static void addEmblems(Jobs& jobs) {
    for (int look = 1; look <= 66; ++look) {
        if (look > 51 && look < 61) continue;
        std::string code = "L" + std::to_string(look), picture = Story + "swfs/city/look-" + code + ".png";
        jobs.picture(picture, 248, 248, code, [=](Canvas& c) {
            Line ground = oval({124, 124}, 118, 118);
            c.wash(ground, Color(0xe9e3cf), Color(0xd3c491));
            c.within(ground, [&] {
                range(c, -20, 268, 112, 62, std::uint64_t(look));
                Build b;
                if (auto found = cityLooks.find(code); found != cityLooks.end())
                    c.at(-58, 8, 0.65, [&] { city(c, found->second, 5, hasHarbour(code)); });
                else if (look == 7) c.at(-58, 8, 0.65, [&] { city(c, Culture::Han, 3, false); });
                else if (look == 8 || look == 39) c.at(30, 70, 1, [&] { port(c); });
                else if (look == 11 || look == 42) c.at(31, 74, 1, [&] { pass(c, b, false); });
                else if ((look >= 20 && look <= 24) || look == 26 || look == 31 || look == 12)
                    c.at(-58, 20, 0.65, [&] { camp(c, code, 5); });
                else if (look == 36 || look == 37) c.at(-19, 74, 1, [&] { tradeOffice(c, look == 37); });
                else if (look == 40) c.at(11, 70, 1, [&] { relay(c); });
                else if (look == 13 || look == 27 || look == 29) {
                    hall(c, b, 124, 190, 50, 2);
                    pine(c, 60, 196, 2);
                    pine(c, 190, 196, 2);
                } else if (look == 14) {
                    mountain(c, 130, 196, 80, 110, 5);
                    c.fill(joined(oval({124, 180}, 15, 20, 180, 360), box(109, 180, 30, 18)), Ink);
                    house(c, b, 70, 200, 1.3);
                } else if (look == 9 || look == 10 || look == 32 || look == 38) {
                    for (int i = 0; i < 5; ++i) house(c, b, 60 + i * 32, 168 + i % 2 * 22, 1.3);
                } else c.at(-19, 66, 1, [&] { works(c, code); });
            });
            c.stroke(joined(ground, {ground.front()}), 6, Color(0x8a7650), 0);
            c.stroke(oval({124, 124}, 111, 111), 1.5, Gold, 0);
        });
        jobs.text(Story + "swfs/city/look-" + code + ".movie", MovieText().picture(1, picture).str());
    }
}

void addPlaces(Jobs& jobs) {
    jobs.drawnBy({"Scenery.cpp", "Figures.cpp", "Places.cpp"});
    addFigures(jobs);
    addEmblems(jobs);
}

} // namespace art
