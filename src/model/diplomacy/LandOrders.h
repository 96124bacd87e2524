#pragma once
#include "core/Id.h"
#include "model/diplomacy/EnvoyOrder.h"
#include "model/orders/Outcome.h"
#include <vector>

/// An officer gets places of ours, with money and food, and rules them himself.
struct LandOrder {
    CityId from;
    HeroId officer;
    std::vector<CityId> places;
    int money = 0, food = 0;
    std::string refusal() const;
    Influence* we() const;

  protected:
    void propose(const City& city);
    /// Captives and the ruler's consorts stay ours. `found` makes the new power, and only then we pay.
    bool grant(const std::function<bool(Influence&, Hero&, const std::vector<City*>&)>& found) const;
};

/// "赐地封侯": as our vassal.
struct FiefOrder : LandOrder {
    static FiefOrder proposal(const City& city);
    static std::string refusalAt(const City& city);
    Outcome carryOut() const;
};

/// "组建军团": as a corps, which decides for itself whom it fights.
struct CorpsOrder : LandOrder {
    InfluenceId enemy; ///< to begin with; may be empty
    static CorpsOrder proposal(const City& city);
    Outcome carryOut() const;
};
