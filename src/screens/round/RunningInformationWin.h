#pragma once
#include "kit/Window.h"
#include "model/world/Reports.h"

/// The strip below the map while ten days pass: which day it is, and the news, which run by day after day;
/// the player's own come last, so that they stay in view. The wheel brings back what has passed. It follows
/// the round and never drives it.
class RunningInformationWin : public Window {
  public:
    RunningInformationWin();
    void setDays(int day); ///< 1 to 10
    void addInformation(std::vector<Information> news);
    void leave(); ///< slides out and closes
    bool mustBeAnswered() const override { return true; }

  protected:
    stage::Point panelPlace(stage::Point panel, stage::Point screen) const override;
};
