#pragma once
#include "kit/Window.h"

/// What there is to know about the program: account and server, local data, the publisher's pages, who made
/// what.
class GameNoticeWin : public Window {
  public:
    GameNoticeWin();
    void refresh() override;

  private:
    void resetData();
};
