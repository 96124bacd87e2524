#include "core/Constants.h"
#include "core/Distance.h"
#include "core/GlobalConstant.h"
#include "model/world/WorldState.h"
#include <algorithm>
#include <charconv>

static const Route noRoute;

/// "12,30_13,30" as cells; what is no cell is left out.
static std::vector<MapPoint> cellsOf(std::string_view path) {
    std::vector<MapPoint> cells;
    while (!path.empty()) {
        auto end = path.find('_');
        std::string_view text = path.substr(0, end);
        auto comma = text.find(',');
        if (comma != std::string_view::npos && text.find(',', comma + 1) == std::string_view::npos) {
            MapPoint cell;
            std::from_chars(text.data(), text.data() + comma, cell.x);
            std::from_chars(text.data() + comma + 1, text.data() + text.size(), cell.y);
            cells.push_back(cell);
        }
        path = end == std::string_view::npos ? std::string_view() : path.substr(end + 1);
    }
    return cells;
}

static int sightOf(bool player) { return player ? AStar::PLAYER_CELLS : AStar::OTHER_CELLS; }

void World::State::search(Route& route, MapPoint start, MapPoint end, int cells, int skip) {
    if (!grid.has(end.x, end.y) || !grid.has(start.x, start.y) || !grid.walkable(end.x, end.y)) return;
    // Whoever stands where nobody can walk, in a place for instance, sets out from a cell beside it.
    const int dx = end.x >= start.x ? 1 : -1, dy = end.y >= start.y ? 1 : -1;
    const MapPoint beside[] = {{start.x + dx, start.y},
                               {start.x - dx, start.y},
                               {start.x - dx, start.y + dy},
                               {start.x - dx, start.y - dy}};
    for (MapPoint other : beside) {
        if (grid.walkable(start.x, start.y)) break;
        start = {std::clamp(other.x, 0, grid.columns - 1), std::clamp(other.y, 0, grid.rows - 1)};
    }
    AStar::Effort effort;
    effort.cells = cells;
    if (!grid.walkable(start.x, start.y) ||
        !finder.findPath(grid, {start.x, start.y}, {end.x, end.y}, effort))
        return;
    route.grid.reserve(finder.path.size());
    for (GridCell cell : finder.path) route.grid.push_back({cell.x, cell.y});
    char number[12];
    auto append = [&](int value, char before) {
        if (before) route.path += before;
        route.path.append(number, std::to_chars(number, number + sizeof number, value).ptr);
    };
    for (std::size_t i = std::size_t(std::max(skip, 0)); i < route.grid.size(); ++i)
        append(route.grid[i].x, route.path.empty() ? 0 : '_'), append(route.grid[i].y, ',');
}

std::string World::findPath(MapPoint start, MapPoint end, InfluenceId power, int skip) {
    Route route;
    state->search(route, start, end, sightOf(GlobalConstant::isPlayer(power)), skip);
    return route.path;
}

const Route& World::route(MapPoint start, MapPoint end, InfluenceId power, int skip) {
    if (getLineDistance(start.x - end.x, start.y - end.y) > ATTACK_STANDARD_RANGE) return noRoute;
    bool ofPlayer = GlobalConstant::isPlayer(power);
    auto [found, isNew] = state->routes.try_emplace(
        {state->grid.index(start.x, start.y), state->grid.index(end.x, end.y), skip, ofPlayer});
    if (isNew) state->search(found->second, start, end, sightOf(ofPlayer), skip);
    return found->second;
}

const Route* World::storedRoute(CityId from, CityId to) {
    std::string key = from.text() + to.text();
    auto found = state->storedRoutes.find(key);
    if (found == state->storedRoutes.end()) {
        std::string path = state->story.RuleLookups::getPath(from, to);
        if (path.empty()) return nullptr;
        Route route{std::move(path), {}};
        route.grid = cellsOf(route.path);
        const Grid& grid = state->grid;
        auto isOpen = [&](MapPoint cell) {
            return grid.has(cell.x, cell.y) && grid.walkable(cell.x, cell.y);
        };
        if (!std::ranges::all_of(route.grid, isOpen)) { // a game begun earlier keeps the ground it had
            const MapPoint start = route.grid.front(), end = route.grid.back();
            route = {};
            state->search(route, start, end, grid.columns * grid.rows, 0);
        }
        found = state->storedRoutes.emplace(std::move(key), std::move(route)).first;
    }
    return &found->second;
}

MapPoint World::getCenterPoint(const City& city) {
    const PlaceShape& shape = shapeOf(city.LookID);
    return {city.nX + int(shape.x), city.nY + int(shape.y)};
}

const Route& World::getPath(const Army& army, MapPoint target, int skip) {
    MapPoint start{army.ArmyX, army.ArmyY};
    if (!army.isOut) {
        City* city = state->story.getCity(army.Position);
        if (!city) return noRoute;
        start = getCenterPoint(*city);
    }
    return route(cellAt(start), cellAt(target), army.InfluenceID, skip);
}
/// It may have halted where nobody can walk: then the way ends on the nearest cell from where it is reached.
const Route& World::getPath(const Army& army, const Army& target, int skip) {
    const MapPoint there = cellAt({target.ArmyX, target.ArmyY});
    if (state->grid.walkable(there.x, there.y))
        return getPath(army, MapPoint{target.ArmyX, target.ArmyY}, skip);
    for (int ring = 1; ring <= 2; ++ring)
        for (int y = -ring; y <= ring; ++y)
            for (int x = -ring; x <= ring; ++x) {
                const MapPoint cell{there.x + x, there.y + y};
                if (std::max(std::abs(x), std::abs(y)) != ring || !state->grid.has(cell.x, cell.y) ||
                    !state->grid.walkable(cell.x, cell.y))
                    continue;
                const MapPoint point{cell.x * terrain.cellWidth, cell.y * terrain.cellHeight};
                if (const Route& way = getPath(army, point, skip); !way.grid.empty()) return way;
            }
    return noRoute;
}
const Route& World::getPath(const Army& army, const City& target, int skip) {
    if (!army.isOut)
        if (const Route* known = storedRoute(army.Position, target.CityID)) return *known;
    return getPath(army, getCenterPoint(target), skip);
}
const Route& World::getPath2City(const City& from, const City& to) {
    if (const Route* known = storedRoute(from.CityID, to.CityID)) return *known;
    return route(cellAt(getCenterPoint(from)), cellAt(getCenterPoint(to)), from.InfluenceID, 0);
}
