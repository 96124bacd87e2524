#pragma once
#include "stage/Widgets.h"

class LandView;
namespace stage {
class Shape;
}

/// The whole land in the corner: the player's great cities, places under attack, fog, and a frame around what
/// is in view. A tap or a drag moves the view there.
class ThumbMap : public stage::Box {
  public:
    explicit ThumbMap(LandView& land);
    void refreshThumbMap();
    void getMapPosition(); ///< the frame follows the view
    void setShow();        ///< slides in from the edge, where it lies at first
    void setHide();

  private:
    LandView& land;
    stage::Container* content;
    stage::Shape *fog, *marks, *frame;
    double ratio = 1; ///< map pixels to its own
    std::string drawn;
    void lookAt(stage::Point local);
};
