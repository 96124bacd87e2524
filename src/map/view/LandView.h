#pragma once
#include "core/Id.h"
#include "stage/DisplayObject.h"
#include "stage/Picture.h"
#include <optional>
#include <unordered_map>

class ArmyItem;
class CityItem;
class FleetItem;

/// The land with all that stands on it: drawn from tiles, moved by dragging, keys, the screen's edge and the
/// wheel. Points are map pixels; the view is kept in the game as the point in the middle of the screen.
/// (LandScroll.cpp: its movement)
class LandView : public stage::Container {
  public:
    static constexpr double FARTHEST = 0.8, NEAREST = 1.8;
    LandView();

    double zoom() const { return ground->scaleX; }
    stage::Point center() const;
    stage::Rect seen(double margin = 0) const; ///< with this share of the screen around it
    stage::Point size() const { return mapSize; }
    stage::Point toMap(stage::Point onStage) const { return ground->fromStage(onStage); }
    void lookAt(stage::Point point, bool smoothly = false);
    void zoomTo(double scale);      ///< what stands in the middle of the screen stays there
    void press(int key, bool down); ///< arrows and WASD
    /// Which way a pointer near the screen's edge moves the view. Where a bar lies along the edge only the
    /// edge itself does, over the bar too: beside a bar the hand rests between two clicks.
    stage::Point pushedBy(stage::Point pointer) const;
    std::function<void()> onView; ///< the view has moved
    std::function<void(CityId)> cityTapped;
    std::function<void(ArmyId)> armyTapped;
    std::function<void()> fleetTapped;
    std::function<void(stage::Point)> landTapped; ///< every tap, wherever it went; map pixels

    void refresh(); ///< everything as the records are now
    void refreshCity(CityId city);
    bool holdArmies = false;         ///< while a day is shown, armies are where its events have brought them
    void takeArmies();               ///< sprites for armies that have none yet
    void showArmy(ArmyItem& item);   ///< if it is near the view
    void sailFleet(double progress); ///< how much of the day has passed
    CityItem* getCityItem(CityId city) const;
    CityId placeAt(stage::Point onStage) const; ///< whose figure or name is seen there
    ArmyItem* getArmyItem(ArmyId army) const;

    stage::Container& marks() { return *markLayer; } ///< ways and goals, above all sprites
    stage::Container& effects() { return *effectLayer; }

  private:
    stage::Container *ground, *tiles, *scenery, *cities, *names, *armies, *fleets, *plates, *effectLayer,
        *clouds, *markLayer;
    std::vector<stage::Picture*> tilePictures;
    std::unordered_map<CityId, CityItem*> cityItems;
    std::unordered_map<ArmyId, ArmyItem*> armyItems;
    struct Scene {
        stage::Container* item;
        const struct ViewRow* row;
        bool read = false;
    };
    std::vector<Scene> scenes;
    stage::Ref<stage::DisplayObject> startled; ///< by a tap on the land; the next one sends it off
    stage::Point mapSize;
    int mapChanges = 0;
    bool hasScenery = false;
    std::string cloudsFor;
    void drawTiles();
    void drawClouds();
    void drawScenery();
    FleetItem* fleet = nullptr;
    void showFleet();
    void showItems();  ///< those near the view
    void placeNames(); ///< where names would cover one another, armies step aside and smaller places yield
    double namesPlaced = 0;

    // Movement
    stage::Point pressedAt, pressedView;
    double pressedTime = 0, edgeSince = 0;
    std::optional<stage::Point> leftAt; ///< the pointer, by whoever plays on with the keys
    bool pressed = false, dragging = false;
    int keyX = 0, keyY = 0;
    double itemsZoom = 0;
    stage::Point itemsView;
    void listen();
    void moveView(stage::Point offset); ///< held inside the map
    void step();                        ///< keys and the edge
    void wave();                        ///< flags and smoke in the wind
    bool isTap() const;
};
