#pragma once
#include <string>
#include <vector>

class City;
class Influence;

/// One thing that a higher title asks for, and how far the power is.
struct Condition {
    std::string caption, text;
    bool met;
};
Condition freedom(const Influence& power); ///< nobody stands above it
/// What its next rank asks for; nothing at the top.
std::vector<Condition> nextRankAsks(const Influence& power);
bool isNamedAfterSomebody(const Influence& power); ///< it has no name of its own yet, as a state has
int feeOfNextRank(const Influence& power);         ///< what the court wants for it

/// What a ruler needs to call himself king of an old seat.
struct Claim {
    bool treasure = false, fame = false, free = false, city = false;
    std::string greatestCity;
};
Claim claimTo(const Influence& power, const City& seat);
