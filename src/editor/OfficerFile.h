#pragma once
#include "model/hero/Hero.h"
#include <string>
#include <vector>

/// The officers whom the player has made: a small database in the data folder, which every new game reads.
/// There `BirthRound` is a person's age in years. Every question reads the file anew, and every change is on
/// the disk before it counts. What changes it answers why it couldn't, "" when it is done; the file is then
/// as it was.
struct OfficerFile {
    static bool exists();
    /// In the order of their ids. A missing file has none; `error` says why another one can't be read.
    static std::vector<Hero> getNewHeroList(std::string& error);

    static std::string addNewHero(Hero officer); ///< under a new id
    static std::string editNewHero(const Hero& officer);
    static std::string deleteNewHero(HeroId officer);

    /// Takes the officers of another file in place of all that are here. A file that is no officer file is
    /// refused.
    static std::string replace(const std::string& file);
    /// The same, and those that were here become the latest of three backups. The same officers once more
    /// leave the backups as they are, and so does a file here that holds nobody or can't be read.
    static std::string takeIn(const std::string& file);
};
