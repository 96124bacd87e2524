#pragma once
#include <cstdint>
#include <string>
#include <vector>

class Grid;

struct GridCell {
    int x = 0, y = 0; ///< column and row
    friend bool operator==(GridCell, GridCell) = default;
};

/// Finds the way over a grid. One finder serves any number of searches: what it remembers of a cell carries
/// the number of the search, so nothing is cleared or allocated for the next one.
class AStar {
  public:
    struct Effort {
        int cells = 1000; ///< the search gives up after looking at so many
        int unitSize = 1; ///< of the walker, in cells; a wider one needs that much room to the south-east
        double heuristicWeight = 1; ///< above 1 finds sooner, but not always the shortest way
    };
    static constexpr int PLAYER_CELLS = 3000, OTHER_CELLS = 1000;

    /// True when there is a way; `path` then holds it, with both ends. The start itself need not be walkable.
    bool findPath(const Grid& grid, GridCell start, GridCell end, const Effort& effort);
    bool findPath(const Grid& grid, GridCell start, GridCell end) {
        return findPath(grid, start, end, Effort());
    }

    std::vector<GridCell> path;
    std::string lastFailReason; ///< empty after a success
    int expandedCount = 0;      ///< cells whose neighbours were looked at

  private:
    struct Cell {
        std::uint32_t search = 0; // the search that wrote the rest
        std::int32_t slot = -1;   // in the heap; -1: closed
        std::int32_t parent = -1;
        double g = 0;
    };
    struct Open { // what the heap compares lies in the heap itself: most of the time is spent there
        double f, h;
        std::int32_t cell;
        bool operator<(const Open& other) const { return f < other.f || (f == other.f && h < other.h); }
    };
    bool fail(std::string reason);
    void place(const Open& open, int slot);
    void rise(int slot, Open open);
    int pop();

    std::vector<Cell> cells;
    std::vector<Open> heap;
    std::uint32_t search = 0;
};
