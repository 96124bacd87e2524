#pragma once
#include "stage/Widgets.h"

/// The menu in the lower right corner: the realm's overviews, and the command that ends the player's turn. It
/// folds away into a tab, and the small map with it: once the player has seen it at the start, and whenever
/// his turn ends. Only he unfolds it.
class MenuTool : public stage::Box {
  public:
    MenuTool();
    void confirmAction(); ///< asks whether the ten days shall begin
    void showMenu();
    void hideMenu();
    bool isFolded() const { return folded; }
    void setPosition();
    std::function<void(bool shown)> onFold;
    std::function<void()> onExecute;

  private:
    stage::Container* bar;
    stage::Box *menu, *tab;
    bool folded = false;
    void change(stage::Box& away, stage::Box& out);
    void onAdded() override;
};
