/*
 * Checks how the calendar derives year, month and round from one running count, and how the months
 * fall into seasons. A test sets the count and calls setGameTime before it reads the rest.
 */
#include "data/Calendar.h"
#include <gtest/gtest.h>

TEST(Calendar, derivesTheDateFromTheCount) {
    // 36 rounds make a year, three a month, and months count from 0. There is no year 0, so counts
    // 0 to 35 are moved up by 36: 35 becomes 71, the last round of year 1. Below zero the count is
    // kept, and -37 is the last round of year -2.
    struct {
        int count, kept, year, month, round;
    } cases[] = {{0, 36, 1, 0, 0},    {35, 71, 1, 11, 2},   {36, 36, 1, 0, 0},
                 {71, 71, 1, 11, 2},  {72, 72, 2, 0, 0},    {-1, -1, -1, 11, 2},
                 {-4, -4, -1, 10, 2}, {-36, -36, -1, 0, 0}, {-37, -37, -2, 11, 2}};
    for (auto& c : cases) {
        Calendar date;
        date.nGameRounds = c.count;
        date.setGameTime();
        EXPECT_EQ(date.nGameRounds, c.kept) << c.count;
        EXPECT_EQ(date.nGameYear, c.year) << c.count;
        EXPECT_EQ(date.nGameMonth, c.month) << c.count;
        EXPECT_EQ(date.nGameRound, c.round) << c.count;
    }
}

TEST(Calendar, theFirstMonthClosesTheWinter) {
    Calendar date;
    date.nGameRounds = 72;
    date.setGameTime();
    EXPECT_TRUE(date.isWinter());
    EXPECT_TRUE(date.isFstRoundOfYear());
    // Seasons are numbered from 1, so slot 0 stays unused.
    int seasons[5] = {};
    for (date.nGameMonth = 0; date.nGameMonth < 12; ++date.nGameMonth) {
        // The sum is 1 when a month belongs to exactly one season.
        EXPECT_EQ(date.isSpring() + date.isSummer() + date.isAutumn() + date.isWinter(), 1);
        ++seasons[date.season()];
    }
    for (int season = 1; season <= 4; ++season) EXPECT_EQ(seasons[season], 3);
}
