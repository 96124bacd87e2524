#include <algorithm>
#include <filesystem>
#include <fstream>
#include <gtest/gtest.h>
#include <map>
#include <regex>
#include <set>

namespace fs = std::filesystem;

/// The number of the floor on which a folder of src/ stands; 0 when it stands nowhere.
static int floorOf(const std::string& path) {
    static const std::map<std::string, int> floors = {
        {"stage", 1}, {"core", 2},     {"astar", 3},   {"sql", 4},    {"data", 5},   {"model", 5}, {"kit", 6},
        {"map", 7},   {"frontend", 8}, {"screens", 8}, {"editor", 8}, {"online", 8}, {"app", 9}};
    auto found = floors.find(path.substr(0, path.find('/')));
    return found == floors.end() ? 0 : found->second;
}

TEST(Floors, includeOnlyWhatLiesBelow) {
    const fs::path source = fs::path(SOURCE_FOLDER) / "src";
    const std::regex include("^\\s*#include \"([^\"]+)\"");
    for (auto& file : fs::recursive_directory_iterator(source)) {
        if (!file.is_regular_file() || file.path().filename() == "CMakeLists.txt") continue;
        std::string path = fs::relative(file.path(), source).string();
        int own = floorOf(path);
        ASSERT_GT(own, 0) << path << " stands on no floor";
        std::ifstream in(file.path());
        std::smatch match;
        for (std::string line; std::getline(in, line);)
            if (std::regex_search(line, match, include)) {
                int other = floorOf(match[1]);
                EXPECT_GT(other, 0) << path << " includes " << match[1] << " without its folder";
                EXPECT_LE(other, own) << path << " includes " << match[1] << ", which stands above it";
            }
    }
}

/// In src/model the records lie below the subjects. What they need of a subject they ask through
/// world/AskAbove.h.
TEST(Floors, recordsKnowNoSubjects) {
    const std::set<std::string> records{"action", "world", "goods", "army", "city", "hero", "influence"};
    const std::set<std::string> known{"trade/TradeCountry.h", "trade/TradeCountryFields.h", // a record itself
                                      "works/Settlements.h"}; // the ground that great works will need
    const fs::path model = fs::path(SOURCE_FOLDER) / "src/model";
    const std::regex include("^\\s*#include \"model/((\\w+)/[^\"]+)\"");
    std::size_t seen = 0;
    for (const std::string& room : records)
        for (auto& file : fs::directory_iterator(model / room)) {
            std::ifstream in(file.path());
            std::smatch match;
            for (std::string line; std::getline(in, line); ++seen)
                if (std::regex_search(line, match, include)) {
                    EXPECT_TRUE(records.contains(match[2]) || known.contains(match[1]))
                        << fs::relative(file.path(), model).string() << " includes " << match[1];
                }
        }
    EXPECT_GT(seen, 10000u);
}
