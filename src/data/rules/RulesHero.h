#pragma once
#include "data/rules/RuleTexts.h"
#include "model/hero/HeroFields.h"

/// The rule tables about persons. Members are named as the columns.

struct HeroAmbitionRow {
    AmbitionId ID;
    std::string Ambition, Introduction;
};
struct HeroGiftRow {
    GiftId ID;
    std::string Gift, Introduction;
};
struct HeroHealthyRow {
    HealthId ID;
    std::string Healthy;
};
struct HeroIdentityRow {
    IdentityId ID;
    std::string Identity;
};
struct HeroPersonalityRow {
    PersonalityId ID;
    std::string Personality, Introduction;
};
struct HeroQualityRow {
    QualityId ID;
    std::string Quality, Introduction;
};
struct HeroStatusRow {
    HeroStatusId ID;
    std::string Status;
};
/// The 32 special skills by the name of their column.
struct HeroSkillRow {
    std::string ID;
    std::string Skill, Introduction;
};

// Names for people who appear in play.
struct HeroFamilyNameRow {
    int ID = 0;
    CultureId CultureID;
    std::string FamilyName;
};
struct HeroLastNameRow {
    int ID = 0;
    CultureId CultureID;
    std::string Sex = "男";
    std::string LastName;
};
/// First and second half of courtesy names; every first half goes with every second one.
struct HeroName2Row {
    int ID = 0;
    CultureId CultureID;
    std::string Name2, Name3;
};
struct HeroChildNameStyleRow {
    std::string ID, Style;
};
struct HeroChildNameRow {
    int ID = 0;
    std::string Style; ///< id of the group
    std::string Name;
};
/// A scene of a child's education, and what it learns.
struct HeroChildEducationRow {
    int ID = 0;
    std::string Content;
    int ControlExperience = 0, PowerExperience = 0, IntelligenceExperience = 0, KnowledgeExperience = 0;
};

/// A clan.
struct HeroFamilyRow {
    FamilyId ID;
    std::string Family;
    HeroId HeroID; ///< head
    int Friendly = 0;
};

/// A line that a person speaks in a scene. Empty conditions fit everybody.
struct HeroDialogRow {
    int ID = 0;
    std::string Type;             ///< scene
    HeroId HeroID;                ///< a line of his own
    std::string isLeader, isWife; ///< "1", "0" or empty
    std::string Sex;
    IdList<PersonalityKind> Personality;
    IdList<AmbitionKind> Ambition;
    IdList<QualityKind> Quality;
    CultureId CultureID;
    std::string Content;
    std::string AdultVoice, ChildVoice; ///< sounds, from 30 years and below
};
struct HeroDialogSceneRow {
    std::string ID, Scene;
};
/// A scene between a ruler and his consort; a thousand points of experience make one of the ability.
struct HeroWifeDialogRow {
    int ID = 0;
    std::string Dialog;
    int ControlExperience = 0, PowerExperience = 0, IntelligenceExperience = 0, KnowledgeExperience = 0;
};

/// A duel profile: what its bearer gives the army he leads. Factors with 1 neutral.
struct HeroSoloRow {
    SoloId SoloID;
    std::string Name;
    int Sex = 1; ///< 1 man, 0 woman
    std::string Introduction;
    double Attack = 1, NavyAttack = 1, CityAttack = 1, Defense = 1, Morale = 1, Recover = 1,
           CatchPrisoner = 1;
    int Chaos = 0;   ///< above 0: never falls into chaos
    int Excited = 0; ///< above 0: always encouraged
};
struct HeroSoloImageRow {
    SoloId ID;
    std::string SoloPath;
};
/// A battle skill that a duel profile grants.
struct HeroArmySkillRow {
    SoloId Hero;
    SkillId Skill;
};

// Portraits that are put together from layers.
struct HeroIconStyleRow {
    std::string ID;
    TextList Style; ///< layers, the lowest first
    std::string Name;
};
struct HeroIconPathRow {
    int ID = 0;
    std::string Path, Style, Order, Name;
};
struct HeroIconOrderRow {
    std::string ID, Name;
};
struct HeroIconTypeRow {
    std::string ID, Type;
};

/// Somebody who enters the world on a given round. The game gives him an id of his own.
struct HeroShowRow : HeroFields {
    int ShowRound = 0;
};

/// A merit title: how many win it, how they are chosen, and what the realm must be.
struct HeroTitleRow {
    PowerEventId ID; ///< goes into the power's list of markers
    std::string Name;
    std::string Introduction;
    int Count = 0;
    double HeroCredit = 0, HeroControl = 0, HeroPower = 0, HeroIntelligence = 0,
           HeroKnowledge = 0;           ///< weights
    int FriendlyValue = 0;              ///< widest gap to the ruler's affinity
    int HeroAgeMin = 0, HeroAgeMax = 0; ///< years, both included
    IdList<AreaKind> BornPlace, Area;   ///< birth there; one of them held whole
    int InfluenceFamous = 0;
    RankId InfluenceStyle; ///< lowest rank
};
