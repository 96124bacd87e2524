#include "Story.h"
#include "InParallel.h"
#include "astar/AStar.h"
#include "astar/Grid.h"
#include "data/PlaceKinds.h"
#include "model/world/Terrain.h"

/// The way from gate to gate, cell by cell, or nothing when the game finds it by itself.
static std::string keptWay(const Grid& grid, GridCell start, GridCell end) {
    thread_local AStar finder;
    std::string way;
    if (!finder.findPath(grid, start, end, {.cells = grid.columns * grid.rows}) ||
        finder.expandedCount < AStar::PLAYER_CELLS)
        return way;
    for (GridCell cell : finder.path)
        way += (way.empty() ? "" : "_") + std::to_string(cell.x) + "," + std::to_string(cell.y);
    return way;
}

/// A search in the game looks at so many cells and then gives up. From one end of the empire to the other
/// that is too few, and an army could not be sent there at all: these ways are found here and kept.
void addRoutes(Story& story, Ways& ways) {
    const ConfigRow& map = story.config;
    const Terrain terrain(map.MapMatrix, map.MoveColumns, map.MoveRows, map.MoveUnitWidth,
                          map.MoveUnitHeight);
    Grid grid(terrain.columns, terrain.rows);
    for (int column = 0; column < grid.columns; ++column)
        for (int row = 0; row < grid.rows; ++row)
            if (!terrain.at(column, row).isRoad) grid.setCost(column, row, 0);
    auto gateOf = [&](const CityFields& place) {
        const PlaceShape& shape = shapeOf(place.LookID);
        return GridCell{terrain.columnOf(place.nX + int(shape.x)), terrain.rowOf(place.nY + int(shape.y))};
    };
    std::vector<const CityFields*> settled;
    for (const CityFields& place : story.places)
        if (isMatchCityLook(place.LookID, PlaceKind::SettledPlace)) settled.push_back(&place);
    auto& known = ways[map.MapMatrix];
    std::vector<std::vector<std::string>> rows(settled.size());
    inParallel(settled.size(), [&](std::size_t from) {
        for (const CityFields* to : settled) {
            const GridCell start = gateOf(*settled[from]), end = gateOf(*to);
            auto before = known.find({start.x, start.y, end.x, end.y});
            rows[from].push_back(before != known.end() ? before->second : keptWay(grid, start, end));
        }
    });
    for (size_t i = 0; i < settled.size(); ++i)
        for (size_t k = 0; k < settled.size(); ++k) {
            const GridCell start = gateOf(*settled[i]), end = gateOf(*settled[k]);
            known[{start.x, start.y, end.x, end.y}] = rows[i][k];
            if (rows[i][k].empty()) continue;
            PathRow& route = story.rules.tPath.emplace_back();
            route.ID = settled[i]->CityID.text() + settled[k]->CityID.text();
            route.Path = rows[i][k];
        }
}
