#pragma once
#include "core/Id.h"
#include <string>

class City;
class Hero;
class Influence;

/// Who finds shelter where, when a place is lost, given away or razed, or a journey has lost its goal. All
/// who must place somebody ask here, so that no ruler ends in a pass while he has a city.
enum class Guest {
    Ruler, ///< his court meets in cities only
    Emperor,
    Official,
    Captive,
    Goods ///< find buyers where people live
};

/// The nearest place of the power that suits the guest, without the one that is lost: rulers, emperors and
/// goods go to a city, else to any settled place, else to whatever is left. Null when there is none; whoever
/// asks tells the player then.
City* shelterFor(const Influence& power, Guest guest, int x, int y, CityId lost = {});
City* shelterFor(const Influence& power, Guest guest, const City& lost);
/// When nobody knows any more where the lost place was: from the ruler's seat.
City* shelterFor(const Influence& power, Guest guest, const City* lost = nullptr);
/// With his own power; null for who serves nobody.
City* shelterFor(const Hero& person, const City* lost = nullptr);

/// For those who lose their place or their army to an enemy, and may have no other: then the house takes them
/// in, a lord those of his corps, whose places come back to him before he himself has none.
City* shelterInHouse(Influence* old, int x, int y, Guest guest, CityId lost = {});
City* shelterInHouse(Influence* old, const City& lost, Guest guest = Guest::Official);
/// How a ruler gets away: "逃往邺". Who led a corps and has no other place is his lord's officer again, and
/// no refuge is told from which he could go on.
std::string flightOf(const Influence& old, const City& court);

/// A deposed emperor who lives in the place goes along with those who leave it. The player reads the answer:
/// "天子刘协移驾濮阳。".
std::string moveEmperor(const Influence& host, const City& lost);
