#pragma once
#include "kit/Window.h"

/// A newer version is out: which, since when, what is new in it, and its page.
class NewVersionWin : public Window {
  public:
    NewVersionWin(const std::string& version, const std::string& date, const std::string& description,
                  const std::string& download);
};
