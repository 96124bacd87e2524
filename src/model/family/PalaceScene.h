#pragma once
#include "core/Id.h"
#include <string>
#include <vector>

/// How an order of the ruler's house ended: who is seen, what is said, what has changed.
struct PalaceScene {
    struct Change {
        std::string caption, text;
        std::string change = ""; ///< with its sign
        bool good = true;
    };
    HeroId one, other;
    std::string text;
    std::vector<Change> changes;
};
