#pragma once
#include "art/Ink.h"
#include "art/Jobs.h"
#include "core/Id.h"
#include "land/TileNames.h"
#include <map>
#include <string>
#include <vector>

/// What the texts of content/ say about the land, and everything that is made from it.
namespace land {

using art::Line;
using art::Point;
using art::split;

constexpr int tile = 1000, cell = 100, west = sheet::firstColumn * tile, north = sheet::firstRow * tile,
              east = west + sheet::columns * tile, south = north + sheet::rows * tile,
              cellsAcross = (east - west) / cell, cellsDown = (south - north) / cell;

int cellAt(Point at); ///< its index in the terrain; points beyond the edge count to the nearest cell
std::string tileAt(Point at);

struct Box {
    double left = 0, top = 0, right = 0, bottom = 0;
    bool meets(const Box& other) const {
        return left < other.right && other.left < right && top < other.bottom && other.top < bottom;
    }
    Box grown(double by) const { return {left - by, top - by, right + by, bottom + by}; }
    Box with(const Box& other) const {
        return {std::min(left, other.left), std::min(top, other.top), std::max(right, other.right),
                std::max(bottom, other.bottom)};
    }
    Point middle() const { return {(left + right) / 2, (top + bottom) / 2}; }
    bool onSheet() const; ///< the whole of it
};
inline constexpr Box nowhere{1e9, 1e9, -1e9, -1e9};

struct Feature {
    std::string kind, name;
    std::map<std::string, std::string> properties;
    Line points;
    std::string word(const std::string& property) const;
    double number(const std::string& property, double otherwise = 0) const;
};

/// A place of the master list, or one that a great work founds (then `work` names the pictures that show it).
struct Place {
    std::string id, name, area, building, work;
    LookId look;
    int level = 0, people = 0, line = 0, from = 0; ///< the year since which it stands
    std::vector<std::string> near, goods;
    Box box;     ///< what its sprite covers
    Point stand; ///< where armies arrive
    bool isCity() const;
    Point door() const {
        return isCity() ? stand : Point{box.left + 143, box.top + 104};
    } ///< where roads end
    bool isScenic() const { return look == "L13"; }
    bool isOffice() const { return look == "L36" || look == "L37"; } ///< of far trade
    bool hasFigure() const { return isCity() || isOffice(); }        ///< the game draws it, not the land
    Box picture() const;                                             ///< what is painted into the land
};

struct Texts {
    explicit Texts(const std::string& content); ///< throws with the file and the line of what cannot be read
    std::vector<Feature> features;
    std::vector<Place> places, founded;
    std::map<std::string, std::string> areas; ///< id to name
    std::map<std::string, std::vector<std::string>>
        drawn; ///< tile to the endings of its further pictures ("yunhe.beijing")
    bool shows(const std::string& tile, const std::string& work) const; ///< one of its pictures does
    const Place* place(const std::string& id) const;
    std::vector<const Feature*> all(const std::string& kind) const;
};

std::string readText(const std::string& file); ///< "" when there is none

struct Row {
    std::map<std::string, std::string> values; ///< by column
    int line;
    std::string operator[](const std::string& column) const;
};
std::vector<Row> readTable(const std::string& file); ///< throws when there is none

} // namespace land
