#pragma once
#include "screens/city/PlaceWindow.h"

struct PlacePanel;

/// The panels of villages, ports, passes, mines and the other places that are no cities: one window, and a
/// table of what can be ordered in each.
class PlaceAffairWin : public PlaceWindow {
  public:
    PlaceAffairWin(const PlacePanel& kind, CityId city);
};
