#pragma once
#include "core/Id.h"
#include <unordered_set>
#include <vector>

class City;
class Influence;

/// Which powers come into question for a matter of diplomacy, seen from one power.
enum class Counterparts {
    Unbound = 1, ///< at war or neutral
    Bound,       ///< allies, vassals, overlords, corps
    Others,
    LowerRanks,  ///< that it can threaten: of its own culture only those who don't outrank it
    Neighbours,  ///< unbound ones beside it
    HigherRanks, ///< that it can submit to: of its own culture only those who outrank it
    Promotable,  ///< below the fifth rank
    SameCulture,
    Partners, ///< friends of the place's owner who don't like this power, and don't fight it yet
};
std::vector<Influence*> counterparts(Counterparts kind, const Influence& power, const City* place = nullptr);
/// Who lives beside a power, friend or foe. For a corps there its lord speaks, wherever he lives.
std::unordered_set<InfluenceId> neighboursOf(const Influence& power);
