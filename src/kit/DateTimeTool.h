#pragma once
#include "stage/Widgets.h"

/// The date in the corner of the map: the season's seal, month and year; while the ten days run, a mark that
/// moves. A click on it brings a game that has left the full screen back to it.
class DateTimeTool : public stage::Box {
  public:
    DateTimeTool();
    void updateDateTimeTool(); ///< the game's date now; the ten days are over
    void setAction(bool running);

  private:
    stage::Container* layout;
    stage::TimerId steps = 0;
};
