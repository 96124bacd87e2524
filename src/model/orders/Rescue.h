#pragma once
#include "core/Id.h"
#include <optional>
#include <vector>

class Army;
class City;

/// Other places of this power, the nearest first.
std::vector<City*> nearestOf(InfluenceId power, const City& to);

/// Who besieges a place of ours or will within two weeks.
struct Threat {
    std::vector<const Army*> armies;
    double men = 0, coming = 0; ///< theirs, and ours who are on their way to help
    int falls = 0;              ///< the day on which the place is lost; 0: it holds, or nobody can say
    bool isGrave = false;       ///< a few stragglers are no reason for alarm
    bool wantsHelp = false;     ///< more than is coming
    static Threat to(const City& place);
};

/// Whom a panel may send out from there. A ruler decides alone where he leads his own army: away with it, he
/// holds no court.
std::vector<Army*> armiesToSend(const City& place);

/// The strongest enemy place beside it that would march on so few defenders; null: none would. Neighbours at
/// peace attack as well, but who guards against them all conquers less and loses as much.
const City* lurkingBeside(const City& place, int staying);
/// How many must stay there so that none of them ever comes.
int menToHold(const City& place);
/// The same for whom this army would have to fear where it means to take a place, be it a mine: whoever
/// strikes one has its neighbours after him.
const City* lurkingBeside(const City& prize, const Army& taker);
/// So many men leave it for a place with fewer people, and a neighbour would take it then.
bool isBaredForLess(const City& home, int leaving, const City& goal);

/// Men of another place who reach a threatened one before it falls.
struct Rescue {
    CityId from, to;
    enum Who { Ready, Raised, Convoy } who = Ready; ///< an army, perhaps a new one, or men alone
    ArmyId army;
    int men = 0, days = 0;
    bool baresHome() const; ///< their own place would fall for that one: others go first

    /// Whom this place can spare; the fastest go, for an army marches in days where others take weeks.
    static std::optional<Rescue> proposal(const City& from, const City& to, const Threat& threat);
    /// From the place that has enough of them there first, or at least half of those who are lacking.
    static std::optional<Rescue> proposal(const City& to, const Threat& threat);
    static std::optional<Rescue> proposal(const City& to) { return proposal(to, Threat::to(to)); }
};
