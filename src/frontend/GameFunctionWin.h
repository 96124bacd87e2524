#pragma once
#include "kit/Window.h"

/// The menu of a running game: saving, loading, help, settings, and the way back to the title.
class GameFunctionWin : public Window {
  public:
    GameFunctionWin();
};
