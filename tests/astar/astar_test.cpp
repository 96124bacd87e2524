/*
 * Tests the path search on small grids made by hand and then on random ones, where a plain search
 * written here gives the right cost to compare with. A cell of cost 0 can't be entered; any other
 * step costs what the entered cell costs, times the square root of 2 on a diagonal. The finder
 * keeps path, reason and count of its last search, so each check has to come before the next call.
 */
#include "astar/AStar.h"
#include "astar/Grid.h"
#include <cmath>
#include <gtest/gtest.h>
#include <queue>
#include <random>

using Cells = std::vector<GridCell>;

TEST(AStar, walksStraightAndDiagonally) {
    AStar finder;
    Grid grid(3, 3);
    ASSERT_TRUE(finder.findPath(grid, {0, 0}, {2, 2}));
    EXPECT_EQ(finder.path, (Cells{{0, 0}, {1, 1}, {2, 2}}));
    // Both cells beside the diagonal from (0,0) to (1,1) are closed, and the way still has just
    // its two ends.
    grid.setCost(0, 1, 0), grid.setCost(1, 0, 0); // a corner doesn't bar the way
    ASSERT_TRUE(finder.findPath(grid, {0, 0}, {1, 1}));
    EXPECT_EQ(finder.path.size(), 2u);
}

TEST(AStar, saysWhyThereIsNoWay) {
    AStar finder;
    Grid grid(9, 9);
    grid.setCost(4, 4, 0);
    EXPECT_FALSE(finder.findPath(grid, {0, 0}, {4, 4}));
    EXPECT_EQ(finder.lastFailReason, "end node not walkable");
    EXPECT_EQ(finder.expandedCount, 0);
    // Cell (4,4) is closed, yet this succeeds: being there already has to be answered before the
    // end is tested for walking.
    EXPECT_TRUE(finder.findPath(grid, {4, 4}, {4, 4})) << "whoever is there already needs no way";
    EXPECT_TRUE(finder.findPath(grid, {4, 4}, {0, 0}))
        << "a start where nobody can walk is left all the same";
    EXPECT_FALSE(finder.findPath(grid, {0, 0}, {9, 0}));
    EXPECT_EQ(finder.lastFailReason, "start/end out of grid");
    // One cell is enough to look at the start but not to arrive, though the end is its neighbour.
    // The reason names the limit that was hit.
    AStar::Effort one;
    one.cells = 1;
    EXPECT_FALSE(finder.findPath(grid, {0, 0}, {1, 1}, one));
    EXPECT_EQ(finder.lastFailReason, "iteration limit 1");
    EXPECT_EQ(finder.expandedCount, 1);
    // Closes column 6 in all nine rows, so the search runs out of cells instead of reaching a
    // limit.
    for (int row = 0; row < 9; ++row) grid.setCost(6, row, 0);
    EXPECT_FALSE(finder.findPath(grid, {0, 0}, {8, 8}));
    EXPECT_EQ(finder.lastFailReason, "open list empty");
    EXPECT_TRUE(finder.path.empty());
}

TEST(AStar, wideWalkersNeedRoom) {
    AStar finder;
    Grid grid(6, 5);
    for (int row = 0; row < 5; ++row)
        if (row != 2) grid.setCost(3, row, 0); // a gap one cell wide
    // The same two cells are asked for twice, so the narrow walker's success shows that only the
    // width makes the second search fail.
    AStar::Effort wide;
    wide.unitSize = 2;
    EXPECT_TRUE(finder.findPath(grid, {0, 0}, {4, 3}));
    EXPECT_FALSE(finder.findPath(grid, {0, 0}, {4, 3}, wide));
}

/// The cost of the cheapest way, by trying them all; -1 for none.
static double cheapest(const Grid& grid, GridCell start, GridCell end) {
    std::vector<double> cost(std::size_t(grid.columns * grid.rows), 1e9);
    // The queue hands out its largest entry first, so costs go in negated and the cheapest way
    // comes out on top.
    std::priority_queue<std::pair<double, int>> open;
    open.push({0, grid.index(start.x, start.y)});
    cost[std::size_t(grid.index(start.x, start.y))] = 0;
    while (!open.empty()) {
        auto [way, at] = open.top();
        open.pop();
        // Costs are above zero, so the first time the end is taken out its way is the cheapest.
        if (at == grid.index(end.x, end.y)) return -way;
        // An index is column times rows plus row: with 20 rows, 45 is column 2, row 5. Grid::index
        // has to count the same way.
        for (int x = at / grid.rows - 1; x <= at / grid.rows + 1; ++x)
            for (int y = at % grid.rows - 1; y <= at % grid.rows + 1; ++y) {
                if (!grid.has(x, y) || !grid.walkable(x, y)) continue;
                bool straight = x == at / grid.rows || y == at % grid.rows;
                double next = -way + (straight ? 1 : std::sqrt(2.0)) * grid.cost(grid.index(x, y));
                double& known = cost[std::size_t(grid.index(x, y))];
                // Stores the better cost and queues it in one step. The older, dearer entry stays
                // in the queue; when it comes up, its neighbours are no cheaper than known and
                // nothing happens.
                if (next < known) open.push({-(known = next), grid.index(x, y)});
            }
    }
    return -1;
}

TEST(AStar, findsTheCheapestWayOnAnyLand) {
    std::mt19937 random(3);
    AStar finder; // one for all searches, on grids of several sizes
    AStar::Effort patient;
    // About a million cells, against at most 29 by 29 = 841 in a grid, so the limit doesn't decide
    // the outcome.
    patient.cells = 1 << 20;
    for (int round = 0; round < 60; ++round) {
        Grid grid(10 + int(random() % 20), 10 + int(random() % 20));
        // About a third of the cells are closed, the others cost 1 or 2. The start may be closed
        // too, which is allowed; the end is opened below.
        for (int x = 0; x < grid.columns; ++x)
            for (int y = 0; y < grid.rows; ++y)
                grid.setCost(x, y, random() % 3 ? 1 + float(random() % 2) : 0);
        GridCell start{0, 0}, end{grid.columns - 1, grid.rows - 1};
        grid.setCost(end.x, end.y, 1);
        double best = cheapest(grid, start, end), cost = 0;
        ASSERT_EQ(finder.findPath(grid, start, end, patient), best >= 0);
        for (std::size_t i = 1; i < finder.path.size(); ++i) {
            GridCell a = finder.path[i - 1], b = finder.path[i];
            ASSERT_TRUE(std::abs(a.x - b.x) <= 1 && std::abs(a.y - b.y) <= 1 && grid.walkable(b.x, b.y));
            cost += (a.x == b.x || a.y == b.y ? 1 : std::sqrt(2.0)) * grid.cost(grid.index(b.x, b.y));
        }
        // Costs are compared and not cells, as several ways may be equally cheap.
        if (best >= 0) {
            EXPECT_NEAR(cost, best, 1e-6);
        }
    }
}
