/*
 * Carries the account's requests to the server and keeps the signed-in player's data in step with
 * the replies. Most go through `send`, which holds a single place: starting one cancels the one
 * before it. Signed requests first pass `withToken`, which reuses or fetches a token and then
 * builds the form, so that the signature is made with the token that is sent. If a request signed
 * with a reused token is refused, it can be repeated once with a new one. Uploads and saves chain
 * several requests, each started from the callback of the last; downloads have their own path.
 */
#include "online/Account.h"
#include "core/Constants.h"
#include "core/DataFolder.h"
#include "core/GlobalConstant.h"
#include "core/Member.h"
#include "kit/Alerts.h"
#include "online/DownloadFile.h"
#include "online/GotoRegisterIDWin.h"
#include "online/NetData.h"
#include "stage/Files.h"
#include "stage/Services.h"
#include <chrono>
#include <nlohmann/json.hpp>

using namespace stage;
using G = GlobalConstant;

namespace account {

using Fields = std::vector<std::pair<std::string, std::string>>;

// Needs `G::myMember` to be set. `send` and `forgetToken` test for it themselves, as they may run
// without a player.
static Member& member() { return *G::myMember; }

static std::string address(const char* name, const Fields& query = {}) {
    return serverPage(std::string(api::ACCOUNT) + name, query);
}

// The values are joined without separators, in the order given, and the mark comes last: "ab" and
// "12" with the mark "standing" are hashed as "ab12standing". The order belongs to the agreement
// with the service, so a changed one makes another signature.
static std::string signature(const SignMark& mark, const std::vector<std::string>& values) {
    std::string text;
    for (auto& value : values) text += value;
    return sha1(text + settings().store.get(mark.name).value_or(mark.value));
}

/// The program's own clock stands still while the machine sleeps, and a token doesn't.
static double realTime() {
    using namespace std::chrono;
    // Milliseconds, the unit of `nTokenTimer` and of the limit in `hasToken`.
    return duration<double, std::milli>(system_clock::now().time_since_epoch()).count();
}

/// A service that was started anew knows none of the old tokens, so what was refused asks for another.
static void forgetToken() {
    if (G::myMember) member().MemberToken.clear();
}

/// Asks the same once more, with a new token; set while a request is signed with one from before.
static std::function<void()> again;

/// What is refused may have been signed with a token that the service has forgotten: it was started anew, or
/// this machine's clock is wrong.
static std::function<bool()> retry(std::function<void()> ended = nullptr) {
    // `again` is taken out at the moment the request is made ready, so only the first request that
    // `withToken` leads to can be repeated; later steps of a chain find it empty. The function
    // returned says whether it has started the request anew. The repeat begins without a token, so
    // it counts as new and gets no further repeat, which rules out an endless round.
    return [ended, again = std::exchange(again, nullptr)] {
        if (!again) return false;
        if (ended) ended();
        forgetToken();
        again();
        return true;
    };
}

static void send(NetRequest request, Ends ends) {
    static NetId underWay = 0;
    // Comes before the test for a player, so the old request ends even if no new one can be sent.
    cancelNetData(std::exchange(underWay, 0));
    if (!G::myMember) return;
    // The place must be free before the repeat starts, or the repeat would cancel the request
    // whose refusal is just being handled.
    request.retry = retry([] { underWay = 0; });
    request.onOk = [ends](const Json& reply) {
        // Cleared before the caller's function, which may itself call `send`; clearing it
        // afterwards would wipe the id of that new request.
        underWay = 0;
        if (ends.onOk) ends.onOk(reply);
    };
    request.onFail = [ends](const Json& reply) {
        underWay = 0;
        // A failure without a reply says nothing about the token, so it is kept. Any reply that
        // counts as a failure drops it, and the next signed request fetches another.
        if (!reply.is_null()) forgetToken();
        if (ends.onFail) ends.onFail();
    };
    underWay = getNetData(std::move(request));
}

static void post(const char* name, Fields form, Ends ends) {
    send({.address = address(name), .form = std::move(form)}, std::move(ends));
}

static bool hasToken() {
    constexpr double lasts = 480'000; // ms; the service keeps it a little longer
    // A token taken at 1,000,000 ms serves up to and including 1,480,000 ms. A negative age means
    // that the clock was set back since then; such a token is not used, since its real age is
    // unknown.
    const double age = realTime() - member().nTokenTimer;
    return !member().MemberToken.empty() && age >= 0 && age <= lasts;
}

/// `then` comes with a token that the service should still know, and signs and sends its request at once.
static void withToken(const Ends& ends, std::function<void()> then) {
    // Has to be settled before `getToken`, after which a token is there in either case and an old
    // one can't be told from a new one.
    const bool isOld = G::myMember && hasToken();
    getToken({.onOk =
                  [=](const Json&) {
                      // Set only around `then`, which must send its request before it returns.
                      // With a fresh token nothing is set, because a refusal then has another
                      // cause. The line after `then` clears it, in case `then` sent nothing and an
                      // unrelated request would pick it up.
                      if (isOld) again = [=] { withToken(ends, then); };
                      then();
                      again = nullptr;
                  },
              .onFail =
                  [ends] {
                      // `getToken` is silent, so the failure is told here, before the caller hears
                      // of it.
                      showAlert("获得游戏授权失败！");
                      if (ends.onFail) ends.onFail();
                  }});
}

static Fields program() {
    return {
        {"device", member().EquipmentSn}, {"os", G::myOSAll}, {"version", VERSION}, {"subversion", VERSION}};
}

static Fields operator+(Fields one, const Fields& other) {
    one.insert(one.end(), other.begin(), other.end());
    return one;
}

// Goes without a token. The number stored here is the `device` of the later requests, some of
// which sign it too.
void getEquipmentSn(Ends ends) {
    post(api::DEVICE_REGISTER,
         {{"os", G::myOSAll}, {"version", VERSION}, {"channel", ""}, {"subversion", VERSION}},
         {.onOk =
              [ends](const Json& reply) {
                  member().EquipmentSn = jsonText(reply, "guid");
                  member().saveShareObject();
                  if (ends.onOk) ends.onOk(reply);
              },
          .onFail = ends.onFail});
}

/// Accepted: the player is signed in under the name that he typed. Refused: he is nobody.
static void enter(const char* name, const std::string& as, Fields form, Ends ends) {
    // Set before the reply, so that `saveShareObject` below finds the typed name together with the
    // number that the service returns. A refusal takes it back through `logoutAccount`.
    member().MemberID = as;
    post(name, std::move(form),
         {.onOk =
              [ends](const Json& reply) {
                  member().MemberSn = jsonText(reply, "guid");
                  // A failed save is only told: the player stays signed in for this run and `onOk`
                  // still follows.
                  if (!member().saveShareObject()) showAlert(NOT_KEPT);
                  member().refreshAccountState();
                  if (ends.onOk) ends.onOk(reply);
              },
          .onFail =
              [ends] {
                  member().logoutAccount();
                  if (ends.onFail) ends.onFail();
              }});
}

void getMemberLogin(const std::string& account, const std::string& password, Ends ends) {
    // With an empty field only the alert appears; neither function of `ends` is called, so a
    // caller must not wait for one.
    if (account.empty()) return showAlert("请输入账户!");
    if (password.empty()) return showAlert("请输入密码!");
    enter(api::LOGIN, account, Fields{{"email", account}, {"password", password}} + program(), ends);
}

void getMemberLogin2Phone(const std::string& phone, const std::string& code, Ends ends) {
    enter(api::LOGIN_BY_PHONE, phone, Fields{{"phone", phone}, {"phone_code", code}} + program(), ends);
}

// The `type` marks the code as one for signing in; the request for registering goes to the same
// page without it.
void getMemberValidCode2Login(const std::string& phone, Ends ends) {
    post(api::VALID_CODE, {{"phone", phone}, {"type", "login"}}, ends);
}

void getMemberValidCode2Register(const std::string& phone, Ends ends) {
    post(api::VALID_CODE, {{"phone", phone}}, ends);
}

void getMemberRegister(const std::string& email, const std::string& password, const std::string& phone,
                       const std::string& code, Ends ends) {
    enter(api::REGISTER, email,
          {{"email", email},
           {"password", password},
           {"device", member().EquipmentSn},
           {"phone", phone},
           {"validate_code", code}},
          {.onOk =
               [ends](const Json& reply) {
                   // By now `enter` has already signed the player in and saved him. If the reply
                   // carries a message, the caller's `onOk` is handed to the alert instead of
                   // being called here; it holds its own copy of the reply, since it may run after
                   // this function has returned.
                   auto then = [ends, reply] {
                       if (ends.onOk) ends.onOk(reply);
                   };
                   const std::string words = messageOf(reply);
                   words.empty() ? then() : showAlert(words, then);
               },
           .onFail = ends.onFail});
}

void getToken(Ends ends) {
    if (hasToken()) {
        // Stands before `onOk`, as that usually sends the next request, which would otherwise be
        // the one to be cancelled. With a usable token the answer comes within this very call, not
        // later.
        send({}, {}); // what was under way ends here as well
        if (ends.onOk) ends.onOk(Json());
        return;
    }
    send({.address = address(api::TOKEN), .isNeed = false}, {.onOk =
                                                                 [ends](const Json& reply) {
                                                                     // Token and time are both stored before `onOk`,
                                                                     // since the caller signs with the token there and
                                                                     // `hasToken` judges it by the time.
                                                                     member().MemberToken =
                                                                         jsonText(reply, "token");
                                                                     member().nTokenTimer = realTime();
                                                                     if (ends.onOk) ends.onOk(reply);
                                                                 },
                                                             .onFail = ends.onFail});
}

static Fields statusForm() {
    const Member& me = member();
    return {{"account", me.MemberSn},
            {"token", me.MemberToken},
            {"signature", signature(SIGN_ACCOUNT_STATUS, {me.MemberToken, me.MemberSn})}};
}

void checkAccount(Ends ends) {
    forgetToken(); // an old one would speak against an account that is still there
    // Doesn't use `withToken`, which would show an alert when no token can be had. The form is
    // built inside the callback because the token isn't there earlier.
    getToken({.onOk =
                  [ends](const Json&) {
                      send({.address = address(api::STATUS), .form = statusForm(), .isNeed = false}, ends);
                  },
              .onFail = ends.onFail});
}

void getAccountStatus(Ends ends) {
    withToken(ends, [ends] {
        Member& me = member();
        // While the answer is awaited, and after a failure, the player counts as unchecked, not
        // adult and not bound.
        me.isAdult = me.isCheckID = me.isBindWeChat = 0;
        post(api::STATUS, statusForm(),
             {.onOk =
                  [ends](const Json& reply) {
                      Member& me = member();
                      // A missing key leaves the flag at 0: an empty reply gives 0 and 0, while
                      // `need_real_name` false and `is_adult` true give 1 and 1. The key is tested
                      // first because a constant JSON object must not be indexed by a key that it
                      // lacks.
                      me.isCheckID = reply.contains("need_real_name") && reply["need_real_name"] == false;
                      me.isAdult = reply.contains("is_adult") && reply["is_adult"] == true;
                      if (reply.contains("social_platforms"))
                          for (auto& platform : reply["social_platforms"])
                              if (platform == "wechat") me.isBindWeChat = 1;
                      me.saveShareObject();
                      me.refreshAccountState();
                      askRealName();
                      if (ends.onOk) ends.onOk(reply);
                  },
              .onFail = ends.onFail});
    });
}

void getAccountPasscode(Ends ends) {
    withToken(ends, [ends] {
        const Member& me = member();
        post(api::PASSCODE,
             {{"account", me.MemberSn},
              {"device", me.EquipmentSn},
              {"token", me.MemberToken},
              {"signature", signature(SIGN_ACCOUNT_PASSCODE, {me.MemberToken, me.MemberSn})}},
             ends);
    });
}

// Only asks the service. The player's data here stays as it is after a success, so signing him out
// is up to the caller's `onOk`.
void getMemberAccountAbandon(Ends ends) {
    withToken(ends, [ends] {
        const Member& me = member();
        post(api::ABANDON,
             {{"account", me.MemberSn},
              {"token", me.MemberToken},
              {"signature", signature(SIGN_ACCOUNT_ABANDON, {me.MemberToken, me.MemberSn})}},
             ends);
    });
}

// Needs no token, but takes the one place in `send` like the others and so ends a request under
// way.
void checkNetNormal(Ends ends) {
    send({.address = serverPage(URL_CHECK_ONLINE), .isNeed = false}, std::move(ends));
}

// Files.

static void put(std::string to, Upload bytes, Fields headers, Ends ends) {
    send({.address = std::move(to),
          .method = NetRequest::Method::Put,
          .bytes = std::move(bytes),
          .headers = std::move(headers),
          .isTimeOut = false},
         std::move(ends));
}

/// The service has named a place that takes the file, and what it wants to read with it.
static void putWhere(const Json& reply, Upload bytes, Ends ends) {
    // The bytes go only to a place that `isPrivate` accepts; otherwise the player is told and the
    // caller's `onFail` runs. The upload carries the headers that the service named and neither
    // token nor account.
    const std::string place = jsonText(reply, "full_url");
    if (!http::isPrivate(place)) {
        showAlert("服务器给出的上传地址不安全，没有上传。");
        if (ends.onFail) ends.onFail();
        return;
    }
    // A header with an empty name or value is left out; the rest keep their order.
    Fields headers;
    if (reply.contains("http_headers"))
        for (auto& header : reply["http_headers"])
            if (std::string name = jsonText(header, "name"), value = jsonText(header, "value");
                !name.empty() && !value.empty())
                headers.emplace_back(name, value);
    put(place, std::move(bytes), std::move(headers), std::move(ends));
}

/// Reads the file at once, so that what is sent is what the player saw when he asked.
static void withFile(const std::string& path, const char* complaint, const Ends& ends,
                     std::function<void(const Upload& bytes)> then) {
    auto bytes = files::readText(path);
    if (!bytes) return showAlert(complaint);
    // The content is held by a shared pointer, so the copies of `then` share one buffer. A repeat
    // after a refusal sends these same bytes and doesn't read the file again.
    withToken(ends, [then, bytes = std::make_shared<const std::string>(std::move(*bytes))] { then(bytes); });
}

void sendLog(Ends ends) {
    withFile(
        datafolder::path(datafolder::LOG), "日志文件不存在，上传失败!", ends, [ends](const Upload& bytes) {
            const Member& me = member();
            // The body is the bare file, so the account's fields travel in the address instead of
            // a form.
            put(address(api::LOG, {{"account", me.MemberSn},
                                   {"device", me.EquipmentSn},
                                   {"token", me.MemberToken},
                                   {"signature",
                                    signature(SIGN_SEND_LOG, {me.MemberToken, me.MemberSn, me.EquipmentSn})},
                                   {"size", std::to_string(bytes->size())}}),
                bytes, {}, ends);
        });
}

void uploadNewHeroData(const std::string& path, Ends ends) {
    withFile(path, "数据有误，上传失败!", ends, [ends](const Upload& bytes) {
        const Member& me = member();
        put(address(api::HERO_UPLOAD,
                    {{"account", me.MemberSn},
                     {"version", VERSION},
                     {"token", me.MemberToken},
                     {"signature", signature(SIGN_UPLOAD_NEWHERO, {me.MemberToken, me.MemberSn, VERSION})},
                     {"size", std::to_string(bytes->size())}}),
            bytes, {}, ends);
    });
}

void sendNewHeroRecord(const std::string& path, Ends ends) {
    withFile(path, "数据有误，上传失败!", ends, [ends](const Upload& bytes) {
        const Member& me = member();
        // Both are taken from the very bytes that `putWhere` sends afterwards, so what is
        // announced matches what arrives.
        const std::string size = std::to_string(bytes->size()), digest = md5(*bytes);
        post(api::HERO_PRESAVE,
             {{"account", me.MemberSn},
              {"token", me.MemberToken},
              {"version", VERSION},
              {"md5", digest},
              {"size", size},
              {"signature",
               signature(SIGN_NEWHERO_OSS_UPLOAD, {me.MemberToken, me.MemberSn, VERSION, size, digest})}},
             {.onOk = [ends, bytes](const Json& reply) { putWhere(reply, bytes, ends); },
              .onFail = ends.onFail});
    });
}

static DownloadEnds downloadEnds(const Ends& ends) {
    return {.onOk =
                [ends] {
                    if (ends.onOk) ends.onOk(Json());
                },
            .onFail =
                [ends] {
                    // Unlike in `send`, no reply comes along to tell a refusal from a lost
                    // connection, so each failure drops the token.
                    forgetToken();
                    if (ends.onFail) ends.onFail();
                },
            .isLookedAt = true,
            .retry = retry()};
}

void downloadNewHeroData(const std::string& folder, const std::string& name, bool asOrigin, Ends ends) {
    // The download itself stays out of `send`, but fetching the token goes through it and ends
    // what was under way. `downloadEnds` must be called inside this function, while `again` is
    // still set.
    withToken(ends, [=] {
        const Member& me = member();
        Fields query = {{"account", me.MemberSn}, {"version", VERSION}};
        if (asOrigin) query.emplace_back("origin", "1");
        query.emplace_back("token", me.MemberToken);
        query.emplace_back("signature",
                           signature(SIGN_DOWNLOAD_NEWHERO, {me.MemberToken, me.MemberSn, VERSION}));
        DownloadFile(address(api::HERO_DOWNLOAD, query), folder, name, downloadEnds(ends));
    });
}

void sendGameSave(int slot, const std::string& replaces, const std::string& path, const std::string& extra,
                  const std::string& version, Ends ends) {
    withFile(path, "存档有误，上传失败!", ends, [=](const Upload& bytes) {
        const Member& me = member();
        const std::string place = std::to_string(slot);
        // Three steps: announce the save, upload it to the place named, then confirm it with the
        // `upload` text of the first reply. A conflict counts as `onOk` and stops before the
        // upload, so callers must look for `other`. This local `send` hides the function of that
        // name; `post` still uses the outer one. Any other request that goes through `send` in
        // between ends the chain at that step.
        auto send = [=](const Json& reply) {
            if (reply.contains("other")) return ends.onOk ? ends.onOk(reply) : void();
            auto finish = [=, upload = jsonText(reply, "upload")](const Json&) {
                post(api::SAVE_POSTSAVE,
                     {{"account", member().MemberSn}, {"slot", place}, {"upload", upload}}, ends);
            };
            putWhere(reply, bytes, {.onOk = finish, .onFail = ends.onFail});
        };
        post(api::SAVE_PRESAVE,
             {{"account", me.MemberSn},
              {"device", me.EquipmentSn},
              {"token", me.MemberToken},
              {"version", version.empty() ? "1.1.8" : version},
              {"slot", place},
              {"replaces", replaces},
              {"extra", extra},
              {"size", std::to_string(bytes->size())},
              {"signature", signature(SIGN_OSS_SAVE, {me.MemberToken, me.MemberSn, me.EquipmentSn, place})}},
             {.onOk = send, .onFail = ends.onFail});
    });
}

void getGameSaveList(bool asOrigin, Ends ends) {
    withToken(ends, [=] {
        const Member& me = member();
        Fields form = {{"account", me.MemberSn},
                       {"token", me.MemberToken},
                       {"signature", signature(SIGN_GET_SAVE, {me.MemberToken, me.MemberSn})}};
        if (asOrigin) form.emplace_back("origin", "1");
        post(api::SAVE_LIST, form, ends);
    });
}

void updateGameSave(int slot, Ends ends) {
    withToken(ends, [=] {
        const Member& me = member();
        const std::string place = std::to_string(slot);
        post(api::SAVE_UPGRADE,
             {{"account", me.MemberSn},
              {"slot", place},
              {"version", VERSION},
              {"token", me.MemberToken},
              {"signature", signature(SIGN_UPDATE_SAVE, {me.MemberToken, me.MemberSn, place})}},
             ends);
    });
}

void downloadGameSave(const std::string& url, const std::string& folder, const std::string& name, Ends ends) {
    // The address is used as given, without a token or signature. Outside `withToken` there is
    // nothing to repeat, so a refusal goes straight to `onFail`.
    DownloadFile(url, folder, name, downloadEnds(ends));
}

// Reports.

void sendNewGameLog(const std::string& storyName, const std::string& powerName) {
    const Member& me = settings(); // beside the others: nobody waits for it, and it takes nobody's place
    getNetData({.address = address(api::NEW_GAME),
                .form = {{"account", me.MemberSn},
                         {"device", me.EquipmentSn},
                         {"story_name", storyName},
                         {"influence_name", powerName},
                         {"version", VERSION},
                         {"os", G::myOS}},
                .isNeed = false});
}

void getJuvenilesPlayable(Ends ends) {
    // Lies in the other folder, so `address`, which puts the account's folder in front, doesn't
    // fit here.
    send({.address = serverPage(std::string(api::PLATFORM) + api::JUVENILES), .isNeed = false},
         std::move(ends));
}

} // namespace account
