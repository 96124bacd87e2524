#pragma once
#include "kit/Window.h"

/// The places, armies and persons that the player has marked, to find them again on the map.
class GetPositionWin : public Window {
  public:
    GetPositionWin();
    void refresh() override;

  private:
    void addItem(const char* list, const std::string& name, const class Hero* face,
                 std::function<bool()> locate);
};

/// The map goes to where this person is or where he is heading, and it is said how long he needs. False when
/// he is nowhere on the map.
bool locateHero(HeroId hero);
