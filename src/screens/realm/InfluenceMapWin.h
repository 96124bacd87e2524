#pragma once
#include "kit/RealmMap.h"
#include "kit/Window.h"

class Influence;

/// "势力": the land in the colours of its powers, and what each of them has.
class InfluenceMapWin : public Window {
  public:
    InfluenceMapWin();
    void select(const Influence& power); ///< its figures are shown, and its land blinks

  private:
    RealmMap& map() const { return part<RealmMap>("mMap"); }
    void paint();
    void showNames();
    void slide(bool in);
    std::vector<Influence*> powers() const; ///< the player's first
    InfluenceId chosen;
    struct Named {
        std::string name;
        double left, top, right, bottom; ///< of all that it holds, in pixels of the picture
    };
    std::vector<Named> names;
    stage::Container* labels = nullptr;
    bool sliding = false;
};
