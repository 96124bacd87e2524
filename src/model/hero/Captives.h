#pragma once
#include "model/hero/Hero.h"

/// What a captor does with a captive.

void makeEnemies(Hero& victim, HeroId ruler); ///< who is close to him hates the one that puts him to death
/// False when his power is gone: he is a free man there. The player reads of his own people.
bool sendHome(Hero& captive, const City& prison);
void tellFreed(const Hero& person, const City& prison);
