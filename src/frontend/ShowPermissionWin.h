#pragma once
#include "kit/Window.h"

/// On phones: what the program may ask the device for. It comes back until the player has confirmed it once.
class ShowPermissionWin : public Window {
  public:
    ShowPermissionWin();
};
