#include "Figures.h"
#include "Pictures.h"
#include <cmath>

// What lives on the land and moves by itself: clouds, birds, boats, barges, caravans, herds.
namespace art {

static const std::string LivingFolder = "asset/figures/living/";

/// A way of some length in small steps; it fades in at its beginning and out at its end.
static std::string drift(const std::vector<std::string>& pictures, int steps, int hold, Point step, int beat,
                         int rest) {
    MovieText text(true);
    for (int i = 0; i < steps; ++i) {
        const double shown = std::min(1.0, 4 * std::sin(M_PI * (i + 0.5) / steps));
        char alpha[24];
        std::snprintf(alpha, sizeof alpha, " alpha=%.2f", shown);
        text.part(1, "frame count=" + std::to_string(hold))
            .picture(2, LivingFolder + pictures[std::size_t(i / beat) % pictures.size()],
                     std::round(step.x * i), std::round(step.y * i), shown < 1 ? alpha : "");
    }
    if (rest) text.part(1, "frame count=" + std::to_string(rest));
    return text.str();
}

static void bird(Canvas& c, double x, double y, double wing) {
    for (int side : {-1, 1})
        c.hair(curve({{x, y}, {x + side * 7, y - 5 * wing}, {x + side * 15, y - 1 + 3 * wing}}), 3.4, Ink);
    c.fill(oval({x, y}, 3.2, 2), Ink);
}

void addLiving(Jobs& jobs) {
    jobs.drawnBy({"Scenery.cpp", "Figures.cpp", "Living.cpp"});
    jobs.picture(LivingFolder + "cloud.png", 330, 120, "cloud", [](Canvas& c) {
        cloud(c, 110, 84, 1.3);
        cloud(c, 225, 96, 1);
    });
    jobs.text(LivingFolder + "cloud.movie", drift({"cloud.png"}, 260, 3, {1.5, 0.1}, 1, 120));

    std::vector<std::string> flock;
    for (int i = 0; i < 4; ++i) {
        flock.push_back("birds-" + std::to_string(i + 1) + ".png");
        jobs.picture(LivingFolder + flock.back(), 190, 120, flock.back(), [i](Canvas& c) {
            for (int k = -3; k <= 3; ++k)
                bird(c, 160 - std::abs(k) * 24, 60 + k * 16, std::sin((i + std::abs(k)) * M_PI / 2));
        });
    }
    jobs.text(LivingFolder + "birds.movie", drift(flock, 220, 2, {4, -1.2}, 3, 400));

    for (int way : {-1, 1})
        jobs.picture(
            LivingFolder + (way < 0 ? "boat-2.png" : "boat-1.png"), 150, 130, "boat",
            [way](Canvas& c) { c.at(75, 108, way * 0.62, 0.62, 0, [&] { boat(c, Boat::Sail, 0, 0, 1); }); });
    // There and back.
    MovieText sailing(true);
    constexpr int reach = 150;
    for (int i = 0; i < 2 * reach; ++i)
        sailing.part(1, "frame count=4")
            .picture(2, LivingFolder + (i < reach ? "boat-1.png" : "boat-2.png"),
                     i < reach ? i : 2 * reach - i, std::round(2 * std::sin(i * 0.2)));
    jobs.text(LivingFolder + "boat.movie", sailing.str());

    jobs.picture(LivingFolder + "barges.png", 150, 50, "barges", [](Canvas& c) {
        for (int i = 0; i < 3; ++i) boat(c, Boat::Sail, 25 + i * 50.0, 38 + i * 2.0, 0.22);
    });
    const Point alongTheCanal{1, 0.045};
    jobs.text(LivingFolder + "barges.movie", drift({"barges.png"}, 300, 5, alongTheCanal, 1, 120));

    jobs.picture(LivingFolder + "caravan.png", 190, 90, "caravan", [](Canvas& c) {
        for (int i = 0; i < 4; ++i) camel(c, 34 + i * 40.0, 66 + i % 2 * 10, 0.8, {-1, 0});
    });
    jobs.text(LivingFolder + "caravan.movie", drift({"caravan.png"}, 300, 4, {-1, 0.05}, 1, 160));

    MovieText grazing(true);
    for (int i = 0; i < 4; ++i) {
        const std::string picture = "herd-" + std::to_string(i + 1) + ".png";
        jobs.picture(LivingFolder + picture, 260, 150, picture, [i](Canvas& c) {
            static constexpr struct {
                double x, y;
                int way;
                std::uint32_t coat;
            } herd[] = {{60, 62, 1, 0x8f6642},
                        {130, 52, -1, 0x6b4630},
                        {190, 78, 1, 0xb9a88a},
                        {90, 108, -1, 0x3f352e},
                        {160, 122, 1, 0x7a4a34}};
            for (int k = 0; k < 5; ++k) {
                const double step = (i + k) % 4 == 0 ? 0.7 : 0;
                horse(c, herd[k].x + herd[k].way * (i % 2 ? 4 : 0), herd[k].y, 0.72, {herd[k].way, 0},
                      Color(herd[k].coat), step);
            }
        });
        grazing.part(1, "frame count=" + std::to_string(40 + i * 13)).picture(2, LivingFolder + picture);
    }
    jobs.text(LivingFolder + "herd.movie", grazing.str());
}

} // namespace art
