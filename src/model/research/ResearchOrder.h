#pragma once
#include "core/Id.h"
#include "model/orders/Outcome.h"
#include <span>
#include <string>
#include <vector>

class City;
class Hero;
struct CityTechnologyRow;

/// A place learns a technology: at once, for money and sometimes goods, through somebody who can search.
struct ResearchOrder {
    static constexpr int AMOUNT = 100; ///< of each good that is used up

    CityId city;
    TechnologyId technology;
    HeroId officer;

    /// The first on the board that the place could learn, unless one is named, with the best man for it.
    static ResearchOrder proposal(const City& city, TechnologyId technology = {});
    /// Who can research it there now: the most skilled first, and among equals the least learned, so that the
    /// others stay free for harder ones.
    static std::vector<Hero*> researchers(const City& city, const CityTechnologyRow& technology);
    static std::vector<std::string> goodsFor(TechnologyId technology);

    const CityTechnologyRow* row() const;
    int stockOf(const std::string& good) const; ///< in all places of the power
    std::string refusal() const;
    bool isWorthwhile() const; ///< it can be done, for a thousandth of the treasury
    Outcome carryOut() const;  ///< its words tell who or what gained by it
};
