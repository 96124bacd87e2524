#pragma once
#include <algorithm>
#include <cmath>
#include <cstdint>
#include <limits>

/// The formulas run in floating point and are cut to whole numbers at fixed places. A plain cast of an
/// infinite, undefined or too large value is undefined behaviour, so every rule comes through here.
/// Not-a-number gives 0; what is too large gives the largest value.
inline int cut(double value) { ///< toward zero
    if (std::isnan(value)) return 0;
    if (value >= std::numeric_limits<int>::max()) return std::numeric_limits<int>::max();
    if (value <= std::numeric_limits<int>::min()) return std::numeric_limits<int>::min();
    return int(value);
}
inline int cutDown(double value) { return cut(std::floor(value)); } ///< toward the smaller number, for years
inline int halfUp(double value) { return cut(std::floor(value + 0.5)); }
inline int clamped(double value, int least, int most) { return std::clamp(cut(value), least, most); }

/// a + b and a x b for money, food and people, which may leave 32 bits on the way.
inline int sum(std::int64_t a, std::int64_t b) { return cut(double(a + b)); }
inline int product(std::int64_t a, double b) { return cut(double(a) * b); }

/// Whole division downward: -1 by 36 is -1.
inline int divideDown(int a, int b) { return a / b - (a % b != 0 && (a < 0) != (b < 0)); }
