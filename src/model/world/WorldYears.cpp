/*
 * Keeps two records for the story: totals over all cities and powers, each with its percentage of
 * an earlier row, and the player's gains in a year beside the state of his realm when the first
 * one was booked. Both methods build their row locally and hand it to the story as their last
 * step.
 */
#include "core/GlobalConstant.h"
#include "core/Numbers.h"
#include "data/Lookup.h"
#include "model/army/Army.h"
#include "model/city/City.h"
#include "model/influence/Influence.h"
#include "model/world/World.h"
#include <cmath>

void World::addGlobalInformation() {
    double people = 0, soldiers = 0, reserve = 0, harvest = 0, food = 0, business = 0, money = 0;
    for (City& city : story().tCity) {
        people += city.People;
        soldiers += city.getArmyCount();
        reserve += city.NormalSoldier;
        harvest += city.getCityPerFoodWithoutTax();
        business += city.getCityPerWithoutTax();
    }
    for (Influence* power : story().getInfluenceList()) food += power->Food, money += power->Money;

    StatisticsRow now;
    const auto older = story().getInformationStatistic();
    // The change is a percentage of the old total, rounded up: 3000 after 2000 gives 150, and 2001
    // after 2000 gives 101, not 100. Without an older row, with an old total of 0, or with a new
    // one that isn't above 0, it stays at 100, which also keeps the division from a zero.
    auto fill = [&](std::int64_t StatisticsRow::*total, int StatisticsRow::*change, double value) {
        now.*total = std::int64_t(value);
        now.*change = 100;
        if (!older.empty() && older.front().*total != 0 && value > 0)
            now.*change = cut(std::ceil(value / double(older.front().*total) * 100));
    };
    using S = StatisticsRow;
    fill(&S::AllPeople, &S::PeopleFluctuate, people);
    fill(&S::AllArmyCount, &S::ArmyCountFluctuate, soldiers);
    fill(&S::AllNormalSoldier, &S::NormalSoldierFluctuate, reserve);
    fill(&S::AllFoodPerYear, &S::FoodPerYearFluctuate, harvest);
    fill(&S::AllFood, &S::FoodFluctuate, food);
    fill(&S::AllBusiness, &S::BusinessFluctuate, business);
    fill(&S::AllMoney, &S::MoneyFluctuate, money);
    story().addInformationStatistic(now);
}

void World::addPlayerAchievement(Achievement kind, double amount, InfluenceId power) {
    Influence* player = GlobalConstant::isPlayer(power) ? getInfluence(power) : nullptr;
    if (!player) return;
    AchievementRow year;
    // Later gains of the same year start from the stored row, so the figures taken below stay
    // those of the first booking.
    if (auto* begun = story().getPlayerAchievementByRound(story().nGameYear)) year = *begun;
    else { // the realm as it stands when the year's first gain is booked
        year.People = cut(player->getPeopleCount());
        year.Soldier = player->getArmyCount();
        year.Famous = player->Famous;
        year.Offical = int(player->getOffical().size());
        year.Credit = cut(player->getOfficalCredit());
        year.AverageAge = halfUp(player->getOfficalAvgAge());
        year.AverageManagement = cut(player->getCityAvgManagement());
        year.AverageCulture = cut(player->getCityAvgCulture());
        year.Attack = cut(player->getArmyAttack());
        year.Family = int(player->getLeaderFamily().size());
    }
    static constexpr int AchievementRow::*totals[] = {&AchievementRow::Food, &AchievementRow::Recruit,
                                                      &AchievementRow::Business};
    // `kind` is used as an index, so the table must keep the order of `Achievement` and needs an
    // entry for a new kind. The reference points into the local row, which reaches the story only
    // through the call at the end.
    int& total = year.*totals[int(kind)];
    total = cut(total + amount);
    story().addPlayerAchievement(year);
}
