#pragma once
#include "stage/Widgets.h"
#include <set>
#include <string>
#include <utility>

/// Stays with the player through the tutorial: says on the map what there is to do, rings the next thing to
/// tap, and notices when a lesson has been done.
class LessonGuide : public stage::Container {
  public:
    LessonGuide();
    static bool wouldBeLost(); ///< some lessons are learnt and others left: the tutorial can't be saved

  private:
    static constexpr int PATIENCE = 6; ///< rounds after which a lesson that isn't done makes way for the next
    void look();
    void notice();
    void point(const stage::DisplayObject* at);
    void onRemoved() override;
    std::set<std::string> used; ///< windows in which an order was given, or that were read
    std::pair<int, int> seen;   ///< the lessons that he has met, and the round, when he last looked
    int rates = 0;              ///< what tax he takes
    bool hasShownWay = false;   ///< of the army that marches in the last lesson
    stage::Plate* words;
    stage::Container* ring;
    stage::Rect ringed;
};
