#pragma once
#include <string>

class Hero;

/// What meets an officer in a place: the row of the rules names it by code, "E1" to "E28", and this does what
/// it brings. `sponsor` is who took him along; newcomers tell of him. Answers whom it concerned, in brackets,
/// as the page ends.
std::string applyCityEvent(const std::string& code, bool accepted, Hero& officer, const Hero& sponsor);
