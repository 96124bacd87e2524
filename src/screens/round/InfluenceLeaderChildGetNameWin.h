#pragma once
#include "kit/Window.h"

/// A child is born to the player's ruler, and its mother asks him to name it.
class InfluenceLeaderChildGetNameWin : public Window {
  public:
    InfluenceLeaderChildGetNameWin(HeroId child, HeroId mother);
    void back() override {} // it wants a name
    void refresh() override;

  private:
    void confirm();
    HeroId child, mother;
};
