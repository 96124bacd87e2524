#pragma once
#include "core/Id.h"
#include "model/orders/Outcome.h"
#include <string>
#include <vector>

class City;
class Hero;

/// Officers of a place go and serve in another of the same power.
struct TransferOrder {
    CityId from, to;
    std::vector<HeroId> officers;

    /// Those who might take the place from their ruler go to where he lives. Else to a city without a
    /// governor, which needs somebody most, the best who has no post here; else to the one with the fewest
    /// officials, whom the player chooses.
    static TransferOrder proposal(const City& city);
    static std::vector<Hero*> offered(const City& city);
    static std::string refusalAt(const City& city);
    int days() const; ///< until the last one is there
    std::string refusal() const;
    Outcome carryOut() const;
};

/// Nobody counts on him where he is: others can lead its men, and he wasn't called, sent or appointed in the
/// last two months.
bool isToSpare(const Hero& official);
void letSettle(const Hero& official); ///< he has been

/// Officials come here from wherever they are, also those on a journey and those of whom nobody knows where
/// they are. Nobody leaves an army, an embassy or a transport for it.
struct SummonsOrder {
    CityId to;
    std::vector<HeroId> officers;

    static std::vector<Hero*> offered(const City& city);
    static std::string refusalAt(const City& city);
    /// Who could come and lead its men, where nobody can; null: none is needed, or none can be spared.
    static const Hero* generalFor(const City& city);
    /// Such a general, or the nearest who has time, leaves no post and no place empty, and won't take this
    /// one from his ruler, first of those who are to spare; else the player chooses.
    static SummonsOrder proposal(const City& city);
    int days(const Hero& officer) const;
    int days() const; ///< until the last one is here
    std::string refusal() const;
    Outcome carryOut() const;
};
