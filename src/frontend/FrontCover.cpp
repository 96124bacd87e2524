#include "core/Constants.h"
#include "core/Member.h"
#include "core/Text.h"
#include "frontend/Birds.h"
#include "frontend/OpeningScreen.h"
#include "kit/Alerts.h"
#include "kit/Music.h"
#include "online/Addresses.h"
#include "online/GotoRegisterIDWin.h"
#include "online/NetData.h"
#include "stage/Services.h"
#include <nlohmann/json.hpp>

/// The title: a new game, a saved one, the settings, and what there is to know about the program.
class FrontCover : public OpeningScreen {
  public:
    FrontCover();
    void refresh() override; ///< the mark of unread news

  private:
    void getNewVersion(); // asks the publisher's server, if one is set; its silence changes nothing
    void read(const Json& reply);
    std::string asked;         // that server
    std::string newest;        // the page of a newer version
    bool registerOpen = false; // on iOS a server says whether it takes new accounts
};

using G = GlobalConstant;

template <> const bool entered<FrontCover> = enterWindow<FrontCover>();

FrontCover::FrontCover() : OpeningScreen("FrontCover") {
    for (auto [button, window] :
         {std::pair("mNewGame", "GameTypeChosenWin"), std::pair("mSaveGame", "SaveGameWin"),
          std::pair("mGameSetting", "GameSettingWin"), std::pair("mGameInfo", "GameNoticeWin")})
        onClick(button, [window] { windows::open(window); });
    panel().adopt(std::make_unique<Birds>(), 1);
    setText("txtVersion", std::string("Ver. ") + VERSION);
    onClick("txtVersion", [this] {
        if (!newest.empty()) visitPage(newest);
    });
    onClick("mRegister", [] {
        if (G::myOS != OS_IOS) windows::open("GameRegister2Win");
        else
            windows::open("IOSRegisterNoticeWin",
                          std::function<void()>([] { windows::open("GameRegister2IOSWin"); }));
    });
    setGameMusic(Music::Title);
    if (const std::string old = G::myMember ? G::myMember->store.takeBroken() : ""; !old.empty())
        showAlert("保存设置的文件已经损坏，所有设置回到了最初的样子，账户也已退出。"
                  "有账户的话，请重新设置服务器地址并登录，登录期间的存档才能打开。\n原来的文件留在：" +
                  old);
    fade(true, 0.5, [] {
        bool phone = G::myOS == OS_IOS || G::myOS == OS_ANDROID;
        if (phone && G::myMember && !G::myMember->PermissionConfirm) windows::open("ShowPermissionWin");
    });
}

void FrontCover::refresh() {
    const Member& member = settings();
    bool news = member.checkNewNotice() || member.checkNewProduct();
    part<stage::Button>("mGameInfo").setBadge(news ? "新" : "");
    setShown("mRegister", !member.isLogin && (G::myOS != OS_IOS || registerOpen));
    allow("mRegister", serverAddress().empty() ? NO_SERVER : "");
    if (serverAddress() != asked) getNewVersion();
}

void FrontCover::getNewVersion() {
    asked = serverAddress();
    auto signedIn = [] {
        if (settings().isLogin) askRealName();
    };
    getNetData({.address = serverPage(URL_VERSION),
                .onOk = whileOpen([this, signedIn](const Json& reply) {
                    read(reply);
                    signedIn();
                }),
                .onFail = whileOpen([signedIn](const Json&) { signedIn(); }),
                .isNeed = false,
                .isTimeOut = false});
}

void FrontCover::read(const Json& reply) {
    Member& member = *G::myMember;
    for (auto [name, field] :
         {std::pair("newnotice", &Member::NewNoticeTime), std::pair("newproduct", &Member::NewProductTime),
          std::pair("notice", &Member::NoticeContent)})
        if (std::string time = jsonText(reply, name); !time.empty()) member.*field = time;
    if (reply.contains("register_id_description"))
        member.RegisterIDDescription = jsonText(reply, "register_id_description");
    member.nAdultOpen = jsonInt(reply, "adult");
    registerOpen = jsonInt(reply, "register_open") > 0;
    refresh();
    std::string system = G::myOS;
    for (char& c : system) c = char(std::tolower(static_cast<unsigned char>(c)));
    if (G::myOS == OS_IOS || !reply.contains(system)) return;
    const Json& block = reply[system];
    std::string shown = jsonText(block, "version2"), version = jsonText(block, "version"),
                download = jsonText(block, "download");
    const bool newer = !shown.empty() && shown != VERSION;
    newest = newer ? download : "";
    setText("txtVersion", std::string("Ver. ") + VERSION + (newer ? "(最新: " + shown + ")" : ""));
    if (compareVersion(VERSION, version) > 0)
        windows::open("NewVersionWin", version, jsonText(block, "datetime"), jsonText(block, "description"),
                      download);
}
