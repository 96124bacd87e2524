#pragma once
#include "model/action/Timed.h"

class City;
class Hero;

/// He has no place and no army, and is on no way to one. Whoever has sent somebody and brings him home asks
/// first: he may have been called elsewhere.
bool isNowhere(const Hero& person);

struct Journey {
    static constexpr auto kind = "R1";
    static constexpr Ending ending{Then::GoesOn, Then::GoesOn};
    HeroId traveller;
    CityId to;
    void describe(auto& form) { form.object(traveller), form.target(to); }
    void onLastDay();
};

/// A governor on the way to his seat; whoever holds it steps back when he arrives.
struct TakingOffice {
    static constexpr auto kind = "R148";
    static constexpr Ending ending{Then::GoesOn, Then::GoesOn};
    HeroId governor;
    CityId city;
    InfluenceId power;
    HeroId replaces;
    void describe(auto& form) {
        form.object(governor);
        form.member("city", city), form.member("influence", power), form.member("replaces", replaces);
    }
    void onLastDay();
};

bool isSomebodyComingTo(const City& place); ///< to stay, or to govern it
