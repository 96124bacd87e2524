#include "Figures.h"
#include "Pictures.h"
#include <cmath>

// What the map lays over places, armies and land.
namespace art {

static const std::string MarkFolder = "asset/figures/";

static void addFlags(Jobs& jobs) {
    auto flag = [&](const std::string& name,
                    double h) { // a cloth to be tinted, and the pole with the outline over it
        double w = h * 0.62;
        Line cloth =
            joined(curve({{8, 8}, {8 + w * 0.5, 11}, {8 + w, 6}}), curve({{8 + w * 0.84, 8 + h * 0.24},
                                                                          {8 + w, 8 + h * 0.5},
                                                                          {8 + w * 0.5, 8 + h * 0.46},
                                                                          {8, 8 + h * 0.5}}));
        jobs.picture(MarkFolder + name + "-cloth.png", int(w) + 14, int(h) + 10, name,
                     [=](Canvas& c) { c.fill(cloth, Color(0xffffff)); });
        jobs.picture(MarkFolder + name + "-pole.png", int(w) + 14, int(h) + 10, name, [=](Canvas& c) {
            c.stroke({{7, h + 6}, {7, 3}}, h * 0.05, Ink, 0);
            c.stroke(joined(cloth, {cloth.front()}), 2.4, Ink, 0);
            c.fill(oval({7, 4}, 3.4, 4), Gold);
            c.stroke(curve({{8 + w * 0.62, 12}, {8 + w * 0.56, 8 + h * 0.25}, {8 + w * 0.66, 4 + h * 0.48}}),
                     3, Ink.faded(0.22));
        });
        // its foot stands at the origin
        jobs.text(MarkFolder + name + ".movie",
                  MovieText()
                      .part(1, "picture #mColor src=" + MarkFolder + name + "-cloth.png x=-7 y=-" +
                                   std::to_string(int(h) + 5))
                      .part(1, "picture src=" + MarkFolder + name + "-pole.png x=-7 y=-" +
                                   std::to_string(int(h) + 5))
                      .part(1, "text #txtName align=center x=1 y=-" + std::to_string(int(h) - 4) +
                                   " width=" + std::to_string(int(w)))
                      .str());
    };
    flag("flag", 96);
    flag("flag-small", 66);

    auto play = [&](const std::string& name, int width, int height, int frames, int hold, bool idle,
                    std::function<void(Canvas&, int)> draw) {
        MovieText text(!idle);
        if (idle) text.part(1, "frame");
        for (int i = 1; i <= frames; ++i) {
            std::string picture = MarkFolder + name + "-" + std::to_string(i) + ".png";
            text.part(1, "frame count=" + std::to_string(hold))
                .picture(2, picture, -width / 2.0, -height / 2.0);
            jobs.picture(picture, width, height, name + std::to_string(i), [=](Canvas& c) { draw(c, i); });
        }
        jobs.text(MarkFolder + name + ".movie", text.str());
    };
    play("burst", 200, 200, 6, 2, true, [](Canvas& c, int i) {
        for (int k = 0; k < 12; ++k) {
            double a = k * M_PI / 6 + i * 0.1, r = 14 + i * 12.0;
            c.hair({{100 + std::cos(a) * (r + 16), 100 + std::sin(a) * (r + 16)},
                    {100 + std::cos(a) * r * 0.5, 100 + std::sin(a) * r * 0.5}},
                   15 - i * 1.6, k % 2 ? Seal : Color(0xe0a041));
        }
        if (i < 4) c.soft({100, 100}, 26 + i * 14, 26 + i * 14, Color(0xf6e6b4, 0.9));
    });
    play("dismiss", 140, 110, 6, 5, false, [](Canvas& c, int i) {
        for (int k = 0; k < 3; ++k) {
            double x = 50 + k * 22 + (k - 1) * i * 7;
            person(c, x, 78 + k % 2 * 8 - i * 2, 1 - i * 0.05, Troop::Porter, {k == 0 ? -1 : 1, -1});
        }
        c.soft({70, 82}, 24 + i * 6, 10, Color(0xd3bd8a, 0.6 - i * 0.08));
    });
    play("chaos", 70, 50, 4, 5, false, [](Canvas& c, int i) {
        for (int k = 0; k < 3; ++k) {
            double a = k * 2.1 + i * 0.55;
            c.text("乱", 35 + std::cos(a) * 18, 25 + std::sin(a) * 8, 17, Seal, true);
        }
    });
    play("cheer", 70, 50, 4, 5, false, [](Canvas& c, int i) {
        for (int k = -1; k <= 1; ++k)
            c.shape(straight({{35 + k * 17.0, 12.0 + (k + i) % 3 * 4},
                              {42 + k * 17.0, 24.0 + (k + i) % 3 * 4},
                              {28 + k * 17.0, 24.0 + (k + i) % 3 * 4}},
                             true),
                    Gold, 2);
    });
}

/// Fog, the flag of a chosen goal, the titles of cities, the stages of life.
static void addLaidOver(Jobs& jobs) {
    jobs.picture(MarkFolder + "fog.png", 1001, 1001, "fog",
                 [](Canvas& c) { // scales of cloud that meet at the edges
                     c.fill(box(-2, -2, 1005, 1005), Color(0xe6dcc2));
                     for (int row = -1; row <= 21; ++row)
                         for (int column = -1; column <= 10; ++column) {
                             double x = column * 100 + (row % 2 ? 50 : 0), y = row * 50;
                             Chance chance(std::uint64_t((row + 20) % 20 * 10 + (column + 10) % 10));
                             Color tone = Color(0xeae0c8).mixed(Color(0xd9cdae), chance.real(0, 0.55));
                             c.shape(oval({x, y}, 50, 50), tone, 2.4, Color(0xbfb18d));
                             for (double r : {36.0, 22.0, 9.0})
                                 c.stroke(oval({x, y}, r, r, 180, 360), 1.8, Color(0xbfb18d), 0);
                         }
                 });
    jobs.picture(MarkFolder + "target.png", 44, 104, "target", [](Canvas& c) {
        c.shape(oval({12, 97}, 9, 5), Color(0xf3e8cd), 2.4, Seal);
        banner(c, 12, 97, 88, Seal);
    });
    jobs.text(MarkFolder + "target.movie", MovieText()
                                               .picture(1, MarkFolder + "target.png", -12, -97)
                                               .part(1, "text #txtNumber align=center x=0 y=-88 width=34")
                                               .str());
    static const char* titles[] = {"治", "富", "财", "固", "新", "兴", "农", "工", "神", "航", "养", "建"};
    for (int i = 0; i < 12; ++i)
        jobs.picture(MarkFolder + "title-" + std::to_string(i + 1) + ".png", 46, 46, titles[i],
                     [i](Canvas& c) {
                         c.seal(titles[i], 23, 23, 42, i % 3 == 2 ? Gold.darker(0.15) : i % 3 ? Jade : Seal);
                     });
    // How much of his life somebody has before him: the ring grows shorter with the years.
    for (int i = 0; i < 8; ++i)
        jobs.picture(MarkFolder + "life-" + std::to_string(i + 1) + ".png", 96, 96, "life", [i](Canvas& c) {
            const Color tone = i < 4 ? Jade : i < 6 ? Gold.darker(0.15) : Seal;
            c.shape(oval({48, 48}, 45, 45), DeepPaper, 2.4, Ink);
            c.stroke(oval({48, 48}, 37, 37), 9, Ink.faded(0.12), 0);
            c.stroke(oval({48, 48}, 37, 37, -90, -90 + 45 * (8 - i)), 9, tone, 0);
        });
    MovieText fleet;
    for (int h = 1; h <= 8; ++h)
        fleet.part(1, "frame").picture(2, MarkFolder + "army/B7-" + std::to_string(h) + ".png", -90, -100);
    jobs.text(Story + "swfs/view/BigBoat.movie", fleet.str());
}

void addMarks(Jobs& jobs) {
    jobs.drawnBy({"Scenery.cpp", "Figures.cpp", "Marks.cpp"});
    addFlags(jobs);
    addLaidOver(jobs);
}

} // namespace art
