/*
 * Ties the fields of cities, their goods, city data and map tiles to columns of the database. Each
 * specialization of tableOf hands out one description with the table's name, the name of its id
 * column, an ordering clause and the columns, so that a caller needs only the record type to get
 * the layout. The descriptions share no state and may be asked for in any order. In each column
 * the compiler checks the member pointer, while nothing at compile time compares the quoted name
 * with the database.
 */
#include "data/Columns.h"
#include "data/GameRows.h"
#include "model/city/CityFields.h"
#include "model/goods/SpecialityFields.h"

// A bare declaration is enough, because City only selects the table here; the member pointers
// belong to CityFields, whose header is included.
class City;
class Speciality;

// Field and column names agree except in four places: CityID is stored as ID, nX and nY as
// PositionX and PositionY, and ExtraContent as DefaultLeaderIcon. Renaming a field in C++
// therefore needs a change to the pointer only; changing the quoted name would ask the database
// for another column.
template <> const TableInfo& tableOf<City>() {
    // Tax is the only column that names its stored type, Real; FoodPrice and the other numbers
    // name none. Among the flags isAutoNormalSoldier has 1 as its default and the others 0. The
    // third argument doesn't follow from the type: isModifyTax has it, the other flags don't, and
    // neither do the two icon columns at the end. A new column has to settle each of these for
    // itself.
    static const TableInfo table{"city",
                                 "ID",
                                 "order by ID asc",
                                 {column<&CityFields::CityID>("ID", {}, true),
                                  column<&CityFields::Name>("Name", "", true),
                                  column<&CityFields::Introduction>("Introduction", "", true),
                                  column<&CityFields::InfluenceID>("InfluenceID", "", true),
                                  column<&CityFields::LeaderID>("LeaderID", "", true),
                                  column<&CityFields::LookID>("LookID", "", true),
                                  column<&CityFields::LevelID>("LevelID", "", true),
                                  column<&CityFields::Area>("Area", 0),
                                  column<&CityFields::People>("People", 0),
                                  column<&CityFields::Tax, StoredColumn::Real>("Tax", 0),
                                  column<&CityFields::NormalSoldier>("NormalSoldier", 0),
                                  column<&CityFields::HurtSoldier>("HurtSoldier", 0),
                                  column<&CityFields::ArmyCount>("ArmyCount", 0),
                                  column<&CityFields::AreaID>("AreaID", "", true),
                                  column<&CityFields::ArmyStyle>("ArmyStyle", "", true),
                                  column<&CityFields::BoatStyle>("BoatStyle", "", true),
                                  column<&CityFields::SpecialArmy>("SpecialArmy", "", true),
                                  column<&CityFields::SpecialSkill>("SpecialSkill", "", true),
                                  column<&CityFields::NongGeng>("NongGeng", 0),
                                  column<&CityFields::XuMu>("XuMu", 0),
                                  column<&CityFields::GongYi>("GongYi", 0),
                                  column<&CityFields::JunShi>("JunShi", 0),
                                  column<&CityFields::WuQi>("WuQi", 0),
                                  column<&CityFields::YiShu>("YiShu", 0),
                                  column<&CityFields::JianZhu>("JianZhu", 0),
                                  column<&CityFields::XueShu>("XueShu", 0),
                                  column<&CityFields::ZongJiao>("ZongJiao", 0),
                                  column<&CityFields::KaiHua>("KaiHua", 0),
                                  column<&CityFields::HangHai>("HangHai", 0),
                                  column<&CityFields::YiXue>("YiXue", 0),
                                  column<&CityFields::MinZhong>("MinZhong", 0),
                                  column<&CityFields::NongYe>("NongYe", 0),
                                  column<&CityFields::GongYe>("GongYe", 0),
                                  column<&CityFields::ShangYe>("ShangYe", 0),
                                  column<&CityFields::ChengFang>("ChengFang", 0),
                                  column<&CityFields::ZhiAn>("ZhiAn", 0),
                                  column<&CityFields::MinSheng>("MinSheng", 0),
                                  column<&CityFields::ShengYu>("ShengYu", 0),
                                  column<&CityFields::nX>("PositionX", 0),
                                  column<&CityFields::nY>("PositionY", 0),
                                  column<&CityFields::FoodPrice>("FoodPrice", 0),
                                  column<&CityFields::EventID>("EventID", "", true),
                                  column<&CityFields::Events>("Events", "", true),
                                  column<&CityFields::BuildingID>("BuildingID", "", true),
                                  column<&CityFields::DevelopmentID>("DevelopmentID", "", true),
                                  column<&CityFields::TechnologyID>("TechnologyID", "", true),
                                  column<&CityFields::NearCity>("NearCity", "", true),
                                  column<&CityFields::isRecruitSoldier>("isRecruitSoldier", 0),
                                  column<&CityFields::isModifyTax>("isModifyTax", 0, true),
                                  column<&CityFields::isAutoBusiness>("isAutoBusiness", 0),
                                  column<&CityFields::isAutoNormalSoldier>("isAutoNormalSoldier", 1),
                                  column<&CityFields::ExtraContent>("DefaultLeaderIcon", ""),
                                  column<&CityFields::DefaultSpecialArmyIcon>("DefaultSpecialArmyIcon", ""),
                                  column<&CityFields::CultureID>("CultureID", "C1", true),
                                  column<&CityFields::Store>("Store", "", true)}};
    // The description is built on the first call and lives until the program ends, so callers may
    // keep the reference.
    return table;
}

// The record's own id is stored as ID, while CityID is an ordinary column beside it. Both are ids,
// and mixing them up would still compile if their fields had the same type.
template <> const TableInfo& tableOf<Speciality>() {
    static const TableInfo table{
        "city_speciality",
        "ID",
        "order by ID asc",
        {column<&SpecialityFields::SpecialityID>("ID", {}, true),
         column<&SpecialityFields::Name>("Name", "", true), column<&SpecialityFields::Count>("Count", 0),
         column<&SpecialityFields::Buy>("Buy", 0), column<&SpecialityFields::Sell>("Sell", 0),
         column<&SpecialityFields::IconPath>("IconPath", "", true),
         column<&SpecialityFields::Introduction>("Introduction", "", true),
         column<&SpecialityFields::CityID>("CityID", "", true),
         column<&SpecialityFields::Capacity>("Capacity", 0),
         column<&SpecialityFields::Upgrade>("Upgrade", 0)}};
    return table;
}

template <> const TableInfo& tableOf<CityDataRow>() {
    // Here the id column is CityID itself, not ID as in the other tables of this file. The default
    // of Content is the literal word EMPTYSTRING, so a comparison with an empty text doesn't
    // recognise it.
    static const TableInfo table{"city_data",
                                 "CityID",
                                 "",
                                 {column<&CityDataRow::CityID>("CityID", {}, true),
                                  column<&CityDataRow::Content>("Content", "EMPTYSTRING")}};
    return table;
}

template <> const TableInfo& tableOf<MapTileRow>() {
    // The id has the number 0 as its default, where cities and goods leave the value to the
    // parameter's type with {}.
    static const TableInfo table{
        "map",
        "ID",
        "order by ID asc",
        {column<&MapTileRow::ID>("ID", 0, true), column<&MapTileRow::MapPath>("MapPath", "", true)}};
    return table;
}
