#pragma once
#include "model/world/Reports.h"
#include "stage/DisplayObject.h"
#include "stage/Geometry.h"
#include <functional>

class LandView;

/// Shows what happened on one day, all armies at once: they walk, strike, lose men and vanish, places burn
/// and change their flags. The rules have decided everything before; this only moves sprites, and what isn't
/// in view costs nothing.
class DayPlay : public stage::Container {
  public:
    DayPlay(LandView& land, std::vector<Happening> happenings, double seconds, std::function<void()> done);

  private:
    LandView& land;
    std::vector<Happening> happenings;
    std::function<void()> done;
    struct Walk {
        ArmyId army;
        std::vector<stage::Point> way;
        double length = 0;
    };
    std::vector<Walk> walks;
    void march(double progress);
    void strikes(bool beforeMarch);
    void blow(const Happening& happening);
    void skill(const Happening& happening);
    void finish();
    stage::Point placeOf(ArmyId army, CityId city) const;
};
