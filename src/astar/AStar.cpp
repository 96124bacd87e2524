/*
 * Finds a cheap way over a grid with A*, moving to any of eight neighbours. findPath takes the
 * most promising cell from a heap, opens or improves its neighbours, and follows the parents back
 * once the goal is taken. The heap and the cells point at each other: a cell knows its slot, so a
 * shorter way can lift it in place. Both are kept between searches, so one AStar serves one search
 * at a time.
 */
#include "astar/AStar.h"
#include "astar/Grid.h"
#include <algorithm>
#include <cstdlib>

static constexpr double DIAGONAL = 1.4142135623730951;

// Gives false, so that findPath can note the reason and leave in one statement.
bool AStar::fail(std::string reason) {
    lastFailReason = std::move(reason);
    return false;
}

// The open cells: a heap by the whole way, and among equals by what is left of it.

void AStar::place(const Open& open, int slot) {
    heap[slot] = open;
    cells[open.cell].slot = slot;
}
// Moves larger parents down and writes the entry once, where it belongs. What stood in the slot
// before is overwritten, so it serves new and improved entries alike.
void AStar::rise(int slot, Open open) {
    for (int parent; slot > 0 && open < heap[parent = (slot - 1) / 2]; slot = parent)
        place(heap[parent], slot);
    place(open, slot);
}
// The heap must not be empty. Slot -1 marks the cell as closed, and the last entry sinks from the
// top to fill the gap.
int AStar::pop() {
    const int best = heap.front().cell, size = int(heap.size()) - 1;
    const Open last = heap.back();
    heap.pop_back();
    cells[best].slot = -1;
    if (!size) return best;
    int slot = 0;
    for (int child; (child = 2 * slot + 1) < size; slot = child) {
        if (child + 1 < size && heap[child + 1] < heap[child]) ++child;
        if (!(heap[child] < last)) break;
        place(heap[child], slot);
    }
    place(last, slot);
    return best;
}

/// The side of the largest free square with its north-western corner here, as far as it matters.
static int clearance(const Grid& grid, int column, int row, int enough) {
    // The corner itself is not tested here; the caller has done so. Each step tests one more
    // column and row: with a wall two columns east the result is 2.
    int size = 1;
    for (; size < enough; ++size) {
        if (!grid.has(column + size, row + size)) return size;
        for (int i = 0; i <= size; ++i)
            if (!grid.walkable(column + size, row + i) || !grid.walkable(column + i, row + size)) return size;
    }
    return size;
}

bool AStar::findPath(const Grid& grid, GridCell start, GridCell end, const Effort& effort) {
    path.clear();
    lastFailReason.clear();
    expandedCount = 0;
    if (!grid.has(start.x, start.y) || !grid.has(end.x, end.y)) return fail("start/end out of grid");
    if (start == end) {
        path.push_back(start);
        return true;
    }
    if (!grid.walkable(end.x, end.y)) return fail("end node not walkable");

    std::size_t count = std::size_t(grid.columns) * std::size_t(grid.rows);
    if (cells.size() < count) cells.resize(count);
    // A new number makes all marks of earlier searches stale without clearing them.
    if (!++search) { // once in four thousand million searches
        std::fill(cells.begin(), cells.end(), Cell());
        search = 1;
    }
    heap.clear();

    // The way on an empty grid: 5 across and 2 down are two diagonal and three straight steps,
    // about 5.83. A weight above 1 looks at fewer cells but may miss the shortest way.
    auto toGoal = [&](int x, int y) {
        int dx = std::abs(x - end.x), dy = std::abs(y - end.y), both = std::min(dx, dy);
        return (DIAGONAL * both + (dx + dy - 2 * both)) * effort.heuristicWeight;
    };
    auto open = [&](int cell, int parent, double g, double h) {
        cells[cell] = {search, -1, parent, g};
        heap.emplace_back();
        rise(int(heap.size()) - 1, {g + h, h, cell});
    };
    const int from = grid.index(start.x, start.y), goal = grid.index(end.x, end.y);
    open(from, -1, 0, toGoal(start.x, start.y));
    for (int looked = 1;; ++looked) {
        if (heap.empty()) return fail("open list empty");
        if (looked > effort.cells) return fail("iteration limit " + std::to_string(effort.cells));
        int at = pop();
        if (at == goal) break;
        ++expandedCount;
        const int column = at / grid.rows, row = at % grid.rows;
        for (int x = std::max(column - 1, 0); x <= std::min(column + 1, grid.columns - 1); ++x)
            for (int y = std::max(row - 1, 0); y <= std::min(row + 1, grid.rows - 1); ++y) {
                int next = grid.index(x, y);
                float cost = grid.cost(next);
                if (next == at || cost <= 0) continue;
                Cell& cell = cells[next];
                double g = cells[at].g + (x == column || y == row ? 1 : DIAGONAL) * cost;
                // A cell of this search without a slot is closed and fits neither branch, so it is
                // not opened again.
                if (cell.search == search && cell.slot >= 0) { // open: is this a shorter way to it?
                    if (g < cell.g) {
                        cell.g = g;
                        cell.parent = at;
                        // The estimate depends on the cell alone and can be kept.
                        const double h = heap[cell.slot].h;
                        rise(cell.slot, {g + h, h, next});
                    }
                } else if (cell.search != search) {
                    // Cells too narrow for the unit are not marked, and this holds for the goal
                    // too: without room there, the search fails.
                    if (effort.unitSize > 1 && clearance(grid, x, y, effort.unitSize) < effort.unitSize)
                        continue;
                    open(next, at, g, toGoal(x, y));
                }
            }
    }
    // The start has parent -1, which ends the walk back.
    for (int at = goal; at >= 0; at = cells[at].parent) path.push_back({at / grid.rows, at % grid.rows});
    std::reverse(path.begin(), path.end());
    return true;
}
