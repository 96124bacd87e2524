#pragma once
#include "core/Id.h"
#include "data/Filed.h"
#include <string>

/// An order under way: what it works on, how many days are left, and what it will do.
struct ActionFields {
    ActionId ActionID;    ///< "R" followed by a SHA-1 digest in hexadecimal
    ActionStyleId Style;  ///< action kind R1..R149
    std::string ObjectID; ///< object of the action (an id or ids)
    int Days = 0;         ///< days left
    std::string Target;   ///< target of the action: an id, a number, a list or a JSON text, by kind
    InfluenceId InfluenceID; ///< who gave it, where that matters; empty in older games: the player's power
    Filed filed;
};
