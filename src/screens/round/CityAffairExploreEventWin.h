#pragma once
#include "kit/Window.h"
#include "model/world/Reports.h"

/// A page of history: its picture, its title and what is told.
class CityAffairExploreEventWin : public Window {
  public:
    explicit CityAffairExploreEventWin(const EventPage& page);
};
