#pragma once
#include "core/Id.h"
#include "data/Filed.h"
#include <string>

/// A treasure or piece of equipment.
struct ItemFields {
    ItemId ItemID;           ///< item id ("I" and a number, or a treasure code)
    std::string Name;        ///< item name
    ItemStyleId StyleID;     ///< item style S1..S5 (which equipment slot)
    InfluenceId InfluenceID; ///< owning power, empty for none
    CityId CityID;           ///< place where the item lies or is stored
    int PositionX = 0;       ///< map position x of an item lying outside cities
    int PositionY = 0;       ///< map position y of an item lying outside cities
    /// 0 in circulation (owned by InfluenceID, or by nobody), 1 hidden in the place CityID, 2 hidden in open
    /// land at PositionX/PositionY, 3 kept for gifts of foreign trade
    int DiscoverType = 0;
    std::string IconPath;     ///< icon picture path
    std::string Introduction; ///< description text
    std::string Effect;       ///< effect text
    int Control = 0;          ///< bonus to Control
    int Power = 0;            ///< bonus to Power
    int Intelligence = 0;     ///< bonus to Intelligence
    int Knowledge = 0;        ///< bonus to Knowledge
    int Honor = 0;            ///< bonus to loyalty
    int Round = 0;            ///< rounds added to the life span (DeathRound) of the officer who carries it
    int ArmyCount = 0;        ///< men added to what the carrying officer can command
    /// special-skill bonus the treasure gives; above 0: it gives the skill
    int ChongFeng = 0, TuJi = 0, FeiShe = 0, KuangNu = 0, TianHuo = 0, MieJue = 0, ZhenShi = 0, HuiTian = 0,
        HuiQiang = 0, FuYan = 0, JuShi = 0, ShenSu = 0, FengRen = 0, BenShou = 0, YuSui = 0, CheMie = 0,
        FuBing = 0, TouXi = 0, FenLiang = 0, XianJing = 0, ShangCai = 0, ShuiKe = 0, RenDe = 0, ShenNong = 0,
        RaoLuan = 0, GongXin = 0, YiShu = 0, JiLi = 0, JunXin = 0, TianJi = 0, ShenGong = 0, TanSuo = 0;
    int isShow = 0;      ///< above 0: the item has been found
    int Probability = 0; ///< chance of finding the item
    Filed filed;
};
