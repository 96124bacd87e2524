#pragma once
#include "data/StoryInfo.h"
#include "model/world/Reports.h"
#include "model/world/Terrain.h"
#include "sql/Value.h"
#include <map>
#include <memory>
#include <string>
#include <typeindex>
#include <unordered_map>
#include <vector>

class Grid;

/// A way over the move grid.
struct Route {
    std::string path;           ///< as armies keep it: "12,30_13,30"; "" when there is none
    std::vector<MapPoint> grid; ///< its cells, x the column and y the row, with the one it starts from
};

/// What a round works on, one for each loaded game, with or without a screen. Where a rule asks whether the
/// map is open, the answer is whether there is a world; what "stands on the map" stands here.
class World {
  public:
    explicit World(StoryInfo& story);
    ~World();

    // Ground (Terrain.h)
    Terrain terrain;
    void changeMapMatrix(int cell, char code); ///< also forgets the routes found so far
    double getMapSpeed(int x, int y) const;
    double getMapFood(int x, int y) const;

    // Routes (WorldRoutes.cpp). What was found is remembered: use an answer at once, keep only its text.
    std::string findPath(MapPoint startCell, MapPoint endCell, InfluenceId power, int skip = 1);
    const Route& getPath(const Army& army, const City& target,
                         int skip = 0); ///< leaves out the first `skip` cells
    const Route& getPath(const Army& army, const Army& target, int skip = 0);
    const Route& getPath(const Army& army, MapPoint target, int skip = 0); ///< map pixels
    const Route& getPath2City(const City& from, const City& to);

    static MapPoint getCenterPoint(const City& city); ///< its position is a corner; ways to it end here
    MapPoint cellAt(MapPoint point) const { return {terrain.columnOf(point.x), terrain.rowOf(point.y)}; }

    // Who stands where (WorldPlaces.cpp). Armies outside a place stand on the map.
    void addArmy(Army& army);
    void removeArmyItem(Army& army);
    bool isOnMap(ArmyId army) const;
    const std::vector<ArmyId>&
    armiesOnMap() const; ///< in the order of their table; copy it before armies may go
    /// Without those of one power, if one is named: in a crowd they are most of it.
    std::vector<Army*> armiesNear(int x, int y, double distance, const InfluenceId* except = nullptr) const;
    /// Places whose walls lie within this distance.
    std::vector<City*> citiesNear(int x, int y, double distance) const;
    struct Neighbour {
        double distance;
        City* city;
    };
    std::vector<Neighbour> getNearestCityFromPosition(const Army& army, int lookGroup = 0) const;
    std::vector<Neighbour> getNearestCityFromCity(const City& city,
                                                  int lookGroup = 0) const; ///< itself included
    // The tables tell what has changed; an open map draws these anew and empties the lists.
    void touched(const City& city);
    void touched(Army& army);
    void renamed(ArmyId from, ArmyId to);
    std::vector<CityId> changedCities;
    std::vector<ArmyId> changedArmies;

    // The realm at the start of the round: for each power with places that history records, what it holds.
    // The empty id stands for what nobody owns. (WorldRealm.cpp)
    struct Holding {
        std::string name, color;
        std::vector<AreaId> areas; ///< held whole
        std::vector<CityId> citys;
    };
    std::unordered_map<InfluenceId, Holding> objCity2Influence;
    void refreshCity2Influence();
    void addThumbVicissitude(); ///< a leaf of the history map: who owns what
    void foundStations();       ///< relay stations that the story lacks, when a game opens

    // Fog: what the player hasn't seen, where a story has it. It only ever lifts. (WorldFog.cpp)
    void layFog();                ///< when a game with fog opens for the first time
    bool uncover(MapPoint point); ///< whether anything came to light
    bool uncover(const City& city);
    /// Those around which something would come to light; all of them in a game without fog.
    std::vector<City*> stillHidden(std::vector<City*> places) const;
    void uncover(const Influence& power); ///< around its places and its armies outside

    // Ledgers of the round, for the player's power (World.cpp; headings: Ledger.cpp). The key says
    // whether it came in or went out.
    std::map<std::string, double> objUseMoney, objUseFood;
    std::map<std::string, std::map<std::string, double>> objUseInfo;
    void addUseMoney(const std::string& key, double amount);
    void addUseFood(const std::string& key, double amount);
    void addUseInfo(const std::string& key, const std::string& subKey, double amount);
    using UseRecord =
        std::map<std::string, Value>; ///< one caravan, one recruiting …, by the names of its fields
    std::map<std::string, std::vector<UseRecord>> objUseRecords;
    void addUseInfo2(const std::string& key, UseRecord record);

    // Yearly figures (WorldYears.cpp)
    enum class Achievement { Food, Recruit, Business };
    void addPlayerAchievement(Achievement kind, double amount,
                              InfluenceId power); ///< counts for the player's power only
    void addGlobalInformation();                  ///< the whole realm, once a year

    /// What a subject remembers until the next round begins, by type: `world->ofRound<HorsesBought>()`.
    template <class T> T& ofRound() { return in<T>(round); }
    /// What the player will read, one window at a time (screens/round/ReportQueue.cpp). It waits for him,
    /// also what his own orders bring between two rounds.
    template <class Report> std::vector<Report>& reports() { return in<std::vector<Report>>(unread); }
    void forgetReports() { unread.clear(); } ///< nobody will read them

    // Intelligence
    std::vector<Information> arrSelfInfo, arrSelfInfo2, arrBeAttackedInfo, arrEnemyInfo, arrMutingInfo;
    std::vector<Information> news; ///< not yet taken by the ticker
    void addInformationItem(const std::string& markup, std::optional<MapPoint> point, InfluenceId power,
                            InfluenceId otherPower = {});
    void addSelfInfo(const std::string& markup, std::optional<MapPoint> point = {}); ///< what else is new
    void addSelfInfo2(const std::string& markup, std::optional<MapPoint> point);     ///< what he has lost
    void getBeAttackedList(); ///< what the scouts report
    void markSieges();        ///< at the end of ten days: places that nobody attacks any more calm down

    // The day, and what the rules remember within a round
    int nActionDays = 0;                                   ///< days left: 9 on the first day, 0 on the tenth
    std::unordered_map<CityId, CityEventId> objCityStatus; ///< forced by calamities that spread
    std::unordered_map<HeroId, HeroStatusId>
        objHeroStatus; ///< conditions set this round, which don't heal yet
    std::unordered_map<InfluenceId, InfluenceId>
        objEnemyByInfluence;                 ///< whom a computer power means to fight
    std::vector<CityId> arrArmyAttackCity;   ///< places that have answered an army
    std::vector<HeroId> arrPrisonerByPlayer; ///< whom the player's idle officials talk to, in this order
    bool isSearchPrisonerByPlayer = false;   ///< the list above has been made
    std::vector<Happening> happenings;       ///< of this day, when somebody watches
    bool watched = false;                    ///< otherwise nothing is written down
    bool resumed = false; ///< a saved game, or another power, and no round since: its news are gone

    int getAILevel() const;                                  ///< 1 to 5
    const std::vector<std::string>& arrArmyResource() const; ///< goods that troops are made from
    void setAILevel(int level);
    void beginRound(); ///< empties ledgers and what is remembered within a round

  private:
    const Route& route(MapPoint startCell, MapPoint endCell, InfluenceId power, int skip);
    const Route* storedRoute(CityId from, CityId to);

    using ByType = std::unordered_map<std::type_index, std::shared_ptr<void>>;
    template <class T> static T& in(ByType& all) {
        auto& kept = all[typeid(T)];
        if (!kept) kept = std::make_shared<T>();
        return *static_cast<T*>(kept.get());
    }
    ByType round, unread;
    struct State;
    std::unique_ptr<State> state;
};
