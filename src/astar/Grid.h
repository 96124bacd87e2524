#pragma once
#include <vector>

/// The cells that armies walk on. The first index is the column.
class Grid {
  public:
    Grid(int columns, int rows)
        : columns(columns), rows(rows), cells(std::size_t(columns) * std::size_t(rows), 1) {}
    const int columns, rows;

    bool has(int column, int row) const { return column >= 0 && row >= 0 && column < columns && row < rows; }
    int index(int column, int row) const { return column * rows + row; }
    bool walkable(int column, int row) const { return cells[index(column, row)] > 0; }
    /// What a step into this cell costs, in steps; 0 bars it.
    void setCost(int column, int row, float cost) { cells[index(column, row)] = cost; }
    float cost(int index) const { return cells[index]; }

  private:
    std::vector<float> cells; // every cell is open ground until somebody says otherwise
};
