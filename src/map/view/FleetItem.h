#pragma once
#include "stage/DisplayObject.h"

/// The treasure fleet, as long as it is at sea. It stands for no army: nobody can meet it.
class FleetItem : public stage::Container {
  public:
    explicit FleetItem(stage::Point at);
    void aim(stage::Point to); ///< it turns to where it will be when the day is over
    void sail(double progress);
    void setZoom(double zoom); ///< its name keeps its size

  private:
    stage::Container *ship, *brand;
    stage::Point from, to;
    int heading = 0;
};
