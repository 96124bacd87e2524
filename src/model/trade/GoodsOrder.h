#pragma once
#include "core/Id.h"
#include "model/city/City.h"
#include "model/orders/Outcome.h"

class Action;
class Hero;
class Speciality;

/// What markets buy.

bool isIdleIn(const City& place, HeroId officer);
/// The idle official of the place for whom `value` is greatest; null when there is none.
Hero* bestIdleIn(const City& place, const std::function<double(const Hero&)>& value);

/// Units of these goods that our cities still need to rise.
double wantedByCities(InfluenceId power, const std::string& goods);

/// "特产交易": goods of the market's own, once a round.
struct MarketOrder {
    CityId market;
    HeroId officer;
    SpecialityId goods;
    int count = 0;

    /// What our cities need most, and as much of it as can be had.
    static MarketOrder proposal(const City& market);
    static std::string refusalAt(const City& market);
    int most() const;
    double cost() const;
    std::string refusal() const;
    Outcome carryOut() const;
};

/// "自动交易": the same every ten days, until it is ended. A market has one such order.
struct StandingOrder {
    static constexpr int MOST = 9999;
    CityId market;
    SpecialityId goods;
    int count = 0;

    static StandingOrder proposal(const City& market); ///< the one that runs, if there is one
    static Action* runningAt(CityId market);
    double cost() const;
    std::string refusal() const;
    Outcome carryOut() const;
};

/// "友邦贸易": goods from the places of friends nearby.
struct FriendsOrder {
    static constexpr int RANGE = 3000, LEAST_DAYS = 9;
    CityId market;
    HeroId officer;
    std::vector<City::Load> loads;

    static FriendsOrder proposal(const City& market);
    std::vector<Speciality*> offers() const;
    int days(const Speciality& goods) const;
    int capacity() const;
    int most(const Speciality& goods) const; ///< what the seller has and our market takes
    double cost() const;
    std::string refusal() const;
    Outcome carryOut() const;
};
