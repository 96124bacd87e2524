#pragma once
#include "core/Id.h"
#include "model/orders/Outcome.h"
#include <string>
#include <vector>

class Influence;

/// A power that has risen high enough bears the name of a state: that of a region which it holds whole, or in
/// which most of its cities lie, or of its ruler's house, with an ending that its rank allows.
struct StateNameOrder {
    InfluenceId power;
    std::string name = {}, ending = {}; ///< without both it keeps the name that it has

    static StateNameOrder proposal(const Influence& power);
    std::vector<std::string> regions() const; ///< that it speaks for
    std::vector<std::string> names() const;   ///< the shortest first; none that another power bears
    std::vector<std::string> endings() const; ///< the first is none
    std::string chosen() const;
    std::string refusal() const;
    Outcome carryOut() const;
};
