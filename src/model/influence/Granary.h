#pragma once
#include <cmath>

class Hero;
class Influence;

/// What becomes of a granary, ten days after ten days: what is eaten, what each harvest brings, what vassals
/// send, and what December throws away. Warnings, proposals and whoever takes grain for other ends all ask
/// this one forecast.
struct Granary {
    /// The lowest stock until the January harvest. What is above 0 may go to other ends; below 0, as much is
    /// missing.
    double least = 0;
    double income = 0; ///< what harvests and vassals bring in a year
    int days = 0;      ///< until it is empty; `endless` when the harvests feed everybody

    static constexpr int endless = 9999;
    double missing() const { return least < 0 ? std::ceil(-least) : 0; } ///< whole sacks, like `spare`
    double spare() const { return least > 0 ? std::floor(least) : 0; }
};

/// `daily`: as if so much were eaten each day; else what is eaten today.
Granary forecastOf(const Influence& power, double daily = -1);

/// As much grain as he can buy at once.
int mostGrainFor(const Hero& trader);
/// What markets sell the realm in so many days: one purchase in ten, by its best trader.
double grainOnSale(const Influence& power, int days);

inline constexpr double dailyRation = 0.01; ///< of a soldier in a garrison
/// How many more men a year's grain feeds; half as much again may be bought, if markets sell it and it costs
/// only a small part of the treasury.
double menToFeed(const Influence& power);
/// How many men will have to go home in the next ten days, if no more food comes.
int menWithoutFood(const Influence& power);

/// What a vassal or a corps gives its lord in a season: a share of its treasury and of the grain that it can
/// do without; what corps of its own hold counts as its own. `friendly`: as if they were that close.
struct Tribute {
    int money = 0, food = 0;
};
Tribute tributeOf(const Influence& vassal, const Influence& lord, int friendly = -1);
