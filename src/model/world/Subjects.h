#pragma once
#include "core/Id.h"
#include <string>

class Army;
class City;
class Hero;
class Influence;

/// What the rules of the records ask of the subjects above them, which they don't know otherwise. Each answer
/// stands with its subject, in the folder that is named.

// model/court
double orderedProduce(const City& city, const std::string& goods); ///< what decrees make of a place's produce
// model/diplomacy
void recallEnvoy(const Hero& ruler); ///< who comes to the throne on the way turns back, and it is told
