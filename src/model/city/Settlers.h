#pragma once
#include "core/Distance.h"
#include "model/action/Timed.h"

class City;

/// People who move to another of the player's places.
struct Migration {
    static constexpr auto kind = "R20";
    static constexpr Ending ending{Then::GoesOn, Then::Arrives};
    CityId from, to;
    int people = 0;
    void describe(auto& form) { form.objects(',', from, to), form.target(people); }
    void onLastDay();
};

/// Where a place's figure begins, so that it stands where the settlers stood.
MapPoint cornerFor(LookId look, MapPoint site);

/// Settlers who stand where a new place is to be. `Army::Business` says what it will be.
struct Founding {
    static constexpr auto kind = "R21";
    static constexpr Ending ending{Then::GoesOn, Then::GoesOn};
    ArmyId settlers;
    std::string name;
    AreaId area;
    CityId neighbour;
    void describe(auto& form) { form.object(settlers), form.list('|', name, area, neighbour); }
    void onLastDay();
};
