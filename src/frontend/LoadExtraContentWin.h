#pragma once
#include "kit/Window.h"

/// A picture, or one frame of a movie, that an element on the map has to show.
class LoadExtraContentWin : public Window {
  public:
    LoadExtraContentWin(const std::string& path, int frame);
};
