#pragma once
#include "model/works/PlaceRules.h"
#include <functional>

/// What a party has met in a place is told; a great work asks whether it shall begin, and what they do after
/// a no.
void tellOf(const Encounter& met, CityId place, HeroId speaker, std::function<void()> afterNo);
