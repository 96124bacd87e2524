#pragma once
#include "kit/Window.h"

/// A web page. It opens in the system's browser; the window says so, and opens it again if the player wants.
class WebBrowserWin : public Window {
  public:
    explicit WebBrowserWin(const std::string& address);

  private:
    void openPage();
    std::string address;
};
