#pragma once
#include <string>

class City;
class Influence;

/// What a ruler needs to call himself king of an old seat.
struct Claim {
    bool treasure = false, fame = false, free = false, city = false;
    std::string greatestCity;
};
Claim claimTo(const Influence& power, const City& seat);
