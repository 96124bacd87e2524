#pragma once
#include "core/Id.h"
#include <string>
#include <vector>

class City;
class Hero;

/// Whom a place can send on an errand: its officials who haven't acted and serve in no army. Afterwards they
/// have acted.
std::vector<Hero*> envoysAt(const City& place);
std::vector<Hero*> officialsAt(const City& place); ///< also those who have acted
/// All of the power, wherever they serve; neither its ruler nor his consorts are officials.
std::vector<Hero*> officialsOf(InfluenceId power);
bool isOfficialOf(InfluenceId power, HeroId person);
/// The one of them who is best at it; empty when there is none. A governor leaves his place only when nobody
/// else can.
HeroId bestEnvoy(const City& place, int Hero::*ability, bool leaves = false);
/// What he achieves counts so much when a form asks whom to propose. A ruler who is needed at court sees to
/// something himself only when nobody else does a tenth as well.
double readinessOf(const Hero& official);
/// Said where no official has time: all have acted, or there is none.
std::string nobodyFree(const City& place);
/// Why he can't go; empty when he can.
std::string envoyRefusal(const City& place, HeroId envoy);
