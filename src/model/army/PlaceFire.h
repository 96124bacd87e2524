#pragma once
#include "model/city/City.h"

class Army;

/// A place fires at one army a day: at the largest that besieges it, else at one that struck it in passing,
/// else at an enemy who camps or marches within its reach. Whoever doesn't besiege it is hit once in ten
/// days, and never on his way home from a defeat.

bool reaches(const City& place, const Army& army); ///< from where it stands today

/// One volley. Whoever hasn't struck the place keeps clear of it: that costs him a tenth of his men at most.
City::Damage volleyAt(const Army& army, const City& by, bool hasStruck);

/// The army has struck the place, which answers in the evening.
void awaitFire(City& place, Army& army);
/// The evening, when all have marched: every place that has somebody to fire at does so.
void firePlaces();
/// The place that fires at the army where it stands, though it has struck nobody; null when it is left alone.
/// `foe` is a power that it is about to make war on.
City* placeAgainst(const Army& army, InfluenceId foe = {});
