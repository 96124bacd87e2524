#pragma once
#include "frontend/OpeningScreen.h"

/// The maker's seal, three seconds. The program begins with it, and so does every return from a game.
class CompanyLogo : public OpeningScreen {
  public:
    CompanyLogo();
};
