#pragma once
#include "core/Id.h"
#include "editor/OfficerPortrait.h"
#include "kit/Window.h"

/// Where an officer's face comes from: the gallery, which begins with this sex and culture, or a picture of
/// the player's own.
class NewHeroIconStyleWin : public Window {
  public:
    NewHeroIconStyleWin(const std::string& sex, CultureId culture, OnPortrait chosen);
};
