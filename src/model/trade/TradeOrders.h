#pragma once
#include "model/orders/Outcome.h"
#include "model/trade/TradeCountry.h"

/// Orders that an office of far trade gives. Those about caravans stand until they are changed: every round
/// one may leave (TradeCaravans.cpp).

/// Units that the head of an office, or an envoy, can bring abroad.
int loadOf(const Hero& leader);
int loadOfHead(const Hero& head);       ///< who talks well is given more room
HeroId bestHeadFor(const City& office); ///< whose caravans would carry most; not the ruler himself

/// "开通商路": trade with a country begins, on both roads.
struct RelationOrder {
    CityId office;
    CountryId country;
    std::string refusal() const;
    Outcome carryOut() const;
};

/// "派遣商队": what each caravan from an office brings to a country.
struct ExportOrder {
    CityId office;
    CountryId country;
    std::vector<GoodsCount> loads; ///< one for each good that the country wants

    /// What stands; without that as much as the country can use, the most profitable goods first.
    static ExportOrder proposal(const City& office, const TradeCountry& country);
    static std::string refusalFor(const City& office, const TradeCountry& country);
    int capacity() const;
    int most(const GoodsCount& load) const;
    int priceOf(const GoodsCount& load) const; ///< expected abroad for one
    double value() const;
    ExportPlan plan() const; ///< the next caravan, as if the order stood
    /// How much of what the country can use in a season will be sold there, and the friendliness that a year
    /// of it brings.
    struct Season {
        double share;
        int friendshipInYear;
    };
    Season season() const;
    std::string refusal() const;
    Outcome carryOut() const;
};

/// "商品买入": what each caravan from a country brings home.
struct ImportOrder {
    static constexpr int MOST = 9999; ///< of one good
    CityId office;
    CountryId country;
    HeroId officer;
    std::vector<GoodsCount> loads; ///< one for each good that the country sells

    /// What stands; without that what our cities lack.
    static ImportOrder proposal(const City& office, const TradeCountry& country);
    int capacity() const;
    int most(const GoodsCount& load) const;
    double cost() const, value() const; ///< of one caravan: there, and at home
    int days() const;
    std::string refusal() const;
    Outcome carryOut() const;
};

/// "援助赠予": money, food and goods for friendliness.
struct AidOrder {
    CityId office;
    CountryId country;
    HeroId officer;
    std::vector<GoodsCount> loads; ///< one for each good that the country wants
    int money = 0, food = 0;

    static AidOrder proposal(const City& office, const TradeCountry& country); ///< the officer alone
    int capacity() const;
    int most(const GoodsCount& load) const;
    double goodsValue() const;
    double cost() const;    ///< for the treasury, with the money that is given
    int friendship() const; ///< that it will bring, at last round's price of food
    int days() const;
    std::string refusal() const;
    Outcome carryOut() const;
};
