#include "kit/Window.h"
#include "stage/Services.h"

/// A web page. It opens in the system's browser; the window says so, and opens it again if the player wants.
class WebBrowserWin : public Window {
  public:
    explicit WebBrowserWin(const std::string& address);

  private:
    void openPage();
    std::string address;
};

template <>
const bool entered<WebBrowserWin> = enterWindow<WebBrowserWin, std::string>({}, [] {
    return &openWindow<WebBrowserWin>("https://example.org/forum");
});

WebBrowserWin::WebBrowserWin(const std::string& address) : Window("WebBrowserWin"), address(address) {
    onClick("mOpen", [this] { openPage(); });
    openPage();
}

void WebBrowserWin::openPage() {
    bool opened = stage::platform::openPage(address);
    setText("txtStatus", opened ? "网页已在系统的浏览器中打开。看完后回到这里继续。"
                                : "系统没有打开网页。请检查是否装有浏览器，以及服务器地址是否正确。");
}
