#pragma once
#include <vector>

class City;

/// What the calamity of a city does to its neighbours before the coming ten days.
struct Contagion {
    double chance = 0;          ///< that it strikes one of them
    std::vector<City*> exposed; ///< whom it can strike; none when it stays where it is
};
Contagion contagionFrom(const City& city);
