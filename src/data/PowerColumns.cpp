/*
 * Ties the fields of powers, their leagues, the trade countries with their trade records, and the
 * development rows to columns of the database. Each specialization of tableOf returns one fixed
 * description: the table's name, its id column, an ordering clause and the list of columns. The
 * record type alone chooses the description, so a caller can treat these tables alike. None of
 * them depends on another or on earlier calls. A field is bound by a member pointer, a column by
 * its quoted name, and the two may differ.
 */
#include "data/Columns.h"
#include "data/GameRows.h"
#include "model/influence/InfluenceFields.h"
#include "model/trade/TradeCountryFields.h"

// Only the names are needed to choose a specialization; the fields come from InfluenceFields and
// TradeCountryFields, so the full classes needn't be included.
class Influence;
class TradeCountry;

// InfluenceID is the one field stored under another name, ID. InfluenceName keeps its long form in
// the database too, unlike the names of cities and trade countries, which are stored as Name.
template <> const TableInfo& tableOf<Influence>() {
    // The defaults aren't uniform. StyleID has the text "0", while Famous and the other amounts
    // have the number 0. Selectable has 1, but isShow and the remaining flags have 0. CultureID
    // has "C1", the same as the column of that name for cities, so whoever changes one should look
    // at the other.
    static const TableInfo table{"influence",
                                 "ID",
                                 "order by ID asc",
                                 {column<&InfluenceFields::InfluenceID>("ID", {}, true),
                                  column<&InfluenceFields::InfluenceName>("InfluenceName", "", true),
                                  column<&InfluenceFields::FlagName>("FlagName", ""),
                                  column<&InfluenceFields::LeaderID>("LeaderID", "", true),
                                  column<&InfluenceFields::CounsellorID>("CounsellorID", "", true),
                                  column<&InfluenceFields::StyleID>("StyleID", "0", true),
                                  column<&InfluenceFields::Famous>("Famous", 0),
                                  column<&InfluenceFields::Money>("Money", 0),
                                  column<&InfluenceFields::Food>("Food", 0),
                                  column<&InfluenceFields::FoodPrice>("FoodPrice", 0),
                                  column<&InfluenceFields::TextColor>("TextColor", "", true),
                                  column<&InfluenceFields::Color>("Color", "", true),
                                  column<&InfluenceFields::isFoodBusiness>("isFoodBusiness", 0),
                                  column<&InfluenceFields::isSelectGenius>("isSelectGenius", 0),
                                  column<&InfluenceFields::isShow>("isShow", 0),
                                  column<&InfluenceFields::CityTrainingCount>("CityTrainingCount", 0),
                                  column<&InfluenceFields::CultureID>("CultureID", "C1", true),
                                  column<&InfluenceFields::BuyFoodCount>("BuyFoodCount", 0),
                                  column<&InfluenceFields::Selectable>("Selectable", 1, true),
                                  column<&InfluenceFields::Events>("Events", "", true)}};
    // A function-local static is initialised once, even when several threads make the first call
    // together, and the reference stays good until the program ends.
    return table;
}

// One row holds a pair of powers in two columns of equal standing. Nothing in this layout says
// which of them comes first or keeps the same pair from appearing again the other way round, so
// code that looks for a pair can't take either from here.
template <> const TableInfo& tableOf<LeagueRow>() {
    // The id's default is the text "0", not a number. isLeague and Attached are two separate
    // numbers, and both have 0 as their default, so a row can exist with neither set.
    static const TableInfo table{
        "influence_league",
        "ID",
        "order by ID asc",
        {column<&LeagueRow::ID>("ID", "0", true), column<&LeagueRow::InfluenceID1>("InfluenceID1", "", true),
         column<&LeagueRow::InfluenceID2>("InfluenceID2", "", true),
         column<&LeagueRow::Friendly>("Friendly", 0), column<&LeagueRow::BeginRound>("BeginRound", 0),
         column<&LeagueRow::Rounds>("Rounds", 0), column<&LeagueRow::isLeague>("isLeague", 0),
         column<&LeagueRow::Attached>("Attached", 0)}};
    return table;
}

// Many columns share their names with those of cities, but the two lists are kept apart: a column
// added to one doesn't appear in the other, and their settings differ. Here only the id has the
// third argument, whereas for cities many texts have it as well.
template <> const TableInfo& tableOf<TradeCountry>() {
    // Eleven columns give no default: People, Area, Money, Food, JunShi, YiShu, KaiHua, NongYe,
    // GongYe, ShangYe and Friendly. Their neighbours, such as NongGeng, give 0, so the missing
    // value is easily overlooked when a line is copied. Land and water trade have four columns
    // each, a line, days, a flag and an automatic business; they stand scattered, with
    // isWaterTrade at the very end. Friendly and isFriendly are different columns, and only the
    // second has a default.
    static const TableInfo table{"trade_country",
                                 "ID",
                                 "order by ID asc",
                                 {column<&TradeCountryFields::CountryID>("ID", {}, true),
                                  column<&TradeCountryFields::Name>("Name", ""),
                                  column<&TradeCountryFields::LeaderName>("LeaderName", ""),
                                  column<&TradeCountryFields::LeaderThumb>("LeaderThumb", ""),
                                  column<&TradeCountryFields::People>("People"),
                                  column<&TradeCountryFields::Area>("Area"),
                                  column<&TradeCountryFields::SpecialityNeed>("SpecialityNeed", ""),
                                  column<&TradeCountryFields::SpecialitySell>("SpecialitySell", ""),
                                  column<&TradeCountryFields::Money>("Money"),
                                  column<&TradeCountryFields::Food>("Food"),
                                  column<&TradeCountryFields::CultureID>("CultureID", ""),
                                  column<&TradeCountryFields::NongGeng>("NongGeng", 0),
                                  column<&TradeCountryFields::XuMu>("XuMu", 0),
                                  column<&TradeCountryFields::GongYi>("GongYi", 0),
                                  column<&TradeCountryFields::JunShi>("JunShi"),
                                  column<&TradeCountryFields::WuQi>("WuQi", 0),
                                  column<&TradeCountryFields::YiShu>("YiShu"),
                                  column<&TradeCountryFields::JianZhu>("JianZhu", 0),
                                  column<&TradeCountryFields::XueShu>("XueShu", 0),
                                  column<&TradeCountryFields::ZongJiao>("ZongJiao", 0),
                                  column<&TradeCountryFields::KaiHua>("KaiHua"),
                                  column<&TradeCountryFields::HangHai>("HangHai", 0),
                                  column<&TradeCountryFields::YiXue>("YiXue", 0),
                                  column<&TradeCountryFields::MinZhong>("MinZhong", 0),
                                  column<&TradeCountryFields::NongYe>("NongYe"),
                                  column<&TradeCountryFields::GongYe>("GongYe"),
                                  column<&TradeCountryFields::ShangYe>("ShangYe"),
                                  column<&TradeCountryFields::ChengFang>("ChengFang", 0),
                                  column<&TradeCountryFields::ZhiAn>("ZhiAn", 0),
                                  column<&TradeCountryFields::MinSheng>("MinSheng", 0),
                                  column<&TradeCountryFields::ShengYu>("ShengYu", 0),
                                  column<&TradeCountryFields::Friendly>("Friendly"),
                                  column<&TradeCountryFields::LandLine>("LandLine", ""),
                                  column<&TradeCountryFields::WaterLine>("WaterLine", ""),
                                  column<&TradeCountryFields::LandDays>("LandDays", 0),
                                  column<&TradeCountryFields::NeedCountry>("NeedCountry", ""),
                                  column<&TradeCountryFields::isFriendly>("isFriendly", 0),
                                  column<&TradeCountryFields::isLandTrade>("isLandTrade", 0),
                                  column<&TradeCountryFields::WaterDays>("WaterDays", 0),
                                  column<&TradeCountryFields::ArmyCount>("ArmyCount", 0),
                                  column<&TradeCountryFields::Events>("Events", ""),
                                  column<&TradeCountryFields::EventID>("EventID", ""),
                                  column<&TradeCountryFields::AutoLandBusiness>("AutoLandBusiness", ""),
                                  column<&TradeCountryFields::AutoWaterBusiness>("AutoWaterBusiness", ""),
                                  column<&TradeCountryFields::isWaterTrade>("isWaterTrade", 0)}};
    return table;
}

template <> const TableInfo& tableOf<TradeRecordRow>() {
    // The id is given {}, which leaves its value to the parameter's type, unlike the text "0" for
    // leagues and the number 0 for development rows. CountryID is a column of its own and not the
    // row's id, so one country can have many records.
    static const TableInfo table{
        "trade_country_record",
        "ID",
        "order by ID asc",
        {column<&TradeRecordRow::ID>("ID", {}, true), column<&TradeRecordRow::CountryID>("CountryID", ""),
         column<&TradeRecordRow::GameRounds>("GameRounds", 0), column<&TradeRecordRow::Total>("Total", 0),
         column<&TradeRecordRow::Gain>("Gain", 0), column<&TradeRecordRow::Line>("Line", 0),
         column<&TradeRecordRow::Mode>("Mode", 0)}};
    return table;
}

template <> const TableInfo& tableOf<DevelopmentRow>() {
    // All three columns have the third argument, GameRounds among them, although the trade records
    // have a GameRounds without it. Equal names in two tables therefore don't mean equal settings.
    // The id's default is a number here, so a line taken over from the league table with its "0"
    // would bring a text instead.
    static const TableInfo table{"influence_development",
                                 "ID",
                                 "",
                                 {column<&DevelopmentRow::ID>("ID", 0, true),
                                  column<&DevelopmentRow::GameRounds>("GameRounds", 0, true),
                                  column<&DevelopmentRow::Content>("Content", "", true)}};
    return table;
}
