#pragma once
#include "kit/Window.h"
#include "model/world/Reports.h"

/// Something has happened: a picture, a title, a text. A tap beside the panel closes it.
class CityAffairHeroResignWin : public Window {
  public:
    explicit CityAffairHeroResignWin(const Notice& notice);
};
