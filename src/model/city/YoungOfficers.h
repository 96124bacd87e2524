#pragma once
#include <string>

class City;
class Hero;
class Influence;

/// Young people who want to serve the power of a place, drawn in the measure of its ruler. A draft stands
/// nowhere until it is enlisted.
Hero drawOfficer(const City& city);
Hero* enlist(const Hero& draft); ///< null where nobody rules

/// The same by hand: name and traits first, then the abilities, then the rest. They are fifteen.
Hero youngOfficer(const City& place, const Influence* power, const std::string& sex);
void takeAfter(Hero& pupil, const Hero& mentor); ///< nine tenths of his abilities
/// Face and life, which names the sponsor, and what the newcomer owns in the place, if anything.
void present(Hero& pupil, const City& place, const Hero& sponsor, bool owns = true);
