#pragma once
#include "model/action/Timed.h"

/// People who move to another place of their power.
struct Migration {
    static constexpr auto kind = "R20";
    CityId from, to;
    int people = 0;
    void describe(auto& form) { form.objects(',', from, to), form.target(people); }
    void onLastDay();
};

/// Settlers who stand where a new place is to be. `Army::Business` says what it will be.
struct Founding {
    static constexpr auto kind = "R21";
    ArmyId settlers;
    std::string name;
    AreaId area;
    CityId neighbour;
    void describe(auto& form) { form.object(settlers), form.list('|', name, area, neighbour); }
    void onLastDay();
};
