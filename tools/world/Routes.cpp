#include "Story.h"
#include "astar/AStar.h"
#include "astar/Grid.h"
#include "data/PlaceKinds.h"
#include "model/world/Terrain.h"
#include <future>

/// A search in the game looks at so many cells and then gives up. From one end of the empire to the other
/// that is too few, and an army could not be sent there at all: these ways are found here and kept.
void addRoutes(Story& story) {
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
    std::vector<std::future<std::vector<PathRow>>> found;
    for (const CityFields* from : settled)
        found.push_back(std::async(std::launch::async, [&, from] {
            thread_local AStar finder;
            std::vector<PathRow> routes;
            for (const CityFields* to : settled) {
                const GridCell start = gateOf(*from), end = gateOf(*to);
                if (finder.findPath(grid, start, end, {.cells = AStar::PLAYER_CELLS}) ||
                    !finder.findPath(grid, start, end, {.cells = grid.columns * grid.rows}))
                    continue;
                PathRow& route = routes.emplace_back();
                route.ID = from->CityID.text() + to->CityID.text();
                for (GridCell cell : finder.path)
                    route.Path += (route.Path.empty() ? "" : "_") + std::to_string(cell.x) + "," +
                                  std::to_string(cell.y);
            }
            return routes;
        }));
    for (auto& routes : found)
        for (PathRow& route : routes.get()) story.rules.tPath.push_back(std::move(route));
}
