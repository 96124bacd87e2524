#pragma once
#include "core/Id.h"
#include "data/RuleLookups.h"
#include "kit/Window.h"

using OnFigure = std::function<void(SoloId)>;

/// The figures that can stand for an officer's armies, ten to a page. A tap shows one closely, "获取" takes
/// it.
class GetHeroSoloWin : public Window {
  public:
    explicit GetHeroSoloWin(OnFigure chosen);
    void refresh() override;

  private:
    void setCitySearch(const std::string& keyword);
    void setHeroSolo(SoloId figure);
    std::shared_ptr<const RuleLookups> rules;
    std::vector<const HeroSoloRow*> figures; ///< all, or those found
    int page = 0;
    OnFigure chosen;
};

/// One figure: its picture, and what it gives the armies of its bearer. Without `chosen` there is only to
/// look.
class GetHeroSoloDetailsWin : public Window {
  public:
    explicit GetHeroSoloDetailsWin(SoloId figure, OnFigure chosen = nullptr);
};
