#pragma once
#include "core/Id.h"
#include "model/orders/Outcome.h"
#include <string>
#include <vector>

class City;
class Hero;

/// Money for the works of a small place, which its ablest official turns into walls, fields, crafts and
/// trade. A gift to a sacred or scenic place moves heaven to give something back.
struct GrantOrder {
    CityId city;
    int money = 0;

    static constexpr int MOST = 300000;
    static GrantOrder proposal(const City& city);
    static std::string refusalAt(const City& city);
    static const char* purpose(const City& city); ///< what the money does there
    int most() const;
    const Hero* overseer() const; ///< null when nobody is there
    struct Gain {
        int City::*value;
        const char* name;
        int least = 0, most = 0;
    };
    std::vector<Gain> gains() const; ///< as they are told; none where only heaven answers
    std::string refusal() const;
    Outcome carryOut();
    std::string blessing; ///< what heaven gave for it, in words
};
