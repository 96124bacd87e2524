#pragma once
#include "kit/Window.h"

/// The court begs the player's ruler to take the throne. He may refuse, and they come again.
class InfluenceKingdomWin : public Window {
  public:
    explicit InfluenceKingdomWin(InfluenceId power);
    void back() override {}

  private:
    void plead();
    void refuse();
    void proclaim();
    InfluenceId power;
    int times = 0;
};
