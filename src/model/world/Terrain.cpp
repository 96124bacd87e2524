#include "model/world/Terrain.h"
#include <algorithm>

const Ground& groundOf(char code) {
    static constexpr Ground grounds[] = {// code, road, water, seen, speed, food
                                         {'0', true, false, true, 1, 0, "Plain"},
                                         {'2', true, false, true, 0.8, 0.3, "Territory"},
                                         {'3', false, true, true, 0.5, 0, ""},
                                         {'4', true, true, true, 0.8, 0.3, "Water"},
                                         {'5', false, true, true, 0.5, 0, ""},
                                         {'6', true, false, false, 0.4, 0.3, ""},
                                         {'7', false, false, true, 0.5, 0, ""},
                                         {'8', false, false, true, 0.5, 0, ""},
                                         {'9', true, false, true, 0.5, 0.2, "Swamp"},
                                         {'a', true, false, true, 0.9, 0.6, "Desert"},
                                         {'b', true, false, true, 1.1, 0, "Grassland"},
                                         {'d', true, false, true, 0.8, 1, "Snowland"},
                                         {'e', true, false, true, 0.6, 1.5, "Invisible"},
                                         {'g', true, false, true, 0.2, 2.5, ""},
                                         {'h', true, true, true, 0.3, 2, ""}};
    static constexpr Ground unknown{'?', false, false, false, 0.5, 0.2, ""};
    for (auto& ground : grounds)
        if (ground.code == code) return ground;
    return unknown;
}

Terrain::Terrain(const std::string& matrix, int columns, int rows, int cellWidth, int cellHeight)
    : columns(std::max(columns, 0)), rows(std::max(rows, 0)), cellWidth(std::max(cellWidth, 1)),
      cellHeight(std::max(cellHeight, 1)),
      codes(matrix.substr(0, std::size_t(this->columns) * std::size_t(this->rows))) {}

int Terrain::columnOf(int x) const { return std::clamp(x / cellWidth, 0, std::max(columns - 1, 0)); }
int Terrain::rowOf(int y) const { return std::clamp(y / cellHeight, 0, std::max(rows - 1, 0)); }

const Ground& Terrain::at(int column, int row) const {
    static constexpr Ground unwritten{' ', true, false, true, 0.3, 0, ""}; // where the text is too short
    std::size_t cell = std::size_t(row) * std::size_t(columns) + std::size_t(column);
    return column >= 0 && column < columns && row >= 0 && cell < codes.size() ? groundOf(codes[cell])
                                                                              : unwritten;
}
const Ground& Terrain::under(int x, int y) const { return at(columnOf(x), rowOf(y)); }

void Terrain::change(int column, int row, char code) {
    std::size_t cell = std::size_t(row) * std::size_t(columns) + std::size_t(column);
    if (column >= 0 && column < columns && row >= 0 && cell < codes.size()) codes[cell] = code;
}
