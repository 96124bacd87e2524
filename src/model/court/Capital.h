#pragma once
#include "model/action/Timed.h"
#include "model/court/Decree.h"

class Meeting;

/// "兴建国都": a large city is built up into a capital. Every ten days the works take their materials; ten
/// days without them don't count.
struct CapitalWorks {
    static constexpr auto kind = "R104";
    static constexpr Ending ending{Then::Ends, Then::GoesOn};
    struct Material {
        const char *goods, *text;
        int amount; ///< for ten days
    };
    static constexpr Material materials[] = {
        {"木材", "五万", 50000}, {"青砖", "两万", 20000}, {"粘土", "一万", 10000}, {"铁矿", "三万", 30000}};
    static constexpr int conscripts = 100000; ///< must stand ready in the city, and stay

    InfluenceId power;
    CityId place;
    void describe(auto& form) { form.object(power), form.target(place); }
    InfluenceId giver() const { return power; }
    std::string missing() const; ///< "青砖、粘土"; empty when the next ten days can be paid
    bool onDay(Action& works) const;
    void onLastDay() const;
    bool isLost() const; ///< a corps goes on building
    void tellLoss() const;
    std::string line() const;
};

struct CapitalOrder {
    CityId place;

    static CapitalOrder proposal();
    static std::string refusalAt(const Meeting& court);
    std::vector<City*> places() const; ///< large ones, in areas without a capital
    int days() const;                  ///< the larger the city, the fewer
    const char* term() const;
    CapitalWorks works() const;
    Prospects prospects() const;
    std::string advice() const;
    std::string refusal() const;
    Outcome carryOut() const;
};
