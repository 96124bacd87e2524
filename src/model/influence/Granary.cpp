#include "model/influence/Granary.h"
#include "core/Numbers.h"
#include "data/Lookup.h"
#include "data/StoryInfo.h"
#include "model/city/City.h"
#include "model/city/Harvest.h"
#include "model/hero/Hero.h"
#include "model/influence/Bonds.h"
#include <algorithm>
#include <array>
#include <vector>

/// By months. Computers reap everything in January.
static std::array<double, 12> harvestsOf(const Influence& power) {
    std::array<double, 12> harvests{};
    for (const City* place : power.getCityList()) {
        const double food = place->getCityPerFood();
        for (int month = 0; month < 12; ++month)
            if (power.isPlayer() ? isHarvest(place->getCityRipe(), month) : !month) harvests[month] += food;
    }
    return harvests;
}

/// `gifts` are what others send each season.
static Granary forecast(const Influence& power, double daily, const std::vector<double>& gifts, int rounds) {
    const std::array<double, 12> harvests = harvestsOf(power);
    const double room = power.isPlayer() ? power.getInfluenceFoodCapacity() : Influence::MAX_FOOD;
    Calendar date = story();
    double food = power.Food;
    Granary result{.least = food, .days = Granary::endless};
    for (double harvest : harvests) result.income += harvest;
    for (double gift : gifts) result.income += gift;
    bool thisYear = true;
    double wasted = 0; // what finds no room in December
    for (int season = 0; date.nGameRounds - story().nGameRounds < rounds;) {
        food -= 10 * daily;
        if (food < 0 && result.days == Granary::endless)
            result.days = (date.nGameRounds - story().nGameRounds) * 10 + cut((food + 10 * daily) / daily);
        if (thisYear) result.least = std::min(result.least, food + wasted); // whoever takes it saves it
        ++date.nGameRounds, date.setGameTime();
        if (date.isFstRoundOfYear()) thisYear = false, season = 0;
        if (!thisYear && food < 0) break;
        if (date.isFstRoundOfMonth()) food += harvests[date.nGameMonth];
        if (date.isSecRoundOfSeason() && season < int(gifts.size())) food += gifts[season++];
        if (date.isLastRoundOfYear()) {
            if (thisYear) wasted = std::max(0.0, food - room);
            food = std::min(food, room);
        }
        food = std::min<double>(food, Influence::MAX_FOOD);
    }
    return result;
}

Granary forecastOf(const Influence& power, double daily) {
    // Each season takes its share of what the one before has left.
    std::vector<double> gifts(4);
    for (const Influence* vassal : story().getInfluenceList_League(power.InfluenceID)) {
        if (!power.isAttachedWithInfluence(vassal->InfluenceID) &&
            !power.isCorpsByForInfluence(vassal->InfluenceID))
            continue;
        const double first = tributeOf(*vassal, power).food, left = 1 - first / std::max(1, vassal->Food);
        double gift = first;
        for (double& season : gifts) season += gift, gift *= left;
    }
    return forecast(power, daily < 0 ? power.getUseFood() : daily, gifts, Granary::endless / 10);
}

int mostGrainFor(const Hero& trader) {
    return trader.Knowledge * trader.Knowledge * (trader.ShangCai > 0 ? 10 : 6);
}
double grainOnSale(const Influence& power, int days) {
    int most = 0;
    for (const Hero* one : story().getOfficalList(power.InfluenceID))
        most = std::max(most, mostGrainFor(*one));
    return most * (days / 10.0);
}

double menToFeed(const Influence& power) {
    const double grown = forecastOf(power).income,
                 bought = std::min(
                     {grown / 2, power.Money / 20.0 * std::max(1, power.FoodPrice), grainOnSale(power, 360)});
    return std::max(0.0, ((grown + bought) / 360 - power.getUseFood()) / dailyRation);
}

Tribute tributeOf(const Influence& vassal, const Influence& lord, int friendly) {
    if (friendly < 0) friendly = lord.getLeagueFriendly(vassal.InfluenceID);
    const double share = 0.1 + 0.003 * friendly;
    double money = 0, food = 0, spare = 0;
    for (const Influence* one : houseOf(vassal)) {
        money += one->Money;
        food += one->Food, spare += forecast(*one, one->getUseFood(), {}, 36).least;
    }
    // His men have to eat until the harvest.
    return {cut(std::max(0.0, money) * share), cut(std::max(0.0, std::min(food, spare)) * share)};
}
