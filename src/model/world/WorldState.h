#pragma once
#include "astar/AStar.h"
#include "astar/Grid.h"
#include "data/Lookup.h"
#include "data/StoryInfo.h"
#include "model/army/Army.h"
#include "model/city/City.h"
#include "model/hero/Hero.h"
#include "model/influence/Influence.h"
#include "model/world/World.h"
#include <unordered_map>

/// What only the sources of `World` see.
struct World::State {
    State(StoryInfo& story, const Terrain& terrain) : story(story), grid(terrain.columns, terrain.rows) {}
    StoryInfo& story;
    Grid grid;
    AStar finder;

    struct RouteKey {
        int start, end, skip; ///< cells
        bool ofPlayer;        ///< his searches look further
        bool operator==(const RouteKey&) const = default;
    };
    struct RouteHash {
        std::size_t operator()(const RouteKey& k) const {
            return (std::size_t(k.start) * 0x9e3779b97f4a7c15 + std::size_t(k.end)) * 31 +
                   std::size_t(k.skip * 2 + k.ofPlayer);
        }
    };
    std::unordered_map<RouteKey, Route, RouteHash> routes;
    std::unordered_map<std::string, Route> storedRoutes; ///< of the story, by both places' ids

    // Armies on the map, also by the square of the map on which they stand.
    static constexpr int SQUARE = 512; ///< pixels
    static std::int64_t squareOf(int x, int y) { return (std::int64_t(x / SQUARE) << 32) + y / SQUARE; }
    std::vector<ArmyId> armies;
    std::unordered_map<ArmyId, std::int64_t> standing;
    std::unordered_map<std::int64_t, std::vector<ArmyId>> squares;
    // Places by the square in which their centre lies. Their ids never come back, so the dead ones do no
    // harm.
    std::unordered_map<CityId, std::int64_t> placed;
    std::unordered_map<std::int64_t, std::vector<CityId>> placeSquares;
    std::vector<std::string> armyResource;

    void search(Route& route, MapPoint start, MapPoint end, int cells, int skip); ///< how far it may look
};
