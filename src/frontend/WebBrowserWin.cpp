#include "frontend/WebBrowserWin.h"
#include "stage/Services.h"

template <> const bool entered<WebBrowserWin> = enterWindow<WebBrowserWin, std::string>();

WebBrowserWin::WebBrowserWin(const std::string& address) : Window("WebBrowserWin"), address(address) {
    onClick("mOpen", [this] { openPage(); });
    openPage();
}

void WebBrowserWin::openPage() {
    bool opened = stage::platform::openPage(address);
    setText("txtStatus", opened ? "网页已在系统的浏览器中打开。看完后回到这里继续。"
                                : "系统没有打开网页。请检查是否装有浏览器，以及服务器地址是否正确。");
}
