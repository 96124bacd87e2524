#pragma once
#include "kit/Window.h"

/// What kind of game: the stories and battles of the catalogue, or the tutorial.
class GameTypeChosenWin : public Window {
  public:
    GameTypeChosenWin();

  private:
    void openStories(int type, const std::string& none);
};

/// Takes the list of stories that the publisher's server offers now, with what belongs to it.
void getNewestStory();
