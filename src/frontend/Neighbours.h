#pragma once
#include <string>
#include <vector>

class Influence;

/// How a power stands among those whose places border on its own.
struct Neighbours {
    explicit Neighbours(const Influence& power);
    std::vector<const Influence*> powers; ///< the strongest first
    int hardness = 3;                     ///< 1 easy to 4, by what lies open; 5: soon nothing is left
    std::string stars() const;            ///< "★★★☆☆"
    std::string hardnessText() const;     ///< "★★★☆☆ 群雄环伺"
};
