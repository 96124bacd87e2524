#pragma once
#include <string>
#include <vector>

class City;
class Hero;
class Influence;

/// Would this official, once he wants to leave, rise in the place and take it along? He does when he is the
/// strongest man there, far from his ruler.
bool daresMutiny(const Hero& ruler, const Hero& official, const City& place);
/// Would he, who may leave at the end of this season? Also of one who isn't there yet.
bool mightRiseIn(const City& place, const Hero& official);
/// All there who may leave at the end of this season, when one of them would rise; empty where none does.
std::vector<Hero*> mutineersIn(const City& place);
std::string fearOfMutiny(const City& place); ///< in words: who they are, and what they may do
/// The player hears it while there is still time to call them away.
void tellOfMutineers(const Influence& power);
