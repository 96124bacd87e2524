#pragma once
#include "stage/Files.h"
#include "stage/Geometry.h"
#include <functional>
#include <map>
#include <memory>
#include <optional>
#include <string>
#include <vector>

namespace stage {

/// What the system around the program offers.
namespace platform {
std::string description();                 ///< the system's own words; a Linux desktop answers like a desktop
Point screenResolution();                  ///< the whole screen, in pixels
Point visibleArea();                       ///< what the system leaves to programs
void setScreen(Point resolution);          ///< for tests
bool openPage(const std::string& address); ///< in the system's browser, if `http::isPrivate`
void setPageOpener(std::function<bool(const std::string&)> opener); ///< for tests
void setClipboard(const std::string& text);
std::string clipboard();
void keepAwake(bool on);
/// Whether this program alone has the file, which is made for it: then it is ours until we end, even by a
/// crash.
bool claim(const std::string& path);
} // namespace platform

/// Music and sounds by path of `files::contentFile`. Without a sound device everything succeeds silently.
namespace sound {
using SoundId = int;
SoundId play(const std::string& path, double volume = 1,
             bool loop = false); ///< 0 when the file is missing or broken
void stop(SoundId id, double fadeSeconds = 0);
bool playing(SoundId id);
void pauseAll(bool paused);
double length(const std::string& path); ///< seconds
} // namespace sound

/// Objects that outlive the program, by store and key. The file is readable by its owner only.
class LocalStore {
  public:
    explicit LocalStore(std::string name);
    std::optional<std::string> get(const std::string& key) const;
    /// Both count at once and are written at once: false when what the store knows isn't on the disk.
    bool set(const std::string& key, const std::string& value);
    bool remove(const std::string& key);
    /// Where the file lies now that couldn't be read at the start, told once; "" when all was well.
    std::string takeBroken();

  private:
    struct Shelf; // shared by all stores of one name
    std::shared_ptr<Shelf> shelf;
};

/// Requests run in the background; `done` is called on the program's thread, once, whatever happens. They go
/// out by https, or by http to this machine alone.
namespace http {
struct Request {
    std::string method = "GET";
    std::string address;
    std::vector<std::pair<std::string, std::string>> headers;
    std::string body;
    std::size_t maxBytes = 256u << 20;
    double patience = 60; ///< seconds without a byte after which it gives up
    double limit = 0;     ///< seconds for all of it; 0: as long as bytes come
    std::string toFile;   ///< not empty: a good reply goes there instead of into `body`
    std::function<void(std::uint64_t got, std::uint64_t all)> progress;
};
struct Reply {
    int status = 0;    ///< 0: no answer
    std::string error; ///< what failed, in words
    bool late = false; ///< it failed because the answer didn't come in time
    std::string body;
    std::map<std::string, std::string> headers; ///< names in lower case
    bool ok() const { return status >= 200 && status < 300; }
};
using RequestId = std::uint64_t;
RequestId send(Request request, std::function<void(Reply)> done);
void cancel(RequestId id); ///< `done` isn't called any more
std::size_t underway();    ///< real time must pass while there are any
std::string percentEncode(std::string_view text);
/// Nobody on the way can read along: https, or http to this machine alone. No blanks, no name or password.
bool isPrivate(std::string_view address);
} // namespace http

/// Archives. `unpack` writes only below `folder`: it refuses absolute names, "..", links, and more than the
/// limits; everything is unpacked beside and moved in at the end.
namespace zip {
struct Limits {
    std::uint64_t bytes = 2ull << 30;
    std::size_t files = 50000;
    std::vector<std::string> closed; ///< full paths: an archive with a file whose path begins so is refused
};
std::optional<std::map<std::string, files::Bytes>> read(const std::string& path,
                                                        Limits limits = {}); ///< no folders
bool unpack(const std::string& path, const std::string& folder, std::string& error, Limits limits = {});
/// The same on a thread of its own, one archive after the other, so that the screen lives on. `progress`
/// hears how many of its files are unpacked; 0 of 0 while it is looked through. `done` hears what went wrong,
/// or "".
void unpackLater(const std::string& path, const std::string& folder,
                 std::function<void(const std::string& error)> done, Limits limits = {},
                 std::function<void(std::size_t unpacked, std::size_t all)> progress = nullptr);
} // namespace zip

std::string sha1(std::string_view data); ///< hexadecimal, lower case
std::string md5(std::string_view data);

/// A QR code, dark on light, one element a module with its quiet zone; empty when the text doesn't fit.
std::vector<std::vector<bool>> qrModules(const std::string& text);

} // namespace stage
