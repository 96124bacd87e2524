#include "model/army/Ashore.h"
#include "core/Distance.h"
#include "core/GlobalConstant.h"
#include "model/army/MovePath.h"
#include "model/city/City.h"
#include "model/world/World.h"
#include <algorithm>

bool goesAshore(Army& army, const City& place) {
    if (!army.checkWater()) return false;
    World& world = *GlobalConstant::world;
    const Terrain& terrain = world.terrain;
    const MapPoint walls = World::getCenterPoint(place);
    const int reach = army.getAttackTotalRange() + place.getHitRange();
    auto serves = [&](MapPoint cell) {
        const Ground& ground = terrain.at(cell.x, cell.y);
        const MapPoint point = cornerOf(cell);
        return ground.isRoad && !ground.isWater && isHit(point.x, point.y, walls.x, walls.y, reach);
    };
    if (eachCell(army.MovePath, serves)) return true;

    const MapPoint here = world.cellAt({army.ArmyX, army.ArmyY}), middle = world.cellAt(walls);
    std::vector<std::pair<int, MapPoint>> banks; // by how far they are
    const int columns = reach / terrain.cellWidth, rows = reach / terrain.cellHeight;
    for (int y = std::max(0, middle.y - rows); y <= std::min(terrain.rows - 1, middle.y + rows); ++y)
        for (int x = std::max(0, middle.x - columns); x <= std::min(terrain.columns - 1, middle.x + columns);
             ++x)
            if (serves({x, y}))
                banks.push_back({std::max(std::abs(x - here.x), std::abs(y - here.y)), {x, y}});
    std::ranges::stable_sort(banks, {}, &std::pair<int, MapPoint>::first);
    for (std::size_t i = 0; i < std::min<std::size_t>(banks.size(), 3); ++i) {
        const Route& way = world.getPath(army, cornerOf(banks[i].second), 1);
        if (way.path.empty() || int(way.grid.size()) > columns + rows) continue; // round a mountain
        army.MovePath = way.path;
        return true;
    }
    return false;
}
