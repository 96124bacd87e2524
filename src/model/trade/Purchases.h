#pragma once
#include "model/action/Timed.h"

class City;
class Hero;

/// Goods that markets buy.

/// From a friend's place, on their way to ours.
struct FriendsGoods {
    static constexpr auto kind = "R48";
    static constexpr Ending ending{Then::GoesOn, Then::Arrives};
    CityId buyer;
    SpecialityId goods; ///< the seller's
    int count = 0;
    int price = 0; ///< paid for each; what finds no room is paid back
    void describe(auto& form) {
        form.object(buyer);
        form.member("sid", goods), form.member("count", count), form.member("price", price);
    }
    void onLastDay();

  private:
    void deliver(City& market) const;
};

/// Of a market's own, every ten days, for as long as it does nothing else. Ordered where that was done
/// already, it begins ten days later.
struct StandingPurchase {
    static constexpr auto kind = "R113";
    static constexpr Ending ending{Then::GoesOn, Then::Ends};
    static constexpr int EVERY = 10;
    CityId market;
    SpecialityId goods;
    int count = 0;
    void describe(auto& form) {
        form.object(market);
        form.member("speciality", goods), form.member("count", count);
    }
    bool onDay(Action& action);

  private:
    void buy() const;
};

int purchaseLimit(const Hero& buyer); ///< units of one good that he can buy at once
/// Room for goods of that name, without what is on its way.
int roomFor(const City& market, const std::string& goods);
