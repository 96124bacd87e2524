#pragma once
#include "core/Id.h"
#include <string>
#include <vector>

class City;
class Hero;
class Influence;

/// One thing that a higher title asks for, and how far the power is.
struct Condition {
    std::string caption, text;
    bool met;
};
Condition freedom(const Influence& power); ///< nobody stands above it
/// What its next rank asks for; nothing at the top.
std::vector<Condition> nextRankAsks(const Influence& power);
/// Nothing but money is missing for it and half of that is there; or all is, until the season ends and he
/// rises, unless a quarter of the treasury goes.
bool savesForNextRank(const Influence& power);
bool isNamedAfterSomebody(const Influence& power); ///< it has no name of its own yet, as a state has
/// What it takes from the power, as the end of a sentence; "" for nothing.
std::string priceOfNextRank(const Influence& power);
std::vector<Hero*>
emperorsHeldBy(const Influence& power); ///< deposed ones, who end as commoners when it is crowned

/// Its capital; who has no city rules from where he lives.
City* seatOf(const Influence& power);
/// Why its ruler never calls his officials together; empty where he does.
std::string whyNoCourt(const Influence& power);
std::string whyNoCourt(CultureId ways, const Hero* ruler);

/// A name that no other living power bears: as wished, else "后唐" or "新唐". "唐", "唐国" and "唐朝" are
/// one.
std::string nameOfItsOwn(const std::string& wished, InfluenceId whose);
bool isNameTaken(const std::string& name, InfluenceId whose);

/// Who turns away from a ruler who takes the throne by his own word: the less famous he is, the more.
struct Outcry {
    std::vector<Influence*> friends, enemies; ///< treaties that end, and wars that begin
    std::vector<Hero*> officials;             ///< some of them resign
};
Outcry outcryAt(const Influence& power);

/// What a ruler needs to call himself king of an old seat.
struct Claim {
    bool treasure = false, fame = false, free = false, city = false;
    std::string greatestCity;
};
Claim claimTo(const Influence& power, const City& seat);
