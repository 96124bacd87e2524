#include "Texts.h"
#include "data/PlaceKinds.h"
#include "model/works/Settlements.h"
#include <algorithm>
#include <cmath>
#include <cstdlib>
#include <fstream>
#include <iterator>
#include <set>
#include <sstream>
#include <stdexcept>

namespace land {

int cellAt(Point at) {
    return std::clamp(int(std::floor((at.y - north) / cell)), 0, cellsDown - 1) * cellsAcross +
           std::clamp(int(std::floor((at.x - west) / cell)), 0, cellsAcross - 1);
}

std::string tileAt(Point at) {
    return sheet::tileName(int(std::floor(at.x / tile)), int(std::floor(at.y / tile)));
}

bool Box::onSheet() const { return left >= west && top >= north && right <= east && bottom <= south; }

std::string readText(const std::string& file) {
    std::ifstream text(file, std::ios::binary);
    return {std::istreambuf_iterator<char>(text), {}};
}

std::string Row::operator[](const std::string& column) const {
    auto found = values.find(column);
    return found == values.end() ? "" : found->second;
}

std::string Feature::word(const std::string& property) const {
    auto found = properties.find(property);
    return found == properties.end() ? "" : found->second;
}

double Feature::number(const std::string& property, double otherwise) const {
    auto found = properties.find(property);
    return found == properties.end() ? otherwise : std::stod(found->second);
}

bool Place::isCity() const { return isMatchCityLook(look, PlaceKind::AnyCity); }

Box Place::picture() const {
    Point front{box.left + 143, box.top + 118};
    double half = look == "L11" ? 150 : 118; // a pass stands between two peaks
    return {front.x - half, front.y - 95, front.x + half, front.y + 17};
}

static void settle(Place& place, double x, double y) {
    const PlaceShape& shape = shapeOf(place.look);
    place.stand = {x + shape.x, y + shape.y};
    place.box = {x, y, x + shape.width, y + shape.height};
    if (place.isOffice()) // figure and name stand around the corner of its sprite
        place.box = {x + 143, y + 80, x + 429, y + 245};
}

/// A place that will stand so far from another one.
static Place siteOf(const std::string& name, const std::string& look, const std::string& building,
                    const std::string& pictures, const Place& from, double x, double y) {
    Place site;
    site.name = name, site.look = LookId(look), site.building = building;
    site.work = pictures, site.area = from.area;
    site.level = 3, site.people = 60000; // as all begin
    settle(site, from.box.left + x, from.box.top + y);
    return site;
}

[[noreturn]] static void wrong(const std::string& file, int line, const std::string& what) {
    throw std::runtime_error(file + ":" + std::to_string(line) + ": " + what);
}

static std::ifstream open(const std::string& file) {
    std::ifstream text(file);
    if (!text) throw std::runtime_error(file + " is missing");
    return text;
}

static std::vector<Feature> readFeatures(const std::string& file) {
    std::vector<Feature> features;
    std::ifstream text = open(file);
    int number = 0;
    for (std::string line; std::getline(text, line);) {
        number++;
        if (line.empty() || line[0] == '#') continue;
        std::istringstream words(line);
        if (line[0] == ' ') {
            if (features.empty()) wrong(file, number, "points without a feature");
            for (std::string word; words >> word;) {
                size_t comma = word.find(',');
                if (comma == std::string::npos) wrong(file, number, "no point: " + word);
                features.back().points.push_back({std::stod(word), std::stod(word.substr(comma + 1))});
            }
            continue;
        }
        Feature& feature = features.emplace_back();
        if (!(words >> feature.kind >> feature.name))
            wrong(file, number, "a feature needs a kind and a name");
        for (std::string word; words >> word;) {
            size_t equals = word.find('=');
            if (equals == std::string::npos) wrong(file, number, "no property: " + word);
            feature.properties[word.substr(0, equals)] = word.substr(equals + 1);
        }
    }
    return features;
}

std::vector<Row> readTable(const std::string& file) {
    std::ifstream text = open(file);
    std::vector<Row> rows;
    std::vector<std::string> columns;
    int number = 0;
    for (std::string line; std::getline(text, line);) {
        number++;
        if (line.empty() || line[0] == '#') continue;
        std::vector<std::string> values = split(line, '\t');
        if (columns.empty()) {
            columns = values;
            continue;
        }
        Row& row = rows.emplace_back(Row{{}, number});
        for (size_t i = 0; i < columns.size() && i < values.size(); i++) row.values[columns[i]] = values[i];
    }
    return rows;
}

Texts::Texts(const std::string& content) {
    features = readFeatures(content + "/land/han.land");
    std::string file = content + "/places/places.tsv";
    for (const Row& row : readTable(file)) {
        Place& place = places.emplace_back();
        place.id = row["ID"], place.name = row["Name"], place.look = LookId(row["LookID"]);
        place.area = row["AreaID"];
        place.building = row["BuildingID"], place.line = row.line;
        place.near = split(row["NearCity"], ','), place.goods = split(row["Goods"], ',');
        try {
            place.level = std::stoi(row["LevelID"].substr(1)), place.people = std::stoi(row["People"]);
            place.from = std::atoi(row["From"].c_str());
            settle(place, std::stod(row["PositionX"]), std::stod(row["PositionY"]));
        } catch (const std::logic_error&) {
            wrong(file, row.line, "level, people or position of " + place.id + " is no number");
        }
    }
    for (const Row& row : readTable(content + "/places/area.tsv")) areas[row["ID"]] = row["Area"];

    file = content + "/land/founded.tsv";
    for (const Row& row : readTable(file)) {
        const Place* from = place(row["From"]);
        if (!from) wrong(file, row.line, "no place " + row["From"]);
        try {
            founded.push_back(siteOf(row["Name"], row["LookID"], row["BuildingID"], row["Pictures"], *from,
                                     std::stod(row["X"]), std::stod(row["Y"])));
        } catch (const std::logic_error&) {
            wrong(file, row.line, "the offset of " + row["Name"] + " is no number");
        }
        founded.back().line = row.line;
    }
    for (const SettlementGroup& work : settlementGroups())
        for (const Settlement& row : work.places)
            if (const Place* from = place(row.from))
                for (const char* pictures : {work.pictures, work.alone})
                    if (*pictures)
                        founded.push_back(
                            siteOf(row.name, row.look, row.building, pictures, *from, row.x, row.y));
    std::set<std::string> tiles;
    for (int i = 0; i < sheet::columns * sheet::rows; i++)
        tiles.insert(
            sheet::tileName(sheet::firstColumn + i % sheet::columns, sheet::firstRow + i / sheet::columns));
    file = content + "/land/pictures.tsv";
    for (const Row& row : readTable(file)) {
        if (!tiles.count(row["Tile"])) wrong(file, row.line, "no tile " + row["Tile"]);
        drawn[row["Tile"]] = split(row["Pictures"], ',');
    }
}

bool Texts::shows(const std::string& tile, const std::string& work) const {
    auto found = drawn.find(tile);
    return found != drawn.end() && std::ranges::any_of(found->second, [&](const std::string& ending) {
               return std::ranges::count(split(ending, '.'), work) > 0;
           });
}

const Place* Texts::place(const std::string& id) const {
    for (const Place& place : places)
        if (place.id == id) return &place;
    return nullptr;
}

std::vector<const Feature*> Texts::all(const std::string& kind) const {
    std::vector<const Feature*> found;
    for (const Feature& feature : features)
        if (feature.kind == kind) found.push_back(&feature);
    return found;
}

} // namespace land
