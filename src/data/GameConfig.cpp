/*
 * Keeps the program's own database of settings, lists of saves and stories, and packages. `open`
 * makes the folder and the file, brings the tables up to the columns listed here, puts in the
 * settings row if there is none and reads it into the members. The other methods run one statement
 * each on that open file, with their values bound as parameters. Those that change something
 * return true when `executeSql` reports more than zero.
 */
#include "data/GameConfig.h"
#include "core/Constants.h"
#include "core/Text.h"
#include "stage/Files.h"

// The lists serve both to create a table and to add single columns, so they are split at every
// comma: a type such as DECIMAL(10,2) would fall apart. The name is what stands before the first
// blank, so a column begins right after the comma. SQLite can't add a primary key to an existing
// table, so new entries must be plain columns.
static constexpr struct {
    const char *name, *columns;
} tables[] = {
    {"game_config",
     "ID INTEGER PRIMARY KEY,MangerIconPath TEXT,ManagerName TEXT,Version TEXT,DefaultPackage TEXT,"
     "MusicBackground INTEGER,MusicEffect INTEGER,FullView INTEGER,TextFont TEXT"},
    {"game_save",
     "ID INTEGER PRIMARY KEY AUTOINCREMENT,SaveName TEXT,StoryName TEXT,StoryPath TEXT,SaveTime TEXT"},
    {"game_story", "ID TEXT PRIMARY KEY,StoryName TEXT"},
    {"game_battle", "ID TEXT PRIMARY KEY,StoryName TEXT"},
    {"game_package",
     "ID TEXT PRIMARY KEY,Name TEXT,ThumbPath TEXT,ZipURL TEXT,JsonPath TEXT,ZipSize TEXT,Author TEXT,"
     "Date TEXT,Description TEXT,Done INTEGER"},
    {"hero_icon", "ID TEXT PRIMARY KEY,ThumbPath TEXT"}};

std::unique_ptr<GameConfig> GameConfig::open(const std::string& path, std::string& error) {
    auto config = std::make_unique<GameConfig>();
    // A slash at position 0 is the root, for which no folder has to be made.
    if (auto slash = path.rfind('/'); slash != std::string::npos && slash)
        stage::files::makeFolder(path.substr(0, slash));
    config->file = Database::open(path, "", error, Database::Create);
    if (!config->file) return nullptr;
    Database& file = *config->file;
    bool good = file.transaction([&] {
        for (auto& table : tables) {
            const std::string name = table.name;
            file.executeSql("CREATE TABLE IF NOT EXISTS " + name + " (" + table.columns + ")");
            // Asked after the creation, so a new table already has all its columns. A game_config
            // from before TextFont lacks that one and gets "ADD COLUMN TextFont TEXT"; its
            // existing row then holds null there.
            auto present = file.query("PRAGMA table_info(" + name + ")");
            for (auto& column : split(table.columns, ',')) {
                std::string wanted = column.substr(0, column.find(' '));
                bool there = false;
                for (auto& row : present) there = there || row["name"].text() == wanted;
                if (!there) file.executeSql("ALTER TABLE " + name + " ADD COLUMN " + column);
            }
        }
        // Inserts only into an empty table, so opening the file again keeps what the player has
        // chosen.
        file.executeSql("INSERT INTO game_config (ID, MangerIconPath, ManagerName, Version, DefaultPackage, "
                        "MusicBackground, MusicEffect, FullView, TextFont) "
                        "SELECT 1, @icon, @name, @version, '', 1, 1, 1, @font WHERE NOT EXISTS (SELECT 1 "
                        "FROM game_config)",
                        {{"@icon", DEFAULT_MANAGER_ICON},
                         {"@name", DEFAULT_MANAGER_NAME},
                         {"@version", VERSION},
                         {"@font", LIBIAN_SIMPLIFIED}});
        return true;
    });
    if (!good) {
        // Copied out now, because the database and its message go with `config` on return.
        error = file.lastError;
        return nullptr;
    }
    config->getGameInfo();
    return config;
}

// A table name can't be bound as a parameter and becomes part of the statement, so pass only names
// fixed in the code. Where ID is a text, "10" comes before "2".
std::vector<SqlRow> GameConfig::list(const std::string& table) {
    return file->query("SELECT * FROM " + table + " ORDER BY ID");
}
// Needs DataID, which `getGameInfo` has read. The members keep their old values until that is
// called again.
bool GameConfig::set(const std::string& column, const Value& value) {
    return file->executeSql("UPDATE game_config SET " + column + " = @value WHERE ID = @ID",
                            {{"@value", value}, {"@ID", Value(DataID).integer()}}) > 0;
}

bool GameConfig::getGameInfo() {
    auto rows = list("game_config");
    if (rows.empty()) return false;
    auto& row = rows[0];
    DataID = row["ID"].text(), MangerIconPath = row["MangerIconPath"].text(),
    ManagerName = row["ManagerName"].text();
    Version = row["Version"].text(), DefaultPackage = row["DefaultPackage"].text();
    return true;
}
bool GameConfig::setDefaultPackage(const std::string& package) {
    DefaultPackage = package;
    return file->executeSql("UPDATE game_config SET DefaultPackage = @package", {{"@package", package}}) > 0;
}

// The ID is left to AUTOINCREMENT, which doesn't give the number of a deleted save to a new one.
bool GameConfig::setNewSave(const std::string& saveName, const std::string& storyName,
                            const std::string& storyPath, const std::string& saveTime) {
    return file->executeSql(
               "INSERT INTO game_save (SaveName, StoryName, StoryPath, SaveTime) VALUES (@name, @story, "
               "@path, @time)",
               {{"@name", saveName}, {"@story", storyName}, {"@path", storyPath}, {"@time", saveTime}}) > 0;
}
bool GameConfig::deleteSaveGame(const std::string& id) {
    return file->executeSql("DELETE FROM game_save WHERE ID = @ID", {{"@ID", Value(id).integer()}}) > 0;
}

// Shared by adding and saving, so a new field has to appear here and in both statements. Done is
// left out: saving a package keeps its mark, and a new one has null there until `setPackageDone`.
static SqlParameter valuesOf(const GameConfig::Package& p) {
    return {{"@ID", p.ID},         {"@Name", p.Name},         {"@ThumbPath", p.ThumbPath},
            {"@ZipURL", p.ZipURL}, {"@JsonPath", p.JsonPath}, {"@ZipSize", p.ZipSize},
            {"@Author", p.Author}, {"@Date", p.Date},         {"@Description", p.Description}};
}
std::vector<SqlRow> GameConfig::getPackage(const std::string& id) {
    return file->query("SELECT * FROM game_package WHERE ID = @ID", {{"@ID", id}});
}
// ID is the primary key, so a package already listed is refused here and has to go through
// `savePackage`.
bool GameConfig::addNewPackage(const Package& package) {
    return file->executeSql(
               "INSERT INTO game_package (ID, Name, ThumbPath, ZipURL, JsonPath, ZipSize, Author, Date, "
               "Description) "
               "VALUES (@ID, @Name, @ThumbPath, @ZipURL, @JsonPath, @ZipSize, @Author, @Date, @Description)",
               valuesOf(package)) > 0;
}
bool GameConfig::savePackage(const Package& package) {
    return file->executeSql("UPDATE game_package SET Name = @Name, ThumbPath = @ThumbPath, ZipURL = @ZipURL, "
                            "JsonPath = @JsonPath, "
                            "ZipSize = @ZipSize, Author = @Author, Date = @Date, Description = @Description "
                            "WHERE ID = @ID",
                            valuesOf(package)) > 0;
}
bool GameConfig::deletePackage(const std::string& id) {
    return file->executeSql("DELETE FROM game_package WHERE ID = @ID", {{"@ID", id}}) > 0;
}
bool GameConfig::setPackageDone(const std::string& id, bool done) {
    return file->executeSql("UPDATE game_package SET Done = @done WHERE ID = @ID",
                            {{"@done", int(done)}, {"@ID", id}}) > 0;
}
