#pragma once
#include "kit/Window.h"

/// How the game is played, in five pages. The first new game begins with it.
class GameDescription : public Window {
  public:
    GameDescription();

  private:
    void turn(int step);
};
