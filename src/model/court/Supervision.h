#pragma once
#include "model/action/Timed.h"
#include "model/court/Decree.h"

class City;
class Hero;

/// The officials of a place are watched: what they own can be seen, and seized.
struct Supervision : AtOurPlace {
    static constexpr auto kind = "R99";
    static constexpr Ending ending{Then::Ends, Then::GoesOn};
    void describe(auto& form) { form.object(place); }
    void tellLoss() const { tellEnd("地方监察"); }
    void onLastDay() {}
    std::string line() const;
};

/// "地方监察"
struct SupervisionOrder {
    HeroId official;
    CityId place;
    int term = 0; ///< a place in `terms`

    struct Term {
        const char* name;
        int days;
    };
    static constexpr Term terms[] = {{"半年", 180}, {"四月", 120}, {"三月", 90}, {"两月", 60}, {"一月", 30}};
    static SupervisionOrder proposal();
    static std::vector<Hero*> officials(); ///< loyal men who search and persuade
    static std::vector<City*> places();    ///< of governors who attend, and not yet watched
    int days() const { return terms[term].days; }
    int cost() const;
    Prospects prospects() const;
    std::string advice() const;

    std::string refusal() const;
    Outcome carryOut() const;
};
