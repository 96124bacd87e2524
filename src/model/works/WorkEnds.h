#pragma once
#include "core/Id.h"

/// What some great works do at their end that no column of their row says.

class City;
struct GreatWork;

void strengthenPasses(const GreatWork& wall, InfluenceId power);
void openHarbourOfCanal(const GreatWork& canal, InfluenceId power);
void endFloods(const GreatWork& dykes, InfluenceId power);
bool isBehindDykes(const City& place); ///< no flood reaches it any more
void welcomeMonk(const GreatWork& journey, InfluenceId power);
