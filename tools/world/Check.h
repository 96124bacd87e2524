#pragma once
#include "Story.h"

/// What the rules ask of the texts, as far as a program can tell. Each complaint names table, row and column;
/// in which folder the table stands, `makeAndCheck` adds.
void checkRules(const Rules& rules, Problems& problems);
void checkStory(const Story& story, Problems& problems);
std::vector<Story>
makeAndCheck(const Texts& texts); ///< all stories, with everything that is wrong in `texts.problems`
