#pragma once
#include "stage/Files.h"
#include <cstdlib>
#include <string>

/// An empty folder for one test, which also takes what the program writes for its user.
struct TempFolder {
    std::string path, before = stage::files::userFolder();
    TempFolder() {
        char name[] = "/tmp/stage-XXXXXX";
        path = std::string(mkdtemp(name)) + "/";
        stage::files::setUserFolder(path);
    }
    ~TempFolder() {
        stage::files::setUserFolder(before);
        stage::files::remove(path);
    }
    std::string operator/(const std::string& name) const { return path + name; }
};
