#pragma once
#include "core/Id.h"
#include "model/orders/Outcome.h"
#include <vector>

class City;
class Hero;

/// A child of the ruler enters his service before it is of age. A teacher, if one is asked, gives it a share
/// of his abilities, and his own skills in place of what it had.
struct ServiceOrder {
    CityId city;
    HeroId child, teacher;
    static ServiceOrder proposal(const City& city);
    static std::vector<Hero*> children(const City& city);
    std::string refusal() const;
    Outcome carryOut() const;
};
