#pragma once

class City;
class Hero;

/// Would this official, once he wants to leave, rise in the place and take it along? He does when he is the
/// strongest man there, far from his ruler.
bool daresMutiny(const Hero& ruler, const Hero& official, const City& place);
