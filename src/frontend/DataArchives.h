#pragma once
#include <functional>
#include <string>
#include <vector>

/// What the data folder needs from the program folder, and what a publisher may add to it later.

/// The small databases that the player changes: story list, own officers, portraits. Those that are there
/// stay, but a newer program brings its own stories into the list. Answers the file that could not be written
/// while there is none to work with; else "".
std::string copyEditFiles(bool newStories);

/// A publisher may name archives in "asset/version_files.txt". Without that file there are none.
struct DataArchive {
    std::string url, name, ver; ///< `name`: the folder, below the program's and the data folder
};
std::vector<DataArchive> listedArchives();
std::vector<DataArchive> dueArchives(); ///< those that are missing or of another version than the listed one
/// One after the other. What is unpacked counts at once, so the next start fetches only the rest.
void downloadArchives(const std::vector<DataArchive>& archives, std::function<void()> done,
                      std::function<void()> failed);
