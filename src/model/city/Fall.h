#pragma once
#include "model/city/City.h"
#include "model/influence/Shelter.h"

/// What a razed and a surrendered place have in common.

bool isPlayers(const Army& army);
std::string nameOf(const Influence* power); ///< "" without one

/// A day of siege leaves marks on the walls, and on the town once they are breached. The place isn't filed.
void breakWalls(City& city, const Army& attacker);
/// The officers of the army remember the place they took.
void countConquest(const Army& army, const City& place);
/// What a beaten man carries goes to the victor.
void loseItems(Hero& loser, const Army& victor);
/// An emperor who lost everything is brought to the nearest place that honours him, except the one that fell.
void deposeEmperor(Hero& emperor, const Influence& old, int x, int y, CityId except = {});
void welcomeEmperor(InfluenceId power); ///< it will rise for holding him
void endPower(Influence& old, Influence* winner);
/// What its old owner had begun there, before it gets another.
void endWhatWasBegun(City& place);

/// A page for the history of who held what, when the player had a hand in it.
void recordTaking(const City& place, const Army& attacker, const Influence* winner, const Influence* old);
