#pragma once
#include "kit/Window.h"
#include "stage/Image.h"

/// What a power has achieved as a picture with its name, its seal and the date, for the player's picture
/// folder.
class ShareWin : public Window {
  protected:
    explicit ShareWin(InfluenceId power);
    void showDeeds(const std::vector<std::string>& deeds);

  private:
    void save();
};
class ShareAchievement2InfluenceWin : public ShareWin {
  public:
    explicit ShareAchievement2InfluenceWin(InfluenceId power);
};
class ShareAchievement2InfluenceEventWin : public ShareWin {
  public:
    ShareAchievement2InfluenceEventWin(InfluenceId power, PowerEventId event);
};
class ShareAchievement2InfluenceMapWin : public ShareWin {
  public:
    ShareAchievement2InfluenceMapWin(InfluenceId power, stage::ImagePtr map);
};
