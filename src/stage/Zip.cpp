#include "stage/Background.h"
#include "stage/Services.h"
#include <algorithm>
#include <atomic>
#include <filesystem>
#include <sys/stat.h>
#include <zip.h>

namespace stage::zip {

namespace {

struct Entry {
    std::string name; ///< a folder's ends in "/"
    zip_uint64_t index;
};

/// An archive that somebody else packed: what it says about itself is believed only after a look.
class Archive {
  public:
    std::string error;
    std::vector<Entry> entries;

    Archive(const std::string& path, Limits limits) : limits(limits) {
        int code = 0;
        archive = zip_open(path.c_str(), ZIP_RDONLY, &code);
        if (!archive) {
            error = "not an archive: " + path;
            return;
        }
        zip_int64_t count = zip_get_num_entries(archive, 0);
        if (std::uint64_t(count) > limits.files) {
            error = "too many files";
            return;
        }
        for (zip_uint64_t i = 0; i < zip_uint64_t(count) && error.empty(); ++i) look(i);
    }
    ~Archive() {
        if (archive) zip_discard(archive);
    }

    /// Gives the unpacked bytes piece by piece; the limit counts what comes out, not what the archive
    /// announces.
    bool unpack(const Entry& entry, const std::function<bool(const char*, std::size_t)>& take) {
        zip_file_t* file = zip_fopen_index(archive, entry.index, 0);
        std::vector<char> piece(256 << 10);
        zip_int64_t got = file ? 1 : -1;
        while (got > 0 && (got = zip_fread(file, piece.data(), piece.size())) > 0) {
            total += std::uint64_t(got);
            if (total > limits.bytes) error = "larger than allowed";
            else if (!take(piece.data(), std::size_t(got))) error = "cannot write " + entry.name;
            if (!error.empty()) break;
        }
        bool sound = file && zip_fclose(file) == 0 && got == 0; // closing checks the sum
        if (!sound && error.empty()) error = "damaged: " + entry.name;
        return error.empty();
    }

  private:
    Limits limits;
    zip_t* archive = nullptr;
    std::uint64_t total = 0;

    void look(zip_uint64_t index) {
        zip_uint8_t system = 0;
        zip_uint32_t attributes = 0;
        const char* name = zip_get_name(archive, index, 0);
        zip_file_get_external_attributes(archive, index, 0, &system, &attributes);
        unsigned kind = system == ZIP_OPSYS_UNIX ? (attributes >> 16) & S_IFMT : 0;
        bool plain = kind == 0 || kind == S_IFREG || kind == S_IFDIR;
        if (!name || !plain || !files::safeBelow("/nowhere", name))
            error = std::string("unsafe: ") + (name ? name : "");
        else entries.push_back({name, index});
    }
};

/// Read by the program's thread while another one unpacks.
struct Progress {
    std::atomic<std::size_t> unpacked = 0, all = 0;
};

bool fill(Archive& archive, const std::string& folder, Progress& progress) {
    progress.all = archive.entries.size();
    for (const Entry& entry : archive.entries) {
        ++progress.unpacked;
        std::string path = folder + entry.name;
        std::string parent = path.substr(0, path.rfind('/'));
        FILE* file = nullptr;
        if (files::makeFolder(parent) && path.back() == '/') continue;
        if (!files::isFolder(path)) file = std::fopen(path.c_str(), "wb");
        bool done = file && archive.unpack(entry, [&](const char* data, std::size_t size) {
            return std::fwrite(data, 1, size, file) == size;
        });
        if (file && std::fclose(file) != 0) done = false;
        if (!done && archive.error.empty()) archive.error = "cannot write " + entry.name;
        if (!done) return false;
    }
    return true;
}

/// Also a file in place of a folder that leads there would close the way.
bool isClosed(const std::string& path, const std::vector<std::string>& closed) {
    auto normal = [](const std::string& name) {
        return std::filesystem::path(name).lexically_normal().string();
    };
    const std::string plain = normal(path);
    return std::any_of(closed.begin(), closed.end(), [&](const std::string& name) {
        const std::string one = normal(name);
        return plain.starts_with(one) || one.starts_with(plain + "/");
    });
}

} // namespace

std::optional<std::map<std::string, files::Bytes>> read(const std::string& path, Limits limits) {
    Archive archive(path, limits);
    if (!archive.error.empty()) return {};
    std::map<std::string, files::Bytes> content;
    for (const Entry& entry : archive.entries) {
        if (entry.name.back() == '/') continue;
        files::Bytes& bytes = content[entry.name];
        bytes.clear();
        if (!archive.unpack(entry, [&](const char* data, std::size_t size) {
                bytes.insert(bytes.end(), data, data + size);
                return true;
            }))
            return {};
    }
    return content;
}

static bool unpack(const std::string& path, const std::string& folder, std::string& error,
                   const Limits& limits, Progress& progress) {
    Archive archive(path, limits);
    std::string target = folder;
    while (target.size() > 1 && target.back() == '/') target.pop_back();
    std::string beside = target + ".unpacking/";
    files::remove(beside);
    for (const Entry& entry : archive.entries)
        if (entry.name.back() != '/' && isClosed(target + "/" + entry.name, limits.closed))
            archive.error = "not for archives: " + entry.name;
    bool done = archive.error.empty() && files::makeFolder(beside) && files::makeFolder(target) &&
                fill(archive, beside, progress);
    // Every place is looked at before the first file moves, so that a bad one leaves the folder as it was.
    for (const Entry& entry : archive.entries)
        if (done && (!files::safeBelow(target, entry.name) ||
                     (entry.name.back() != '/' && files::isFolder(target + "/" + entry.name)))) {
            archive.error = "no place for " + entry.name;
            done = false;
        }
    for (const Entry& entry : archive.entries) {
        if (!done) break;
        bool isFolder = entry.name.back() == '/';
        done = isFolder
                   ? files::makeFolder(target + "/" + entry.name)
                   : !files::exists(beside + entry.name) || // named twice: the last one has moved already
                         files::move(beside + entry.name, target + "/" + entry.name);
        if (!done) archive.error = "cannot write " + entry.name;
    }
    files::remove(beside);
    if (!done) error = archive.error.empty() ? "cannot write to " + folder : archive.error;
    return done;
}

bool unpack(const std::string& path, const std::string& folder, std::string& error, Limits limits) {
    Progress nobody;
    return unpack(path, folder, error, limits, nobody);
}

void unpackLater(const std::string& path, const std::string& folder,
                 std::function<void(const std::string&)> done, Limits limits,
                 std::function<void(std::size_t, std::size_t)> progress) {
    struct Job {
        std::string error;
        Progress progress;
    };
    static std::shared_future<void> latest;
    auto job = std::make_shared<Job>();
    latest = std::async(std::launch::async, [=, before = latest] {
        if (before.valid()) before.wait();
        unpack(path, folder, job->error, limits, job->progress);
    });
    whenFinished(
        latest, [=] { done(job->error); },
        [=] {
            if (progress) progress(job->progress.unpacked, job->progress.all);
        });
}

} // namespace stage::zip
