#pragma once
#include "kit/Window.h"

/// "号令已出": a short clip between the player's command and the ten days. When it has gone, however it went,
/// the round begins.
class StartActionWin : public Window {
  public:
    StartActionWin();
    void back() override {}
};
