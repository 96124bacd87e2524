#pragma once
#include "core/Id.h"
#include "model/orders/Outcome.h"
#include <string>

class City;

/// "沽清": everything that a mine has made and stored goes to the market of the richest place near by. Each
/// piece costs one coin, which stays with the people of the mine.
struct ClearanceOrder {
    CityId mine, to;

    static ClearanceOrder proposal(const City& mine);
    static std::string refusalAt(const City& mine);
    double cost() const;
    std::string refusal() const;
    Outcome carryOut() const;
};
