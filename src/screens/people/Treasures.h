#pragma once
#include "core/Id.h"

/// The treasures of the power, where they are given to its people and taken back. `bearer` is who shall get
/// one, and `object` 1 or 2 the place where he carries it, if it is one of those for objects.
void openTreasures(CityId place, ItemId item, HeroId bearer, int object = 0);
