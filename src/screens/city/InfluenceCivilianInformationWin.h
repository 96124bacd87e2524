#pragma once
#include "core/Id.h"
#include "kit/Window.h"

/// "民户构成": what the people of a place do, how rich its farmers are, and whose the land is.
class InfluenceCivilianInformationWin : public Window {
  public:
    explicit InfluenceCivilianInformationWin(CityId city);
};
