#include "core/Random.h"
#include "core/Numbers.h"

static std::uint64_t state = 0x9e3779b97f4a7c15;

void setRandomSeed(std::uint64_t seed) { state = seed * 0x9e3779b97f4a7c15 + 0x632be59bd9b4e019; }
std::uint64_t randomState() { return state; }
void setRandomState(std::uint64_t newState) { state = newState; }

double randomReal() {
    // splitmix64: small, fast, and its whole state is one number that a save can keep.
    std::uint64_t z = (state += 0x9e3779b97f4a7c15);
    z = (z ^ (z >> 30)) * 0xbf58476d1ce4e5b9;
    z = (z ^ (z >> 27)) * 0x94d049bb133111eb;
    return double((z ^ (z >> 31)) >> 11) * 0x1p-53;
}

int randomNumber(int a, int b) {
    return b <= a ? a : std::clamp(cut(a + std::floor(randomReal() * (double(b) - a) + 0.5)), a, b);
}
bool chance(double probability) { return randomReal() < probability; }
