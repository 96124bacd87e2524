/*
 * Hashes whole grid points into repeatable pseudo-random numbers and blends them into smooth
 * fields. It keeps no state, so a point and salt give the same value in whatever order callers
 * ask.
 */
#include "Noise.h"
#include <cmath>
#include <cstdint>

namespace land {

static double corner(int x, int y, int salt) {
    uint64_t value = uint64_t(uint32_t(x)) << 32 ^ uint32_t(y) ^ uint64_t(salt) * 0x9E3779B97F4A7C15ull;
    value = (value ^ (value >> 30)) * 0xBF58476D1CE4E5B9ull;
    value = (value ^ (value >> 27)) * 0x94D049BB133111EBull;
    // The top 53 bits times 2^-53 fill a double exactly, so the result is at least 0 and below 1.
    return double((value ^ (value >> 31)) >> 11) * 0x1p-53;
}

double noise(double x, double y, int salt) {
    double left = std::floor(x), top = std::floor(y);
    int column = int(left), row = int(top);
    auto ease = [](double t) { return t * t * (3 - 2 * t); };
    double u = ease(x - left), v = ease(y - top);
    double above = corner(column, row, salt) * (1 - u) + corner(column + 1, row, salt) * u;
    double below = corner(column, row + 1, salt) * (1 - u) + corner(column + 1, row + 1, salt) * u;
    return above * (1 - v) + below * v;
}

double clouds(double x, double y, int salt, int octaves) {
    double sum = 0, weight = 0, share = 1;
    for (int i = 0; i < octaves; i++, share /= 2, x = x * 2 + 17.3, y = y * 2 + 9.1) {
        sum += share * noise(x, y, salt + i);
        weight += share;
    }
    // Dividing by the summed shares keeps the result within 0 to 1; four octaves weigh 1 + 0.5 +
    // 0.25 + 0.125 = 1.875.
    return sum / weight;
}

double grain(int x, int y) { return corner(x, y, 977) * 2 - 1; }

} // namespace land
