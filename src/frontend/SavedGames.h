#pragma once
#include <cstdint>
#include <string>
#include <vector>

/// A saved game in a list.
struct SavedGame {
    std::string path, name; ///< `name` as the player gave it
    std::int64_t time = 0;
    std::string story, power, date, saved, version;
    std::string unreadable; ///< why it can't be read
    void read();            ///< fills in what the file says of itself
};
std::vector<SavedGame> savedGames();           ///< without what they say, the newest first
std::string savePath(const std::string& name); ///< the file of that name; "" for a name that makes no file
