#pragma once
#include "data/rules/RuleTexts.h"

/// The rule tables about what happens: orders under way, finds, dated history. Members are named as the
/// columns.

struct ActionStyleRow {
    ActionStyleId ID;
    std::string Style; ///< name; a verb phrase for works
};

/// A find during an order in a place. The id, E1 to E28, says what it does.
struct SearchEventRow {
    std::string ID;
    int BeginRound = 0, EndRound = 0;
    CityId Position;        ///< only there
    TextList Season, Scene; ///< only then; each code is followed by a comma
    double Probability = 0; ///< 0 to 100
    std::string EventTitle;
    TextList EventImage; ///< one a culture
    int isOption = 0;    ///< above 0: the player chooses
    /// Question, text after accepting, text after declining, parted by "/#/". Who asks "this or that?" has
    /// two more, which are the answers.
    std::string Dialog;
    std::string RoleName;
    TextList RoleImage; ///< one a culture
};
/// The same for parties in the open land.
struct LandEventRow {
    std::string ID;
    int PositionX = 0, PositionY = 0;
    int BeginRound = 0, EndRound = 0;
    TextList Season;
    double Probability = 0;
    std::string EventTitle;
    TextList EventImage;
    int isOption = 0;
    std::string Dialog, RoleName;
    TextList RoleImage;
};
struct EventRow {
    std::string ID, Event;
};

/// Two officers meet their hour: tried once, on its round. Empty conditions ask for nothing.
struct HeroEventRow {
    std::string ID;
    int GameRound = 0;
    HeroId ActiveHero, TargetHero;
    OfficeId ActiveHeroOffical, TargetHeroOffical;
    HealthId ActiveHeroHealth, TargetHeroHealth;
    CityId ActiveHeroCity, TargetHeroCity;
    InfluenceId ActiveHeroInfluence, TargetHeroInfluence;
    Effects Effect;
    std::string Name, Content, Image; ///< the page that tells of it
};

/// A campaign that history dates.
struct AttackEventRow {
    std::string ID;
    int GameRound = 0;
    InfluenceId FromInfluence, TargetInfluence; ///< no target power: whoever holds the city
    CityId FromCity, TargetCity;
    AttackArmies Army;
    AttackCost Cost;
    std::string Path;                 ///< route as cells, or empty
    std::string Name, Content, Image; ///< the page that tells of it
};
