#pragma once
#include "model/action/Timed.h"
#include "model/court/Decree.h"

class Hero;

/// What a place has lent to its power, in money or in grain. Its governor stands surety, and can't be
/// replaced until it is paid back, month by month.
struct Loan {
    static constexpr auto kind = "R92";
    static constexpr Ending ending{Then::GoesOn, Then::GoesOn};
    InfluenceId debtor;
    int type = 0;                          ///< 0 money, else grain
    int amount = 0, payment = 0, rest = 0; ///< lent, a month's part, still owed
    std::string placeName;
    CityId lender;
    double rate = 0; ///< of what is owed, for a month overdue
    std::string guarantor;
    int months = 0, overdue = 0, left = 0;
    void describe(auto& form) {
        form.object(debtor), form.member("type", type), form.member("count", amount);
        form.member("payment", payment), form.member("rest", rest), form.member("city", placeName);
        form.member("city_id", lender), form.member("rate", rate), form.member("leader", guarantor);
        form.member("whole_time", months), form.member("over_time", overdue), form.member("rest_time", left);
    }
    bool isFood() const { return type > 0; }
    int due() const; ///< this month, always in money
    bool onDay(Action& loan);
    std::string line() const;

    static std::string bindsGovernor(const City& lender); ///< why he can't be replaced
    static std::string binds(const Hero& official);       ///< why he can't leave the place that he governs

    /// Paid back at once: all that is owed, but a month's part at least, and the interest for months overdue,
    /// in the loan's own unit.
    int settlement() const;
    std::string refusal() const;
    static Outcome settle(ActionId loan);

  private:
    bool pay() const;
};

struct LoanOrder {
    bool food = false;
    CityId place;
    int amount = 0, term = 0;

    static LoanOrder proposal(bool food); ///< from the place that can lend most
    static const std::vector<int>& terms();
    std::vector<City*> places() const; ///< whose governor attends and is free
    int most() const;
    int months() const { return terms()[std::size_t(term)]; }
    int payment() const;
    Prospects prospects() const;
    std::string advice() const;
    std::string refusal() const;
    Outcome carryOut() const;
};
