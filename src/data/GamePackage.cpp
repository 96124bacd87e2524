/*
 * Keeps the known portrait packages in a small database and compares them with what a server
 * offers. No rows are held between calls: a change reads the whole list, alters it and writes the
 * whole table again. Packages that merge() answers are still to be fetched, and setPackageDone()
 * notes the result afterwards.
 */
#include "data/GamePackage.h"
#include "core/DataFolder.h"
#include "data/GameFile.h"
#include "data/rules/RuleColumn.h"
#include "stage/Files.h"
#include <algorithm>
#include <array>
#include <cstdio>
#include <nlohmann/json.hpp>

RULE_TABLE(PackageRow, "game_package", "ID", "order by ID", ID, Name, ThumbPath, ZipURL, JsonPath, ZipSize,
           Author, Date, Description, Done)

GamePackage::GamePackage(std::string path)
    : path(path.empty() ? datafolder::path(datafolder::PACKAGE_LIST) : std::move(path)) {}

// The id becomes part of a path, so a slash or a dot makes it no id: "wei_01" gets a folder,
// "../a" gets "".
std::string GamePackage::folder(const std::string& id) {
    const bool plain = std::ranges::all_of(
        id, [](unsigned char c) { return c < 128 && (std::isalnum(c) || c == '-' || c == '_'); });
    // all_of is true of an empty id, hence the extra test; without it the answer would be the
    // folder of all packages.
    return id.empty() || !plain ? "" : datafolder::path(datafolder::PACKAGE_IMAGES) + id + "/";
}

std::vector<PackageRow> GamePackage::getPackageList() const {
    std::vector<PackageRow> rows;
    std::string error;
    if (auto file = Database::open(path, "", error)) gamefile::load(*file, rows);
    else Log("The list of portrait packages can't be opened: " + error);
    return rows;
}

// The table is built from these rows alone, so callers pass the full list, not just the changed
// row.
bool GamePackage::write(const std::vector<PackageRow>& packages, std::string& error) {
    SqlTable table = gamefile::empty(tableOf<PackageRow>());
    for (auto& package : packages) gamefile::add(table, tableOf<PackageRow>(), &package);
    return databasewriter::writeNow({table}, path, "", error);
}

/// What isn't a year, a month and a day is no later and no earlier than anything.
static bool isLater(const std::string& date, const std::string& than) {
    // Compared as numbers, since as text "2026-1-31" would come before "2026-1-4".
    auto read = [](const std::string& text, std::array<int, 3>& day) {
        return std::ranges::count(text, '-') == 2 &&
               std::sscanf(text.c_str(), "%d-%d-%d", &day[0], &day[1], &day[2]) == 3;
    };
    std::array<int, 3> one{}, other{};
    return read(date, one) && read(than, other) && one > other;
}

// A member that reads "0" or "false" counts as empty. An id of 0 therefore has no folder, and
// merge() skips the package.
static std::string textOf(const Json& package, const char* member) {
    const std::string text = jsonText(package, member);
    return text == "0" || text == "false" ? "" : text;
}

/// The file that an address names, kept in a folder of the packages; "" without an address.
static std::string keptAs(const std::string& address, const char* folder) {
    // Without a slash rfind gives npos, and adding 1 makes that 0: the whole address is the name.
    // An address that ends in a slash has no name and gives "".
    const std::string name = address.substr(address.rfind('/') + 1);
    return name.empty() ? "" : std::string(datafolder::NAME) + "/" + folder + name;
}

std::vector<GamePackage::Offered> GamePackage::merge(const Json& packages, std::string& error) {
    std::vector<Offered> fresh;
    std::vector<PackageRow> known = getPackageList();
    for (const Json& one : packages) {
        Offered offered{.thumbnail = textOf(one, "thumbnail_url"), .json = textOf(one, "json_url")};
        PackageRow& row = offered.package;
        row.ID = textOf(one, "id"), row.Name = textOf(one, "name"), row.ZipURL = textOf(one, "zip_url");
        row.ZipSize = textOf(one, "zip_size"), row.Author = textOf(one, "author");
        row.Date = textOf(one, "date"), row.Description = textOf(one, "description");
        row.ThumbPath = keptAs(offered.thumbnail, datafolder::PACKAGE_THUMBS);
        row.JsonPath = keptAs(offered.json, datafolder::PACKAGE_JSON);
        if (folder(row.ID).empty()) continue;
        // Looked up anew for each entry, because known grows in this loop. An id that comes twice
        // in one list is thus found the second time and counts only with a later date.
        auto before = std::ranges::find(known, row.ID, &PackageRow::ID);
        if (before == known.end()) {
            row.Done =
                stage::files::isFolder(folder(row.ID)); // it was here already, before the list was reset
            // Copied here and below, before the move at the end empties the row. A later package
            // replaces the old row with Done at 0, so its pictures count as missing again.
            known.push_back(row);
        } else if (isLater(row.Date, before->Date)) *before = row;
        else continue;
        fresh.push_back(std::move(offered));
    }
    // If the list can't be kept, nothing is offered, so no package is fetched that the list
    // doesn't know.
    if (!fresh.empty() && !write(known, error)) fresh.clear();
    return fresh;
}

bool GamePackage::setPackageDone(const std::string& id, bool done) {
    std::vector<PackageRow> rows = getPackageList();
    auto row = std::ranges::find(rows, id, &PackageRow::ID);
    if (row == rows.end()) return false;
    row->Done = done;
    std::string error;
    return write(rows, error);
}

// False without writing when no row has the id. Only the row goes; if the folder of pictures is
// still there when merge() meets the id again, the package is Done at once.
bool GamePackage::deletePackage(const std::string& id) {
    std::vector<PackageRow> rows = getPackageList();
    std::string error;
    return std::erase_if(rows, [&](auto& row) { return row.ID == id; }) && write(rows, error);
}
