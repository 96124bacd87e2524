#include "online/GotoRegisterIDWin.h"
#include "core/Member.h"
#include "core/Screen.h"
#include "kit/Alerts.h"
#include "kit/Beginning.h"
#include "online/Account.h"
#include "online/NetData.h"
#include "online/SignIn.h"
#include "stage/Picture.h"
#include "stage/Services.h"
#include <nlohmann/json.hpp>

using namespace stage;
using G = GlobalConstant;

/// Leads to the page where the player proves who he is: by a code for his phone, or in the browser here.
class GotoRegisterIDWin : public Window {
  public:
    GotoRegisterIDWin();
    bool mustBeAnswered() const override { return true; }

  private:
    void check();
    std::string page;
};

template <> const bool entered<GotoRegisterIDWin> = enterWindow<GotoRegisterIDWin>();

GotoRegisterIDWin::GotoRegisterIDWin() : Window("GotoRegisterIDWin") {
    setText("txtContent", settings().RegisterIDDescription.value_or("请使用微信扫描二维码进行实名认证。"));
    allow("mOpen", "正在获取网页地址");
    onClick("mOpen", [this] { visitPage(page); });
    onClick("mConfirm", [this] { check(); });
    onClick("mLogin", [this] {
        signin::signOut("此操作将退出现有账户，请谨慎操作", whileOpen([this] {
                            if (!G::myMember) return showAlert("退出失败");
                            if (!G::myMember->logoutAccount()) showAlert(NOT_KEPT);
                            close();
                        }));
    });
    if (serverAddress().empty()) return;
    account::getAccountPasscode({.onOk = whileOpen([this](const Json& reply) {
                                     const std::string passcode = jsonText(reply, "passcode");
                                     if (passcode.empty()) return;
                                     page = serverPage(URL_REAL_NAME, {{"passcode", passcode}});
                                     part<Picture>("mCode").setImage(makeQRCode(page, 600));
                                     allow("mOpen", "");
                                 })});
}

void GotoRegisterIDWin::check() {
    auto failed = [] { showAlert("获取实名认证信息失败！"); };
    account::getAccountStatus({.onOk =
                                   [window = Ref<GotoRegisterIDWin>(this), failed](const Json&) {
                                       if (settings().isCheckID <= 0) return failed();
                                       showAlert("实名认证信息成功！");
                                       if (window) window->close();
                                   },
                               .onFail =
                                   [window = Ref<GotoRegisterIDWin>(this), failed] {
                                       failed();
                                       if (window) window->close();
                                   }});
}

static bool isAsked() { return settings().nAdultOpen > 0 && !serverAddress().empty(); }

void askRealName() {
    if (isAsked() && settings().isCheckID <= 0 && !findWindow<GotoRegisterIDWin>())
        openWindow<GotoRegisterIDWin>();
}

void checkPlayable() {
    if (!isAsked()) return;
    if (settings().isCheckID <= 0)
        return showAlert(std::string("根据国家相关政策，必须先进行个人实名认证。") +
                             (settings().isLogin ? "" : "请先在“游戏信息”里登录账户。"),
                         [] { gotoBeginning(); });
    if (settings().isAdult > 0) return;
    account::getJuvenilesPlayable({.onOk = [](const Json& reply) {
        if (!G::dataStoryInfo || (reply.contains("is_playable") && reply["is_playable"] == true)) return;
        showAlert("很抱歉，当前不是未成年人可使用的时段，系统无法继续正常运行。", [] { gotoBeginning(); });
    }});
}
