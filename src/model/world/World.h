#pragma once
#include "model/world/Reports.h"
#include "model/world/Terrain.h"
#include <map>
#include <memory>
#include <string>
#include <unordered_map>
#include <vector>

class Army;
class City;
class Grid;

/// What a round works on, one for each loaded game, with or without a screen. Where a rule asks whether the map is open,
/// the answer is whether there is a world; what "stands on the map" stands here.
class World {
  public:
    explicit World(class StoryInfo& story);
    ~World();

    // Ground (Terrain.h)
    Terrain terrain;
    void changeMapMatrix(int cell, char code); ///< also forgets the routes found so far
    double getMapSpeed(int x, int y) const;
    double getMapFood(int x, int y) const;
    Grid& grid(); ///< what the path finder walks on

    // Who stands where (WorldPlaces.cpp). Armies outside a place stand on the map.
    void addArmy(Army& army);
    void removeArmyItem(Army& army);
    bool isOnMap(ArmyId army) const;
    const std::vector<ArmyId>& armiesOnMap() const; ///< in the order in which they came
    std::vector<Army*> armiesNear(int x, int y, double distance) const;
    struct Neighbour {
        double distance;
        City* city;
    };
    std::vector<Neighbour> getNearestCityFromPosition(const Army& army, int lookGroup = 0) const;
    std::vector<Neighbour> getNearestCityFromCity(const City& city, int lookGroup = 0) const;

    // Ledgers of the round, for the player's power (WorldLedgers.cpp). The key says whether it came in or went out.
    std::map<std::string, double> objUseMoney, objUseFood;
    std::map<std::string, std::map<std::string, double>> objUseInfo;
    void addUseMoney(const std::string& key, double amount);
    void addUseFood(const std::string& key, double amount);
    void addUseInfo(const std::string& key, const std::string& subKey, double amount);

    // Reports of the round, shown one window at a time afterwards
    std::vector<TurnResult> arrTurnResult;
    std::vector<EventPage> arrAttackEvent, arrHeroEvent;
    std::vector<std::string> arrThiefAttack; ///< places of the player that bandits march on
    std::vector<Notice> arrHeroResign;
    std::vector<InfluenceId> arrInfluenceName, arrInfluenceKingdom;
    std::vector<ChildNaming> arrChildGetName;
    std::vector<EnvoyArrival> arrServeMission;
    std::vector<Request> arrPrisonerTakeBack;
    std::vector<TradeCountryEvent> arrTradeCountryEvent;
    std::vector<InfluenceId> arrGetPastKing;

    // Intelligence
    std::vector<Information> arrSelfInfo, arrSelfInfo2, arrBeAttackedInfo, arrEnemyInfo, arrMutingInfo;
    std::vector<Information> news; ///< not yet taken by the ticker
    void addInformationItem(const std::string& markup, std::optional<MapPoint> point, InfluenceId power,
                            InfluenceId otherPower = {});
    void addSelfInfo(const std::string& markup);
    void addSelfInfo2(const std::string& markup, std::optional<MapPoint> point);

    // The day, and what the rules remember within a round
    int nActionDays = 0; ///< days left: 9 on the first day, 0 on the tenth
    std::unordered_map<CityId, CityEventId> objCityStatus; ///< forced by calamities that spread
    std::vector<CityId> arrArmyAttackCity;                 ///< places that have answered an army
    std::vector<Happening> happenings; ///< of this day, when somebody watches
    bool watched = false;              ///< otherwise nothing is written down

    int getAILevel() const;
    void setAILevel(int level);
    void beginRound(); ///< empties ledgers, reports and what is remembered within a round

  private:
    struct State;
    std::unique_ptr<State> state;
};
