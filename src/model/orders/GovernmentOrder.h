#pragma once
#include "core/Id.h"
#include "model/orders/Development.h"
#include "model/orders/Outcome.h"
#include <span>
#include <string>

class City;

/// One of the eight works of government, done now by one official instead of waiting for the governor's plan.
struct GovernmentOrder {
    struct Field {
        const char* name;
        const char* effect;
        GovernmentWork work;
        const char* ability; ///< what its official should be good at
    };
    static std::span<const Field> fields(); ///< in the order of the place's menu
    struct Effort {
        const char* name;
        int cost;
        double share;
    };
    static std::span<const Effort> efforts();

    CityId city;
    int field = 0, effort = 0; ///< places in the lists above
    HeroId official;

    /// Whoever has time and isn't needed at court does what he is best at. One stays idle where a governor
    /// has a plan, which does more than he would.
    static GovernmentOrder proposal(const City& city);
    static HeroId best(CityId city,
                       int field); ///< who does it best among those who have time; empty when nobody has
    void turnTo(int work);         ///< proposes who does it
    struct Gain {
        int least = 0, most = 0;
    };
    Gain gain() const;
    std::string refusal() const;
    Outcome carryOut() const;
};
