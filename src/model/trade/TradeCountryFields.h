#pragma once
#include "core/Id.h"
#include <string>

/// A foreign trading country, off the map.
struct TradeCountryFields {
    CountryId CountryID;        ///< country id
    std::string Name;           ///< country name
    std::string LeaderName;     ///< ruler's name
    std::string LeaderThumb;    ///< ruler's portrait picture path
    int People = 0;             ///< population, 0..999,999,999
    int Area = 0;               ///< area, 0..999,999,999
    std::string SpecialityNeed; ///< comma list of the goods names the country needs
    std::string SpecialitySell; ///< JSON array of goods sold: name, sell, buy, count, capacity, buy_count
    int Money = 0;              ///< money
    int Food = 0;               ///< food
    CultureId CultureID;        ///< culture ("C" code)
    /// development value, 1..999
    int NongGeng = 0, XuMu = 0, GongYi = 0, JunShi = 0, WuQi = 0, YiShu = 0, JianZhu = 0, XueShu = 0,
        ZongJiao = 0, KaiHua = 0, HangHai = 0, YiXue = 0, MinZhong = 0, NongYe = 0, GongYe = 0, ShangYe = 0,
        ChengFang = 0, ZhiAn = 0, MinSheng = 0, ShengYu = 0;
    int Friendly = 0;              ///< friendliness, 0..999,999,999
    std::string LandLine;          ///< name of the land route's drawing on the trade map
    std::string WaterLine;         ///< name of the sea route's drawing on the trade map
    int LandDays = 0;              ///< travel days by land
    std::string NeedCountry;       ///< JSON array of other countries: country, friendly
    int isFriendly = 0;            ///< 1: trade relations are open
    int isLandTrade = 0;           ///< 1: a caravan of ours is on the land route
    int WaterDays = 0;             ///< travel days by sea
    int ArmyCount = 0;             ///< army, 0..999,999,999
    std::string Events;            ///< comma list of the states the country can take
    std::string EventID;           ///< present state E1..E8
    std::string AutoLandBusiness;  ///< JSON standing export order by land: goods name to count
    std::string AutoWaterBusiness; ///< JSON standing export order by sea: goods name to count
    int isWaterTrade = 0;          ///< 1: a caravan of ours is on the sea route
};
