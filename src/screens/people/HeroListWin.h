#pragma once
#include "core/Id.h"
#include "kit/Window.h"

class Hero;

/// "人物资料": a list of people, to be sorted, searched and narrowed; a tap opens somebody's page.
class HeroListWin : public Window {
  public:
    void refresh() override;

  protected:
    explicit HeroListWin(const char* posts); ///< what the column of offices is called
    virtual std::vector<Hero*> people() const = 0;
    virtual bool sortsFiltered() const { return true; } ///< or they stand as they were given
};

/// Everybody who stays in a place, whomever he serves.
class CityHeroWin : public HeroListWin {
  public:
    explicit CityHeroWin(CityId city);

  private:
    std::vector<Hero*> people() const override;
    bool sortsFiltered() const override { return false; }
    CityId city;
};

/// The player's people, or all there are.
class InfluenceOfficalWin : public HeroListWin {
  public:
    InfluenceOfficalWin();

  private:
    std::vector<Hero*> people() const override;
    bool everybody = false;
};
