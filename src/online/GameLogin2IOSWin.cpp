#include "online/SignIn.h"

using namespace stage;

/// Signing in with account and password; leads to registration and to signing in by phone.
struct GameLogin2IOSWin : Window {
    GameLogin2IOSWin();
};

template <> const bool entered<GameLogin2IOSWin> = enterWindow<GameLogin2IOSWin>();

GameLogin2IOSWin::GameLogin2IOSWin() : Window("GameLogin2IOSWin") {
    closeOnBackdrop();
    onClick("mLogin", [this] {
        const std::string name = part<Input>("txtUserName").text(),
                          password = part<Input>("txtUserPassword").text();
        signin::enter(*this, [=](account::Ends ends) { account::getMemberLogin(name, password, ends); });
    });
    onClick("mReg", [this] {
        windows::open("IOSRegisterNoticeWin", std::function<void()>(whileOpen([this] {
                          windows::open("GameRegister2IOSWin");
                          close();
                      })));
    });
    onClick("mChange", [this] {
        windows::open("GameLogin2PhoneWin");
        close();
    });
}
