#pragma once
#include "kit/RealmMap.h"

class Influence;

/// The land that a power holds, in pixels of the map's picture.
struct PowerLand {
    std::string name;
    double left, top, right, bottom;
    bool serves = false; ///< it shows its lord's colour
};
/// Places and whole regions take the colours of their powers; whoever serves `lord` takes his.
std::vector<PowerLand> paintPowers(RealmMap& map, const Influence* lord);
/// Each power's name over its land: across where that is wide, downward where it is high. Smaller ones than
/// `least` stay away.
stage::Container& writeNames(RealmMap& map, const std::vector<PowerLand>& lands, double least = 0);
