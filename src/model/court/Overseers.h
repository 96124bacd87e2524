#pragma once
#include "model/action/Timed.h"
#include "model/court/Decree.h"
#include "model/court/Errand.h"

class City;
class Meeting;

/// "关港税赋": until the year ends an official takes a share of what caravans earn at a port or pass and in
/// the places next to it.
struct Collection : Errand {
    static constexpr auto kind = "R105";
    static constexpr Ending ending{Then::GoesOn, Then::Ends};
    CityId place;
    int days = 0;
    void describe(auto& form) { form.object(place), form.member("days", days), Errand::describe(form); }
    double taxes() const; ///< if they were paid today
    int yield() const;    ///< what he leaves of them
    int expected() const; ///< the same, if caravans earn as much as they did last year
    bool onDay(Action&) const;
    void onLastDay() const;
    std::string line() const;
    std::string daysLeft(int) const { return "今年底"; }
};

/// "官营监督": until the year ends an official watches over the state works of a region.
struct Overseer : Errand {
    static constexpr auto kind = "R106";
    static constexpr Ending ending{Then::GoesOn, Then::Ends};
    AreaId area;
    int days = 0;
    void describe(auto& form) { form.object(area), form.member("days", days), Errand::describe(form); }
    double more() const { return 1 + total / 10000.0; } ///< what their trades pay, and what full stores make
    double tax(const City& work, double tax) const;     ///< what becomes of it
    bool onDay(Action&) const;
    void onLastDay() const;
    std::string line() const;
    std::string daysLeft(int) const { return "今年底"; }
};
std::string nameOf(AreaId region);
std::optional<Overseer> overseerOf(const City& place); ///< who watches over it now

/// Both cost by what the places make and trade, and by the days that are left of the year.
struct LevyOrder {
    CityId place;
    HeroId official;

    static LevyOrder proposal();
    static std::string refusalAt(const Meeting& court);
    std::vector<Hero*> officials() const;
    std::vector<City*> places() const; ///< ports and passes without a levy
    int price() const;
    Collection levy() const;
    int expected() const { return levy().expected(); }
    Prospects prospects() const;
    std::string advice() const;
    std::string refusal() const;
    Outcome carryOut() const;
};
struct OverseerOrder {
    AreaId area;
    HeroId official;

    static OverseerOrder proposal();
    static std::string refusalAt(const Meeting& court);
    std::vector<Hero*> officials() const;
    std::vector<AreaId> areas() const; ///< with state works that nobody watches over
    std::vector<City*> works() const;
    int price() const;
    Overseer overseer() const;
    int tax() const;      ///< in a month, more or less than now
    double worth() const; ///< of all that it brings
    Prospects prospects() const;
    std::string advice() const;
    std::string refusal() const;
    Outcome carryOut() const;
};
