#pragma once
#include "core/Id.h"
#include "model/influence/Kin.h"
#include <string>

class City;
class Hero;

/// Who stays with the ruler when one of his places goes to somebody else: captives, and whoever isn't fated
/// to go along, whatever office they hold. They move to the seat; not the one who gets the place.
void moveHousehold(const City& place, CityId seat, Fate fate, HeroId except = {});

/// What the orders of the ruler's own house ask first.

Hero* rulerOf(const City& city);                ///< of the power that holds it; null when nobody does
std::string notAtCourt(const City& city);       ///< the player's ruler must live there
std::string rulerActed(const City& city);       ///< the same, and he must still have time this round
std::string rulerTakesNoWife(const City& city); ///< the same, and he must be a man
