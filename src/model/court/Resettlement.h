#pragma once
#include "model/action/Timed.h"
#include "model/court/Decree.h"
#include "model/court/Errand.h"

class Meeting;

/// "官窖移民": an official leads people from one of the state's works to another.
struct Resettlement : Errand {
    static constexpr auto kind = "R107";
    static constexpr Ending ending{Then::GoesOn, Then::Arrives};
    CityId from, to;
    int people = 0;
    void describe(auto& form) {
        form.object(power), form.member("move_out", from), form.member("move_in", to);
        form.member("people", people), Errand::describe(form);
    }
    int arriving() const; ///< some are lost to what he keeps for himself
    bool onDay(Action&) const;
    void onLastDay() const;
    std::string line() const;
};

struct ResettlementOrder {
    CityId from, to;
    HeroId official;
    int people = 0;

    static ResettlementOrder proposal();
    static std::string refusalAt(const Meeting& court);
    std::vector<Hero*> officials() const;
    std::vector<City*> places(CityId except) const; ///< state works that the power's rank reaches
    int most() const;
    int days() const, money() const, food() const;
    Resettlement resettlement() const;
    Prospects prospects() const;
    std::string advice() const;
    std::string refusal() const;
    Outcome carryOut() const;
};
