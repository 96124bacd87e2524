/*
 * Copies, moves, deletes and lists files below a base folder. Paths are resolved by
 * `files::safeBelow` before anything is done with them, and a source must exist as well.
 */
#include "data/FileOperation.h"
#include "stage/Files.h"

namespace files = stage::files;

/// The whole path of something that exists below the base folder.
static std::optional<std::string> existing(const std::string& base, const std::string& relative) {
    auto path = base.empty() ? std::nullopt : files::safeBelow(base, relative);
    return path && files::exists(*path) ? path : std::nullopt;
}

bool FileOperation::CopyFile(const std::string& base, const std::string& source, const std::string& target) {
    // The target need not exist yet, so it skips that check. An empty base is still refused,
    // because the source then comes back empty.
    auto from = existing(base, source), to = files::safeBelow(base, target);
    return from && to && files::copy(*from, *to);
}
bool FileOperation::MoveFile(const std::string& base, const std::string& source, const std::string& target) {
    auto from = existing(base, source), to = files::safeBelow(base, target);
    return from && to && files::move(*from, *to);
}
bool FileOperation::DeleteFile(const std::string& base, const std::string& source) {
    auto path = existing(base, source);
    // A folder is left alone and answers false.
    return path && !files::isFolder(*path) && files::remove(*path);
}
std::vector<std::string> FileOperation::getFileListing(const std::string& base, const std::string& folder) {
    auto path = existing(base, folder);
    return path ? files::list(*path) : std::vector<std::string>();
}
