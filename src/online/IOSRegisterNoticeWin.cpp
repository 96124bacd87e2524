#include "kit/Window.h"
#include "online/Addresses.h"
#include "online/NetData.h"

/// What a server keeps of a player, before he registers. What he wanted follows once he has accepted it.
struct IOSRegisterNoticeWin : Window {
    explicit IOSRegisterNoticeWin(const std::function<void()>& accepted);
};

template <>
const bool entered<IOSRegisterNoticeWin> = enterWindow<IOSRegisterNoticeWin, std::function<void()>>({}, [] {
    return &openWindow<IOSRegisterNoticeWin>(nullptr);
});

IOSRegisterNoticeWin::IOSRegisterNoticeWin(const std::function<void()>& accepted)
    : Window("IOSRegisterNoticeWin") {
    closeOnBackdrop();
    onClick("mConfirm", [this, accepted] {
        if (accepted) accepted();
        close();
    });
    for (auto [button, page] :
         {std::pair("mInfo1", URL_IOS_USER_ACCEPTION), std::pair("mInfo2", URL_IOS_PRIVACY_STATEMENT)})
        onClick(button, [page] { visitPage(serverPage(page)); });
}
