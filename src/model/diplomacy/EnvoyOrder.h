#pragma once
#include "core/Id.h"
#include "model/diplomacy/Counterparts.h"
#include "model/orders/Outcome.h"
#include "model/orders/Price.h"
#include <functional>
#include <vector>

class City;
class Hero;
class Influence;

/// What somebody says once an order is given; nobody: the counsellor.
struct Answer {
    HeroId speaker;
    std::string words, scene = "";
};

/// Whom a place can send to another power, or all of his power: nobody who is on a journey already.
std::vector<Hero*> ambassadors(const City& place, bool wholePower);

/// An officer goes to another power on an errand. Each errand is an order of its own that builds on this: it
/// forecasts how it will end, and what it brings about stands at once, whatever is still to be said.
struct EnvoyOrder {
    CityId from;
    HeroId envoy;
    InfluenceId target;
    std::vector<Answer> answers; ///< after his departure, one after another

    // Null when gone
    Influence* we() const;
    Influence* they() const;
    Hero* host() const; ///< their ruler

    // What counts for him
    double skill() const;  ///< learning and eloquence
    int closeness() const; ///< to their ruler; below 0 no treaty comes of it
    int ties() const;      ///< the same, as far as he himself keeps them up

  protected:
    bool wholePower = false; ///< he may come from any place
    std::string refusalAmong(Counterparts hosts, bool hasActedForIt = false) const;
    /// The best envoy, and of the powers at our borders the one that asks least. If none there is content,
    /// which means that it asks less than nothing, the nearest one that is. Anybody if it doesn't matter who
    /// is `near`, and nobody who asks for `never`.
    static constexpr double never = 1e18;
    void propose(const City& city, Counterparts hosts, const std::function<double()>& asks, bool near = true);
    bool isUnderAttack() const; ///< an army or a corps of ours was sent against them: no day for courtship
    std::string atOdds() const; ///< the warning when he and their ruler don't get on; else empty
    void reward(Hero& envoy) const;
    void answer(std::string words, std::string scene = ""); ///< their ruler says it
    void freeCaptives(Influence& friendly);                 ///< friends don't keep our people
};

/// How long a treaty lasts, and what it does to the friendship of those who make it and of their common
/// enemy.
struct TreatyTerm {
    const char* name;
    int rounds, friendlier, colder;
};
inline constexpr TreatyTerm treatyTerms[] = {{"同盟半年", 18, 5, -3},
                                             {"同盟一年", 36, 10, -8},
                                             {"同盟二年", 72, 15, -12},
                                             {"同盟三年", 108, 20, -15},
                                             {"同盟五年", 180, 30, -20}};

/// Errands that end in a treaty for some years.
struct TreatyOrder : EnvoyOrder {
    int term = 0; ///< in `treatyTerms`
    int money = 0;
    const TreatyTerm& years() const { return treatyTerms[term]; }

  protected:
    /// What one treaty may cost: a quarter of the treasury. A war with a neighbour costs more in the dead
    /// alone.
    double purse() const;
    /// The longest treaty that the purse buys: who signs short ones sends envoys all year.
    void offer(const std::function<double()>& asks);
    /// What they ask: below 0 they are content. `strength` is what a year of friendship costs.
    double asked(double strength, double offered) const;
    std::string forecastOf(double asked) const;
    Prices
    pricesOfTreaty(const std::vector<Influence*>& partners) const; ///< the longer or closer one that ends
};
