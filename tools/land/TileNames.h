#pragma once
#include <string>

/// The one sheet that all stories are cut from, in tiles. Its zero lies where the middle of the realm begins,
/// so what lies north or west of that has negative coordinates.
namespace sheet {

constexpr int firstColumn = -12, firstRow = -4, columns = 28, rows = 19;

/// Pictures of tiles are numbered in three parts: the middle from 1 to 240, 16 a row; the north above it from
/// d1, 20 a row; the west beside both from x1, 16 a row. Great works name the pictures that they repaint by
/// these numbers.
inline std::string tileName(int column, int row) {
    if (column < 0) return "x" + std::to_string((row + 4) * 16 + column + 17);
    if (row < 0) return "d" + std::to_string((row + 4) * 20 + column + 1);
    return std::to_string(row * 16 + column + 1);
}

} // namespace sheet
