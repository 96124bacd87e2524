#pragma once
#include "core/Id.h"
#include <vector>

class Hero;

/// Officers whom the player has made himself come into the story that is open, as free persons whom anybody
/// may win over. Whatever their age, they live for some years yet.
void addOwnOfficers();
std::vector<Hero*> ownOfficers(); ///< those who have come
