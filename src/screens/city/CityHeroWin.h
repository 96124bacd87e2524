#pragma once
#include "core/Id.h"
#include "kit/Window.h"

/// "人物资料": everybody who stays in a place, whomever he serves.
class CityHeroWin : public Window {
  public:
    explicit CityHeroWin(CityId city);
    void refresh() override;

  private:
    CityId city;
};
