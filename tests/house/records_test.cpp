#include <algorithm>
#include <cctype>
#include <filesystem>
#include <fstream>
#include <gtest/gtest.h>
#include <map>
#include <set>
#include <utility>
#include <vector>

namespace fs = std::filesystem;

/// The great records promise hundreds of functions. Their headers say where each is written, and those that
/// nobody calls say so, or they would read as living rules.

namespace {
const std::map<std::string, std::string> records = {{"Army", "model/army/Army.h"},
                                                    {"City", "model/city/City.h"},
                                                    {"Hero", "model/hero/Hero.h"},
                                                    {"Influence", "model/influence/Influence.h"},
                                                    {"StoryInfo", "data/StoryInfo.h"}};
constexpr const char* mark = "Nothing in the game calls it.";

bool isLetter(char c) { return std::isalnum(static_cast<unsigned char>(c)) || c == '_'; }
/// Names, and whether each is followed by a bracket.
std::vector<std::pair<std::string, bool>> namesIn(const std::string& line) {
    std::vector<std::pair<std::string, bool>> all;
    for (std::size_t at = 0; at < line.size(); ++at) {
        if (line.compare(at, 2, "//") == 0) break;
        if (line[at] == '"')
            while (++at < line.size() && line[at] != '"') at += line[at] == '\\';
        else if (isLetter(line[at])) {
            const std::size_t begin = at;
            while (at < line.size() && isLetter(line[at])) ++at;
            all.emplace_back(line.substr(begin, at - begin), at < line.size() && line[at] == '(');
            --at;
        }
    }
    return all;
}

struct Source {
    std::map<std::string, int> named;                     ///< how often, in all code
    std::map<std::string, std::set<std::string>> written; ///< "Army::moveRound" in "army/ArmyDay.cpp"
    std::map<std::string, int> definitions;
    std::set<std::string> marked;

    Source() {
        const fs::path source = fs::path(SOURCE_FOLDER) / "src";
        for (auto& file : fs::recursive_directory_iterator(source)) {
            const std::string path = fs::relative(file.path(), source).string();
            if (!path.ends_with(".cpp") && !path.ends_with(".h")) continue;
            std::ifstream in(file.path());
            std::string before;
            for (std::string line; std::getline(in, line); before = line) {
                const auto names = namesIn(line);
                for (auto& [name, called] : names) ++named[name];
                if (line.empty() || line[0] == ' ' || !path.ends_with(".cpp")) continue;
                for (std::size_t i = 1; i < names.size(); ++i) {
                    const std::string whole = names[i - 1].first + "::" + names[i].first;
                    if (!names[i].second || !records.contains(names[i - 1].first) ||
                        line.find(whole + "(") == line.npos)
                        continue;
                    written[whole].insert(path.substr(path.rfind('/') + 1)), ++definitions[whole];
                    if (before.find(mark) != before.npos) marked.insert(whole);
                    break;
                }
            }
        }
    }
};
} // namespace

TEST(Records, sayWhereTheirFunctionsAreAndWhichNobodyCalls) {
    const Source source;
    for (auto& [record, header] : records) {
        std::ifstream in(fs::path(SOURCE_FOLDER) / "src" / header);
        std::map<std::string, int> declared;
        std::set<std::string> marked;
        std::string heading, above;
        bool inHeading = false;
        for (std::string line; std::getline(in, line);) {
            const bool isComment = line.starts_with("    // ");
            if (isComment) heading = inHeading ? heading + line : line;
            else if (line.starts_with("  private:") || line.starts_with("  public:")) heading.clear();
            inHeading = isComment;
            bool isMarked = std::exchange(above, line).find(mark) != line.npos;
            for (auto& [name, called] : namesIn(line)) {
                if (!called) continue;
                ++declared[name];
                if (std::exchange(isMarked, false)) marked.insert(name);
                const auto files = source.written.find(record + "::" + name);
                if (files == source.written.end() || heading.find(".cpp") == heading.npos) continue;
                EXPECT_TRUE(std::ranges::any_of(
                    files->second, [&](auto& file) { return heading.find(file) != heading.npos; }))
                    << header << ": " << name << " is written in " << *files->second.begin();
            }
        }
        for (auto& [name, count] : declared) {
            const std::string whole = record + "::" + name;
            const auto defined = source.definitions.find(whole);
            const int own = count + (defined == source.definitions.end() ? 0 : defined->second);
            if (name == record || source.named.at(name) < own) continue;
            EXPECT_EQ(source.named.at(name) == own, source.marked.contains(whole) || marked.contains(name))
                << whole
                << (source.named.at(name) == own ? " has no caller: say so above it"
                                                 : " has a caller by now");
        }
    }
}
