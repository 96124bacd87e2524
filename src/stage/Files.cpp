/*
 * Locates the program's, the fetched and the user's folders, and reads, replaces, copies and lists
 * files. The folders are kept as process-wide strings ending in a slash, so that a relative path
 * can simply be appended; the setters belong before the lookups that should use them. Replacing a
 * file prepares a hidden neighbour first and renames it over the target, so a failed write leaves
 * the old file in place. Failed reads and writes are told by the return value: false, an empty
 * optional or zero.
 */
#include "stage/Files.h"
#include <algorithm>
#include <atomic>
#include <cstdlib>
#include <fcntl.h>
#include <filesystem>
#include <sys/stat.h>
#include <unistd.h>
#include <utility>

namespace fs = std::filesystem;

namespace stage::files {

// "data" becomes "data/" and "data/" stays. An empty path becomes "/", the root, so callers for
// whom empty means "none" must check first.
static std::string asFolder(std::string path) {
    if (path.empty() || path.back() != '/') path += '/';
    return path;
}

// Worked out on first use from the running executable: /opt/play/bin/app gives /opt/play/game/. If
// the link can't be read, "game/" below the working directory remains.
static std::string& program() {
    static std::string path = [] {
        std::error_code error;
        fs::path own = fs::read_symlink("/proc/self/exe", error);
        return asFolder((own.parent_path().parent_path() / "game").string());
    }();
    return path;
}

// Empty means that there is no fetched content and lookups go straight to the program folder.
static std::string& content() {
    static std::string path;
    return path;
}

static std::string& user() {
    static std::string path = [] {
        const char* data = std::getenv("XDG_DATA_HOME");
        // A relative XDG_DATA_HOME is ignored, as the XDG rules demand; then ~/.local/share/ is
        // used, or the same below /tmp when HOME is unset or empty.
        if (data && *data == '/') return asFolder(data);
        const char* home = std::getenv("HOME");
        return asFolder(home && *home ? home : "/tmp") + ".local/share/";
    }();
    return path;
}

std::string programFolder() { return program(); }
void setProgramFolder(std::string path) { program() = asFolder(std::move(path)); }
std::string programFile(const std::string& path) { return path.starts_with('/') ? path : program() + path; }
void setContentFolder(std::string path) { content() = path.empty() ? "" : asFolder(std::move(path)); }

// Compares whole path elements: "a/../b" leads out, "a..b" doesn't. Even a ".." that would stay
// inside is refused.
static bool leadsOut(const std::string& relative) {
    const fs::path path(relative);
    return std::find(path.begin(), path.end(), "..") != path.end();
}

// Fetched files win over the program's own of the same relative path. The program path is returned
// without a look at whether it exists; a path with ".." gives an empty string.
std::string contentFile(const std::string& path) {
    if (path.starts_with('/')) return path;
    if (leadsOut(path)) return "";
    if (std::string fetched = content() + path; !content().empty() && exists(fetched)) return fetched;
    return program() + path;
}

// The way back from a fetched file to the one it hides: with content in /c/ and the program in
// /p/, /c/pic/a.png gives /p/pic/a.png, or empty if the program has none.
std::string contentFileBehind(const std::string& fetched) {
    if (content().empty() || !fetched.starts_with(content())) return "";
    const std::string own = program() + fetched.substr(content().size());
    return exists(own) ? own : "";
}

std::string userFolder() { return user(); }
void setUserFolder(std::string path) { user() = asFolder(std::move(path)); }

namespace {

struct Handle {
    int fd;
    explicit Handle(int fd) : fd(fd) {}
    ~Handle() {
        if (fd >= 0) ::close(fd);
    }
    // The descriptor is given up before closing, so the destructor won't close a number that may
    // already belong to another file. The result matters after writing, since some errors show
    // only here.
    bool close() { return ::close(std::exchange(fd, -1)) == 0; }
};

// write() may take only part of the data or be interrupted by a signal, so it goes on from where
// it stopped. Zero bytes taken counts as failure, or the loop might never end.
bool writeAll(int fd, const char* data, std::size_t size) {
    while (size) {
        ssize_t done = ::write(fd, data, size);
        if (done < 0 && errno == EINTR) continue;
        if (done <= 0) return false;
        data += done, size -= std::size_t(done);
    }
    return true;
}

/// A name beside the target that nobody else uses.
std::string beside(const std::string& path) {
    // The process number keeps programs apart, the counter calls within one: "d/a.txt" becomes
    // "d/.a.txt.812-1.new". The same folder means the same disk, which rename needs, and the
    // leading dot hides it from list().
    static std::atomic<int> count = 0;
    // With a trailing slash the file name would be empty and the new name would land inside the
    // target folder.
    std::string plain = path;
    while (plain.size() > 1 && plain.back() == '/') plain.pop_back();
    fs::path target(plain);
    return (target.parent_path() / ("." + target.filename().string() + "." + std::to_string(::getpid()) +
                                    "-" + std::to_string(++count) + ".new"))
        .string();
}

bool makeParent(const std::string& path) {
    fs::path parent = fs::path(path).parent_path();
    return parent.empty() || makeFolder(parent.string());
}

// Takes regular files only. An empty file gives an empty container, not an empty optional. If the
// file shrinks meanwhile, the result is cut to what was read; what is added after the size was
// taken is left out.
template <class Container> std::optional<Container> readInto(const std::string& path) {
    Handle file(::open(path.c_str(), O_RDONLY | O_CLOEXEC));
    struct stat info {};
    if (file.fd < 0 || ::fstat(file.fd, &info) != 0 || !S_ISREG(info.st_mode)) return {};
    Container content;
    content.resize(std::size_t(info.st_size));
    std::size_t got = 0;
    while (got < content.size()) {
        ssize_t done = ::read(file.fd, content.data() + got, content.size() - got);
        if (done < 0 && errno == EINTR) continue;
        if (done < 0) return {};
        if (done == 0) break;
        got += std::size_t(done);
    }
    content.resize(got);
    return content;
}

} // namespace

std::optional<Bytes> read(const std::string& path) { return readInto<Bytes>(path); }
std::optional<std::string> readText(const std::string& path) { return readInto<std::string>(path); }

// The new file replaces the old one, so its permissions come from `forOwnerOnly` and not from the
// file that stood there.
bool write(const std::string& path, const void* data, std::size_t size, bool forOwnerOnly) {
    if (!makeParent(path)) return false;
    std::string fresh = beside(path);
    Handle file(::open(fresh.c_str(), O_WRONLY | O_CREAT | O_EXCL | O_CLOEXEC, forOwnerOnly ? 0600 : 0644));
    if (file.fd < 0) return false;
    struct stat info {};
    // The data must reach the disk before the rename; otherwise a power cut could leave the new
    // name on an incomplete file.
    bool whole = writeAll(file.fd, static_cast<const char*>(data), size) && ::fsync(file.fd) == 0 &&
                 ::fstat(file.fd, &info) == 0 && std::size_t(info.st_size) == size;
    // close() stands first so that it runs even after a failed write. The rename happens only when
    // everything before it succeeded.
    if (file.close() && whole && ::rename(fresh.c_str(), path.c_str()) == 0) return true;
    ::unlink(fresh.c_str());
    return false;
}

bool writeText(const std::string& path, const std::string& text) {
    return write(path, text.data(), text.size());
}

// Writes into the file itself, without a neighbour and a rename, so a failure can leave part of
// the text at its end.
bool append(const std::string& path, const std::string& text) {
    if (!makeParent(path)) return false;
    Handle file(::open(path.c_str(), O_WRONLY | O_CREAT | O_APPEND | O_CLOEXEC, 0644));
    return file.fd >= 0 && writeAll(file.fd, text.data(), text.size()) && file.close();
}

bool exists(const std::string& path) {
    std::error_code error;
    return fs::exists(path, error);
}

bool isFolder(const std::string& path) {
    std::error_code error;
    return fs::is_directory(path, error);
}

bool makeFolder(const std::string& path) {
    std::error_code error;
    fs::create_directories(path, error);
    // create_directories also returns false when the folder was already there, so the disk is
    // asked instead.
    return isFolder(path);
}

bool copy(const std::string& from, const std::string& to) {
    std::error_code error;
    if (!exists(from) || !makeParent(to)) return false;
    // For one and the same folder, the removal of `to` further down would delete the source.
    if (fs::equivalent(from, to, error)) return true;
    std::string fresh = beside(to);
    fs::copy(from, fresh, fs::copy_options::recursive, error);
    bool done = !error;
    // Only a single file is synced and measured; for a folder the result of the recursive copy
    // decides.
    if (done && !isFolder(fresh)) {
        Handle file(::open(fresh.c_str(), O_RDONLY | O_CLOEXEC));
        done = file.fd >= 0 && ::fsync(file.fd) == 0 && size(fresh) == size(from);
    }
    // rename can't put a folder over one that has entries, nor a file over a folder, so the old
    // folder goes first, and only once the copy is complete.
    if (done && isFolder(to)) done = remove(to);
    if (done) fs::rename(fresh, to, error);
    if (done && !error) return true;
    fs::remove_all(fresh, error);
    return false;
}

bool move(const std::string& from, const std::string& to) {
    std::error_code error;
    if (!exists(from) || !makeParent(to)) return false;
    if (fs::equivalent(from, to, error)) return true;
    if (isFolder(to) && !remove(to)) return false;
    fs::rename(from, to, error);
    // The source is removed only after the copy has succeeded.
    return !error || (copy(from, to) && remove(from)); // another disk
}

// False also when nothing was there to remove. On an error remove_all returns the largest number,
// which is above zero, so the error has to be checked as well.
bool remove(const std::string& path) {
    std::error_code error;
    return fs::remove_all(path, error) > 0 && !error;
}

// Hidden names are left out, and with them the unfinished files of write and copy. The order is by
// bytes, so "a10" comes before "a2". A folder that can't be opened gives an empty list.
std::vector<std::string> list(const std::string& folder) {
    std::vector<std::string> names;
    std::error_code error;
    // The increment with an error argument ends the loop on a failure, where a range-based loop
    // would throw.
    for (fs::directory_iterator entry(folder, error), end; !error && entry != end; entry.increment(error)) {
        std::string name = entry->path().filename().string();
        if (!name.starts_with('.')) names.push_back(std::move(name));
    }
    std::sort(names.begin(), names.end());
    return names;
}

// Zero stands for an empty file as well as for one that can't be measured.
std::uint64_t size(const std::string& path) {
    std::error_code error;
    auto bytes = fs::file_size(path, error);
    return error ? 0 : bytes;
}

std::int64_t modified(const std::string& path) {
    struct stat info {};
    return ::stat(path.c_str(), &info) == 0 ? std::int64_t(info.st_mtime) : 0;
}

// A key that changes with the file's size or its time of change, down to the nanosecond:
// "a.png|1200|1700000000.25". Without a file it is the bare path.
std::string edition(const std::string& path) {
    struct stat info {};
    if (::stat(path.c_str(), &info) != 0) return path;
    return path + '|' + std::to_string(info.st_size) + '|' + std::to_string(info.st_mtim.tv_sec) + '.' +
           std::to_string(info.st_mtim.tv_nsec);
}

std::optional<std::string> safeBelow(const std::string& folder, const std::string& relative) {
    // System calls end a path at a zero byte, so the path checked here and the one opened would
    // differ.
    if (relative.empty() || relative.front() == '/' || relative.find('\0') != std::string::npos) return {};
    if (leadsOut(relative)) return {};
    std::string full = asFolder(folder) + relative;
    // Below the program folder the checks of the text decide alone; links there aren't followed
    // up.
    if (asFolder(folder) == program()) return full;
    // What doesn't exist yet can't be a link; what exists must really lie below.
    std::error_code error;
    fs::path root = fs::weakly_canonical(fs::absolute(folder), error);
    // A trailing slash can leave an empty last element, which would match nothing in the
    // comparison below.
    if (!root.has_filename()) root = root.parent_path();
    fs::path real = fs::weakly_canonical(fs::absolute(full), error);
    if (error) return {};
    // Compared element by element, because as plain text "/data/ab" would seem to lie below
    // "/data/a".
    auto [rootEnd, rest] = std::mismatch(root.begin(), root.end(), real.begin(), real.end());
    if (rootEnd != root.end()) return {};
    // A link to nothing would be made where it points.
    for (fs::path step = full; step.string().size() > asFolder(folder).size(); step = step.parent_path())
        if (fs::is_symlink(step, error) && !fs::exists(step, error)) return {};
    return full;
}

} // namespace stage::files
