#pragma once
#include "model/city/City.h"

class Army;

/// A place fires at one army a day: at the largest that besieges it, else at one that struck it in passing,
/// else at an enemy who camps or marches within its reach. Whoever doesn't besiege it is hit once in ten
/// days, and never on his way home from a defeat.

bool reaches(const City& place, const Army& army); ///< from where it stands today

/// Who doesn't stay before the walls is spared the worst: a volley costs him one man in so many at most.
enum Visit { Besieges = 1, StrikesInPassing = 5, KeepsClear = 10 };
City::Damage volleyAt(const Army& army, const City& by, Visit visit);

/// The army has struck the place, which answers in the evening.
void awaitFire(City& place, Army& army);
/// The evening, when all have marched: every place that has somebody to fire at does so.
void firePlaces();
/// The place that fires at the army where it stands, though it has struck nobody; null when it is left alone.
/// `foe` is a power that it is about to make war on.
City* placeAgainst(const Army& army, InfluenceId foe = {});
