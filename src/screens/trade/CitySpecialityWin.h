#pragma once
#include "core/Id.h"
#include "kit/Choose.h"

/// Which of a market's goods: with stock and price, and how much of them our cities still need. Those that
/// are needed come first. `then` gets an empty id when none is chosen.
class CitySpecialityWin : public ChooseWin {
  public:
    CitySpecialityWin(CityId market, SpecialityId chosen, std::function<void(SpecialityId)> then);
};
