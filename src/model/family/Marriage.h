#pragma once
#include "model/hero/Hero.h"

/// Brides who enter the game with their wedding.

Hero makeBride(CultureId culture); ///< eighteen years old, with names of that culture; not yet filed
/// She joins the power, lives in the place and is his wife. Null when she can't be filed.
Hero* marry(const Hero& bride, Hero& husband, const Influence& power, const City& place);
