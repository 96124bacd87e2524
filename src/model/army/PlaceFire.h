#pragma once
#include "model/city/City.h"

class Army;

/// A place fires at one army a day, out of those that have struck it: at the largest that besieges it, else
/// at one that struck it in passing. Whoever passes by is hit once in ten days, and never on his way home
/// from a defeat.

/// The army has struck the place, which answers in the evening.
void awaitFire(City& place, Army& army);
/// The evening, when all have marched: every place that was struck answers.
void firePlaces();
