#pragma once
#include "model/hero/HeroFields.h"
#include <span>

class Hero;

/// What officials teach the boys of the power.
struct Subject {
    const char* name;
    int HeroFields::*ability;
    const char* word; ///< for the ability
    bool (*knows)(const Hero& teacher);
    int firstSkill = 0, lastSkill = 0; ///< that he may pass on
};
std::span<const Subject> subjects();

/// A boy learns at once: perhaps a skill of his teacher, and a little more or less of one ability. Answers
/// what the player hears of it.
std::string teach(const Subject& subject, const Hero& teacher, Hero& pupil);
