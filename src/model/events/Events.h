#pragma once

/// What happens to the realm after the ten days, beside what its places, powers and people do by themselves.
/// `Round.cpp` calls these by the calendar; each finds out by itself whether it has anything to do.

// Dated history (DatedEvents.cpp, SpecialEvents.cpp)
void refreshAttackEvent();       ///< campaigns that begin in this round
void refreshAttackEventBefore(); ///< the player hears of those that will reach him in a month
void refreshHeroEvent();         ///< two officers meet their hour
void doSpecialEvent();           ///< a lord of the steppe, rebels, the seal in Huainan, floods
void doJapanThief();             ///< raiders from the sea, after the year 600

// Sieges and finds (Encirclement.cpp)
void refreshEncircleCity();
void exploreItems();

// Clans and emperors (Families.cpp)
void doPastKingAction();
void doHeroFamily();
void takePlace2Family();

void doDivinationEvent(); ///< Divination.cpp: what the stars foretell for the year
void updateCityFamous();  ///< CityFame.cpp: the most remarkable places of the realm

/// Allies, overlords, vassals and neighbours turn to the player. (Neighbours.h)
void approachPlayer();
