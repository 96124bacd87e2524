#pragma once
#include "model/diplomacy/EnvoyOrder.h"

/// An envoy brings gifts for friendship: money, food, an empty small place.
struct GiftOrder : EnvoyOrder {
    int money = 0, food = 0;
    CityId place;
    static GiftOrder proposal(const City& city);
    int gain() const; ///< of friendship, give or take 10
    std::string forecast() const;
    std::string refusal() const;
    Outcome carryOut();

  private:
    void deliver(Influence& home, Influence& other);
};
