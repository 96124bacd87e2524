#include "Maps.h"
#include "Tiles.h"
#include "land/Holdings.h"
#include "InParallel.h"
#include "art/Scenery.h"
#include "core/LandNames.h"
#include <algorithm>
#include <array>
#include <atomic>
#include <cmath>
#include <filesystem>
#include <fstream>
#include <iterator>
#include <memory>
#include <mutex>
#include <numeric>
#include <optional>
#include <queue>

namespace fs = std::filesystem;

namespace land {

using art::Canvas;
using art::Color;

namespace {

/// A story shows the whole sheet or some of its tiles.
struct Story {
    std::string code;
    Box part{west, north, east, south};
    std::map<std::string, std::string> owner; ///< place to power
    struct Power {
        std::string name;
        Color color;
    };
    std::map<std::string, Power> powers;
    std::vector<Place> places;                ///< those that stand by then, in the story's regions
    std::map<std::string, std::string> areas; ///< id to name
    std::map<std::string, std::string> joins; ///< regions that become one in the course of the story
};

std::vector<Story> readStories(const Texts& texts, const std::string& folder) {
    std::vector<Story> stories;
    for (const Row& row : readTable(folder + "/stories.tsv")) {
        Story& story = stories.emplace_back();
        story.code = row["ID"];
        int year = 0;
        for (const Row& setting : readTable(folder + "/" + story.code + "/config.tsv"))
            if (setting["Key"] == "GameRound") year = std::atoi(setting["Value"].c_str()) / 36;
            else if (setting["Key"] == "Joins") {
                for (const std::string& pair : split(setting["Value"], ','))
                    story.joins[pair.substr(0, pair.find(' '))] = pair.substr(pair.find(' ') + 1);
            } else if (setting["Key"] == "Tiles")
                if (auto cut = split(setting["Value"], ','); cut.size() == 4) {
                    double left = std::stoi(cut[0]) * tile, top = std::stoi(cut[1]) * tile;
                    story.part = {left, top, left + std::stoi(cut[2]) * tile, top + std::stoi(cut[3]) * tile};
                }
        std::map<std::string, std::string> region;
        for (const Place& place : texts.places)
            if (place.from <= year) story.places.push_back(place), region[place.id] = place.area;
        forEachHolding(
            readTable(folder + "/" + story.code + "/city.tsv"), story.places,
            [&](const Place& place, const std::string& id) {
                return place.id == id || region[place.id] == id;
            },
            [&](const Row& row, Place& place) {
                if (row.values.count("InfluenceID")) story.owner[place.id] = row["InfluenceID"];
                if (!row["AreaID"].empty()) place.area = row["AreaID"];
            });
        story.areas = texts.areas;
        if (std::string own = folder + "/" + story.code + "/area.tsv"; fs::exists(own))
            for (const Row& area : readTable(own)) story.areas[area["ID"]] = area["Area"];
        for (const Row& power : readTable(folder + "/" + story.code + "/influence.tsv"))
            story.powers[power["ID"]] = {power["InfluenceName"],
                                         Color(uint32_t(std::strtoul(power["Color"].c_str(), nullptr, 0)))};
    }
    return stories;
}

/// Which place the ground belongs to: the one that is reached first; mountains and rivers make borders.
class Lands {
  public:
    static constexpr int step = 20, across = (east - west) / step, down = (south - north) / step;
    Lands(const Ground& ground, const std::vector<Place>& places)
        : owner(size_t(across) * down, -1), reaches(places.size(), nowhere) {
        std::vector<float> cost(owner.size(), 1e9f);
        std::priority_queue<std::pair<float, int>, std::vector<std::pair<float, int>>, std::greater<>> open;
        for (size_t i = 0; i < places.size(); i++) {
            if (places[i].isScenic()) continue;
            int at = std::clamp(int((places[i].stand.y - north) / step), 0, down - 1) * across +
                     std::clamp(int((places[i].stand.x - west) / step), 0, across - 1);
            cost[at] = places[i].isCity() ? -12.0f : 0.0f, owner[at] = int(i);
            open.push({cost[at], at});
        }
        while (!open.empty()) {
            auto [price, at] = open.top();
            open.pop();
            if (price > cost[at] || price > 75) continue;
            for (auto [dx, dy] :
                 {std::pair{1, 0}, {-1, 0}, {0, 1}, {0, -1}, {1, 1}, {1, -1}, {-1, 1}, {-1, -1}}) {
                int column = at % across + dx, row = at / across + dy;
                if (column < 0 || row < 0 || column >= across || row >= down) continue;
                double x = west + (column + 0.5) * step, y = north + (row + 0.5) * step;
                if (ground.shore.at(x, y) < 0) continue;
                double toll = 1 + 1.2 * ground.mountains.at(x, y) + (ground.mask.at(x, y) & Water ? 5 : 0);
                float next = price + float(toll * (dx && dy ? 1.414 : 1));
                int index = row * across + column;
                if (next < cost[index])
                    cost[index] = next, owner[index] = owner[at], open.push({next, index});
            }
        }
        for (int i = 0; i < across * down; i++)
            if (owner[i] >= 0) {
                const Point corner{double(west + i % across * step), double(north + i / across * step)};
                Box& reach = reaches[owner[i]];
                reach = reach.with(Box{corner.x, corner.y, corner.x + step, corner.y + step}.grown(2 * step));
            }
    }
    const Box& reach(int place) const { return reaches[place]; } ///< where its share is more than 0
    int at(int column, int row) const {
        return owner[size_t(std::clamp(row, 0, down - 1)) * across + std::clamp(column, 0, across - 1)];
    }
    /// The share of the ground around a point for which `mine` answers yes: 1 inside, 0.5 at the border.
    template <class Mine> double share(double x, double y, Mine mine) const {
        double column = (x - west) / step - 0.5, row = (y - north) / step - 0.5;
        int left = int(std::floor(column)), top = int(std::floor(row));
        double u = column - left, v = row - top, sum = 0;
        double across4[4] = {(1 - u) / 2, 0.5, u / 2, 0},
               down4[4] = {(1 - v) / 2, 0.5, v / 2, 0}; // a little wider than one cell
        for (int j = 0; j < 3; j++)
            for (int i = 0; i < 3; i++) sum += across4[i] * down4[j] * (mine(at(left + i, top + j)) ? 1 : 0);
        return sum;
    }

  private:
    std::vector<int> owner;
    std::vector<Box> reaches;
};

struct Sheet { // a story's map in the size of its pictures
    const Story& story;
    double scale;
    int wide() const { return int((story.part.right - story.part.left) * scale); }
    int high() const { return int((story.part.bottom - story.part.top) * scale); }
    Point on(Point map) const { return (map - Point{story.part.left, story.part.top}) * scale; }
};

void save(const Canvas& canvas, const fs::path& path) {
    std::string fresh = path.string() + ".new" + path.extension().string();
    canvas.save(fresh);
    fs::rename(fresh, path);
}

/// The drawn map of the parts that stories show. A part is painted once, larger than any picture of it.
class Grounds {
  public:
    explicit Grounds(const Scene& scene) : scene(scene) {}
    void drawInto(Canvas& picture, const Box& part) {
        std::lock_guard lock(guard);
        const Canvas& whole = of(part);
        picture.draw(whole, 0, 0, picture.width() / double(whole.width()));
    }

  private:
    const Canvas& of(const Box& part) {
        std::unique_ptr<Canvas>& whole = painted[{part.left, part.top, part.right, part.bottom}];
        if (whole) return *whole;
        constexpr int wide = 2400, strip = 128; // all processors paint
        const double scale = wide / (part.right - part.left);
        whole = std::make_unique<Canvas>(wide, int(std::ceil((part.bottom - part.top) * scale)));
        std::mutex drawing;
        inParallel((whole->height() + strip - 1) / strip, [&](int i) {
            Canvas piece(wide, strip);
            const double top = part.top + i * strip / scale;
            paintMap(piece, scene, {part.left, top, part.right, top + strip / scale});
            std::lock_guard lock(drawing);
            whole->draw(piece, 0, i * strip);
        });
        return *whole;
    }
    const Scene& scene;
    std::mutex guard;
    std::map<std::array<double, 4>, std::unique_ptr<Canvas>> painted;
};

/// A shape whose colour the game replaces, cut to its own size. Nothing when the ground lies elsewhere.
template <class Alpha>
std::optional<Box> paintShape(const Sheet& sheet, const Box& around, const fs::path& path, Alpha alpha) {
    int left = std::clamp(int(sheet.on({around.left, 0}).x), 0, sheet.wide()),
        right = std::clamp(int(sheet.on({around.right, 0}).x) + 1, 0, sheet.wide());
    int top = std::clamp(int(sheet.on({0, around.top}).y), 0, sheet.high()),
        bottom = std::clamp(int(sheet.on({0, around.bottom}).y) + 1, 0, sheet.high());
    if (left >= right || top >= bottom) return {};
    int minX = right, maxX = left - 1, minY = bottom, maxY = top - 1;
    std::vector<uint8_t> values(size_t(right - left) * (bottom - top));
    for (int y = top; y < bottom; y++)
        for (int x = left; x < right; x++) {
            double value = alpha(sheet.story.part.left + (x + 0.5) / sheet.scale,
                                 sheet.story.part.top + (y + 0.5) / sheet.scale);
            values[size_t(y - top) * (right - left) + x - left] = uint8_t(std::clamp(value, 0.0, 1.0) * 255);
            if (value > 0.02)
                minX = std::min(minX, x), maxX = std::max(maxX, x), minY = std::min(minY, y),
                maxY = std::max(maxY, y);
        }
    if (maxX - minX < 3 || maxY - minY < 3) return {};
    Canvas canvas(maxX - minX + 1, maxY - minY + 1);
    cairo_surface_t* surface = cairo_get_target(canvas.cairo());
    cairo_surface_flush(surface);
    for (int y = minY; y <= maxY; y++) {
        auto* row = reinterpret_cast<uint32_t*>(cairo_image_surface_get_data(surface) +
                                                size_t(y - minY) * cairo_image_surface_get_stride(surface));
        for (int x = minX; x <= maxX; x++) {
            uint32_t alpha = values[size_t(y - top) * (right - left) + x -
                                    left]; // on the colour of paper, for ground without a lord
            row[x - minX] =
                alpha << 24 | alpha * 0xe0 / 255 << 16 | alpha * 0xd3 / 255 << 8 | alpha * 0xae / 255;
        }
    }
    cairo_surface_mark_dirty(surface);
    save(canvas, path);
    return Box{double(minX), double(minY), double(maxX + 1), double(maxY + 1)};
}

/// Names in ink with a pale edge, so that they read on every colour.
void name(Canvas& canvas, const std::string& text, Point at, double size, Color ink) {
    double half = canvas.textWidth(text, size) / 2 + 8;
    at = {std::clamp(at.x, half, canvas.width() - half), std::clamp(at.y, size, canvas.height() - size)};
    for (int i = 0; i < 8; i++)
        canvas.text(text, at.x + std::cos(i * M_PI / 4) * size * 0.07,
                    at.y + std::sin(i * M_PI / 4) * size * 0.07, size, Color(0xf6efdd, 0.8), true);
    canvas.text(text, at.x, at.y, size, ink, true);
}

std::string picture(const std::string& named, const std::string& file, const Box& box) {
    return "  picture" + (named.empty() ? "" : " #" + named) + " src=" + file +
           " x=" + std::to_string(int(box.left)) + " y=" + std::to_string(int(box.top)) + "\n";
}

void paintTerritory(const Scene& scene, Grounds& grounds, const Lands& lands, const Story& story,
                    const std::string& target, const std::string& stem, const std::string& movie) {
    const std::vector<Place>& places = story.places;
    Sheet sheet{story, 1600 / (story.part.right - story.part.left)};
    fs::remove_all(target + "/" + stem);
    fs::create_directories(target + "/" + stem);
    Canvas ground(sheet.wide(), sheet.high());
    grounds.drawInto(ground, story.part);
    ground.fill(art::box(0, 0, ground.width(), ground.height()), Color(0xe9dfc6, 0.34));
    save(ground, target + "/" + stem + "/ground.jpg");
    std::string text =
        "# The game finds the parts by their names and colours them.\nmovie play=no\n  picture src=" + stem +
        "/ground.jpg x=0 y=0\n";

    std::vector<std::string> parts(places.size());
    std::vector<Box> boxes(places.size());
    inParallel(places.size(), [&](int i) {
        if (places[i].isScenic()) return;
        std::string file = stem + "/" + places[i].id + ".png";
        auto box = paintShape(sheet, lands.reach(i), target + "/" + file, [&](double x, double y) {
            double share = lands.share(x, y, [&](int owner) { return owner == i; });
            return std::clamp((share - 0.5) * 9, 0.0, 1.0) * (share < 0.8 ? 0.92 : 0.66); // a firmer edge
        });
        if (box) parts[i] = picture(places[i].id, file, *box), boxes[i] = *box;
    });
    for (const std::string& part : parts) text += part;

    Canvas marks(sheet.wide(), sheet.high());
    for (const auto& [id, area] : story.areas) {
        std::string file = stem + "/" + id + ".png";
        Box all = nowhere;
        Point sum;
        double count = 0;
        for (size_t i = 0; i < places.size(); i++) {
            if (places[i].area != id) continue;
            all = all.with(lands.reach(int(i)));
            if (parts[i].empty()) continue;
            double weight = (boxes[i].right - boxes[i].left) * (boxes[i].bottom - boxes[i].top);
            sum = sum + boxes[i].middle() * weight, count += weight;
        }
        if (!count) continue;
        auto box = paintShape(sheet, all, target + "/" + file, [&](double x, double y) { // its border
            double share =
                lands.share(x, y, [&](int owner) { return owner >= 0 && places[owner].area == id; });
            return share > 0.5 && share < 0.86 ? 0.75 : 0.0;
        });
        if (box) text += picture(id, file, *box);
        name(marks, area, sum * (1 / count), 40, art::Ink);
    }

    // what has befallen a city
    for (size_t i = 0; i < places.size(); i++) {
        if (!places[i].isCity() || parts[i].empty()) continue;
        Point at = sheet.on(places[i].stand);
        text += "  movie #" + places[i].id + "E play=no x=" + std::to_string(int(at.x) - 15) +
                " y=" + std::to_string(int(at.y) - 15) + "\n    frame #E2\n";
        for (int event = 3; event <= 14; event++) {
            std::string code = "E" + std::to_string(event);
            text += "    frame #" + code + "\n      picture src=asset/icons/" + code + ".png size=30\n";
        }
    }
    // finished great works: walls and the canal as they run, others as a tower beside their city
    Canvas tower(34, 44);
    art::pagoda(tower, {}, 17, 40, 11, 2);
    save(tower, target + "/" + stem + "/tower.png");
    for (const Feature& mark : scene.ground.texts.features) {
        if (mark.kind != "mark") continue;
        std::string shown;
        if (auto place = std::find_if(places.begin(), places.end(),
                                      [&](const Place& known) { return known.id == mark.word("at"); });
            place != places.end()) {
            Point at = sheet.on(place->stand) + Point{14, -40};
            if (at.x < 0 || at.y < 0 || at.x > sheet.wide() || at.y > sheet.high()) continue;
            shown = "      picture src=" + stem + "/tower.png x=" + std::to_string(int(at.x)) +
                    " y=" + std::to_string(int(at.y)) + "\n";
        } else {
            Canvas line(sheet.wide(), sheet.high());
            for (const Feature& work : scene.ground.texts.features) {
                if ((work.kind != "wall" && work.kind != "canal") ||
                    work.name.find(mark.word("line")) == std::string::npos)
                    continue;
                Line course;
                for (Point point : art::curve(work.points)) course.push_back(sheet.on(point));
                line.stroke(course, 5.5, Color(0xf6efdd, 0.85), 0);
                line.stroke(course, 3, work.kind == "wall" ? Color(0x6b4a2c) : Color(0x3f7f93), 0);
            }
            std::string file = stem + "/" + mark.name + ".png";
            save(line, target + "/" + file);
            shown = "      picture src=" + file + " x=0 y=0\n";
        }
        text += "  movie #" + mark.name + " play=no\n    frame\n    frame\n" + shown;
    }
    save(marks, target + "/" + stem + "/names.png");
    Canvas frame(sheet.wide(), sheet.high());
    frame.stroke(art::box(2, 2, frame.width() - 4, frame.height() - 4), 3, art::SoftInk, 0);
    save(frame, target + "/" + stem + "/frame.png");
    text += "  picture #AreaMark src=" + stem + "/names.png x=0 y=0\n  picture #mapFrame src=" + stem +
            "/frame.png x=0 y=0\n";
    std::ofstream(target + "/" + movie + ".movie", std::ios::binary) << text;
}

/// Who holds what when the story begins.
void paintPowers(Grounds& grounds, const Lands& lands, const Story& story, const std::string& target,
                 const std::string& stem) {
    const std::vector<Place>& places = story.places;
    Sheet sheet{story, 1200 / (story.part.right - story.part.left)};
    Canvas canvas(sheet.wide(), sheet.high());
    grounds.drawInto(canvas, story.part);
    canvas.fill(art::box(0, 0, canvas.width(), canvas.height()), Color(0xe9dfc6, 0.25));
    auto powerOf = [&](int place) -> const std::string& {
        static const std::string none;
        if (place < 0) return none;
        auto found = story.owner.find(places[place].id);
        return found == story.owner.end() ? none : found->second;
    };
    cairo_surface_t* surface = cairo_get_target(canvas.cairo());
    cairo_surface_flush(surface);
    inParallel(canvas.height(), [&](int y) {
        auto* row = reinterpret_cast<uint32_t*>(cairo_image_surface_get_data(surface) +
                                                size_t(y) * cairo_image_surface_get_stride(surface));
        for (int x = 0; x < canvas.width(); x++) {
            double mapX = story.part.left + (x + 0.5) / sheet.scale,
                   mapY = story.part.top + (y + 0.5) / sheet.scale;
            const std::string& power =
                powerOf(lands.at(int((mapX - west) / Lands::step), int((mapY - north) / Lands::step)));
            auto found = story.powers.find(power);
            if (found == story.powers.end()) continue;
            double share = lands.share(mapX, mapY, [&](int owner) { return powerOf(owner) == power; });
            Color color = Color(row[x] & 0xffffff).mixed(found->second.color, share < 0.8 ? 0.85 : 0.46);
            auto byte = [](double part) { return uint32_t(std::clamp(part, 0.0, 1.0) * 255 + 0.5); };
            row[x] = 0xff000000u | byte(color.r) << 16 | byte(color.g) << 8 | byte(color.b);
        }
    });
    cairo_surface_mark_dirty(surface);
    // Names in their own lands, the greatest first; the list beside the map has them all.
    constexpr int cell = 8;
    const int across = canvas.width() / cell, along = canvas.height() / cell;
    std::vector<std::string> ids;
    for (const auto& [id, power] : story.powers) ids.push_back(id);
    std::vector<int> owners, sizes(ids.size());
    for (int y = 0; y < along; y++)
        for (int x = 0; x < across; x++) {
            double mapX = story.part.left + (x + 0.5) * cell / sheet.scale,
                   mapY = story.part.top + (y + 0.5) * cell / sheet.scale;
            const std::string& power =
                powerOf(lands.at(int((mapX - west) / Lands::step), int((mapY - north) / Lands::step)));
            auto found = std::find(ids.begin(), ids.end(), power);
            owners.push_back(found == ids.end() ? -1 : int(found - ids.begin()));
            if (found != ids.end()) sizes[found - ids.begin()]++;
        }
    std::vector<int> order(ids.size());
    std::iota(order.begin(), order.end(), 0);
    std::stable_sort(order.begin(), order.end(), [&](int a, int b) { return sizes[a] > sizes[b]; });
    LandNames room(owners, across);
    for (int i : order) {
        const std::string& text = story.powers.at(ids[i]).name;
        const int letters = int(text.size() / 3);
        auto at = room.place(i, letters, 32.0 / cell, 60.0 / cell);
        if (!at) continue;
        const double letter = at->letter * cell, size = 0.94 * letter;
        for (int k = 0; k < (at->down ? letters : 1); k++) {
            Point middle{at->x * cell, at->y * cell + (at->down ? k - (letters - 1) / 2.0 : 0) * letter};
            name(canvas, at->down ? text.substr(size_t(k) * 3, 3) : text, middle, size, art::Ink);
        }
    }
    save(canvas, target + "/" + stem + "-powers.jpg");
    std::ofstream(target + "/" + stem + "-powers.movie", std::ios::binary)
        << "movie\n  picture src=" + stem + "-powers.jpg x=0 y=0\n";
}

} // namespace

int paintMaps(const Scene& scene, const std::string& content, const std::string& target,
              const std::string& brush) {
    const std::string folder = "story/Roziz_IzaVav/images/map";
    fs::create_directories(target + "/" + folder);
    std::string shared = brush;
    for (const char* file : {"land/han.land", "places/places.tsv", "places/area.tsv"})
        shared += readText(content + "/" + file);
    const std::vector<Story> stories = readStories(scene.ground.texts, content + "/stories");
    Grounds grounds(scene);
    std::atomic<int> changed = 0;
    inParallel(stories.size(), [&](int index) {
        const Story& story = stories[index];
        std::string stem = folder + "/" + story.code, stamp = target + "/" + stem + "/.drawn", state = shared;
        for (const char* file : {"config.tsv", "city.tsv", "influence.tsv", "area.tsv"})
            state += readText(content + "/stories/" + story.code + "/" + file);
        state = std::to_string(std::hash<std::string>()(state));
        if (readText(stamp) == state) return;
        Lands lands(scene.ground, story.places);
        const double shape = (story.part.bottom - story.part.top) / (story.part.right - story.part.left);
        auto paintGround = [&](const char* name, int width) {
            Canvas canvas(width, int(width * shape));
            grounds.drawInto(canvas, story.part);
            save(canvas, target + "/" + stem + name);
        };
        const std::vector<std::function<void()>> pictures = {
            [&] { paintTerritory(scene, grounds, lands, story, target, stem, stem + "-territory"); },
            [&] {
                if (story.joins.empty()) return;
                Story after = story;
                for (Place& place : after.places)
                    if (auto joined = story.joins.find(place.area); joined != story.joins.end())
                        place.area = joined->second;
                std::string whole = folder + "/minimap." + story.code + ".B";
                paintTerritory(scene, grounds, lands, after, target, whole, whole);
            },
            [&] { paintPowers(grounds, lands, story, target, stem); },
            [&] { paintGround("-army.jpg", 1024); },
            [&] { paintGround("-thumb.jpg", 480); },
        };
        inParallel(pictures.size(), [&](int picture) { pictures[picture](); });
        std::ofstream(stamp, std::ios::binary) << state;
        changed++;
    });
    return changed;
}

} // namespace land
