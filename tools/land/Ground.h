#pragma once
#include "Texts.h"
#include <cstdint>
#include <functional>

namespace land {

/// Values on a grid over the map, read between its points.
class Field {
  public:
    Field(int step, double otherwise = 0);
    void fill(const std::function<double(double x, double y)>& value);
    double at(double x, double y) const;
    bool isAbove(double value, const Box& part) const; ///< everywhere in it
    float& point(int column, int row) { return values[size_t(row) * across + column]; }
    const int step, across, down;
    static constexpr int margin = 400; ///< beyond the edges, so that what stands there is drawn as everywhere

  private:
    std::vector<float> values;
};

inline double Field::at(double x, double y) const {
    double column = std::clamp((x - west + margin) / step, 0.0, across - 1.001),
           row = std::clamp((y - north + margin) / step, 0.0, down - 1.001);
    int left = int(column), top = int(row);
    double u = column - left, v = row - top;
    const float* corner = &values[size_t(top) * across + left];
    return (corner[0] * (1 - u) + corner[1] * u) * (1 - v) +
           (corner[across] * (1 - u) + corner[across + 1] * u) * v;
}

/// What takes up the ground, in squares of ten units.
enum Taken : uint8_t { Water = 1, Site = 2, Way = 4, Tilled = 8, Peak = 16, Channel = 32 };
class Mask {
  public:
    static constexpr int step = 10, margin = 400, across = (east - west + 2 * margin) / step,
                         down = (south - north + 2 * margin) / step;
    uint8_t at(double x, double y) const;
    bool free(const Box& box, uint8_t of) const;
    void take(const Box& box, uint8_t as);
    void take(const Line& line, double width, uint8_t as); ///< a band

  private:
    std::vector<uint8_t> squares = std::vector<uint8_t>(size_t(across) * down, 0);
};

struct River {
    std::string name;
    Line course;  ///< dense
    double width; ///< at its mouth
    double widthAt(size_t point) const;
};

struct Road {
    Line course;
    std::string
        work; ///< only the pictures of this great work show it, since it leads to a place founded by it
};

/// The lie of the land: how far the sea is, where mountains rise, how the rivers and roads run.
struct Ground {
    explicit Ground(const Texts& texts);
    const Texts& texts;
    Field shore;     ///< above 0 on land: the distance to the next shore of sea or lake
    Field mountains; ///< 0 plain to 1 the middle of a range
    Field peakHeight;
    Field wood, desert, steppe, snow, swamp; ///< 0 to 1
    std::vector<River> rivers;
    std::vector<Road> roads;
    Mask mask;
    bool isSea(double x, double y) const { return shore.at(x, y) < 0; }
    bool isLake(double x, double y) const;
    /// One character a move cell, row by row; the codes are those of the game's terrain.
    std::string terrain() const;

  private:
    void layRoads(); // Roads.cpp
};

} // namespace land
