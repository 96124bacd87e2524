#include "core/Constants.h"
#include "core/Member.h"
#include "core/Text.h"
#include "frontend/Birds.h"
#include "frontend/OpeningScreen.h"
#include "kit/Music.h"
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
    setGameMusic(Music::Title);
    getNewVersion();
    fade(true, 0.5, [] {
        bool phone = G::myOS == OS_IOS || G::myOS == OS_ANDROID;
        if (phone && G::myMember && !G::myMember->PermissionConfirm) windows::open("ShowPermissionWin");
    });
}

void FrontCover::refresh() {
    const Member& member = settings();
    bool news = member.checkNewNotice() || member.checkNewProduct();
    part<stage::Button>("mGameInfo").setBadge(news ? "新" : "");
}

void FrontCover::getNewVersion() {
    auto received = whileOpen([this](const Json& reply) {
        Member& member = *G::myMember;
        for (auto [name, field] : {std::pair("newnotice", &Member::NewNoticeTime),
                                   std::pair("newproduct", &Member::NewProductTime)})
            if (std::string time = jsonText(reply, name); !time.empty()) member.*field = time;
        refresh();
        std::string system = G::myOS;
        for (char& c : system) c = char(std::tolower(static_cast<unsigned char>(c)));
        if (G::myOS == OS_IOS || !reply.contains(system)) return;
        const Json& block = reply[system];
        std::string shown = jsonText(block, "version2"), version = jsonText(block, "version"),
                    download = jsonText(block, "download");
        if (!shown.empty() && shown != VERSION) {
            setText("txtVersion", std::string("Ver. ") + VERSION + "(最新: " + shown + ")");
            onClick("txtVersion", [download] { stage::platform::openPage(download); });
        }
        if (compareVersion(VERSION, version) > 0)
            windows::open("NewVersionWin", version, jsonText(block, "datetime"),
                          jsonText(block, "description"), download);
    });
    getNetData({.address = serverPage("version"), .onOk = received, .isNeed = false, .timeout = 10});
}
