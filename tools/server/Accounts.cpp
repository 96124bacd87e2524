#include "server/Accounts.h"
#include "core/Constants.h"
#include "stage/Files.h"
#include "stage/Services.h"
#include <chrono>
#include <openssl/evp.h>

using namespace service;

namespace {

constexpr double tokenLasts = 600, codeLasts = 600; // seconds

/// What a stolen file would show of a password.
std::string digest(const std::string& password, const std::string& salt) {
    unsigned char bytes[32];
    PKCS5_PBKDF2_HMAC(password.data(), int(password.size()),
                      reinterpret_cast<const unsigned char*>(salt.data()), int(salt.size()), 100'000,
                      EVP_sha256(), sizeof bytes, bytes);
    return stage::sha1({reinterpret_cast<const char*>(bytes), sizeof bytes});
}

/// An address, however it was typed.
std::string plain(std::string text) {
    constexpr const char* blanks = " \t\r\n";
    text.erase(0, std::min(text.find_first_not_of(blanks), text.size()));
    text.erase(text.find_last_not_of(blanks) + 1);
    for (char& c : text) c = char(std::tolower(static_cast<unsigned char>(c)));
    return text;
}

/// An account whose field has this value: letter by letter if there is one, as two of an earlier version may
/// differ in no more than a capital.
std::string find(Service& service, const char* field, const std::string& value) {
    std::string like;
    for (auto& [guid, account] : service.book["accounts"].items()) {
        const std::string its = account.value(field, "");
        if (!its.empty() && its == value) return guid;
        if (!its.empty() && plain(its) == plain(value)) like = guid;
    }
    return like;
}

/// What somebody was given and brings back, once, and in time.
bool redeem(Service& service, const char* kind, const std::string& given, const std::string& value) {
    Json& all = service.session[kind];
    if (!all.contains(given)) return false;
    const Json it = all[given];
    all.erase(given); // a wrong guess costs a new one
    return it["value"] == value && it["until"] > now();
}

Answer registerDevice(Service&, const Call&) { return Json{{"result", true}, {"guid", service::random()}}; }

Answer sendCode(Service& service, const Call& call) {
    const std::string phone = plain(call["phone"]);
    if (phone.size() < 5 || phone.find_first_not_of("0123456789") != phone.npos)
        return refuse("手机号码不对。");
    const bool known = !find(service, "phone", phone).empty();
    if (call["type"] == "login" && !known) return refuse("这个手机号码还没有注册。");
    if (call["type"] != "login" && known) return refuse("这个手机号码已经注册过。");
    const std::string code = std::to_string(100'000 + std::stoul(service::random(4), nullptr, 16) % 900'000);
    service.session["codes"][phone] = {{"value", code}, {"until", now() + codeLasts}};
    service.print("SMS to " + phone + ": " + code);
    return Json{{"result", true}};
}

Answer signUp(Service& service, const Call& call) {
    const std::string email = plain(call["email"]), phone = plain(call["phone"]);
    if (email.find('@') == email.npos) return refuse("注册邮箱的格式不对。");
    if (call["password"].size() < 6) return refuse("密码至少要六个字符。");
    if (!find(service, "email", email).empty()) return refuse("这个邮箱已经注册过。");
    if (!find(service, "phone", phone).empty()) return refuse("这个手机号码已经注册过。");
    if (!phone.empty() && !redeem(service, "codes", phone, call["validate_code"]))
        return refuse("短信验证码不对，请重新获取。");
    const std::string guid = service::random(), salt = service::random();
    service.book["accounts"][guid] = {
        {"email", email}, {"phone", phone}, {"salt", salt}, {"password", digest(call["password"], salt)}};
    return Json{{"result", true}, {"guid", guid}};
}

Answer signIn(Service& service, const Call& call) {
    const std::string guid = find(service, "email", call["email"]);
    if (guid.empty()) return refuse("账户或密码不对。");
    const Json& account = service.book["accounts"][guid];
    if (digest(call["password"], account["salt"]) != account["password"]) return refuse("账户或密码不对。");
    return Json{{"result", true}, {"guid", guid}};
}

Answer signInByPhone(Service& service, const Call& call) {
    const std::string phone = plain(call["phone"]), guid = find(service, "phone", phone);
    if (guid.empty() || !redeem(service, "codes", phone, call["phone_code"]))
        return refuse("短信验证码不对，请重新获取。");
    return Json{{"result", true}, {"guid", guid}};
}

Answer giveToken(Service& service, const Call&) {
    const std::string token = service::random();
    service.session["tokens"][token] = now() + tokenLasts;
    return Json{{"result", true}, {"token", token}};
}

Answer status(Service& service, const Call& call) {
    const Json* account = signedBy(service, call, SIGN_ACCOUNT_STATUS, {"token", "account"});
    if (!account) return notSigned(service, call);
    const bool checked = account->contains("adult");
    return Json{{"result", true},
                {"need_real_name", service.options.realName && !checked},
                {"is_adult", account->value("adult", false)},
                {"social_platforms", Json::array()}};
}

Answer givePasscode(Service& service, const Call& call) {
    if (!signedBy(service, call, SIGN_ACCOUNT_PASSCODE, {"token", "account"}))
        return notSigned(service, call);
    const std::string passcode = service::random();
    service.session["passcodes"][passcode] = {{"account", call["account"]}, {"until", now() + codeLasts}};
    return Json{{"result", true}, {"passcode", passcode}};
}

Answer abandon(Service& service, const Call& call) {
    if (!signedBy(service, call, SIGN_ACCOUNT_ABANDON, {"token", "account"})) return notSigned(service, call);
    stage::files::remove(service.file("accounts/" + call["account"]));
    service.book["accounts"].erase(call["account"]);
    return Json{{"result", true}};
}

// What everybody may ask.

Answer reachable(Service&, const Call&) { return Json{{"result", true}}; }

Answer version(Service& service, const Call&) {
    const Json here = {
        {"version", VERSION}, {"version2", VERSION}, {"datetime", ""}, {"description", ""}, {"download", ""}};
    return Json{{"result", true},
                {"windows", here},
                {"macos", here},
                {"android", here},
                {"ios", here},
                {"newnotice", "2026-12-01 08:00:00"},
                {"notice", "这是本机的试用服务器。账户、存档和武将只保存在这台机器上。"},
                {"adult", service.options.realName ? 1 : 0},
                {"register_id_description", "请扫描二维码，或者在浏览器中打开网页，完成实名认证。"}};
}

Answer playable(Service& service, const Call&) {
    return Json{{"result", true}, {"is_playable", !service.options.curfew}};
}

Answer registerDescription(Service&, const Call&) {
    return Json{
        {"result", true},
        {"register_description", "邮箱就是账户名，收不到邮件也能用。密码至少六个字符，忘了就只能重新注册。"}};
}

// Pages.

/// The account that a passcode leads to; null for one that was never given or is too old.
Json* accountOf(Service& service, const std::string& passcode) {
    const Json& all = service.session["passcodes"];
    if (!all.contains(passcode) || all[passcode]["until"] < now()) return nullptr;
    Json& accounts = service.book["accounts"];
    const std::string guid = all[passcode]["account"];
    return accounts.contains(guid) ? &accounts[guid] : nullptr;
}
Answer tooOld() { return page("网页已经过期", "<p>请从游戏中重新打开。"); }

Answer realName(Service& service, const Call& call) {
    Json* account = accountOf(service, call["passcode"]);
    if (!account) return tooOld();
    if (const std::string age = call["age"]; age == "adult" || age == "minor") {
        (*account)["adult"] = age == "adult";
        return page("实名认证完成", "<p>请回到游戏，点“已完成”。");
    }
    return page("实名认证",
                "<p>试用服务器不查证件，只问一句：<form method=post><input type=hidden name=passcode "
                "value=" +
                    call["passcode"] +
                    "><button name=age value=adult>成年</button>"
                    "<button name=age value=minor>未成年</button></form>");
}

auto accountPage(const char* title, const char* text) {
    return [=](Service& service, const Call& call) {
        return accountOf(service, call["passcode"]) ? page(title, std::string("<p>") + text) : tooOld();
    };
}

Answer forum(Service&, const Call&) { return page("玩家论坛", "<p>这里还没有人说话。"); }

Answer terms(Service&, const Call& call) {
    if (call["id"] == "78")
        return page("隐私声明",
                    "<p>试用服务器保存您的邮箱、手机号码、密码的摘要，以及您上传的存档、武将和日志，"
                    "都在这台机器的一个文件夹里。删除账户时一并删除。");
    return page("用户协议", "<p>试用服务器供您在自己的机器上试用账户，不作任何保证。");
}

const bool accountsEntered =
    service::enter({{"POST", inApi(api::DEVICE_REGISTER), registerDevice},
                    {"POST", inApi(api::VALID_CODE), sendCode},
                    {"POST", inApi(api::REGISTER), signUp},
                    {"POST", inApi(api::LOGIN), signIn},
                    {"POST", inApi(api::LOGIN_BY_PHONE), signInByPhone},
                    {"POST", inApi(api::TOKEN), giveToken},
                    {"POST", inApi(api::STATUS), status},
                    {"POST", inApi(api::PASSCODE), givePasscode},
                    {"POST", inApi(api::ABANDON), abandon},
                    {"POST", inApi(api::NEW_GAME), reachable}, // the request stands in the log already
                    {"POST", std::string(api::PLATFORM) + api::JUVENILES, playable},
                    {"POST", URL_CHECK_ONLINE, reachable},
                    {"POST", URL_VERSION, version},
                    {"POST", URL_IOS_REGISTER_DESCRIPTION, registerDescription},
                    {"GET", URL_REAL_NAME, realName},
                    {"POST", URL_REAL_NAME, realName},
                    {"GET", URL_INTERGRAL, accountPage("积分", "您还没有积分。")},
                    {"GET", URL_EDITMODE, accountPage("编辑模式", "试用服务器没有可以编辑的内容。")},
                    {"GET", URL_EDITSTORY, accountPage("剧本编辑", "试用服务器没有可以编辑的剧本。")},
                    {"GET", URL_FANSFORUM, forum},
                    {"GET", URL_IOS_USER_ACCEPTION, terms}});

} // namespace

double service::now() {
    return std::chrono::duration<double>(std::chrono::system_clock::now().time_since_epoch()).count();
}

bool service::isSigned(Service& service, const Call& call, const SignMark& mark,
                       const std::vector<std::string>& values) {
    std::string text;
    for (auto& name : values) text += call[name];
    const Json& tokens = service.session["tokens"];
    return tokens.contains(call["token"]) && tokens[call["token"]] > now() &&
           call["signature"] == stage::sha1(text + mark.value);
}

Json* service::signedBy(Service& service, const Call& call, const SignMark& mark,
                        const std::vector<std::string>& values) {
    Json& accounts = service.book["accounts"];
    const bool good = isSigned(service, call, mark, values) && accounts.contains(call["account"]);
    return good ? &accounts[call["account"]] : nullptr;
}

Json service::notSigned(const Service& service, const Call& call) {
    const bool known =
        call["account"].empty() || service.book.value("accounts", Json::object()).contains(call["account"]);
    return refuse(known ? "登录已经过期，请重新登录。" : "服务器上没有这个账户。");
}
