#include "core/GlobalConstant.h"
#include "core/Numbers.h"
#include "core/Random.h"
#include "data/Lookup.h"
#include "data/StoryInfo.h"
#include "data/codes/Armies.h"
#include "data/rules/RulesArmy.h"
#include "model/army/MovePath.h"
#include "model/city/City.h"
#include "model/hero/Hero.h"
#include "model/influence/Influence.h"
#include "model/influence/Shelter.h"
#include "model/world/World.h"
#include <cmath>

/// How fast an army is, where it stands and where it is going.

int Army::getBoatSpeed() const {
    auto* row = story().getArmyBoat(BoatStyle);
    return row ? cut(row->Speed) : 0;
}
int Army::getFormationSpeed() const {
    auto* row = story().getArmyFormation(FormationID);
    return row ? cut(row->Speed) : 0;
}

/// Troops that march alike set the pace; a mixed army goes at that of its train. An empty slot slows nobody.
static double pace(const ArmySlots<ArmyStyleId>& styles) {
    static const auto riders = IdList<ArmyStyleKind>(
                          "S3,S4,S5,S16,S17,S19,S25,S26,S28,S31,S32,S33,S37,S38,S41,S48,S49"),
                      foot = IdList<ArmyStyleKind>(
                          "S1,S2,S6,S7,S8,S12,S13,S14,S15,S18,S20,S22,S24,S27,S29,S30,S34,S35,S36,"
                          "S39,S40,S42,S43,S44,S45,S46,S47,S50,S56,S58"),
                      wagons = IdList<ArmyStyleKind>("S21,S23,S57");
    auto all = [&](const auto& group) {
        return std::all_of(styles.begin(), styles.end(),
                           [&](ArmyStyleId style) { return !style || group.has(style); });
    };
    return (all(riders) ? 1.7 : 1) * (all(foot) ? 1.4 : 1) * (all(wagons) ? 1.2 : 1);
}

double Army::getArmySpeed(bool water, bool sea) const {
    World* world = GlobalConstant::world;
    if (!world) return 0;
    double factor = pace(ArmyStyle);
    for (HeroId id : {LeaderID, LieutenantID, CounsellorID})
        if (Hero* officer = getHero(id); officer && officer->ShenSu > 0) {
            factor *= 2;
            break;
        }
    if (marchesByPost()) factor *= 2;
    if (water && sea) factor *= BoatStyle == boat::OceanSailer ? 10 : BoatStyle == boat::TreasureShip ? 6 : 1;
    const int speed = water ? getBoatSpeed() : getFormationSpeed();
    return std::ceil(speed / 16.0 * world->getMapSpeed(ArmyX, ArmyY) * world->terrain.cellWidth) * factor;
}

bool Army::checkWater() const {
    if (!GlobalConstant::world) return false;
    const Ground& ground = GlobalConstant::world->terrain.under(ArmyX, ArmyY);
    return ground.isRoad && ground.isWater;
}

void Army::savePosition(int x, int y) {
    ArmyX = x, ArmyY = y;
    dealData();
}
bool Army::saveMovePath(const std::string& path) {
    MovePath = path;
    dealData();
    return true;
}

std::optional<MapPoint> firstCell(std::string_view path) {
    path = path.substr(0, path.find('_'));
    auto comma = path.find(',');
    if (comma == std::string_view::npos) return {};
    MapPoint cell;
    std::from_chars(path.data(), path.data() + comma, cell.x);
    std::from_chars(path.data() + comma + 1, path.data() + path.size(), cell.y);
    return cell;
}
void dropFirstCell(std::string& path) {
    auto end = path.find('_');
    path.erase(0, end == std::string::npos ? end : end + 1);
}
MapPoint cornerOf(MapPoint cell) {
    const Terrain& terrain = GlobalConstant::world->terrain;
    return {cell.x * terrain.cellWidth, cell.y * terrain.cellHeight};
}

bool isAtGate(const Army& army, const City& place) {
    World* world = GlobalConstant::world;
    MapPoint here = world->cellAt({army.ArmyX, army.ArmyY}),
             gate = world->cellAt(World::getCenterPoint(place));
    return here.x == gate.x && here.y == gate.y;
}

void Army::setStartPosition() {
    auto cell = firstCell(MovePath);
    if (!cell || !GlobalConstant::world) return;
    MapPoint start = cornerOf(*cell);
    savePosition(start.x, start.y);
}
std::vector<MapPoint> Army::getArmyPath() const {
    std::vector<MapPoint> points;
    if (GlobalConstant::world)
        eachCell(MovePath, [&](MapPoint cell) { return points.push_back(cornerOf(cell)), false; });
    return points;
}
bool Army::isPassCity(const City& city) const {
    World* world = GlobalConstant::world;
    if (!world || MovePath.empty()) return false;
    MapPoint place = world->cellAt({city.nX, city.nY});
    return eachCell(MovePath, [&](MapPoint cell) {
        return std::abs(cell.x - place.x) <= 2 && std::abs(cell.y - place.y) <= 2;
    });
}

City* Army::getTargetCity(CityId id) const {
    City* city = getCity(id);
    if (city && city->InfluenceID == InfluenceID) return city;
    const Influence* power = getInfluence();
    return power ? shelterFor(*power, Guest::Official, city) : nullptr;
}
