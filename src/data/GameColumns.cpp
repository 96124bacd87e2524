/*
 * Describes the tables of a saved game that hold its header, its statistics by round, the player's
 * achievements and two chronicles. Each row type gets one `tableOf`, which builds its description
 * once and returns the same reference ever after. The column types are deduced from the members,
 * so changing a member from an integer to a double also changes the declared type of its column.
 * Apart from the header, the tables are loaded with the highest GameRounds first, so code that
 * reads the loaded rows finds the latest at the front.
 */
#include "data/Columns.h"
#include "data/GameRows.h"

// The header of a save, from which the automatic saves take Game and AutoSave. Their defaults mean
// something there: an empty Game lets the file's path stand for the game, and an AutoSave of 0
// lets the file's own time stand for the stamp.
template <> const TableInfo& tableOf<ConfigRow>() {
    // Columns without a second argument, such as MapColumns or GameRound, have no declared default
    // and may be null, unlike MapRows, which falls back on 0. AutoSave holds milliseconds since
    // 1970, far more than 32 bits can take; its member is a 64-bit integer, so `columns::set`
    // reads it with `wide()` and not with `integer()`.
    static const TableInfo table{"config",
                                 "ID",
                                 "order by ID asc",
                                 {column<&ConfigRow::ID>("ID", {}, true),
                                  column<&ConfigRow::StoryName>("StoryName", "", true),
                                  column<&ConfigRow::BaseInfoPath>("BaseInfoPath", "", true),
                                  column<&ConfigRow::InfluenceMap>("InfluenceMap", "", true),
                                  column<&ConfigRow::CityThumbMap>("CityThumbMap", "", true),
                                  column<&ConfigRow::ArmyThumbMap>("ArmyThumbMap", "", true),
                                  column<&ConfigRow::StoryOpenning>("StoryOpenning", "", true),
                                  column<&ConfigRow::StoryIntroduction>("StoryIntroduction", "", true),
                                  column<&ConfigRow::InfluenceID>("InfluenceID", "", true),
                                  column<&ConfigRow::MapRows>("MapRows", 0),
                                  column<&ConfigRow::MapColumns>("MapColumns"),
                                  column<&ConfigRow::MapUnitWidth>("MapUnitWidth"),
                                  column<&ConfigRow::MapUnitHeight>("MapUnitHeight"),
                                  column<&ConfigRow::MapX>("MapX"),
                                  column<&ConfigRow::MapY>("MapY"),
                                  column<&ConfigRow::MoveColumns>("MoveColumns", 0),
                                  column<&ConfigRow::MoveRows>("MoveRows", 0),
                                  column<&ConfigRow::MoveUnitWidth>("MoveUnitWidth", 0),
                                  column<&ConfigRow::MoveUnitHeight>("MoveUnitHeight", 0),
                                  column<&ConfigRow::ThumbMapPath>("ThumbMapPath", "", true),
                                  column<&ConfigRow::MapMatrix>("MapMatrix", "", true),
                                  column<&ConfigRow::GameRound>("GameRound"),
                                  column<&ConfigRow::SaveTime>("SaveTime", "", true),
                                  column<&ConfigRow::CityRankFlagPath>("CityRankFlagPath", "", true),
                                  column<&ConfigRow::NoDead>("NoDead", 0),
                                  column<&ConfigRow::Version>("Version", "", true),
                                  column<&ConfigRow::MaskArea>("MaskArea"),
                                  column<&ConfigRow::ShowMask>("ShowMask", 0, true),
                                  column<&ConfigRow::Format>("Format", 0),
                                  column<&ConfigRow::Game>("Game", "", true),
                                  column<&ConfigRow::AutoSave>("AutoSave", 0)}};
    return table;
}

// GameRounds is itself the primary key, so a round has one row at most and a second one for the
// same round is refused.
template <> const TableInfo& tableOf<StatisticsRow>() {
    // Rounds 40, 74 and 75 are loaded as 75, 74, 40. Negative counts, the years before year 1,
    // come last. Apart from the key, the columns may be null and fall back on 0.
    static const TableInfo table{"information_statistics",
                                 "GameRounds",
                                 "order by GameRounds desc",
                                 {column<&StatisticsRow::GameRounds>("GameRounds", 0, true),
                                  column<&StatisticsRow::AllPeople>("AllPeople", 0),
                                  column<&StatisticsRow::PeopleFluctuate>("PeopleFluctuate", 0),
                                  column<&StatisticsRow::AllArmyCount>("AllArmyCount", 0),
                                  column<&StatisticsRow::ArmyCountFluctuate>("ArmyCountFluctuate", 0),
                                  column<&StatisticsRow::AllNormalSoldier>("AllNormalSoldier", 0),
                                  column<&StatisticsRow::NormalSoldierFluctuate>("NormalSoldierFluctuate", 0),
                                  column<&StatisticsRow::AllFoodPerYear>("AllFoodPerYear", 0),
                                  column<&StatisticsRow::FoodPerYearFluctuate>("FoodPerYearFluctuate", 0),
                                  column<&StatisticsRow::AllFood>("AllFood", 0),
                                  column<&StatisticsRow::FoodFluctuate>("FoodFluctuate", 0),
                                  column<&StatisticsRow::AllBusiness>("AllBusiness", 0),
                                  column<&StatisticsRow::BusinessFluctuate>("BusinessFluctuate", 0),
                                  column<&StatisticsRow::AllMoney>("AllMoney", 0),
                                  column<&StatisticsRow::MoneyFluctuate>("MoneyFluctuate", 0)}};
    return table;
}

// Without a key the database lets rows with the same GameRounds stand side by side, and
// InfluenceID tells them apart. The order clause compares nothing but GameRounds, so the order
// among such rows is left open.
template <> const TableInfo& tableOf<AchievementRow>() {
    static const TableInfo table{
        "player_achievement",
        "", // a year may stand there for each power that the player has led
        "order by GameRounds desc",
        {column<&AchievementRow::GameRounds>("GameRounds", 0, true),
         column<&AchievementRow::InfluenceID>("InfluenceID", ""),
         column<&AchievementRow::People>("People", 0), column<&AchievementRow::Soldier>("Soldier", 0),
         column<&AchievementRow::Famous>("Famous", 0), column<&AchievementRow::Offical>("Offical", 0),
         column<&AchievementRow::Credit>("Credit", 0), column<&AchievementRow::AverageAge>("AverageAge", 0),
         column<&AchievementRow::Food>("Food", 0),
         column<&AchievementRow::AverageManagement>("AverageManagement", 0),
         column<&AchievementRow::AverageCulture>("AverageCulture", 0),
         column<&AchievementRow::Attack>("Attack", 0), column<&AchievementRow::Recruit>("Recruit", 0),
         column<&AchievementRow::Family>("Family", 0), column<&AchievementRow::Business>("Business", 0)}};
    return table;
}

// The last `true` sets `numbered`: the database gives out the IDs itself, which is why ID has no
// default. As the key is ID and not GameRounds, one round can have several entries.
template <> const TableInfo& tableOf<ThumbVicissitudeRow>() {
    // Content has no default and may be null, so an entry without a text is not the same as one
    // with an empty text. Entries of the same round have no fixed order among themselves, since ID
    // is not part of the clause.
    static const TableInfo table{"thumb_vicissitude",
                                 "ID",
                                 "order by GameRounds desc",
                                 {column<&ThumbVicissitudeRow::ID>("ID", {}, true),
                                  column<&ThumbVicissitudeRow::GameRounds>("GameRounds", 0),
                                  column<&ThumbVicissitudeRow::Content>("Content")},
                                 true};
    return table;
}

// Built like the table above, but a table of its own with its own numbering: the same ID in both
// does not mean the same event. A column added to one has to be added to the other separately.
template <> const TableInfo& tableOf<InformationVicissitudeRow>() {
    static const TableInfo table{"information_vicissitude",
                                 "ID",
                                 "order by GameRounds desc",
                                 {column<&InformationVicissitudeRow::ID>("ID", {}, true),
                                  column<&InformationVicissitudeRow::GameRounds>("GameRounds", 0),
                                  column<&InformationVicissitudeRow::Content>("Content")},
                                 true};
    return table;
}
