#pragma once
#include "model/action/Timed.h"
#include "model/city/CityFields.h"
#include "model/court/Decree.h"
#include "model/hero/HeroFields.h"
#include <span>

/// What the court has ordered, as the rules of places ask for it.

// The orders of the meeting itself; what they bring is worked out when they are given.
/// "加强生产": what a place makes, whoever has it meanwhile, one day longer than the player reads.
struct Boost : AtOurPlace {
    static constexpr auto kind = "R68";
    static constexpr Ending ending{Then::GoesOn, Then::GoesOn};
    double share = 0;
    void describe(auto& form) { form.object(place), form.target(share); }
    void onLastDay() {}
    std::string line(int days) const, daysLeft(int days) const;
};
struct Reclamation : AtOurPlace { ///< "组织垦荒"
    static constexpr auto kind = "R69";
    static constexpr Ending ending{Then::Ends, Then::GoesOn};
    int land = 0;
    void describe(auto& form) { form.object(place), form.target(land); }
    void tellLoss() const { tellEnd("组织垦荒"); }
    void onLastDay();
    std::string line() const;
};
struct Census : AtOurPlace { ///< "清点民户"
    static constexpr auto kind = "R70";
    static constexpr Ending ending{Then::Ends, Then::GoesOn};
    int people = 0;
    void describe(auto& form) { form.object(place), form.target(people); }
    void tellLoss() const { tellEnd("清点民户"); }
    void onLastDay();
    std::string line() const;
};
struct Refinement : AtOurPlace { ///< "改进商品": what the goods of a place cost
    static constexpr auto kind = "R71";
    static constexpr Ending ending{Then::Ends, Then::GoesOn};
    double share = 0;
    void describe(auto& form) { form.object(place), form.target(share); }
    double rise() const; ///< of all buying and selling prices there, as far as their limits let them
    void tellLoss() const { tellEnd("改进商品"); }
    void onLastDay();
    std::string line() const;
};
struct Schooling : AtOurPlace { ///< "育民兴教": what the people of a place know
    static constexpr auto kind = "R72";
    static constexpr Ending ending{Then::Ends, Then::GoesOn};
    int field = -1, gain = 0;
    void describe(auto& form) { form.object(place), form.member("type", field), form.member("add", gain); }
    void tellLoss() const { tellEnd("育民兴教"); }
    void onLastDay();
    std::string line() const;
};
struct Spying { ///< "刺探敌情"
    static constexpr auto kind = "R73";
    static constexpr Ending ending{Then::GoesOn, Then::Ends};
    CityId place;
    void describe(auto& form) { form.object(place); }
    bool onDay(Action& order);
    void onLastDay();
    std::string line() const;
};
struct Drill { ///< "训练部队"
    static constexpr auto kind = "R74";
    static constexpr Ending ending{Then::GoesOn, Then::GoesOn};
    ArmyId army;
    int field = -1, gain = 0;
    void describe(auto& form) { form.object(army), form.member("type", field), form.member("add", gain); }
    InfluenceId giver() const; ///< whose army it is
    void onLastDay();
    std::string line() const;
};
std::string inPercent(double share); ///< 0.044 is "4.4%"
/// What schooling and drill can raise, as the player reads it.
struct Lesson {
    const char* name;
    const char* raises;
    std::vector<int CityFields::*> values;
};
std::span<const Lesson> schoolings();
struct Exercise {
    const char* name;
    const char* raises;
    std::vector<int HeroFields::*> skills; ///< of its officers; none: the experience of the army itself
};
std::span<const Exercise> drills();
