#pragma once
#include "data/StoryCatalogue.h"
#include "kit/Window.h"

/// The stories of one kind, each with its picture and how it begins. A tap opens the choice of a power.
class NewStoryWin : public Window {
  public:
    explicit NewStoryWin(int type);

  private:
    void addStory(const StoryRow& story);
};
