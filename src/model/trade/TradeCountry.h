#pragma once
#include "model/trade/TradeCountryFields.h"

class City;
class Hero;

/// How a foreign country fares.
namespace fortune {
inline constexpr const char *Normal = "E1", *Famine = "E2", *Unrest = "E3", *War = "E4", *Plague = "E5",
                            *Harvest = "E6", *Expansion = "E7", *Decline = "E8";
}

/// A foreign country with which the player trades by land or sea, and its rules.
class TradeCountry : public TradeCountryFields {
  public:
    // Record and seasons (TradeCountry.cpp)
    void dealData();
    int getDevelopment() const;  ///< the sum of its eight values of government
    int getCivilization() const; ///< and of the twelve of its culture
    std::string getCulture() const, getEventName() const;
    double getMaxExportValue() const;   ///< what it can buy in a season
    void refreshTradeCountryFriendly(); ///< each season, by what the player sold there
    void refreshEvent();                ///< each season: harvests, wars, plagues
    void refreshSpeciality();           ///< each round: its goods grow
    void addFriendly2Support(int goods, int money, int food, double foodPrice, const Hero& envoy);
    void addFriendly2Buy(int value);
    void brokenFriendly();

    // Gifts and envoys (TradeGifts.cpp)
    void refreshTradeEvent();
    void getWifeByTradeCountry(City& place); ///< a princess for the player's ruler
    void addSpeciality2Trade(City& place);   ///< its goods can be stored there

    // Standing orders (TradeCaravans.cpp); the caravans arrive in model/action/
    void refreshTradeTeam();
    void refreshTrade2Buy();
};

void refreshTradeCountries(); ///< what a round brings to all of them
