#pragma once
#include "kit/Window.h"

/// Who a power is before it is chosen: its ruler, its places, its neighbours and how hard it is. The game
/// begins here.
class StoryPowerWin : public Window {
  public:
    StoryPowerWin(InfluenceId power, bool isExtra);
};
