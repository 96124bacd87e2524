#pragma once
#include "model/world/Reports.h"
#include <functional>
#include <memory>
#include <optional>
#include <string>
#include <vector>

class Army;
class City;

/// What the open map offers to windows and to whoever shows a round: `if (GameMap* map =
/// GlobalConstant::myGameMap) …`. Null while a game runs without a screen, and everybody does without. It
/// shows the records and never changes them.
class GameMap {
  public:
    virtual ~GameMap() = default;

    /// Moves the view until this point of the land stands in the middle, as far as the edges allow.
    virtual void centerOn(MapPoint point) = 0;
    virtual void centerOn(CityId city) = 0;
    virtual void centerOn(ArmyId army) = 0; ///< the place it stands in, when it is in one

    /// The player chooses on the map where an army shall go. Open windows step aside meanwhile and come back
    /// before the answer. Nothing is ordered and no war is declared: that follows when he confirms the plan.
    struct Picking {
        ArmyId army;        ///< whose ways are shown; without one the first tap names a place, or none
        std::string advice; ///< one line above the map; "" for the usual one
        std::vector<MapPoint> sites = {}; ///< only one of these spots can be chosen; they are marked
        std::shared_ptr<const Army> draft = nullptr; ///< in place of `army`, one that nobody has filed yet
        std::function<void()> nearby = nullptr;      ///< "邻近据点" leaves the map for a list
    };
    struct Destination {
        MapPoint point;
        CityId city;      ///< the place there, if any
        ArmyId otherArmy; ///< or the army
        std::string path; ///< over the move grid, as armies keep it
    };
    /// Null: he has left it with a right click, Esc or the button.
    virtual void pickDestination(const Picking& options, std::function<void(const Destination*)> answer) = 0;

    /// Shows what happened on a day, everything at once, within these seconds; `done` follows exactly once,
    /// also when nothing is in view. `World::happenings` as the day left them.
    virtual void play(std::vector<Happening> happenings, double seconds, std::function<void()> done) = 0;

    /// Shows the records as they are now: places, armies, fog, the figures in the bars, the date.
    virtual void refresh() = 0;

    /// While a round runs the bars are locked and the date moves; afterwards everything is shown as it is
    /// now.
    virtual void setRunning(bool running) = 0;
    /// Hides the map while ten days pass unseen, and shows it again.
    virtual void setShown(bool shown) = 0;
    /// Lets go of the map's own bars, for screens that want the land alone.
    virtual void setBarsShown(bool shown) = 0;
};

void openPanelOf(const Army& army); ///< the window for what it is
/// And for a place, with the orders that its owner gives there. False where there is nothing to order yet.
bool openPanelOf(const City& city);
