#pragma once
#include "model/diplomacy/EnvoyOrder.h"
#include "model/orders/Price.h"

/// An envoy brings gifts for friendship: money, food, an empty small place.
struct GiftOrder : EnvoyOrder {
    int money = 0, food = 0;
    CityId place;
    static GiftOrder proposal(const City& city);
    int gain() const;                   ///< of friendship, more or less; with bad luck they take nothing
    double priceOf(int friendly) const; ///< the money that should win so much of it, with what else is given
    int missing() const;                ///< to the best friendship
    bool isWanted() const;              ///< they have asked for this place
    std::vector<CityId> ready() const;  ///< our places for which they have asked, and which are empty
    std::string hindrance() const;      ///< what stands in the way of the others
    void offerReady();                  ///< the first that is ready, or no place
    std::string forecast() const;
    Prices prices() const; ///< what goes or ends with the place
    std::string refusal() const;
    Outcome carryOut();

  private:
    double coolness() const;
    std::vector<City*> awaited() const;
    void deliver(Influence& home, Influence& other);
};
