#pragma once
#include "core/Id.h"
#include "model/influence/Throne.h"
#include "model/orders/Outcome.h"
#include <vector>

class City;
class Influence;

/// The ruler calls himself king in an old royal seat, if he holds the treasure that belongs to it.
struct KingshipOrder {
    CityId city;
    static KingshipOrder proposal(const City& city);
    static std::string refusalAt(const City& city); ///< also of a ruler who is as much already
    std::vector<Condition> conditions() const;      ///< none where no kings have ever sat
    std::string refusal() const;
    Outcome carryOut() const;
};
