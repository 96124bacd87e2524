#pragma once
#include "model/action/Timed.h"

class Influence;

/// What envoys have agreed falls due some day.

struct LoanOfState { ///< borrowed by the player's power, to be paid back when the year ends
    static constexpr double interest = 0.0002; ///< a day
    static constexpr auto kind = "R141";
    static constexpr Ending ending{Then::GoesOn, Then::GoesOn};
    InfluenceId borrower, lender;
    std::optional<int> food, money; ///< with the interest
    int isLate = 0;                 ///< 1: what was missing when it fell due
    void describe(auto& form) {
        form.object(borrower);
        form.member("influence", lender), form.member("food", food), form.member("money", money);
        form.member("late", isLate);
    }
    void onLastDay();
    std::string line() const;
};
/// What a power owes all others.
struct Debts {
    double food = 0, money = 0;
    const Influence* waiting = nullptr; ///< somebody who hasn't been paid in time
};
Debts debtsOf(const Influence& borrower);

struct PitchedBattle { ///< our capital against his place beside it: who holds both in the end has won
    static constexpr auto kind = "R142";
    static constexpr Ending ending{Then::GoesOn, Then::GoesOn};
    InfluenceId power, enemy;
    CityId capital, city;
    void describe(auto& form) {
        form.object(power);
        form.member("influence", enemy), form.member("capital", capital), form.member("city", city);
    }
    void onLastDay();
    std::string line() const;
};
struct Coalition { ///< powers that we have called into a war
    static constexpr auto kind = "R49";
    static constexpr Ending ending{Then::GoesOn, Then::Ends};
    static constexpr int remnant = 2; ///< who holds more places at its end isn't beaten
    InfluenceId enemy;
    std::string members;     ///< their ids, parted by ","
    int places = 0, men = 0; ///< the enemy's when the war was called; 0: nobody counted them
    void describe(auto& form) { form.object(enemy), form.list(';', members, places, men); }
    void onLastDay();
};
