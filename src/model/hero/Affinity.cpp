#include "model/hero/Affinity.h"
#include "model/hero/Hero.h"
#include <algorithm>

int approach(Hero& hero, const Hero& other, int steps) {
    const int before = hero.getFriendlyDValue(&other), gap = other.Friendly - hero.Friendly;
    const int move = std::min(steps, std::abs(gap));
    hero.Friendly += gap >= 0 ? move : -move;
    hero.dealData();
    return before - hero.getFriendlyDValue(&other);
}
