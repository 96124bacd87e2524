#include "Figures.h"
#include "Icons.h"
#include "Pictures.h"
#include <cmath>
#include <filesystem>
#include <map>
#include <memory>

// Battle skills: a name brushed over the one who uses it, and what it does to the one it hits.
namespace art {

static const std::string SkillFolder = Story + "swfs/skill/";

/// A stroke of a broad brush, dry at its end.
static void brushBand(Canvas& c, double x, double y, double w, double h, Color color, std::uint64_t seed) {
    Chance chance(seed);
    for (int i = 0; i < 26; ++i) {
        double at = y - h / 2 + (i + 0.5) * h / 26, start = x + chance.real(-14, 16),
               end = x + w * chance.real(0.86, 1.03);
        c.stroke(curve({{start, at + 3}, {x + w * 0.3, at - 3}, {x + w * 0.7, at + 2}, {end, at - 2}}),
                 h / 26 * 2.1, color, 0.06);
    }
}

static void hit(Canvas& c, const std::string& kind, int step) { // 200 x 200, step 1 to 8
    double t = step / 8.0, fade = step > 6 ? (9 - step) / 3.0 : 1;
    Chance chance(std::uint64_t(step) * 31);
    auto dust = [&](double r) {
        for (int i = 0; i < 7; ++i) {
            double a = i * 0.9;
            c.soft({100 + std::cos(a) * r, 138 + std::sin(a) * r * 0.3}, 30, 18,
                   Color(0xcfb382, 0.75 * fade));
        }
    };
    if (kind == "strike") {
        for (int i = 0; i < 3; ++i)
            if (t > i * 0.25)
                c.at(100, 100, 1, 1, -38 + i * 55, [&] {
                    Line cut = curve({{-86, 8}, {0, -10}, {86 * std::min(1.0, (t - i * 0.25) * 4), 6}});
                    c.stroke(cut, 19, Ink.faded(fade), 0.5);
                    c.stroke(cut, 9, Color(0xfaf3df, fade), 0.5);
                });
        if (step > 4)
            for (int i = 0; i < 9; ++i) {
                double a = i * 0.7;
                c.hair({{100 + std::cos(a) * 34, 100 + std::sin(a) * 34},
                        {100 + std::cos(a) * 80, 100 + std::sin(a) * 80}},
                       9, Seal.faded(fade));
            }
    } else if (kind == "arrows") {
        for (int i = 0; i < 9; ++i) {
            double x = 24 + i * 19, fall = std::min(1.0, t * 1.6 - (i * 5 % 9) * 0.05),
                   y = -40 + fall * (150 + (i * 7 % 5) * 9);
            c.stroke({{x - 10, y - 46}, {x, y}}, 3.4, Ink, 0);
            c.fill(straight({{x + 3, y + 11}, {x - 5, y - 1}, {x + 5, y - 3}}, true), Ink);
            c.stroke({{x - 10, y - 46}, {x - 16, y - 52}}, 3, Seal, 0);
            c.stroke({{x - 10, y - 46}, {x - 6, y - 55}}, 3, Seal, 0);
        }
    } else if (kind == "fire") {
        for (int i = 0; i < 5; ++i)
            flame(c, 34 + i * 33, 150 + i % 2 * 12, (0.5 + t * 1.1 + chance.real(-0.12, 0.12)) * fade);
        smoke(c, 100, 110 - step * 4, 0.9 * t);
    } else if (kind == "stone") {
        if (step < 5)
            for (int i = 0; i < 2; ++i) {
                double x = 40 + i * 60 + step * 9, y = -30 + step * 37 - i * 26;
                c.shape(curve({{x - 25, y},
                               {x - 14, y - 23},
                               {x + 13, y - 22},
                               {x + 26, y + 2},
                               {x + 10, y + 22},
                               {x - 16, y + 20}},
                              true),
                        Color(0x8a8f8a), 5);
                c.hair({{x - 18, y - 26}, {x - 40, y - 74}}, 9, Color(0x8a8f8a, 0.5));
            }
        else {
            dust(20 + step * 8);
            for (int i = 0; i < 8; ++i) {
                double a = -0.2 - i * 0.4, r = (step - 4) * 22;
                c.shape(oval({100 + std::cos(a) * r, 140 + std::sin(a) * r}, 8, 7), Color(0x8a8f8a, fade), 3,
                        Ink.faded(fade));
            }
        }
    } else if (kind == "charge") {
        double x = -20 + step * 27;
        dust(44);
        fighter(c, x, 150, 1.5, Troop::Armoured, {1, 0}, {}, step % 2 ? 0.8 : -0.8);
        for (int i = 0; i < 4; ++i)
            c.hair({{x - 50, 96 + i * 14.0}, {x - 120, 96 + i * 14.0}}, 6, Color(0xfaf3df, 0.9));
    } else if (kind == "trick") {
        for (int i = 0; i < 3; ++i) {
            Line swirl;
            for (int k = 0; k < 40; ++k) {
                double a = k * 0.17 + i * 2.1 + t * 4, r = 12 + k * 1.7;
                swirl.push_back({100 + std::cos(a) * r, 104 + std::sin(a) * r * 0.62});
            }
            c.stroke(swirl, 12, Color(0x4f4660, 0.85 * fade), 0.4);
        }
        c.text("惑", 100, 100, 62 * std::min(1.0, t * 2), Color(0xfaf3df, fade), true);
    } else if (kind == "heal") {
        for (int i = 0; i < 9; ++i) {
            double x = 26 + i * 18.5, y = 172 - std::fmod(step * 17 + i * 41, 140);
            c.shape(curve({{x, y}, {x + 9, y - 13}, {x + 3, y - 28}, {x - 7, y - 13}}, true),
                    Color(i % 2 ? 0x6f9a64 : 0x3f6f63, fade), 2.6, Ink.faded(fade));
        }
        c.soft({100, 120}, 90, 60, Color(0xbfe0a8, 0.4 * fade));
    } else { // cheer
        for (int i = 0; i < 5; ++i) {
            double x = 30 + i * 35, up = std::abs(std::sin(step * 0.8 + i)) * 24;
            banner(c, x, 166 - up, 74, i % 2 ? Gold : Seal);
        }
        c.text("勇", 100, 66, 56 * std::min(1.0, t * 2), Seal.faded(fade), true);
    }
}

void addSkills(Jobs& jobs, const std::string& content) {
    jobs.drawnBy({"Scenery.cpp", "Figures.cpp", "Icons.cpp", "Skills.cpp"});
    auto icons = std::make_shared<Icons>(content + "/art");
    std::map<std::string, std::string> drawings;
    for (Table table(content + "/art/icons.tsv"); const Row& row : table.rows)
        if (row.get("set") == "skill") drawings[row.get("name")] = row.get("icon");
    static const std::map<std::string, std::string> kinds = {
        {"strike", "skill-S12"}, {"arrows", "skill-S7"}, {"fire", "skill-S5"},  {"stone", "skill-S11"},
        {"charge", "skill-S2"},  {"trick", "skill-S18"}, {"heal", "skill-S20"}, {"cheer", "skill-S21"}};

    auto slide = [](MovieText& text, int depth, const std::string& picture, double x,
                    double y) { // comes, stays, fades
        for (int i = 0; i < 6; ++i)
            text.part(depth, "frame")
                .picture(depth + 1, picture, x - (5 - i) * (5 - i) * 7, y,
                         "alpha=0." + std::to_string(4 + i));
        text.part(depth, "frame count=16").picture(depth + 1, picture, x, y);
        for (int i = 0; i < 4; ++i)
            text.part(depth, "frame")
                .picture(depth + 1, picture, x + i * i * 6, y, "alpha=0." + std::to_string(8 - i * 2));
    };
    if (std::string skills = content + "/rules/army_skill.tsv"; std::filesystem::exists(skills))
        for (Table table(skills); const Row& row : table.rows) {
            std::string id = row.get("ID"), name = row.get("Name"), kind = row.get("TargetMovie"),
                        picture = SkillFolder + id + ".png";
            auto own = drawings.find("skill-" + id);
            auto alike = kinds.find(kind);
            std::string icon = own != drawings.end()
                                   ? own->second
                                   : drawings.at(alike == kinds.end() ? "skill-S12" : alike->second);
            jobs.picture(picture, 360, 120, name + icons->source(icon), [=](Canvas& c) {
                brushBand(c, 22, 62, 318, 76, Color(0x2b2620), std::uint64_t(name.size()) + id.size());
                c.shape(oval({62, 60}, 46, 46), Seal, 4);
                icons->draw(c, icon, 30, 28, 64, Color(0xf6ecd4));
                c.text(name, 218, 60, name.size() > 9 ? 42 : 54, Color(0xf6ecd4), true);
            });
            MovieText text(true);
            text.part(1, "movie #fang");
            slide(text, 2, picture, -180, -220);
            if (std::stoi(id.substr(1)) > 22)
                text.part(1, "stack #face x=-290 y=-260 width=160 height=160")
                    .part(1, "text #hero_name x=-290 y=-98 width=160 align=center");
            jobs.text(SkillFolder + id + ".movie", text.str());
        }
    for (const auto& [kind, icon] : kinds) {
        MovieText text;
        text.part(1, "movie #zhong play=no").part(2, "frame");
        for (int step = 1; step <= 8; ++step) {
            std::string picture = SkillFolder + "hit-" + kind + "-" + std::to_string(step) + ".png";
            text.part(2, "frame count=3").picture(3, picture, -50, -50);
            jobs.picture(picture, 200, 200, kind, [kind = kind, step](Canvas& c) { hit(c, kind, step); });
        }
        text.part(1, "frame #army")
            .part(1, "frame #place")
            .part(1, "frame #failed")
            .picture(2, SkillFolder + "failed.png", -70, -10);
        jobs.text(SkillFolder + "hit-" + kind + ".movie", text.str());
    }
    auto word = [&](const std::string& name, const std::string& said, Color color) {
        jobs.picture(SkillFolder + name + ".png", 240, 100, said, [=](Canvas& c) {
            brushBand(c, 14, 50, 208, 64, color, said.size());
            c.text(said, 120, 50, 46, Color(0xf6ecd4), true);
        });
    };
    word("failed", "识破", Color(0x4a5a60));
    // A shot at an officer: the arrow flies in every case, the word tells how it ended.
    static const std::pair<const char*, const char*> ends[] = {
        {"wounded", "中箭"}, {"missed", "闪避"}, {"badly", "重伤"}, {"dying", "垂危"}};
    jobs.picture(SkillFolder + "arrow.png", 420, 60, "arrow", [](Canvas& c) {
        c.stroke({{50, 30}, {350, 30}}, 10, Ink, 0);
        c.fill(straight({{412, 30}, {346, 10}, {360, 30}, {346, 50}}, true), Ink);
        for (int i = 0; i < 4; ++i) {
            c.stroke({{56 + i * 16.0, 30}, {32 + i * 16.0, 8}}, 6, Seal, 0);
            c.stroke({{56 + i * 16.0, 30}, {32 + i * 16.0, 52}}, 6, Seal, 0);
        }
    });
    MovieText shot;
    shot.part(1, "movie #zhong play=no");
    for (int i = 0; i < 16; ++i)
        shot.part(2, "frame").picture(3, SkillFolder + "arrow.png", -420 + i * 95.0, 560 - i * 4.0);
    shot.part(2, "frame count=24");
    for (auto [name, said] : ends) {
        word(std::string("shot-") + name, said, name == std::string("missed") ? Jade : DeepSeal);
        shot.part(1, std::string("frame #") + name)
            .picture(2, SkillFolder + "shot-" + name + ".png", 904, 420);
    }
    jobs.text(SkillFolder + "shoot.movie", shot.str());
}

} // namespace art
