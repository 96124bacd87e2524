#pragma once
#include "core/Id.h"
#include "model/orders/Rescue.h"
#include <string>
#include <vector>

class City;

/// What a place can be advised to do. Another matter gets its name here, its rule in the file of its subject
/// (and in PlaceNeeds.h), its turn in Counsel.cpp, and its button in screens/city/PlaceAdvice.cpp.
enum class Matter {
    None, ///< there is nothing to order
    // CounselOnWar.cpp
    Rescue, ///< of one of our places by another
    Sally,
    Attack, ///< on the place itself, which isn't ours
    March,  ///< of one army, or of whichever the player chooses
    Raise,
    FillUp,
    Quarter, ///< an army in another place
    Voyage,
    Ally,
    // CounselOnMen.cpp
    Recruit,
    SendMen,
    // CounselOnPeople.cpp
    Summon,
    Transfer,
    Appoint,
    SetPlan, ///< of the governor who is there
    Employ,
    Select,
    Confer,
    // CounselOnGoods.cpp
    BuyFood,
    Discharge,
    SetTaxes,
    BuyGoods,
    SendCaravan,
    VisitMarket,
    Govern,
    Research,
    Search
};

/// Something that a place needs just now, in words, and the order that gives it.
struct Counsel {
    std::string words;
    Matter matter = Matter::None;
    CityId from = {}; ///< where the order is given, be it another place of ours
    CityId to = {};   ///< and where it sends somebody
    ArmyId army = {};
    Rescue::Who who = Rescue::Ready; ///< goes to rescue or to attack
};
/// The most urgent first; never empty. Of a place that isn't ours: who can take it.
std::vector<Counsel> counselFor(const City& city);
