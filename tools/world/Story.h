#pragma once
#include "Sheet.h"
#include "data/GameRows.h"
#include "data/rules/Rules.h"
#include "model/action/ActionFields.h"
#include "model/army/ArmyFields.h"
#include "model/city/CityFields.h"
#include "model/hero/HeroFields.h"
#include "model/goods/ItemFields.h"
#include "model/goods/SpecialityFields.h"
#include "model/influence/InfluenceFields.h"
#include "model/trade/TradeCountryFields.h"
#include <array>
#include <filesystem>
#include <map>

inline constexpr int year = 36; ///< rounds

// The records whose tables the texts fill.
class Action;
class Army;
class City;
class Hero;
class Influence;
class Item;
class Speciality;
class TradeCountry;

/// One story as its two databases hold it.
struct Story {
    std::string code, databasePath, rulesPath; ///< paths below data/
    int type = 0;                              ///< 0: not in the catalogue
    ConfigRow config;
    int west = 0, north = 0; ///< where the story's map begins on the sheet
    std::vector<InfluenceFields> powers;
    std::vector<LeagueRow> leagues;
    std::vector<HeroFields> persons;
    std::vector<HeroMarryRow> marriages;
    std::vector<HeroIconRow> icons;
    std::vector<CityFields> places;
    std::vector<SpecialityFields> goods;
    std::vector<ItemFields> items;
    std::vector<ArmyFields> armies;
    std::vector<TradeCountryFields> countries;
    std::vector<ActionFields> actions;
    std::vector<MapTileRow> tiles;
    std::vector<InformationVicissitudeRow> chronicle;
    Rules rules;
    std::map<std::string, CityId> placeNames;               ///< also those of other times
    std::map<std::string, std::string> settings;            ///< what the map and the persons want to know
    std::vector<std::pair<std::string, std::string>> notes; ///< movies written for this story: path and text

    int year() const { return config.GameRound / 36; }
    CityFields* place(CityId id);
    CityFields* placeNamed(const std::string& name); ///< by any name that it ever had
    HeroFields* person(HeroId id);
    InfluenceFields* power(InfluenceId id);
    InfluenceFields* powerOf(HeroId ruler);
};

/// The folder of texts and what was found wrong in it.
struct Texts {
    std::filesystem::path folder;
    Problems& problems;
    std::filesystem::path terrain =
        {}; ///< made from the land: a line a row of move cells; without it all is plain
};

/// 1 for the year's first ten days: years have 36 rounds, months 3; there is no year 0.
int roundOf(int year, int month = 1, int part = 1);
int roundOf(const Sheet::Row& row, std::string_view dateColumn); ///< "196.3.2"

std::vector<Story> makeStories(const Texts& texts);  ///< all of them, whole
Rules readRules(const Texts& texts);                 ///< what they share
void readOwnRules(Story& story, const Texts& texts); ///< rows of its folder replace those of the same id
std::vector<HeroIconRow> readPortraitParts(const Texts& texts);
void addPlaces(Story& story, const Texts& texts); ///< places, goods, map, roads
/// What was found between two gates, cells of a map; stories on the same map share it.
using Ways = std::map<std::string, std::map<std::array<int, 4>, std::string>>;
void addRoutes(Story& story, Ways& ways); ///< ways too long for a search in the game
void addPersons(Story& story, const Texts& texts);
void addOthers(Story& story, const Texts& texts);   ///< powers' bonds, armies, treasures, events
void checkPeople(Story& story, const Texts& texts); ///< powers, persons and events that the game would drop

void write(const Story& story, const std::filesystem::path& game);
void writeCatalogue(const std::vector<Story>& stories, const Texts& texts, const std::filesystem::path& game);
