#pragma once
#include "kit/Window.h"

/// A page of the operation help: `content/help/WINDOW.md`, headings, paragraphs, points and pictures.
/// The part `help` of a layout is the round button that opens the page of its window.
void showHelp(const std::string& page);

class CityActionDescriptionWin : public Window {
  public:
    explicit CityActionDescriptionWin(const std::string& page);
};
