#pragma once
#include "core/Id.h"
#include "model/court/Decree.h"

class Hero;

/// "查没家产": an official of a place that is watched loses all that he owns in the power's places. The
/// treasury gets of it what he had gained by corruption, but for what sticks to the hands of the one who
/// seizes it.
struct ConfiscationOrder {
    HeroId target, official;

    static ConfiscationOrder proposal(); ///< the greatest hoard, and the cleanest hands
    static std::vector<Hero*> targets();
    static std::vector<Hero*> officials();
    double owned() const;  ///< all that he has in the power's places
    double amount() const; ///< seized of it; 0 while somebody is missing
    double bribe() const;  ///< of it the official keeps so much
    Prospects prospects() const;
    std::string advice() const;

    std::string refusal() const;
    Outcome carryOut() const;
};
