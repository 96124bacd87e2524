#pragma once
#include "model/works/PlaceRules.h"

/// What a party has met in a place is told; a great work asks whether it shall begin.
void tellOf(const Encounter& met, CityId place, HeroId speaker);
