#pragma once
#include "frontend/OpeningScreen.h"

/// A word to the player and a hint for the game, until he taps or four seconds have passed. Then the title.
class PublicTipsWin : public OpeningScreen {
  public:
    PublicTipsWin();

  private:
    void goOn();
};
