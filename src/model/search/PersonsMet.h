#pragma once

class City;
class Hero;

/// People who come to an officer in a place and will serve his power. `sponsor` went first among those who
/// searched. Each answers null when there is nobody, or nowhere to live.
Hero* recommendedAt(const City& place); ///< a free person, or a captive who is held there
Hero* addPupil(const Hero& mentor, const Hero& sponsor);
Hero* addHeroine(const Hero& officer, const Hero& sponsor); ///< who draws her father's bow
