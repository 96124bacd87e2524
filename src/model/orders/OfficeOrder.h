#pragma once
#include "core/Id.h"
#include "model/orders/Outcome.h"
#include <string>
#include <vector>

class City;
class Hero;
struct OfficeRow;

/// Who advises the ruler.
struct CounsellorOrder {
    CityId city;
    HeroId counsellor;
    static std::vector<Hero*> offered(const City& city); ///< the cleverest first
    static CounsellorOrder proposal(const City& city);   ///< the cleverest
    std::string refusal() const;
    Outcome carryOut() const;
};

/// An official gets one of the civil and military offices that nobody holds and that he deserves.
struct ConfermentOrder {
    CityId city;
    HeroId official;
    OfficeId office;
    /// The greatest first. There are hundreds, so they are only asked for somebody.
    static std::vector<const OfficeRow*> deserved(const Hero& official);
    static constexpr int WORTHWHILE = 1000; ///< men more that he leads
    /// Who then leads most men more, first of those who lead an army or soon can.
    static ConfermentOrder proposal(const City& city);
    int moreMen() const;
    bool isWorthwhile() const;    ///< so many, and nobody got one in the last ten days: dozens deserve one
    void choose(HeroId official); ///< with the greatest office that he deserves, if it is more than he has
    std::string refusal() const;
    Outcome carryOut() const;
};

/// And loses it again, which he doesn't forgive soon.
struct DeprivationOrder {
    static constexpr int OFFENCE = 10; ///< in loyalty
    CityId city;
    HeroId official;
    static std::vector<Hero*> offered(const City& city);
    static std::string refusalAt(const City& city);
    static DeprivationOrder
    proposal(const City& city); ///< nobody: only the player knows whom he no longer trusts
    std::string refusal() const;
    Outcome carryOut() const;
};
