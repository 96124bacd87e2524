/*
 * Plays a trading ruler's game round by round without a window and prints what his trade costs or
 * earns. main opens the story, fixes the luck and the ruler, and then runs one of two loops of 36
 * rounds a year, one for trade at home and one for trade abroad. In both, peace is renewed first,
 * the orders follow as their own proposals suggest, and Round().finish() plays them out. The sums
 * come mostly from the world's account of money, so when that account is read, before or after a
 * round is finished, decides what is counted.
 */
#include "Options.h"
#include "core/GlobalConstant.h"
#include "core/Random.h"
#include "data/Lookup.h"
#include "data/StoryInfo.h"
#include "data/codes/Places.h"
#include "model/army/Army.h"
#include "model/city/City.h"
#include "model/court/CourtOrder.h"
#include "model/court/Meeting.h"
#include "model/influence/Dealings.h"
#include "model/hero/Hero.h"
#include "model/orders/GovernorOrder.h"
#include "model/round/Round.h"
#include "model/trade/CaravanOrder.h"
#include "model/trade/GoodsOrder.h"
#include "model/trade/TradeOrders.h"
#include "model/world/Game.h"
#include "model/world/World.h"
#include "stage/Files.h"
#include <cstdio>
#include <string>

/// ./bench trade [--power ID] [--years N] [--seed N]: a player at peace who sends caravans as the window
/// proposes, buys at his markets what his cities need, and lets the court distribute it. By year: what the
/// goods cost, what the people bought, and how far each city has come and what it waits for.
///
/// ./bench trade --abroad [--years N]: the same ruler with an office on each road to foreign countries, who
/// sends what the forms propose. By year: how friendly each country is and what it can use, and the profit.

struct Books {
    // One year's sums. tradeAtHome starts each year with an empty one and adds it to the totals at
    // the year's end.
    double cost = 0, bought = 0;
    int sent = 0, met = 0;
};
// Looked up anew at each call, because the ruler can fall during a round; the loops test it for
// null before they go on.
static Influence* player() { return getInfluence(GlobalConstant::InfluenceID); }
// A key without an entry counts as 0, and find does not create one in the world's account.
static double booked(const char* key) {
    auto& all = GlobalConstant::world->objUseMoney;
    const auto found = all.find(key);
    return found == all.end() ? 0 : found->second;
}

/// Somebody must live at the market to buy there.
static void send(City& market) {
    // Moves one person at most in each call, so an empty market needs several rounds to reach two.
    if (market.getCityOffical().size() >= 2) return;
    City* largest = nullptr;
    for (City* place : player()->getCityList())
        if (!largest || place->getArmyOtherHero().size() > largest->getArmyOtherHero().size())
            largest = place;
    Hero* learned = nullptr;
    // The ruler and the head of that city stay where they are. Without any city the list is empty
    // and nobody is moved.
    for (Hero* hero : largest ? largest->getArmyOtherHero() : std::vector<Hero*>())
        if (hero->HeroID != player()->LeaderID && hero->HeroID != largest->LeaderID &&
            (!learned || hero->Knowledge > learned->Knowledge))
            learned = hero;
    if (learned) learned->moveCity(market.CityID);
}
static void trade(Books& books) {
    for (City* place : player()->getCityList()) {
        if (place->isMatchCityLook(PlaceKind::Market)) {
            send(*place);
            // The cost is added only when the order was really carried out; a proposal of nothing
            // is not tried.
            if (const MarketOrder order = MarketOrder::proposal(*place);
                order.count > 0 && order.carryOut().done)
                books.cost += order.cost();
        }
        // One caravan order at most for each place and round, and none once two are on their way.
        if (story().getInfluenceBusinessArmyList(place->InfluenceID, place->CityID).size() < 2)
            books.sent += CaravanOrder::proposal(*place).carryOut().done;
    }
}
// Holds one meeting of the court where the ruler stays and carries out its proposals until one
// fails.
static void distribute(Books& books) {
    const City* seat = player()->Leader() ? player()->Leader()->getPosition() : nullptr;
    if (!seat) return;
    std::vector<HeroId> present;
    // Those invited are taken in the order of the list until the quota is full; the rest stay
    // away.
    for (const Hero* hero : Meeting::invited(*seat))
        if (int(present.size()) < Meeting::quota(*seat)) present.push_back(hero->HeroID);
    // If the meeting cannot begin there is nothing to end, so the function leaves before both the
    // orders and Meeting::end().
    if (!Meeting::begin(seat->CityID, present).done) return;
    while (CourtOrder::proposal(8).carryOut().done) ++books.met;
    Meeting::end();
}

static std::string waitsFor(const City& city) {
    std::string text;
    auto lacks = [&](const std::string& what) { text += (text.empty() ? "" : ", ") + what; };
    auto& extra = city.ExtraContent;
    if (extra.nextboom && extra.boom.value_or(0) < *extra.nextboom)
        lacks("繁荣" + std::to_string(int(*extra.boom)) + "/" + std::to_string(int(*extra.nextboom)));
    // Amounts below 1 are left out, and the others are cut to whole numbers: 2.7 is shown as 2.
    if (extra.need)
        for (auto& need : *extra.need)
            if (need.count >= 1) lacks(need.name + std::to_string(int(need.count)));
    // The mean of seven values in whole numbers: a sum of 4000 gives 571. It is printed with the
    // walls even when nothing else is lacking, so the text is never empty.
    const int average = (city.MinZhong + city.NongYe + city.GongYe + city.ShangYe + city.ZhiAn +
                         city.MinSheng + city.ShengYu) /
                        7;
    lacks("城防" + std::to_string(city.ChengFang) + " 治理" + std::to_string(average));
    return text;
}

static int tradeAtHome(InfluenceId power, int years) {
    double cost = 0, bought = 0;
    for (int year = 1; year <= years && player(); ++year) {
        Books books;
        for (int round = 0; round < 36 && player(); ++round) {
            for (Influence* other : story().getInfluenceList_Other(power)) ally(*player(), *other, 108);
            const double last = booked("businessbuy"); // the books of the last round are still open
            trade(books);
            // Rounds 0, 3, 6 and so on to 33, which makes twelve meetings a year.
            if (round % 3 == 0) distribute(books);
            // What stood in the account before was already added after the last round, so only the
            // growth counts. If the entry was 500 and is 800 after the orders, 300 are added.
            books.cost += booked("businessbuy") - last;
            Round().finish();
            books.cost += booked("businessbuy"), books.bought += booked("storeuse");
        }
        // A year in which the ruler falls is neither printed nor added to the totals.
        if (!player()) break;
        cost += books.cost, bought += books.bought;
        std::printf(
            "year %d: goods %.0f, people bought %.0f, %d caravans formed, %d deliveries of the court, "
            "treasury %d\n",
            year, books.cost, books.bought, books.sent, books.met, player()->Money);
        for (City* city : player()->getCityList(PlaceKind::RegularCity))
            std::printf("  %-8s %s %7d  %s\n", city->Name.c_str(), city->getLevelName().c_str(), city->People,
                        waitsFor(*city).c_str());
        std::fflush(stdout);
    }
    std::printf("goods_cost %.0f 两\npeople_bought %.0f 两\n", cost, bought);
    return 0;
}

/// Who can carry most is at its head; every spring the orders are given anew.
static void tradeFrom(City& office, bool anew) {
    // An office without a head gets one first, and its present development is kept.
    if (!office.Leader()) GovernorOrder{office.CityID, bestHeadFor(office), office.DevelopmentID}.carryOut();
    const TradeWay way = wayOf(office);
    for (TradeCountry* country : story().getTradeCountryList()) {
        // Relations are sought by both offices with every country, before the roads are compared.
        RelationOrder{office.CityID, country->CountryID}.carryOut();
        const TradeWay other = way == TradeWay::Land ? TradeWay::Sea : TradeWay::Land;
        // A country is left to the other road if that is shorter. With 20 days by land and 30 by
        // sea, the sea office skips it and the land office supplies it; at equal days both do.
        if (country->daysBy(other) < country->daysBy(way)) continue;
        // Exports that are already set are not proposed again, so they must be emptied here for a
        // new proposal to be made.
        if (anew) country->setExports(way, {});
        if (country->exports(way).empty()) ExportOrder::proposal(office, *country).carryOut();
    }
}
static int tradeAbroad(InfluenceId power, int years) {
    // Whoever has opened both roads holds a good part of the realm by then.
    const auto others = story().getInfluenceList_Other(power);
    // The list is a copy, so it stays the same while powers surrender. A quarter is rounded down:
    // of ten others two surrender, of three none.
    for (std::size_t i = 0; i < others.size() / 4; ++i) others[i]->setSurrender(*player(), {});
    std::vector<City*> offices;
    for (City* place : player()->getCityList())
        if (place->isMatchCityLook(PlaceKind::Village) && offices.size() < 2) {
            // The first village found becomes the office by land, the second the one by sea. With
            // a single village there is no office by sea.
            place->LookID = offices.empty() ? look::LandTradeOffice : look::SeaTradeOffice;
            place->dealData();
            offices.push_back(place);
        }
    double all = 0;
    for (int year = 1; year <= years && player(); ++year) {
        double gain = 0;
        for (int round = 0; round < 36 && player(); ++round) {
            for (Influence* other : story().getInfluenceList_Other(power)) ally(*player(), *other, 108);
            // Only the first round of a year asks for new exports; later rounds just fill in where
            // a country has none.
            for (City* office : offices) tradeFrom(*office, round == 0);
            Round().finish();
            gain += booked("tradegain");
        }
        all += gain;
        // Unlike at home, the year in which the ruler falls is still printed, with a treasury of
        // 0.
        std::printf("year %d: profit %.0f, treasury %d\n", year, gain, player() ? player()->Money : 0);
        for (const TradeCountry* country : story().getTradeCountryList())
            std::printf("  %-10s friendliness %4d  demand %9.0f  %s%s\n", country->Name.c_str(),
                        country->Friendly, country->getMaxExportValue(), country->getEventName().c_str(),
                        country->isFriendly > 0 ? "" : "  no relations");
        std::fflush(stdout);
    }
    std::printf("abroad_profit %.0f 两\n", all / years);
    return 0;
}

int main(int count, char** words) {
    InfluenceId power("C1");
    // 0 years means that none were asked for: then 15 are played abroad and 12 at home.
    int years = 0, seed = 1;
    bool abroad = false;
    readOptions(count, words,
                {{"--abroad", abroad}, {"--power", power}, {"--years", years}, {"--seed", seed}});
    std::string error;
    if (!openGame(stage::files::programFolder() + "data/sqlite/new/E00008.sqlite", error))
        return std::fprintf(stderr, "%s\n", error.c_str()), 1;
    setRandomSeed(std::uint64_t(seed));
    // player() reads this number, so it must be set before either loop begins.
    GlobalConstant::InfluenceID = power;
    story().setInfluenceID(power);
    return abroad ? tradeAbroad(power, years ? years : 15) : tradeAtHome(power, years ? years : 12);
}
