#pragma once
#include "model/action/Timed.h"

// Foreign places are won over to the power's culture.
struct Favour {
    InfluenceId power;
    CityId place;
    void describe(auto& form) { form.object(power), form.target(place); }
};
struct FavourAtHome : Favour {
    static constexpr auto kind = "R143";
};
struct FavourAbroad : Favour {
    static constexpr auto kind = "R144";
};
