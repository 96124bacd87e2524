#pragma once
#include "kit/Window.h"

/// Saves the running game under a name. A tap on an earlier save takes its name, and nothing is replaced
/// unasked.
class GameSaveWin : public Window {
  public:
    GameSaveWin();

  private:
    void save();
    void write(const std::string& path);
};
