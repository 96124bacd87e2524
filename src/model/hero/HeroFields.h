#pragma once
#include "core/Id.h"
#include "data/Filed.h"
#include "data/codes/Powers.h"
#include "model/hero/HeroExtra.h"
#include <string>

/// A person as the database keeps him.
struct HeroFields {
    /// "H" and a number for story officers, "N" and a number for officers created in play, "T" and the editor
    /// id for player-made officers
    HeroId HeroID;
    std::string FamilyName;   ///< family name; the shown name is FamilyName followed by Name
    std::string Name;         ///< given name
    std::string Name2;        ///< second name
    std::string Name3;        ///< the person's title, empty for none
    int BirthRound = 0;       ///< round of birth
    int DeathRound = 0;       ///< round of natural death
    std::string Place;        ///< name of the place of birth
    std::string Introduction; ///< biography text
    HeroId ParentID;          ///< id of the father, empty for none
    HeroId MotherID;          ///< id of the mother, empty for none
    std::string Sex = "男";   ///< "男" or "女"
    int Income = 0;           ///< base pay
    HealthId HealthyID;       ///< H1 child, H2 living adult, H3 dead
    HeroExtra ExtraContent;   ///< JSON text of the officer's extra content; held decoded in memory
    std::string IconPath;     ///< small portrait picture path
    std::string ThumbPath;    ///< portrait description (JSON, thumb array)
    /// id of the officer's solo profile (a row of the rule table hero_solo; S1..S7 are the common profiles)
    SoloId SoloID;
    InfluenceId InfluenceID;        ///< power the officer serves, empty for none
    int ControlExperience = 0;      ///< experience towards Control
    int Control = 0;                ///< attribute, 1..150
    int PowerExperience = 0;        ///< experience towards Power
    int Power = 0;                  ///< attribute, 1..150
    int IntelligenceExperience = 0; ///< experience towards Intelligence
    int Intelligence = 0;           ///< attribute, 1..150
    int KnowledgeExperience = 0;    ///< experience towards Knowledge
    int Knowledge = 0;              ///< attribute, 1..150
    /// what his condition keeps from each ability while it lasts; high spirits add, below 0
    int ControlLost = 0, PowerLost = 0, IntelligenceLost = 0, KnowledgeLost = 0;
    int Credit = 0;              ///< merit, at least 0
    OfficeId OfficalID;          ///< office held ("O" code), empty for none
    HeroStatusId StatusID;       ///< status ("S" code, S1..S6)
    IdentityId IdentityID;       ///< identity I1..I7
    int Honor = 0;               ///< loyalty, 0..100
    int Friendly = 0;            ///< friendliness, 0..999
    int ArmyCount = 0;           ///< men the officer can command, at least 0
    FamilyId FamilyID;           ///< clan
    PersonalityId PersonalityID; ///< personality P1..P4
    AmbitionId AmbitionID;       ///< ambition A1..A5
    GiftId GiftID;               ///< gift G1..G5
    QualityId QualityID;         ///< quality Q1..Q5
    CityId Position;             ///< id of the map place where the person is, empty when at none
    /// troop skill
    int BuBing = 0, QiBing = 0, GongNu = 0, QiShe = 0, ShuiBing = 0, GongCheng = 0, MouLue = 0, GongYi = 0;
    /// special skill; above 0: the officer has it
    int ChongFeng = 0, TuJi = 0, FeiShe = 0, KuangNu = 0, TianHuo = 0, MieJue = 0, ZhenShi = 0, HuiTian = 0,
        HuiQiang = 0, FuYan = 0, JuShi = 0, ShenSu = 0, FengRen = 0, BenShou = 0, YuSui = 0, CheMie = 0,
        FuBing = 0, TouXi = 0, FenLiang = 0, XianJing = 0, ShangCai = 0, ShuiKe = 0, RenDe = 0, ShenNong = 0,
        RaoLuan = 0, GongXin = 0, YiShu = 0, JiLi = 0, JunXin = 0, TianJi = 0, ShenGong = 0, TanSuo = 0;
    ItemId BingShu;                    ///< item id in the first of six equipment slots, empty for none
    ItemId BingQi;                     ///< item id in the second equipment slot
    ItemId JingShu;                    ///< item id in the third equipment slot
    ItemId ShiShu;                     ///< item id in the fourth equipment slot
    ItemId WuPin1;                     ///< item id in the fifth equipment slot
    ItemId WuPin2;                     ///< item id in the sixth equipment slot
    CultureId CultureID{culture::Han}; ///< culture ("C" code)
    int isAction = 0;                  ///< 1: the officer has acted this round
    int isShow = 0;                    ///< above 0: the person is in play
    Filed filed;
};
