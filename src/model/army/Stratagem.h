#pragma once

class Army;
class City;
class Hero;

/// How an official in a place reaches an army in the field, and tricks the enemy's.

int messengerDays(const City& from, const Army& army);
int lead(const Hero& plotter,
         const Army& enemy); ///< how much cleverer he is than the cleverest of its officers
inline bool outwits(const Hero& plotter, const Army& enemy) { return lead(plotter, enemy) > 0; }
int confusionLasts(const Hero& plotter, const Army& enemy); ///< days
void confuse(Army& enemy, Hero& plotter, int days);         ///< in so many days
void learnFromPlot(Hero& plotter);                          ///< he has acted, and knows better next time
