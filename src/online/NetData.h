#pragma once
#include "core/Json.h"
#include <functional>
#include <vector>

/// The publisher's server. There is none until the player sets one, and the game needs none.
std::string serverAddress();                       ///< "https://…/"; "" while none is set
bool setServerAddress(const std::string& address); ///< false when it is no https address; "" takes it away
/// A page or service there, its values percent-encoded; "" while no server is set.
std::string serverPage(const std::string& path,
                       const std::vector<std::pair<std::string, std::string>>& query = {});

/// A request to a service that answers with a JSON object, whose member `result` says whether all is well.
struct NetRequest {
    enum class Method { Post, Get, Put };
    std::string address;
    Method method = Method::Post;
    std::vector<std::pair<std::string, std::string>> form{};    ///< of a POST its body, of a GET its query
    std::string bytes{};                                        ///< what a PUT brings
    std::vector<std::pair<std::string, std::string>> headers{}; ///< of a PUT
    std::function<void(const Json&)> onOk = nullptr, onFail = nullptr; ///< null when the answer was no JSON
    bool isNeed = true; ///< the player waits for it: he sees that it is under way, and what went wrong
    int timeout = 30;   ///< seconds without a byte; 0: as long as the connection lives
};
using NetId = int;
/// Requests wait for one another, and each ends in exactly one of its callbacks. Who may vanish meanwhile
/// passes them through `whileOpen`.
NetId getNetData(NetRequest request); ///< 0, and nothing follows, without an address
void cancelNetData(NetId request);    ///< none of its callbacks follows
