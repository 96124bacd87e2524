#pragma once
#include "kit/Window.h"

class Influence;

/// The powers of a story, as a list and on its map. A tap on one shows who he is; a game begins from there.
/// The story is open while this window is, and ends with it unless a game has begun. With it are the player's
/// own officers, who can found powers of their own there.
class NewGameWin : public Window {
  public:
    NewGameWin(const std::string& file, const std::string& music, bool isExtra);
    bool isReady() const; ///< false: the file could not be read, and the player knows
    const bool isExtra;
    void takeChanges(); ///< the player has founded or edited a power
    void restore();     ///< the story is as in its file again

    void leave() override; ///< asks when changes would be lost

  protected:
    void onRemoved() override;

  private:
    bool openStory();
    void resetInfluenceList();
    void showMap();
    void showFounded();
    void tapMap(stage::Point onPicture, stage::Point size);
    const std::string file;
    bool isChanged = false;
    stage::Container* founded = nullptr; ///< on the map; null without one
    stage::Point mapSize;
};
