#pragma once

/// The date of a game. One number is kept, the count of rounds of ten days; the rest follows from it. There
/// is no year 0: the counts 0 to 35 are read as 36 to 71, and negative ones are the years before year 1.
struct Calendar {
    int nGameRounds = 0; ///< 36 a year
    int nGameYear = 0;
    int nGameMonth = 0; ///< 0 to 11
    int nGameRound = 0; ///< 0 to 2: first, middle, last ten days

    void setGameTime(); ///< derives year, month and ten days from the count

    bool isFstRoundOfYear() const { return nGameMonth == 0 && nGameRound == 0; }
    bool isSecRoundOfYear() const { return nGameMonth == 0 && nGameRound == 1; }
    bool isLastRoundOfYear() const { return nGameMonth == 11 && nGameRound == 2; }
    // Seasons begin with the months 1, 4, 7 and 10, so a year's first month closes its winter.
    bool isFstRoundOfSeason() const { return nGameMonth % 3 == 1 && nGameRound == 0; }
    bool isSecRoundOfSeason() const { return nGameMonth % 3 == 1 && nGameRound == 1; }
    bool isThirdRoundOfSeason() const { return nGameMonth % 3 == 1 && nGameRound == 2; }
    bool isFourthRoundOfSeason() const { return nGameMonth % 3 == 2 && nGameRound == 0; }
    bool isLastRoundOfSeason() const { return nGameMonth % 3 == 0 && nGameRound == 2; }
    bool isFstRoundOfMonth() const { return nGameRound == 0; }
    bool isSecRoundOfMonth() const { return nGameRound == 1; }
    bool isThirdRoundOfMonth() const { return nGameRound == 2; }
    bool isSpring() const { return season() == 1; }
    bool isSummer() const { return season() == 2; }
    bool isAutumn() const { return season() == 3; }
    bool isWinter() const { return season() == 4; }
    int season() const { return nGameMonth == 0 ? 4 : (nGameMonth + 2) / 3; } ///< 1 spring to 4 winter
};
