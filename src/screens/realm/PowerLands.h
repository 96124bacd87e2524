#pragma once
#include "kit/RealmMap.h"

class Influence;

/// The land that a power holds.
struct PowerLand {
    std::string name;
    std::vector<std::string> places; ///< parts of the map
};
/// Places and whole regions take the colours of their powers; whoever serves `lord` takes his.
std::vector<PowerLand> paintPowers(RealmMap& map, const Influence* lord);
/// Each power's name in its land, the greatest first and none over another, nor over the regions' names when
/// they are `shown`. Where there is no room left a small power goes without.
stage::Container& writeNames(RealmMap& map, const std::vector<PowerLand>& lands, bool areasShown);
