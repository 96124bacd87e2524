#include "OldWorld.h"
#include "Pictures.h"
#include "model/works/VoyageStages.h"
#include <algorithm>

// The chart of the treasure fleet: the southern and western seas, the way, and how far the fleet has come.
namespace art {

static constexpr double ChartWide = 960, ChartHigh = 480;
static const std::string ChartFolder = Story + "swfs/view/voyage/";

/// The part of the old world that it shows: from Africa to the islands before Luzon.
static const Point Corner = placeOf("35,34");
static const double Scale = ChartWide / (placeOf("126,0").x - Corner.x);

static Line onChart(const std::string& way, Point from) {
    std::vector<Point> points{from};
    for (Point p : pointsOf(way)) points.push_back((p - Corner) * Scale);
    return curve(points);
}

void addVoyage(Jobs& jobs, const std::string& content) {
    jobs.drawnBy({"Scenery.cpp", "Figures.cpp", "Trade.cpp", "Voyage.cpp"});
    const std::string coasts = readFile(content + "/art/old-world.txt");
    std::vector<Line> legs;
    std::string ways;
    Point at = (placeOf("119.8,26") - Corner) * Scale;
    for (const VoyageStage& stage : voyageStages()) {
        legs.push_back(onChart(stage.way, at));
        at = legs.back().back();
        ways += stage.way;
    }
    jobs.picture(ChartFolder + "ground.jpg", int(ChartWide), int(ChartHigh), coasts + ways, [=](Canvas& c) {
        c.at(-Corner.x * Scale, -Corner.y * Scale, Scale, [&] { drawOldWorld(c, coasts); });
        double sailed = 0;
        for (const Line& leg : legs)
            for (size_t i = 0; i + 1 < leg.size(); ++i) {
                const Point step = leg[i + 1] - leg[i];
                const int pieces = int(length(step) / 3) + 1;
                for (int k = 0; k < pieces; ++k, sailed += length(step) / pieces)
                    if (int(sailed / 9) % 2)
                        c.stroke({leg[i] + step * (double(k) / pieces), leg[i] + step * ((k + 1.0) / pieces)},
                                 2.4, Color(0x3f617f, 0.8), 0);
            }
        for (auto [name, place] : {std::pair{"中土", "113,30"},
                                   {"占城", "106.6,14.8"},
                                   {"爪哇", "111,-9.4"},
                                   {"满剌加", "99,0.8"},
                                   {"锡兰", "83.6,7.4"},
                                   {"古里", "79,12.8"},
                                   {"忽鲁谟斯", "57,30.2"},
                                   {"阿丹", "47.4,16.4"},
                                   {"麻林", "37,-1"}}) {
            const Point p = (placeOf(place) - Corner) * Scale;
            c.text(name, p.x, p.y, 19, Ink, true);
        }
    });
    jobs.picture(ChartFolder + "fleet.png", 84, 70, "fleet",
                 [](Canvas& c) { boat(c, Boat::Treasure, 42, 58, 0.42); });

    // What has been sailed stands over the ground, a picture a stage.
    std::vector<Point> corners;
    for (size_t i = 0; i < legs.size(); ++i) {
        const Line& leg = legs[i];
        double left = ChartWide, top = ChartHigh, right = 0, bottom = 0;
        for (Point p : leg)
            left = std::min(left, p.x), top = std::min(top, p.y), right = std::max(right, p.x),
            bottom = std::max(bottom, p.y);
        const Point corner{left - 5, top - 5};
        corners.push_back(corner);
        jobs.picture(ChartFolder + std::to_string(i + 1) + ".png", int(right - left) + 10,
                     int(bottom - top) + 10, voyageStages()[i].way, [leg, corner](Canvas& c) {
                         Line line;
                         for (Point p : leg) line.push_back(p - corner);
                         c.stroke(line, 4, Seal, 0);
                     });
    }
    MovieText chart;
    for (size_t i = 0; i < legs.size(); ++i) {
        chart.part(1, "frame").picture(2, ChartFolder + "ground.jpg");
        for (size_t sailed = 0; sailed < i; ++sailed)
            chart.picture(2, ChartFolder + std::to_string(sailed + 1) + ".png", corners[sailed].x,
                          corners[sailed].y);
        const Point ship = legs[i][legs[i].size() / 2];
        chart.picture(2, ChartFolder + "fleet.png", ship.x - 42, ship.y - 54)
            .part(2, "text text=\"第" + std::to_string(i + 1) + "程　" + voyageStages()[i].port +
                         "\" x=250 y=424 width=320");
    }
    jobs.text(Story + "swfs/view/voyage.movie", chart.str());
}

} // namespace art
