#include "kit/Alerts.h"
#include "online/SignIn.h"

using namespace stage;

/// Signing in with a phone number and the code that it receives.
struct GameLogin2PhoneWin : Window {
    GameLogin2PhoneWin();
};

template <> const bool entered<GameLogin2PhoneWin> = enterWindow<GameLogin2PhoneWin>();

GameLogin2PhoneWin::GameLogin2PhoneWin() : Window("GameLogin2PhoneWin") {
    closeOnBackdrop();
    signin::offerCode(*this, account::getMemberValidCode2Login);
    onClick("mLogin", [this] {
        const std::string phone = part<Input>("txtUserPhone").text(),
                          code = part<Input>("txtValidCode").text();
        if (phone.empty()) return showAlert("请输入您的手机号码。");
        if (code.empty()) return showAlert("请输入您的短信验证码。");
        signin::enter(*this, [=](account::Ends ends) { account::getMemberLogin2Phone(phone, code, ends); });
    });
    onClick("mChange", [this] {
        windows::open("GameLogin2IOSWin");
        close();
    });
}
