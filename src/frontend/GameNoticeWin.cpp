#include "core/Constants.h"
#include "core/Member.h"
#include "core/Waiting.h"
#include "frontend/DataArchives.h"
#include "kit/Alerts.h"
#include "kit/Entry.h"
#include "kit/Help.h"
#include "kit/Music.h"
#include "kit/Window.h"
#include "online/NetData.h"
#include "stage/Services.h"

/// What there is to know about the program: account and server, local data, the publisher's pages, who made
/// what.
class GameNoticeWin : public Window {
  public:
    GameNoticeWin();
    void refresh() override;

  private:
    void resetData();
};

using G = GlobalConstant;

template <> const bool entered<GameNoticeWin> = enterWindow<GameNoticeWin>();

GameNoticeWin::GameNoticeWin() : Window("GameNoticeWin") {
    closeOnBackdrop();
    // TODO(online): deleting the account, and the pages that need its passcode: points, edit mode, story
    // editor
    onClick("mFansForum", [] { windows::open("WebBrowserWin", serverPage("forum")); });
    onClick("mServer", [this] {
        askText({.title = "服务器地址（https://…，留空则不联网）", .text = serverAddress(), .most = 200},
                whileOpen([this](const std::string& address) {
                    if (!setServerAddress(address))
                        showAlert("地址没有保存：它要以 https:// 开头，后面是服务器的名字。");
                    refresh();
                }));
    });
    onClick("mResetData", [this] {
        showConfirm("此操作将重置账户和设置等数据，不会删除本地存档以及自建人物的数据，确定执行？",
                    whileOpen([this] { resetData(); }));
    });
    onClick("mRefresh", [this] {
        windows::open("GameLogin2IOSWin");
        close();
    });
    onClick("mLogout", [this] {
        showConfirm("此操作将退出现有账户，请谨慎操作", whileOpen([this] {
                        G::myMember->logoutAccount();
                        close();
                    }));
    });
    onClick("mCredits", [] { showHelp("Credits"); });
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
    std::string refusal = online ? "" : "还没有设置服务器";
    allow("mFansForum", refusal);
    allow("mRefresh", !online ? refusal : windows::exists("GameLogin2IOSWin") ? "" : "尚未开放");
}

void GameNoticeWin::resetData() {
    if (std::string file = copyEditFiles(true); !file.empty())
        return showAlert("初始化游戏数据失败！请检查磁盘空间和写入权限：" + file);
    auto done = whileOpen([this] {
        if (G::myMember) G::myMember->logoutAccount();
        close();
        setGameMusic(Music::Title);
        showAlert("初始化游戏数据成功！");
    });
    auto archives = listedArchives();
    if (archives.empty()) return done();
    Waiting::say("初始化游戏数据");
    downloadArchives(archives, done, [] { showAlert("初始化游戏数据失败！"); });
}
