#pragma once
#include "data/rules/RuleTexts.h"

/// The rule tables about troops and battle. Members are named as the columns.

/// A kind of troops.
struct ArmyStyleRow {
    ArmyStyleId ID;
    std::string Style;                              ///< name
    int Attack = 0, NavyAttack = 0, CityAttack = 0; ///< on land, on water, against walls
    int Defense = 0, Blood = 0;                     ///< defence is Defense x Blood x Hurt: none may be 0
    int AttackRange = 0;                            ///< reach in map units: 50 x this + 50
    int Food = 0;                                   ///< for 100 men a day
    double Price = 0;                               ///< a man
    double Hurt = 0;                                ///< share of the losses that become wounded
    double Recover = 0;                             ///< healing points for a wounded man; 0 = never heals
    double Plain = 0, Territory = 0, Water = 0, Swamp = 0, Desert = 0, Grassland = 0, Snowland = 0,
           Invisible = 0; ///< attack factor on that ground
    Amounts Resource;     ///< goods a man
    std::string Introduction;
    /// As players read it: who has more loses fewer men to the same blow. Swordsmen have their 17.
    int toughness() const { return int(Defense * Blood * Hurt / 11.2 + 0.5); }
};

struct ArmyBoatRow {
    BoatId ID;
    std::string Boat; ///< name
    double Speed = 0;
    int Price = 0; ///< the whole boat
    double Attack = 0, Defense = 0;
    Amounts Resource;      ///< for the whole boat
    TextList Introduction; ///< one text a culture, parted by commas
};

struct ArmyFormationRow {
    FormationId ID;
    std::string Name;
    int isShow = 0; ///< above 0: offered for choice
    double Speed = 0;
    double Attack = 0, CityAttack = 0, Defense = 0;
    std::string Introduction;
};

/// Army kinds T1 to T13: field armies, caravans, camps, towers …
struct ArmyTypeRow {
    ArmyTypeId ID;
    std::string Type; ///< name
    int Price = 0;    ///< money to set it up
    int Days = 0;     ///< days that takes
};

struct ArmyStatusRow {
    ArmyStatusId ID;
    std::string Status; ///< name
};

/// A battle skill; what kind of skill an id is stands in the rules.
struct ArmySkillRow {
    SkillId ID;
    std::string Name;
    double Success = 0;                     ///< chance 0 to 1
    int City = 0, Land = 0, Water = 0;      ///< above 0: works there
    IdList<ArmyStyleKind> ArmyStyleID;      ///< troops that can use it; empty = all
    IdList<ArmyStyleKind> ArmyStyle_Skill;  ///< troops that bring it
    IdList<FormationKind> FormationID;      ///< formations that favour it
    double Min = 0, Damage = 0, Max = 0;    ///< leader weaker, up to 50 points stronger, above that
    double SelfMorale = 0, EnemyMorale = 0; ///< signed changes
    double SelfDeadSoldier = 0;             ///< above 0 brings wounded back, below 0 costs men
    double EnemyDeadSoldier = 0;
    int isRange = 0; ///< above 0: also strikes others in reach
    int ExpBuBing = 0, ExpQiBing = 0, ExpGongNu = 0, ExpQiShe = 0, ExpShuiBing = 0, ExpGongCheng = 0,
        ExpMouLue = 0,
        ExpGongYi = 0; ///< experience for the user
    std::string AttackMovie, UnionMovie, TargetMovie, SkillVoice;
    std::string Introduction;
};

/// A line shouted when a battle skill is used.
struct ArmySkillDialogRow {
    int ID = 0;
    SkillId SkillID;
    std::string Content;
};

/// Names offered for armies, in groups.
struct ArmyNameStyleRow {
    std::string ID, Style;
};
struct ArmyNameRow {
    int ID = 0;
    std::string Style; ///< id of the group
    std::string Name;
};
