#include "online/NetData.h"
#include "core/GlobalConstant.h"
#include "core/Member.h"
#include "core/Waiting.h"
#include "kit/Alerts.h"
#include "stage/Clock.h"
#include "stage/Services.h"
#include <algorithm>
#include <deque>
#include <nlohmann/json.hpp>

using namespace stage;

static std::string fields(const std::vector<std::pair<std::string, std::string>>& list) {
    std::string text;
    for (auto& [name, value] : list)
        text += (text.empty() ? "" : "&") + http::percentEncode(name) + "=" + http::percentEncode(value);
    return text;
}

std::string serverAddress() { return settings().store.get("server").value_or(""); }

bool setServerAddress(const std::string& address) {
    Member* member = GlobalConstant::myMember;
    std::string host = address.starts_with("https://") ? address.substr(8) : "";
    bool plain = std::all_of(host.begin(), host.end(), [](unsigned char c) { return c > ' ' && c < 127; });
    if (!member || (!address.empty() &&
                    (host.empty() || host[0] == '/' || !plain || host.find_first_of("?#@") != host.npos)))
        return false;
    if (address.empty()) member->store.remove("server");
    else member->store.set("server", address.ends_with('/') ? address : address + "/");
    return true;
}

std::string serverPage(const std::string& path,
                       const std::vector<std::pair<std::string, std::string>>& query) {
    std::string server = serverAddress();
    return server.empty() ? "" : server + path + (query.empty() ? "" : "?" + fields(query));
}

namespace {

struct Waiter {
    NetId id;
    NetRequest request;
};
std::deque<Waiter> queue; // the first is under way
http::RequestId transfer = 0;
NetId last = 0;

void next();

/// The player sees that he waits as long as there is something that he waits for.
void showBusy(bool before) {
    if (std::any_of(queue.begin(), queue.end(), [](auto& waiter) { return waiter.request.isNeed; }))
        Waiting::say("传输中，请勿关闭");
    else if (before) Waiting::end();
}

/// What the service answered, or why it didn't, reaches whoever asked.
void finish(const http::Reply& reply) {
    NetRequest request = std::move(queue.front().request);
    queue.pop_front();
    transfer = 0;
    showBusy(request.isNeed);
    Json answer = decodeJSON(reply.body);
    bool put = request.method == NetRequest::Method::Put, json = answer.is_object();
    Json result = json ? answer.value("result", Json()) : Json();
    bool good =
        reply.ok() && (json ? (result.is_boolean() && result.get<bool>()) ||
                                  (result.is_number() && result != 0) || (result.is_string() && result != "")
                            : put);
    if (!good && request.isNeed) {
        std::string message = json ? jsonText(answer, "msg") : "";
        if (reply.status == 0) message = "网络有问题，请检查！";
        else if (message.empty()) message = "服务器没有给出可用的答复，请稍后重试。";
        showAlert(message);
    }
    auto& then = good ? request.onOk : request.onFail;
    if (then) then(json ? answer : Json());
    next();
}

void next() {
    if (queue.empty() || transfer) return;
    NetRequest& request = queue.front().request;
    http::Request wish;
    wish.address = request.address;
    wish.maxBytes = 16u << 20;
    wish.patience = request.timeout > 0 ? request.timeout : 3600;
    std::string form = fields(request.form);
    switch (request.method) {
    case NetRequest::Method::Post:
        wish.method = "POST";
        wish.address += "?rand=" + std::to_string(std::int64_t(Clock::main().now()));
        wish.headers = {{"Content-Type", "application/x-www-form-urlencoded"}};
        wish.body = form;
        break;
    case NetRequest::Method::Get:
        if (!form.empty()) wish.address += (wish.address.find('?') == wish.address.npos ? "?" : "&") + form;
        break;
    case NetRequest::Method::Put:
        wish.method = "PUT";
        wish.headers = request.headers;
        wish.body = std::move(request.bytes);
        break;
    }
    transfer = http::send(std::move(wish), [](http::Reply reply) { finish(reply); });
}

} // namespace

NetId getNetData(NetRequest request) {
    if (request.address.empty()) return 0;
    queue.push_back({++last, std::move(request)});
    showBusy(false);
    next();
    return last;
}

void cancelNetData(NetId id) {
    auto found = std::find_if(queue.begin(), queue.end(), [id](auto& waiter) { return waiter.id == id; });
    if (found == queue.end()) return;
    if (found == queue.begin() && transfer) http::cancel(std::exchange(transfer, 0));
    bool needed = found->request.isNeed;
    queue.erase(found);
    showBusy(needed);
    next();
}
