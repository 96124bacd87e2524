#pragma once
#include "core/Id.h"
#include "kit/Window.h"

/// What a kind of troops is good for, what it costs and where it fights well.
class ArmyStyleDescriptionWin : public Window {
  public:
    explicit ArmyStyleDescriptionWin(ArmyStyleId style);
};

/// The same of a ship, in the words of the culture that builds it.
class ArmyBoatDescriptionWin : public Window {
  public:
    ArmyBoatDescriptionWin(BoatId boat, CultureId culture);
};
