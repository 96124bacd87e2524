#pragma once
#include "model/action/Timed.h"

/// Caravans to and from foreign countries, and shipments of aid. They reach the end of their journey in any
/// case.

struct Export {
    static constexpr auto kind = "R35";
    static constexpr Ending ending{Then::GoesOn, Then::Arrives};
    CountryId country;
    int cost = 0, gain = 0, value = 0; ///< gain: what it earns beyond its cost
    int way = 0;                       ///< 1 by land, 2 by sea
    HeroId leader;
    InfluenceId power;
    CityId hub;
    int days = 0;
    std::string from, name; ///< the hub's, the country's
    void describe(auto& form) {
        form.object(country);
        form.member("total", cost), form.member("gain", gain), form.member("sell", value);
        form.member("mode", way), form.member("hero", leader), form.member("influence", power);
        form.member("city", hub), form.member("days", days), form.member("from", from);
        form.member("country", name), form.member("country_id", country);
    }
    void onLastDay();
};

struct Import {
    struct Load {
        std::string name;
        int count = 0;
        void describe(auto& form) { form.member("name", name), form.member("count", count); }
    };
    static constexpr auto kind = "R37";
    static constexpr Ending ending{Then::GoesOn, Then::Arrives};
    CountryId country;
    int cost = 0, gain = 0, way = 0, days = 0;
    std::string name;
    std::vector<Load> cargo;
    InfluenceId power;
    CityId hub;
    std::string from;
    void describe(auto& form) {
        form.object(country);
        form.member("total", cost), form.member("gain", gain), form.member("mode", way);
        form.member("days", days), form.member("country", name), form.member("country_id", country);
        form.member("speciality", cargo), form.member("influence", power), form.member("city", hub);
        form.member("from", from);
    }
    void onLastDay();
};

struct Aid {
    static constexpr auto kind = "R36";
    static constexpr Ending ending{Then::GoesOn, Then::Arrives};
    CountryId country;
    int money = 0, food = 0, way = 0; ///< the money includes what the goods are worth
    HeroId envoy;
    InfluenceId power;
    void describe(auto& form) {
        form.object(country);
        form.member("money", money), form.member("food", food), form.member("mode", way);
        form.member("hero", envoy), form.member("influence", power);
    }
    void onLastDay();
};

/// Merchants of a foreign power buy in a place every day, for as long as it stays with its power.
struct ForeignBuyers {
    static constexpr auto kind = "R146";
    static constexpr Ending ending{Then::GoesOn, Then::GoesOn};
    CityId place;
    InfluenceId buyer, seller;
    void describe(auto& form) {
        form.object(place), form.member("target_influence", buyer), form.member("influence", seller);
    }
    bool onDay(Action&);
    void onLastDay() {}
    std::string line() const;
};

/// A caravan that travels over the post roads, unseen by the map.
struct QuickCaravan {
    static constexpr auto kind = "R91";
    static constexpr Ending ending{Then::GoesOn, Then::GoesOn};
    ArmyId caravan;
    void describe(auto& form) { form.object(caravan); }
    bool onDay(Action&);
    void onLastDay();
};
