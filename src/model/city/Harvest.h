#pragma once

class City;

/// Fields are reaped once to three times a year, by their region; months count from 0. In January all are.
inline bool isHarvest(int harvestsAYear, int month) {
    return harvestsAYear == 1   ? month == 0
           : harvestsAYear == 2 ? month == 0 || month == 6
           : harvestsAYear == 3 ? month == 0 || month == 4 || month == 9
                                : false;
}

/// What 均田制 gives to the households of a place, as their own.
double allotmentOf(const City& place);
