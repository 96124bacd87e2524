#pragma once
#include "kit/Flags.h"
#include "core/Id.h"
#include "stage/Shape.h"

class City;

/// A place on the map: its figure (small places are drawn in the land itself), the flag of its power, its
/// name. It is built when it first comes into view, and shows what its record says.
class CityItem : public stage::Container {
  public:
    CityItem(const City& city, stage::Container& names); ///< its name stands in a layer above all figures
    ~CityItem() override;
    const CityId nCityID;
    void setCityStatus();                ///< draws what has changed
    void setZoom(double zoom);           ///< names and flags keep their size on the screen
    stage::Point getCenterPoint() const; ///< map pixels
    stage::Rect brandIn(const stage::DisplayObject& other) const { return brand->boundsIn(other); }
    void setShown(bool shown, bool named);
    void wave(double seconds); ///< its flag moves in the wind
    stage::Container& nameplate() { return *brand; }
    void showKingIcon(bool shown);
    void showBlood(int value, bool green = false); ///< a number that rises from the place
    void showFire();                               ///< it burns for a moment
    static int rank(const City& city); ///< 3 a city, 2 port, pass or town, 1 village, 0 the rest: who yields
                                       ///< when it gets tight

  protected:
    bool takesPointer(stage::Point local) const override; ///< on its walls, or where it is drawn in the land

  private:
    stage::Container *figure, *state;
    stage::Ref<stage::Container> brand;
    stage::Container* flag = nullptr;
    stage::DisplayObject* cloth = nullptr;
    stage::Point middle, foot; ///< its point of reference; where its name stands
    std::string drawn;         // what the figure, the flag and the plate were drawn for
    double scale = 1;
    bool isSeat = false;
    std::vector<stage::Shape*> smoke;
    void drawSmoke(const City& city);
    void drawFlag(const City& city);
    void drawBrand(const City& city);
};

/// A number that rises over whoever lost or gained something.
void riseNumber(stage::Container& over, stage::Point from, int value, bool green, double zoom);
