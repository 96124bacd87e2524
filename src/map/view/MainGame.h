#pragma once
#include "core/GlobalConstant.h"
#include "map/view/GameMap.h"
#include "stage/Widgets.h"

class GetPath;
class LandView;
class MenuTool;
class RescourceTool;
class ThumbMap;

/// The screen on which the game is played: the land, and the bars around it. The game is already open.
class MainGame : public stage::Container, public GameMap {
  public:
    MainGame();
    static stage::Container* layer() { return GlobalConstant::objContainer; }

    void centerOn(MapPoint point) override;
    void centerOn(CityId city) override;
    void centerOn(ArmyId army) override;
    void pickDestination(const Picking& options, std::function<void(const Destination*)> answer) override;
    void play(std::vector<Happening> happenings, double seconds, std::function<void()> done) override;
    void refresh() override;
    void setRunning(bool running) override;
    void setShown(bool shown) override;
    void setBarsShown(bool shown) override;
    LandView& land() { return *view; }

  private:
    LandView* view;
    stage::Container* tools;
    RescourceTool* resources;
    MenuTool* menu;
    ThumbMap* thumb;
    stage::Ref<GetPath> picking;
    stage::ListenerId back = 0, keys[2] = {};
    void place();
    std::vector<stage::Ref<stage::DisplayObject>> before; ///< the screens that led here
    void openFirst();                                     ///< what a new game begins with
    void openArmy(ArmyId army);
    void execute();
    void onAdded() override;
    void onRemoved() override;
};
