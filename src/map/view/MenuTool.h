#pragma once
#include "stage/Widgets.h"

/// The menu in the lower right corner: the realm's overviews, and the command that ends the player's turn. It
/// folds away into a tab, and the small map with it.
class MenuTool : public stage::Box {
  public:
    MenuTool();
    void confirmAction(); ///< asks whether the ten days shall begin
    void showMenu();
    void hideMenu();
    bool isOpen() const { return open; }
    std::function<void(bool shown)> onFold;
    std::function<void()> onExecute;

  private:
    stage::Container* bar;
    bool open = true;
    void fold(bool shown);
};
