#pragma once
#include "frontend/OpeningScreen.h"

/// The title: a new game, a saved one, the settings, and what there is to know about the program.
class FrontCover : public OpeningScreen {
  public:
    FrontCover();
    void refresh() override; ///< the mark of unread news

  private:
    void getNewVersion(); // asks the publisher's server, if one is set; its silence changes nothing
};
