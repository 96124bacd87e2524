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
/// Where whoever serves there can go; the corps of its power come back before nobody knows where.
City* shelterInHouse(Influence* old, int x, int y, Guest guest, CityId lost = {});
City* shelterInHouse(Influence* old, const City& lost, Guest guest = Guest::Official);
/// How a ruler gets away: "逃往邺". Who led a corps and has no other place is his lord's officer again, and
/// no refuge is told from which he could go on.
std::string flightOf(const Influence& old, const City& court);
/// What its old owner had begun there, before it gets another.
void endWhatWasBegun(City& place);

/// A page for the history of who held what, when the player had a hand in it.
void recordTaking(const City& place, const Army& attacker, const Influence* winner, const Influence* old);
