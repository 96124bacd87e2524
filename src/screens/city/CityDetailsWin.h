#pragma once
#include "screens/city/PlaceWindow.h"

/// The full record of any place, whoever holds it: opened from lists and pickers. Nothing can be ordered
/// here.
class CityDetailsWin : public PlaceWindow {
  public:
    explicit CityDetailsWin(CityId city);

  protected:
    void showAdvice(const City& city) override;

  private:
    stage::Button* mark; ///< chosen while the finder lists the place
};
