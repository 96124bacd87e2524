#include "core/DataFolder.h"
#include "core/GlobalConstant.h"
#include "stage/Files.h"
#include <cstdio>
#include <ctime>
#include <mutex>

std::string datafolder::path(const std::string& relative) {
    const std::string& root = GlobalConstant::myDatabasePath;
    return root.empty() ? "" : root + NAME + "/" + relative;
}

std::vector<std::string> datafolder::ownOfPlayer() {
    // The last one is how the names of all auto-saves begin, and of the journals that SQLite keeps beside
    // them.
    return {path(SAVES), path("edit/"), path("logs/"), path(OWN_PORTRAITS), path("sqlite/AutoGame")};
}

void Log(const std::string& message) {
    static std::mutex lock; // games are saved on a thread of their own
    std::lock_guard guard(lock);
    static std::string waiting;
    std::time_t now = std::time(nullptr);
    std::tm t{};
    localtime_r(&now, &t);
    char stamp[40];
    std::snprintf(stamp, sizeof stamp, "%d-%d-%d %d:%d:%d", t.tm_year + 1900, t.tm_mon + 1, t.tm_mday,
                  t.tm_hour, t.tm_min, t.tm_sec);
    waiting += stamp + message + "\n";
    std::fprintf(stderr, "%s %s\n", stamp, message.c_str());
    std::string file = datafolder::path(datafolder::LOG);
    if (file.empty()) {
        if (waiting.size() > 1 << 20) waiting.erase(0, waiting.size() / 2);
        return;
    }
    stage::files::makeFolder(datafolder::path("logs"));
    if (stage::files::append(file, waiting)) waiting.clear();
}
