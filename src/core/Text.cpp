#include "core/Text.h"
#include "core/Constants.h"
#include "core/Numbers.h"
#include <charconv>
#include <cmath>

/// Shortest decimal digits, never with an exponent.
static std::string digits(double value) {
    char buffer[400];
    auto end = std::to_chars(buffer, buffer + sizeof buffer, value, std::chars_format::fixed).ptr;
    return {buffer, end};
}

std::string doNumber(double number, int mode, const std::string& suffix) {
    double x = std::isnan(number) ? 0 : std::abs(number);
    std::string text;
    if (mode == 2 && x > 1e13) text = digits(std::floor(x / 1e10) / 100) + "万亿";
    else if (mode == 2 && x > 1e9) text = digits(std::floor(x / 1e6) / 100) + "亿";
    else if (x > 1e5) text = digits(std::floor(x / 100) / 100) + "万";
    else text = digits(x);
    return (number < 0 ? "-" : "") + text + suffix;
}

NumberAndUnit doNumber2Object(double number, int mode, const std::string& suffix) {
    auto oneDecimal = [](double value) {
        std::int64_t tenths = std::int64_t(std::floor(value * 10 + 0.5));
        return std::to_string(tenths / 10) + "." + std::to_string(tenths % 10);
    };
    if (mode == 2 && number > 1e9) return {oneDecimal(number / 1e8), "亿" + suffix};
    if (number > 1e5) return {oneDecimal(number / 1e4), "万" + suffix};
    return {digits(number), suffix};
}

int compareVersion(std::string_view a, std::string_view b) {
    auto next = [](std::string_view& rest) {
        auto dot = rest.find('.');
        std::string_view part = rest.substr(0, dot);
        rest = dot == std::string_view::npos ? std::string_view() : rest.substr(dot + 1);
        int value = 0;
        std::from_chars(part.data(), part.data() + part.size(), value);
        return value;
    };
    while (!a.empty() || !b.empty()) {
        int left = next(a), right = next(b);
        if (left != right) return left < right ? 1 : -1;
    }
    return 0;
}

std::string ReplaceAll(std::string text, std::string_view search, std::string_view replacement) {
    if (search.empty()) return text;
    for (std::size_t at = 0; (at = text.find(search, at)) != std::string::npos; at += replacement.size())
        text.replace(at, search.size(), replacement);
    return text;
}
std::vector<std::string> split(std::string_view text, char separator) {
    std::vector<std::string> parts;
    while (!text.empty()) {
        auto end = text.find(separator);
        parts.emplace_back(text.substr(0, end));
        if (end == std::string_view::npos) return parts;
        text.remove_prefix(end + 1);
        if (text.empty()) parts.emplace_back();
    }
    return parts;
}
std::string join(const std::vector<std::string>& parts, std::string_view separator) {
    std::string joined;
    for (auto& part : parts) {
        if (&part != parts.data()) joined += separator;
        joined += part;
    }
    return joined;
}

int getYear(int round) {
    int year = divideDown(round, 36);
    return year == 0 ? 1 : year;
}
std::string getYearFormation(int year) {
    return (year < 0 ? "前" + std::to_string(-year) : std::to_string(year)) + "年";
}
std::string getYeartoString(int round) {
    int year = getYear(round);
    return year < 0 ? "前" + std::to_string(-year) : std::to_string(year);
}
std::string getMonthtoString(int round) { return ARR_MONTH[((divideDown(round, 3) % 12) + 12) % 12]; }
std::string getYearAndMonth2String(int round) {
    return getYeartoString(round) + "年" + getMonthtoString(round);
}
std::string lengthOfTime(int rounds) {
    int years = rounds / 36, months = rounds % 36 / 3;
    if (years && months) return std::to_string(years) + "年" + std::to_string(months) + "个月";
    return years ? std::to_string(years) + "年" : std::to_string(months) + "个月";
}
