#include "core/GlobalConstant.h"
#include "core/Distance.h"
#include "model/world/WorldState.h"

void World::addArmy(Army& army) {
    if (!army.ArmyID || isOnMap(army.ArmyID)) return;
    auto square = State::squareOf(army.ArmyX, army.ArmyY);
    auto& table = state->story.tArmy; // a loaded game has no other order, and shall go the same way
    state->armies.insert(std::ranges::upper_bound(state->armies, army.ArmyID,
                                                  [&](ArmyId a, ArmyId b) { return table.isBefore(a, b); }),
                         army.ArmyID);
    state->standing[army.ArmyID] = square;
    state->squares[square].push_back(army.ArmyID);
    if (GlobalConstant::myGameMap) changedArmies.push_back(army.ArmyID);
}
void World::removeArmyItem(Army& army) {
    auto found = state->standing.find(army.ArmyID);
    if (found == state->standing.end()) return;
    std::erase(state->squares[found->second], army.ArmyID);
    std::erase(state->armies, army.ArmyID);
    state->standing.erase(found);
    if (watched) changedArmies.push_back(army.ArmyID);
}
bool World::isOnMap(ArmyId army) const { return state->standing.contains(army); }
const std::vector<ArmyId>& World::armiesOnMap() const { return state->armies; }

void World::touched(const City& city) {
    const MapPoint centre = getCenterPoint(city);
    const auto square = State::squareOf(centre.x, centre.y);
    if (auto [entry, isNew] = state->placed.try_emplace(city.CityID, square);
        isNew || entry->second != square) {
        if (!isNew) std::erase(state->placeSquares[entry->second], city.CityID);
        state->placeSquares[entry->second = square].push_back(city.CityID);
    }
    if (GlobalConstant::myGameMap) changedCities.push_back(city.CityID);
}
void World::touched(Army& army) {
    auto found = state->standing.find(army.ArmyID);
    if (found == state->standing.end()) return;
    if (auto square = State::squareOf(army.ArmyX, army.ArmyY); square != found->second) {
        std::erase(state->squares[found->second], army.ArmyID);
        state->squares[found->second = square].push_back(army.ArmyID);
    }
    if (watched) changedArmies.push_back(army.ArmyID);
}
void World::renamed(ArmyId from, ArmyId to) {
    auto found = state->standing.find(from);
    if (found == state->standing.end()) return;
    auto square = found->second;
    state->standing.erase(found);
    state->standing[to] = square;
    std::replace(state->armies.begin(), state->armies.end(), from, to);
    std::replace(state->squares[square].begin(), state->squares[square].end(), from, to);
    if (watched) changedArmies.push_back(from), changedArmies.push_back(to);
}

Armies World::armiesNear(int x, int y, double distance, const InfluenceId* except) const {
    Armies result;
    const int reach = int(std::clamp(distance, 0.0, 1e6)), size = State::SQUARE;
    auto take = [&](const std::vector<ArmyId>& ids) {
        for (ArmyId id : ids)
            if (Army* army = state->story.getArmy(id); army && (!except || army->InfluenceID != *except) &&
                                                       isHit(x, y, army->ArmyX, army->ArmyY, distance))
                result.push_back(army);
    };
    if (reach > 8 * size) take(state->armies);
    else
        for (int column = std::max(x - reach, 0) / size; column <= std::max(x + reach, 0) / size; ++column)
            for (int row = std::max(y - reach, 0) / size; row <= std::max(y + reach, 0) / size; ++row)
                if (auto found = state->squares.find(State::squareOf(column * size, row * size));
                    found != state->squares.end())
                    take(found->second);
    std::sort(result.begin(), result.end(),
              [](Army* a, Army* b) { return a->filed.serial < b->filed.serial; });
    return result;
}

Cities World::citiesNear(int x, int y, double distance) const {
    Cities result;
    constexpr int widest = 180, size = State::SQUARE; // no place reaches further around its centre
    const int reach = int(distance) + widest;
    for (int column = std::max(x - reach, 0) / size; column <= std::max(x + reach, 0) / size; ++column)
        for (int row = std::max(y - reach, 0) / size; row <= std::max(y + reach, 0) / size; ++row) {
            auto found = state->placeSquares.find(State::squareOf(column * size, row * size));
            if (found == state->placeSquares.end()) continue;
            for (CityId id : found->second)
                if (City* city = state->story.getCity(id)) {
                    const MapPoint centre = getCenterPoint(*city);
                    if (isHit(x, y, centre.x, centre.y, distance + city->getHitRange()))
                        result.push_back(city);
                }
        }
    std::sort(result.begin(), result.end(),
              [](City* a, City* b) { return a->filed.serial < b->filed.serial; });
    return result;
}

static std::vector<World::Neighbour> nearest(const StoryInfo& story, int x, int y, int kind) {
    std::vector<World::Neighbour> result;
    auto add = [&](City& city) { result.push_back({getLineDistance(city.nX - x, city.nY - y), &city}); };
    if (kind)
        for (City* city : story.getCityByCityLook(kind)) add(*city);
    else
        for (City& city : story.tCity) add(city);
    std::stable_sort(result.begin(), result.end(), [](auto& a, auto& b) { return a.distance < b.distance; });
    return result;
}
std::vector<World::Neighbour> World::getNearestCityFromPosition(const Army& army, int kind) const {
    return nearest(state->story, army.ArmyX, army.ArmyY, kind);
}
std::vector<World::Neighbour> World::getNearestCityFromCity(const City& city, int kind) const {
    return nearest(state->story, city.nX, city.nY, kind);
}
