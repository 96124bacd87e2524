#pragma once
#include "kit/RealmMap.h"
#include "kit/Window.h"

/// The whole land over the whole screen, ready to be coloured when `begin` comes.
class LandWin : public Window {
  protected:
    LandWin(const char* layout, std::function<void()> begin);
    RealmMap& map() const { return part<RealmMap>("mMap"); }
};
