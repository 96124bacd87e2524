#pragma once
#include "core/Id.h"
#include "data/Filed.h"
#include "data/codes/Powers.h"
#include "model/city/CityExtra.h"
#include <string>

/// A place of the map as the database keeps it.
struct CityFields {
    CityId CityID;    ///< "C" and a number for story places, "CN" and a number for places founded in play
    std::string Name; ///< place name
    std::string Introduction; ///< description text
    InfluenceId InfluenceID;  ///< owning power, empty for none
    HeroId LeaderID;          ///< governing officer, empty for none
    LookId LookID;            ///< place look
    LevelId LevelID;       ///< level L1 undiscovered, L2 empty land, L3..L9 levels one to seven, L10 capital
    int Area = 0;          ///< land area
    int People = 0;        ///< population, 0..6,000,000
    int Tax = 0;           ///< tax rate in per cent
    int NormalSoldier = 0; ///< reserve soldiers, 0..600,000
    int HurtSoldier = 0;   ///< wounded soldiers
    int ArmyCount = 0;     ///< garrison, 0..600,000
    AreaId AreaID;         ///< region (row of the rule table area)
    IdList<ArmyStyleKind> ArmyStyle; ///< troop styles the place can raise, comma list
    IdList<BoatKind> BoatStyle;      ///< boat styles the place can build, comma list
    ArmyStyleId SpecialArmy;         ///< special troop style of the place
    SkillId SpecialSkill;            ///< special skill taught to children of the place
    /// development value, 1..999
    int NongGeng = 0, XuMu = 0, GongYi = 0, JunShi = 0, WuQi = 0, YiShu = 0, JianZhu = 0, XueShu = 0,
        ZongJiao = 0, KaiHua = 0, HangHai = 0, YiXue = 0, MinZhong = 0, NongYe = 0, GongYe = 0, ShangYe = 0,
        ChengFang = 0, ZhiAn = 0, MinSheng = 0, ShengYu = 0;
    int nX = 0;                          ///< map position x
    int nY = 0;                          ///< map position y
    int FoodPrice = 0;                   ///< food price
    CityEventId EventID;                 ///< current city event ("E" code, E2 normal, E3 under attack, ...)
    IdList<CityEventKind> Events;        ///< comma list of event codes the place holds
    BuildingId BuildingID;               ///< building state of the place ("B" code)
    DevelopmentId DevelopmentID;         ///< development policy D1..D5
    IdList<TechnologyKind> TechnologyID; ///< technologies researched ("T" codes), comma list
    IdList<CityKind> NearCity;           ///< comma list of the ids of neighbouring places
    int isRecruitSoldier = 0;            ///< 1: soldiers were recruited this round
    int isModifyTax = 0;                 ///< 1: the tax was changed this year
    int isAutoBusiness = 0;              ///< 1: automatic management on
    int isAutoNormalSoldier = 1;         ///< 1: seasonal recruiting of reserve soldiers on
    CityExtra ExtraContent;              ///< JSON text of the place's extra content; held decoded in memory
    std::string DefaultSpecialArmyIcon;  ///< comma list of the place's title numbers 1..12
    CultureId CultureID{culture::Han};   ///< culture ("C" code)
    CityStore Store;                     ///< JSON text of the goods store: goods name to count and sell
    Filed filed;
};
