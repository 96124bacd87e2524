#pragma once
#include <string>
#include <vector>

/// What one character of the terrain text means for whoever stands there.
struct Ground {
    char code;
    bool isRoad; ///< armies may walk here
    bool isWater;
    bool isVisible; ///< an army standing here is seen
    double numMove; ///< speed factor
    double useFood;
    const char*
        attackColumn; ///< the troop style's factor on this ground, "" for none: all attacks are 0 there
};
const Ground& groundOf(char code);

/// The move grid of the running game: one ground a cell, row by row from the north-west.
class Terrain {
  public:
    Terrain() = default;
    Terrain(const std::string& matrix, int columns, int rows, int cellWidth, int cellHeight);
    int columns = 0, rows = 0, cellWidth = 100, cellHeight = 100;
    const Ground& at(int column, int row) const;
    const Ground& under(int x, int y) const; ///< map pixels, held inside the map
    int columnOf(int x) const;
    int rowOf(int y) const;
    const std::string& matrix() const { return codes; }
    void change(int column, int row, char code);

  private:
    std::string codes;
};
