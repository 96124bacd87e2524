#pragma once
#include <cstdint>
#include <optional>
#include <string>
#include <vector>

namespace stage {

/// Files and folders. Paths from outside (a list, an archive, a table) pass through `safeBelow` before
/// anything is opened.
namespace files {

using Bytes = std::vector<std::uint8_t>;

std::string programFolder();                      ///< read only; ends in "/"
std::string programFile(const std::string& path); ///< below the program folder, unless the path is absolute
void setProgramFolder(std::string path);
/// Where pictures, map tiles, movies and sounds are found: what was fetched lies in the content folder and
/// counts before what the program brought. Absolute paths stay as they are; "" for one that leads out with
/// "..".
std::string contentFile(const std::string& path);
/// What the program brought in the place of a fetched file, for one that turns out to be damaged; else "".
std::string contentFileBehind(const std::string& fetched);
void setContentFolder(std::string path); ///< "" for none
std::string userFolder();                ///< where the program may write: XDG_DATA_HOME; ends in "/"
void setUserFolder(std::string path);    ///< for tests

std::optional<Bytes> read(const std::string& path);
std::optional<std::string> readText(const std::string& path);
/// Writes beside the target, checks, and renames over it: afterwards the file is the old one or the new one,
/// whole. Folders on its way are made.
bool write(const std::string& path, const void* data, std::size_t size, bool forOwnerOnly = false);
bool writeText(const std::string& path, const std::string& text);
bool append(const std::string& path, const std::string& text);
bool exists(const std::string& path);
bool isFolder(const std::string& path);
bool makeFolder(const std::string& path);                  ///< with all that lead to it
bool copy(const std::string& from, const std::string& to); ///< replaces, whole
bool move(const std::string& from, const std::string& to); ///< replaces
bool remove(const std::string& path);                      ///< a file or a folder with all in it
std::vector<std::string> list(const std::string& folder);  ///< names, sorted, hidden ones left out
std::uint64_t size(const std::string& path);
std::int64_t modified(const std::string& path); ///< seconds
std::string edition(const std::string& path);   ///< its path with a mark that changes when the file does

/// `relative` below `folder`, or nothing when it is empty, absolute, holds "..", or leaves the folder through
/// a link. Links in the program folder are the program's own and may lead out of it.
std::optional<std::string> safeBelow(const std::string& folder, const std::string& relative);

} // namespace files
} // namespace stage
