#pragma once
#include "data/Calendar.h"
#include "data/GameRows.h"
#include <string>

/// What the lists of saved games show of a file, read without loading the game.
struct SaveHeader : Calendar {
    static SaveHeader read(const std::string& path);

    std::string unreadable; ///< why it can't be opened; empty for a good file
    ConfigRow config;
    std::string InfluenceName; ///< of the player's power; "" when he only watches
    int tiles = 0;             ///< rows of the map
};
