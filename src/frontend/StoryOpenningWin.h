#pragma once
#include "kit/Window.h"

/// How a new game begins: who the player is, who stands beside him, and what to do first.
class StoryOpenningWin : public Window {
  public:
    StoryOpenningWin();
};
