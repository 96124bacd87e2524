#pragma once
#include "core/Id.h"
#include <string>
#include <vector>

/// What the yearly records say of a power's places. The records are written in the last ten days of a year.

struct YearTotal {
    int year = 0;        ///< rounds by 36
    std::string caption; ///< "196年", "前3年"
    double people = 0, economy = 0, trade = 0;
};
std::vector<YearTotal> yearTotals(InfluenceId power); ///< the newest first

/// A place in one year; its name, kind, level and people are those of today.
struct CityYearLine {
    CityId city;
    double economy, trade, use, tax, production;
};
std::vector<CityYearLine> cityYear(InfluenceId power, int year);
