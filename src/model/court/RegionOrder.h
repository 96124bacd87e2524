#pragma once
#include "core/Id.h"
#include "model/orders/Outcome.h"
#include <vector>

class Hero;
struct AreaRow;
struct OfficeRow;

/// "封疆大臣": an official who attends gets the title of a region that the power holds whole. It costs
/// nothing; who held it before loses it.
struct RegionOrder {
    AreaId region;
    HeroId official;

    static std::vector<const AreaRow*> regions();
    static Hero* holder(AreaId region);
    static std::vector<Hero*> officials(); ///< who is free, but for the ruler
    static RegionOrder proposal();         ///< a region without a holder, and the most deserving man
    static std::string nameOf(const OfficeRow& title);
    const OfficeRow* title() const; ///< null while no region with a title is chosen

    std::string refusal() const;
    Outcome carryOut() const;
};
