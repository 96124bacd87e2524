#pragma once
#include "model/action/Timed.h"
#include "model/court/Decree.h"

struct Labourers : AtOurPlace { ///< on their way to the great works of a place
    static constexpr auto kind = "R145";
    static constexpr Ending ending{Then::GoesOn, Then::ComesHome};
    double people = 0;
    void describe(auto& form) { form.object(place), form.target(people); }
    void onLastDay();
    void comeHome() const; ///< and what was to be spent there
    std::string line() const;
};
struct Palace { ///< for an emperor who is to leave the government to others; it ends with the loss of its
                ///< place
    static constexpr auto kind = "R61";
    static constexpr Ending ending{Then::GoesOn, Then::Ends};
    HeroId emperor;
    CityId place;
    void describe(auto& form) { form.object(emperor), form.target(place); }
    bool onDay(Action& order);
    void tellOfLoss() const;
    std::string line() const;
};
