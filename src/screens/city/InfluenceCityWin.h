#pragma once
#include "core/Id.h"
#include "kit/Window.h"

/// "政权城市": the player's places by kind; a tap shows one, and the map goes there.
class InfluenceCityWin : public Window {
  public:
    InfluenceCityWin();
    void refresh() override;

  private:
    std::vector<std::string> searches;
};
