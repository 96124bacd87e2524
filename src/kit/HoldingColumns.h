#pragma once
#include "kit/SortedList.h"
#include "model/hero/HeroExtra.h"

/// What somebody owns in one place: a line of the lists of property.
struct HoldingLine {
    HeroId owner;
    CityId place;
    Property owned;
};
std::vector<HoldingLine> holdingsOf(const Hero& owner); ///< place by place, whoever holds it now
std::vector<HoldingLine> holdingsIn(CityId place);      ///< of everybody who is in the game

enum class HoldingsBy { Place, Owner };
/// The place or the owner, then money, houses, land, servants and household.
std::vector<Column<HoldingLine>> holdingColumns(HoldingsBy first);
