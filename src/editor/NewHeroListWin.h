#pragma once
#include "kit/Window.h"
#include "model/hero/Hero.h"

/// The officers whom the player has made: he looks for them, makes, changes, copies and deletes them, and
/// brings the whole file back to a former state.
class NewHeroListWin : public Window {
  public:
    NewHeroListWin();
    void refresh() override;

  private:
    void onAdded() override;
    void edit(const Hero& officer);
    void remove(const Hero& officer);
    void initNewHeroDb(bool replace);
    void download(bool old);
    void fetch(bool old);
    std::shared_ptr<const class RuleLookups> rules; ///< kept, so that each form finds them ready
    std::string keyword;
};
