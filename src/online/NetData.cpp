#include "online/NetData.h"
#include "core/GlobalConstant.h"
#include "core/Member.h"
#include "core/Waiting.h"
#include "kit/Alerts.h"
#include "stage/Clock.h"
#include "stage/Services.h"
#include "stage/Utf8.h"
#include <algorithm>
#include <map>
#include <nlohmann/json.hpp>
#include <strings.h>

using namespace stage;

static std::string fields(const std::vector<std::pair<std::string, std::string>>& list) {
    std::string text;
    for (auto& [name, value] : list)
        text += (text.empty() ? "" : "&") + http::percentEncode(name) + "=" + http::percentEncode(value);
    return text;
}

std::string serverAddress() { return settings().store.get("server").value_or(""); }

static bool isServer(const std::string& address) {
    const auto host = address.find("://");
    return http::isPrivate(address) && address.find_first_of("?#") == address.npos &&
           address.find("//", host + 3) == address.npos; // a second one was typed behind the first
}
static std::string asFolder(const std::string& address) {
    return address.ends_with('/') ? address : address + "/";
}

/// Where the account is known: an address that was taken away may come back.
static std::string homeOfAccount() {
    const std::string server = serverAddress();
    return server.empty() ? settings().store.get("formerserver").value_or("") : server;
}

bool isOtherServer(const std::string& address) {
    return isServer(address) && asFolder(address) != homeOfAccount();
}

bool setServerAddress(const std::string& address) {
    Member* member = GlobalConstant::myMember;
    if (!member || (!address.empty() && !isServer(address))) return false;
    if (address.empty()) {
        member->store.set("formerserver", homeOfAccount());
        member->store.remove("server");
        return true;
    }
    const bool other = isOtherServer(address);
    member->store.set("server", asFolder(address));
    if (other) {
        member->EquipmentSn = ""; // what another server has given is none of its business
        member->logoutAccount();
    }
    return true;
}

std::string serverPage(const std::string& path,
                       const std::vector<std::pair<std::string, std::string>>& query) {
    std::string server = serverAddress();
    return server.empty() ? "" : server + path + (query.empty() ? "" : "?" + fields(query));
}

void visitPage(const std::string& address) {
    if (!platform::openPage(address)) showAlert("系统没有打开网页，可以自己在浏览器里输入地址：" + address);
}

std::string messageOf(const Json& reply) {
    constexpr std::size_t letters = 300;
    constexpr int lines = 12;
    const std::string whole = jsonText(reply, "msg");
    std::u32string text = fromUtf8(std::string_view(whole).substr(0, 4 * letters + 4));
    std::size_t end = 0;
    for (int breaks = 0; end < std::min(text.size(), letters); ++end)
        if (text[end] == '\n' && ++breaks == lines) break;
    return end == text.size() ? whole : toUtf8(text.substr(0, end)) + "……";
}

NetPatience netPatience;

namespace {

struct Running {
    NetRequest request;
    http::RequestId transfer = 0;
};
std::map<NetId, Running> running;

/// The player sees that he waits as long as there is something that he waits for.
void showBusy(bool before) {
    if (std::any_of(running.begin(), running.end(), [](auto& one) { return one.second.request.isNeed; }))
        Waiting::say("传输中，请勿关闭");
    else if (before) Waiting::end();
}

bool accepted(const Json& answer) {
    const Json result = answer.value("result", Json());
    return (result.is_boolean() && result.get<bool>()) || (result.is_number() && result != 0) ||
           (result.is_string() && result != "");
}

/// What the service answered, or why it didn't, reaches whoever asked.
void finish(NetId id, const http::Reply& reply) {
    const NetRequest request = std::move(running.extract(id).mapped().request);
    showBusy(request.isNeed);
    const Json answer = decodeJSON(reply.body);
    const bool json = answer.is_object(), put = request.method == NetRequest::Method::Put;
    const bool good = reply.ok() && (json ? accepted(answer) : put);
    if (!good && json && request.retry && request.retry()) return;
    if (!good && request.isNeed) {
        std::string message = json ? messageOf(answer) : "";
        if (reply.status == 0)
            message = reply.late && request.isTimeOut ? "网络超时，请稍后重试" : "网络有问题，请检查！";
        else if (message.empty()) message = "服务器没有给出可用的答复，请稍后重试。";
        showAlert(message);
    }
    if (auto& then = good ? request.onOk : request.onFail) then(json ? answer : Json());
}

http::Request wishFor(NetRequest& request) {
    http::Request wish;
    wish.address = request.address;
    wish.maxBytes = 16u << 20;
    wish.patience = request.isTimeOut ? netPatience.answer : netPatience.transfer;
    if (request.isTimeOut) wish.limit = wish.patience;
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
        if (std::none_of(wish.headers.begin(), wish.headers.end(),
                         [](auto& header) { return !strcasecmp(header.first.c_str(), "content-type"); }))
            wish.headers.emplace_back("Content-Type", "application/octet-stream");
        if (request.bytes) wish.body = *request.bytes;
        break;
    }
    return wish;
}

} // namespace

NetId getNetData(NetRequest request) {
    if (request.address.empty()) return 0;
    static NetId last = 0;
    const NetId id = ++last;
    http::Request wish = wishFor(request);
    Running& one = running[id] = {std::move(request)};
    showBusy(false);
    one.transfer = http::send(std::move(wish), [id](http::Reply reply) { finish(id, reply); });
    return id;
}

void cancelNetData(NetId id) {
    auto found = running.find(id);
    if (found == running.end()) return;
    http::cancel(found->second.transfer);
    const bool needed = found->second.request.isNeed;
    running.erase(found);
    showBusy(needed);
}
