#include "core/PictureFolder.h"
#include "core/DataFolder.h"
#include "stage/Files.h"
#include <cstdlib>
#include <ctime>
#include <filesystem>
#include <sstream>

/// Desktops keep the folder's name, which is often translated, in a file of their own.
std::string pictureFolder() {
    if (const char* set = std::getenv("XDG_PICTURES_DIR")) return set;
    const char* home = std::getenv("HOME");
    if (!home) return "";
    const char* config = std::getenv("XDG_CONFIG_HOME");
    std::istringstream lines(
        stage::files::readText((config ? config : home + std::string("/.config")) + "/user-dirs.dirs")
            .value_or(""));
    const std::string key = "XDG_PICTURES_DIR=\"";
    for (std::string line; std::getline(lines, line);)
        if (line.starts_with(key) && line.ends_with('"')) {
            std::string folder = line.substr(key.size(), line.size() - key.size() - 1);
            if (folder.starts_with("$HOME")) folder = home + folder.substr(5);
            return folder;
        }
    return home + std::string("/Pictures");
}

std::string newPicture(const std::string& name) {
    std::string folder = pictureFolder();
    std::error_code error;
    if (folder.empty() || !std::filesystem::is_directory(folder, error)) {
        folder = datafolder::path("pictures");
        if (folder.empty() || !stage::files::makeFolder(folder)) return "";
    }
    char stamp[40];
    const std::time_t now = std::time(nullptr);
    std::strftime(stamp, sizeof stamp, " %Y-%m-%d %H.%M.%S", std::localtime(&now));
    const std::string file = folder + "/" + name + stamp;
    for (int copy = 1;; ++copy) {
        const std::string path = file + (copy > 1 ? " (" + std::to_string(copy) + ")" : "") + ".png";
        if (!std::filesystem::exists(path, error)) return path;
    }
}
