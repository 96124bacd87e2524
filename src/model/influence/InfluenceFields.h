#pragma once
#include "core/Id.h"
#include "data/codes/Powers.h"
#include <string>

/// A power as the database keeps it.
struct InfluenceFields {
    InfluenceId InfluenceID;   ///< power id ("C" and a number)
    std::string InfluenceName; ///< power name
    std::string FlagName;      ///< character shown on the power's flag
    HeroId LeaderID;           ///< ruling officer
    HeroId CounsellorID;       ///< counsellor officer, empty for none
    RankId StyleID;            ///< rank S1 emperor (highest) .. S12
    int Famous = 0;            ///< fame, at least 0
    int Money = 0;             ///< treasury, at most 999,999,999
    int Food = 0;              ///< granary, at most 999,999,999
    int FoodPrice = 0;         ///< food price
    std::string TextColor;     ///< colour of the power's texts
    std::string Color;         ///< colour of the power on the map
    int isFoodBusiness = 0;    ///< 1: food trade on
    int isSelectGenius = 0;    ///< 1: the talent-selection policy is on
    int isShow = 0;            ///< above 0: the power is still in the game
    /// trainings ordered so far; each raises the cost of the next by the factor 1.25
    int CityTrainingCount = 0;
    CultureId CultureID{culture::Han}; ///< culture ("C" code)
    int BuyFoodCount = 0;              ///< food-purchase counter
    int Selectable = 1;                ///< 1: the player may choose this power
    IdList<PowerEventKind> Events;     ///< comma list of event codes the power holds
};
