#include "core/DataFolder.h"
#include "data/StoryCatalogue.h"
#include "frontend/DataArchives.h"
#include "kit/Alerts.h"
#include "online/NetData.h"
#include "online/SignIn.h"
#include "stage/Files.h"

using namespace stage;

/// A new account, by e-mail and password alone.
class GameRegister2IOSWin : public Window {
  public:
    GameRegister2IOSWin();

  private:
    std::string description =
        "用邮箱和密码注册一个账户，就可以把存档和自建武将保存到服务器上，换一台机器再取回来。"
        "不注册也能玩全部内容。";
};

/// The same with a phone number, by which one can sign in as well. The stories stand open afterwards.
class GameRegister2Win : public Window {
  public:
    GameRegister2Win();
};

template <> const bool entered<GameRegister2IOSWin> = enterWindow<GameRegister2IOSWin>();
template <> const bool entered<GameRegister2Win> = enterWindow<GameRegister2Win>();

/// Only what is missing is told here; the server judges all else.
static void signUp(Window& window, bool withPhone, std::function<void()> welcomed = nullptr) {
    auto typed = [&](const char* field) { return part<Input>(window, field).text(); };
    const std::string email = typed("txtUserName"), password = typed("txtUserPassword"),
                      again = typed("txtConfirmPassword"), phone = withPhone ? typed("txtUserPhone") : "",
                      code = withPhone ? typed("txtValidCode") : "";
    for (auto [missing, words] : {std::pair(email.empty(), "请输入您的注册邮箱。"),
                                  {password.empty(), "请输入您的注册密码。"},
                                  {again.empty(), "请输入您的确认密码。"},
                                  {password != again, "两次输入的密码不一致。"},
                                  {withPhone && phone.empty(), "请输入您的手机号码。"},
                                  {withPhone && code.empty(), "请输入您的短信验证码。"}})
        if (missing) return showAlert(words);
    signin::enter(
        window, [=](account::Ends ends) { account::getMemberRegister(email, password, phone, code, ends); },
        std::move(welcomed));
}

GameRegister2IOSWin::GameRegister2IOSWin() : Window("GameRegister2IOSWin") {
    closeOnBackdrop();
    onClick("mRegister", [this] { signUp(*this, false); });
    onClick("mDescription", [this] { showAlert(description); });
    getNetData({.address = serverPage(URL_IOS_REGISTER_DESCRIPTION),
                .onOk = whileOpen([this](const Json& reply) {
                    description = jsonText(reply, "register_description", description);
                }),
                .isNeed = false,
                .isTimeOut = false});
}

static void openStories() {
    if (!files::exists(datafolder::path(datafolder::STORY_LIST)) && !copyEditFiles(false).empty())
        return showAlert("初始化剧情数据库失败。");
    if (!StoryCatalogue().getNewStoryList().empty()) windows::open("NewStoryWin", 1);
}

GameRegister2Win::GameRegister2Win() : Window("GameRegister2Win") {
    closeOnBackdrop();
    signin::offerCode(*this, account::getMemberValidCode2Register);
    onClick("mRegister", [this] { signUp(*this, true, openStories); });
    onClick("mPasswordStatus", [this] {
        const bool hidden = !part<Input>("txtUserPassword").field().password;
        for (const char* name : {"txtUserPassword", "txtConfirmPassword"}) {
            auto& input = part<Input>(name);
            input.field().password = hidden;
            input.setText(input.text());
        }
        setText("mPasswordStatus", hidden ? "显示密码" : "隐藏密码");
    });
}
