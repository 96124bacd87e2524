#pragma once
#include "kit/Window.h"

/// The player's power has ended. It tells how long he reigned; after it comes the title.
class GameOverWin : public Window {
  public:
    GameOverWin();
};
