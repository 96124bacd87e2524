#pragma once
#include "model/influence/Influence.h"
#include "model/world/ReportKinds.h"
#include <string>

/// How the rules of the powers tell what happened. Without a loaded game nobody listens.

void announce(int type, const std::string& text); ///< a line of the list at the end of the round
void notify(int type, const std::string& text,
            const std::string& title = ""); ///< a page with a picture, which gives the title if nobody else does
/// The player's ledgers of money and food; other powers keep none.
void bookMoney(const Influence& power, const char* key, double amount);
void bookFood(const Influence& power, const char* key, double amount);
void remember(Hero& person, const std::string& text); ///< a line in his biography
