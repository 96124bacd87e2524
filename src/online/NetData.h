#pragma once
#include "core/Json.h"
#include <functional>
#include <memory>
#include <vector>

/// The publisher's server. There is none until the player sets one, and the game needs none.
inline constexpr const char* NO_SERVER = "还没有设置服务器"; ///< why what needs one is off
std::string serverAddress();                                 ///< "https://…/"; "" while none is set
bool setServerAddress(const std::string& address); ///< false when it isn't private; "" takes it away
bool isOtherServer(const std::string& address);    ///< then setting it signs the player out
/// A page or service there, its values percent-encoded; "" while no server is set.
std::string serverPage(const std::string& path,
                       const std::vector<std::pair<std::string, std::string>>& query = {});

/// Opens a page in the system's browser. Where none opens, the player reads its address.
void visitPage(const std::string& address);

/// A file on its way. Callbacks are copied, and a save of a century must not be copied with them.
using Upload = std::shared_ptr<const std::string>;

/// A request to a service that answers with a JSON object, whose member `result` says whether all is well.
struct NetRequest {
    enum class Method { Post, Get, Put };
    std::string address;
    Method method = Method::Post;
    std::vector<std::pair<std::string, std::string>> form{};    ///< of a POST its body, of a GET its query
    Upload bytes{};                                             ///< what a PUT brings
    std::vector<std::pair<std::string, std::string>> headers{}; ///< of a PUT
    std::function<void(const Json&)> onOk = nullptr, onFail = nullptr; ///< null when the answer was no JSON
    /// Of a refusal, before the player reads it: true when another request takes its place, and nothing else
    /// follows on this one.
    std::function<bool()> retry = nullptr;
    bool isNeed = true;    ///< the player waits for it: he sees that it is under way, and what went wrong
    bool isTimeOut = true; ///< false: a transfer, which may take its time as long as bytes move
};
/// What the service says to the player, cut to what he can read at once.
std::string messageOf(const Json& reply);
using NetId = int;
/// Requests run side by side, and each ends in exactly one of its callbacks. Who may vanish meanwhile passes
/// them through `whileOpen`.
NetId getNetData(NetRequest request); ///< 0, and nothing follows, without an address
void cancelNetData(NetId request);    ///< none of its callbacks follows

/// Seconds after which a request has failed, and seconds without a byte after which a transfer has.
struct NetPatience {
    double answer = 30, transfer = 60;
};
extern NetPatience netPatience; ///< tests have less
