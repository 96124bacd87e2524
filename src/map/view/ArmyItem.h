#pragma once
#include "core/Id.h"
#include "stage/DisplayObject.h"
#include "stage/Geometry.h"

class Army;

/// An army outside: its figure by kind, strength, leader and boat, facing where it goes; its flag, name and
/// men. While a day is shown it stands where the day's events have brought it; otherwise where its record
/// says.
class ArmyItem : public stage::Container {
  public:
    ArmyItem(const Army& army, stage::Container& plates); ///< its plate stands in a layer above all figures
    ~ArmyItem() override;
    const ArmyId nArmyID;
    void setArmyStatus();             ///< draws what has changed
    void setPosition();               ///< goes where the army stands
    void setZoom(double zoom);        ///< its plate keeps its size on the screen
    void turnTo(stage::Point target); ///< faces a point of the map
    enum Side { Below, Right, Left, Above, Nowhere };
    Side side = Below;                  ///< of its figure, on which the plate stands
    stage::Rect plateAt(Side at) const; ///< map pixels
    stage::Rect figureRoom() const;
    void takePlate(); ///< along with it, as visible as it is
    stage::Container& nameplate() { return *brand; }
    void stride(double walked); ///< its men rise and fall with their steps
    void showBlood(int value, bool green = false);
    void speak(const std::string& text);

  protected:
    bool takesPointer(stage::Point local) const override {
        return stage::Rect{-60, -80, 120, 115}.contains(local);
    }

  private:
    stage::Container *figure, *marks, *flag;
    stage::Ref<stage::Container> brand;
    stage::Point plate; ///< its size on the screen
    std::string drawn, movie;
    int nDirection = 7; ///< 1 up-right, 2 up-left, 3 down-left, 4 down-right, 5 up, 6 down, 7 right, 8 left
    double scale = 1;
    void drawFigure();
    void drawBrand(const Army& army);
};

/// Where somebody faces who looks from one point to another.
int headingOf(stage::Point from, stage::Point to);
