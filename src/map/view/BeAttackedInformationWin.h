#pragma once
#include "kit/Window.h"
#include "model/world/Reports.h"

/// What the last ten days brought in, in five tabs: news, losses, places in an unusual state, scouts, and
/// plots that the counsellor suspects. A line that speaks of a spot leads there.
class BeAttackedInformationWin : public Window {
  public:
    BeAttackedInformationWin();

  private:
    std::vector<Information> unusual; ///< as it was when the window opened
    void initInfoList();
};
