#pragma once
#include "core/Id.h"
#include <string>

class City;
class Hero;

/// What a technology does of its own, once, when `city` has learned it: to places around, to goods, officials
/// or armies. Answers what there is to tell: a place that makes a new good, an official whom it was given to.
std::string applyTechnology(TechnologyId technology, City& city, const Hero& researcher);

/// What it would do elsewhere, but not here; "" for nothing.
std::string missingIn(const City& city, TechnologyId technology);
