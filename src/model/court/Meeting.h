#pragma once
#include "model/action/Timed.h"
#include "model/orders/Outcome.h"

class City;
class Hero;
class Influence;

/// The court meeting that the player holds, from the choice of those who attend until he ends it. The running
/// game keeps it, saved games don't. Windows and orders ask for it: `Meeting* court = Meeting::held()`.
class Meeting {
  public:
    CityId place; ///< where it is held
    InfluenceId power;
    std::vector<HeroId> attendees; ///< as they sit; who has left meanwhile is not `present`
    bool isSilent = false;         ///< nobody had anything to propose; he won't ask again

    static std::string refusalAt(const City& place); ///< why no meeting begins there now
    static int quota(const City& place);             ///< how many it has room for
    static std::vector<Hero*> invited(const City& place);
    /// Of these as many as there is room for: governors first, by the places that they add, then the ablest.
    static std::vector<Hero*> fullHall(const City& place, std::vector<Hero*> offered);
    static Outcome begin(CityId place, const std::vector<HeroId>& attendees);
    static Meeting* held(); ///< null while there is none
    static void end();      ///< the ruler and all who still serve him have acted

    City* getPlace() const;
    Influence* getPower() const;
    Hero* ruler() const;

    /// Who dies, rebels or is jailed has left the hall.
    std::vector<Hero*> present() const;
    std::vector<Hero*> free() const;      ///< who can be given an order: he hasn't acted yet
    bool reaches(const City& city) const; ///< as far as the power's rank counts

    /// Where an order may go: the places that attendees govern, and those of the power next to them, each
    /// governor's own first. `unless`: not where an order of this kind runs already.
    ///     court->places(Meeting::Neighbours, isCrowded, styleOf<Reclamation>())
    enum Reach { Governed, Neighbours, NeighboursOfCities };
    std::vector<City*> places(Reach reach = Governed, bool (*fits)(const City&) = nullptr,
                              ActionStyleId unless = {}) const;

    /// Files an order that takes days. Only when it is stored the power pays, into the store of `to` where
    /// there is one, and the official has acted.
    template <class Kind>
    bool commission(const Kind& order, int days, HeroId official, City* to = nullptr, double money = 0) {
        if (!file(order, days)) return false;
        settle(official, to, money);
        return true;
    }
    void settle(HeroId official, City* to = nullptr, double money = 0); ///< for one that is done at once
};

/// The ruler, while he can still hold this month's court: once he has done something himself, he can't. Where
/// none is ever held nobody waits for one.
bool isNeededAtCourt(const Hero& person);
/// Whether who may come to the next court governs this place, or a city beside it: else no decree for places
/// reaches it, and nobody should be told of one.
bool isInReachOfCourt(const City& place);
/// Whose court is held, as it is now; null while nobody holds one.
Influence* courtPower();
/// Whom and where an order of this court can name; none while nobody holds one.
std::vector<Hero*> freeAtCourt();
std::vector<City*> governedAtCourt();
