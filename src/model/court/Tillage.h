#pragma once
#include "model/action/Timed.h"
#include "model/court/Decree.h"

class City;
class Hero;

/// Hired hands till state land of a place: the treasury pays them every ten days, the granary gets the
/// harvest.
struct Tillage : AtOurPlace {
    static constexpr auto kind = "R97";
    static constexpr Ending ending{Then::ComesHome, Then::Arrives};
    int land = 0, food = 0; ///< food: of one harvest
    double wage = 0;        ///< for a mu and ten days
    void describe(auto& form) {
        form.object(place), form.member("count", land), form.member("food", food), form.member("price", wage);
    }
    bool onDay(Action& order);
    void onLastDay() { giveBack(); }
    void comeHome() const { giveBack(); }
    void tellLoss() const { tellEnd("官田雇耕"); }
    std::string line() const;
    double wages() const; ///< of ten days
    void giveBack() const;
};

/// "官田雇耕"
struct TillageOrder {
    HeroId official;
    CityId place;
    int wage = 0, term = 0; ///< places in the tables
    int land = 0;

    struct Level {
        const char* name;
        int factor;
    };
    struct Term {
        const char* name;
        double factor;
        int days;
    };
    static constexpr Level wages[] = {{"吸引", 8}, {"有为", 6}, {"适中", 4}, {"勉强", 2}, {"无益", 1}};
    static constexpr Term terms[] = {{"五年", 0.8, 1800},
                                     {"四年", 0.9, 1440},
                                     {"三年", 0.92, 1080},
                                     {"两年", 0.95, 720},
                                     {"一年", 1, 360}};

    static TillageOrder proposal();
    static std::vector<Hero*> officials();
    static std::vector<City*> places(); ///< where nobody tills yet
    int most() const;                   ///< land that can be tilled
    double price() const;               ///< the wage for a mu and ten days; only its whole part is paid
    int harvest() const;
    double wagesInAll() const, grainInAll() const; ///< of the whole term
    Prospects prospects() const;
    std::string advice() const;
    std::string refusal() const;
    Outcome carryOut() const;
};
