#pragma once
#include "core/Id.h"
#include "model/orders/Outcome.h"
#include <string>

class City;
class Hero;

/// Food for the granary, or for the market of a place: an official haggles, then money and food change hands.
/// Once a round.
struct FoodOrder {
    enum Side { Buy, Sell };
    CityId city;
    Side side = Buy;
    HeroId trader;
    int food = 0;
    int price = 0; ///< food for one piece of money, as the trader has agreed; 0: nobody trades
    int limit = 0; ///< as much as he can move

    /// What is missing until the harvest, with a month's food more, as far as half of the treasury pays; else
    /// a tenth of what we have.
    static FoodOrder proposal(const City& city, Side side = Buy);
    /// Who gets most of what is missing, since the realm buys but once in ten days: somebody at this place,
    /// unless the best of all gets a quarter more.
    static FoodOrder bestFor(const City& city);
    static std::string refusalAt(const City& city);
    void haggle(); ///< whenever the trader changes; a good harvest is a matter of luck
    int most() const;
    int money() const { return price > 0 ? food / price : 0; }
    std::string refusal() const;
    Outcome carryOut() const;
};
