#pragma once
#include "model/action/Timed.h"
#include "model/court/Decree.h"
#include "model/court/Errand.h"

class Meeting;

/// "官库拨款": every ten days the treasury pays a sum into a place, whose governor improves something with
/// it.
struct Subsidy : Errand {
    static constexpr auto kind = "R108";
    static constexpr Ending ending{Then::GoesOn, Then::Ends};
    CityId place;
    int money = 0;            ///< for ten days
    int paid = 0, gained = 0; ///< so far, for the report
    void describe(auto& form) {
        form.object(place), Errand::describe(form), form.member("money", money);
        form.member("paid", paid), form.member("gained", gained);
    }
    int gain(int daysLeft) const;  ///< of one payment: points of one value, if it isn't full
    double hopes(int days) const;  ///< of all payments together, as far as the values can rise
    double chance(int days) const; ///< that they raise anything: each falls to one value, be it full or not
    bool onDay(Action& subsidy);
    std::string line() const;

  private:
    std::vector<double> room(int days) const;
    std::string whyEnded() const;
    void pay(City& city, int daysLeft);
};

struct SubsidyOrder {
    CityId place;
    int money = 0, term = 0;

    static SubsidyOrder proposal();
    static std::string refusalAt(const Meeting& court);
    std::vector<City*> places() const;
    int most() const; ///< for ten days: a twentieth of the people there
    int days() const;
    Subsidy subsidy() const;
    Prospects prospects() const;
    std::string vain() const; ///< why it would bring nothing; else empty
    std::string advice() const;
    std::string refusal() const;
    Outcome carryOut() const;
};
