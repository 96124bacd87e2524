#include "core/GlobalConstant.h"
#include "data/codes/Places.h"
#include "data/rules/RulesArmy.h"
#include "data/rules/Rules.h"
#include "model/army/Hostility.h"
#include "model/world/Ledger.h"
#include "model/world/WorldState.h"
#include "stage/Layout.h"
#include <algorithm>
#include <cmath>

World::World(StoryInfo& story) {
    const ConfigRow& map = story.config();
    terrain = Terrain(map.MapMatrix, map.MoveColumns, map.MoveRows, map.MoveUnitWidth, map.MoveUnitHeight);
    state = std::make_unique<State>(story, terrain);
    for (int column = 0; column < terrain.columns; ++column)
        for (int row = 0; row < terrain.rows; ++row)
            if (!terrain.at(column, row).isRoad) state->grid.setCost(column, row, 0);
    for (auto& style : story.rules().tArmyStyle)
        for (auto& [goods, amount] : style.Resource.goods)
            if (std::find(state->armyResource.begin(), state->armyResource.end(), goods) ==
                state->armyResource.end())
                state->armyResource.push_back(goods);
    for (Army* army : story.getArmyOutsideList())
        if (army->getBusinessQuickMode() <= 0) addArmy(*army); // quick caravans travel unseen
    for (City& city : story.tCity) touched(city);
}
World::~World() = default;

void World::changeMapMatrix(int cell, char code) {
    if (cell < 0 || cell >= int(terrain.matrix().size())) return;
    int column = cell % terrain.columns, row = cell / terrain.columns;
    const Ground& ground = groundOf(code);
    terrain.change(column, row, code);
    state->grid.setCost(column, row, ground.isRoad ? 1 : 0); // as when the game is opened again
    state->routes.clear(), state->storedRoutes.clear();
    state->story.config().MapMatrix = terrain.matrix();
}
double World::getMapSpeed(int x, int y) const { return terrain.under(x, y).numMove; }
double World::getMapFood(int x, int y) const { return terrain.under(x, y).useFood; }

// Ledgers

/// An amount under a misspelt key would be missing in the book, and nobody would notice.
static double& amountOf(std::map<std::string, double>& amounts, Ledger book, const std::string& key) {
    if (!headingOf(book, key)) stage::stopProgram("the player's books have no heading " + key);
    return amounts[key];
}
void World::addUseMoney(const std::string& key, double amount) {
    amountOf(objUseMoney, Ledger::Money, key) += amount;
}
void World::addUseFood(const std::string& key, double amount) {
    amountOf(objUseFood, Ledger::Food, key) += amount;
}
void World::addUseInfo(const std::string& key, const std::string& subKey, double amount) {
    objUseInfo[key][subKey] += amount;
}
void World::addUseInfo2(const std::string& key, UseRecord record) {
    objUseRecords[key].push_back(std::move(record));
}
const std::vector<std::string>& World::arrArmyResource() const { return state->armyResource; }

// Intelligence

void World::addInformationItem(const std::string& markup, std::optional<MapPoint> point, InfluenceId power,
                               InfluenceId otherPower) {
    Information entry{markup, point, power, otherPower};
    bool ofPlayer = GlobalConstant::isPlayer(power) || GlobalConstant::isPlayer(otherPower);
    (ofPlayer ? arrSelfInfo : arrEnemyInfo).push_back(entry);
    if (watched) news.push_back(std::move(entry));
}
void World::addSelfInfo(const std::string& markup, std::optional<MapPoint> point) {
    arrSelfInfo.push_back({markup, point, {}, {}});
}
void World::addSelfInfo2(const std::string& markup, std::optional<MapPoint> point) {
    arrSelfInfo2.push_back({markup, point, {}, {}});
}

void World::getBeAttackedList() {
    arrBeAttackedInfo.clear();
    auto report = [&](const Army& attacker, InfluenceId victim, const std::string& name) {
        if (GlobalConstant::isPlayer(victim))
            arrBeAttackedInfo.push_back({inYellow(name) + "将受到" + inGreen(attacker.Name) + "攻击。",
                                         MapPoint{attacker.ArmyX, attacker.ArmyY},
                                         {},
                                         {}});
    };
    for (ArmyId id : state->armies)
        if (const Army* army = state->story.getArmy(id)) {
            if (const Army* target = state->story.getArmy(army->AttackArmy))
                report(*army, target->InfluenceID, target->Name);
            if (const City* target = state->story.getCity(army->AttackCity))
                report(*army, target->InfluenceID, target->Name);
        }
}

void World::markSieges() {
    std::vector<CityId> besieged;
    for (ArmyId id : state->armies) {
        const Army* army = state->story.getArmy(id);
        const City* target = army ? state->story.getCity(army->AttackCity) : nullptr;
        if (!target) continue;
        const MapPoint gate = getCenterPoint(*target);
        if (std::hypot(gate.x - army->ArmyX, gate.y - army->ArmyY) <=
                target->getHitRange() + army->getAttackTotalRange() &&
            aimAt(*army, *target, true) == Aim::Task)
            besieged.push_back(target->CityID);
    }
    for (City& city : state->story.tCity) {
        const bool war = std::ranges::count(besieged, city.CityID);
        if (war == (city.EventID == state::War)) continue;
        city.EventID = war ? state::War : state::Normal;
        state->story.changed(city);
    }
}

int World::getAILevel() const { return state->story.config().StoryOpenning.ai_level.value_or(3); }
void World::setAILevel(int level) { state->story.config().StoryOpenning.ai_level = level; }

void World::beginRound() {
    objUseMoney.clear(), objUseFood.clear(), objUseInfo.clear(), objUseRecords.clear();
    round.clear(), resumed = false;
    arrSelfInfo.clear(), arrSelfInfo2.clear(), arrBeAttackedInfo.clear(), arrEnemyInfo.clear(),
        arrMutingInfo.clear(), news.clear();
    objCityStatus.clear(), objHeroStatus.clear(), objEnemyByInfluence.clear(), arrArmyAttackCity.clear(),
        happenings.clear();
    arrPrisonerByPlayer.clear(), isSearchPrisonerByPlayer = false;
    // A long game asks for ever new routes; those of an army that is gone are never asked for again.
    if (state->routes.size() > 20000) state->routes.clear();
}
