#include "Check.h"
#include <gtest/gtest.h>
#include <map>

namespace fs = std::filesystem;

/// Paths of files in a cell: alone, in a comma list, or as "path" members of a portrait.
static std::vector<std::string> pathsIn(const std::string& cell) {
    std::vector<std::string> paths;
    if (cell.starts_with("story/") || cell.starts_with("asset/")) return split(cell, ',');
    const std::string member = "\"path\":\"";
    for (auto at = cell.find(member); at != std::string::npos; at = cell.find(member, at + 1)) {
        auto begin = at + member.size();
        paths.push_back(cell.substr(begin, cell.find('"', begin) - begin));
    }
    return paths;
}

/// A missing picture leaves a hole without a word, so every path that a table names is looked up.
TEST(Pictures, AreThere) {
    const fs::path game = GAME_FOLDER;
    Problems problems;
    std::map<std::string, std::vector<std::string>> missing; // by table and column
    auto look = [&](const TableInfo& table, const void* record) {
        for (auto& column : table.columns)
            if (column.type == StoredColumn::Text)
                for (auto& path : pathsIn(column.get(record).text()))
                    if (!path.empty() && !fs::exists(game / path))
                        missing[std::string(table.name) + "." + column.name].push_back(path);
    };
    for (auto& story : makeStories({fs::path(SOURCE_FOLDER) / "content", problems})) {
        look(tableOf<ConfigRow>(), &story.config);
        for (auto& row : story.persons) look(tableOf<Hero>(), &row);
        for (auto& row : story.items) look(tableOf<Item>(), &row);
        for (auto& row : story.goods) look(tableOf<Speciality>(), &row);
        for (auto& row : story.icons) look(tableOf<HeroIconRow>(), &row);
        for (auto& row : story.tiles) look(tableOf<MapTileRow>(), &row);
        for (auto& row : story.countries) look(tableOf<TradeCountry>(), &row);
        story.rules.each([&](auto& rows) {
            for (auto& row : rows) look(tableOf<std::remove_cvref_t<decltype(row)>>(), &row);
        });
    }
    for (auto& [column, paths] : missing)
        ADD_FAILURE() << column << ": " << paths.size() << " files are missing, the first: " << paths.front();
}
