#pragma once
#include "model/trade/TradeCountryFields.h"
#include <optional>
#include <vector>

class City;
class Hero;
class Influence;
class Speciality;

/// How a foreign country fares.
namespace fortune {
inline constexpr const char *Normal = "E1", *Famine = "E2", *Unrest = "E3", *War = "E4", *Plague = "E5",
                            *Harvest = "E6", *Expansion = "E7", *Decline = "E8";
}

/// The two ways to foreign countries, as records number them. Each begins at an office of its own.
enum class TradeWay { None, Land, Sea };
TradeWay wayOf(const City& office);
City* officeOf(const Influence& power, TradeWay way);
const char* headOf(TradeWay way); ///< the title of who is in charge there

/// A good that a country sells. Each caravan from there brings home what is ordered.
struct ForeignGood {
    std::string name;
    int sell = 0, buy = 0; ///< what one is worth at home, and what it costs there
    int count = 0;         ///< its stock
    int capacity = 0;      ///< the greater, the slower the stock grows
    int ordered = 0;
};
/// So much of a good, wherever it lies.
struct GoodsCount {
    std::string name;
    int count = 0;
};
/// What one place gives of it.
struct GoodsShare {
    Speciality* goods;
    int count;
    double worth() const;
    double cost() const; ///< what its makers get; what lies in a market or an office has been paid for
    void hand() const;   ///< it leaves the store, and they are paid
};
/// Our places give in their order until it is enough, or nothing is left.
std::vector<GoodsShare> sharesOf(const Influence& power, const GoodsCount& wanted);

/// The next caravan to a country: what it takes, costs and earns, or why none leaves.
struct ExportPlan {
    std::string refusal;
    City* office = nullptr;
    std::vector<GoodsShare> cargo;
    double cost = 0, value = 0; ///< paid at home, got abroad
    double worth = 0;           ///< at home, whoever was paid for it
};

/// A foreign country with which the player trades by land or sea, and its rules.
class TradeCountry : public TradeCountryFields {
  public:
    // Record and seasons (TradeCountry.cpp)
    void dealData();
    int getDevelopment() const;  ///< the sum of its eight values of government
    int getCivilization() const; ///< and of the twelve of its culture
    std::string getCulture() const, getEventName() const;
    double getMaxExportValue() const;       ///< what it can buy in a season
    static int friendshipFor(double share); ///< what a season brings in which that share of it was sold there
    void refreshTradeCountryFriendly();     ///< each season, by what the player sold there
    void refreshEvent();                    ///< each season: harvests, wars, plagues
    void refreshSpeciality();               ///< each round: its goods grow
    int thanksFor(double value) const;      ///< friendliness for help worth that much
    static double worthOfAid(int goods, int money, int food, double foodPrice, const Hero& envoy);
    void addFriendly2Support(int goods, int money, int food, double foodPrice, const Hero& envoy);
    void brokenFriendly();
    void forgetUs(); ///< the player leads another power, which it doesn't know yet

    // Gifts and envoys (TradeGifts.cpp)
    void refreshTradeEvent();
    void getWifeByTradeCountry(City& place); ///< a princess for the player's ruler
    void addSpeciality2Trade(City& place);   ///< its goods can be stored there

    // What the record holds as text (TradeGoods.cpp)
    std::vector<std::string> wanted() const;              ///< goods that it buys
    std::optional<std::vector<ForeignGood>> sold() const; ///< nothing when the list can't be read
    void keepSold(const std::vector<ForeignGood>& goods); ///< stocks and orders; nothing else changes
    std::vector<GoodsCount> exports(TradeWay way) const;  ///< the standing order; empty: none
    void setExports(TradeWay way, const std::vector<GoodsCount>& order);
    struct Neighbour {
        const TradeCountry* country;
        int friendly; ///< at least, before this one will trade with us
    };
    std::vector<Neighbour> neighbours() const;
    std::string closed() const; ///< which neighbours aren't friendly enough yet; "" when relations can begin

    // Standing orders (TradeCaravans.cpp)
    int daysBy(TradeWay way) const;
    /// Of the next caravan there: the faster way that has an order, and an office from which it can be
    /// carried out.
    TradeWay exportWay() const;
    ExportPlan planExport(TradeWay way) const;
    TradeWay fasterWay(const Influence& power) const; ///< the faster one of those that it has
    void refreshTradeTeam();
    void refreshTrade2Buy();
};

void refreshTradeCountries(); ///< what a round brings to all of them
