/*
 * Derives the date from the count: 75 gives year 2, month 1, ten days 0.
 */
#include "data/Calendar.h"
#include "core/Numbers.h"

void Calendar::setGameTime() {
    if (nGameRounds >= 0 && nGameRounds < 36) nGameRounds += 36;
    nGameYear = divideDown(nGameRounds, 36);
    int ofYear = nGameRounds - nGameYear * 36;
    nGameMonth = ofYear / 3;
    nGameRound = ofYear % 3;
}
