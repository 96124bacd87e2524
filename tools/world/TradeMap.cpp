/*
 * Turns the rows of rules/trade_map.tsv into an SVG picture of coasts and dotted roads, four small
 * signs, and a movie text that refers to them by file name. Longitudes and latitudes become map
 * units in one place, so picture, caravans and country labels agree. The sheet is walked several
 * times, picking rows by kind: for the drawing, then for the roads as movies, last for the
 * countries. Roads are drawn as curves, while caravans move on the straight lines between the same
 * points.
 */
#include "Story.h"
#include <algorithm>
#include <cmath>
#include <fstream>
#include <sstream>

// The map of foreign trade: coasts and roads drawn as one picture, countries and caravans as parts that the game moves.

namespace {
// Tied to the scale in pointsOf: 2048 at 14.8 a degree reaches from 8 to about 146 east, 1040 at
// 15.6 from 56 north to about 11 south.
constexpr double width = 2048, height = 1040;

struct Spot {
    double x, y;
};
using Line = std::vector<Spot>;

Line pointsOf(const Sheet::Row& line) {
    Line points;
    for (auto& pair : split(line["Points"], ' ')) {
        auto comma = pair.find(',');
        if (comma == std::string::npos) {
            line.wrong("Points", pair + " is no longitude,latitude");
            continue;
        }
        double east = std::stod(pair.substr(0, comma)), north = std::stod(pair.substr(comma + 1));
        // "108,34" gives x 1480 and y 343.2; latitude is subtracted because y grows downwards in
        // SVG.
        points.push_back({(east - 8) * 14.8, (56 - north) * 15.6});
    }
    return points;
}

/// A stroke that swings through the points as a brush does.
std::string path(const Line& points, bool closed) {
    std::ostringstream out;
    int last = int(points.size()) - 1;
    // Curves need a neighbour on either side: a closed line wraps round, so -1 is its last point,
    // an open one repeats its end point.
    auto at = [&](int i) { return closed ? points[std::size_t(i + last + 1) % points.size()] : points[std::clamp(i, 0, last)]; };
    out << "M" << points[0].x << " " << points[0].y;
    // Closing takes one curve more, back to the start: three points make three curves closed, two
    // open.
    for (int i = 0; i < last + closed; ++i) {
        Spot a = at(i - 1), b = at(i), c = at(i + 1), d = at(i + 2);
        // The handles at a point follow the direction between its two neighbours on both sides of
        // it, so curves meet there without a corner.
        out << "C" << b.x + (c.x - a.x) / 7 << " " << b.y + (c.y - a.y) / 7 << " " << c.x - (d.x - b.x) / 7 << " "
            << c.y - (d.y - b.y) / 7 << " " << c.x << " " << c.y;
    }
    return out.str() + (closed ? "Z" : "");
}

/// The point after this share of a line's length.
Spot along(const Line& line, double share) {
    double whole = 0;
    auto length = [&](std::size_t i) { return std::hypot(line[i + 1].x - line[i].x, line[i + 1].y - line[i].y); };
    for (std::size_t i = 0; i + 1 < line.size(); ++i) whole += length(i);
    // With parts 30 and 10 long and a share of 0.5, rest is 20 and the point lies two thirds along
    // the first part.
    double rest = whole * share;
    for (std::size_t i = 0; i + 1 < line.size(); ++i) {
        double part = length(i);
        if (rest <= part) return {line[i].x + (line[i + 1].x - line[i].x) * rest / part, line[i].y + (line[i + 1].y - line[i].y) * rest / part};
        rest -= part;
    }
    // Reached when rounding leaves a little rest after the last part, or when the line is a single
    // point.
    return line.back();
}
} // namespace

void writeTradeMap(const std::vector<TradeCountryFields>& countries, const Texts& texts, const std::filesystem::path& game) {
    const std::string folder = "story/Roziz_IzaVav/swfs/rank/";
    std::filesystem::create_directories(game / folder);
    Sheet sheet(texts.folder / "rules" / "trade_map.tsv", texts.problems);
    sheet.expect({"Kind", "Name", "Points"});

    std::ofstream ground(game / (folder + "trade.svg")), movie(game / (folder + "trade.movie"));
    ground << "<svg xmlns='http://www.w3.org/2000/svg' width='" << width << "' height='" << height << "'>"
           << "<rect width='100%' height='100%' fill='#e9dcbd'/><g stroke='#5c5245' stroke-width='3' stroke-linejoin='round'>";
    auto draw = [&](std::string_view kind, const std::string& style, bool closed) {
        for (auto& line : sheet) if (line["Kind"] == kind) ground << "<path d='" << path(pointsOf(line), closed) << "' " << style << "/>";
    };
    // SVG paints in order of writing, so islands must follow the sea; they have the ground's
    // colour and look like land left out of it.
    draw("sea", "fill='#c3cdbf'", true);
    draw("island", "fill='#e9dcbd'", true);
    ground << "</g><g fill='none' stroke-linecap='round' stroke-dasharray='2 11' opacity='0.75'>";
    draw("land", "stroke='#a8322a' stroke-width='4'", false);
    draw("water", "stroke='#3f6f63' stroke-width='4'", false);
    ground << "</g></svg>\n";

    // Small signs: a caravan and a ship under way, a country that trades with us and one that doesn't.
    auto sign = [&](const char* name, const char* colour, const char* inside) {
        std::ofstream(game / (folder + name + ".svg"))
            << "<svg xmlns='http://www.w3.org/2000/svg' width='44' height='44'><circle cx='22' cy='22' r='19' fill='" << colour
            << "' stroke='#2b2620' stroke-width='3'/>" << inside << "</svg>\n";
    };
    sign("caravan", "#a8322a", "<path d='M10 29V22q3-8 6 0h3q3-9 6 0l3-1 2-8h4v4h-2l-2 9-3 3v5h-2v-5H16v5h-2v-5h-2v5h-2z' fill='#fffaf0'/>");
    sign("ship", "#3f6f63", "<path d='M10 26h24l-4 7H14zM21 10v14h-9zM23 10l9 14h-9z' fill='#fffaf0'/>");
    sign("closed", "#e4d7b8", "");
    sign("open", "#b8893a", "<circle cx='22' cy='22' r='7' fill='#fffaf0'/>");

    movie << "movie play=no\n  picture src=" << folder << "trade.svg x=0 y=0\n";
    for (auto& line : sheet) {
        // The kind becomes part of the movie's name, so one Name can have both a land and a water
        // road.
        bool byLand = line["Kind"] == "land", byWater = line["Kind"] == "water";
        if (!byLand && !byWater) continue;
        Line road = pointsOf(line);
        // A hundred frames by the share still to go: the first shows the empty road, the last a caravan that sets out.
        movie << "  movie #" << line["Name"] << (byLand ? "Land" : "Water") << " play=no\n    frame\n";
        // 3 frames and 24 times 4 make 99, with the empty one 100. Frame 50 belongs to rest 52 and
        // shows the sign at 0.48 of the road.
        for (int rest = 4; rest <= 100; rest += 4) {
            Spot at = along(road, 1 - rest / 100.0);
            movie << "    frame count=" << (rest == 4 ? 3 : 4) << "\n      picture src=" << folder << (byLand ? "caravan" : "ship") << ".svg x="
                  << int(at.x) - 22 << " y=" << int(at.y) - 22 << "\n";
        }
    }
    static const char* const states[] = {"正常", "饥荒", "动乱", "战争", "瘟疫", "丰收", "扩张", "衰败"};
    for (auto& line : sheet) {
        if (line["Kind"] != "country") continue;
        auto country = std::ranges::find(countries, CountryId(line["Name"]), &TradeCountryFields::CountryID);
        if (country == countries.end()) {
            line.wrong("Name", "no country " + line["Name"]);
            continue;
        }
        // A country stands at its first point; the signs are 44 wide, so -22 centres them on it.
        Spot at = pointsOf(line).front();
        auto place = [&](double dx, double dy) { return " x=" + std::to_string(int(at.x + dx)) + " y=" + std::to_string(int(at.y + dy)); };
        movie << "  movie #" << line["Name"] << " play=no\n";
        for (auto look : {"closed", "open"})
            movie << "    frame\n      picture src=" << folder << look << ".svg" << place(-22, -22)
                  << "\n      text style=heading text=" << country->Name << place(26, -24) << "\n";
        movie << "  movie #" << line["Name"] << "E play=no" << place(26, 14) << "\n";
        // E1 stays without text, so the first of the states is never written; E2 to E8 show
        // theirs.
        for (int state = 0; state < 8; ++state)
            movie << "    frame #E" << state + 1 << (state ? "\n      text style=token text=" + std::string(states[state]) : "") << "\n";
    }
}
