#include "Check.h"
#include <fstream>
#include <iostream>

namespace fs = std::filesystem;

/// Any text, or this program itself, younger than the last run?
static bool changedSince(const fs::path& stamp, const fs::path& content, const char* program) {
    if (!fs::exists(stamp)) return true;
    auto last = fs::last_write_time(stamp);
    if (fs::last_write_time(program) > last) return true;
    for (auto& entry : fs::recursive_directory_iterator(content))
        if (entry.last_write_time() > last) return true;
    return false;
}

/// world CONTENT GAME: reads the texts, says what is wrong with them and writes the databases of the program
/// folder.
int main(int count, char** arguments) {
    if (count != 3) return std::cerr << "world CONTENT GAME\n", 2;
    fs::path content = arguments[1], game = arguments[2], stamp = game / "data" / "made",
             terrain = game / "land" / "terrain.txt";
    if (!changedSince(stamp, content, arguments[0]) && fs::exists(terrain) &&
        fs::last_write_time(terrain) < fs::last_write_time(stamp))
        return 0;
    Problems problems;
    Texts texts{content, problems, terrain};
    try {
        auto stories = makeAndCheck(texts);
        Ways ways;
        for (auto& story : stories) addRoutes(story, ways), write(story, game);
        writeCatalogue(stories, texts, game);
    } catch (const std::exception& wrong) {
        return std::cerr << wrong.what() << "\n", 1;
    }
    // Mistakes in the texts are said here and fail the tests; the game opens what there is.
    for (auto& problem : problems) std::cerr << "content: " << problem << "\n";
    if (problems.empty()) std::ofstream(stamp) << "";
}
