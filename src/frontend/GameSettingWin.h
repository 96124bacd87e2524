#pragma once
#include "kit/Window.h"
#include <vector>

struct GameSetting;

/// The settings: picture and sound on one page, the rules of the game on the other. A choice counts and is
/// kept at once.
class GameSettingWin : public Window {
  public:
    explicit GameSettingWin(bool inGame = false);
    void refresh() override; ///< marks what is chosen

  private:
    void addSetting(const GameSetting& setting, const std::string& page);
    void uploadLog();
    std::vector<std::function<void()>> marks;
};

/// The same from the menu of a running game, with the rules first.
class GameSetting2Win : public GameSettingWin {
  public:
    GameSetting2Win() : GameSettingWin(true) {}
};
