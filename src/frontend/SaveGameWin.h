#pragma once
#include "kit/Window.h"

/// The saved games, the newest first. A tap goes on with one. The files are read one after the other while
/// the window is open already; one that can't be read stands in the list with its reason.
class SaveGameWin : public Window {
  public:
    SaveGameWin();

  private:
    void listSaves();
    void chooseAutoSave();
    stage::TimerId reading = 0;
};
