#pragma once
#include "core/Id.h"
#include "model/orders/Outcome.h"
#include <vector>

class City;
class Influence;

/// The state and the people of its places help one another out with coins. They move at once and without a
/// fee; what is owed bears interest every month.

double coinsToSpare(const City& place); ///< what its people can do without; below 0 when they can't
double coinsLacking(const City& place); ///< what its market could use

struct CoinOrder {
    enum What { Borrow, PayBack, Lend, CallBack } what = Borrow;
    InfluenceId power;
    std::vector<CityId> places; ///< each gives or gets what it can, the first ones first
    int coins = 0;

    double most(const City& place) const; ///< for one of them
    int most() const;                     ///< for all, and as far as the treasury reaches
    /// All of it, but for lending: much of that is soon in other places and can't be called back. So three
    /// months' tax for each, as relief gives.
    int proposed() const;
    std::string refusal() const;
    Outcome carryOut() const;
};

/// "调剂": places that hold less than three months' tax get coins from those that can spare some.
struct CoinRelief {
    InfluenceId power;
    std::string refusal() const;
    Outcome carryOut() const;
};

/// "铸造钱币": copper ore becomes coins, a little every day.
struct MintOrder {
    static constexpr int ORE = 30, COINS = 15, DAYS = 30; ///< for a lot: what goes in, what comes out a day
    InfluenceId power;
    int lots = 0;
    int ore() const; ///< in our stocks
    int most() const { return ore() / ORE; }
    std::string refusal() const;
    Outcome carryOut() const;
};
