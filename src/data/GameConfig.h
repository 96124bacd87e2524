#pragma once
#include "sql/Database.h"
#include <memory>
#include <string>

/// The configuration database of earlier versions: one row of settings, lists of saves, stories, battles,
/// packages and portraits. The game keeps its settings elsewhere; whoever still has such a file can read it
/// here.
class GameConfig {
  public:
    /// Makes the file when there is none, with its row of settings. One from an older version gets the tables
    /// and columns that it lacks and keeps all its rows.
    static std::unique_ptr<GameConfig> open(const std::string& path, std::string& error);

    // The row of settings
    std::string DataID, MangerIconPath, ManagerName, Version, DefaultPackage;
    bool getGameInfo();
    bool setGameVersion(const std::string& version) { return set("Version", version); }
    bool setFullView(int on) { return set("FullView", on); }
    bool updateTextFont(const std::string& font) { return set("TextFont", font); }
    bool updateMusicBackground(int on = 0) { return set("MusicBackground", on); }
    bool updateMusicEffect(int on = 0) { return set("MusicEffect", on); }
    bool setDefaultPackage(const std::string& package); ///< "" for none

    std::vector<SqlRow> getSaveGameList() { return list("game_save"); }
    std::vector<SqlRow> getNewGameList() { return list("game_story"); }
    std::vector<SqlRow> getNewBattleList() { return list("game_battle"); }
    std::vector<SqlRow> getHeroIconList() { return list("hero_icon"); }
    std::vector<SqlRow> getPackageList() { return list("game_package"); }
    std::vector<SqlRow> getPackage(const std::string& id);
    bool setNewSave(const std::string& saveName, const std::string& storyName, const std::string& storyPath,
                    const std::string& saveTime);
    bool deleteSaveGame(const std::string& id);
    struct Package {
        std::string ID, Name, ThumbPath, Description, ZipURL, JsonPath, ZipSize, Author, Date;
    };
    bool addNewPackage(const Package& package);
    bool savePackage(const Package& package);
    bool deletePackage(const std::string& id);
    bool setPackageDone(const std::string& id, bool done);

  private:
    std::vector<SqlRow> list(const std::string& table);
    bool set(const std::string& column, const Value& value);
    std::unique_ptr<Database> file;
};
