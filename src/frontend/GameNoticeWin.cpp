#include "core/Constants.h"
#include "core/Member.h"
#include "core/Waiting.h"
#include "frontend/DataArchives.h"
#include "kit/Alerts.h"
#include "kit/Entry.h"
#include "kit/Help.h"
#include "kit/Music.h"
#include "kit/Window.h"
#include "online/Account.h"
#include "online/NetData.h"
#include "online/SignIn.h"
#include "stage/Services.h"

/// What there is to know about the program: account and server, local data, the publisher's pages, who made
/// what.
class GameNoticeWin : public Window {
  public:
    GameNoticeWin();
    void refresh() override;

  private:
    void askServer();
    void resetData();
    std::string passcode; ///< opens the account's own pages
};

using namespace stage;
using G = GlobalConstant;

template <> const bool entered<GameNoticeWin> = enterWindow<GameNoticeWin>();

/// The account's own pages. Two of them are about a game, and are told which.
static constexpr struct {
    const char *button, *page;
    bool ofGame;
} accountPages[] = {{"mEditRole", URL_INTERGRAL, false},
                    {"mEditMode", URL_EDITMODE, true},
                    {"mEditStory", URL_EDITSTORY, true}};

static void abandonAccount() {
    account::getMemberAccountAbandon({.onOk =
                                          [](const Json&) {
                                              G::myMember->clearData();
                                              windows::refresh();
                                              showAlert("删除账户成功！");
                                          },
                                      .onFail = [] { showAlert("删除账户失败！"); }});
}

/// Who has opened this window has seen what is new.
static void readNews() {
    Member* member = G::myMember;
    if (!member) return;
    if (member->checkNewNotice()) member->saveNewNoticeTime();
    if (member->checkNewProduct()) member->saveNewProductTime();
}

GameNoticeWin::GameNoticeWin() : Window("GameNoticeWin") {
    closeOnBackdrop();
    readNews();
    setText("txtNotice", settings().NoticeContent);
    setShown("mNotice", !settings().NoticeContent.empty());
    const bool phone = G::myOS == OS_IOS; // whose shop wants no such pages, but a way to delete the account
    for (auto& link : accountPages) {
        setShown(link.button, !phone);
        onClick(link.button, [this, &link] {
            if (link.ofGame)
                windows::open("WebBrowserWin",
                              serverPage(link.page, {{"gamecode", APPCODE}, {"passcode", passcode}}));
            else visitPage(serverPage(link.page, {{"passcode", passcode}}));
        });
    }
    setShown("mFansForum", !phone);
    onClick("mFansForum", [] { windows::open("WebBrowserWin", serverPage(URL_FANSFORUM)); });
    onClick("mServer", [this] { askServer(); });
    onClick("mDeleteAccount", [this] {
        showConfirm("此操作将彻底删除账户以及相关数据，请谨慎执行，是否继续？"
                    "\n登录期间的存档，包括自动存档，从此再也打不开！",
                    [] { abandonAccount(); });
    });
    onClick("mResetData", [this] {
        signin::signOut("此操作将重置账户和设置等数据，不会删除本地存档以及自建人物的数据，确定执行？",
                        whileOpen([this] { resetData(); }));
    });
    onClick("mRefresh", [this] {
        windows::open("GameLogin2IOSWin");
        close();
    });
    onClick("mLogout", [this] {
        signin::signOut("此操作将退出现有账户，请谨慎操作。", whileOpen([this] {
                            if (!G::myMember->logoutAccount()) showAlert(NOT_KEPT);
                            close();
                        }));
    });
    onClick("mCredits", [] { showHelp("Credits"); });
    if (settings().isLogin && !phone)
        account::getAccountPasscode({.onOk = whileOpen([this](const Json& reply) {
                                         passcode = jsonText(reply, "passcode");
                                         refresh();
                                     })});
}

void GameNoticeWin::refresh() {
    const Member& member = settings();
    bool online = !serverAddress().empty();
    setText("txtMemberID", member.isLogin ? member.MemberID : "请先登录");
    setText("txtServer", online ? serverAddress() : "未设置");
    setText("txtAdvice", online ? "" : "游戏不需要联网。论坛、账户和更新要先设置服务器地址。");
    setShown("txtAdvice", !online);
    setShown("mRefresh", !member.isLogin);
    setShown("mLogout", member.isLogin);
    setShown("mDeleteAccount", member.isLogin && G::myOS == OS_IOS);
    const std::string refusal = online ? "" : NO_SERVER;
    allow("mFansForum", refusal);
    allow("mRefresh", refusal);
    const std::string why = !online            ? NO_SERVER
                            : !member.isLogin  ? "请先登录"
                            : passcode.empty() ? "正在等候服务器"
                                               : "";
    for (auto& link : accountPages) allow(link.button, why);
}

/// The address counts whether or not somebody answers there now.
static void useServer(const std::string& address) {
    if (!setServerAddress(address))
        return showAlert("地址没有保存：它要以 https:// 开头，后面是服务器的名字。");
    windows::refresh();
    if (!G::myMember->saveShareObject()) return showAlert(NOT_KEPT);
    account::checkNetNormal(
        {.onFail = [] { showAlert("这个地址现在没有回应。它已经保存，可以稍后再试。"); }});
}

void GameNoticeWin::askServer() {
    askText({.title = "服务器地址（可留空）", .text = serverAddress(), .most = 200, .anyWords = true},
            whileOpen([](const std::string& address) {
                if (!settings().isLogin || !isOtherServer(address)) return useServer(address);
                signin::signOut("换服务器将退出现有账户，是否继续？", [address] { useServer(address); });
            }));
}

void GameNoticeWin::resetData() {
    if (std::string file = copyEditFiles(true); !file.empty())
        return showAlert("初始化游戏数据失败！请检查磁盘空间和写入权限：" + file);
    auto done = whileOpen([this] {
        if (G::myMember) G::myMember->clearData(), G::myMember->clearGameDescription();
        close();
        setGameMusic(Music::Title);
        showAlert("初始化游戏数据成功！");
    });
    auto archives = listedArchives();
    if (archives.empty()) return done();
    Waiting::say("初始化游戏数据");
    downloadArchives(archives, done, [] { showAlert("初始化游戏数据失败！"); });
}
