#pragma once
#include "model/court/Decree.h"

class City;
class Hero;

/// "官田出售": state land goes to the people of a place, or of all places, who pay out of their store. A
/// place that can't pay buys nothing.
struct FieldSale {
    HeroId official;
    CityId place;
    int land = 0;       ///< offered in each place
    int everywhere = 0; ///< 1: not only in this place

    static FieldSale proposal();
    static std::vector<Hero*> officials();
    static std::vector<City*> places();
    int most() const;
    double price() const;    ///< of a mu in the chosen place
    double estimate() const; ///< if all buy who are asked
    double income() const;   ///< from those who can pay
    Prospects prospects() const;
    std::string advice() const;

    std::string refusal() const;
    Outcome carryOut() const;

  private:
    std::vector<City*> asked() const;
};
