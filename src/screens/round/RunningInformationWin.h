#pragma once
#include "kit/Window.h"
#include "model/world/Reports.h"
#include <deque>

/// The strip below the map while ten days pass: which day it is, and the latest news, the player's own last,
/// so that they stay in view. It follows the round and never drives it.
class RunningInformationWin : public Window {
  public:
    RunningInformationWin();
    void setDays(int day); ///< 1 to 10
    void addInformation(std::vector<Information> news);
    void leave(); ///< slides out and closes
    void back() override {}

  protected:
    stage::Point panelPlace(stage::Point panel, stage::Point screen) const override;

  private:
    std::deque<std::string> lines;
};
