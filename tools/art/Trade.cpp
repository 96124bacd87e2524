#include "../land/TileNames.h"
#include "Figures.h"
#include "OldWorld.h"
#include "Pictures.h"
#include <array>
#include <cmath>
#include <filesystem>
#include <map>

// The trade map: the old world from the eastern sea to Rome, its countries and the ways there.
namespace art {

static constexpr double Wide = OldWorld.x, High = OldWorld.y, North = 52; // its upper edge, in degrees
static const std::string Folder = Story + "swfs/rank/";

Point placeOf(const std::string& text) {
    double longitude = 0, latitude = 0;
    std::sscanf(text.c_str(), "%lf,%lf", &longitude, &latitude);
    return {(longitude - 6) * Wide / 138, (North - latitude) * Wide / 138};
}

std::vector<Point> pointsOf(const std::string& text) {
    std::vector<Point> points;
    for (const std::string& point : split(text, ' ')) points.push_back(placeOf(point));
    return points;
}

/// Where the realm lies, whose powers the game paints into it: the whole sheet of the great map, as its
/// cities fit best on those of the world.
static Point realmCorner(double x, double y) {
    return {(104.64 + x * 0.0011155 - 6) * Wide / 138, (North - 40.63 + y * 0.0011995) * Wide / 138};
}

void drawOldWorld(Canvas& c, const std::string& coasts) {
    c.wash(box(0, 0, Wide, High), Color(0xaec3c1), Color(0x96b2b3));
    for (int i = 0; i < 150; ++i) {
        Chance chance(std::uint64_t(i) + 3);
        double x = chance.real(0, Wide), y = chance.real(0, High);
        c.stroke(curve({{x, y}, {x + 9, y - 5}, {x + 18, y}, {x + 27, y - 4}, {x + 36, y}}), 2,
                 Bank.faded(0.5));
    }
    std::vector<Line> lands, lakes;
    for (const std::string& line : split(coasts, '\n'))
        if (line.starts_with("lake ")) lakes.push_back(curve(pointsOf(line.substr(5)), true));
        else if (!line.empty() && line[0] != '#') lands.push_back(curve(pointsOf(line), true));
    for (double width : {26.0, 15.0})
        for (const Line& land : lands)
            c.stroke(joined(land, {land.front()}), width, Color(0xdfe6dc, 0.35), 0);
    for (const Line& land : lands) c.shape(land, Color(0xe2d4ac), 3.4);
    for (const Line& land : lands)
        c.within(land, [&] {
            Chance chance(9u);
            for (int i = 0; i < 60; ++i)
                c.soft({chance.real(0, Wide), chance.real(0, High)}, 170, 90,
                       (i % 3 ? Field : Straw).faded(0.16));
        });
    for (const Line& lake : lakes) c.shape(lake, Color(0xa6bdbb), 3.4);
    auto mountains = [&](const char* along, double height, std::uint64_t seed) {
        auto ends = pointsOf(along);
        for (size_t i = 0; i + 1 < ends.size(); ++i)
            for (double t = 0; t < 1; t += 26 / length(ends[i + 1] - ends[i])) {
                Point p = ends[i] + (ends[i + 1] - ends[i]) * t;
                mountain(c, p.x, p.y + 14, height * 0.62, height, seed + std::uint64_t(p.x));
            }
    };
    mountains("70,43.5 80,46.5 88,48.5", 34, 1); // Tianshan and Altai
    mountains("72,36.5 80,36.5 90,36.8 98,37", 36, 2);
    mountains("72,34.5 80,30.5 88,28 95,28.5 100,30", 46, 3);
    mountains("44,38.5 48,34.5 52,31", 28, 4);
    mountains("8,46.3 13,46.6", 28, 5);
    mountains("42,42.5 47,41.8", 28, 6);
}

/// Toward its edges a picture vanishes: what it shows goes on beyond them.
static void fadeOut(Canvas& c, double width) {
    cairo_t* cairo = c.cairo();
    cairo_save(cairo);
    cairo_set_operator(cairo, CAIRO_OPERATOR_DEST_OUT);
    for (auto [fromX, fromY, toX, toY] : {std::array{0.0, 0.0, width, 0.0},
                                          {0.0, 0.0, 0.0, width},
                                          {double(c.width()), 0.0, c.width() - width, 0.0},
                                          {0.0, double(c.height()), 0.0, c.height() - width}}) {
        cairo_pattern_t* edge = cairo_pattern_create_linear(fromX, fromY, toX, toY);
        cairo_pattern_add_color_stop_rgba(edge, 0, 0, 0, 0, 1);
        cairo_pattern_add_color_stop_rgba(edge, 1, 0, 0, 0, 0);
        cairo_set_source(cairo, edge);
        cairo_paint(cairo);
        cairo_pattern_destroy(edge);
    }
    cairo_restore(cairo);
}

/// With a pale edge, so that it reads on coasts and colours.
static void label(Canvas& c, const std::string& text, double x, double y) {
    for (int i = 0; i < 12; ++i)
        c.text(text, x + std::cos(i * M_PI / 6) * 2.6, y + std::sin(i * M_PI / 6) * 2.6, 27,
               Color(0xf6efdd, 0.75), true);
    c.text(text, x, y, 27, Ink, true);
}

/// How a country fares, and the seal beside its flag.
static const std::pair<const char*, const char*> states[] = {
    {"E2", "饥"}, {"E3", "乱"}, {"E4", "战"}, {"E5", "疫"}, {"E6", "丰"}, {"E7", "扩"}, {"E8", "衰"}};

/// The countries with their ways, and how they are called in this story; "" for what all others share.
static void addCountries(Jobs& jobs, const std::string& content, const std::string& story, MovieText text) {
    std::map<std::string, std::string> names;
    for (auto& file :
         {content + "/rules/trade_country.tsv", content + "/stories/" + story + "/trade_country.tsv"})
        if (std::filesystem::exists(file))
            for (Table table(file); const Row& row : table.rows) names[row.get("ID")] = row.get("Name");
    const Table table(content + "/art/countries.tsv");
    std::map<std::string, std::string> shared; // the pieces of ways that several countries use
    std::map<std::string, const Row*> countries;
    for (const Row& row : table.rows)
        if (row.get("at").empty()) shared[row.get("ID")] = row.get("land") + row.get("sea");
        else if (row.get("story").empty() || row.get("story") == story) countries[row.get("ID")] = &row;

    const std::string folder = Folder + (story.empty() ? "" : story + "-");
    MovieText flags;
    for (auto& [id, country] : countries) {
        const Row& row = *country;
        Point at = placeOf(row.get("at"));
        if (id.ends_with(" gate")) {
            const std::string file = folder + id.substr(0, id.find(' ')) + ".png";
            jobs.picture(file, 130, 90, row.get("name"), [name = row.get("name")](Canvas& c) {
                c.at(9, 2, 0.2, [&] { city(c, Culture::Han, 9, false); });
                label(c, name, 65, 68);
            });
            text.picture(1, file, at.x - 65, at.y - 49);
            continue;
        }
        for (bool sea : {false, true}) {
            std::string way = row.get(sea ? "sea" : "land"), name = id + (sea ? "Water" : "Land");
            if (size_t slash = way.find('/'); slash != std::string::npos)
                way = shared[way.substr(0, slash)] + " " + way.substr(slash + 1);
            std::vector<Point> points = pointsOf(way);
            points.push_back(at);
            Line line = curve(points);
            double left = Wide, top = High, right = 0, bottom = 0;
            for (Point p : line)
                left = std::min(left, p.x), top = std::min(top, p.y), right = std::max(right, p.x),
                bottom = std::max(bottom, p.y);
            jobs.picture(
                folder + name + ".png", int(right - left) + 12, int(bottom - top) + 12, way, [=](Canvas& c) {
                    for (size_t i = 0; i + 3 < line.size(); i += 6)
                        c.stroke({line[i] - Point{left - 6, top - 6}, line[i + 3] - Point{left - 6, top - 6}},
                                 3, sea ? Color(0x3f617f, 0.8) : Color(0x8c4a2f, 0.8), 0);
                });
            // Frame 100 has just left, frame 1 is there and also the way without a caravan.
            text.part(1, "movie #" + name + " play=no")
                .picture(2, folder + name + ".png", left - 6, top - 6, "alpha=0.45")
                .part(2, "frame");
            for (int frame = 2; frame <= 100; ++frame) {
                Point p = line[size_t((100 - frame) / 99.0 * (line.size() - 1))];
                text.part(2, "frame")
                    .picture(3, Folder + (sea ? "ship.png" : "camel.png"), p.x - 35, p.y - 50);
            }
        }
        const bool beside = row.get("name") == "right"; // where another's flag stands below
        jobs.picture(folder + id + "Name.png", 130, 40, names[id],
                     [name = names[id]](Canvas& c) { label(c, name, 65, 20); });
        flags.part(1, "movie #" + id + " play=no")
            .picture(2, folder + id + "Name.png", at.x - (beside ? 25 : 65), at.y - (beside ? 26 : -2));
        for (bool open : {false, true})
            flags.part(2, "frame")
                .picture(3, Folder + (open ? "open.png" : "closed.png"), at.x - 36, at.y - 60);
        flags.part(1, "movie #" + id + "E play=no").part(2, "frame #E1");
        for (auto [code, sign] : states)
            flags.part(2, std::string("frame #") + code)
                .picture(3, Folder + code + ".png", at.x + 24, at.y - (beside ? 62 : 34));
    }
    jobs.text(Folder + "trade" + (story.empty() ? "" : "." + story) + ".movie",
              text.str() + flags.str().substr(flags.str().find('\n') + 1));
}

void addTrade(Jobs& jobs, const std::string& content) {
    jobs.drawnBy({"Scenery.cpp", "Figures.cpp", "Trade.cpp"});
    if (!std::filesystem::exists(content + "/rules/trade_country.tsv")) return;
    std::string coasts = readFile(content + "/art/old-world.txt");
    jobs.picture(Folder + "ground.jpg", int(Wide), int(High), coasts,
                 [=](Canvas& c) { drawOldWorld(c, coasts); });
    const Point realm = realmCorner(sheet::firstColumn * 1000, sheet::firstRow * 1000),
                end = realmCorner((sheet::firstColumn + sheet::columns) * 1000,
                                  (sheet::firstRow + sheet::rows) * 1000);
    jobs.picture(Folder + "realm.png", int(end.x - realm.x), int(end.y - realm.y), coasts, [=](Canvas& c) {
        c.at(-realm.x, -realm.y, 1, [&] { // its dry land
            for (const std::string& line : split(coasts, '\n'))
                if (!line.empty() && line[0] != '#' && !line.starts_with("lake "))
                    c.fill(curve(pointsOf(line), true), Ink);
        });
        fadeOut(c, 40);
    });
    for (bool open : {false, true})
        jobs.picture(Folder + (open ? "open.png" : "closed.png"), 90, 70, open ? "open" : "closed",
                     [=](Canvas& c) {
                         c.soft({45, 58}, 40, 9, Color(0x2b2620, 0.35));
                         banner(c, 36, 60, 50, open ? Seal : FaintInk);
                         c.shape(oval({36, 60}, 7, 5), open ? Gold : DeepPaper, 2);
                     });
    for (bool sea : {false, true})
        jobs.picture(Folder + (sea ? "ship.png" : "camel.png"), 70, 60, sea ? "ship" : "camel",
                     [=](Canvas& c) {
                         if (sea) boat(c, Boat::Junk, 35, 46, 0.34);
                         else camel(c, 33, 52, 0.8, {-1, 0});
                     });
    for (auto [code, sign] : states)
        jobs.picture(Folder + code + ".png", 40, 40, sign, [sign = std::string(sign)](Canvas& c) {
            c.seal(sign, 20, 20, 34, sign == "丰" || sign == "扩" ? Jade : Seal);
        });

    MovieText text;
    text.picture(1, Folder + "ground.jpg");
    text.picture(1, Folder + "realm.png", realm.x, realm.y, "#Realm");
    addCountries(jobs, content, "", text);
    for (auto& entry : std::filesystem::directory_iterator(content + "/stories"))
        if (std::filesystem::exists(entry.path() / "trade_country.tsv"))
            addCountries(jobs, content, entry.path().filename().string(), text);
}

} // namespace art
