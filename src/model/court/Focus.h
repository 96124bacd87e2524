#pragma once
#include "model/action/Timed.h"
#include "model/court/Decree.h"
#include "model/court/Stores.h"
#include <map>

class Hero;

struct Focus { ///< "集中生产": more of single goods, by name
    static constexpr auto kind = "R112";
    static constexpr Ending ending{Then::GoesOn, Then::GoesOn};
    InfluenceId power;
    std::map<std::string, double> goods;
    void describe(auto& form) { form.object(power), form.members(goods); }
    InfluenceId giver() const { return power; }
    double of(const std::string& name) const {
        auto found = goods.find(name);
        return found == goods.end() ? 0 : found->second;
    }
    std::string names() const;
    void onLastDay() const;
    std::string line() const;
};

struct FocusOrder {
    struct Boost {
        const char* name;
        double more;
    };
    static constexpr int days = 90;
    static constexpr Boost boosts[] = {
        {"增产两成", 0.2}, {"增产五成", 0.5}, {"增产一倍", 1}, {"增产两倍", 2}, {"增产三倍", 3}};
    HeroId official; ///< he is busy with it for the rest of the meeting
    std::string goods;
    int boost = 0; ///< place in `boosts`

    static FocusOrder proposal();
    std::vector<Hero*> officials() const;
    std::vector<std::string> offered() const; ///< what we make and don't hasten already
    int made() const;                         ///< in ten days, as things are
    GoodsGain more() const;                   ///< in the whole term
    int moreStored() const;                   ///< in ten days of it
    int price() const;
    Prospects prospects() const;
    std::string vain() const; ///< why it would bring nothing; else empty
    std::string advice() const;
    std::string refusal() const;
    Outcome carryOut() const;
};
