#include "online/SignIn.h"
#include "core/Constants.h"
#include "core/Member.h"
#include "kit/Alerts.h"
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
    account::getEquipmentSn({.onOk = [=](const Json&) { request({.onOk = entered}); }, .onFail = close});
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
