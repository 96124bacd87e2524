#pragma once
#include "kit/Window.h"

/// A page of the operation help: `content/help/NUMBER.md`, headings, paragraphs, points and pictures. A
/// layout puts the round button that opens one where it likes: `help page=66`.
void showHelp(int page);

class CityActionDescriptionWin : public Window {
  public:
    explicit CityActionDescriptionWin(int page);
};
