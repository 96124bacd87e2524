#include "Figures.h"
#include "Pictures.h"
#include <cmath>
#include <set>

namespace art {

static const std::string ArmyFolder = "asset/figures/army/";

/// Eight headings of one group, as pictures that stand on their feet at the sprite's origin.
static void addGroup(Jobs& jobs, const std::string& name, const std::string& base, Troop kind,
                     const Uniform& uniform, int count, bool draw) {
    bool large = isLarge(kind), mounted = isMounted(kind);
    int width = large     ? 180
                : mounted ? 160
                          : 120,
        height = large     ? 130
                 : mounted ? 120
                           : 110,
        footing = height - 34;
    MovieText text;
    for (int h = 0; h < 8; ++h) {
        std::string picture = ArmyFolder + base + "-" + std::to_string(h + 1) + ".png";
        text.part(1, "frame").picture(2, picture, -width / 2.0, -footing);
        if (draw)
            jobs.picture(picture, width, height, base + std::to_string(h), [=](Canvas& c) {
                troop(c, width / 2.0, footing, large ? 0.95 : 1.08, kind, headings[h], count, uniform, 0.5);
            });
    }
    jobs.text(ArmyFolder + name + ".movie", text.str());
}

static void addTroops(Jobs& jobs, const std::string& content) {
    static constexpr int counts[] = {7, 5, 4, 3}; // from 50,000 men, 30,000, 20,000, fewer
    std::set<std::string> drawn;
    for (Table table(content + "/art/troops.tsv"); const Row& row : table.rows)
        for (int strength = 1; strength <= 4; ++strength) { // styles that look alike share their pictures
            std::string look = row.get("kind") + "-" + row.get("coat") + row.get("metal").substr(0, 2) +
                               row.get("plume").substr(0, 2);
            std::string base = look + "-" + std::to_string(strength);
            addGroup(jobs, row.get("style") + "-" + std::to_string(strength), base,
                     troopCalled(row.get("kind")),
                     {colorOf(row.get("coat")), colorOf(row.get("metal")), colorOf(row.get("plume"))},
                     counts[strength - 1], drawn.insert(base).second);
        }
    addGroup(jobs, "team", "team", Troop::Scout, {Color(0x4d6b3f), Color(0x8b918d), Color(0xcfb26a)}, 4,
             true);
    addGroup(jobs, "T10", "T10", Troop::Scout, {Color(0x3f617f), Color(0x8b918d), Color(0xe6dcc4)}, 3, true);
    addGroup(jobs, "T13", "T13", Troop::Worker, {Color(0xa98a5a), Color(0x7a5638)}, 5, true);

    MovieText caravan;
    for (int h = 0; h < 8; ++h) {
        std::string picture = ArmyFolder + "caravan-" + std::to_string(h + 1) + ".png";
        caravan.part(1, "frame").picture(2, picture, -80, -80);
        jobs.picture(picture, 160, 120, "caravan", [h](Canvas& c) {
            Heading w = headings[h];
            for (int i = 2; i >= 0; --i) {
                int at = w.dy > 0 ? i : 2 - i; // what is nearer is drawn later
                double x = 80 + w.dx * (1 - at) * 40.0, y = 80 + w.dy * (1 - at) * (w.dx ? 13.0 : 21);
                shadow(c, x, y, 25, 6);
                camel(c, x, y, 0.82, w);
                c.shape(box(x - 12, y - 34, 24, 13, 3), Color(at % 2 ? 0xa8553f : 0x4f8072), 2);
                c.stroke({{x - 12, y - 28}, {x + 12, y - 28}}, 1.6, Gold, 0);
            }
            person(c, 80 + w.dx * 62 + (w.dx ? 0 : 24), 84 + w.dy * 20, 0.9, Troop::Merchant, w);
        });
    }
    jobs.text(ArmyFolder + "caravan.movie", caravan.str());
}

static void addBoats(Jobs& jobs) {
    struct Hull {
        const char* name;
        Boat kind;
        double size;
        std::uint32_t sail;
    };
    static constexpr Hull hulls[] = {
        {"boat", Boat::Junk, 0.62, 0xe4d7b8},    {"B2", Boat::Tower, 0.66, 0xe4d7b8},
        {"B3", Boat::War, 0.68, 0xc98a72},       {"B4", Boat::Gun, 0.7, 0xd9c39a},
        {"B5", Boat::Sail, 0.66, 0xefe6d0},      {"B7", Boat::Treasure, 0.66, 0xd9ab6a},
        {"B8", Boat::Junk, 0.7, 0x8fb0b4},       {"caravan-boat", Boat::Junk, 0.6, 0xcfb26a},
        {"team-boat", Boat::Raft, 0.8, 0xe4d7b8}};
    for (const Hull& hull : hulls) {
        MovieText text;
        for (int h = 0; h < 8; ++h) {
            std::string picture = ArmyFolder + hull.name + "-" + std::to_string(h + 1) + ".png";
            text.part(1, "frame").picture(2, picture, -90, -100);
            jobs.picture(picture, 180, 130, hull.name, [=](Canvas& c) {
                Heading w = headings[h];
                double turn = w.dx && w.dy ? w.dy * 7.0 * w.dx : 0; // the bow points to where it sails
                c.at(90, 100, (w.dx < 0 ? -1 : 1) * (w.dx ? w.dy ? 0.85 : 1 : 0.5), 1, w.dx ? turn : 0,
                     [&] { boat(c, hull.kind, 0, 0, hull.size, Color(hull.sail)); });
                if (std::string(hull.name) == "team-boat") {
                    person(c, 90, 100, 0.95, Troop::Scout, w);
                    person(c, 112, 100, 0.95, Troop::Scout, w);
                }
            });
        }
        jobs.text(ArmyFolder + hull.name + ".movie", text.str());
    }
}

/// Camps and works of an army: being built, standing, being taken down.
static void addWorks(Jobs& jobs) {
    for (std::string work : {"camp", "tower", "fortress", "trap", "ambush"}) {
        MovieText text;
        for (int stage = 1; stage <= 3; ++stage) {
            std::string picture = ArmyFolder + work + "-" + std::to_string(stage) + ".png";
            text.part(1, "frame").picture(2, picture, -80, -100);
            jobs.picture(picture, 160, 130, work + std::to_string(stage), [=](Canvas& c) {
                Build b;
                bool whole = stage == 2;
                Color timber(0xa9825a);
                shadow(c, 80, 100, 62, 14);
                if (work == "camp") {
                    palisade(c, 26, 84, 134, 84, 10);
                    for (int i = 0; i < (whole ? 4 : 2); ++i)
                        tent(c, 50 + i * 22, 98 + i % 2 * 6, 15, i % 2 ? Color(0xb5655a) : DeepPaper);
                    if (whole) {
                        palisade(c, 18, 112, 62, 112, 12);
                        palisade(c, 98, 112, 142, 112, 12);
                    }
                } else if (work == "tower") {
                    double high = whole ? 64 : 34;
                    for (double x : {60.0, 100.0}) {
                        c.stroke({{x, 102}, {80 + (x - 80) * 0.6, 102 - high}}, 6, Ink, 0);
                        c.stroke({{x, 101}, {80 + (x - 80) * 0.6, 102 - high}}, 3, timber, 0);
                    }
                    for (int i = 1; i < (whole ? 4 : 2); ++i)
                        c.stroke({{62, 102 - i * 16.0}, {98, 94 - i * 16.0}}, 3, Ink, 0);
                    if (whole) {
                        c.shape(box(58, 22, 44, 18, 2), timber, 2.6);
                        roof(c, 80, 22, 30, 15, b.roof);
                        person(c, 80, 104, 0.9, Troop::Crossbow, {1, 1});
                    }
                } else if (work == "fortress") {
                    if (whole) {
                        wall(c, b, 26, 84, 134, 84, 18);
                        hall(c, b, 80, 92, 26, 1);
                    }
                    wall(c, b, 18, 110, 142, 110, whole ? 22 : 9);
                    if (whole) gate(c, b, 80, 111, 20, 22, 1);
                } else if (work == "trap") {
                    c.shape(oval({80, 98}, 46, 16), Color(0x5a4430), 2.6);
                    c.fill(oval({80, 101}, 38, 11), Ink);
                    if (whole)
                        for (int i = -3; i <= 3; ++i)
                            c.shape(
                                straight(
                                    {{80 + i * 10.0 - 3, 106}, {80 + i * 10.0, 88}, {80 + i * 10.0 + 3, 106}},
                                    true),
                                timber, 1.6);
                    for (int i = 0; i < 9; ++i)
                        c.hair(curve({{36 + i * 11.0, 92 - i % 2 * 4.0},
                                      {40 + i * 11.0, 82},
                                      {46 + i * 11.0, 78}}),
                               3, Wood);
                } else {
                    if (whole)
                        for (double x : {58.0, 84.0, 108.0}) person(c, x, 100, 0.85, Troop::Scout, {1, 1});
                    for (int i = 0; i < 7; ++i) {
                        double x = 28 + i * 17, y = 108 + i % 2 * 5;
                        c.shape(
                            curve({{x - 17, y}, {x - 14, y - 14}, {x, y - 21}, {x + 13, y - 15}, {x + 17, y}},
                                  true),
                            i % 2 ? Wood : Color(0x6f8350), 2.2);
                    }
                    for (double x : {24.0, 138.0}) pine(c, x, 104, 1.5);
                }
                if (stage == 1) {
                    person(c, 132, 110, 0.95, Troop::Worker, {-1, 0});
                    c.stroke({{30, 114}, {62, 110}}, 6, Ink, 0);
                    c.stroke({{30, 114}, {62, 110}}, 3, timber, 0);
                }
                if (stage == 3) {
                    smoke(c, 80, 82, 0.5);
                    person(c, 30, 112, 0.95, Troop::Porter, {-1, 0});
                }
            });
        }
        jobs.text(ArmyFolder + work + ".movie", text.str());
    }
}

/// Blows: near ones are cuts, far ones flights of arrows that end where the target stands.
static void addBlows(Jobs& jobs) {
    static constexpr double angles[8] = {-45, -135, 135, 45, -90, 90, 0, 180};
    const std::string folder = "asset/figures/blow/";
    for (int h = 0; h < 8; ++h) {
        for (int step = 1; step <= 4; ++step)
            jobs.picture(folder + "cut-" + std::to_string(h + 1) + "-" + std::to_string(step) + ".png", 120,
                         120, "cut", [=](Canvas& c) {
                             c.at(60, 60, 1, 1, angles[h], [&] {
                                 double to = -60 + step * 32;
                                 Line arc = oval({-6, 0}, 44, 44, to - 60, to);
                                 c.stroke(arc, 15, Ink.faded(0.9), 0.6);
                                 c.stroke(arc, 9, Color(0xf6efdd), 0.6);
                                 if (step > 2)
                                     for (int i = -1; i <= 1; ++i)
                                         c.hair({{42, i * 12.0}, {56, i * 20.0}}, 5, Seal);
                             });
                         });
        jobs.picture(folder + "arrows-" + std::to_string(h + 1) + ".png", 120, 120, "arrows", [=](Canvas& c) {
            c.at(60, 60, 1, 1, angles[h], [&] {
                for (int i = -2; i <= 2; ++i) {
                    double x = (i % 2) * 12, y = i * 11;
                    c.stroke({{x - 26, y}, {x + 18, y}}, 2.6, Ink, 0);
                    c.fill(straight({{x + 27, y}, {x + 16, y - 4.5}, {x + 16, y + 4.5}}, true), Ink);
                    c.stroke({{x - 26, y}, {x - 32, y - 4}}, 2, Seal, 0);
                    c.stroke({{x - 26, y}, {x - 32, y + 4}}, 2, Seal, 0);
                }
            });
        });
        double dx = std::cos(angles[h] * M_PI / 180), dy = std::sin(angles[h] * M_PI / 180);
        for (int reach = 1; reach <= 6; ++reach) {
            MovieText text;
            text.part(1, "frame");
            if (reach < 3)
                for (int step = 1; step <= 4; ++step)
                    text.part(1, "frame count=3")
                        .picture(
                            2, folder + "cut-" + std::to_string(h + 1) + "-" + std::to_string(step) + ".png",
                            dx * (24 + reach * 14) - 60, dy * (24 + reach * 14) - 80);
            else
                for (int step = 0; step < 10; ++step) { // up and down again, in an arc
                    double t = step / 9.0, far = t * (50.0 * reach + 50),
                           lift = std::sin(t * M_PI) * 12 * reach;
                    text.part(1, "frame")
                        .picture(2, folder + "arrows-" + std::to_string(h + 1) + ".png", dx * far - 60,
                                 dy * far - 80 - lift);
                }
            jobs.text(folder + std::to_string(reach) + "-" + std::to_string(h + 1) + ".movie", text.str());
        }
    }
}

void addArmies(Jobs& jobs, const std::string& content) {
    jobs.drawnBy({"Scenery.cpp", "Figures.cpp", "Armies.cpp"});
    addTroops(jobs, content);
    addBoats(jobs);
    addWorks(jobs);
    addBlows(jobs);
}

} // namespace art
