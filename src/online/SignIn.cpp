#include "online/SignIn.h"
#include "core/Constants.h"
#include "core/Member.h"
#include "core/Waiting.h"
#include "kit/Alerts.h"
#include "online/NetData.h"
#include "stage/Widgets.h"

using namespace stage;
using account::Ends;

void signin::enter(Window& window, std::function<void(Ends)> request, std::function<void()> welcomed) {
    auto close = [window = Ref<Window>(window)] {
        if (window) window->close();
    };
    auto greet = [close, welcomed](const Json&) {
        showAlert("亲爱的用户" + settings().MemberID + "，欢迎您来到" + APPNAME + "的世界！");
        close();
        if (welcomed) welcomed();
    };
    auto ask = [=](const Json&) { account::getAccountStatus({.onOk = greet, .onFail = close}); };
    auto entered = [=](const Json&) {
        account::getToken({.onOk = ask, .onFail = [] { showAlert("获得游戏授权失败！"); }});
    };
    if (!settings().EquipmentSn.empty()) return request({.onOk = entered});
    account::getEquipmentSn({.onOk = [=](const Json&) { request({.onOk = entered}); }});
}

void signin::signOut(const std::string& question, std::function<void()> yes) {
    if (!settings().isLogin) return showConfirm(question, std::move(yes));
    auto ask = [question, yes = std::move(yes)](const char* after) {
        Waiting::end();
        showConfirm(question + "\n" + after, yes);
    };
    auto unknown = [ask] {
        ask("服务器没有回应，或者已经没有这个账户。退出后，登录期间的存档，包括自动存档，可能再也打不开！");
    };
    if (serverAddress().empty()) return unknown();
    Waiting::say("正在向服务器确认账户");
    account::checkAccount(
        {.onOk = [ask](const Json&) { ask("登录期间的存档，包括自动存档，要重新登录这个账户才能打开。"); },
         .onFail = unknown});
}

void signin::offerCode(Window& window, std::function<void(const std::string&, Ends)> send) {
    auto& button = part<Button>(window, "mGetValidCode");
    auto& phone = part<Input>(window, "txtUserPhone");
    auto sent = window.whileOpen([&button](const Json&) {
        constexpr int TIME_GETTING_VALIDCODE = 60;
        auto left = std::make_shared<int>(TIME_GETTING_VALIDCODE);
        auto counting = std::make_shared<TimerId>();
        button.setOn(false, "验证码已经发出");
        button.setText(std::to_string(*left));
        *counting = button.every(1000, [&button, left, counting] {
            if (--*left > 0) return button.setText(std::to_string(*left));
            button.setText("获取");
            button.setOn(true);
            button.cancel(*counting);
        });
    });
    button.onClick([=, &phone] {
        if (phone.text().empty()) return showAlert("请输入您的手机号码。");
        send(phone.text(), {.onOk = sent});
    });
}
