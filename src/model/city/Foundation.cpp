#include "model/city/Foundation.h"
#include "core/Distance.h"
#include "core/GlobalConstant.h"
#include "core/Json.h"
#include "core/Text.h"
#include "data/Lookup.h"
#include "data/PlaceKinds.h"
#include "data/StoryInfo.h"
#include "data/codes/Places.h"
#include "data/rules/RulesCity.h"
#include "model/army/Bound.h"
#include "model/city/City.h"
#include "model/city/Settlers.h"
#include "model/influence/Announce.h"
#include "model/influence/Influence.h"
#include "model/city/Supplies.h"
#include "model/works/Settlements.h"
#include "model/world/AskAbove.h"
#include "model/world/World.h"
#include <algorithm>
#include <cmath>
#include <nlohmann/json.hpp>

static constexpr int REACH = 1500, APART = 300; ///< map pixels from home; from other places

const Foundation& foundationOf(LookId look) {
    static const Army::Goods much{{"木材", 100000}, {"青砖", 10000}, {"粘土", 10000}};
    static const Foundation facility{300000, {{"木材", 10000}, {"青砖", 2000}, {"粘土", 2000}}, true, 60},
        outpost{1000000, much, false, 90}, city{1000000, much, false, 180}, station{100000, {}, false, 30};
    if (look == look::PostStation) return station;
    if (look == look::Port || look == look::Pass) return outpost;
    return isMatchCityLook(look, PlaceKind::Facility) ? facility : city;
}

/// A place with the room that its figure takes on the map.
struct Room {
    MapPoint gate;
    int left, top, right, bottom;
};
static Room roomOf(MapPoint corner, MapPoint gate, LookId look) {
    constexpr int margin = 60; // where figures are mostly empty
    const PlaceShape& shape = shapeOf(look);
    return {gate, corner.x + margin, corner.y + margin, corner.x + shape.width - margin,
            corner.y + shape.height - margin};
}
/// Where places stand or will stand, and where settlers build or are about to.
static std::vector<Room> takenRooms(ArmyId besides) {
    std::vector<Room> all;
    for (const City& place : story().tCity)
        all.push_back(roomOf({place.nX, place.nY}, World::getCenterPoint(place), place.LookID));
    for (const Army& army : story().tArmy)
        if (army.kind() == Army::Settlers && !army.isRetreat && army.ArmyID != besides) {
            const auto way = army.getArmyPath();
            const MapPoint site = way.empty() ? MapPoint{army.ArmyX, army.ArmyY} : way.back();
            const LookId look(army.Business);
            all.push_back(roomOf(cornerFor(look, site), site, look));
        }
    for (const SettlementGroup& work : settlementGroups()) // great works will need theirs
        for (const Settlement& place : work.places)
            if (const City* from = getCity(CityId(place.from))) {
                const LookId look(place.look);
                const MapPoint corner = cornerOf(place, *from);
                const PlaceShape& shape = shapeOf(look);
                all.push_back(roomOf(corner, {corner.x + int(shape.x), corner.y + int(shape.y)}, look));
            }
    return all;
}
static bool isFree(MapPoint site, LookId look, const std::vector<Room>& taken) {
    const Room own = roomOf(cornerFor(look, site), site, look);
    return std::none_of(taken.begin(), taken.end(), [&](const Room& one) {
        return isHit(site.x, site.y, one.gate.x, one.gate.y, APART - 1) ||
               (own.left < one.right && one.left < own.right && own.top < one.bottom && one.top < own.bottom);
    });
}

bool isBarrier(const City& place, const City& home) {
    const Influence* power = home.getInfluence();
    return place.isMatchCityLook(PlaceKind::PortOrPass) && place.InfluenceID &&
           place.InfluenceID != home.InfluenceID && power && !power->isLeagueWithInfluence(place.InfluenceID);
}

static bool isBesideWater(const Terrain& land, int column, int row) {
    for (int dx = -1; dx <= 1; ++dx)
        for (int dy = -1; dy <= 1; ++dy)
            if (column + dx >= 0 && column + dx < land.columns && row + dy >= 0 && row + dy < land.rows &&
                land.at(column + dx, row + dy).isWater)
                return true;
    return false;
}

std::vector<MapPoint> foundingSites(const City& home, LookId look) {
    if (!GlobalConstant::world) return {};
    const Terrain& land = GlobalConstant::world->terrain;
    const auto taken = takenRooms({});
    const MapPoint gate = World::getCenterPoint(home), first = GlobalConstant::world->cellAt(gate);
    // Step by step from the gate, so that only what can be reached is found, the nearest first. On the way
    // they may pass a little farther out.
    const int radius = REACH / std::max(1, land.cellWidth) + 5, side = 2 * radius + 1;
    std::vector<bool> seen(std::size_t(side) * side);
    std::vector<MapPoint> open{first}, sites;
    auto visit = [&](int column, int row, bool anyGround) {
        const int x = column - first.x + radius, y = row - first.y + radius;
        if (x < 0 || x >= side || y < 0 || y >= side || column < 0 || column >= land.columns || row < 0 ||
            row >= land.rows || seen[std::size_t(y) * side + x])
            return;
        if (!anyGround && !land.at(column, row).isRoad) return;
        seen[std::size_t(y) * side + x] = true;
        open.push_back({column, row});
    };
    for (const City& place : story().tCity) {
        if (!isBarrier(place, home)) continue;
        const MapPoint corner = GlobalConstant::world->cellAt({place.nX, place.nY});
        for (int column = corner.x - 2; column <= corner.x + 2; ++column)
            for (int row = corner.y - 2; row <= corner.y + 2; ++row)
                if (const int x = column - first.x + radius, y = row - first.y + radius;
                    x >= 0 && x < side && y >= 0 && y < side)
                    seen[std::size_t(y) * side + x] = true;
    }
    seen[std::size_t(radius) * side + radius] = true;
    for (std::size_t next = 0; next < open.size(); ++next) {
        const MapPoint cell = open[next], spot{cell.x * land.cellWidth, cell.y * land.cellHeight};
        for (auto [dx, dy] : {std::pair{1, 0}, {-1, 0}, {0, 1}, {0, -1}})
            visit(cell.x + dx, cell.y + dy, !next);
        const Ground& ground = land.at(cell.x, cell.y);
        const bool inMap = cell.x > 2 && cell.y > 1 && cell.x < land.columns - 3 && cell.y < land.rows - 2;
        if (next && inMap && ground.isRoad && !ground.isWater &&
            isHit(spot.x, spot.y, gate.x, gate.y, REACH) &&
            (look != look::Port || isBesideWater(land, cell.x, cell.y)) && isFree(spot, look, taken))
            sites.push_back(spot);
    }
    return sites;
}

std::string plannedName(const Army& settlers) { return jsonText(decodeJSON(settlers.Intro), "name"); }
void setPlannedName(Army& settlers, const std::string& name) {
    settlers.Intro = JsonText().name("name").value(name).end('}').text;
}

void setAside(Army& settlers, const Supplies& price) {
    Influence& power = *settlers.getInfluence();
    Json plan{{"name", plannedName(settlers)}, {"money", price.money}};
    for (auto& [goods, amount] : price.used) {
        auto stored = [&] { return story().getCitySpecialityCountByName(power.InfluenceID, {goods})[goods]; };
        const int before = stored();
        power.useSpecialitybyName(goods, amount); // a full store pays a round sum
        plan[goods] = before - stored();
    }
    power.setMoney(-price.money), bookMoney(power, "foundation", price.money);
    settlers.Intro = encodeJSON(plan);
    settlers.dealData();
}
Supplies setAsideFor(const Army& settlers) {
    const Json plan = decodeJSON(settlers.Intro);
    Supplies all{jsonReal(plan, "money"), {}, {}};
    for (auto& [goods, amount] : foundationOf(LookId(settlers.Business)).goods)
        if (const int count = jsonInt(plan, goods.c_str())) all.used[goods] = count;
    return all;
}
/// From now on nothing is set aside for them.
static Supplies takeAside(Army& settlers) {
    const Supplies all = setAsideFor(settlers);
    setPlannedName(settlers, plannedName(settlers));
    settlers.dealData();
    return all;
}
void giveBack(Army& settlers) {
    Influence* power = settlers.getInfluence();
    const Supplies kept = takeAside(settlers);
    if (!power || !kept.money) return;
    for (auto& [goods, count] : kept.used) power->storeSpeciality(goods, count);
    power->setMoney(kept.money), bookMoney(*power, "otherin", kept.money);
    tellPlayer(settlers, "未及动工，拨出的钱物归库。"); // how much the ledger tells
}

/// The nearest place gives the new one its region.
static City* neighbourOf(const Army& settlers) {
    const auto near = GlobalConstant::world->getNearestCityFromPosition(settlers, PlaceKind::SettledPlace);
    return near.empty() ? getCity(settlers.FromCity) : near.front().city;
}

void settleDown(Army& settlers) {
    World* world = GlobalConstant::world;
    City* home = getCity(settlers.FromCity);
    const Influence* power = settlers.getInfluence();
    if (!world || !power || !running<Founding>(settlers.ArmyID).empty()) return;
    const LookId look(settlers.Business);
    const Foundation& terms = foundationOf(look);
    std::string why;
    if (!home || !story().isOneHouse(home->InfluenceID, settlers.InfluenceID)) why = "后方易主";
    else if (look == look::PostStation
                 ? getCity(CityId(plannedName(settlers))) != nullptr
                 : !isFree({settlers.ArmyX, settlers.ArmyY}, look, takenRooms(settlers.ArmyID)))
        why = "此地已被他人占据";
    else if (!setAsideFor(settlers).money) { // a party of an older game pays now
        const Supplies cost = suppliesFor(terms.goods, settlers.InfluenceID, terms.money);
        if (power->Money < cost.money) why = "金钱不足";
        else if (!cost.bought.empty() && !terms.buysMissing) why = "物资不足";
        else setAside(settlers, cost);
    }
    const City* neighbour = why.empty() ? neighbourOf(settlers) : nullptr;
    const MapPoint here{settlers.ArmyX, settlers.ArmyY};
    if (!neighbour) {
        const std::string news = "因" + why + "，无法开工，只得带百姓返回。";
        world->addInformationItem(inYellow(settlers.Name) + news, here, settlers.InfluenceID);
        tellPlayer(settlers, news);
        return callBack(settlers);
    }
    home->addExtraContent(City::money, home->getExtraContent(City::money) + takeAside(settlers).money);
    const CityLookRow* kind = story().getCityLook(look);
    tellPlayer(settlers, "开始营建" + (kind ? kind->Level : plannedName(settlers)) + "。");
    if (const CityStationRow* row = story().getCityStation(CityId(plannedName(settlers))))
        if (const City* host = getCity(row->CityID)) // exactly beside its city
            settlers.savePosition(host->nX + row->nX, host->nY + row->nY);
    file(Founding{settlers.ArmyID, plannedName(settlers), neighbour->AreaID, neighbour->CityID}, terms.days);
    world->addInformationItem(inYellow(settlers.Name) + "已抵达，开始动工。", here, settlers.InfluenceID);
}

void callBack(Army& settlers) {
    endAll<Founding>(settlers.ArmyID);
    settlers.setRetreat(false);
}

std::string whereabouts(MapPoint site, const City& from) {
    static constexpr const char* names[] = {"东", "东南", "南", "西南", "西", "西北", "北", "东北"};
    const MapPoint gate = World::getCenterPoint(from);
    const double turn = std::atan2(site.y - gate.y, site.x - gate.x) / (2 * M_PI) * 8;
    const std::string_view way = names[(int(std::lround(turn)) + 8) % 8];
    return from.Name + (way.size() == std::string_view("东").size() ? "以" : "") + std::string(way);
}
