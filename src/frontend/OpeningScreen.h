#pragma once
#include "kit/Window.h"

/// A screen before the game. It fills the stage and stands below all windows, where the back key never
/// reaches it. A picture named "mCover" fills the whole of it, cut where its form differs.
class OpeningScreen : public Window {
  public:
    static stage::Container* layer() { return GlobalConstant::openningContainer; }
    void setSize(stage::Point size) override;
    bool mustBeAnswered() const override { return true; }

  protected:
    explicit OpeningScreen(const std::string& layout);
    void fade(bool in, double seconds, std::function<void()> then = nullptr);
};
