#pragma once
#include <string>
#include <vector>

/// Everything the program writes lies in one folder below the writable root. Paths answer whole names.
namespace datafolder {

std::string path(const std::string& relative = ""); ///< below the data folder; "" while no root is chosen

inline constexpr const char* NAME = "QMRV1s"; ///< of the folder and of the local key-value store
inline constexpr const char* SAVES = "sqlite/save/";
inline constexpr const char* TEMP_GAME = "sqlite/TempGame.sqlite";
inline constexpr const char* TEMP_GAME_INFO = "sqlite/TempGameInfo.sqlite";
inline constexpr const char* AUTO_GAMES[3] = {"sqlite/AutoGame.sqlite", "sqlite/AutoGame1.sqlite",
                                              "sqlite/AutoGame2.sqlite"};
inline constexpr const char* AUTO_LEFT =
    "sqlite/AutoGameBefore"; ///< begins the names of other games' last ones
inline constexpr const char* AUTO_WATCHED = "sqlite/AutoGameWatched.sqlite"; ///< of who only looks on
inline constexpr const char* CONFIG = "sqlite/config.sqlite";                ///< of earlier versions
inline constexpr const char* STORY_LIST = "edit/story.sqlite";
inline constexpr const char* HERO_LIST = "edit/hero.sqlite";
inline constexpr const char* HERO_LIST_BACKUPS[3] = {"edit/hero_bak.sqlite", "edit/hero_bak2.sqlite",
                                                     "edit/hero_bak3.sqlite"}; // the latest first
inline constexpr const char* PACKAGE_LIST = "edit/package.sqlite";
inline constexpr const char* HERO_ICON_LIST = "edit/icon.sqlite";
inline constexpr const char* PACKAGES = "packages/";
inline constexpr const char* PACKAGE_IMAGES = "packages/images/";
inline constexpr const char* PACKAGE_THUMBS = "packages/thumbs/";
inline constexpr const char* PACKAGE_JSON = "packages/json/";
inline constexpr const char* OWN_PORTRAITS = "packages/self/";
inline constexpr const char* LOG = "logs/error.log";

/// The beginnings of paths that belong to the player alone: saves, officers, portraits, the log. Nothing that
/// comes from outside may be written there.
std::vector<std::string> ownOfPlayer();

} // namespace datafolder

/// Appends a line to the error log and to standard error. What comes before the writable root is chosen is
/// kept and written once it is.
void Log(const std::string& message);
