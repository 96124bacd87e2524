#pragma once
#include "model/action/Timed.h"

// While relief runs, a calamity doesn't spread to the place.
struct Relief {
    CityId place;
    void describe(auto& form) { form.object(place); }
};
struct LocustRelief : Relief {
    static constexpr auto kind = "R93";
};
struct PlagueRelief : Relief {
    static constexpr auto kind = "R94";
};
struct RiotRelief : Relief {
    static constexpr auto kind = "R95";
};
