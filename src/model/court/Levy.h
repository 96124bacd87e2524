#pragma once
#include "model/action/Timed.h"

/// Soldiers under an officer take private land of a place for the state, a fifth of it every ten days, as
/// long as they are stronger than those who own it.
struct Levy {
    static constexpr auto kind = "R98";
    static constexpr Ending ending{Then::GoesOn, Then::ComesHome};
    CityId place;
    HeroId hero;
    double resistance = 0; ///< more than the owners would show by themselves
    int men = 0;
    double payment = 0;     ///< makes each of them count for more
    int land = 0, rest = 0; ///< in all, and still to take
    double price = 0;       ///< for a mu
    void describe(auto& form) {
        form.object(place), form.member("hero", hero), form.member("friendly", resistance);
        form.member("armycount", men), form.member("payment", payment), form.member("count", land);
        form.member("rest", rest), form.member("price", price);
    }
    bool onDay(Action& order);
    void onLastDay() const;
    void comeHome() const;
    std::string line() const;
};
