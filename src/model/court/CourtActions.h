#pragma once
#include "model/action/Timed.h"
#include <map>

/// What the court has ordered, as the rules of places ask for it.

struct Boost { ///< "加强生产": what a place makes
    static constexpr auto kind = "R68";
    CityId place;
    double share = 0;
    void describe(auto& form) { form.object(place), form.target(share); }
};
struct Mourning { ///< for an empress: what is still made meanwhile
    static constexpr auto kind = "R103";
    InfluenceId power;
    double share = 1;
    void describe(auto& form) { form.object(power), form.target(share); }
};
struct Overseer { ///< of a region's state works: what he can do, and what he keeps for himself
    static constexpr auto kind = "R106";
    AreaId area;
    InfluenceId power;
    int days = 0;
    HeroId hero;
    double corrupted = 0;
    int total = 0;
    void describe(auto& form) {
        form.object(area), form.member("influence", power), form.member("days", days);
        form.member("hero", hero), form.member("hero_corrupted", corrupted), form.member("hero_total", total);
    }
};
struct Focus { ///< "集中生产": more of single goods, by name
    static constexpr auto kind = "R112";
    InfluenceId power;
    std::map<std::string, double> goods;
    void describe(auto& form) { form.object(power), form.members(goods); }
    double of(const std::string& name) const {
        auto found = goods.find(name);
        return found == goods.end() ? 0 : found->second;
    }
};

struct Loan { ///< what a place has lent; its governor stands surety
    static constexpr auto kind = "R92";
    InfluenceId debtor;
    CityId lender;
    void describe(auto& form) { form.object(debtor), form.member("city_id", lender); }
};

// While relief runs, a calamity doesn't spread to the place.
struct Relief {
    CityId place;
    void describe(auto& form) { form.object(place); }
};
struct LocustRelief : Relief {
    static constexpr auto kind = "R93";
};
struct PlagueRelief : Relief {
    static constexpr auto kind = "R94";
};
struct RiotRelief : Relief {
    static constexpr auto kind = "R95";
};

struct Supervision { ///< of the officials of a place
    static constexpr auto kind = "R99";
    CityId place;
    void describe(auto& form) { form.object(place); }
};
struct Execution {
    static constexpr auto kind = "R111";
    HeroId prisoner, supervisor;
    void describe(auto& form) { form.object(prisoner), form.target(supervisor); }
};

// Foreign places are won over to the power's culture.
struct Favour {
    InfluenceId power;
    CityId place;
    void describe(auto& form) { form.object(power), form.target(place); }
};
struct FavourAtHome : Favour {
    static constexpr auto kind = "R143";
};
struct FavourAbroad : Favour {
    static constexpr auto kind = "R144";
};
