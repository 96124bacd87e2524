#pragma once
#include "core/Id.h"
#include "data/HistoryRecords.h"
#include "data/SaveFormat.h"
#include "data/codes/Powers.h"
#include <cstdint>
#include <string>

/// The small tables of a running game, one struct a table.

/// A person's life.
struct HeroHistoryRow {
    HeroId ID;                 ///< officer id
    Kept<HeroHistory> History; ///< kept as JSON text
};

/// One layer of a portrait, for people who appear in play.
struct HeroIconRow {
    std::string ID = "0";  ///< portrait id
    std::string PhotoPath; ///< layer of the portrait style that the row serves
    std::string IconPath;  ///< id of the portrait style (a row of the rule table hero_icon_style)
    /// JSON text of one portrait layer: an entry of a portrait description's thumb array
    std::string ThumbPath;
    std::string Sex = "男";            ///< "男" or "女"
    std::string Type;                  ///< portrait type, on which the random portrait draw filters
    int Count = 0;                     ///< 1: the portrait has been given to an officer, 0: free
    CultureId CultureID{culture::Han}; ///< culture ("C" code)
};

/// A marriage.
struct HeroMarryRow {
    std::string ID = "0"; ///< HeroID followed by WifeID
    HeroId HeroID;        ///< husband
    HeroId WifeID;        ///< wife
    OfficeId OfficalID;   ///< office code of the marriage, empty for marriages made in play
    int isPregnant = 0;   ///< 1: the wife is with child
};

/// Two powers, in either order.
struct PowerPair {
    InfluenceId one, other;
    friend bool operator==(PowerPair a, PowerPair b) {
        return (a.one == b.one && a.other == b.other) || (a.one == b.other && a.other == b.one);
    }
};
template <> struct std::hash<PowerPair> {
    std::size_t operator()(PowerPair pair) const {
        constexpr std::size_t odd =
            0x9E3779B97F4A7C15; // ids lie evenly spaced, so their plain sums would often meet
        const std::size_t product =
            (std::hash<InfluenceId>()(pair.one) ^ odd) * (std::hash<InfluenceId>()(pair.other) ^ odd);
        return product ^ (product >> 32);
    }
};

/// How two powers stand to each other.
struct LeagueRow {
    std::string ID = "0";     ///< InfluenceID1 followed by InfluenceID2
    InfluenceId InfluenceID1; ///< first power of the pair
    InfluenceId InfluenceID2; ///< second power of the pair
    int Friendly = 0;         ///< friendliness, 0..100 (49 for a new pair)
    int BeginRound = 0;       ///< round at which the current alliance began
    int Rounds = 0;           ///< length of the current alliance in rounds, 0 for no end
    int isLeague = 0; ///< state of the relation: -1 or -2 war, 0 neutral, 1 alliance, 2 vassalage, 3 corps
    int Attached = 0; ///< superior side of a vassal or corps bond: 1 InfluenceID1, 2 InfluenceID2, 0 none
};

/// What one caravan traded abroad.
struct TradeRecordRow {
    ActionId ID;         ///< id of the timed action that carries the trade
    CountryId CountryID; ///< trading country
    int GameRounds = 0;  ///< round of the trade
    int Total = 0;       ///< money the trade cost the power
    int Gain = 0;        ///< profit of an export, 0 for an import
    int Line = 0;        ///< 1 land route, 2 sea route
    int Mode = 0;        ///< 1 import, 2 export
};

/// One year of the whole realm.
struct StatisticsRow {
    int GameRounds = 0;                ///< round of the yearly statistics
    std::int64_t AllPeople = 0;        ///< population of all places
    int PeopleFluctuate = 0;           ///< change of AllPeople
    std::int64_t AllArmyCount = 0;     ///< soldiers of all powers
    int ArmyCountFluctuate = 0;        ///< change of AllArmyCount
    std::int64_t AllNormalSoldier = 0; ///< reserve soldiers
    int NormalSoldierFluctuate = 0;    ///< change of AllNormalSoldier
    std::int64_t AllFoodPerYear = 0;   ///< food produced in the year
    int FoodPerYearFluctuate = 0;      ///< change of AllFoodPerYear
    std::int64_t AllFood = 0;          ///< food stored
    int FoodFluctuate = 0;             ///< change of AllFood
    std::int64_t AllBusiness = 0;      ///< commerce
    int BusinessFluctuate = 0;         ///< change of AllBusiness
    std::int64_t AllMoney = 0;         ///< money
    int MoneyFluctuate = 0;            ///< change of AllMoney
};

/// One year of the player's achievements.
struct AchievementRow {
    int GameRounds = 0; ///< game year of the record
    /// achievement value
    int People = 0, Soldier = 0, Famous = 0, Offical = 0, Credit = 0, AverageAge = 0, Food = 0,
        AverageManagement = 0, AverageCulture = 0, Attack = 0, Recruit = 0, Family = 0, Business = 0;
    InfluenceId InfluenceID; ///< a power that the player led before; empty for the one that he leads
};

/// The powers on the map at one moment.
struct ThumbVicissitudeRow {
    int ID = 0;         ///< row number, given by the database at insertion, autoincrement
    int GameRounds = 0; ///< round of the snapshot
    /// JSON array, one entry a power: InfluenceID, InfluenceName, Color, Citys (comma list of its place ids),
    /// Areas (comma list of its areas)
    std::string Content;
};

/// A line of the chronicle.
struct InformationVicissitudeRow {
    int ID = 0;          ///< row number, given by the database at insertion, autoincrement
    int GameRounds = 0;  ///< round of the entry
    std::string Content; ///< chronicle text
};

/// A place's yearly figures.
struct CityDataRow {
    CityId CityID;           ///< place id
    Kept<CityYears> Content; ///< kept as JSON text
};

/// The picture of a display tile.
struct MapTileRow {
    int ID = 0;          ///< display-tile index
    std::string MapPath; ///< picture of the display tile; swapped when a great work is finished
};

/// One record of the powers' growth.
struct DevelopmentRow {
    int ID = 0;          ///< record number, 1 upwards
    int GameRounds = 0;  ///< round of the record
    std::string Content; ///< JSON text of the development-history record
};

/// The header of a game; the first row counts.
struct ConfigRow {
    std::string ID;             ///< story code (content id of the story the game was started from)
    std::string StoryName;      ///< story name shown in the save list
    std::string BaseInfoPath;   ///< path, under the program's data folder, of the story's rule database
    std::string InfluenceMap;   ///< movie of the powers' map, shown when a power is chosen
    std::string CityThumbMap;   ///< movie of the small map of places in the faction views; replaced in play
    std::string ArmyThumbMap;   ///< picture under the army map and the caravan-route map
    StoryOpening StoryOpenning; ///< level of the computer's powers, marks on the map; kept as JSON text
    std::string StoryIntroduction; ///< introduction text of the story
    std::string InfluenceID;       ///< the player's power; "GOD" when the player only watches
    int MapRows = 0;               ///< rows of display tiles
    int MapColumns = 0;            ///< columns of display tiles
    int MapUnitWidth = 0;          ///< width of a display tile in pixels
    int MapUnitHeight = 0;         ///< height of a display tile in pixels
    int MapX = 0;                  ///< the point of the land in the middle of the screen, x
    int MapY = 0;                  ///< the same, y
    int MoveColumns = 0;           ///< columns of the move grid
    int MoveRows = 0;              ///< rows of the move grid
    int MoveUnitWidth = 0;         ///< width of a move-grid cell
    int MoveUnitHeight = 0;        ///< height of a move-grid cell
    std::string ThumbMapPath;      ///< picture of the thumbnail map
    /// terrain code of every move-grid cell, one character a cell, row by row (MoveColumns cells a row)
    std::string MapMatrix;
    int GameRound = 0;            ///< round counter of the calendar
    std::string SaveTime;         ///< local date and time of the save that wrote the file
    std::string CityRankFlagPath; ///< movie shown by the land and sea trade windows
    int NoDead = 0;               ///< non-zero: officers do not die
    std::string Version;          ///< data version of the story the game came from; shown in the save list
    std::string MaskArea;         ///< comma list of the display-tile indexes still masked (fog of war)
    int ShowMask = 0;             ///< 1: the fog-of-war mask is on
    int Format = SAVE_FORMAT;     ///< 0 in files from before it was noted
    std::string Game;             ///< the game's own name since it began, in all its saves
    std::int64_t AutoSave = 0;    ///< when the last automatic save was made through which it has come, in ms
};
