#pragma once
#include "map/view/GameMap.h"
#include "stage/Widgets.h"

class LandView;

/// The player chooses where an army shall go: each tap shows the way there and its days, a tap on the flag
/// takes it. The land stays free to be moved; windows step aside until he has chosen or left.
class GetPath : public stage::Container {
  public:
    GetPath(LandView& land, const GameMap::Picking& options,
            std::function<void(const GameMap::Destination*)> answer);
    void leave() { end(nullptr); }

  private:
    LandView& land;
    GameMap::Picking options;
    std::function<void(const GameMap::Destination*)> answer;
    GameMap::Destination goal;
    stage::Ref<stage::DisplayObject> flag;
    stage::Container* bar;
    const Army* marcher() const;
    void showMenu(bool shown);
    void tap(stage::Point point);
    void tapSite(stage::Point point);
    void markSites();
    void plant(stage::Point point, const std::string& words); ///< the flag on what he has chosen
    int showWay(const std::vector<MapPoint>& cells);
    void show(const std::vector<MapPoint>& cells);
    void confirm();
    void ask(const std::string& question);  ///< yes takes the goal, no ends the choosing
    void refuse(const std::string& reason); ///< and that ends it too
    void end(const GameMap::Destination* chosen);
    void onAdded() override;
    void onRemoved() override;
};
