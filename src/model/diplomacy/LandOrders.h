#pragma once
#include "core/Id.h"
#include "model/diplomacy/EnvoyOrder.h"
#include "model/orders/Outcome.h"
#include "model/orders/Price.h"
#include <vector>

/// An officer gets places of ours, with money and food, and rules them himself.
struct LandOrder {
    CityId from;
    HeroId officer;
    std::vector<CityId> places;
    int money = 0, food = 0;
    std::string refusal() const;
    Influence* we() const;
    /// Proposes the grain that the men of these places eat until January, when every field is reaped, and
    /// money to begin with: computers buy grain for half a year more, or send men home.
    void choose(std::vector<CityId> places);
    std::string provisions() const; ///< how long it lasts
    Prices prices() const;          ///< who goes with the places, and posts of ours that nobody holds then
    int returning() const;          ///< men of their garrisons for whom the places are too small
    std::string advice() const;     ///< who comes home, and how long the provisions last
    static std::vector<Hero*> officers(const City& city); ///< who may get some: free of posts, no consort

  protected:
    void propose(const City& city);
    double eaten() const;  ///< each day, in the places
    double budget() const; ///< what a year's grain costs, and salaries that their taxes don't pay
    std::vector<Hero*> followers() const; ///< of him, with the places: who is on a journey stays ours
    bool goesAlong(const Hero& official) const;
    /// Captives and the ruler's wives stay ours. `found` makes the new power, and only then we pay.
    bool grant(const std::function<bool(Influence&, Hero&, const std::vector<City*>&)>& found) const;
};

/// "赐地封侯": as our vassal.
struct FiefOrder : LandOrder {
    static FiefOrder proposal(const City& city);
    static std::string refusalAt(const City& city);
    Prices prices() const;      ///< also what is under way there and ends
    std::string advice() const; ///< also what a son gives up for it
    Outcome carryOut() const;
};

/// "组建军团": as a corps, which decides for itself whom it fights.
struct CorpsOrder : LandOrder {
    InfluenceId enemy; ///< to begin with; may be empty
    static CorpsOrder proposal(const City& city);
    Prices prices() const;      ///< also men who are being armed there: nothing else ends
    std::string advice() const; ///< also which cities take a foreign commander's ways
    Outcome carryOut() const;
};
