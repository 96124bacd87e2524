#pragma once
#include "core/Constants.h"
#include <string>

/// What a player types as a name, without banned words. Each gives way to the replacement; the first entry of
/// the list that fits wins. The list is `text/banned-words.txt` beside the game, one entry a line, for its
/// publisher to extend.
std::string useTextFilter(const std::string& text, const std::string& replacement = DEFAULT_TEXT_FILTER);
