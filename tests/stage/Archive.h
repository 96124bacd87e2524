#pragma once
#include "stage/Files.h"
#include <string>
#include <vector>
#include <zip.h>

/// An archive with these files and their contents, as it comes from a server.
inline std::string makeArchive(const std::vector<std::pair<std::string, std::string>>& files) {
    std::string path = stage::files::userFolder() + "made.zip";
    zip_t* made = zip_open(path.c_str(), ZIP_CREATE | ZIP_TRUNCATE, nullptr);
    for (auto& [name, text] : files)
        zip_file_add(made, name.c_str(), zip_source_buffer(made, text.data(), text.size(), 0),
                     ZIP_FL_ENC_UTF_8);
    zip_close(made);
    std::string bytes = stage::files::readText(path).value_or("");
    stage::files::remove(path);
    return bytes;
}
