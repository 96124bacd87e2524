#include "core/Member.h"
#include "kit/Alerts.h"
#include "kit/Window.h"
#include "stage/Services.h"

/// On phones: what the program may ask the device for. It comes back until the player has confirmed it once.
class ShowPermissionWin : public Window {
  public:
    ShowPermissionWin();
};

template <> const bool entered<ShowPermissionWin> = enterWindow<ShowPermissionWin>();

ShowPermissionWin::ShowPermissionWin() : Window("ShowPermissionWin") {
    static const std::string notice =
        "为保障相关功能正常运行，本 App 可能申请以下设备权限。所有权限均由您自主授权，您随时可以前往 "
        "iPhone【设置】→【隐私与安全性】关闭权限。\n\n"
        "【麦克风权限】\n仅用于播放应用的背景音乐和动作音效；无使用收音功能，无人工监听，后台闲置状态不会收音"
        "。\n\n"
        "【相册权限】\n读取相册图片实现图片上传；写入权限用于保存截图、素材到手机相册。App "
        "不会自动遍历、批量上传相册照片。\n\n"
        "【用户须知】\n权限授权为可选，拒绝权限仅影响对应功能，不会造成 App 无法打开；\n本 App "
        "不会强制索要权限，仅在您触发对应功能时发起申请；\n所有权限采集信息严格遵循《隐私政策》，不会出售、非"
        "法共享用户个人信息。\n";
    setText("intro", notice);
    onClick("copy_text", [] {
        stage::platform::setClipboard(notice);
        showAlert("说明内容已被复制。");
    });
    onClick("confirm", [this] {
        if (Member* member = GlobalConstant::myMember) {
            member->PermissionConfirm = 1;
            member->saveShareObject();
        }
        close();
    });
}
