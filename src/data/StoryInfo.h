#pragma once
#include "core/Id.h"
#include "data/GameRows.h"
#include "data/Table.h"
#include <functional>
#include <memory>
#include <string>
#include <vector>

class Action;
class Army;
class City;
class Hero;
class Influence;
class Item;
class Speciality;
class TradeCountry;
struct Rules; // data/rules/: the 62 tables that a game reads and never writes

/// The tables of the running game, live in memory. Questions answer the held records; nothing reaches a file until a save.
class StoryInfo {
  public:
    /// Opens a game file and its rules. Null when it can't be opened whole; `error` then says which file and why.
    static std::unique_ptr<StoryInfo> open(const std::string& path, std::string& error);
    StoryInfo();
    ~StoryInfo();

    // Tables, in the order of insertion.
    Table<Hero, HeroId> tHero;
    Table<City, CityId> tCity;
    Table<Army, ArmyId> tArmy;
    Table<Influence, InfluenceId> tInfluence;
    Table<Item, ItemId> tItem;
    Table<Speciality, SpecialityId> tCitySpeciality;
    Table<Action, ActionId> tRoundAction;
    Table<TradeCountry, CountryId> tTradeCountry;
    std::vector<ConfigRow> tConfig;
    std::vector<HeroIconRow> tHeroIcon;
    std::vector<HeroMarryRow> tHeroMarry;
    std::vector<MapTileRow> tMap;
    // The data lane adds the others, the header fields, the calendar and some three hundred questions, by topic.

    const Rules& rules() const;
    void sweep(); ///< frees removed records; between rules only

    // Calendar
    int nGameRounds = 0; ///< rounds of ten days, 36 a year
    int nGameMonth = 0;  ///< 0 to 11
    int nGameRound = 0;  ///< 0 to 2: first, middle, last ten days
};
