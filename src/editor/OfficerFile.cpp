/*
 * Keeps the player's officers in a database file of a single table. Every change reads the whole
 * file, alters the list in memory and writes all of it back, so nothing is cached between calls.
 * read() checks what it loads and gives all officers or none, and each way of writing the main
 * file passes through it first. Errors travel as texts, where "" means success.
 */
#include "editor/OfficerFile.h"
#include "core/DataFolder.h"
#include "data/GameFile.h"
#include "stage/Files.h"
#include <algorithm>
#include <set>

using Officers = std::vector<Hero>;

static std::string path() { return datafolder::path(datafolder::HERO_LIST); }

/// "N" and a number. Games and their stories have a table of the same name, whose people are called
/// otherwise.
static bool isOwnId(const std::string& id) {
    // Takes "N12" but not "N", "12" or "N1a". The length is asked for because a lone "N" has no
    // wrong character after it either.
    return id.size() > 1 && id[0] == 'N' && id.find_first_not_of("0123456789", 1) == id.npos;
}

/// All or none, with the reason.
static Officers read(const std::string& file, std::string& error) {
    Officers officers;
    std::set<std::string> ids;
    auto database = Database::open(file, "", error);
    if (!database) return {};
    bool own = database->hasTable(tableOf<Hero>().name);
    const bool whole =
        own && gamefile::load<Hero>(*database, [&](Hero& officer) {
            // An id that occurs twice spoils the file just as a foreign one does, since changing
            // and deleting go by the id and would reach only the first of the two.
            own = own && isOwnId(officer.HeroID.text()) && ids.insert(officer.HeroID.text()).second;
            officer.dealData(); // a file from elsewhere may hold any number
            officers.push_back(officer);
        });
    if (own && whole) return officers;
    // `own` is asked first: with foreign people in it the file counts as the wrong one, and only
    // one of our own can be damaged.
    error = own ? "武将数据库已损坏：" + database->lastError : "这个文件不是武将数据库。";
    return {};
}

// Serves for writing and, through `values`, for telling whether two lists hold the same officers.
static SqlTable rowsOf(const Officers& officers) {
    const TableInfo& table = tableOf<Hero>();
    SqlTable rows = gamefile::empty(table);
    for (const Hero& officer : officers) gamefile::add(rows, table, &officer);
    return rows;
}

static std::string write(const Officers& officers, const std::string& file) {
    std::string error;
    databasewriter::writeNow({rowsOf(officers)}, file, "", error);
    return error;
}

bool OfficerFile::exists() { return stage::files::exists(path()); }

Officers OfficerFile::getNewHeroList(std::string& error) {
    error.clear();
    return exists() ? read(path(), error) : Officers();
}

/// `work` answers why it can't be done.
template <class Work> static std::string change(Work work) {
    std::string error;
    Officers officers = OfficerFile::getNewHeroList(error);
    // A file that can't be read is not written over here, since `work` and the writing both wait
    // for an empty `error`.
    if (error.empty()) error = work(officers);
    return error.empty() ? write(officers, path()) : error;
}

static auto find(Officers& officers, HeroId id) { return std::ranges::find(officers, id, &Hero::HeroID); }

std::string OfficerFile::addNewHero(Hero officer) {
    return change([&](Officers& officers) {
        std::size_t number = officers.size();
        // Begins one above the count and goes on until an id is free: with N1 and N3 left, N3 is
        // taken and he becomes N4. The number of a deleted officer can be given out again.
        do officer.HeroID = HeroId("N" + std::to_string(++number));
        while (find(officers, officer.HeroID) != officers.end());
        if (!officer.SoloID) officer.SoloID = SoloId("0");
        officers.push_back(officer);
        return "";
    });
}

std::string OfficerFile::editNewHero(const Hero& officer) {
    return change([&](Officers& officers) {
        auto old = find(officers, officer.HeroID);
        if (old == officers.end()) return "此武将已不在数据库中。";
        // `isAction` is taken over from the file; everything else comes from the form.
        const int acted = old->isAction;
        *old = officer;
        old->isAction = acted;
        return "";
    });
}

std::string OfficerFile::deleteNewHero(HeroId officer) {
    return change([&](Officers& officers) {
        auto old = find(officers, officer);
        if (old == officers.end()) return "此武将已不在数据库中。";
        officers.erase(old);
        return "";
    });
}

// Writes the officers it has read instead of copying the file, and makes no backup of those it
// replaces.
std::string OfficerFile::replace(const std::string& file) {
    std::string error;
    const Officers officers = read(file, error);
    return error.empty() ? write(officers, path()) : error;
}

/// Before the others, whose oldest gives way; the same officers never lie there twice.
static std::string backUp(const Officers& officers) {
    namespace files = stage::files;
    auto place = [](int i) { return datafolder::path(datafolder::HERO_LIST_BACKUPS[i]); };
    const std::string coming = datafolder::path("edit/hero_bak_new.sqlite");
    // Written in full before a backup is moved, so a failure here leaves all of them in place.
    if (std::string error = write(officers, coming); !error.empty()) return error;
    const auto values = rowsOf(officers).values;
    std::string broken;
    int free = 0;
    // Looks for the place that may be lost: an empty one, one with these same officers, or else
    // the last. With three other lists there `free` is 2, the second moves to the third place, the
    // first to the second, and the new one becomes the first. If the second holds these same
    // officers, `free` is 1 and the third stays.
    while (free < 2 && files::exists(place(free)) && rowsOf(read(place(free), broken)).values != values)
        ++free;
    for (; free > 0; --free) files::move(place(free - 1), place(free));
    return files::move(coming, place(0)) ? "" : "磁盘写不进去。";
}

std::string OfficerFile::takeIn(const std::string& file) {
    std::string error, broken;
    const Officers fresh = read(file, error);
    if (!error.empty()) return error;
    const Officers here = getNewHeroList(broken); // nobody when it can't be read
    // The backup comes before the writing, and if it fails the main file isn't touched.
    if (!here.empty() && rowsOf(here).values != rowsOf(fresh).values) error = backUp(here);
    return error.empty() ? write(fresh, path()) : error;
}
