#pragma once
#include "screens/city/PlaceWindow.h"

/// A city: what opens when the player taps one on the map, and where most orders begin. Arrows lead through
/// his cities.
class CityAffairWin : public PlaceWindow {
  public:
    explicit CityAffairWin(CityId city);
    void refresh() override;

  private:
    void leaf(int step);
};
