#pragma once
#include "data/rules/RuleTexts.h"

/// The rule tables about powers. Members are named as the columns.

/// An office or title: who may hold it and what it gives him.
struct OfficeRow {
    OfficeId ID;
    TextList Offical; ///< its name, one a culture
    /// 0 civil, 1 military, 2 consort, 3 title of the ruler's sons, 4 queen, 5 crown prince
    int Type = 0;
    IdList<RankKind> StyleID; ///< ranks of power that have it
    int MinControl = 0, MinPower = 0, MinIntelligence = 0, MinKnowledge = 0, MinCredit = 0;
    int ArmyCount = 0; ///< men its holder may lead
    int Income = 0;
    int Honor = 0, Control = 0, Power = 0, Intelligence = 0, Knowledge = 0;
    int ChongFeng = 0, TuJi = 0, FeiShe = 0, KuangNu = 0, TianHuo = 0, MieJue = 0, ZhenShi = 0, HuiTian = 0,
        HuiQiang = 0, FuYan = 0, JuShi = 0, ShenSu = 0, FengRen = 0, BenShou = 0, YuSui = 0, CheMie = 0,
        FuBing = 0, TouXi = 0, FenLiang = 0, XianJing = 0, ShangCai = 0, ShuiKe = 0, RenDe = 0, ShenNong = 0,
        RaoLuan = 0, GongXin = 0, YiShu = 0, JiLi = 0, JunXin = 0, TianJi = 0, ShenGong = 0, TanSuo = 0;
    TextList SoloID; ///< figure of its holder, one a culture
};

/// A power's rank, S1 (emperor) to S12.
struct RankRow {
    RankId ID;
    TextList Style;        ///< the ruler's title, one a culture
    TextList NameStyle;    ///< endings of a state's name
    int ArmyCount = 15000; ///< men the ruler may lead
};

/// A mark that a power wins: a great work under way or done, a deed.
struct PowerEventRow {
    PowerEventId ID;
    std::string Event; ///< a bare noun; sentences are built around it
    std::string Content;
    std::string AchievementName;
    IdList<CityKind> AchievementCity; ///< places that owe the labour
    int isShow = 0;                   ///< above 0: a card in the list of events
};
