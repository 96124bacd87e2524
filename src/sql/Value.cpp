/*
 * Reads the held variant as a text, a real or a whole number; words() finds a text in either of
 * its two forms, and the other readers build on it.
 */
#include "sql/Value.h"
#include "core/Numbers.h"
#include <cstdlib>
#include <functional>

const std::string* Value::words() const {
    if (auto* v = std::get_if<std::string>(&held)) return v;
    auto* v = std::get_if<std::shared_ptr<const std::string>>(&held);
    return v ? v->get() : nullptr;
}
double Value::real() const {
    if (auto* v = std::get_if<std::int64_t>(&held)) return double(*v);
    if (auto* v = std::get_if<double>(&held)) return *v;
    if (auto* v = words()) return std::strtod(v->c_str(), nullptr);
    return 0;
}
int Value::integer() const { return cut(real()); }
std::int64_t Value::wide() const {
    if (auto* v = std::get_if<std::int64_t>(&held)) return *v;
    double v = real();
    // Beyond this range the conversion would be undefined; NaN fails both comparisons and gives 0
    // too.
    return v > -9e18 && v < 9e18 ? std::int64_t(v) : 0;
}
std::string Value::text() const {
    if (auto* v = words()) return *v;
    if (auto* v = std::get_if<std::int64_t>(&held)) return std::to_string(*v);
    if (auto* v = std::get_if<double>(&held)) {
        std::string digits = std::to_string(*v);
        // 2.500000 becomes 2.5, and 3.000000 becomes "3." and then 3; other digits stop the cut,
        // so 100.000000 stays 100.
        digits.erase(digits.find_last_not_of('0') + 1);
        if (digits.back() == '.') digits.pop_back();
        return digits;
    }
    return "";
}
std::size_t Value::hash() const {
    if (auto* v = words()) return std::hash<std::string>()(*v);
    if (auto* v = std::get_if<std::int64_t>(&held)) return std::hash<std::int64_t>()(*v);
    return std::hash<double>()(real());
}
