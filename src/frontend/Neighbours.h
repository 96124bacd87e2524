#pragma once
#include <string>
#include <vector>

class Influence;

/// How a power stands among those whose places border on its own.
struct Neighbours {
    explicit Neighbours(const Influence& power);
    std::vector<const Influence*> powers; ///< the strongest first
    int hardness = 3;                     ///< 1 easy to 5: gone soon; what lies open until 4
    std::string stars() const;            ///< "★★★☆☆"
    std::string hardnessText() const;     ///< "★★★☆☆ 群雄环伺"
};
