#pragma once
#include "screens/realm/LandWin.h"
#include "screens/realm/PowerLands.h"

class Influence;

/// "势力": the land in the colours of its powers, and what each of them has.
class InfluenceMapWin : public LandWin {
  public:
    InfluenceMapWin();
    void select(const Influence& power); ///< its figures are shown, and its land blinks
    void share();                        ///< as a picture, as soon as it is drawn

  private:
    void paint();
    void writeNames(); ///< as the buttons for names and regions say
    void slide(bool in);
    std::vector<Influence*> powers() const; ///< the player's first
    InfluenceId chosen;
    std::vector<PowerLand> lands;
    stage::Container* labels = nullptr;
    bool sliding = false, sharing = false;
};
