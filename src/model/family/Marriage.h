#pragma once
#include "model/hero/Hero.h"

/// Weddings.

bool areKin(const Hero& one, const Hero& other);   ///< of one house, parent or child, brother or sister
bool mayWed(const Hero& groom, const Hero& bride); ///< both grown up and no kin; she rules nothing
/// She leaves posts, prison and her former power, and follows him: a ruler's bride as his consort, another as
/// an official. Both biographies tell it. False, and nothing changes, when they may not.
bool wed(Hero& groom, Hero& bride);
void fileMarriage(Hero& groom,
                  Hero& bride); ///< no more than that it is so, and that both biographies tell it
void delight(Hero& hero);       ///< abilities and merit that a happy match brings

// Brides who enter the game with their wedding
/// Eighteen years old, with names of that culture; not yet filed.
Hero makeBride(CultureId culture, const std::string& family = "");
/// She joins the power, lives in the place and is his wife. Null when she can't be filed.
Hero* marry(const Hero& bride, Hero& husband, const Influence& power, const City& place);
