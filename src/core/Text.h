#pragma once
#include <string>
#include <string_view>
#include <vector>

/// Numbers, dates and versions as the player reads them.

/// Short: 123456 is "12.34万". Mode 2 also knows "亿" and "万亿", mode 1 only "万".
std::string doNumber(double number, int mode = 2, const std::string& suffix = "");
struct NumberAndUnit {
    std::string number, unit;
};
NumberAndUnit doNumber2Object(double number, int mode = 2, const std::string& suffix = "");

int compareVersion(std::string_view a, std::string_view b); ///< 1 when b is newer, -1 when a is newer

std::string ReplaceAll(std::string text, std::string_view search, std::string_view replacement);
std::vector<std::string> split(std::string_view text, char separator); ///< an empty text gives an empty list
std::string join(const std::vector<std::string>& parts, std::string_view separator);

// Rounds of ten days, 36 a year. Negative ones lie before the era; there is no year 0, so 0 to 35 read as
// year 1.
int getYear(int round);
std::string getYearFormation(int year); ///< "196年", "前3年"
std::string getYeartoString(int round); ///< without "年"
std::string getMonthtoString(int round);
std::string getYearAndMonth2String(int round);
std::string lengthOfTime(int rounds); ///< what has passed: "3年2个月"
