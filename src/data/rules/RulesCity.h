#pragma once
#include "data/rules/RuleTexts.h"

/// The rule tables about places, goods and the map. Members are named as the columns.

/// A region of the realm.
struct AreaRow {
    AreaId ID;
    std::string Area;  ///< name
    int Ripe = 1;      ///< harvests a year, 1 to 3
    TextList Reigning; ///< state names offered to a power that holds the whole region
};

struct CultureRow {
    CultureId ID;
    std::string Culture; ///< name
};

/// What a place is: city, port, pass, mine …
struct CityLookRow {
    LookId ID;
    std::string Level; ///< name of the kind
    std::string IconPath;
    int MaxFrame = 0; ///< highest picture number
};

/// How far a place has come, and what the player's city of the level below must gather for it.
struct CityLevelRow {
    LevelId ID;
    std::string Name;
    int Frame = 0; ///< picture number; above 1 the place can be opened
    int Boom = 0;  ///< prosperity
    Needs Need;
};

/// A place's state: flood, harvest … with the factors it brings. 1 changes nothing.
struct CityEventRow {
    CityEventId ID;
    std::string Event; ///< name
    int EventFrame = 0;
    double MinZhong = 1, NongYe = 1, GongYe = 1, ShangYe = 1, ChengFang = 1, ZhiAn = 1, MinSheng = 1,
           ShengYu = 1;
    double People = 1, Food = 1, Money = 1;
};

struct CityBuildingRow {
    BuildingId ID;
    std::string ViewPath; ///< animated picture of the place seen from near
    std::string Name;
};

struct CityDevelopmentRow {
    std::string ID; ///< D1 to D5
    std::string Development;
};

struct CityTitleRow {
    std::string ID;
    CityId CityID;
    std::string Title;
};

/// A technology: what it costs, who can research it, what must be known before, and what its city gains.
struct CityTechnologyRow {
    TechnologyId ID;
    std::string Name;
    int Money = 0;
    int Knowledge = 0;                ///< least knowledge of the researcher
    IdList<TechnologyKind> Condition; ///< an empty one can never be researched
    int NongGeng_City = 0, XuMu_City = 0, GongYi_City = 0, JunShi_City = 0, WuQi_City = 0, YiShu_City = 0,
        JianZhu_City = 0, XueShu_City = 0, ZongJiao_City = 0, KaiHua_City = 0, HangHai_City = 0,
        YiXue_City = 0;
    std::string Introduction;
};

/// Names offered for new places, in groups.
struct CityNameStyleRow {
    std::string ID, Style;
};
struct CityNameRow {
    int ID = 0;
    std::string Style; ///< id of the group
    std::string Name;
};

/// A relay station, founded beside its host when a game opens.
struct CityStationRow {
    CityId ID; ///< of the station's place
    std::string Name;
    CityId CityID;      ///< host
    int nX = 0, nY = 0; ///< offset from the host
};

/// A good as the realm knows it: picture, kind, and the materials that stand in for one unit.
struct SpecialityIconRow {
    std::string Name; ///< key
    std::string IconPath;
    std::string StyleID;
    Amounts Resource;
};
struct SpecialityStyleRow {
    std::string ID, Style;
};

struct ItemStyleRow {
    ItemStyleId ID;
    std::string Style; ///< name
};

/// Moving scenery on the map.
struct ViewRow {
    int ID = 0; ///< lower ones lie on top
    std::string Path;
    int PositionX = 0, PositionY = 0;
    int Probability = 100;
    std::string Click;             ///< played when it is tapped; empty = it can't be
    IdList<PowerEventKind> Events; ///< shown only while the power holds one of these; empty = always
};

/// A known road from one place to another: "3,5_4,5_5,6".
struct PathRow {
    std::string ID; ///< both places' ids, "C12C34"
    std::string Path;
};
