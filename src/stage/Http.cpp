/*
 * Carries out web requests with curl's multi interface, all within the program's clock and without
 * waiting. `send` prepares a transfer, files it under a number and starts a pulse; each pulse lets
 * curl work, ends what is over, and reports progress or gives up on what stands still. Every end
 * but `cancel` goes through `finish`, which fills the reply, puts a downloaded file in place and
 * calls `done`. Callbacks may send and cancel, so transfers are looked up anew after each one.
 */
#include "stage/Clock.h"
#include "stage/Services.h"
#include <algorithm>
#include <chrono>
#include <curl/curl.h>
#include <utility>

namespace stage::http {

namespace {

using Time = std::chrono::steady_clock;

// Curl holds pointers to this object and to the body of its request, so it must stay at one
// address until the handle is gone.
struct Transfer {
    Request request;
    std::function<void(Reply)> done;
    Reply reply;
    CURL* handle = nullptr;
    curl_slist* headers = nullptr;
    FILE* file = nullptr;
    std::string filePath; // beside the target until all of it is there
    std::uint64_t got = 0, moved = 0;
    bool tooLarge = false, diskFailed = false;
    Time::time_point lastByte = Time::now();

    ~Transfer() {
        // The handle goes before the header list it uses, and the file is closed before it is
        // removed. After a successful move nothing lies at `filePath` any more.
        if (handle) curl_easy_cleanup(handle);
        curl_slist_free_all(headers);
        if (file) std::fclose(file);
        if (!filePath.empty()) files::remove(filePath);
    }
};

/// All transfers run side by side without a thread of their own: the program's clock gives them a moment now
/// and then.
struct Desk {
    CURLM* multi = curl_multi_init();
    std::map<RequestId, std::unique_ptr<Transfer>> transfers;
    RequestId last = 0;
    TimerId pulse = 0;
    void turn();
};

Desk& desk() {
    static Desk* desk = [] {
        // Must come before `Desk` is made, since its first member already calls curl. The desk is
        // never destroyed, so it can still be used while the program ends.
        curl_global_init(CURL_GLOBAL_DEFAULT);
        return new Desk;
    }();
    return *desk;
}

std::size_t onBody(char* data, std::size_t, std::size_t size, void* user) {
    auto& t = *static_cast<Transfer*>(user);
    t.got += size;
    // The count includes the piece just received, so a reply of exactly `maxBytes` passes.
    // Returning less than `size` makes curl end the transfer with a write error; the two flags
    // tell `finish` which cause it was.
    t.tooLarge = t.got > t.request.maxBytes;
    if (t.tooLarge) return 0;
    if (t.file) {
        t.diskFailed = std::fwrite(data, 1, size, t.file) != size;
        return t.diskFailed ? 0 : size;
    }
    t.reply.body.append(data, size);
    return size;
}

std::size_t onHeader(char* data, std::size_t, std::size_t size, void* user) {
    auto& headers = static_cast<Transfer*>(user)->reply.headers;
    std::string_view line(data, size);
    if (line.starts_with("HTTP/")) headers.clear(); // what a redirection said counts no more
    auto colon = line.find(':');
    if (colon == line.npos) return size;
    // Names are kept in lower case, and a later header of the same name replaces the earlier one.
    std::string name(line.substr(0, colon));
    std::transform(name.begin(), name.end(), name.begin(),
                   [](unsigned char c) { return char(std::tolower(c)); });
    // For a blank value `from` stops at the line's end while `to` falls back to the colon; hence
    // the test `to < from`.
    auto from = line.find_first_not_of(" \t", colon + 1), to = line.find_last_not_of(" \t\r\n");
    headers[name] = from == line.npos || to < from ? "" : std::string(line.substr(from, to - from + 1));
    return size;
}

/// Called before anything is sent to an address, also to one that a redirection has named.
int mayAsk(void* user, char*, char*, int, int) {
    const char* address = "";
    curl_easy_getinfo(static_cast<Transfer*>(user)->handle, CURLINFO_EFFECTIVE_URL, &address);
    // Plain http passes only where `isPrivate` finds this very machine. Refusing makes curl abort
    // the transfer.
    const bool secure = std::string_view(address).starts_with("https:");
    return secure || isPrivate(address) ? CURL_PREREQFUNC_OK : CURL_PREREQFUNC_ABORT;
}

void prepare(Transfer& t) {
    CURL* h = t.handle = curl_easy_init();
    const Request& r = t.request;
    auto set = [h](CURLoption option, auto value) { curl_easy_setopt(h, option, value); };
    set(CURLOPT_URL, r.address.c_str());
    // On its way everything could be read and exchanged, also behind a redirection.
    const bool here = isPrivate(r.address) && r.address.starts_with("http:");
    // A request that begins with https can't be redirected to plain http; one to this machine may
    // go to either.
    const char* protocols = here ? "http,https" : "https";
    set(CURLOPT_PROTOCOLS_STR, protocols);
    set(CURLOPT_REDIR_PROTOCOLS_STR, protocols);
    set(CURLOPT_PREREQFUNCTION, mayAsk);
    set(CURLOPT_PREREQDATA, &t);
    if (here) set(CURLOPT_PROXY, "");
    set(CURLOPT_FOLLOWLOCATION, 1L);
    set(CURLOPT_MAXREDIRS, 10L);
    set(CURLOPT_NOSIGNAL, 1L);
    set(CURLOPT_CONNECTTIMEOUT_MS, long(r.patience * 1000));
    set(CURLOPT_TIMEOUT_MS, long(r.limit * 1000));
    set(CURLOPT_ACCEPT_ENCODING, "");
    set(CURLOPT_WRITEFUNCTION, onBody);
    set(CURLOPT_WRITEDATA, &t);
    set(CURLOPT_HEADERFUNCTION, onHeader);
    set(CURLOPT_HEADERDATA, &t);
    // Curl doesn't copy the body but reads it from `t.request` while sending. With the size given,
    // it may hold zero bytes.
    if (r.method == "POST" || r.method == "PUT" || !r.body.empty()) {
        set(CURLOPT_POSTFIELDSIZE_LARGE, curl_off_t(r.body.size()));
        set(CURLOPT_POSTFIELDS, r.body.data());
    }
    // Comes after the body, which alone would make the request a POST; the name given here
    // replaces that word, as for PUT.
    if (r.method != "GET" && r.method != "POST") set(CURLOPT_CUSTOMREQUEST, r.method.c_str());
    t.headers = curl_slist_append(t.headers, "Expect:"); // some servers never answer it
    for (auto& [name, value] : r.headers) {
        // Curl sends a header without a value only when it is written "Name;", since "Name:" would
        // take it out. A line with a break in it is dropped, as it could begin another header.
        std::string line = name + (value.empty() ? ";" : ": " + value);
        if (line.find_first_of("\r\n") == line.npos) t.headers = curl_slist_append(t.headers, line.c_str());
    }
    set(CURLOPT_HTTPHEADER, t.headers);
}

/// Puts the received file in its place, or says why not.
void keepFile(Transfer& t) {
    // Closing writes what is still buffered, so a full disk may show only here. The pointer is
    // cleared so that the destructor doesn't close the file again.
    bool written = std::fclose(std::exchange(t.file, nullptr)) == 0;
    // What an error answer wrote is no wanted file; it stays beside the target, and the destructor
    // removes it.
    if (!t.reply.ok()) return;
    if (!written || !files::move(t.filePath, t.request.toFile)) {
        t.reply.status = 0;
        t.reply.error = "cannot write " + t.request.toFile;
    }
}

void finish(RequestId id, CURLcode code, bool impatient = false) {
    // Taken out first, so that `done` finds the number gone and can't cancel its own transfer.
    // `entry` keeps the transfer alive until the end of this function.
    auto entry = desk().transfers.extract(id);
    Transfer& t = *entry.mapped();
    curl_multi_remove_handle(desk().multi, t.handle);
    long status = 0;
    curl_easy_getinfo(t.handle, CURLINFO_RESPONSE_CODE, &status);
    if (code == CURLE_OK && !impatient) {
        t.reply.status = int(status);
        if (!t.reply.ok()) t.reply.error = "the server answered " + std::to_string(status);
    } else if (impatient || code == CURLE_OPERATION_TIMEDOUT) {
        t.reply.error = "no answer in time";
        t.reply.late = true;
    } else if (t.tooLarge) {
        t.reply.error = "the reply is too large";
    } else {
        t.reply.error = t.diskFailed ? "the disk is full" : curl_easy_strerror(code);
    }
    // Before `done`, which may thus open the file, and before the body is cleared, since a failed
    // move sets the status to 0.
    if (t.file) keepFile(t);
    if (t.reply.status == 0) t.reply.body.clear();
    if (t.done) t.done(std::move(t.reply));
}

// Tells whether any byte went either way since the last call, headers included. A long transfer
// may thus go on as long as it moves, within the request's `limit`.
bool movedSince(Transfer& t) {
    curl_off_t down = 0, up = 0;
    long head = 0, asked = 0;
    curl_easy_getinfo(t.handle, CURLINFO_SIZE_DOWNLOAD_T, &down);
    curl_easy_getinfo(t.handle, CURLINFO_SIZE_UPLOAD_T, &up);
    curl_easy_getinfo(t.handle, CURLINFO_HEADER_SIZE, &head);
    curl_easy_getinfo(t.handle, CURLINFO_REQUEST_SIZE, &asked);
    std::uint64_t moved =
        std::uint64_t(down) + std::uint64_t(up) + std::uint64_t(head) + std::uint64_t(asked);
    return std::exchange(t.moved, moved) != moved;
}

void Desk::turn() {
    int running = 0, left = 0;
    curl_multi_perform(multi, &running);
    // Gathered first: `finish` removes handles, which makes curl's messages invalid, and its
    // callbacks change the map.
    std::vector<std::pair<RequestId, CURLcode>> over;
    while (CURLMsg* message = curl_multi_info_read(multi, &left))
        for (auto& [id, t] : transfers)
            if (message->msg == CURLMSG_DONE && t->handle == message->easy_handle)
                over.emplace_back(id, message->data.result);
    for (auto [id, code] : over)
        if (transfers.contains(id)) finish(id, code); // an earlier callback may have cancelled it
    // Again a copy of the numbers, as callbacks may add or erase transfers during the loop.
    std::vector<RequestId> ids;
    for (auto& [id, t] : transfers) ids.push_back(id);
    for (RequestId id : ids) {
        auto found = transfers.find(id);
        if (found == transfers.end()) continue;
        Transfer& t = *found->second;
        if (movedSince(t)) {
            t.lastByte = Time::now();
            curl_off_t all = 0;
            curl_easy_getinfo(t.handle, CURLINFO_CONTENT_LENGTH_DOWNLOAD_T, &all);
            // Nothing is reported before the first bytes of the body. Curl gives -1 for an unknown
            // length, which is passed on as 0.
            if (t.request.progress && t.got) {
                auto progress = t.request.progress; // it may cancel the transfer, and itself with it
                progress(t.got, all > 0 ? std::uint64_t(all) : 0);
            }
        } else if (std::chrono::duration<double>(Time::now() - t.lastByte).count() > t.request.patience) {
            finish(id, CURLE_OK, true);
        }
    }
    if (transfers.empty()) Clock::main().cancel(pulse);
}

} // namespace

RequestId send(Request request, std::function<void(Reply)> done) {
    Desk& d = desk();
    auto transfer = std::make_unique<Transfer>();
    Transfer& t = *transfer;
    t.request = std::move(request);
    t.done = std::move(done);
    // Only now, when the request lies in its final place, may curl get pointers into it. Filing
    // the transfer moves just the `unique_ptr`.
    prepare(t);
    RequestId id = ++d.last;
    d.transfers[id] = std::move(transfer);
    if (!t.request.toFile.empty()) {
        // The number keeps two downloads to one target apart: request 7 for "a.png" writes
        // "a.png.7.part".
        t.filePath = t.request.toFile + "." + std::to_string(id) + ".part";
        std::string folder = t.filePath.substr(0, t.filePath.rfind('/') + 1);
        if (folder.empty() || files::makeFolder(folder)) t.file = std::fopen(t.filePath.c_str(), "wb");
        if (!t.file) { // told later, like every other end
            t.diskFailed = true;
            Clock::main().after(0, [id] {
                if (desk().transfers.contains(id)) finish(id, CURLE_WRITE_ERROR);
            });
            return id;
        }
    }
    curl_multi_add_handle(d.multi, t.handle);
    // One pulse serves all transfers; `turn` stops it when none is left.
    if (!Clock::main().running(d.pulse)) d.pulse = Clock::main().everyTick([] { desk().turn(); });
    return id;
}

// `done` isn't called, and a partial file is removed with the transfer. Unknown or finished
// numbers do nothing.
void cancel(RequestId id) {
    auto found = desk().transfers.find(id);
    if (found == desk().transfers.end()) return;
    curl_multi_remove_handle(desk().multi, found->second->handle);
    desk().transfers.erase(found);
}

std::size_t underway() { return desk().transfers.size(); }

bool isPrivate(std::string_view address) {
    if (!std::all_of(address.begin(), address.end(), [](unsigned char c) { return c > ' ' && c < 127; }))
        return false;
    const bool secure = address.starts_with("https://");
    if (!secure && !address.starts_with("http://")) return false;
    address.remove_prefix(secure ? 8 : 7);
    std::string_view host = address.substr(0, address.find_first_of("/?#\\"));
    if (host.find('@') != host.npos) return false;
    host = host.substr(0, host.find(':'));
    return secure ? !host.empty() : host == "127.0.0.1" || host == "localhost";
}

// Works byte by byte: a space becomes "%20", "é" in UTF-8 "%C3%A9". A slash is encoded too, so
// this is for parts of an address, not for a whole one.
std::string percentEncode(std::string_view text) {
    std::string result;
    for (unsigned char c : text)
        if (std::isalnum(c) || c == '-' || c == '_' || c == '.' || c == '~') result += char(c);
        else {
            result += '%';
            result += "0123456789ABCDEF"[c >> 4];
            result += "0123456789ABCDEF"[c & 15];
        }
    return result;
}

} // namespace stage::http
