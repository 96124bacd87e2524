#pragma once
#include "core/Distance.h"
#include "model/army/ArmyFields.h"
#include "model/city/City.h"
#include <optional>

/// What all armies that computer powers send out have in common: who leads them, and how they set off.

struct Officers {
    Hero *leader = nullptr, *lieutenant = nullptr, *counsellor = nullptr;
};

/// Puts free officers together in threes, the largest commands first. `belowControl`: who commands better
/// stands second to nobody. By profile: famous fighters go first.
std::vector<Officers> groupOfficers(std::vector<Hero*> free, int belowControl, bool byProfile);

/// Puts a drafted army under its officers and names it after the leader, who lifts its spirits.
void setOfficers(Army& draft, const Officers& officers);

/// A person made for a post becomes real. Null when he can't be filed.
Hero* settle(const Hero& draft);
/// The same, and he serves the place's power there.
Hero* enlist(const Hero& draft, const City& place);

/// Files a drafted army; its officers remember their posts under the name of the power ("无" without one).
/// Null when it can't be.
Army* raise(const Army& draft, const Influence* power);
/// In the lives of those who didn't have their post in the army `before`.
void rememberPosts(const Army& army, const Influence* power, const ArmyFields& before = {});

/// Men of the garrison join an army that stands in the place. False, and nothing changed, when they can't.
bool topUp(City& place, Army& army, int men, City::Composition mode);
/// A new army from the garrison, under these officers.
Army* raiseFromGarrison(City& place, const Officers& officers, int men, City::Composition mode);

/// Men of a place who travel to another as an order, under an officer or, without one, by themselves.
struct Convoy {
    int soldiers = 0, conscripts = 0;
    Hero* leader = nullptr;
    bool comesHome = false; ///< the officer, afterwards
};
int roomForSoldiers(const City& place); ///< in its garrison, without those on their way there
int marchingDays(const City& from, const City& to, const Hero* leader); ///< 0 when no way leads there
int daysOfRetreat(const City& from, const City& to); ///< of a garrison; without a road by hidden paths
int daysOnMap(Army party, MapPoint from, std::size_t cells); ///< for an army or a caravan that walks
bool send(City& from, const City& to, const Convoy& convoy, int days);
/// A computer's place sends soldiers under a free officer. How many set out: 0 when nobody can lead them or
/// no way leads there.
int sendMen(City& from, const City& to, int men);

/// What he governs and gives up for other work: all but the places where he stands surety for a loan.
std::vector<City*> seatsToLeave(const Hero& official);
void leaveSeats(const Hero& official);

bool neverAttacks(const Influence* power); ///< its ruler is content with what he has; his heir may not be
int menToAttack(const City& from);         ///< whom a computer's place can send against others
/// What a computer's place is likely to attack in the next ten days; none: it stays quiet. Nothing is decided
/// yet: its ruler may change his mind.
struct Foray {
    const City* target;
    int men;
};
std::optional<Foray> forayFrom(const City& place, int calledUp = 0); ///< once so many more stand there
/// How many it wants in the field against an army that comes near; none: it stays behind its walls.
std::optional<int> neededToMeet(const City& place, const Army& enemy);

/// Sends an army out of a place, along a path, against a place or an army.
void marchOut(Army& army, const City& from, const std::string& path, CityId targetCity,
              ArmyId targetArmy = {});
