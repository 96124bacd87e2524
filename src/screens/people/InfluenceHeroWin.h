#pragma once
#include "core/Id.h"
#include "kit/Window.h"

class Hero;

/// The page of a person: what he can do, what he carries, his life, his clan and his family. Arrows leaf
/// through the list from which it was opened.
class InfluenceHeroWin : public Window {
  public:
    InfluenceHeroWin(std::vector<HeroId> list, int index);
    void refresh() override;
    /// Gives somebody of its list another face, as whoever edits portraits does.
    void resetHeroImage(HeroId person, const std::string& description);

  private:
    Hero* hero() const;
    void leaf(int step);
    void locate();
    void supervise();

    std::vector<HeroId> list;
    int index;
};
