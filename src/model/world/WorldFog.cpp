#include "core/GlobalConstant.h"
#include "core/Text.h"
#include "data/Lookup.h"
#include "model/army/Army.h"
#include "model/city/City.h"
#include "model/influence/Influence.h"
#include "model/world/World.h"
#include <algorithm>
#include <set>

/// Fog covers whole display tiles. The header says whether there is any, and which tiles are covered; none
/// while it is on means that it has still to be laid, and so it is switched off when the last tile has been
/// seen.

static std::set<int> coveredTiles() {
    std::set<int> tiles;
    for (const std::string& index : split(story().config().MaskArea, ','))
        tiles.insert(std::atoi(index.c_str()));
    return tiles;
}

static void keep(const std::set<int>& tiles) {
    std::vector<std::string> texts;
    for (int tile : tiles) texts.push_back(std::to_string(tile));
    ConfigRow& header = story().config();
    header.MaskArea = join(texts, ",");
    if (tiles.empty()) header.ShowMask = 0;
}

static MapPoint tileAt(int x, int y) {
    const ConfigRow& header = story().config();
    return {std::clamp(x / std::max(1, header.MapUnitWidth), 0, std::max(0, header.MapColumns - 1)),
            std::clamp(y / std::max(1, header.MapUnitHeight), 0, std::max(0, header.MapRows - 1))};
}

void World::layFog() {
    ConfigRow& header = story().config();
    const Influence* player = getInfluence(GlobalConstant::InfluenceID);
    if (!player) header.ShowMask = 0, header.MaskArea.clear(); // who only watches sees everything
    if (header.ShowMask <= 0 || !header.MaskArea.empty()) return;
    std::set<int> tiles;
    for (int i = 0; i < header.MapRows * header.MapColumns; ++i) tiles.insert(i);
    auto see = [&](MapPoint tile, int around) {
        for (int row = std::max(0, tile.y - around); row <= std::min(header.MapRows - 1, tile.y + around);
             ++row)
            for (int column = std::max(0, tile.x - around);
                 column <= std::min(header.MapColumns - 1, tile.x + around); ++column)
                tiles.erase(row * header.MapColumns + column);
    };
    for (const City* city : player->getCityList()) see(tileAt(city->nX, city->nY), 1);
    for (const Army* army : player->getArmyList())
        if (army->isOutside()) see(tileAt(army->ArmyX, army->ArmyY), 0);
    keep(tiles);
}

/// What is seen from there.
static std::set<int> tilesAround(MapPoint point) {
    std::set<int> tiles;
    for (int down = -1; down <= 2; ++down)
        for (int across = -1; across <= 2; ++across) {
            const MapPoint tile =
                tileAt(std::max(0, point.x + across * 201), std::max(0, point.y + down * 201));
            tiles.insert(tile.y * story().config().MapColumns + tile.x);
        }
    return tiles;
}

bool World::uncover(MapPoint point) {
    const ConfigRow& header = story().config();
    if (header.ShowMask <= 0 || header.MaskArea.empty()) return false;
    std::set<int> tiles = coveredTiles();
    const bool changed =
        std::erase_if(tiles, [seen = tilesAround(point)](int tile) { return seen.contains(tile); }) > 0;
    if (changed) keep(tiles);
    return changed;
}
std::vector<City*> World::stillHidden(std::vector<City*> places) const {
    if (story().config().ShowMask <= 0) return places;
    std::erase_if(places, [covered = coveredTiles()](const City* place) {
        return std::ranges::none_of(tilesAround(getCenterPoint(*place)),
                                    [&](int tile) { return covered.contains(tile); });
    });
    return places;
}

bool World::uncover(const City& city) { return uncover(getCenterPoint(city)); }

void World::uncover(const Influence& power) {
    if (story().config().ShowMask <= 0) return;
    for (const City* city : power.getCityList()) uncover(*city);
    for (const Army* army : power.getArmyList())
        if (army->isOutside()) uncover(MapPoint{army->ArmyX, army->ArmyY});
}
