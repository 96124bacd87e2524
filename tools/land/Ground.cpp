#include "Ground.h"
#include "InParallel.h"
#include "Noise.h"
#include <algorithm>
#include <cmath>

namespace land {

static double distance(Point point, const Line& line, bool closed = false) {
    double nearest = 1e18; // its square
    for (size_t i = closed ? 0 : 1; i < line.size(); i++) {
        Point from = line[i ? i - 1 : line.size() - 1], along = line[i] - from, way = point - from;
        double size = along.x * along.x + along.y * along.y;
        Point off =
            way - along * (size > 0 ? std::clamp((way.x * along.x + way.y * along.y) / size, 0.0, 1.0) : 0);
        nearest = std::min(nearest, off.x * off.x + off.y * off.y);
    }
    return std::sqrt(nearest);
}

static bool inside(Point point, const Line& outline) {
    bool in = false;
    for (size_t i = 0, before = outline.size() - 1; i < outline.size(); before = i++) {
        Point a = outline[i], b = outline[before];
        if ((a.y > point.y) != (b.y > point.y) && point.x < (b.x - a.x) * (point.y - a.y) / (b.y - a.y) + a.x)
            in = !in;
    }
    return in;
}

static double depthIn(Point point, const Line& outline) {
    double edge = distance(point, outline, true);
    return inside(point, outline) ? edge : -edge;
}

/// The greater of two depths, with a soft shore where they meet.
static double joined(double one, double other) {
    constexpr double soft = 90;
    double near = std::max(0.0, soft - std::abs(one - other)) / soft;
    return std::max(one, other) + near * near * soft / 4;
}

Field::Field(int step, double otherwise)
    : step(step), across((east - west + 2 * margin) / step + 2),
      down((south - north + 2 * margin) / step + 2), values(size_t(across) * down, float(otherwise)) {}

void Field::fill(const std::function<double(double, double)>& value) {
    inParallel(down, [&](int row) {
        for (int column = 0; column < across; column++)
            point(column, row) = float(value(west + column * step - margin, north + row * step - margin));
    });
}

bool Field::isAbove(double value, const Box& part) const {
    auto cell = [&](double way, int count) { return std::clamp(int((way + margin) / step), 0, count - 2); };
    for (int row = cell(part.top - north, down); row <= cell(part.bottom - north, down) + 1; row++)
        for (int column = cell(part.left - west, across); column <= cell(part.right - west, across) + 1;
             column++)
            if (values[size_t(row) * across + column] <= value) return false;
    return true;
}

uint8_t Mask::at(double x, double y) const {
    int column = std::clamp(int((x - west + margin) / step), 0, across - 1),
        row = std::clamp(int((y - north + margin) / step), 0, down - 1);
    return squares[size_t(row) * across + column];
}

bool Mask::free(const Box& box, uint8_t of) const {
    for (double y = box.top; y <= box.bottom; y += step)
        for (double x = box.left; x <= box.right; x += step)
            if (at(x, y) & of) return false;
    return true;
}

void Mask::take(const Box& box, uint8_t as) {
    for (double y = box.top; y <= box.bottom; y += step)
        for (double x = box.left; x <= box.right; x += step) {
            int column = int((x - west + margin) / step), row = int((y - north + margin) / step);
            if (column >= 0 && row >= 0 && column < across && row < down)
                squares[size_t(row) * across + column] |= as;
        }
}

void Mask::take(const Line& line, double width, uint8_t as) {
    for (size_t i = 1; i < line.size(); i++) {
        Point along = line[i] - line[i - 1];
        int pieces = std::max(1, int(art::length(along) / step));
        for (int k = 0; k <= pieces; k++) {
            Point p = line[i - 1] + along * (double(k) / pieces);
            for (double dy = -width / 2; dy <= width / 2; dy += step)
                for (double dx = -width / 2; dx <= width / 2; dx += step)
                    if (dx * dx + dy * dy <= width * width / 4)
                        take(Box{p.x + dx, p.y + dy, p.x + dx, p.y + dy}, as);
        }
    }
}

double River::widthAt(size_t point) const {
    double share = double(point) / std::max<size_t>(1, course.size() - 1),
           spring = std::min(1.0, (point + 1) / 26.0);
    return width * (0.3 + 0.7 * std::min(1.0, share * 1.6)) * spring;
}

/// A smaller river ends in the middle of the greater one that it reaches, neither short of it nor beyond.
static void flowTogether(std::vector<River>& rivers) {
    for (River& river : rivers) {
        Line& course = river.course;
        size_t end = course.size(), from = end / 2;
        double gap = 1e9;
        Point mouth;
        for (const River& greater : rivers) {
            if (greater.width <= river.width) continue;
            for (size_t i = 4; i + 4 < greater.course.size(); i++) {
                Point middle = greater.course[i];
                for (size_t k = from; k < end; k++)
                    if (art::length(course[k] - middle) < greater.widthAt(i) * 0.3) end = k + 1;
                if (double away = art::length(course[end - 1] - middle); away < gap)
                    gap = away, mouth = middle;
            }
        }
        course.resize(end);
        if (gap > 6 && gap < 130) course.push_back((course.back() + mouth) * 0.5), course.push_back(mouth);
    }
}

/// A course through all its corners, with the small turns that water takes.
static Line meander(const Line& corners, double width, int salt) {
    Line course = art::curve(corners), dense;
    for (size_t i = 1; i < course.size(); i++) {
        int pieces = std::max(1, int(art::length(course[i] - course[i - 1]) / 12));
        for (int k = 0; k < pieces; k++)
            dense.push_back(course[i - 1] + (course[i] - course[i - 1]) * (double(k) / pieces));
    }
    dense.push_back(corners.back());
    for (int pass = 0; pass < 60; pass++) {
        Line soft = dense;
        for (size_t i = 1; i + 1 < dense.size(); i++)
            soft[i] = dense[i] * 0.5 + (dense[i - 1] + dense[i + 1]) * 0.25;
        dense = std::move(soft);
    }
    Line turned = dense;
    double swing = 20 + width * 0.2, wave = 20 + width * 0.3;
    for (size_t i = 0; i < dense.size(); i++) {
        double ends = std::min({1.0, i / 12.0, (dense.size() - 1 - i) / 12.0});
        double x = noise(i / wave, salt, 5) - 0.5, y = noise(i / wave, salt, 6) - 0.5;
        turned[i] = dense[i] + Point{x, y} * (2 * swing * ends);
    }
    return turned;
}

/// Water gives way to places: its course is pushed out of them and softened until it passes by.
static void passBy(Line& course, double width, const std::vector<Place>& places) {
    std::vector<Box> near;
    for (const Place& place : places)
        if (place.look != "L8" && std::any_of(course.begin(), course.end(), [&](Point p) {
                return place.box.grown(80).meets({p.x, p.y, p.x + 1, p.y + 1});
            }))
            near.push_back(place.box.grown(width / 2 - 4));
    for (int pass = 0; pass < 400; pass++) {
        bool free = true;
        for (size_t i = 1; i + 1 < course.size(); i++)
            for (const Box& box : near) {
                Point& at = course[i];
                double left = at.x - box.left, right = box.right - at.x, up = at.y - box.top,
                       down = box.bottom - at.y;
                double depth = std::min({left, right, up, down});
                if (depth <= 0) continue;
                free = free && depth < 12;
                if (depth == up) at.y -= depth * 0.6;
                else if (depth == down) at.y += depth * 0.6;
                else at.x += depth == left ? -depth * 0.6 : depth * 0.6;
            }
        if (free) break;
        for (int again = 0; again < 2; again++) {
            Line soft = course;
            for (size_t i = 1; i + 1 < course.size(); i++)
                soft[i] = course[i] * 0.5 + (course[i - 1] + course[i + 1]) * 0.25;
            course = std::move(soft);
        }
    }
}

Ground::Ground(const Texts& texts)
    : texts(texts), shore(20), mountains(50), peakHeight(50), wood(50), desert(50), steppe(50), snow(50),
      swamp(50) {
    std::vector<const Feature*> lands = texts.all("land"), ranges = texts.all("range");
    std::vector<Line> lakes;
    for (const Feature* lake : texts.all("lake")) {
        Line round = art::curve(lake->points, true), outline;
        for (size_t i = 0; i < round.size(); i += 6) outline.push_back(round[i]);
        lakes.push_back(outline);
    }

    // Places on the shore and on islands bring their own ground with them.
    std::vector<Box> grounds;
    for (const std::vector<Place>* list : {&texts.places, &texts.founded})
        for (const Place& place : *list) {
            Box box = place.box.grown(place.isCity() ? 40 : 55);
            if (place.look == "L8")
                box = {place.box.left - 60, place.box.top, place.box.left + 105, place.box.top + 110};
            grounds.push_back(box);
        }
    shore.fill([&](double x, double y) {
        Point here{x, y};
        double depth = -1e9;
        for (const Feature* part : lands) depth = std::max(depth, depthIn(here, part->points));
        for (const Box& box : grounds) {
            if (!box.grown(800).meets({x, y, x + 1, y + 1})) continue;
            double half = (box.right - box.left) / 2, tall = (box.bottom - box.top) / 2;
            Point away = here - box.middle();
            depth = joined(depth, (1.42 - std::hypot(away.x / half, away.y / tall)) * (half + tall) / 2 + 20);
        }
        for (const Line& lake : lakes) depth = -joined(-depth, depthIn(here, lake));
        double rough = std::clamp((520 - std::abs(depth)) / 150, 0.0, 1.0);
        if (rough == 0) return depth;
        return depth + rough * ((clouds(x / 230, y / 230, 31, 4) - 0.5) * 120 +
                                (noise(x / 48, y / 48, 37) - 0.5) * 20);
    });

    mountains.fill([&](double x, double y) {
        Point here{x, y};
        double best = 0;
        double stray = (clouds(x / 300, y / 300, 41, 3) - 0.5) * 190;
        for (const Feature* range : ranges) {
            double reach = range->number("width", 150),
                   away = std::max(0.0, distance(here, range->points) + stray);
            if (away < reach) best = std::max(best, 1 - away / reach * (away / reach));
        }
        return best;
    });
    peakHeight.fill([&](double x, double y) {
        double sum = 0, weight = 0;
        for (const Feature* range : ranges) {
            double share = 1 / (40 + distance({x, y}, range->points));
            share *= share * share;
            sum += share * range->number("height", 180), weight += share;
        }
        return sum / weight;
    });
    for (auto [field, kind] : {std::pair{&wood, "wood"},
                               {&desert, "desert"},
                               {&steppe, "steppe"},
                               {&snow, "snow"},
                               {&swamp, "swamp"}}) {
        std::vector<const Feature*> parts = texts.all(kind);
        field->fill([&, salt = int(kind[0])](double x, double y) {
            double depth = -1e9;
            for (const Feature* part : parts) depth = std::max(depth, depthIn({x, y}, part->points));
            if (depth < -600) return 0.0;
            return std::clamp((depth + (clouds(x / 350, y / 350, salt, 3) - 0.5) * 500) / 360 + 0.35, 0.0,
                              1.0);
        });
    }

    for (const Feature* river : texts.all("river")) {
        double wide = river->number("width", 20);
        Line corners = river->points;
        Point last = corners.back(), along = last - corners[corners.size() - 2];
        if (double depth = shore.at(last.x, last.y);
            depth > 0 && depth < 330) // it goes on until it is in the sea
            for (int i = 0; i < 12 && shore.at(corners.back().x, corners.back().y) > -45; i++)
                corners.push_back(corners.back() + along * (40 / std::max(1.0, art::length(along))));
        rivers.push_back({river->name, meander(corners, wide, int(rivers.size())), wide});
        passBy(rivers.back().course, wide, texts.places);
    }
    flowTogether(rivers);
    for (const River& river : rivers)
        for (size_t i = 1; i < river.course.size(); i++)
            mask.take({river.course[i - 1], river.course[i]}, river.widthAt(i) + 16, Water);
    for (int row = 0; row < Mask::down; row++)
        for (int column = 0; column < Mask::across; column++) {
            double x = west + column * Mask::step - Mask::margin, y = north + row * Mask::step - Mask::margin;
            if (shore.at(x, y) < 14) mask.take(Box{x, y, x, y}, Water);
        }
    for (const Place& place : texts.places) {
        mask.take(place.box.grown(10), Site);
        if (place.isCity())
            mask.take(Box{place.box.left + 60, place.box.top - 45, place.box.right - 60, place.box.top},
                      Site); // its towers
    }
    for (const Place& place : texts.founded) mask.take(place.box, Site);
    for (const char* kind : {"canal", "wall"})
        for (const Feature* line : texts.all(kind))
            mask.take(art::curve(line->points), line->number("width", 36) + 20, Channel);
    layRoads();
}

bool Ground::isLake(double x, double y) const {
    for (const Feature* lake : texts.all("lake"))
        if (inside({x, y}, lake->points)) return true;
    return false;
}

std::string Ground::terrain() const {
    std::string codes(size_t(cellsAcross) * cellsDown, '0');
    // Whoever stands in a cell is seen on its north-west corner: the ground there is the cell's.
    constexpr Point half{cell / 2, cell / 2};
    std::vector<uint8_t> kept(codes.size(), 0); // under places and roads the ground stays open
    auto mark = [](std::vector<uint8_t>& cells, Point p) {
        if (p.x >= west && p.y >= north && p.x < east && p.y < south) cells[cellAt(p)] = 1;
    };
    for (const std::vector<Place>* list : {&texts.places, &texts.founded})
        for (const Place& place : *list) mark(kept, place.stand);
    for (const Road& road : roads)
        for (size_t i = 1; i < road.course.size(); i++)
            for (int k = 0; k < 4; k++)
                mark(kept, road.course[i - 1] + (road.course[i] - road.course[i - 1]) * (k / 4.0) + half);
    // armies sail the great rivers and the lakes from end to end
    std::vector<uint8_t> sailed(codes.size(), 0);
    for (const River& river : rivers)
        for (size_t i = 0; i < river.course.size(); i++)
            if (river.widthAt(i) > 27) mark(sailed, river.course[i] + half);

    for (int row = 0; row < cellsDown; row++)
        for (int column = 0; column < cellsAcross; column++) {
            char& code = codes[size_t(row) * cellsAcross + column];
            double x = west + column * cell, y = north + row * cell, depth = shore.at(x, y);
            bool open = kept[size_t(row) * cellsAcross + column];
            int rock = 0, river = 0;
            for (int j = 0; j < 5; j++)
                for (int i = 0; i < 5; i++) {
                    uint8_t taken = mask.at(x + i * 20 - 40, y + j * 20 - 40);
                    rock += taken & Peak ? 1 : 0;
                    river += taken & Water ? 1 : 0;
                }
            if (depth < 0) code = open ? '0' : depth > -260 || isLake(x, y) ? '4' : 'h';
            else if (open) code = '0';
            else if (river >= 13 || sailed[size_t(row) * cellsAcross + column]) code = '4';
            else if (rock >= 10) code = '7';
            else if (desert.at(x, y) > 0.6) code = 'a';
            else if (snow.at(x, y) > 0.6) code = 'd';
            else if (swamp.at(x, y) > 0.65) code = '9';
            else if (steppe.at(x, y) > 0.6) code = 'b';
            else if (!mask.free({x - 30, y - 30, x + 30, y + 30}, Tilled)) code = '2';
        }
    return codes;
}

} // namespace land
