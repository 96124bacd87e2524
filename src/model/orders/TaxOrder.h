#pragma once
#include "core/Id.h"
#include "model/orders/Outcome.h"
#include <string>
#include <vector>

class City;

/// A new tax rate for a place, once a year, and for the power's other places of some kinds.
struct TaxOrder {
    CityId city;
    int rate = 0;           ///< in 100
    std::vector<int> kinds; ///< kinds of place that get it too (data/PlaceKinds.h)

    /// What its people bear in peace, as far as that pays; of a place where nobody rebels, as it is.
    static TaxOrder proposal(const City& city);
    static std::string refusalAt(const City& city); ///< why no rate at all can be set there now
    static int most(const City& city);              ///< it rises by ten at once at most
    std::vector<City*> places() const;              ///< that get the rate: this one first
    struct Yield {
        double money = 0, food = 0; ///< each month, each harvest
        double people = 0;          ///< more in a season
        double called = 0;          ///< men who leave for the army then; `people` has lost them already
    };
    Yield yield(bool changed) const;   ///< of these places together, as they are or with the new rate
    std::vector<City*> robbed() const; ///< among them, where the new rate lets robbers rise
    /// The highest rate that breeds none there. -1: any does; 100: nobody ever rises in such a place.
    static int mostInPeace(const City& city);
    static constexpr int tooLittle = 10; ///< keeps no army, which costs more than robbers do
    std::string refusal() const;         ///< empty when it can be done
    Outcome carryOut() const;            ///< answers what the counsellor thinks of it
};
