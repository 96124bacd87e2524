#pragma once
#include <string>

class City;
class Hero;
class Influence;

/// What has changed between two states of a record, as the player reads it: "民忠+81，驻军+3000". Empty when
/// nothing has.
std::string changesOf(const City& before, const City& after);
std::string changesOf(const Influence& before, const Influence& after);
std::string changesOf(const Hero& before, const Hero& after); ///< abilities
