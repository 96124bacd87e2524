#include "core/Member.h"
#include "core/Constants.h"
#include "core/DataFolder.h"
#include "core/GlobalConstant.h"
#include "core/Json.h"
#include "core/Screen.h"
#include "stage/Textures.h"
#include "stage/Theme.h"
#include <array>
#include <cstdio>
#include <nlohmann/json.hpp>

static constexpr std::pair<const char*, int Member::*> numbers[] = {
    {"MakeThief", &Member::MakeThief},
    {"AIEmploy", &Member::AIEmploy},
    {"AIMutiny", &Member::AIMutiny},
    {"AINewHero", &Member::AINewHero},
    {"DoRunning", &Member::DoRunning},
    {"MakeChild", &Member::MakeChild},
    {"AutoSave", &Member::AutoSave},
    {"AutoEmploy", &Member::AutoEmploy},
    {"GameSmooth", &Member::GameSmooth},
    {"NomadAttack", &Member::NomadAttack},
    {"JapanThief", &Member::JapanThief},
    {"StarEvent", &Member::StarEvent},
    {"PeopleLimit", &Member::PeopleLimit},
    {"MusicEffect", &Member::MusicEffect},
    {"MusicBackground", &Member::MusicBackground},
    {"FullView", &Member::FullView},
    {"PermissionConfirm", &Member::PermissionConfirm},
    {"Adult", &Member::isAdult},
    {"CheckID", &Member::isCheckID},
    {"BindWeChat", &Member::isBindWeChat}};
static constexpr std::pair<const char*, std::string Member::*> texts[] = {{"MemberSn", &Member::MemberSn},
                                                                          {"MemberID", &Member::MemberID},
                                                                          {"TextFont", &Member::TextFont},
                                                                          {"Version", &Member::nVersion},
                                                                          {"Package", &Member::nPackage}};
static constexpr std::pair<const char*, std::string Member::*> keys[] = {
    {"equipment", &Member::EquipmentSn},
    {"newnotice", &Member::NoticeTime},
    {"newproduct", &Member::ProductTime}};

Member::Member() : TextFont(LIBIAN_SIMPLIFIED), store(datafolder::NAME) {
    GlobalConstant::myMember = this;
    load();
}
Member::~Member() {
    if (GlobalConstant::myMember == this) GlobalConstant::myMember = nullptr;
}

void Member::load() {
    Json info = decodeJSON(store.get("gameinfo").value_or(""));
    for (auto [name, member] : numbers) this->*member = jsonInt(info, name, this->*member);
    for (auto [name, member] : texts) this->*member = jsonText(info, name, this->*member);
    for (auto [name, member] : keys) this->*member = store.get(name).value_or("");
    GameDescription = store.get("description") == "1";
    MemberToken.clear();
    refreshAccountState();
}

bool Member::saveShareObject() {
    Json info = Json::object();
    for (auto [name, member] : texts) info[name] = this->*member;
    for (auto [name, member] : numbers) info[name] = this->*member;
    store.set("gameinfo", encodeJSON(info));
    for (auto [name, member] : keys) store.set(name, this->*member);
    stage::Textures::smooth = GameSmooth > 0;
    return store.set("description", GameDescription ? "1" : "0");
}

Member::Member(Defaults) : store(datafolder::NAME) { resetOptions(); }
void Member::clearShareObject() {
    resetOptions();
    saveShareObject(); // an empty store would make the next start pass for the first one
}
void Member::resetOptions() {
    for (auto [name, member] : numbers) this->*member = 1;
    DoRunning = 2;
    PeopleLimit = PermissionConfirm = isAdult = isCheckID = isBindWeChat = 0;
    MemberSn = MemberID = MemberToken = nPackage = NoticeTime = ProductTime = "";
    TextFont = LIBIAN_SIMPLIFIED;
    nVersion = VERSION;
}
void Member::clearData() {
    clearShareObject();
    refreshAccountState();
    if (GlobalConstant::myStage) useFont(TextFont);
}
bool Member::logoutAccount() {
    MemberID = MemberSn = MemberToken = "";
    const bool kept = saveShareObject();
    refreshAccountState();
    return kept;
}
void Member::clearGameDescription() {
    GameDescription = 0;
    store.remove("description");
}
void Member::saveNewNoticeTime() {
    NoticeTime = NewNoticeTime;
    saveShareObject();
}
void Member::saveNewProductTime() {
    ProductTime = NewProductTime;
    saveShareObject();
}

bool Member::newer(const std::string& announced, const std::string& seen) {
    if (announced.empty() || seen.empty()) return !announced.empty();
    auto moment = [](const std::string& text) {
        std::array<int, 6> t{};
        std::sscanf(text.c_str(), "%d-%d-%d %d:%d:%d", &t[0], &t[1], &t[2], &t[3], &t[4], &t[5]);
        return t;
    };
    return moment(announced) > moment(seen);
}

/// Sixteen characters of the digest, spread over its length.
std::string Member::key(const std::string& text) const {
    std::string digest = stage::sha1(text), picked;
    for (int i = 0; i < 16; ++i) picked += digest[std::size_t(i * 5 / 2 + 1)];
    return picked;
}

void Member::refreshAccountState() {
    isLogin = !MemberID.empty() && !MemberSn.empty();
    // What the keys are made of besides the account is a setting of whoever publishes encrypted files.
    MemberSecretCode = MemberSn.empty() ? "" : key(MemberSn + store.get("savecode").value_or(""));
    std::string code = store.get("infocode").value_or("");
    MemberInfoCode = code.empty() ? "" : key(code);
    stage::Textures::smooth = GameSmooth > 0;
    if (GlobalConstant::myStage)
        stage::Theme::current().setFont(TextFont.empty() ? LIBIAN_SIMPLIFIED : TextFont);
}

const Member& settings() {
    if (GlobalConstant::myMember) return *GlobalConstant::myMember;
    static const Member defaults{Member::Defaults()};
    return defaults;
}
